/*
 * Checks how accounts and transactions read the amount typed into a money field, and which keys a
 * transaction sends back to the service.
 */
import { CheckingAccount } from './checking-account';
import { FinanceTransaction } from './finance-transaction';

// Only the negative row tells the two apart: -200 for the account, 200 for the transaction. Points
// are dropped wherever they stand, so 'R$ 1234.567,89' reads as 1234567.89.
it.each([
  ['', 0, 0],
  ['R$ 5', 5, 5],
  ['R$ ,12', 0.12, 0.12],
  ['R$ 1.234,56', 1234.56, 1234.56],
  ['R$ 1234.567,89', 1234567.89, 1234567.89],
  ['R$ -200,00', -200, 200],
  [1500.5, 1500.5, 1500.5],
])('takes the amount "%s" as a field shows it: signed for an account, not for a transaction', (typed, balance, value) => {
  const account = new CheckingAccount();
  account.initialBalance = typed;
  const transaction = new FinanceTransaction();
  transaction.value = typed;
  expect([account.initialBalance, transaction.value]).toEqual([balance, value]);
});

it('sends a transaction whole, without its empty fields', () => {
  const always = {
    description: '',
    checkingAccount: 'bank',
    direction: 'OUT',
    paid: false,
    date: '2026-01-31T03:00:00.000Z',
    value: 12.5,
    category: '',
  };
  // The id, labels and author are passed in to show that they don't come out again.
  const bare = new FinanceTransaction({ ...always, _id: 't', obs: '', files: [], labels: ['x'], createdBy: 'ana' });
  expect(bare.createBackObject()).toEqual(always);
  const more = { obs: 'Paga', condoContact: 'power', paymentType: 'CASH', files: ['photo'] };
  // The account arrives as a record here and as a bare id above; both must leave as 'bank'.
  const full = new FinanceTransaction({ ...always, ...more, checkingAccount: { _id: 'bank', name: 'Banco' } });
  expect(full.createBackObject()).toEqual({ ...always, ...more });
});
