/*
 * Gathers one income or expense in a TransactionForm and sends its draft to the service: as an
 * update when a transaction was passed in, otherwise as a new single or recurring one. The
 * accounts start loading on init, and an effect holds each value that arrives against the form,
 * which can preselect an account, clear the chosen one or close the page. Category and contact are
 * answers of picker pages, written into the form's controls by hand. Saving goes through one
 * action object, which asks for confirmation of a refund and reloads the accounts when the request
 * fails.
 */
import { Component, computed, effect, inject, input, OnInit, signal, untracked } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { Observable, tap } from 'rxjs';
import { Attachments } from '@app/components/file-picker/attachments';
import { ChoiceButtons } from '@app/components/form/choice-buttons';
import { DateField } from '@app/components/form/date-field';
import { Errors } from '@app/components/form/errors';
import { Field } from '@app/components/form/field';
import { formOf } from '@app/components/form/form-of';
import { FormPage } from '@app/components/form/form-page';
import { MoneyField } from '@app/components/form/money-field';
import { PickField } from '@app/components/form/pick-field';
import { choicesOf, SelectField } from '@app/components/form/select-field';
import { TextArea } from '@app/components/form/text-area';
import { IonIcon } from '@app/components/ion-icon';
import { Action, Actions } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { Dialogs, Question } from '@app/core/dialogs';
import { injectPage, Navigation } from '@app/core/navigation';
import { CheckingAccount } from '@app/models/checking-account';
import { CondoContact } from '@app/models/contact';
import { FinanceTransaction } from '@app/models/finance-transaction';
import { FinanceTransactionService } from '@app/services/finance-transaction.service';
import { DAY } from '@app/util/dates';
import dayjs from '@app/util/dayjs';
import { digitsOf } from '@app/util/formatters';
import { writeMoney } from '@app/util/money';
import { injectAccounts, withDeleted, withoutAccounts } from './accounts';
import { TransactionForm } from './transaction-form';

const GREEN = 'var(--app-status-green)';
const RED = 'var(--app-status-red)';

/** The time between two instalments, as the service reads it. */
const PERIODS = {
  '': 'Não',
  P1w: 'Semanal',
  P15D: 'Quinzenal',
  P1M: 'Mensal',
  P2M: 'Bimestral',
  P3M: 'Trimestral',
  P6M: 'Semestral',
  P1Y: 'Anual',
};

/** Records an income or an expense, once or as a series, or changes one. Closes with what was saved. */
@Component({
  selector: 'page-new-finance-transaction',
  imports: [
    Attachments,
    ChoiceButtons,
    DateField,
    Errors,
    Field,
    FormPage,
    IonButton,
    IonIcon,
    IonSpinner,
    MoneyField,
    PickField,
    SelectField,
    TextArea,
  ],
  templateUrl: './create-finance-transaction-page.html',
  styleUrl: './create-finance-transaction-page.scss',
})
export class CreateFinanceTransactionPage implements OnInit {
  /** The transaction to edit. Without it, the form creates one. */
  readonly financeTransaction = input<FinanceTransaction>();
  readonly page = injectPage<ReturnType<TransactionForm['body']>>();

  private readonly actions = inject(Actions);
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(Navigation);
  private readonly transactionService = inject(FinanceTransactionService);
  protected readonly condo = injectCondo();

  protected readonly form = formOf(this.financeTransaction, (transaction) => new TransactionForm(transaction));
  protected readonly showAllFields = signal(false);

  protected readonly directions = [
    { value: 'IN' as const, label: 'Recebimento', colour: GREEN },
    { value: 'OUT' as const, label: 'Despesa', colour: RED },
  ];
  protected readonly situations = [
    { value: true, label: 'Paga', colour: GREEN },
    { value: false, label: 'Não paga', colour: RED },
  ];
  protected readonly paymentTypes = choicesOf(FinanceTransaction.PAYMENT_TYPES_LABEL);
  protected readonly periods = choicesOf(PERIODS);
  protected readonly digitsOf = digitsOf;
  /**
   * Both bounds are worked out once, when the page is built: ten years either side of that day.
   */
  protected readonly minDate = dayjs().subtract(10, 'year').format(DAY);
  protected readonly maxDate = dayjs().add(10, 'year').format(DAY);

  protected readonly accounts = injectAccounts(3);
  /**
   * While the accounts are still loading they count as an empty list. An edited transaction is
   * handed to withDeleted along with them, so these choices can differ from the plain list of
   * accounts.
   */
  protected readonly accountChoices = computed(() => {
    const transaction = this.financeTransaction();
    const accounts = withDeleted(this.accounts.value() ?? [], transaction ? [transaction] : []);
    return accounts.map(({ id, name }) => ({ value: id, label: name }));
  });

  /**
   * The request is a function, so the form and the transaction are read when it is called and not
   * when this value is computed. Without a refund, confirm stays undefined and there is no
   * question to put.
   */
  protected readonly saving = computed<Action<unknown>>(() => ({
    confirm: this.form().isRefund() ? this.askForRefund() : undefined,
    loading: '',
    // An account may have been deleted since it was chosen.
    request: () => this.save().pipe(tap({ error: () => void this.accounts.refresh() })),
    failure: { message: 'Não foi possível criar esta transação' },
  }));

