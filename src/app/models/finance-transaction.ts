/*
 * Models a payment made or received, and translates it both ways between the service's record and
 * the forms. On the way in, references become models; on the way out, createBackObject reduces
 * them to ids again. The amount is private and passes through the value accessors, which also
 * accept the text of a money field. Its sign isn't kept there, since the direction tells whether
 * money came in or went out.
 */
import { amountIn } from '@app/util/money';
import { CheckingAccount } from './checking-account';
import { CondoContact } from './contact';
import { Entity, idOf, listOf, recordOf, reference, Source, take } from './entity';
import { File } from './file';
import { live } from './live';
import { User } from './user';

export type FinanceDirection = keyof typeof FinanceTransaction.DIRECTIONS;
export type PaymentType = keyof typeof FinanceTransaction.PAYMENT_TYPES;

/** An income or an expense of the condo. */
export class FinanceTransaction extends Entity {
  static readonly DIRECTIONS = { IN: 'IN', OUT: 'OUT' } as const;
  static readonly DIRECTIONS_LABEL: Readonly<Record<FinanceDirection, string>> = { IN: 'Recebimento', OUT: 'Despesa' };
  static readonly PAYMENT_TYPES = {
    CASH: 'CASH',
    CHECK: 'CHECK',
    BANK_SLIP: 'BANK_SLIP',
    CREDIT_CARD: 'CREDIT_CARD',
    TRANSFER: 'TRANSFER',
    DEBIT_CARD: 'DEBIT_CARD',
    AUTO_TRANSFER: 'AUTO_TRANSFER',
    OTHER: 'OTHER',
  } as const;
  static readonly PAYMENT_TYPES_LABEL: Readonly<Record<PaymentType, string>> = {
    CASH: 'Dinheiro',
    CHECK: 'Cheque',
    BANK_SLIP: 'Boleto',
    CREDIT_CARD: 'Cartão de crédito',
    TRANSFER: 'Transferência',
    DEBIT_CARD: 'Cartão de débito',
    AUTO_TRANSFER: 'Débito automático',
    OTHER: 'Outros',
  };

  /**
   * Kept as it arrived, whether a record or a bare id.
   */
  condo: Source = null;
  direction: FinanceDirection = 'OUT';
  checkingAccount: CheckingAccount | null = null;
  /** The day of the payment; while nothing is paid, the day on which it falls due. */
  date: string | null = '';
  /** The day to which the amount belongs. */
  competenceDate: string | null = '';
  /** Who paid or was paid. */
  condoContact: CondoContact | null = null;
  /** One of the condo's own names for what its money comes from and goes to. */
  category = '';
  subCategory = '';
  paid = false;
  description = '';
  documentNumber = '';
  paymentType: PaymentType | '' = '';
  labels: string[] = [];
  obs = '';
  files: File[] = [];
  createdBy: User | null = null;
  updatedBy: User | null = null;
  createdAt: string | null = null;
  updatedAt: string | null = null;
  /**
   * Written only by the setter of value, which the constructor reaches through take.
   */
  private amount = 0;

  constructor(source?: Source) {
    super(source);
    const data = recordOf(source);
    if (data) {
      // 'value' runs through the setter, so an amount that arrives as text is parsed too. take
      // skips falsy values, which does no harm to a paid of false or a value of 0: both equal the
      // declared defaults.
      take(this, data, 'condo', 'direction', 'value', 'category', 'subCategory', 'paid', 'description', 'documentNumber', 'paymentType');
      take(this, data, 'labels', 'obs', 'createdAt', 'updatedAt');
      // A record without a date gets null, while a transaction started from nothing keeps the
      // declared ''.
      this.date = data.date || null;
      this.competenceDate = data.competenceDate || null;
      this.checkingAccount = reference(CheckingAccount, data.checkingAccount);
      this.condoContact = reference(CondoContact, data.condoContact);
      this.files = listOf(File, data.files);
      this.createdBy = reference(User, data.createdBy);
      this.updatedBy = reference(User, data.updatedBy);
    }
    return live(this);
  }

  /** In reais, never below zero: the direction gives the sign. */
  get value(): number {
    return this.amount;
  }

  /** @param amount also as a money field shows it */
  set value(amount: number | string) {
    // Text is parsed and loses its sign: 'R$ -200,00' is stored as 200. A number is stored as
    // given.
    this.amount = typeof amount === 'string' ? Math.abs(amountIn(amount)) : amount;
  }

  get paymetTypeLabel(): string {
    // Both an empty payment type and one without a label give ''.
    return (this.paymentType && FinanceTransaction.PAYMENT_TYPES_LABEL[this.paymentType]) || '';
  }

  get directionLabel(): string {
    return FinanceTransaction.DIRECTIONS_LABEL[this.direction] ?? '';
  }

  isInTransaction(): boolean {
    return this.direction === 'IN';
  }

  isOutTransaction(): boolean {
    return this.direction === 'OUT';
  }

  isCreatedBy(userId: string): boolean {
    // The null check matters: idOf gives '' for a missing author, which would equal an empty
    // userId.
    return this.createdBy !== null && idOf(this.createdBy) === userId;
  }

  /** The whole transaction: the service clears what is left out here. */
  createBackObject() {
    // The first seven keys go out every time, even when empty, with null for a missing account.
    // The others are spread in only when they hold something, because spreading '' or null adds no
    // key. With obs '' and no files, for example, neither key appears in the body. The labels, the
    // condo and the author aren't sent at all.
    return {
      description: this.description,
      checkingAccount: this.checkingAccount?.id ?? null,
      direction: this.direction,
      paid: this.paid,
      date: this.date,
      value: this.value,
      category: this.category,
      ...(this.obs && { obs: this.obs }),
      ...(this.competenceDate && { competenceDate: this.competenceDate }),
      ...(this.condoContact && { condoContact: this.condoContact.id }),
      ...(this.subCategory && { subCategory: this.subCategory }),
      ...(this.documentNumber && { documentNumber: this.documentNumber }),
      ...(this.paymentType && { paymentType: this.paymentType }),
      ...(this.files.length > 0 && { files: this.files.map((file) => file.id) }),
    };
  }
}
