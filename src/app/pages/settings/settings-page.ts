/*
 * Offers the person's own data and the notification settings, each in a modal opened through the
 * navigation. Only the modal for the personal data reports back, and its result decides whether a
 * confirmation is shown.
 */
import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@app/components/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { FaceDirective } from '@app/directives/face.directive';
import { Dialogs } from '@app/core/dialogs';
import { Navigation } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';
import { NotificationChannel } from './notification-config/notification-preferences';

/** The way to one's own data and to the notifications one wants. */
@Component({
  selector: 'settings-page',
  imports: [FaceDirective, Group, Header, IonContent, IonIcon, IonItem, IonLabel],
  templateUrl: './settings-page.html',
  styleUrl: './settings-page.scss',
})
export class SettingsPage {
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(Navigation);
  protected readonly session = inject(SessionService);

  async editUserInfo(): Promise<void> {
    // UserPage closes with a result only after a save. When it closes because the account was
    // deleted or the data couldn't be loaded, there is no result, and so no message.
    if (await this.navigation.openModal('UserPage')) {
      await this.dialogs.success('Dados atualizados');
    }
  }

  /**
   * The channel, push or email, is handed to the modal, so one modal serves both. Its result isn't
   * used.
   */
  async editNotification(notificationType: NotificationChannel): Promise<void> {
    await this.navigation.openModal('NotificationConfigModal', { notificationType });
  }
}
