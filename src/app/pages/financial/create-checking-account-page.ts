/*
 * Shows one form for both creating and changing an account. An account passed in fills the fields
 * and turns the request into an update; without one the form starts empty and creates. What is
 * sent comes from a draft that reads the form, and the page closes with true after saving, which
 * tells the caller to refresh. The sign of the opening balance is kept in the text of the money
 * field itself, and the button beside it reads and flips that text.
 */
import { Component, computed, inject, input, OnInit } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { Field } from '@app/components/form/field';
import { FormPage } from '@app/components/form/form-page';
import { MoneyField } from '@app/components/form/money-field';
import { choicesOf, SelectField } from '@app/components/form/select-field';
import { textControl } from '@app/components/form/text-control';
import { IonIcon } from '@app/components/ion-icon';
import { Action } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { Draft } from '@app/core/draft';
import { injectPage } from '@app/core/navigation';
import { CheckingAccount, CheckingAccountType } from '@app/models/checking-account';
import { CheckingAccountService } from '@app/services/checking-account.service';
import { amountIn, writeMoney } from '@app/util/money';

/** Adds an account to the condo's books, or changes one. Closes with true once it's saved. */
@Component({
  selector: 'page-create-checking-account',
  imports: [Field, FormPage, IonButton, IonIcon, MoneyField, SelectField],
  template: `
    <app-form-page
      [title]="checkingAccount() ? 'Editar conta' : 'Criar conta'"
      [button]="checkingAccount() ? 'Salvar' : 'Criar'"
      [group]="form"
      [action]="saving()"
      (saved)="page.close(true)"
    >
      <app-field label="Nome*" placeholder="Digite o nome da conta" errors="* Nome é obrigatório" [control]="form.controls.name" />
      <app-select-field
        label="Tipo:"
        placeholder="Selecione"
        errors="* Tipo é obrigatório"
        [choices]="types"
        [control]="form.controls.type"
      />
      <div>
        <app-money-field label="Saldo inicial*" errors="* Saldo inicial é obrigatório" [control]="form.controls.initialBalance" />
        <ion-button
          fill="outline"
          [color]="isNegative() ? 'danger' : 'success'"
          [attr.aria-label]="isNegative() ? 'Saldo negativo' : 'Saldo positivo'"
          (click)="toggleSignal()"
        >
          <ion-icon slot="icon-only" aria-hidden="true" [name]="isNegative() ? 'remove' : 'add'" />
        </ion-button>
      </div>
    </app-form-page>
  `,
  styles: `
    div {
      display: flex;
      align-items: flex-start;
      gap: var(--app-space-2);
    }
    app-money-field {
      flex: 1;
    }
    /* As high as the field. */
    ion-button {
      width: 56px;
      height: 56px;
      margin: 0;
    }
  `,
})
export class CreateCheckingAccountPage implements OnInit {
  readonly checkingAccount = input<CheckingAccount>();
  readonly page = injectPage<boolean>();

  private readonly checkingAccountService = inject(CheckingAccountService);
  private readonly condo = injectCondo();

  protected readonly types = choicesOf(CheckingAccount.TYPES_LABEL);
  /**
   * An empty type stands for nothing chosen yet, and the required validator refuses it, so it
   * can't pass as a valid choice.
   */
  protected readonly form = new FormGroup({
    name: textControl(Validators.required),
    type: new FormControl<CheckingAccountType | ''>('', { nonNullable: true, validators: Validators.required }),
    initialBalance: textControl(Validators.required),
  });
  /**
   * A computed value doesn't notice changes in a form control. This turns them into a signal,
   * without which the sign button would keep its first look while the user types.
   */
  private readonly balance = toSignal(this.form.controls.initialBalance.valueChanges, { initialValue: '' });
  protected readonly isNegative = computed(() => amountIn(this.balance()) < 0);

  /**
   * The function reads the form when it is called, not when the page is created. The balance goes
   * in as the field's text, so createBackObject has to cope with text here.
   */
  private readonly draft = new Draft(() => Object.assign(new CheckingAccount(), this.form.getRawValue()).createBackObject());

  protected readonly saving = computed((): Action<unknown> => {
    // Read once for both the request and its message, so an update can't report that creating
    // failed. The computed value is made anew if the input changes.
    const account = this.checkingAccount();
    return {
      loading: '',
      request: () =>
        account
          ? this.checkingAccountService.updateCheckingAccount(this.condo._id, account.id, this.draft)
          : this.checkingAccountService.createCheckingAccount(this.condo._id, this.draft),
      failure: { message: `Não foi possível ${account ? 'alterar' : 'criar'}  esta conta, tente novamente` },
    };
  });

  /**
   * The input isn't set yet when the fields are initialised, so filling the form has to wait until
   * here.
   */
  ngOnInit(): void {
    const account = this.checkingAccount();
    if (account) {
      const { name, type, initialBalance } = account;
      // setValue demands a value for each control and throws if one is missing, so a control added
      // to the form must be added here too. The number becomes text, as the money field holds
      // text.
      this.form.setValue({ name, type, initialBalance: writeMoney(initialBalance) });
      // Has to follow setValue: the draft reads the form, which would still be empty before it. A
      // new account skips this call.
      this.draft.start();
    }
  }

  protected toggleSignal(): void {
    const { initialBalance } = this.form.controls;
    // An empty field has no sign to flip. Writing an amount into it would also satisfy the
    // required validator without the user having entered anything.
    if (initialBalance.value) {
      // A balance of 150 is read as a number, negated and written back as -150; a second click
      // brings 150 back. Setting the control also updates the balance signal, so the icon and
      // colour of the button follow.
      initialBalance.setValue(writeMoney(-amountIn(initialBalance.value)));
    }
  }
}
