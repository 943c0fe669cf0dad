/*
 * Checks how a person moves from one condo to another, with fakes around the real
 * `DefaultCondoService`. The fakes for the user and the notifications look up their answers when
 * they are called, so a test can swap them in the middle of a move. Other fakes note what they do
 * in one list of steps, which shows the order of events. The clock is fake as well, so long
 * silences cost no time.
 */
import { TestBed } from '@angular/core/testing';
import { NEVER, Observable, of, Subject, throwError } from 'rxjs';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { User } from '@app/models/user';
import { DefaultCondoService } from './default-condo.service';
import { Dialogs } from '@app/core/dialogs';
import { NotificationService } from './notification.service';
import { PushNotificationService } from './push-notification.service';
import { SessionService } from '@app/core/session.service';
import { UserService } from './user.service';

/**
 * This person owns c1 and is a member of c2, so the role shows which condo is in force: OWNER in
 * c1, USER in c2.
 */
const person = (defaultCondo: string) =>
  new User({ _id: 'u1', condosOwner: [{ _id: 'c1' }], condos: [{ _id: 'c2' }], defaultCondo: { _id: defaultCondo } });

describe('DefaultCondoService', () => {
  const steps: string[] = [];
  const step = (name: string) => () => void steps.push(name);
  const session = { user: person('c1') };
  const fresh = person('c2');
  const answers: Record<'change' | 'me' | 'notifications', Observable<unknown>> = { change: of({}), me: of({}), notifications: of([]) };

  beforeEach(() => {
    vi.useFakeTimers();
    steps.length = 0;
    session.user = person('c1');
    // Puts all three answers back, since a test may have replaced some of them.
    Object.assign(answers, { change: of({}), me: of(fresh), notifications: of([]) });
    TestBed.configureTestingModule({
      providers: [
        {
          provide: Dialogs,
          useValue: {
            loading: () => ({ dismiss: async () => steps.push('overlay closed') }),
            alert: async ({ title }: { title: string }) => steps.push(`alert ${title}`),
          },
        },
        { provide: SessionService, useValue: session },
        { provide: UserService, useValue: { changeUserDefaultCondo: () => answers.change, getMe: () => answers.me } },
        { provide: NotificationService, useValue: { getMyNotifications: () => answers.notifications } },
        {
          provide: PushNotificationService,
          useValue: { setUserNotifications: step('notifications sorted'), filterNotifications: step('notifications back') },
        },
      ],
    });
  });

  afterEach(() => vi.useRealTimers());

  // Returns the record that was in the session at the start, to be compared with the one there at
  // the end.
  async function change(): Promise<User> {
    const { user } = session;
    const changed = TestBed.inject(DefaultCondoService).changeDefaultCondo(user, user.condos[0], step('callback'));
    // Has to run before the promise is awaited: the fake clock stands still by itself, and a
    // silent service would never reach its time limit.
    await vi.advanceTimersByTimeAsync(10_000);
    await changed;
    return user;
  }

  it('moves the whole app before the callback runs', async () => {
    const before = await change();

    // The old record has moved too, because the service changes it at once, before any answer
    // comes.
    expect([before.defaultCondo?._id, before.role]).toEqual(['c2', 'USER']);
    expect(session.user).toBe(fresh);
    expect(steps).toEqual(['notifications sorted', 'overlay closed', 'callback']);
  });

  it.each([
    ['the change is refused', { change: throwError(() => new Error()) }],
    ['the service is silent for 10 seconds', { change: NEVER }],
    ['the notifications fail to load', { notifications: throwError(() => new Error()) }],
  ])('stays in the old condo when %s', async (_, failure) => {
    vi.spyOn(console, 'log').mockReturnValue();
    // Only the named answer is replaced. In the third case the change itself succeeds, and the
    // move still fails because the notifications are loaded together with the user.
    Object.assign(answers, failure);
    const user = await change();

    expect(session.user).toBe(user);
    expect([user.defaultCondo?._id, user.role]).toEqual(['c1', 'OWNER']);
    // The session still holds the same record, so the notifications need no second filtering and
    // leave no step.
    expect(steps).toEqual(['overlay closed', 'alert Ops']);
  });

  it('ends in the condo that was chosen last, though the answer about another one comes later', async () => {
    const late = new Subject<object>();
    // Holds back the answer to the first move until the second one is through.
    answers.change = late;
    const first = change();
    Object.assign(answers, { change: of({}), me: of(person('c1')) });
    const { user } = session;
    void TestBed.inject(DefaultCondoService).changeDefaultCondo(user, user.condosOwner[0]);
    await vi.advanceTimersByTimeAsync(100);
    answers.me = of(fresh);
    // The late answer would lead to c2. Its move has number 1 while the counter stands at 2, so
    // the service drops the result and c1 stays.
    late.next({});
    await first;
    expect(session.user.defaultCondo?._id).toBe('c1');
  });

  it('takes a newer record along, which came before the change failed', async () => {
    answers.change = NEVER;
    const changing = change();
    // Replaces the record while the request hangs, so that the failure finds a different object
    // for the same person.
    session.user = fresh;
    await changing;

    expect([fresh.defaultCondo?._id, fresh.role]).toEqual(['c1', 'OWNER']);
    // The newer record is put back while the request fails, so its step comes before the overlay
    // closes.
    expect(steps).toEqual(['notifications back', 'overlay closed', 'alert Ops']);
  });
});
