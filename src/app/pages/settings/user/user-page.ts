/*
 * Shows the signed-in person's record in a form, saves what was changed and offers the deletion of
 * the account. The page starts from the session's copy so it can be used at once, while a fresh
 * record is fetched and merged in around any edits. The field user is the record that edits are
 * measured against, and refresh replaces it. Saving stops a fetch still under way, sends the draft
 * and copies the changed fields into the session.
 */
import { Component, DestroyRef, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCard } from '@ionic/angular/ion-card';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonContent } from '@ionic/angular/ion-content';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { IonIcon } from '@app/components/ion-icon';
import { Draft } from '@app/core/draft';
import { DAY } from '@app/util/dates';
import dayjs from '@app/util/dayjs';
import { FaceField } from '@app/components/face-field/face-field';
import { DateField } from '@app/components/form/date-field';
import { Field } from '@app/components/form/field';
import { FormFrame } from '@app/components/form/form-frame';
import { SelectField } from '@app/components/form/select-field';
import { TextArea } from '@app/components/form/text-area';
import { Header } from '@app/components/header/header';
import { MaritalStatus, MaritalStatusLabel } from '@app/models/marital-status';
import { User } from '@app/models/user';
import { Actions, withTimeout } from '@app/core/actions';
import { Dialogs } from '@app/core/dialogs';
import { Entrance } from '@app/services/entrance';
import { injectPage, Navigation } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';
import { UserService } from '@app/services/user.service';
import { formatCnpj, formatCpf } from '@app/util/formatters';
import { createProfileForm, profileBody, readProfile, refill } from './profile-form';

const DELETION_PHRASE = 'excluir meus dados';

/** The signed-in person's own data. Closes with a result once they are saved. */
@Component({
  selector: 'user-page',
  imports: [
    DateField,
    FaceField,
    Field,
    FormFrame,
    Header,
    IonButton,
    IonCard,
    IonCheckbox,
    IonContent,
    IonIcon,
    IonSpinner,
    ReactiveFormsModule,
    SelectField,
    TextArea,
  ],
  templateUrl: './user-page.html',
  styleUrl: './user-page.scss',
})
export class UserPage {
  private readonly actions = inject(Actions);
  private readonly destroyRef = inject(DestroyRef);
  protected readonly dialogs = inject(Dialogs);
  private readonly entrance = inject(Entrance);
  private readonly navigation = inject(Navigation);
  private readonly session = inject(SessionService);
  private readonly users = inject(UserService);
  readonly page = injectPage<{ user: boolean }>();

  /**
   * The fields below read this record as they are created, so it has to stay above them.
   */
  private user = this.session.user ?? new User();
  protected readonly userForm = createProfileForm(this.user);
  /**
   * valueChanges says nothing until the first change, hence the initial value from the record.
   */
  protected readonly needsDetails = toSignal(this.userForm.controls.specialNeeds.valueChanges, { initialValue: this.user.specialNeeds });
  protected readonly userPicture = signal(this.user.picture);
  /**
   * Takes a function, so the body is made from the form, the record and the picture as they are
   * when it is called.
   */
  private readonly draft = new Draft(() => profileBody(readProfile(this.userForm, this.user), this.userPicture()));
  /**
   * Stays false until the fetched record says whether the account is activated.
   */
  protected readonly shouldShowInfoCard = signal(false);
  protected readonly isDeleting = signal(false);

  protected readonly today = dayjs().format(DAY);
  protected readonly maritalStatuses = Object.values(MaritalStatus)
    .sort()
    .map((value) => ({ value, label: MaritalStatusLabel[value] }));
  /** Numbers show as they are stored until they are edited. */
  protected readonly formatCpf = (text: string) => (this.userForm.controls.cpf.pristine ? text : formatCpf(text));
  protected readonly formatCnpj = (text: string) => (this.userForm.controls.cnpj.pristine ? text : formatCnpj(text));
  protected readonly checkName = (text: string) => (text.startsWith(' ') ? '' : text);

  /**
   * Isn't bound to the life of the page: an answer that comes after closing still renews the
   * session.
   */
  private readonly reload = withTimeout(this.users.getMe()).subscribe({
    next: (user) => this.refresh(user),
    error: () => void this.giveUp(),
  });

