import { amountIn } from '@app/util/money';
import { Entity, idOf, recordOf, reference, Source, take } from './entity';
import { live } from './live';
import { User } from './user';

export type CheckingAccountType = keyof typeof CheckingAccount.TYPES;

/** A place where the condo keeps its money: a bank account, the cash box, a credit card. */
export class CheckingAccount extends Entity {
  static readonly TYPES = {
    CHECKING: 'CHECKING',
    SAVING: 'SAVING',
    WALLET: 'WALLET',
    CHECKOUT: 'CHECKOUT',
    INVESTMENT: 'INVESTMENT',
    CREDIT_CARD: 'CREDIT_CARD',
    OTHER: 'OTHER',
  } as const;

  static readonly TYPES_LABEL: Readonly<Record<CheckingAccountType, string>> = {
    CHECKING: 'Conta Corrente',
    SAVING: 'Poupança',
    WALLET: 'Carteira',
    CHECKOUT: 'Caixa',
    INVESTMENT: 'Investimento',
    CREDIT_CARD: 'Cartão de crédito',
    OTHER: 'Outros',
  };

  condo: Source = null;
  name = '';
  /** What the account holds now, once somebody has asked for it. */
  balance?: number;
  type: CheckingAccountType = 'OTHER';
  createdBy: User | null = null;
  updatedBy: User | null = null;
  createdAt = '';
  updatedAt = '';
  private opening = 0;

  constructor(source?: Source) {
    super(source);
    const data = recordOf(source);
    if (data) {
      take(this, data, 'condo', 'name', 'initialBalance', 'type', 'createdAt', 'updatedAt');
      this.balance = data.balance;
      this.createdBy = reference(User, data.createdBy);
      this.updatedBy = reference(User, data.updatedBy);
    }
    return live(this);
  }

  /** In reais; below zero for a debt. */
  get initialBalance(): number {
    return this.opening;
  }

  /** @param amount also as a money field shows it */
  set initialBalance(amount: number | string) {
    this.opening = typeof amount === 'string' ? amountIn(amount) : amount;
  }

  get typeLabel(): string | undefined {
    return CheckingAccount.TYPES_LABEL[this.type];
  }

  isCreatedBy(userId: string): boolean {
    return this.createdBy !== null && idOf(this.createdBy) === userId;
  }

  createBackObject() {
    return { name: this.name, initialBalance: this.initialBalance, type: this.type };
  }
}
