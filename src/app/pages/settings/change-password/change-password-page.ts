/*
 * Lets the signed-in person replace their password by entering the current one and the new one
 * twice. The rules sit on the single controls, which are grouped into one form for sending. The
 * confirmation depends on another field, so it is checked again whenever that one changes.
 */
import { Component, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormGroup, Validators } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { Field } from '@app/components/form/field';
import { FormFrame } from '@app/components/form/form-frame';
import { textControl } from '@app/components/form/text-control';
import { Header } from '@app/components/header/header';
import { Actions } from '@app/core/actions';
import { injectPage } from '@app/core/navigation';
import { Entrance } from '@app/services/entrance';

/** A new password for the signed-in person, who stays signed in. */
@Component({
  selector: 'change-password-page',
  imports: [Field, FormFrame, Header, IonButton, IonContent],
  templateUrl: './change-password-page.html',
})
export class ChangePasswordPage {
  private readonly actions = inject(Actions);
  private readonly entrance = inject(Entrance);
  private readonly page = injectPage();

  protected readonly currentPassword = textControl(Validators.required);
  protected readonly newPassword = textControl(Validators.required, Validators.minLength(4));
  /**
   * An empty confirmation passes this check, as `required` already reports it. With 'abcd' as the
   * new password, 'abcd' gives null and 'abce' the error.
   */
  protected readonly newPasswordConfirmation = textControl(Validators.required, ({ value }) =>
    !value || value === this.newPassword.value ? null : { newPasswordValidator: true },
  );
  protected readonly form = new FormGroup({
    currentPassword: this.currentPassword,
    newPassword: this.newPassword,
    newPasswordConfirmation: this.newPasswordConfirmation,
  });

  constructor() {
    // Angular validates a changed control and its parents, not its siblings. Without this, a
    // matching confirmation would stay valid after the new password was edited.
    // `takeUntilDestroyed` without an argument needs the injection context of the constructor.
    this.newPassword.valueChanges.pipe(takeUntilDestroyed()).subscribe(() => this.newPasswordConfirmation.updateValueAndValidity());
  }

  protected async save(): Promise<void> {
    // The service uses other names than the form: `currentPassword` goes out as `oldPassword`.
    const { currentPassword: oldPassword, newPassword, newPasswordConfirmation: confirmPassword } = this.form.getRawValue();
    const outcome = await this.actions.run({
      loading: 'Processando...',
      request: () => this.entrance.changePassword({ newPassword, oldPassword, confirmPassword }),
      timeout: 0,
      success: 'Senha alterada com sucesso!',
      successDuration: 1500,
      failure: {
        title: 'Problema ao alterar senha',
        message: 'Não foi possível alterar sua senha. Tente novamente.',
        button: 'OK',
      },
    });
    // After a failure the page stays open with the entries in place.
    if (outcome.done) {
      await this.page.close();
    }
  }
}
