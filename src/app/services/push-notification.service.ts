import { inject, Injectable, signal } from '@angular/core';
import { BehaviorSubject, filter, map, Observable, retry, Subscription } from 'rxjs';
import { onceOnline } from '@app/device/connection';
import { isInstalledApp } from '@app/device/platform';
import { PushNotification, pushPlugin } from '@app/device/push';
import { vibrate } from '@app/device/vibration';
import { idOf, Source } from '@app/models/entity';
import { Notification } from '@app/models/notification';
import { Residence } from '@app/models/residence';
import { User } from '@app/models/user';
import { Actions, withTimeout } from '@app/core/actions';
import { Change, CHANGES, Events } from '@app/core/events';
import { NotificationService } from './notification.service';
import { SessionService } from '@app/core/session.service';
import { UserService } from './user.service';

/** A push that nobody gets to see: the person's place in a condo has changed. */
const USER_CHANGED = 'USER-CHANGED';
/** The person has read notifications on another device, or somebody else has done what they told of. */
const NOTIFICATIONS_READ = 'NOTIFICATIONS-READ';

/** The open lists that follow what a notification tells of. Where it names the record, they read no other. */
const FOLLOWING: readonly [types: readonly string[], change: Change, recordOf?: (notification: Notification) => Source | undefined][] = [
  [Notification.ADVERTISE_NOTIFICATION_TYPES, 'ADS-CHANGED'],
  [Notification.CONDO_RESIDENTS_NOTIFICATION_TYPES, 'PEOPLE-CHANGED'],
  // People stand in their list with their units.
  [Notification.CONDO_RESIDENCES_NOTIFICATION_TYPES, 'PEOPLE-CHANGED'],
  [Notification.CONDO_RESIDENCES_NOTIFICATION_TYPES, 'UNIT-CHANGED', ({ residence }) => residence],
  [Notification.RESERVATION_NOTIFICATION_TYPES, 'RESERVATIONS-CHANGED', ({ reservation }) => reservation],
  [Notification.MAINTENANCE_NOTIFICATIONS_TYPES, 'MAINTENANCE-TICKETS-CHANGED'],
  [Notification.LOST_AND_FOUND_TYPES, 'LOST-AND-FOUNDS-CHANGED'],
  [Notification.DEVICE_REQUEST_NOTIFICATION_TYPES, 'DEVICE-REQUESTS-CHANGED'],
  [[Notification.TYPES.GATE_NOTEBOOK_MESSAGE_NEW], 'GATE-NOTEBOOK-CHANGED'],
];

/** The unread notifications of one family of features: a signal for templates, and a stream that starts with no list. */
class Bucket {
  readonly list = signal<Notification[]>([]);
  readonly changes = new BehaviorSubject<Notification[] | null>(null);

  constructor(readonly takes: (notification: Notification, residences: Residence[]) => boolean) {}
}

/** What comes into one of the lists from now on. */
export function newsIn(changes: Observable<Notification[] | null>): Observable<Notification[]> {
  const known = new Set<string>();
  return changes.pipe(
    map((list, index) => {
      const news = (list ?? []).filter(({ _id }) => !known.has(_id));
      news.forEach(({ _id }) => known.add(_id));
      return index ? news : [];
    }),
    filter((news) => news.length > 0),
  );
}

/**
 * The signed-in person's unread notifications: all of them, and those of the default condo sorted by feature. Each
 * list is a signal behind its name; a changed list is a new one, so whoever holds an earlier list keeps its content.
 */
@Injectable({ providedIn: 'root' })
export class PushNotificationService {
  private readonly actions = inject(Actions);
  private readonly events = inject(Events);
  private readonly notifications = inject(NotificationService);
  private readonly session = inject(SessionService);
  private readonly users = inject(UserService);

  /** The chat room on screen, which tells of its messages by itself. */
  openChatRoom?: string;
  /** The occurrence whose messages are on screen: they come there by themselves, too. */
  openThread?: string;

  private readonly all = signal<Notification[]>([]);
  private reloading?: Subscription;
  /** Whether pushes of the person's other condos were left out. */
  private hasLeftOut = false;
  /** In the order in which they are published. */
  private readonly buckets = {
    feed: new Bucket((notification, residences) => !!notification.occurrence && notification.isFeedNotification(residences)),
    gate: new Bucket((notification) => notification.isGateNotification()),
    condoResidences: new Bucket((notification) => notification.isCondoResidencesNotification()),
    condoResidents: new Bucket((notification) => notification.isCondoResidentsNotification()),
    reservation: new Bucket((notification) => notification.isReservationNotification()),
    advertises: new Bucket((notification) => notification.isAdvertiseNotification()),
    residence: new Bucket((notification, residences) => notification.isResidenceNotification(residences)),
    maintenance: new Bucket(({ type }) => type === Notification.TYPES.MAINTENANCE_ACTION_EXECUTION_ALERT),
    tickets: new Bucket((notification) => notification.isMaintenanceNotification()),
    lostAndFounds: new Bucket(({ type }) => Notification.LOST_AND_FOUND_TYPES.includes(type)),
    gateNotebook: new Bucket(({ type }) => type === Notification.TYPES.GATE_NOTEBOOK_MESSAGE_NEW),
  };

