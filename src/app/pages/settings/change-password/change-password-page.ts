import { Component, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormGroup, Validators } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { debounceTime } from 'rxjs';
import { Field } from '../../../components/form/field';
import { textControl } from '../../../components/form/text-control';
import { Header } from '../../../components/header/header';
import { hideKeyboard } from '../../../device/keyboard';
import { Actions } from '../../../services/actions';
import { injectPage } from '../../../services/navigation';
import { SessionService } from '../../../services/session.service';
import { UserService } from '../../../services/user.service';

/** A new password for the signed-in person, who stays signed in. */
@Component({
  selector: 'change-password-page',
  imports: [Field, Header, IonButton, IonContent],
  templateUrl: './change-password-page.html',
})
export class ChangePasswordPage {
  private readonly actions = inject(Actions);
  private readonly session = inject(SessionService);
  private readonly users = inject(UserService);
  private readonly page = injectPage();

  protected readonly currentPassword = textControl(Validators.required);
  protected readonly newPassword = textControl(Validators.required, Validators.minLength(4));
  protected readonly newPasswordConfirmation = textControl(Validators.required, ({ value }) =>
    !value || value === this.newPassword.value ? null : { newPasswordValidator: true },
  );
  private readonly form = new FormGroup({
    currentPassword: this.currentPassword,
    newPassword: this.newPassword,
    newPasswordConfirmation: this.newPasswordConfirmation,
  });

  constructor() {
    this.newPassword.valueChanges
      .pipe(debounceTime(100), takeUntilDestroyed())
      .subscribe(() => this.newPasswordConfirmation.updateValueAndValidity());
  }

  protected readonly dismiss = async (): Promise<void> => {
    await this.page.close();
    hideKeyboard();
  };

  async onSubmit(): Promise<void> {
    // The confirmation may still wait to be compared with the last letter of the new password.
    this.newPasswordConfirmation.updateValueAndValidity();
    if (this.form.invalid) {
      this.form.markAllAsTouched();
      return;
    }
    const { currentPassword: oldPassword, newPassword, newPasswordConfirmation: confirmPassword } = this.form.getRawValue();
    const outcome = await this.actions.run({
      loading: 'Processando...',
      request: () => this.users.changePassword({ newPassword, oldPassword, confirmPassword }),
      success: 'Senha alterada com sucesso!',
      successDuration: 1500,
      failure: {
        title: 'Problema ao alterar senha',
        message: 'Não foi possível alterar sua senha. Tente novamente.',
        button: 'OK',
      },
    });
    if (outcome.done) {
      this.session.saveTokenOnLocalData(outcome.value.token);
      this.session.saveAuthorizationOnLocalData(this.session.user?.email ?? '', newPassword);
      await this.dismiss();
    }
  }
}
