/*
 * Checks how transactions are added up into the groups of a report, and which conditions the
 * report's filters turn into.
 */
import { CheckingAccount } from '@app/models/checking-account';
import { FinanceTransaction } from '@app/models/finance-transaction';
import { toQuery } from '@app/util/query';
import { groupsOf, reportQuery } from './report-groups';

/**
 * The contact's id comes from the value, so 0.1 and 0.2 for "do Sul" have different ids but one
 * full name, and still must form one group.
 */
const paid = (value: number, category = '', lastName?: string) =>
  new FinanceTransaction({ value, category, condoContact: lastName && { _id: `${value}`, firstName: 'Luz', lastName } });

it('adds to the cent what came from or went to each category or contact', () => {
  // Plain addition would make 0.30000000000000004 of 0.1 and 0.2, and the exact comparison with
  // 0.3 would fail.
  const transactions = [paid(0.1, 'Energia', 'do Sul'), paid(5), paid(0.2, 'Energia', 'do Sul'), paid(1, 'Água', 'e Força')];
  expect(groupsOf(transactions, 'CATEGORY')).toEqual([
    { label: 'Energia', value: 0.3, color: '#3F51B5' },
    { label: '', value: 5, color: '#00BCD4' },
    { label: 'Água', value: 1, color: '#4CAF50' },
  ]);
  // The 5 without a contact came second, yet stands last.
  expect(groupsOf(transactions, 'CONDO_CONTACT').map(({ label, value }) => [label, value])).toEqual([
    ['Luz do Sul', 0.3],
    ['Luz e Força', 1],
    ['Não definidos', 5],
  ]);
  // The group for those without a contact is there even when its sum is 0.
  expect(groupsOf([paid(1, '', 'do Sul')], 'CONDO_CONTACT')[1]).toMatchObject({ label: 'Não definidos', value: 0 });
  expect(groupsOf([], 'CONDO_CONTACT')).toEqual([]);
  const many = groupsOf(
    Array.from({ length: 19 }, (_, index) => paid(1, `${index}`)),
    'CATEGORY',
  );
  // Of 19 groups the 18th gets the last colour and the 19th none.
  expect(many.slice(-2).map(({ color }) => color)).toEqual(['#9C27B0', undefined]);
});

it('asks for what the filters name', () => {
  const filters = { direction: 'OUT', type: 'CATEGORY', initialDate: 'A', finalDate: 'Z' } as const;
  // Keeps only the $and keys; the selected fields aren't compared. The positions matter: a status
  // other than ALL moves the direction from 2 to 3.
  const conditions = (more: Pick<Parameters<typeof reportQuery>[0], 'status' | 'accounts'>) => {
    const query = toQuery(reportQuery({ ...filters, ...more }));
    return query.keys().flatMap((key) => (key.startsWith('$and') ? [`${key}=${query.get(key)}`] : []));
  };
  const period = ['$and[0][date][$gte]=A', '$and[1][date][$lte]=Z'];
  expect(conditions({ status: 'ALL', accounts: [] })).toEqual([...period, '$and[2][direction]=OUT']);
  expect(conditions({ status: 'NOT_PAID', accounts: [new CheckingAccount('bank')] })).toEqual([
    ...period,
    '$and[2][paid]=false',
    '$and[3][direction]=OUT',
    '$and[4][$or][0][checkingAccount]=bank',
  ]);
});