  readonly onFeedNotificationsChange = this.buckets.feed.changes.asObservable();
  readonly onGateNotificationsChange = this.buckets.gate.changes.asObservable();
  readonly onCondoResidencesNotificationsChange = this.buckets.condoResidences.changes.asObservable();
  readonly onCondoResidentsNotificationsChange = this.buckets.condoResidents.changes.asObservable();
  readonly onReservationNotificationsChange = this.buckets.reservation.changes.asObservable();
  readonly onAdvertisesNotificationsChange = this.buckets.advertises.changes.asObservable();
  readonly onResidenceNotificationsChange = this.buckets.residence.changes.asObservable();

  get allNotifications(): Notification[] {
    return this.all();
  }

  get feedNotifications(): Notification[] {
    return this.buckets.feed.list();
  }

  get gateNotifications(): Notification[] {
    return this.buckets.gate.list();
  }

  get condoResidencesNotifications(): Notification[] {
    return this.buckets.condoResidences.list();
  }

  get condoResidentsNotifications(): Notification[] {
    return this.buckets.condoResidents.list();
  }

  get reservationNotifications(): Notification[] {
    return this.buckets.reservation.list();
  }

  get advertisesNotifications(): Notification[] {
    return this.buckets.advertises.list();
  }

  get residenceNotifications(): Notification[] {
    return this.buckets.residence.list();
  }

  /** Notifications of maintenance actions that have come due. */
  get maintenanceAlerts(): Notification[] {
    return this.buckets.maintenance.list();
  }

  /** Notifications of what was found broken, and how its repair goes on. */
  get ticketNotifications(): Notification[] {
    return this.buckets.tickets.list();
  }

  get lostAndFoundNotifications(): Notification[] {
    return this.buckets.lostAndFounds.list();
  }

  get gateNotebookNotifications(): Notification[] {
    return this.buckets.gateNotebook.list();
  }

  /**
   * @param before those that were unread here when the service was asked for the list. What has come or been read since is
   * newer than the answer: a call for help would close by itself otherwise, as if somebody had seen to it.
   */
  setUserNotifications(list: Notification[] = [], before = this.all()): void {
    const [former, present, listed] = [before, this.all(), list].map((notifications) => new Set(notifications.map(idOf)));
    const unread = list.filter(({ _id }) => present.has(_id) || !former.has(_id));
    const arrived = this.all().filter(({ _id }) => !former.has(_id) && !listed.has(_id));
    this.all.set([...unread, ...arrived]);
    this.filterNotifications(this.all());
  }

  /** Sorts the default condo's notifications into the buckets. */
  filterNotifications(list: Notification[]): void {
    const { user } = this.session;
    const condoId = user?.defaultCondo?._id;
    if (!user || !condoId) {
      this.clearNotifications();
      return;
    }
    const residences = user.getResidences();
    const ofCondo = list.filter((notification) => notification.isFromCondo(condoId));
    this.publish((bucket) => ofCondo.filter((notification) => bucket.takes(notification, residences)));
    // Their record is gone or hidden from this person: no page can show them.
    const withoutRecord = ofCondo.filter((notification) => !notification.occurrence && notification.isFeedNotification(residences));
    this.notifications.readNotifications(user._id, withoutRecord.map(idOf));
  }

  /** Leaves nothing behind for the next person who signs in on this device. */
  clearNotifications(): void {
    this.all.set([]);
    this.publish(() => []);
  }

  readNotifications(userId: string, ids: string[]): void {
    const unread = (list: Notification[]) => list.filter(({ _id }) => !ids.includes(_id));
    this.all.update(unread);
    this.publish((bucket) => unread(bucket.list()));
    this.notifications.readNotifications(userId, ids);
  }

  /**
   * Whether the screen shows by itself what a push tells of: the conversation on it, a call for help, and what the person has
   * become in the present condo, see `RoleWatch`.
   */
  isOnScreen({ type, chatRoom, occurrence, condo, condoUser }: Record<string, unknown>): boolean {
    const { user } = this.session;
    const isOwnPlace = Notification.CONDO_RESIDENTS_NOTIFICATION_TYPES.includes(String(type)) && idOf(condoUser as Source) === user?._id;
    if (type === Notification.TYPES.PANIC || (isOwnPlace && condo === user?.defaultCondo?._id)) {
      return true;
    }
    const [open, told] = type === Notification.TYPES.COMMENT_NEW ? [this.openThread, occurrence] : [this.openChatRoom, chatRoom];
    return !!open && idOf(told as Source) === open;
  }

