import { Component, effect, inject, output, signal, untracked } from '@angular/core';
import { IonBadge } from '@ionic/angular/ion-badge';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@app/components/ion-icon';
import { idOf } from '@app/models/entity';
import { Notification } from '@app/models/notification';
import { Status } from '@app/models/status';
import { Actions } from '@app/core/actions';
import { Navigation } from '@app/core/navigation';
import { NotificationService, WITH_DETAILS } from '@app/services/notification.service';
import { PushNotificationService } from '@app/services/push-notification.service';
import { SessionService } from '@app/core/session.service';

const PAGE_SIZE = 20;

/** The bell: counts what is unread in all condos, and opens the list of everything that it has told so far. */
@Component({
  selector: 'notifications-list',
  imports: [IonBadge, IonButton, IonIcon],
  template: `
    @let unread = push.allNotifications.length;
    <ion-button
      fill="clear"
      [attr.aria-label]="unread ? 'Notificações, ' + unread + (unread === 1 ? ' não lida' : ' não lidas') : 'Notificações'"
      (click)="listNotifications()"
    >
      <ion-icon slot="icon-only" name="notifications-outline" aria-hidden="true" />
    </ion-button>
    @if (unread) {
      <ion-badge color="danger" aria-hidden="true">{{ unread }}</ion-badge>
    }
  `,
  styleUrl: './notifications-list.component.scss',
})
export class NotificationsListComponent {
  /** The tapped notification, read by now unless it awaits an answer. */
  readonly onNotificationClick = output<Notification>();

  private readonly actions = inject(Actions);
  private readonly navigation = inject(Navigation);
  private readonly service = inject(NotificationService);
  private readonly user = inject(SessionService).user;
  protected readonly push = inject(PushNotificationService);

  /** Newest first. */
  private readonly notifications = signal<readonly Notification[]>([]);
  private readonly status = new Status();
  private readonly showGetMore = signal(true);
  /** The ids of all that were unread at the last look. */
  private unread: string[] = [];

  constructor() {
    effect(() => this.addNews(this.push.allNotifications));
    effect(() => this.markRead(this.push.allNotifications.map(idOf)));
    if (this.user) {
      this.getNotifications();
    }
  }

  async listNotifications(): Promise<void> {
    this.push.fetchLeftOut();
    await this.navigation.openModal(
      'NotificationsPopover',
      {
        notifications: this.notifications,
        status: this.status,
        showGetMore: this.showGetMore,
        onNotificationClick: (notification) => this.open(notification),
        onGetMoreClick: () => this.getNotifications(),
        onReadAllNotificationsClick: () => void this.readAllNotifications(),
      },
      { cssClass: 'notifications-popover' },
    );
  }

  getNotifications(): void {
    if (!this.showGetMore() || this.status.isDownloading() || this.status.isInfiniting()) {
      return;
    }
    const shown = this.notifications().length;
    if (shown) {
      this.status.setAsInfiniting();
    } else {
      this.status.setAsDownloading();
    }
    this.load(shown);
  }

  /** @param newer the number of notifications before the wanted page */
  private load(newer: number): void {
    const [page, pushes] = [Math.floor(newer / PAGE_SIZE), newer % PAGE_SIZE];
    const query = { ...WITH_DETAILS, $limit: PAGE_SIZE, $sort: '-createdAt', $push: pushes || undefined, $page: page };
    this.service.getUserNotifications('me', query).subscribe({
      next: (next) => {
        const isLast = next.length < PAGE_SIZE;
        if (!this.add(next) && !isLast) {
          // Notifications that this device wasn't told of have moved the pages on.
          this.load(newer + PAGE_SIZE);
          return;
        }
        this.showGetMore.set(!isLast);
        this.status.setAsSuccess();
      },
      error: () => this.status.setAsError(),
    });
  }

  /** Leaves new what awaits an answer. */
  async readAllNotifications(): Promise<void> {
    const all = this.push.allNotifications;
    const waiting = all.filter((notification) => notification.awaitsAnswer());
    const read = all.filter((notification) => !waiting.includes(notification)).map(idOf);
    const { done } = await this.actions.run({
      request: () => this.service.markAllUserNotificationsAsRead('me', read),
      timeout: 0,
      failure: 'Não foi possível ler as notificações',
    });
    if (done) {
      this.push.setUserNotifications(waiting, all);
    }
  }

  private open(notification: Notification): void {
    if (!notification.awaitsAnswer()) {
      this.push.readNotifications(this.user!._id, [notification._id]);
      notification.read = true;
    }
    this.onNotificationClick.emit(notification);
  }

  /** What arrives while the app is open belongs on top of the list; the first page brings its own. */
  private addNews(unread: Notification[]): void {
    const [newest] = this.notifications();
    if (newest || this.status.isSuccess()) {
      this.add(unread.filter((notification) => !newest || timeOf(notification) >= timeOf(newest)));
    }
  }

  /** Other pages read notifications too, and other devices. */
  private markRead(unread: string[]): void {
    const read = this.unread.filter((id) => !unread.includes(id));
    this.unread = unread;
    untracked(this.notifications)
      .filter(({ _id }) => read.includes(_id))
      .forEach((notification) => (notification.read = true));
  }

  /** Yields whether any of them was missing in the list. */
  private add(notifications: Notification[]): boolean {
    const listed = new Set(this.notifications().map(idOf));
    const missing = notifications.filter(({ _id }) => !listed.has(_id));
    if (missing.length) {
      this.notifications.update((list) => [...list, ...missing].sort((a, b) => timeOf(b) - timeOf(a)));
    }
    return missing.length > 0;
  }
}

function timeOf({ createdAt }: Notification): number {
  return new Date(createdAt).getTime();
}
