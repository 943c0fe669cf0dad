/*
 * Feeds `PushNotificationService` with whole lists through `setUserNotifications` and with single
 * pushes through `receive`, then looks at its lists, at the calls on the stubs and at the topics
 * published on the real `Events`. The session is a plain object that the tests change to sign the
 * person out or to take a unit away. `unread` and `reloaded` are subjects, so a test decides when
 * the answer of the server comes and what happens before it. Before each test, `beforeEach` signs
 * in u1, for whom the tests take c1 as the default condo.
 */
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { Json } from '@app/models/entity';
import { Notification } from '@app/models/notification';
import { User } from '@app/models/user';
import { CHANGES, Events } from '@app/core/events';
import { HttpService } from '@app/core/http.service';
import { NotificationService } from './notification.service';
import { PushNotificationService } from './push-notification.service';
import { SessionService } from '@app/core/session.service';
import { UserService } from './user.service';

const RESIDENCE = { _id: 'r1', condo: 'c1', identification: '101' };
/**
 * `changes` comes last and wins: `person({ residencesUser: [] })` is the same u1 without a unit.
 */
const person = (changes: Json = {}) =>
  new User({ _id: 'u1', condos: [{ _id: 'c1' }, { _id: 'c2' }], residencesUser: [RESIDENCE], ...changes });
/**
 * An explicit `condo: undefined` also replaces the default c1, which is how the table below gets
 * news of no condo.
 */
const news = (changes: Json) => new Notification({ _id: 'n1', condo: 'c1', ...changes });
const ids = (list: Notification[]) => list.map(({ _id }) => _id);

