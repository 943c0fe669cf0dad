/*
 * Checks against a fake HTTP backend what NotificationService sends to mark notifications as read,
 * and how often it tries again. The calls return nothing, so the tests look at the requests alone.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { API_V1_URL } from '../../settings';
import { NotificationService } from './notification.service';

describe('NotificationService', () => {
  let notifications: NotificationService;
  let server: HttpTestingController;

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
    notifications = TestBed.inject(NotificationService);
    server = TestBed.inject(HttpTestingController);
  });

  it('marks notifications read by their ids or by a filter, and sends nothing for none', () => {
    const filter = { type: 'CHAT-NEW-MESSAGE', chatRoom: 'r1', read: false };
    notifications.readNotifications('u1', []);
    notifications.readNotifications('u1', ['a', 'b']);
    notifications.readNotifications('u1', filter);

    const requests = server.match(`${API_V1_URL}users/u1/notifications/`);
    // Two requests for three calls: the empty list sends none. Ids are wrapped in an $in filter,
    // while a given filter goes out unchanged.
    expect(requests.map(({ request }) => request.body)).toEqual([{ _id: { $in: ['a', 'b'] } }, filter]);
  });

  it('gives up quietly after the fourth attempt', () => {
    vi.spyOn(console, 'log').mockReturnValue();
    notifications.readNotification('u1', 'a');
    // The first attempt and three retries make four. Each failure sends the next request at once,
    // so expectOne finds it without waiting.
    for (let attempt = 1; attempt <= 4; attempt++) {
      server.expectOne(`${API_V1_URL}users/u1/notifications/`).flush('', { status: 500, statusText: '' });
    }
    // Fails if a fifth request is pending.
    server.verify();
  });
});
