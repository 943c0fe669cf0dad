import { Entity, Json, take } from './entity';
import { live } from './live';

export type CustomParamType = keyof typeof CustomParam.TYPES;

/** A list of names that a condo keeps: the categories of its incomes, or of its expenses. */
export class CustomParam extends Entity {
  static readonly TYPES = {
    FINANCE_TRANSACTION_CATEGORY_IN: 'FINANCE_TRANSACTION_CATEGORY_IN',
    FINANCE_TRANSACTION_CATEGORY_OUT: 'FINANCE_TRANSACTION_CATEGORY_OUT',
    CONDO_CHARGE_CATEGORY: 'CONDO_CHARGE_CATEGORY',
  } as const;

  values: string[] = [];
  type: CustomParamType | '' = '';
  updatedAt = '';

  constructor(data: Json) {
    super(data);
    take(this, data, 'values', 'type', 'updatedAt');
    return live(this);
  }
}