  async onSubmit(): Promise<void> {
    // Its answer would be older than what is being saved.
    this.reload.unsubscribe();
    const picture = this.userPicture();
    const profile = readProfile(this.userForm, this.user);
    // The stored record goes through a fresh form and the same two functions as the edited one.
    // Both sides then have the same shape, and differences of formatting, such as punctuation in a
    // phone, don't count as changes.
    this.draft.learn(profileBody(readProfile(createProfileForm(this.user), this.user), this.user.picture));
    const changes = this.draft.changes();
    const outcome = await this.actions.run({
      loading: 'Atualizando usuário...',
      request: () => this.users.updateUser(this.user._id, this.draft),
      failure: { message: 'Ocorreu uma falha ao tentar atualizar seu usuário, tente novamente.' },
    });
    if (outcome.done) {
      // A notification may have brought a newer record meanwhile.
      const changed = Object.entries(profile).filter(([name]) => name in changes);
      Object.assign(this.session.user ?? this.user, Object.fromEntries(changed), { picture });
      await this.page.close({ user: true });
    }
  }

  async changePassword(): Promise<void> {
    await this.navigation.openModal('ChangePasswordPage');
  }

  async sendActivationEmail(): Promise<void> {
    const outcome = await this.actions.run({
      loading: 'Enviando...',
      // Uses the address of the record. The form's email control is disabled, so nobody can have
      // typed another.
      request: () => this.users.sendActivationEmail(this.user.email),
      failure: () => ({ title: 'Ops...', message: 'Problema ao enviar e-mail, tente novamente.' }),
    });
    if (outcome.done) {
      await this.dialogs.alert({ message: 'E-mail enviado com sucesso!' });
      // Hides the card although the account isn't activated yet. The next time the page opens, the
      // fetched record decides again.
      this.shouldShowInfoCard.set(false);
    }
  }

  async deleteOwnAccount(): Promise<void> {
    const typed = await this.dialogs.prompt({
      title: 'Confirmação para a exclusão da conta',
      message: `Digite "${DELETION_PHRASE}" no campo abaixo e clique em "Sim" para confirmar a exclusão`,
      placeholder: 'Confirme antes de excluir',
      cancel: 'Não',
      submit: 'Sim',
      phrase: DELETION_PHRASE,
    });
    // Undefined is what stops the deletion here. Matching the phrase is left to the prompt, which
    // gets it as an option, and a second question follows.
    if (typed !== undefined) {
      await this.confirmDeleteAccountIntentionAlert();
    }
  }

  private async confirmDeleteAccountIntentionAlert(): Promise<void> {
    const sure = await this.dialogs.confirm({
      title: 'Voce tem certeza que deseja excluir a sua conta?',
      message: 'Seus dados serão excluídos e não poderão ser recuperados',
      yes: 'Eu tenho certeza',
      destructive: true,
    });
    if (!sure) {
      return;
    }
    this.isDeleting.set(true);
    const outcome = await this.actions.run({
      request: () => this.entrance.deleteAccount(),
      timeout: 0,
      failure: { message: 'Não foi possível excluir sua conta, tente novamente.' },
    });
    if (outcome.done) {
      // Leaving comes after the deletion has succeeded, so after a failure the person is still
      // signed in and can try again. The page then closes without a result, and its opener doesn't
      // report saved data.
      await this.entrance.leave();
      await this.page.close();
    }
    this.isDeleting.set(false);
  }

  /** Whoever left the app while the answer was on its way doesn't come back by it. */
  private refresh(user: User): void {
    // Also true when nobody is signed in any more, as the id is then undefined.
    if (this.session.user?._id !== user._id) {
      return;
    }
    // Has to be worked out before the record is replaced, because it compares the chosen picture
    // with that of the old one.
    const hasNewPicture = this.hasNewPicture();
    this.session.renew(user);
    this.user = user;
    this.shouldShowInfoCard.set(!user.activated);
    if (!hasNewPicture) {
      this.userPicture.set(user.picture);
    }
    // The record is replaced before this, so edits that stay in the form are measured against the
    // newer data from now on.
    refill(this.userForm, user);
  }

  private hasNewPicture(): boolean {
    // Compares the objects themselves and not their ids, so a picture counts as new as soon as it
    // is another object, or null where there was one.
    return this.userPicture() !== this.user.picture;
  }

  private async giveUp(): Promise<void> {
    // The failure may arrive after the page was closed, when there is nobody left to tell.
    if (this.destroyRef.destroyed) {
      return;
    }
    await this.dialogs.alert({
      title: 'Falha na recuperação de seus dados',
      message: 'Não foi possível atualizar seus dados no dispositivo, verifique sua conexão e tente novamente.',
    });
    // What somebody has entered meanwhile can be saved all the same.
    if (this.userForm.pristine && !this.hasNewPicture()) {
      await this.page.close();
    }
  }
}
