import { CheckingAccount } from '@app/models/checking-account';
import { FinanceDirection, FinanceTransaction } from '@app/models/finance-transaction';
import { sumOf } from '@app/util/money';
import { Query } from '@app/util/query';
import { NAME } from '@app/util/selections';

/** What a report tells of. */
export interface FinanceReportFilters {
  status: 'ALL' | 'PAID' | 'NOT_PAID';
  direction: FinanceDirection;
  /** What its parts are. */
  type: 'CATEGORY' | 'CONDO_CONTACT';
  /** The first and the last moment of the period. */
  initialDate: string;
  finalDate: string;
  /** Empty for all. */
  accounts: CheckingAccount[];
}

/** A part of a report: what came from or went to one category or contact. */
export interface ReportGroup {
  label: string;
  value: number;
  /** The colour in the chart. Groups beyond the 18th have none. */
  color?: string;
}

const COLORS = ['#3F51B5', '#00BCD4', '#4CAF50', '#CDDC39', '#FFC107', '#FF5722', '#9E9E9E', '#E91E63', '#673AB7'];
COLORS.push('#2196F3', '#009688', '#8BC34A', '#FFEB3B', '#FF9800', '#795548', '#607D8B', '#F44336', '#9C27B0');

export function reportQuery({ status, direction, initialDate, finalDate, accounts }: FinanceReportFilters): Query {
  return {
    // Of years of transactions no more than what is added.
    $select: 'category condoContact value',
    $populate: [{ path: 'condoContact', select: NAME }],
    $and: [
      { date: { $gte: initialDate } },
      { date: { $lte: finalDate } },
      ...(status === 'ALL' ? [] : [{ paid: status === 'PAID' }]),
      { direction },
      ...(accounts.length ? [{ $or: accounts.map(({ id }) => ({ checkingAccount: id })) }] : []),
    ],
  };
}

/** In the order in which their first transactions came; what has no contact stands last. Nothing has no groups. */
export function groupsOf(transactions: readonly FinanceTransaction[], type: FinanceReportFilters['type']): ReportGroup[] {
  if (!transactions.length) {
    return [];
  }
  const amounts = new Map<string, number[]>();
  const others: number[] = [];
  const listOf = (label: string): number[] => {
    const list = amounts.get(label) ?? [];
    amounts.set(label, list);
    return list;
  };
  for (const { category, condoContact, value } of transactions) {
    const list = type === 'CATEGORY' ? listOf(category) : condoContact ? listOf(condoContact.fullName) : others;
    list.push(value);
  }
  return [...amounts, ...(type === 'CATEGORY' ? [] : [['Não definidos', others] as const])].map(([label, list], index) => ({
    label,
    value: sumOf(list),
    color: COLORS[index],
  }));
}
