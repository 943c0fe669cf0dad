/*
 * Lets the signed-in person switch kinds of notification on or off for one channel, email or push.
 * The preferences are kept in a signal; the view shows those meant for the person's role, while
 * the draft is built from all of them. Toggles change nothing but this signal until saving sends
 * the draft and merges the changes into the user of the session.
 */
import { Component, computed, inject, input, OnInit, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { User } from '@app/models/user';
import { Actions } from '@app/core/actions';
import { Dialogs } from '@app/core/dialogs';
import { Draft } from '@app/core/draft';
import { injectPage } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';
import { UserService } from '@app/services/user.service';
import { NotificationChannel, NotificationPreference, notificationPreferences } from './notification-preferences';

/** Which kinds of notification reach the signed-in person by one channel. */
@Component({
  selector: 'notification-config-page',
  imports: [Group, Header, IonButton, IonContent, IonItem, IonToggle],
  templateUrl: './notification-config-modal.html',
})
export class NotificationConfigModal implements OnInit {
  static readonly NOTIFICATION_TYPES = { email: 'email', push: 'push' } as const;

  readonly notificationType = input<NotificationChannel>();

  private readonly actions = inject(Actions);
  private readonly dialogs = inject(Dialogs);
  private readonly session = inject(SessionService);
  private readonly users = inject(UserService);
  private readonly page = injectPage();

  private readonly user = this.session.user ?? new User();
  private readonly preferences = signal(notificationPreferences(this.user));
  /**
   * Has to come after `preferences`, which `body` reads, and before any toggle, so that it starts
   * from the settings as they were.
   */
  private readonly draft = new Draft(() => this.body()).start();
  /**
   * Being an owner takes precedence over the role stored in the user.
   */
  private readonly role = this.user.isOwner() ? 'OWNER' : this.user.role;
  protected readonly shown = computed(() => this.preferences().filter(({ roles }) => roles.some((role) => role === this.role)));

  ngOnInit(): void {
    // Without a channel there is nothing to set; `choose` relies on it being there.
    if (!this.notificationType()) {
      void this.page.close();
    }
  }

  protected choose(changed: NotificationPreference, wanted: boolean): void {
    const channel = this.notificationType()!;
    // Builds a new array and a new object for the changed entry, because a signal notifies only on
    // a new value. For push switched off, { push: true, email: true } becomes { push: false,
    // email: true }.
    this.preferences.update((preferences) =>
      preferences.map((preference) => (preference.key === changed.key ? { ...preference, [channel]: wanted } : preference)),
    );
  }

  /**
   * Includes both channels and also the kinds hidden from this role, so that their settings are
   * sent along unchanged.
   */
  private body() {
    return { params: { notifications: Object.fromEntries(this.preferences().map(({ key, push, email }) => [key, { push, email }])) } };
  }

  async updateUserNotifications(): Promise<void> {
    // Worked out before the request, so that toggles moved while it runs don't slip into the merge
    // below.
    const changed = this.draft.changes(this.user);
    const outcome = await this.actions.run({
      loading: 'Salvando...',
      request: () => this.users.updateUser(this.user._id, this.draft),
      failure: () => ({
        title: 'Ops...',
        message: 'Não foi possível atualizar suas definições de notificações, tente novamente.',
      }),
    });
    if (outcome.done) {
      // A notification may have brought a newer record meanwhile.
      const user = this.session.user ?? this.user;
      // Lays only the changes over the newest record, so its other values survive.
      this.session.user = Object.assign(user, changed);
      await this.page.close();
      await this.dialogs.success('Configurações atualizadas');
    }
  }
}
