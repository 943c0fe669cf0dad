import { signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { map, startWith } from 'rxjs';
import { textControl } from '@app/components/form/text-control';
import { Draft } from '@app/core/draft';
import { CheckingAccount } from '@app/models/checking-account';
import { CondoContact } from '@app/models/contact';
import { File } from '@app/models/file';
import { FinanceDirection, FinanceTransaction, PaymentType } from '@app/models/finance-transaction';
import { DAY } from '@app/util/dates';
import dayjs from '@app/util/dayjs';
import { amountIn, writeMoney } from '@app/util/money';

/** A day is stored as its first moment here. */
const momentOf = (day: string): string | null => (day ? dayjs(day).toISOString() : null);
const dayOf = (moment: string | null): string => (moment ? dayjs(moment).format(DAY) : '');

/** What stands for the fields that a transaction leaves out where they are empty: unnamed, the old value would stay. */
const EMPTY = { obs: '', competenceDate: null, condoContact: null, subCategory: '', documentNumber: '', paymentType: '', files: [] };

/** A body with all that no transaction is without replaces it as a whole. */
class TransactionDraft extends Draft<ReturnType<FinanceTransaction['createBackObject']>> {
  protected override compare(formers: readonly object[], record: object, latest?: object): object {
    const [before, edited] = [formers.map((former) => ({ ...EMPTY, ...former })), { ...EMPTY, ...record }];
    const changes = super.compare(before as never, edited as never, latest);
    const isWhole = Object.keys(edited).every((name) => name in EMPTY || name in changes);
    return isWhole ? edited : changes;
  }
}

const control = <T>(value: T) => new FormControl(value, { nonNullable: true });

/** What is typed and chosen for a transaction, and what the service gets of it. */
export class TransactionForm {
  readonly group = new FormGroup({
    direction: control<FinanceDirection>('OUT'),
    paid: control(true),
    value: textControl(Validators.required),
    category: textControl(Validators.required),
    condoContact: control<CondoContact | null>(null),
    /** Its id. */
    checkingAccount: textControl(Validators.required),
    date: textControl(Validators.required),
    competenceDate: textControl(),
    description: textControl(Validators.required),
    paymentType: control<PaymentType | ''>(''),
    /** The time from one instalment to the next, "" for a single transaction. */
    repeat: textControl(),
    numberOfQuotas: textControl(),
    /** Not on screen: it goes back as it came. */
    subCategory: textControl(),
    documentNumber: textControl(),
    obs: textControl(),
  });
  /** For what is shown of them. */
  readonly values = toSignal(
    this.group.valueChanges.pipe(
      startWith(undefined),
      map(() => this.group.getRawValue()),
    ),
    { requireSync: true, manualCleanup: true },
  );
  readonly files = signal<File[]>([]);
  readonly draft = new TransactionDraft(() => this.body());

  constructor(transaction?: FinanceTransaction) {
    const { category, date, direction, numberOfQuotas, repeat } = this.group.controls;
    date.setValue(dayjs().format(DAY));
    if (transaction) {
      this.group.patchValue({
        ...transaction,
        value: writeMoney(transaction.value),
        checkingAccount: transaction.checkingAccount?.id ?? '',
        date: dayOf(transaction.date),
        competenceDate: dayOf(transaction.competenceDate),
      });
      this.files.set(transaction.files);
      this.draft.start();
    }
    // Incomes and expenses have categories of their own.
    direction.valueChanges.subscribe(() => category.setValue(''));
    repeat.valueChanges.subscribe((period) => {
      numberOfQuotas.setValidators(period ? [Validators.required, Validators.min(1)] : []);
      numberOfQuotas.updateValueAndValidity();
    });
  }

  /** The files of an existing transaction, now that they have come with their pictures. */
  showFiles(files: File[]): void {
    this.files.set(files);
    this.draft.learn({ files: files.map(({ id }) => id) });
  }

  /** Whether money comes back: an expense below zero is an income, and the other way round. */
  isRefund(): boolean {
    return amountIn(this.values().value) < 0;
  }

  /** The whole transaction. */
  body() {
    const { checkingAccount, date, competenceDate, direction, ...fields } = this.group.getRawValue();
    const opposite = direction === 'IN' ? 'OUT' : 'IN';
    return Object.assign(new FinanceTransaction(), fields, {
      direction: this.isRefund() ? opposite : direction,
      checkingAccount: new CheckingAccount(checkingAccount),
      date: momentOf(date),
      competenceDate: momentOf(competenceDate),
      files: this.files(),
    }).createBackObject();
  }
}