  constructor() {
    // Only the accounts' value is tracked. offerAccounts reads the form and the choices as well,
    // and without untracked a change in those would run it again. An empty array is truthy and
    // gets through to the refusal there, while undefined just waits for the load.
    effect(() => {
      const accounts = this.accounts.value();
      if (accounts) {
        untracked(() => this.offerAccounts(accounts));
      }
    });
  }

  ngOnInit(): void {
    void this.accounts.load();
    // The input has its value from here on; in the constructor it would not have been set yet.
    const transaction = this.financeTransaction();
    if (transaction?.files.length) {
      void this.getTransactionFiles(transaction);
    }
  }

  private async getTransactionFiles(transaction: FinanceTransaction): Promise<void> {
    const outcome = await this.actions.run({
      loading: 'Carregando transação...',
      request: () => this.transactionService.getFiles(this.condo._id, transaction.id),
      failure: { message: 'Não foi possível obter os dados para editar esta transação, tente novamente.' },
    });
    if (outcome.done) {
      this.form().showFiles(outcome.value);
    } else {
      // Without its files the form would show the transaction as if it had no attachments, so the
      // page closes without a result instead of staying open for editing.
      await this.page.close();
    }
  }

  /**
   * Brings the chosen account in line with the loaded ones. With A and B loaded and C chosen, C is
   * cleared unless the choices still contain it; with only A loaded and nothing chosen, A is
   * filled in; with A and B and nothing chosen, the user has to decide. A cleared choice isn't
   * replaced in the same run, even if a single account is left.
   */
  private offerAccounts(accounts: readonly CheckingAccount[]): void {
    const { checkingAccount } = this.form().group.controls;
    const isChosen = !!checkingAccount.value;
    if (!accounts.length) {
      void this.refuseWithoutAccount();
    } else if (isChosen && !this.accountChoices().some(({ value }) => value === checkingAccount.value)) {
      checkingAccount.setValue('');
      // setValue doesn't touch a control by itself, so this marks it as if the user had already
      // been there.
      checkingAccount.markAsTouched();
    } else if (!isChosen && accounts.length === 1) {
      checkingAccount.setValue(accounts[0].id);
    }
  }

  private async refuseWithoutAccount(): Promise<void> {
    // Closing comes first and is awaited, so the alert doesn't open over a form that is about to
    // leave.
    await this.page.close();
    await this.dialogs.alert(withoutAccounts(this.condo, ', para depois criar transações'));
  }

  /**
   * The direction at this moment decides which list of categories is offered. A dismissed picker
   * leaves the category as it was, yet still marks it as touched, like a field left without an
   * entry.
   */
  protected async selectCategory(): Promise<void> {
    const { direction, category } = this.form().group.controls;
    const type = direction.value === 'IN' ? 'FINANCE_TRANSACTION_CATEGORY_IN' : 'FINANCE_TRANSACTION_CATEGORY_OUT';
    const chosen = await this.navigation.ask('CustomParamsPickerPage', { type, title: 'Selecione uma categoria' });
    if (chosen) {
      category.setValue(chosen);
      category.markAsDirty();
    }
    category.markAsTouched();
  }

  protected async selectCondoContact(): Promise<void> {
    const chosen = await this.navigation.ask('CondoContactsPickerPage');
    if (chosen) {
      this.setCondoContact(chosen);
    }
  }

  /**
   * Takes null to remove the contact. The control is marked dirty by hand, because setValue from
   * code doesn't do that.
   */
  protected setCondoContact(contact: CondoContact | null): void {
    const { condoContact } = this.form().group.controls;
    condoContact.setValue(contact);
    condoContact.markAsDirty();
  }

  /** What is wrong in the closed section would go unseen. */
  protected showWrongDetail(): void {
    // Of the controls, just this one is looked at. A valid number leaves the section as it is, and
    // nothing here closes it again.
    if (this.form().group.controls.numberOfQuotas.invalid) {
      this.showAllFields.set(true);
    }
  }

  /**
   * Takes amount and direction from the form's body rather than from its single controls. The
   * label is put in lower case because it stands in the middle of the sentence.
   */
  private askForRefund(): Question {
    const { direction, value } = this.form().body();
    return {
      title: 'Valor negativo',
      message: `Registrar ${writeMoney(value)} como ${FinanceTransaction.DIRECTIONS_LABEL[direction].toLowerCase()}?`,
    };
  }

  private save(): Observable<unknown> {
    const [form, transaction] = [this.form(), this.financeTransaction()];
    // An edit comes first and returns here, so the repetition fields have no say in an update.
    if (transaction) {
      return this.transactionService.updateFinanceTransaction(this.condo._id, transaction.id, form.draft);
    }
    // With repeat 'P1M' and numberOfQuotas 12, both go to the recurrent call beside the draft.
    // With a falsy repeat a single transaction is created and the number is ignored.
    const { repeat, numberOfQuotas } = form.values();
    return repeat
      ? this.transactionService.createRecurrentFinanceTransaction(this.condo._id, form.draft, repeat, numberOfQuotas)
      : this.transactionService.createFinanceTransaction(this.condo._id, form.draft);
  }
}
