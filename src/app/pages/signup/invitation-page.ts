/*
 * Opens an invitation by its key, lets the person choose a password and signs them in with it.
 * ngOnInit loads the invitation, and the template then shows the form, an error with a retry, or a
 * loading state. Sending the form sets the password and signs in within one request chain. Since
 * the key works once, the chain remembers a password whose answer got lost, so that a later try
 * can still sign in with the one that holds.
 */
import { Component, inject, input, OnInit } from '@angular/core';
import { FormGroup, Validators } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { catchError, map, of, switchMap, tap, throwError } from 'rxjs';
import { Field } from '@app/components/form/field';
import { FormFrame } from '@app/components/form/form-frame';
import { textControl } from '@app/components/form/text-control';
import { PageState } from '@app/components/list/page-state';
import { Actions, withTimeout } from '@app/core/actions';
import { clearKeys } from '@app/core/address';
import { Dialogs } from '@app/core/dialogs';
import { Loaded } from '@app/core/loaded';
import { AppError, ResponseError } from '@app/models/app-error';
import { Entrance } from '@app/services/entrance';
import { UserService } from '@app/services/user.service';

/** Where the link of an invitation leads: the person chooses a password, and is in. */
@Component({
  selector: 'invitation-page',
  imports: [Field, FormFrame, IonButton, IonContent, PageState],
  template: `
    <ion-content>
      @if (invitation.value(); as invitation) {
        <app-form [group]="form" (send)="accept(invitation.email)">
          <img src="assets/img/logo.png" alt="Quintrel" width="220" height="60" />
          <h1>{{ invitation.condo }}</h1>
          <p>
            Boas-vindas, {{ invitation.firstName }}! {{ invitation.sender }} convidou você. Escolha a senha com que você vai entrar, junto
            com o e-mail {{ invitation.email }}.
          </p>
          <app-field
            label="Senha"
            placeholder="Escolha uma senha"
            type="password"
            autocomplete="new-password"
            [control]="form.controls.password"
            [errors]="{ required: '* Senha é obrigatória', minlength: '* Tamanho mínimo são 4 caracteres!' }"
          />
          <ion-button expand="block" type="submit">Entrar</ion-button>
        </app-form>
      } @else if (invitation.status.isError()) {
        <app-page-state kind="error" text="Não foi possível abrir o convite." (retry)="open()" />
      } @else {
        <app-page-state kind="loading" />
      }
    </ion-content>
  `,
  styles: `
    app-form {
      max-width: 420px;
      margin: 0 auto;
      padding-top: var(--ion-safe-area-top, 0px);
    }
    img {
      display: block;
      margin: var(--app-space-5) auto var(--app-space-6);
    }
    h1 {
      margin: 0;
      font-size: var(--app-text-title);
    }
    p {
      margin: var(--app-space-2) 0 var(--app-space-5);
      overflow-wrap: anywhere;
    }
  `,
})
export class InvitationPage implements OnInit {
  readonly activationKey = input.required<string>();

  private readonly actions = inject(Actions);
  private readonly dialogs = inject(Dialogs);
  private readonly entrance = inject(Entrance);
  private readonly users = inject(UserService);

  /**
   * Takes a function, so the key is read when load runs. A required input can't be read while the
   * fields are being created.
   */
  protected readonly invitation = new Loaded(() => this.users.getInvitation(this.activationKey()));
  protected readonly form = new FormGroup({ password: textControl(Validators.required, Validators.minLength(4)) });

  /** The password of a first try without an answer. The link works once. */
  private sent = '';

  ngOnInit(): void {
    // The earliest hook in which the required input has its value.
    void this.open();
  }

  protected async open(): Promise<void> {
    await this.invitation.load();
    // Used on another device meanwhile, or too old: no second try helps, and the app's start leads on.
    if (this.invitation.status.isError() && this.invitation.error()!.originalErrorMessage.includes('INVALID_KEY')) {
      // Comes before the reload, so that the start doesn't find the used key again.
      clearKeys();
      location.reload();
    }
  }

  /**
   * The email comes from the loaded invitation and can't be edited, so the sign-in uses the
   * invited address.
   */
  protected async accept(email: string): Promise<void> {
    const { password } = this.form.getRawValue();
    const { done } = await this.actions.run({
      loading: 'Entrando...',
      request: () =>
        withTimeout(this.users.changeUserPassword(password, this.activationKey())).pipe(
          tap(() => (this.sent = '')),
          map(() => password),
          // The answer got lost, or the person has come back from the next page: the password is set.
          catchError((failure) => {
            const error = AppError.build(failure);
            if (error.originalErrorMessage.includes('INVALID_KEY')) {
              // Turns the refusal into a success with the password that must have been set.
              // Example: "abcd" got no answer and is in sent, then "efgh" is refused with
              // INVALID_KEY, so the sign-in goes on with "abcd".
              return of(this.sent || password);
            }
            // A refusal by the service set nothing, so only a try without an answer is kept. The
            // first one stays, even if more follow.
            this.sent ||= error instanceof ResponseError ? '' : password;
            return throwError(() => error);
          }),
          switchMap((present) => {
            clearKeys();
            return this.entrance.signIn(email, present);
          }),
        ),
      timeout: 0,
      failure: { message: 'Não foi possível entrar, tente novamente.' },
    });
    // True only when the sign-in used another password than the one now in the field. The person
    // has to learn this, or they would fail at the next login.
    if (done && this.sent && this.sent !== password) {
      await this.dialogs.toast('Sua senha é a que você digitou na primeira tentativa.', 6000);
    }
  }
}
