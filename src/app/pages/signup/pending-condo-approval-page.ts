/*
 * Holds a person on one condo until its answer comes, then moves them on. Entering the page opens
 * three sources under one subscription: the approval event leads to enterCondo, while fresh and
 * changed user records lead to follow, which either opens the dashboard or looks for a refusal.
 * Leaving the page stops all three together. Meanwhile the person can ask for a unit and a role,
 * add another condo or sign out. Since several sources may tell of the same approval,
 * openDashboard lets one entry run at a time.
 */
import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { Validators } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@app/components/ion-icon';
import { EMPTY, skip, startWith, Subscription } from 'rxjs';
import { SelectField } from '@app/components/form/select-field';
import { textControl } from '@app/components/form/text-control';
import { Header } from '@app/components/header/header';
import { onceOnline, woken } from '@app/device/connection';
import { Condo } from '@app/models/condo';
import { Notification } from '@app/models/notification';
import { RESIDENCE_ROLES } from '@app/models/residence-role';
import { User } from '@app/models/user';
import { CustomLabelsPipe } from '@app/pipes/custom-labels.pipe';
import { Actions, withTimeout } from '@app/core/actions';
import { Dialogs } from '@app/core/dialogs';
import { Entrance } from '@app/services/entrance';
import { Events } from '@app/core/events';
import { Navigation } from '@app/core/navigation';
import { NotificationService } from '@app/services/notification.service';
import { PushNotificationService } from '@app/services/push-notification.service';
import { SessionService } from '@app/core/session.service';
import { UserService } from '@app/services/user.service';
import type { PickedResidence } from '@app/pages/condo/residence-picker/residence-picker-modal';

const CONDO_PICTURE = 'assets/img/icon-condominios.png';

/** Where a person waits until the administration of a condo lets them in. */
@Component({
  selector: 'pending-condo-approval-page',
  imports: [CustomLabelsPipe, Header, IonButton, IonContent, IonIcon, SelectField],
  templateUrl: './pending-condo-approval-page.html',
  styleUrl: './pending-condo-approval-page.scss',
})
export class PendingCondoApprovalPage {
  readonly condo = input.required<Condo>();
  /** Handed on to the page that adds a condo. */
  readonly user = input.required<User>();

  private readonly actions = inject(Actions);
  private readonly dialogs = inject(Dialogs);
  private readonly entrance = inject(Entrance);
  private readonly events = inject(Events);
  private readonly navigation = inject(Navigation);
  private readonly notifications = inject(NotificationService);
  private readonly push = inject(PushNotificationService);
  private readonly session = inject(SessionService);
  private readonly users = inject(UserService);

  /**
   * Read once, when the page is built. A user that the session gets later doesn't replace this
   * one, so fresh data has to come in through the records handed to follow.
   */
  private readonly signedIn = this.session.user;
  private listening?: Subscription;
  /** An approval is told in several ways. */
  private isEntering = false;

  protected readonly RESIDENCE_ROLES = computed(() => {
    const resident = this.condo().words.resident.singular;
    return [
      { value: RESIDENCE_ROLES.OWNER_AND_RESIDENT, label: `Proprietário e ${resident}` },
      { value: RESIDENCE_ROLES.OWNER_ONLY, label: 'Somente proprietário' },
      { value: RESIDENCE_ROLES.RESIDENT_ONLY, label: `Somente ${resident}` },
    ];
  });
  /** The picture of the condo; another one where it has none, or once it has failed to load. */
  protected readonly imageSrc = linkedSignal(() => this.condo().pictures[0]?.url || CONDO_PICTURE);
  protected readonly condoPicture = CONDO_PICTURE;
  /** This condo's own word: after its refusal, the person may belong to none that has words. */
  protected readonly condoWord = computed(() => this.condo().words.condo.singular);
  /**
   * Starts from the stored record and starts over if the condo input changes. In between it is set
   * by hand, after a request was saved and with every record that tellRejection reads, because
   * signedIn is no signal and couldn't trigger a new computation.
   */
  protected readonly hasResidenceRequester = linkedSignal(() => this.signedIn?.residenceRequester?.condo === this.condo().id);
  /**
   * Remembers the last verdict, so that tellRejection can tell a new refusal from one already
   * announced.
   */
  protected readonly isRefused = signal(false);
  protected readonly residenceRequest = signal<PickedResidence | undefined>(undefined);
  protected readonly roleRequest = textControl(Validators.required);

  /**
   * Ionic calls this each time the page comes to the front, not just once, so what is subscribed
   * here has to be released in ionViewWillLeave. Otherwise a second visit would handle every
   * record twice.
   */
  ionViewWillEnter(): void {
    this.listening = this.events.on('USER-APPROVED').subscribe((notification) => void this.enterCondo(notification));
    // No event tells of an approval that came while another page or another app lay on top.
    this.listening.add(this.entrance.userAt(woken.pipe(startWith(undefined))).subscribe((user) => void this.follow(user)));
    // The present record comes first.
    this.listening.add(this.session.userChangedEmmitter.pipe(skip(1)).subscribe((user) => user && void this.follow(user)));
  }

  ionViewWillLeave(): void {
    // The other two subscriptions were added to this one, so they end with it.
    this.listening?.unsubscribe();
  }

  protected async pickerResidence(): Promise<void> {
    // A modal closed without an answer gives nothing to unpack, hence the empty list. The
    // residence is then undefined and an earlier choice stays as it was.
    const [residence] =
      (await this.navigation.openModal('ResidencePickerModal', {
        canGetResidencesWithoutCondoUser: true,
        condoIdParam: this.condo().id,
      })) ?? [];
    if (residence) {
      this.residenceRequest.set(residence);
      // The role was chosen for the former unit, so it has to be chosen again for the new one.
      this.roleRequest.reset();
    }
  }

