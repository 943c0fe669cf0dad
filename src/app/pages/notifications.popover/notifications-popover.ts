/*
 * Shows the notifications its opener holds and hands the user's choices back through callbacks.
 * The list and the flag for loading more arrive as signals inside inputs, so later changes by the
 * opener appear without passing them again. Choosing a notification or confirming that all are
 * read runs the callback first and then closes the popover.
 */
import { MomentPipe } from '@app/pipes/moment.pipe';
import { Component, inject, input, Signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@app/components/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { FaceDirective } from '@app/directives/face.directive';
import { Notification } from '@app/models/notification';
import { Status } from '@app/models/status';
import { Dialogs } from '@app/core/dialogs';
import { injectPage, Navigation } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';
import { PushNotificationService } from '@app/services/push-notification.service';

/** The list behind the bell. The bell owns it: what it loads meanwhile shows up here. */
@Component({
  selector: 'notifications-popover',
  imports: [MomentPipe, FaceDirective, Group, Header, IonButton, IonContent, IonIcon, IonItem, IonLabel, IonList, IonSpinner],
  templateUrl: './notifications-popover.html',
  styleUrl: './notifications-popover.scss',
})
export class NotificationsPopover {
  /**
   * Takes two calls to read: the first yields the opener's signal, the second its current list.
   */
  readonly notifications = input.required<Signal<readonly Notification[]>>();
  readonly status = input.required<Status>();
  readonly showGetMore = input.required<Signal<boolean>>();
  /**
   * This callback and the two below are optional, and calling one that was not given does nothing.
   */
  readonly onNotificationClick = input<(notification: Notification) => void>();
  readonly onGetMoreClick = input<() => void>();
  readonly onReadAllNotificationsClick = input<() => void>();

  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(Navigation);
  readonly page = injectPage();
  protected readonly session = inject(SessionService);

  /** As many as there were when the list was opened. */
  protected readonly totalOfNonReadNotifications = inject(PushNotificationService).allNotifications.length;

  /**
   * Without a notification it just closes. With one, the callback is called before the page
   * closes, and its result is not awaited.
   */
  async dismiss(notification?: Notification): Promise<void> {
    if (notification) {
      this.onNotificationClick()?.(notification);
    }
    await this.page.close();
  }

  async askToReadAllNotifications(): Promise<void> {
    const question = { title: 'Ler todas notificações', message: 'Você deseja realmente marcar todas notificações como lidas?' };
    // A declined question changes nothing and leaves the list open.
    if (await this.dialogs.confirm(question)) {
      this.onReadAllNotificationsClick()?.();
      // Called without a notification, so that the click callback stays out of it.
      await this.dismiss();
    }
  }

  async openNotificationSettings(): Promise<void> {
    // The popover is not closed here first.
    await this.navigation.openModal('NotificationConfigModal', { notificationType: 'push' });
  }
}
