/*
 * Checks how NotificationBadges sorts notifications by record, which ids it marks as read and
 * when. Each test opens a paged list with the same five handed notifications, while the push
 * service is replaced by a spy and a signal.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { Notification } from '@app/models/notification';
import { User } from '@app/models/user';
import { NotificationBadges } from './notification-badges';
import { PagedList } from '@app/core/paged-list';
import { PushNotificationService } from './push-notification.service';
import { SessionService } from '@app/core/session.service';

const about = (_id: string, type: string, occurrence: string) =>
  new Notification({ _id, type, occurrence: { _id: occurrence, type: 'ADVICE' } });

describe('NotificationBadges', () => {
  const readNotifications = vi.fn();
  // The ids of each call as one string: a call with ['1', '2', '3'] gives '1 2 3'.
  const read = () => readNotifications.mock.calls.map(([, ids]) => ids.join(' '));

  const isFiltered = signal(false);
  // Shared by the tests and not reset in open(). What an earlier test leaves here counts as known
  // when the next badges are built, so it adds nothing to them.
  const unread = signal<Notification[]>([]);

  async function open(pages: string[][]) {
    readNotifications.mockClear();
    TestBed.configureTestingModule({
      providers: [
        {
          provide: PushNotificationService,
          useValue: {
            readNotifications,
            // A getter, so that each access reads the signal and the computed values that use it
            // follow later changes.
            get allNotifications() {
              return unread();
            },
          },
        },
        { provide: SessionService, useValue: { user: new User({ _id: 'me' }) } },
      ],
    });
    // The answer has no count: a full page of two leaves open whether more will come, a page with
    // one record ends the list.
    const list = new PagedList(({ page }) => of({ items: pages[page].map((_id) => ({ _id })) }), { limit: 2 });
    const handed = signal([
      about('1', 'COMMENT-NEW', 'a'),
      about('2', 'OCCURRENCE-LIKE', 'a'),
      about('3', 'COMMENT-NEW', 'a'),
      about('4', 'OCCURRENCE-NEW', 'b'),
      about('5', 'OCCURRENCE-NEW', 'gone'),
    ]);
    const badges = TestBed.runInInjectionContext(() => new NotificationBadges(handed, list, () => !isFiltered()));
    await list.load();
    // Runs the effect that marks read what no card can show.
    TestBed.tick();
    return { badges, list };
  }

  it('says what is new about each record, until its card is tapped', async () => {
    const { badges } = await open([['a', 'b']]);
    expect(badges.of({ _id: 'a' })).toMatchObject({ newComments: 2, isNew: false, hasNewLike: true });
    expect(badges.of({ _id: 'c' })).toBeUndefined();
    badges.readNotifications({ _id: 'a' });
    // The second tap finds nothing left to mark, hence the single call expected below.
    badges.readNotifications({ _id: 'a' });
    expect(badges.of({ _id: 'a' })).toBeUndefined();
    expect(badges.of({ _id: 'b' })?.isNew).toBe(true);
    expect(read()).toEqual(['1 2 3']);
  });

  it('says what happens to the records while their list stands open', async () => {
    // Unread before the badges are built and not among the handed ones, so '0' never counts:
    // below, 'b' has one new comment, '6', not two.
    unread.set([about('0', 'COMMENT-NEW', 'b')]);
    const { badges } = await open([['a', 'b']]);
    unread.update((all) => [...all, about('6', 'COMMENT-NEW', 'b'), about('7', 'OCCURRENCE-NEW', 'c')]);
    expect(badges.of({ _id: 'b' })?.newComments).toBe(1);
    // The list doesn't hold 'c', so '7' gets no badge.
    expect(badges.of({ _id: 'c' })).toBeUndefined();
    badges.readNotifications({ _id: 'b' });
    expect(badges.of({ _id: 'b' })).toBeUndefined();
    expect(read()).toEqual(['4 6']);
  });

  it('marks read what no card can show, once the list is complete and not filtered', async () => {
    const { list } = await open([['a', 'b'], ['c']]);
    // The record of '5' could still be on the next page.
    expect(read()).toEqual([]);
    isFiltered.set(true);
    await list.next();
    TestBed.tick();
    // The list is complete by now, but the filter may be what hides the record.
    expect(read()).toEqual([]);
    isFiltered.set(false);
    TestBed.tick();
    expect(read()).toEqual(['5']);
  });
});