  protected removeResidence(): void {
    this.residenceRequest.set(undefined);
    this.roleRequest.reset();
  }

  protected async requestResidenceAndRoleInCondo(): Promise<void> {
    const residence = this.residenceRequest();
    // Both halves are needed. Without a unit or a role nothing is sent, and marking the control as
    // touched lets its error show.
    if (!residence || this.roleRequest.invalid) {
      this.roleRequest.markAsTouched();
      return;
    }
    const { id, name, words } = this.condo();
    // The condo goes along with the unit and the role: its id is what hasResidenceRequester is
    // later compared with.
    const residenceRequester = { residence: residence._id, role: this.roleRequest.value, condo: id };
    const { done } = await this.actions.run({
      loading: ' ',
      request: () => this.users.updateUser(this.signedIn!._id, { residenceRequester }),
      failure: () => ({
        title: 'Erro ao encaminhar solicitação',
        message: `Não foi possível encaminhar sua solicitação no(a) ${this.condoWord()}. Tente novamente!`,
      }),
    });
    if (done) {
      // The saved request isn't in signedIn, so the signal is told directly. The next user record
      // sets it again from what that record holds.
      this.hasResidenceRequester.set(true);
      await this.dialogs.alert({
        title: 'Solicitação realizada',
        message: `Sua solicitação de ${words.residence.singular} foi encaminhada para a administração do(a) ${this.condoWord()} ${name} e estará sujeita a análise`,
      });
    }
  }

  protected addCondo(): void {
    void this.navigation.push('SignUpStepTwoPage', { user: this.user() });
  }

  protected async logOut(): Promise<void> {
    const message = `Saindo você não será notificado quando for aceito no(a) ${this.condoWord()}. Deseja realmente sair?`;
    // Signing out ends the wait on this device, so it happens only after a yes.
    if (await this.dialogs.confirm({ title: 'Sair', message })) {
      await this.entrance.leave();
    }
  }

  private async enterCondo(notification: Notification): Promise<void> {
    // Not waited for: the person gets in whether or not the notification could be marked as read.
    this.push.readNotifications(this.signedIn!._id, [notification._id]);
    // The event only says that there was an approval. The dashboard needs the user with the new
    // condo in it, so the record is read again first. The time limit sits on the read itself,
    // inside onceOnline.
    const outcome = await this.actions.run({
      loading: 'Entrando...',
      // Whoever has waited for days isn't sent away over one read that got lost.
      request: () => withTimeout(this.users.getMe()).pipe(onceOnline()),
      timeout: 0,
      failure: false,
    });
    if (outcome.done) {
      await this.openDashboard(outcome.value);
      return;
    }
    // While this read was failing, a record from another source may have started openDashboard.
    // Signing out now would break that entry, so this failure is dropped.
    if (this.isEntering) {
      return;
    }
    // They are signed out before the message appears, since it asks them to sign in again.
    await this.entrance.leave();
    await this.dialogs.alert({
      title: 'Parabéns!',
      message: `Você acabou de ser aprovado(a) no(a) ${this.condoWord()}, porém não foi possível atualizar seus dados. Entre novamente para continuar.`,
    });
  }

  /** Whoever is given a post while they wait is in as well, without an approval. */
  private follow(user: User): Promise<void> {
    // The question names no condo: an approval anywhere ends the wait here, not just one by the
    // condo shown.
    return user.hasApprovedCondo() ? this.openDashboard(user) : this.tellRejection(user);
  }

  private async tellRejection(user: User): Promise<void> {
    const { id, name } = this.condo();
    // Has to be read before the next line overwrites it. Records can arrive again and again, and
    // only the step from not refused to refused is announced.
    const wasRefused = this.isRefused();
    // Refused means neither waiting nor approved here. With requests for A and B and this page on
    // A, a record that lists only B gives true. If a later record lists A again, the flag falls
    // back to false and another refusal would be announced anew.
    this.isRefused.set(!user.isRequesterOnCondo(id) && !user.isApprovedOnCondo(id));
    // The owner of the unit may have refused them: they ask for another one.
    this.hasResidenceRequester.set(user.residenceRequester?.condo === id);
    if (this.isRefused() && !wasRefused) {
      // There may be a picker of this condo's units.
      await this.navigation.popToRoot();
      // The last of the remaining requests, or undefined if there are none. With B and C left, the
      // person goes on waiting for C and the message names it; with an empty list, the message
      // suggests talking to the administration or adding another condo.
      const other = user.condosRequester.at(-1);
      if (other) {
        // From here on, the person waits for that one.
        await this.entrance.enter(user, EMPTY);
      }
      await this.dialogs.alert({
        title: 'Solicitação não aceita',
        message: `A administração do(a) ${this.condoWord()} ${name} não aceitou sua solicitação. ${
          other ? `Você ainda aguarda a resposta de ${other.name}.` : `Fale com ela ou adicione outro(a) ${this.condoWord()}.`
        }`,
      });
    }
  }

  private async openDashboard(user: User): Promise<void> {
    if (this.isEntering) {
      return;
    }
    // Set before the first await, so a second call that arrives while the pages are being closed
    // already finds it and returns.
    this.isEntering = true;
    try {
      // A picker may lie on top.
      await this.navigation.popToRoot();
      await this.entrance.enter(user, this.notifications.getMyNotifications());
    } finally {
      // Also reached when entering throws. Left at true, the flag would turn away every later
      // approval.
      this.isEntering = false;
    }
  }
}
