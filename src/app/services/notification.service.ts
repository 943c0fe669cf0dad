import { inject, Injectable } from '@angular/core';
import { map, Observable, retry } from 'rxjs';
import { Json } from '@app/models/entity';
import { Notification } from '@app/models/notification';
import { Query, toQuery } from '@app/util/query';
import { NAME } from '@app/util/selections';
import { withTimeout } from '@app/core/actions';
import { ConstantService } from '@app/core/constant.service';
import { HttpService } from '@app/core/http.service';

/** Query for the records that a notification shows or leads to. */
export const WITH_DETAILS = {
  $populate: [
    { path: 'occurrence', select: 'type subType residence viewers.residences' },
    { path: 'createdBy', select: `${NAME} picture`, populate: { path: 'picture', select: 'url thumbnail' } },
  ],
};

/** A person's notifications at the service. User ids may be "me". */
@Injectable({ providedIn: 'root' })
export class NotificationService {
  private readonly http = inject(HttpService);
  private readonly endpoint = `${inject(ConstantService).getEndpoint()}users/`;

  getUserNotifications(userId: string, query: Query = {}): Observable<Notification[]> {
    return this.http.getList(this.pathOf(userId), query, (notification) => new Notification(notification)).pipe(map(({ items }) => items));
  }

  getNotificationsForUser(userId: string, query?: Query): Observable<Notification[]> {
    return this.getUserNotifications(userId, query);
  }

  /** Every unread notification of the signed-in person, in all their condos. */
  getMyNotifications(): Observable<Notification[]> {
    return this.getUserNotifications('me', { ...WITH_DETAILS, read: false });
  }

  countUserNonReadNotifications(userId: string): Observable<unknown> {
    return this.http.get(this.pathOf(userId), { params: toQuery({ read: false, $count: true }) });
  }

  getUserNotificationById(userId: string, notificationId: string, query: Query = {}): Observable<unknown> {
    return this.http.get(`${this.pathOf(userId)}/${notificationId}`, { params: toQuery(query) });
  }

  /** @param ids all but those that await an answer */
  markAllUserNotificationsAsRead(userId: string, ids: string[]): Observable<unknown> {
    return this.markAsRead(userId, withIds(ids));
  }

  markUserNotificationAsRead(userId: string, notificationId: string): Observable<unknown> {
    return this.markAsRead(userId, withIds([notificationId]));
  }

  /**
   * Marks them read without anybody waiting: what can't be sent is unread again at the next load.
   *
   * @param which ids, or a filter over the person's unread notifications
   */
  readNotifications(userId: string, which: string[] | Json): void {
    if (Array.isArray(which) && !which.length) {
      return;
    }
    withTimeout(this.markAsRead(userId, Array.isArray(which) ? withIds(which) : which))
      .pipe(retry(3))
      .subscribe({ error: () => undefined });
  }

  readNotification(userId: string, notificationId: string): void {
    this.readNotifications(userId, [notificationId]);
  }

  private markAsRead(userId: string, filter: Json): Observable<unknown> {
    return this.http.put(`${this.pathOf(userId)}/`, filter);
  }

  private pathOf(userId: string): string {
    return `${this.endpoint}${userId}/notifications`;
  }
}

function withIds(ids: string[]): Json {
  return { _id: { $in: ids } };
}
