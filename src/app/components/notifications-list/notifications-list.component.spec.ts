/*
 * Runs the notifications list against a service whose answers each test releases by hand. The
 * setup creates the component, which requests its first page at once, then opens the modal and
 * keeps the parameters handed to it. Tests act through those parameters and the unread signal, and
 * read the results from the list, its status and the recorded queries.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { beforeEach, expect, it, vi } from 'vitest';
import { Notification } from '@app/models/notification';
import { Status } from '@app/models/status';
import { Navigation } from '@app/core/navigation';
import { NotificationService } from '@app/services/notification.service';
import { PushNotificationService } from '@app/services/push-notification.service';
import { SessionService } from '@app/core/session.service';
import { Query } from '@app/util/query';
import { NotificationsListComponent } from './notifications-list.component';

interface Parameters {
  notifications: () => Notification[];
  status: Status;
  showGetMore: () => boolean;
  onGetMoreClick: () => void;
}

const news = (id: number) => new Notification({ _id: `n${id}`, createdAt: new Date(id).toISOString() });
/**
 * Counts down, newest first: page(40, 20) yields n40 to n21. The id doubles as the creation time
 * in milliseconds, so a higher number is newer.
 */
const page = (from: number, length: number) => Array.from({ length }, (_, index) => news(from - index));

const unread = signal<Notification[]>([]);
const requests: { query: Query; answer: Subject<Notification[]> }[] = [];
const openModal = vi.fn();
let list: Parameters;

beforeEach(async () => {
  // Emptied in place, since the array is shared by all tests; requests[0] is then the component's
  // own first request.
  requests.length = 0;
  unread.set([]);
  const getUserNotifications = (_: string, query: Query) => {
    const answer = new Subject<Notification[]>();
    requests.push({ query, answer });
    return answer;
  };
  TestBed.configureTestingModule({
    providers: [
      { provide: Navigation, useValue: { openModal } },
      { provide: NotificationService, useValue: { getUserNotifications } },
      {
        provide: PushNotificationService,
        useValue: {
          // A getter that reads the signal, so the component's effects depend on it and run again
          // when a test sets it.
          get allNotifications() {
            return unread();
          },
          fetchLeftOut: () => undefined,
        },
      },
      { provide: SessionService, useValue: { user: { _id: 'u1' } } },
    ],
  });
  TestBed.overrideTemplate(NotificationsListComponent, '');
  const bell = TestBed.createComponent(NotificationsListComponent);
  await bell.whenStable();
  await bell.componentInstance.listNotifications();
  // The parameters carry the component's own signals, so later changes show up here without
  // reopening the modal.
  list = openModal.mock.lastCall![1];
});

it('puts pushes on top and asks for the page behind them, until a page comes back short', async () => {
  requests[0].answer.next(page(40, 20));
  unread.set([news(41)]);
  await TestBed.tick();
  expect(
    list
      .notifications()
      .map(({ _id }) => _id)
      .slice(0, 2),
  ).toEqual(['n41', 'n40']);

  list.onGetMoreClick();
  // 21 are listed, 20 from the page and one push: 21 / 20 gives page 1 with a remainder of 1 for
  // $push.
  expect(requests[1].query).toMatchObject({ $limit: 20, $sort: '-createdAt', $push: 1, $page: 1 });
  requests[1].answer.next(page(20, 7));
  expect([list.notifications().length, list.showGetMore()]).toEqual([28, false]);

  list.onGetMoreClick();
  expect(requests).toHaveLength(2);
});

it('shows a push once that came while the first page was on its way', async () => {
  unread.set([news(40)]);
  // Lets the effect see the push while the list is still empty, when it must not be added.
  await TestBed.tick();
  requests[0].answer.next(page(40, 20));
  expect(list.notifications()).toHaveLength(20);

  list.onGetMoreClick();
  expect(requests[1].query).toMatchObject({ $push: undefined, $page: 1 });
});

it('finds older ones behind news of which this device was not told', () => {
  requests[0].answer.next(page(40, 20));
  list.onGetMoreClick();
  requests[1].answer.next(page(21, 20));
  expect(list.notifications()).toHaveLength(39);

  list.onGetMoreClick();
  // 39 listed make page 1 with 19 pushes. That answer holds nothing new but is full, so the next
  // page is requested without another tap.
  expect(requests[2].query).toMatchObject({ $push: 19, $page: 1 });
  requests[2].answer.next(page(40, 20));
  expect(requests[3].query).toMatchObject({ $push: 19, $page: 2 });
  requests[3].answer.next(page(20, 20));
  expect([list.notifications().length, list.status.isSuccess()]).toEqual([40, true]);
});

it('shows as read what another page has read', async () => {
  unread.set([news(40), news(39)]);
  requests[0].answer.next(page(40, 20));
  // The component must first remember both ids as unread; only an id that later drops out counts
  // as read.
  await TestBed.tick();
  unread.set([news(39)]);
  await TestBed.tick();
  expect(
    list
      .notifications()
      .filter(({ read }) => read)
      .map(({ _id }) => _id),
  ).toEqual(['n40']);
});

it('asks for the same page again after a failure', () => {
  requests[0].answer.error(new Error());
  expect(list.status.isError()).toBe(true);

  list.onGetMoreClick();
  // The list is still empty after the error, so the offset is 0 again and the status is
  // downloading.
  expect([requests[1].query, list.status.isDownloading()]).toEqual([requests[0].query, true]);
});