  /** Takes a push that arrived while the app is open. One without a title only updates the marks. */
  onPushNotificationReceived({ title, additionalData }: PushNotification): void {
    const { user } = this.session;
    if (!additionalData || !user) {
      return;
    }
    if (additionalData['type'] === USER_CHANGED) {
      this.reloadUser(user);
      return;
    }
    const change = CHANGES.find((topic) => topic === additionalData['type']);
    if (change) {
      this.events.publish(change, additionalData['record'] as string | undefined);
      return;
    }
    if (additionalData['type'] === NOTIFICATIONS_READ) {
      this.followReading(additionalData as unknown as { ids: string[]; chatRoom?: string });
      return;
    }
    const notification = new Notification({ ...additionalData, isPush: true, isNow: true });
    const condo = user.defaultCondo;
    if (notification.shouldIgnoreThisNotificaion(condo)) {
      this.notifications.readNotification(user._id, notification._id);
    } else if (notification.isUserApprovedOnCondo()) {
      vibrate(200);
      this.events.publish('USER-APPROVED', notification);
    } else if (notification.isPanic() || (condo && notification.isFromCondo(condo._id))) {
      this.setUserNotifications([...this.all().filter(({ _id }) => _id !== notification._id), notification]);
      this.tellOfRecord(notification);
      if (notification.shouldUpdateUser()) {
        this.reloadUser(user);
      }
      if (title) {
        vibrate([400, 100, 400]);
      }
    } else {
      this.hasLeftOut = true;
    }
  }

  /** Fetches what was left out, once the person looks for it. */
  fetchLeftOut(): void {
    if (this.hasLeftOut) {
      this.readUnread();
    }
  }

  /**
   * Makes up for what pushes would have done in a time without them.
   *
   * @param wasLong everything on screen is read anew then, and not only what such pushes tell of
   */
  catchUp(wasLong = false): void {
    const { user } = this.session;
    if (!user) {
      return;
    }
    if (wasLong) {
      this.actions.recordsOutdated.next();
    } else {
      CHANGES.forEach((change) => this.events.publish(change, undefined));
    }
    this.readUnread();
    this.reloadUser(user);
  }

  private readUnread(): void {
    const id = this.session.user?._id;
    const before = this.all();
    withTimeout(this.notifications.getMyNotifications())
      .pipe(
        retry(3),
        onceOnline(),
        filter(() => this.session.user?._id === id),
      )
      .subscribe({
        next: (list) => {
          this.hasLeftOut = false;
          const known = new Set([...before, ...this.all()].map(idOf));
          const missed = list.filter(({ _id }) => !known.has(_id));
          missed.forEach((notification) => (notification.isPush = true));
          this.setUserNotifications(list, before);
          const approval = missed.find((notification) => notification.isUserApprovedOnCondo());
          if (approval) {
            this.events.publish('USER-APPROVED', approval);
          }
        },
        error: () => undefined,
      });
  }

  /** Tells the push service whose phone this is. */
  sendOneSignalTags({ _id, firstName, lastName, phones, email }: User): void {
    this.getOneSignal()?.addTags({ tags: { _id, firstName, lastName, phones: phones.join(), email } });
  }

  deleteOneSignalTags(): void {
    this.getOneSignal()?.removeTags({ keys: ['_id', 'firstName', 'lastName', 'phones', 'email'] });
  }

  /** Only an installed app takes notifications. */
  getOneSignal() {
    return isInstalledApp() ? pushPlugin() : undefined;
  }

  /** All lists change before the first is announced: a listener may mark some of them read at once. */
  private publish(listFor: (bucket: Bucket) => Notification[]): void {
    const buckets = Object.values(this.buckets);
    buckets.forEach((bucket) => bucket.list.set(listFor(bucket)));
    buckets.forEach((bucket) => bucket.changes.next(bucket.list()));
  }

  /** Lists follow what notifications tell of, whether or not it's announced as a change as well. */
  private tellOfRecord(notification: Notification): void {
    const { occurrence, type } = notification;
    if (occurrence) {
      this.events.publish(occurrence.isGateType() ? 'GATE-RECORD-CHANGED' : 'POST-CHANGED', occurrence._id);
    }
    for (const [types, change, recordOf] of FOLLOWING) {
      if (types.includes(type)) this.events.publish(change, idOf(recordOf?.(notification)) || undefined);
    }
  }

  private followReading({ ids, chatRoom }: { ids: string[]; chatRoom?: string }): void {
    const unread = this.all().filter(({ _id }) => !ids.includes(_id));
    if (unread.length < this.all().length) {
      this.setUserNotifications(unread);
    }
    if (chatRoom) {
      this.events.publish('CHAT-READ', chatRoom);
    }
  }

  private reloadUser({ _id }: User): void {
    // On a weak line the push gets through, and the question that follows doesn't.
    const fresh = this.users.getMe().pipe(onceOnline());
    // Of two changes at once, the answer about the first may come last.
    this.reloading?.unsubscribe();
    this.reloading = fresh.subscribe({
      next: (user) => {
        if (this.session.user?._id === _id) {
          this.session.renew(user);
          // Which notifications concern the person follows from the residences.
          this.filterNotifications(this.all());
        }
      },
      error: () => undefined,
    });
  }
}
