/*
 * Lets somebody who came with an activation key choose a new password, typed twice, and then leads
 * to the login page. The two controls feed both the form and a signal for the mismatch message,
 * and changePassword sends the value with the key. Because the key works once and an answer can
 * get lost, the page remembers the password of an unanswered try and uses it to interpret a later
 * refusal.
 */
import { Component, computed, inject, input } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormGroup, Validators } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@app/components/ion-icon';
import { merge } from 'rxjs';
import { OutsideServices } from '../../../../settings';
import { Field } from '@app/components/form/field';
import { FormFrame } from '@app/components/form/form-frame';
import { textControl } from '@app/components/form/text-control';
import { PageState } from '@app/components/list/page-state';
import { Actions } from '@app/core/actions';
import { clearKeys } from '@app/core/address';
import { Dialogs } from '@app/core/dialogs';
import { Navigation } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';
import { ResponseError } from '@app/models/app-error';
import { UserService } from '@app/services/user.service';

/**
 * A function, because each field needs a control of its own. The minimum length lets an empty
 * value pass, so it takes the required rule to refuse that.
 */
const password = () => textControl(Validators.required, Validators.minLength(4));

/** Ends a password reset: the link of the mail leads here with its key. */
@Component({
  selector: 'reset-password-page',
  imports: [Field, FormFrame, IonButton, IonContent, IonIcon, PageState],
  templateUrl: './reset-password-page.html',
  styleUrl: './reset-password-page.scss',
})
export class ResetPasswordPage {
  readonly activationKey = input.required<string>();

  private readonly actions = inject(Actions);
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(Navigation);
  private readonly session = inject(SessionService);
  private readonly users = inject(UserService);

  protected readonly supportEmail = OutsideServices.supportEmail;
  protected readonly newPassword = password();
  protected readonly confirmNewPassword = password();
  protected readonly recoverPasswordForm = new FormGroup({
    newPassword: this.newPassword,
    confirmNewPassword: this.confirmNewPassword,
  });
  /**
   * Controls aren't signals, so this turns their events into one. It needs events and not
   * valueChanges, since leaving a field changes touched without changing the value.
   */
  private readonly changed = toSignal(merge(this.newPassword.events, this.confirmNewPassword.events));
  /** Said under both fields, once both were left. */
  protected readonly mismatch = computed(() => {
    // Read only to register the dependency. Without it the computed value would never be worked
    // out again after its first reading.
    this.changed();
    return this.newPassword.touched && this.confirmNewPassword.touched && this.differ();
  });

  /** The password of a try without an answer. The link works once: when it's refused next time, that password holds. */
  private sent = '';

  async changePassword(): Promise<void> {
    // The comparison isn't a validator, so the form can be valid with two different passwords.
    // Marking the fields as touched brings up the mismatch message.
    if (this.differ()) {
      this.recoverPasswordForm.markAllAsTouched();
      return;
    }
    const password = this.newPassword.value;
    const outcome = await this.actions.run({
      loading: 'Alterando sua senha...',
      request: () => this.users.changeUserPassword(password, this.activationKey()),
      failure: false,
    });
    const isUsed = !outcome.done && outcome.error?.originalErrorMessage.includes('INVALID_KEY');
    // A refused key counts as success if an earlier try went unanswered, because that try must
    // have used it up. Example: "abcd" gets no answer and is kept in sent, then "efgh" is refused
    // with INVALID_KEY. The page goes on to the login, and the last message points to the password
    // typed earlier.
    if (!outcome.done && !(isUsed && this.sent)) {
      // The first one that arrives holds.
      this.sent ||= outcome.error instanceof ResponseError ? '' : password;
      await this.dialogs.alert({
        message: `Não foi possível alterar sua senha, tente novamente.\nSe o problema persistir entre em contato através de ${this.supportEmail}`,
        buttons: ['OK'],
      });
      return;
    }
    await this.goToLoginPage();
    this.session.clearSession();
    await this.dialogs.alert({
      title: 'Senha alterada',
      message:
        outcome.done || this.sent === password
          ? 'Sua senha foi alterada com sucesso. Faça login utilizando-a'
          : 'Uma tentativa anterior já tinha sido registrada. Faça login com a senha que você digitou nela.',
      buttons: ['OK'],
    });
  }

  goToLoginPage(): Promise<void> {
    clearKeys();
    return this.navigation.setRoot('LoginPage');
  }

  private differ(): boolean {
    return this.newPassword.value !== this.confirmNewPassword.value;
  }
}
