/*
 * Signs people in, creates accounts, and asks for password resets and activation mails. One form
 * serves two modes: signing up adds the repeated password and the consent, going back removes
 * them, and submit() goes by `signingUp`. Requests run through Actions, whose failure callbacks
 * either word the error or take another path: an inactive user is offered activation, and an
 * account whose creation went unanswered is signed into. `account` and `registered` carry what
 * earlier attempts made over to the next one.
 */
import { Component, inject, input, OnInit, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { AbstractControl, FormControl, FormGroup, ReactiveFormsModule, ValidationErrors, Validators } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@app/components/ion-icon';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { addIcons } from 'ionicons';
import { createOutline, eyeOutline, helpCircleOutline, lockClosedOutline, logInOutline, mailOutline } from 'ionicons/icons';
import { catchError, debounceTime, distinctUntilChanged, map, Observable, of, switchMap } from 'rxjs';
import { OutsideServices } from '../../../settings';
import { Errors } from '@app/components/form/errors';
import { Field } from '@app/components/form/field';
import { FormFrame } from '@app/components/form/form-frame';
import { textControl } from '@app/components/form/text-control';
import { styleStatusBar } from '@app/device/status-bar';
import { AppError, ResponseError } from '@app/models/app-error';
import { User } from '@app/models/user';
import { Actions, withTimeout } from '@app/core/actions';
import { Dialogs } from '@app/core/dialogs';
import { Entrance } from '@app/services/entrance';
import { Navigation } from '@app/core/navigation';
import { credentialsOf, SessionService } from '@app/core/session.service';
import { UserService } from '@app/services/user.service';
import { isValidEmail, optionalEmailValidator } from '@app/util/form-validators';

// The first page comes in few trips.
addIcons({ createOutline, eyeOutline, helpCircleOutline, lockClosedOutline, logInOutline, mailOutline });

/**
 * Used twice: when the address turns out to be taken, and as the message for a wrong password when
 * an unanswered registration is followed by signing in.
 */
const TAKEN = 'Este e-mail já está cadastrado, para recuperar seu acesso selecione a opção recuperar senha na tela de login.';

@Component({
  selector: 'page-login',
  imports: [Errors, Field, FormFrame, IonButton, IonButtons, IonCheckbox, IonContent, IonHeader, IonIcon, IonToolbar, ReactiveFormsModule],
  templateUrl: './login-page.html',
  styleUrl: './login-page.scss',
})
export class LoginPage implements OnInit {
  /** Opens the page on the creation of an account. */
  readonly signup = input(false);

  private readonly actions = inject(Actions);
  private readonly dialogs = inject(Dialogs);
  private readonly entrance = inject(Entrance);
  private readonly navigation = inject(Navigation);
  private readonly session = inject(SessionService);
  private readonly users = inject(UserService);

  protected readonly termsUrl = OutsideServices.termsUrl;
  protected readonly signingUp = signal(false);

  protected readonly username = textControl(Validators.required, Validators.minLength(4), optionalEmailValidator);
  protected readonly password = textControl(Validators.required, Validators.minLength(4));
  /**
   * Wrapped in an arrow function so that samePassword keeps `this` when Angular calls it.
   */
  protected readonly password2 = textControl(Validators.required, (control) => this.samePassword(control));
  /**
   * Validators.required would let `false` pass, as it only turns down null and empty values; hence
   * a check of its own.
   */
  protected readonly agreed = new FormControl(false, {
    nonNullable: true,
    validators: [({ value }) => (value ? null : { validatorAgreed: { valid: false } })],
  });
  /**
   * Typed as a Record so that signUp and backToLogin can add and remove controls by name.
   */
  protected readonly loginForm = new FormGroup<Record<string, AbstractControl>>({ username: this.username, password: this.password });

  /** The account made from here. Whoever comes back from the next page finds there what they typed. */
  private account?: User;
  /** The address whose account may have been created: the answer got lost. */
  private registered = '';

  constructor() {
    // Angular checks `password2` again only when that control itself changes. Without this, "abcd"
    // in both fields would still count as equal after the first became "abcde". The check follows
    // 200 ms after the last keystroke.
    this.password.valueChanges
      .pipe(debounceTime(200), distinctUntilChanged(), takeUntilDestroyed())
      .subscribe(() => this.password2.updateValueAndValidity());
  }

  ngOnInit(): void {
    // Inputs aren't bound yet in the constructor, so the mode is chosen here.
    if (this.signup()) {
      this.signUp();
    }
  }

  ionViewDidEnter(): void {
    styleStatusBar('#111111');
  }

  protected submit(): void {
    void (this.signingUp() ? this.submitSignUpStepZero() : this.signIn());
  }

  protected signUp(): void {
    // From here on the form is valid only with a matching repetition and the consent. Adding a
    // control that is already in the group changes nothing.
    this.loginForm.addControl('password2', this.password2);
    this.loginForm.addControl('agreed', this.agreed);
    this.signingUp.set(true);
  }

  protected backToLogin(): void {
    this.signingUp.set(false);
    // Address and password stay for signing in, but the repetition and the consent have to be
    // given anew at the next sign-up.
    this.password2.reset();
    this.agreed.reset();
    this.loginForm.removeControl('password2');
    this.loginForm.removeControl('agreed');
  }

  /** @param ifWrong what to say of a wrong password */
  async signIn(ifWrong = ''): Promise<void> {
    const email = this.username.value;
    await this.actions.run({
      loading: 'Entrando...',
      // The overlay stays until the next page has come: on a slow connection that takes a while too.
      request: () => this.entrance.signIn(email, this.password.value),
      timeout: 0,
      failure: (error) => {
        // Undefined takes the place of an error text here, because offerActivation opens a dialog
        // of its own.
        if (error.originalErrorMessage.includes('INACTIVE_USER')) {
          void this.offerActivation(email);
          return undefined;
        }
        // `ifWrong` replaces the message only if it isn't empty and the credentials were wrong.
        // Other errors show their own message, or the fixed text if they have none.
        return {
          title: error.messageTitle || 'Problema ao logar',
          message:
            (error.type === AppError.TYPES.INVALID_CREDENTIALS && ifWrong) || error.message || 'Não foi possível comunicar com o servidor.',
        };
      },
    });
  }

  async submitSignUpStepZero(): Promise<void> {
    // Trimmed and in lower case, the form that `account` and `registered` keep too, so the
    // comparisons with them hold however the address is typed.
    const email = this.username.value.trim().toLowerCase();
    const password = this.password.value;
    // Happens before the request, so a former session is gone even if the registration fails.
    this.session.clearSession();
    await this.actions.run({
      loading: 'Registrando...',
      request: () =>
        this.register(email, password).pipe(
          switchMap((user) => {
            // Waits until the account is there, and comes before the next page opens.
            this.session.saveAuthorizationOnLocalData(this.username.value, password);
            return this.navigation.push('SignUpStepOnePage', { user });
          }),
        ),
      timeout: 0,
      failure: (error) => {
        // "Duplicate" can mean the person's own account. Say the first try runs into a timeout:
        // `registered` keeps the address. The second try with the same address is refused as a
        // duplicate, so the page signs in with the password typed. If that is wrong, the account
        // counts as somebody else's and TAKEN is shown.
        const taken = error.originalErrorMessage.includes('duplicate');
        if (taken && this.registered === email) {
          void this.signIn(TAKEN);
          return undefined;
        }
        // Anything but a ResponseError leaves open whether the server made the account, so the
        // address is remembered for the next try.
        if (!(error instanceof ResponseError)) {
          this.registered = email;
        }
        return {
          title: error.messageTitle || 'Ops...',
          message: taken ? TAKEN : error.message || 'Não foi possível criar seu usuário, tente novamente',
        };
      },
    });
  }

  /** Makes the account. One that was made from here with a mistyped address gives way to it, or stays unused if that fails. */
  private register(email: string, password: string): Observable<User> {
    const { account } = this;
    // Coming back from the next page and submitting the same address and password makes no second
    // account and sends no request; the same User object goes on.
    if (account?.email === email && account.password === password) {
      return of(account);
    }
    // A changed address or password withdraws the former account first, with that account's own
    // credentials. On a first sign-up `account` is undefined, and so is this.
    const withdrawal = account && this.users.deleteMe(credentialsOf(account.email, account.password ?? ''));
    // Each request gets its own time limit, as the action around them runs with `timeout: 0`. A
    // failed withdrawal is swallowed so that the new account is still made. The result is written
    // into the existing User object, which keeps what was entered on the next page.
    return withTimeout<unknown>(withdrawal ?? of(undefined)).pipe(
      catchError(() => of(undefined)),
      switchMap(() => withTimeout(this.users.createUser({ email, login: email, password, signupStep: 1 }))),
      // The picture went with the former account.
      map(({ _id }) => (this.account = Object.assign(account ?? new User(), { _id, email, password, signupStep: 1, picture: null }))),
    );
  }

  /** @param email stands in the question's field at first */
  async resetUserPassword(email = ''): Promise<void> {
    const answer = await this.dialogs.prompt({
      title: 'Resetar senha',
      message: 'Informe seu e-mail e clique em resetar.\nAo soliciar o reset de senha você receberá um e-mail para confirmar o processo.',
      placeholder: 'E-mail',
      type: 'email',
      value: email,
      submit: 'Resetar',
      // Checks the address in lower case, the same form that is sent afterwards. The complaint
      // appears here because the prompt itself only learns true or false.
      accepts: (text) => {
        const valid = isValidEmail(text.toLowerCase());
        if (!valid) {
          void this.dialogs.failure('Endereço de e-mail inválido.', 3000);
        }
        return valid;
      },
    });
    // Undefined means that the prompt was left without an answer; no request follows.
    if (answer === undefined) {
      return;
    }
    const address = answer.toLowerCase();
    const outcome = await this.actions.run({
      loading: 'Resetando...',
      request: () => this.users.resetUserPassword(address),
      failure: (error) => ({
        title: error.messageTitle || 'Ops...',
        message: error.originalErrorMessage.includes('not found')
          ? 'Email não encontrado, verifique se digitou corretamente'
          : error.message || 'Não foi possível resetar sua senha, tente novamente.',
        button: 'Fechar',
      }),
    });
    if (outcome.done) {
      await this.dialogs.alert({
        title: 'Sucesso',
        message: `Pedido enviado com sucesso para ${address}, verifique seu e-mail.`,
        buttons: ['Fechar'],
      });
    }
  }

  private async offerActivation(email: string): Promise<void> {
    const outcome = await this.actions.run({
      confirm: {
        title: 'Ativar usuário',
        message:
          'Seu usuário ainda não foi ativado, para continuar usando o sistema clique no botão ativar e um email será enviado para você contendo o link de ativação.',
        yes: 'Ativar',
      },
      loading: ' ',
      request: () => this.users.sendActivationEmail(email),
      failure: false,
    });
    // Neither is set when the person declines the question, and then no message appears. The
    // action's own error text is switched off, so this alert speaks for success and failure alike.
    if (outcome.done || outcome.error) {
      await this.dialogs.alert({
        message: outcome.done ? 'E-mail enviado com sucesso.' : 'Problema ao enviar e-mail de ativação, tente novamente.',
      });
    }
  }

  private samePassword({ value }: AbstractControl): ValidationErrors | null {
    // An empty repetition passes, as Validators.required already reports it. "abcd" against "abce"
    // yields the error; equal values yield null.
    return !value || value === this.password.value ? null : { validatorPassword: { valid: false } };
  }
}
