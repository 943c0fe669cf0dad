/*
 * Lists a person's condos and leads on to adding one, seeing its details or making it the one in
 * use. At each visit the user is read from the server and put into the session. The rows wait for
 * that reading but are drawn from the session's record, so a later change to it can show without
 * another request. Notifications handed to the page are marked as read when the person leaves it.
 */
import { Component, computed, inject, input } from '@angular/core';
import { IonBadge } from '@ionic/angular/ion-badge';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { tap } from 'rxjs';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { ListFrame } from '@app/components/list/list-frame';
import { RecordRow } from '@app/components/record-row/record-row';
import { Loaded } from '@app/core/loaded';
import { Navigation } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';
import { Condo } from '@app/models/condo';
import { idOf } from '@app/models/entity';
import { Notification } from '@app/models/notification';
import { User } from '@app/models/user';
import { CustomLabelsPipe } from '@app/pipes/custom-labels.pipe';
import { DefaultCondoService } from '@app/services/default-condo.service';
import { PushNotificationService } from '@app/services/push-notification.service';
import { UserService } from '@app/services/user.service';

/** The condos of a person: where the app works, where else it could, and who hasn't answered yet. */
@Component({
  selector: 'condo-list-page',
  imports: [CustomLabelsPipe, Group, Header, IonBadge, IonButton, IonContent, IonIcon, ListFrame, RecordRow],
  template: `
    <app-header [title]="'condo' | customLabelsPipe: true : true">
      <ion-button end aria-label="Adicionar" (click)="addCondo()"><ion-icon slot="icon-only" name="add" /></ion-button>
    </app-header>
    <ion-content>
      <app-list
        loadingText="Carregando seus condominios..."
        [errorText]="'Não foi possível obter seus(suas) ' + ('condo' | customLabelsPipe: true) + ', clique em tentar novamente...'"
        [list]="user"
      >
        @if (user.value() && session.user; as me) {
          <app-group>
            @for (condo of condos(); track condo._id) {
              <record-row emptyPicture="assets/img/icon-condominios.png" [picture]="condo.pictures[0] || null">
                <strong>{{ condo.name }}</strong>
                <span class="muted">{{ condo.city }} - {{ condo.state }}</span>
                <span class="muted">{{ me.postsOn(condo._id).join(', ') }}</span>
                @if (me.isRequesterOnCondo(condo._id)) {
                  <ion-badge color="danger">Aguardando aprovação</ion-badge>
                }
                <div end>
                  <ion-button fill="clear" (click)="goToCondoDetails(condo)">Ver detalhes</ion-button>
                  @if (condo._id === me.defaultCondo?._id) {
                    <ion-button disabled fill="clear">Selecionado</ion-button>
                  } @else if (me.isApprovedOnCondo(condo._id)) {
                    <ion-button fill="outline" (click)="selectCondo(me, condo)">Selecionar</ion-button>
                  }
                </div>
              </record-row>
            }
          </app-group>
        }
      </app-list>
    </ion-content>
  `,
  styles: `
    ion-badge {
      align-self: start;
      margin-top: var(--app-space-1);
    }
    div[end] {
      display: flex;
      flex: 1 1 100%;
      justify-content: end;
    }
  `,
})
export class CondoListPage {
  /** Unread ones about who runs a condo. */
  readonly notifications = input<Notification[]>([]);

  /**
   * The service that carries out the change. Which condo is in use now is read from
   * `me.defaultCondo` in the template.
   */
  private readonly defaultCondo = inject(DefaultCondoService);
  private readonly navigation = inject(Navigation);
  private readonly push = inject(PushNotificationService);
  /** Has the present record: somebody may let the person in while the page stands open. */
  protected readonly session = inject(SessionService);
  private readonly users = inject(UserService);
  /** Read anew at each visit: the record of the session may not know of the latest request. */
  protected readonly user = new Loaded(() => this.users.getMe().pipe(tap((user) => this.session.renew(user))));

  /** Who founded a condo runs and administers it: it stands in two lists of theirs. */
  protected readonly condos = computed(() => {
    // Without a user in the session the list is empty instead of failing.
    const all = this.session.user?.getAllCondos() ?? [];
    // Keeps an entry when it stands at the first place where its id occurs. For the ids A, B, A
    // the first places are 0, 1, 0, so the third entry at index 2 is dropped and the order stays.
    // The template tracks rows by `_id`, which has to be unique for that.
    return all.filter(({ _id }, index) => all.findIndex((condo) => condo._id === _id) === index);
  });

  /**
   * Runs on each entry and not just the first, so a condo requested on the sign-up page appears
   * after coming back.
   */
  ionViewWillEnter(): void {
    void this.user.refresh();
  }

  /**
   * Waits until the person goes, so the notifications remain unread while the page is open. If the
   * user couldn't be loaded, nothing is marked and they stay unread for the next visit.
   */
  ionViewWillLeave(): void {
    const user = this.user.value();
    if (user && this.notifications().length) {
      // The call needs ids and not the notifications themselves. Its result isn't waited for, so
      // leaving isn't held up.
      this.push.readNotifications(user._id, this.notifications().map(idOf));
    }
  }

  protected async addCondo(): Promise<void> {
    // Takes the freshly loaded record, which the next page gets as its `user`. Until the first
    // loading has succeeded, a tap on the button does nothing.
    const user = this.user.value();
    if (user) {
      await this.navigation.push('SignUpStepTwoPage', { user });
    }
  }

  /**
   * Hands over the whole condo from the list, because `CondoUserPage` has it as a required input
   * and doesn't fetch it by id.
   */
  protected async goToCondoDetails(condo: Condo): Promise<void> {
    await this.navigation.push('CondoUserPage', { condo });
  }

  /**
   * Doesn't check the approval itself: the template offers the button just for approved condos
   * other than the present one, and a new caller has to keep to that.
   */
  protected async selectCondo(user: User, condo: Condo): Promise<void> {
    await this.defaultCondo.changeDefaultCondo(user, condo);
  }
}
