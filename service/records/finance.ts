import { code, date, flag, number, ref, refs, text, texts } from '../engine/fields';
import type { RecordOf } from '../engine/store';
import { Collection, type Reader } from './collection';
import { condos } from './condos';
import { has, MANAGERS } from './roles';

/** The management keeps the books. Residents look on where their condo opens them to everybody; the gate and the janitors never do. */
export const seesBooks = ({ user }: Reader, condo: string | undefined): boolean =>
  has(user, condo, ...MANAGERS) || (has(user, condo, 'USER') && condos.get(condo)?.params?.finance === 'ANYONE');
const readable = (reader: Reader, { condo }: { condo?: string }): boolean => seesBooks(reader, condo);

const accountFields = {
  condo: ref('condos', { fixed: true }),
  name: text(),
  type: code(['CHECKING', 'SAVING', 'WALLET', 'CHECKOUT', 'INVESTMENT', 'CREDIT_CARD', 'OTHER'], { default: 'OTHER' }),
  /** In reais, like all amounts. */
  initialBalance: number({ default: 0 }),
  /** Its transactions still name it. */
  deleted: flag({ fixed: true }),
};
export type CheckingAccount = RecordOf<typeof accountFields>;
/** Where a condo keeps its money. */
export const checkingAccounts = new Collection('checking-accounts', accountFields, {
  index: ['condo'],
  readable,
  followed: 'FINANCES-CHANGED',
});

/** What the form of a transaction always sends ... */
export const constantFields = {
  direction: code(['IN', 'OUT'], { default: 'OUT' }),
  checkingAccount: ref('checking-accounts', { min: 1 }),
  /** The day of the payment; while nothing is paid, the day on which it falls due. */
  date: date({ min: 1 }),
  /** The direction gives its sign. */
  value: number({ default: 0 }),
  category: text({ default: '' }),
  description: text({ default: '' }),
  paid: flag(),
};
/** ... and what it leaves out where a field is empty. */
export const optionalFields = {
  /** The day to which the amount belongs. */
  competenceDate: date(),
  /** Who paid or was paid. */
  condoContact: ref('contacts'),
  subCategory: text(),
  documentNumber: text(),
  paymentType: code(['CASH', 'CHECK', 'BANK_SLIP', 'CREDIT_CARD', 'TRANSFER', 'DEBIT_CARD', 'AUTO_TRANSFER', 'OTHER']),
  obs: text(),
  files: refs('files'),
};
const transactionFields = {
  condo: ref('condos', { fixed: true }),
  ...constantFields,
  ...optionalFields,
  labels: texts({ fixed: true }),
  /** The same value for all transactions that were recorded at once. */
  series: text({ fixed: true, hidden: true }),
};
export type FinanceTransaction = RecordOf<typeof transactionFields>;
/** The incomes and expenses of a condo. */
export const financeTransactions = new Collection('finance-transactions', transactionFields, {
  index: ['condo', 'checkingAccount'],
  readable,
  followed: 'FINANCES-CHANGED',
});

/** Lists of names that a condo keeps, such as the categories of its expenses: one for each type. */
export const customParams = new Collection(
  'custom-params',
  {
    condo: ref('condos', { fixed: true }),
    type: code(['FINANCE_TRANSACTION_CATEGORY_IN', 'FINANCE_TRANSACTION_CATEGORY_OUT', 'CONDO_CHARGE_CATEGORY']),
    values: texts(),
  },
  { index: ['condo'], unique: [{ fields: ['condo', 'type'] }], readable },
);