describe('PushNotificationService', () => {
  // The service holds this very object, so setting `session.user` in a test takes effect at once,
  // and `renew` writes to the same place.
  const session: { user?: User; renew(user: User): void } = { renew: (user) => void (session.user = user) };
  // `getMyNotifications` is a function because `unread` is made anew for each test: it has to be
  // looked up at the time of the call.
  const server = { readNotifications: vi.fn(), readNotification: vi.fn(), getMyNotifications: () => unread };
  let unread: Subject<Notification[]>;
  let reloaded: Subject<User>;
  let vibrate: ReturnType<typeof vi.fn>;
  let store: PushNotificationService;

  beforeEach(() => {
    vi.clearAllMocks();
    session.user = person();
    reloaded = new Subject();
    unread = new Subject();
    vibrate = vi.fn();
    vi.stubGlobal('navigator', { vibrate });
    TestBed.configureTestingModule({
      providers: [
        { provide: HttpService, useValue: {} },
        { provide: NotificationService, useValue: server },
        { provide: SessionService, useValue: session },
        { provide: UserService, useValue: { getMe: () => reloaded } },
      ],
    });
    store = TestBed.inject(PushNotificationService);
  });

  afterEach(() => void vi.unstubAllGlobals());

  // `filled` answers in this order, so the expected names in the tests must follow it. The buckets
  // for maintenance, tickets, lost and found and the gate notebook are not looked at here.
  const BUCKETS = ['feed', 'gate', 'condoResidences', 'condoResidents', 'reservation', 'advertises', 'residence'] as const;
  const filled = () => BUCKETS.filter((bucket) => store[`${bucket}Notifications`].length);
  // Every push sent this way has a title, which is what makes one of the default condo vibrate.
  const receive = (additionalData: Json) =>
    store.onPushNotificationReceived({ title: 'Novidade', additionalData: { _id: 'n1', condo: 'c1', ...additionalData } });

  it.each<[string, Json, string[]]>([
    ['a notice', { type: 'OCCURRENCE-NEW', occurrence: { type: 'ADVICE' } }, ['feed']],
    ['a delivery for the own unit', { type: 'OCCURRENCE-NEW', occurrence: { type: 'GATE', residence: 'r1' } }, ['feed', 'gate']],
    ["a delivery for a neighbour's unit", { type: 'OCCURRENCE-NEW', occurrence: { type: 'GATE', residence: 'r2' } }, ['gate']],
    ['a like at the gate', { type: 'OCCURRENCE-LIKE', occurrence: { type: 'GATE' } }, ['feed']],
    ['a like on a comment', { type: 'COMMENT-LIKE', occurrence: { type: 'ADVICE' } }, []],
    ['a new administrator', { type: 'USER-NEW-CONDO-ADMIN' }, ['condoResidents']],
    ['a request for the own unit', { type: 'USER-NEW-RESIDENCE-REQUESTER', residence: 'r1' }, ['condoResidences', 'residence']],
    [
      'a request for another unit',
      { type: 'USER-NEW-RESIDENCE-REQUESTER', residence: { _id: 'r2' }, message: '"101"' },
      ['condoResidences'],
    ],
    [
      'a request that only names the unit',
      { type: 'USER-NEW-RESIDENCE-REQUESTER', message: 'Ana está em "101"' },
      ['condoResidences', 'residence'],
    ],
    ['a booking', { type: 'RESERVATION-APPROVED', reservation: { _id: 'b1' } }, ['reservation']],
    ['an ad', { type: 'ADVERTISE-NEW' }, ['advertises']],
    ['news of another condo', { type: 'ADVERTISE-NEW', condo: 'c2' }, []],
    ['news of no condo', { type: 'ADVERTISE-NEW', condo: undefined }, []],
  ])('sorts %s', (_, source, buckets) => {
    store.setUserNotifications([news(source)]);

    expect(filled()).toEqual(buckets);
    // The full list keeps the notification even where no bucket takes it, as with news of condo
    // c2.
    expect(ids(store.allNotifications)).toEqual(['n1']);
    // The service is called even with nothing to mark. The empty list says that no notification
    // was taken for one whose record is gone.
    expect(server.readNotifications).toHaveBeenCalledWith('u1', []);
  });

  it('marks read what speaks of a record that this person cannot see', () => {
    // The occurrence is a bare id and not a record, so the service finds none to show. It keeps n1
    // out of the feed and sends its id as read.
    store.setUserNotifications([news({ type: 'COMMENT-NEW', occurrence: 'o1' })]);

    expect(filled()).toEqual([]);
    expect(server.readNotifications).toHaveBeenCalledWith('u1', ['n1']);
  });

  it('forgets read notifications everywhere, also when a listener reads them while they are announced', () => {
    // The stream starts with null, hence the `?.`. Once the feed announces n1, this listener reads
    // it in the middle of `publish`, before the gate has been announced.
    store.onFeedNotificationsChange.subscribe((list) => {
      if (list?.length) {
        store.readNotifications('u1', ids(list));
      }
    });
    const atTheGate = vi.fn();
    store.onGateNotificationsChange.subscribe((list) => atTheGate(list?.length));
    store.setUserNotifications([
      news({ type: 'OCCURRENCE-NEW', occurrence: { type: 'GATE' } }),
      news({ _id: 'n2', type: 'OCCURRENCE-NEW', occurrence: { type: 'GATE', residence: 'r2' } }),
    ]);

    expect(ids(store.gateNotifications)).toEqual(['n2']);
    // After the listener returns, the outer `publish` goes on and takes the gate's list as it is
    // by then. The last thing the gate hears is therefore n2 alone, not a list from before the
    // reading.
    expect(atTheGate.mock.lastCall).toEqual([1]);
    expect(ids(store.allNotifications)).toEqual(['n2']);
    expect(server.readNotifications).toHaveBeenCalledWith('u1', ['n1']);
  });

  it('leaves nothing for the next person', () => {
    const badge = vi.fn();
    store.onAdvertisesNotificationsChange.subscribe((list) => badge(list?.length));
    store.setUserNotifications([news({ type: 'ADVERTISE-NEW' })]);
    session.user = undefined;
    store.clearNotifications();

    // The three calls are the null that the stream starts with, the list with one ad, and the
    // empty list after clearing.
    expect(badge.mock.calls).toEqual([[undefined], [1], [0]]);
    expect(store.allNotifications).toEqual([]);
    // The answer for the person who has just left.
    store.setUserNotifications([news({ type: 'ADVERTISE-NEW' })]);
    // With nobody signed in, sorting the new list ends in `clearNotifications`, so the late answer
    // leaves nothing.
    expect(store.allNotifications).toEqual([]);
  });

  describe('a push', () => {
    // What a row leaves out must not happen: no vibration, nothing stored, nothing marked read, no
    // approval announced. The push of another condo therefore expects none of the four.
    it.each<[string, Json, { vibration?: unknown; stored?: boolean; read?: boolean; approved?: boolean }]>([
      ['of the default condo', { type: 'ADVERTISE-NEW' }, { vibration: [400, 100, 400], stored: true }],
      ['of another condo', { type: 'ADVERTISE-NEW', condo: 'c2' }, {}],
      [
        'about a public occurrence where only the administration writes them',
        { type: 'OCCURRENCE-NEW', occurrence: { type: 'PUBLIC' } },
        { read: true },
      ],
      ['that lets the person into another condo', { type: 'USER-APPROVED', condo: 'c2' }, { vibration: 200, approved: true }],
    ])('%s', (_, source, { vibration, stored = false, read = false, approved = false }) => {
      const onApproved = vi.fn();
      TestBed.inject(Events).on('USER-APPROVED').subscribe(onApproved);
      receive(source);

      expect(vibrate.mock.calls).toEqual(vibration ? [[vibration]] : []);
      // Checks the number as well as the mark: `[true]` means exactly one stored notification,
      // flagged as a push.
      expect(store.allNotifications.map(({ isPush }) => isPush)).toEqual(stored ? [true] : []);
      expect(server.readNotification.mock.calls).toEqual(read ? [['u1', 'n1']] : []);
      expect(onApproved).toHaveBeenCalledTimes(approved ? 1 : 0);
    });

    it('takes the place of the same notification', () => {
      store.setUserNotifications([news({ type: 'ADVERTISE-NEW' })]);
      // `receive` uses the id n1 as well. The former n1 is taken out before the new one is added,
      // otherwise the list would be n1 twice.
      receive({ type: 'ADVERTISE-NEW' });
      expect(ids(store.advertisesNotifications)).toEqual(['n1']);
    });

    it('that gives the person a unit brings the unit along, unless the person has left', () => {
      // Without a unit, the push about r1 lands in `condoResidences` alone. When the person is
      // loaded again with r1, the same notification is sorted anew and reaches `residence` too.
      session.user = person({ residencesUser: [] });
      receive({ type: 'USER-NEW-RESIDENCE-USER', residence: 'r1' });
      expect(filled()).toEqual(['condoResidences']);
      reloaded.next(person());
      expect(session.user.hasResidence()).toBe(true);
      expect(filled()).toEqual(['condoResidences', 'residence']);

      // An answer that comes after signing out finds no session with the id u1, so `renew` must
      // not bring the person back.
      session.user = undefined;
      reloaded.next(person());
      expect(session.user).toBeUndefined();
    });
  });

  it('lets open lists follow by notifications alone', () => {
    const told: [string, string | undefined][] = [];
    CHANGES.forEach((change) =>
      TestBed.inject(Events)
        .on(change)
        .subscribe((id) => told.push([change, id])),
    );
    receive({ type: 'USER-NEW-CONDO-REQUESTER', condoUser: { _id: 'u2' } });
    receive({ type: 'USER-NEW-RESIDENCE-REQUESTER', residence: 'r1' });
    receive({ type: 'RESERVATION-APPROVED', reservation: { _id: 'b1' } });
    // Three pushes make four events, since a request for a unit concerns both the people and the
    // unit, in that order. `PEOPLE-CHANGED` carries no id, even where the push names u2.
    expect(told).toEqual([
      ['PEOPLE-CHANGED', undefined],
      ['PEOPLE-CHANGED', undefined],
      ['UNIT-CHANGED', 'r1'],
      ['RESERVATIONS-CHANGED', 'b1'],
    ]);
  });

  it('leaves it to the screen to say what the person has become in the present condo', () => {
    const isOnScreen = (condo: string, _id: string) => store.isOnScreen({ type: 'USER-REMOVED', condo, condoUser: { _id } });
    // Only the first is the person's own place in the default condo: c2 is another condo, and u2
    // is somebody else.
    expect([isOnScreen('c1', 'u1'), isOnScreen('c2', 'u1'), isOnScreen('c1', 'u2')]).toEqual([true, false, false]);
  });

  it('follows what another device, or somebody else at the gate, has read', () => {
    const onRead = vi.fn();
    TestBed.inject(Events).on('CHAT-READ').subscribe(onRead);
    store.setUserNotifications([news({}), news({ _id: 'n2' })]);
    // `receive` adds the id n1 here too, but only `ids` tells what was read, so n1 stays and n2
    // goes.
    receive({ type: 'NOTIFICATIONS-READ', ids: ['n2'] });
    // Empty `ids` leave the list as it is, and only the chat room is announced.
    receive({ type: 'NOTIFICATIONS-READ', ids: [], chatRoom: 'room' });
    expect(ids(store.allNotifications)).toEqual(['n1']);
    expect(onRead.mock.calls).toEqual([['room']]);
  });

  it('keeps what has come or been read while the list was on its way', () => {
    const [first, second] = [news({}), news({ _id: 'n2' })];
    store.setUserNotifications([first, second]);
    // From here on, n1 and n2 count as known before the question. n3 arrives and n2 is read before
    // the answer, which still lists n1 and n2: n2 stays away because it was known and is gone, n3
    // stays because it is newer than the question.
    store.catchUp();
    receive({ _id: 'n3', type: 'PANIC' });
    store.readNotifications('u1', ['n2']);
    unread.next([first, second]);
    expect(ids(store.allNotifications)).toEqual(['n1', 'n3']);
  });

  it('makes up for pushes that were lost, unless the person has left', () => {
    const onApproved = vi.fn();
    TestBed.inject(Events)
      .on('USER-APPROVED')
      .subscribe(({ _id }) => onApproved(_id));
    store.setUserNotifications([news({ type: 'ADVERTISE-NEW' }), news({ _id: 'n2', type: 'USER-APPROVED' })]);
    session.user = person({ residencesUser: [] });
    store.catchUp();
    // n1 is missing from the answer and is dropped. n2 was known, so its approval is not announced
    // again. n3 and n4 are new and get the mark of a push, and n3 is published as the approval.
    unread.next([
      news({ _id: 'n2', type: 'USER-APPROVED' }),
      news({ _id: 'n3', type: 'USER-APPROVED' }),
      news({ _id: 'n4', type: 'USER-NEW-RESIDENCE-USER', residence: 'r1' }),
    ]);
    // Only now does the person have r1, which brings n4 into `residence`.
    reloaded.next(person());

    expect(filled()).toEqual(['condoResidences', 'residence']);
    expect(store.allNotifications.map(({ _id, isPush }) => `${_id} ${isPush}`)).toEqual(['n2 false', 'n3 true', 'n4 true']);
    expect(onApproved.mock.calls).toEqual([['n3']]);

    // This answer is for somebody who has left and is filtered out before it touches the lists.
    // Had it been taken, sorting without a user would have emptied them, so the three that remain
    // show that it was not.
    session.user = undefined;
    unread.next([news({ type: 'ADVERTISE-NEW' })]);
    expect(store.allNotifications).toHaveLength(3);
  });
});
