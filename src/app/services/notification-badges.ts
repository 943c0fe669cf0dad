import { computed, effect, inject, linkedSignal, Signal, untracked, WritableSignal } from '@angular/core';
import { idOf } from '@app/models/entity';
import { Notification } from '@app/models/notification';
import { PagedList } from '@app/core/paged-list';
import { PushNotificationService } from './push-notification.service';
import { SessionService } from '@app/core/session.service';

/**
 * For a page that shows what these notifications tell: marks them as read, also those that arrive while it stands open.
 * Call it where the page's fields are.
 *
 * @param news none while a filter may hide what they tell
 */
export function readWhileOpen(news: () => readonly Notification[]): void {
  const push = inject(PushNotificationService);
  const { _id } = inject(SessionService).user!;
  effect(() => {
    const ids = news().map(idOf);
    if (ids.length) {
      untracked(() => push.readNotifications(_id, ids));
    }
  });
}

/** What is new about one record of a list. */
export class NotificationBadge {
  constructor(private readonly notifications: readonly Notification[]) {}

  get newComments(): number {
    return this.notifications.filter((notification) => notification.isNewCommentNotification()).length;
  }

  get isNew(): boolean {
    return this.notifications.some(
      (notification) => notification.isNewOccurrenceNotification() || notification.type === Notification.TYPES.RESERVATION_CREATED,
    );
  }

  /** A booking was approved, refused or canceled. */
  get hasNewStatus(): boolean {
    return this.notifications.some(
      (notification) => notification.isReservationNotification() && notification.type !== Notification.TYPES.RESERVATION_CREATED,
    );
  }

  get hasNewLike(): boolean {
    return this.notifications.some((notification) => notification.isNewLikeNotification());
  }
}

/**
 * The unread notifications with which a list page was opened, and those that have come since about what it lists, by the
 * record that each speaks of: `badges.of(record)` is what its card shows. To be built where the page's fields are.
 */
export class NotificationBadges {
  private readonly push = inject(PushNotificationService);
  private readonly session = inject(SessionService);
  /** The notifications whose cards weren't tapped yet. */
  private readonly notifications: WritableSignal<readonly Notification[]>;
  private readonly badges = computed(() => {
    const badges = new Map<string, Notification[]>();
    for (const notification of this.notifications()) {
      const id = recordOf(notification);
      badges.set(id, [...(badges.get(id) ?? []), notification]);
    }
    return new Map([...badges].map(([id, notifications]) => [id, new NotificationBadge(notifications)]));
  });

  /** @param isWhole false while the list holds but some of the records, by its filter: the others' news wait for them */
  constructor(handed: Signal<readonly Notification[]>, list: PagedList<{ _id: string }>, isWhole = () => true) {
    const atFirst = new Set(this.push.allNotifications.map(idOf));
    const since = computed(() => {
      const listed = new Set(list.items().map(idOf));
      return this.push.allNotifications.filter((notification) => !atFirst.has(notification._id) && listed.has(recordOf(notification)));
    });
    this.notifications = linkedSignal<readonly Notification[], readonly Notification[]>({
      source: () => [...new Map([...handed(), ...since()].map((notification) => [notification._id, notification])).values()],
      // What has been marked read elsewhere keeps its badge.
      computation: (list, before) => {
        const known = new Set([...(before?.source ?? []), ...(before?.value ?? [])].map(idOf));
        return [...(before?.value ?? []), ...list.filter(({ _id }) => !known.has(_id))];
      },
    });

    // No card can show what speaks of a record that isn't in the whole list. News since then wait for the next load.
    effect(() => {
      if (isWhole() && list.status.isSuccess() && !list.hasMore()) {
        const listed = new Set(list.items().map(idOf));
        untracked(() => this.markRead(this.notifications().filter((notification) => !listed.has(recordOf(notification)))));
      }
    });
  }

  of(record: { _id: string }): NotificationBadge | undefined {
    return this.badges().get(record._id);
  }

  /** For a tap on the record's card. */
  readNotifications(record: { _id: string }): void {
    this.read((notification) => recordOf(notification) === record._id);
  }

  /** For a tap on a card whose messages are still to be read. */
  readNewNotification(record: { _id: string }): void {
    this.read((notification) => recordOf(notification) === record._id && notification.isNewOccurrenceNotification());
  }

  /** For a thread that has been opened without a tap on the card itself. */
  readCommentNotifications(record: { _id: string }): void {
    this.read((notification) => recordOf(notification) === record._id && notification.isNewCommentNotification());
  }

  private read(isRead: (notification: Notification) => boolean): void {
    const ofRecord = this.notifications().filter(isRead);
    this.notifications.update((all) => all.filter((notification) => !ofRecord.includes(notification)));
    this.markRead(ofRecord);
  }

  /** For a pull to refresh: the cards keep their badges until they are tapped. */
  readAll(): void {
    this.markRead(this.notifications());
  }

  private markRead(notifications: readonly Notification[]): void {
    const { user } = this.session;
    if (user && notifications.length) {
      this.push.readNotifications(user._id, notifications.map(idOf));
    }
  }
}

function recordOf({ occurrence, reservation }: Notification): string {
  return idOf(occurrence ?? reservation);
}
