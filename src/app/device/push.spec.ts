/*
 * Runs the push code against a fake shell plugin that notes its calls in `asked` and keeps the
 * listeners it is given, so that the test can raise the phone's events itself. Set-up comes first,
 * then three arriving notifications, a tap and the sign-out, with the order of the calls checked
 * too.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { initialisePush, PushNotification, pushPlugin } from './push';

afterEach(() => void vi.unstubAllGlobals());

it("hears of a phone's notifications from the push service, and shows those that the screen doesn't", async () => {
  const asked: unknown[][] = [];
  const listeners: Record<string, (event: unknown) => void> = {};
  const answer = (method: string) => (options: unknown) => Promise.resolve(asked.push([method, options]));
  const methods = ['initialize', 'requestPermission', 'addTags', 'removeTags', 'proceedWithWillDisplay', 'preventDefault'];
  const plugin = {
    ...Object.fromEntries(methods.map((method) => [method, answer(method)])),
    addListener: (event: string, listener: (event: unknown) => void) => Promise.resolve((listeners[event] = listener)),
  };
  vi.stubGlobal('Capacitor', { Plugins: { OneSignalCapacitor: plugin } });
  vi.stubGlobal('fetch', () => Promise.reject(new Error('No stream beside it')));
  const handlers = { authorization: () => '', onReceived: vi.fn(), onOpened: vi.fn(), onResumed: vi.fn(), onRefused: vi.fn() };
  initialisePush({ ...handlers, isOnScreen: ({ title }: PushNotification) => title === 'Oi' });
  pushPlugin().addTags({ tags: { _id: 'u1' } });
  // `requestPermission` waits for the promise of `initialize`, while `addTags` is called straight
  // away: that is why it comes third.
  await vi.waitFor(() => expect(asked).toHaveLength(3));
  // `splice(0)` also empties the record, so that the last check sees only the later calls.
  expect(asked.splice(0)).toEqual([
    ['initialize', { appId: '' }],
    ['addTags', { tags: { _id: 'u1' } }],
    ['requestPermission', {}],
  ]);

  const [parcel, message, change] = [
    { notificationId: '1', title: 'Encomenda' },
    { notificationId: '2', title: 'Oi' },
    { notificationId: '3' },
  ];
  // One of each case: a title that isn't on screen is shown, "Oi" is on screen already, and the
  // third has no title. `onReceived` hears of all three.
  [parcel, message, change].forEach(listeners['notificationForegroundWillDisplay']);
  expect(handlers.onReceived.mock.calls.flat()).toEqual([parcel, message, change]);
  listeners['notificationClick']({ notification: parcel });
  expect(handlers.onOpened.mock.calls).toEqual([[parcel]]);
  pushPlugin().removeTags({ keys: ['_id'] });
  expect(asked).toEqual([
    ['proceedWithWillDisplay', { notificationId: '1' }],
    ['preventDefault', { notificationId: '2', discard: true }],
    ['preventDefault', { notificationId: '3', discard: true }],
    ['removeTags', { keys: ['_id'] }],
  ]);
});
