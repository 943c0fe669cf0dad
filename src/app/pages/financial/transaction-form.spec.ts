/*
 * Checks how the transaction form turns typed text into what is sent: the whole body for a new
 * transaction, only the changes for a stored one. It also covers the signs of amounts, days in
 * local time and the fields that depend on each other.
 */
import { CondoContact } from '@app/models/contact';
import { File } from '@app/models/file';
import { FinanceTransaction } from '@app/models/finance-transaction';
import dayjs from '@app/util/dayjs';
import { TransactionForm } from './transaction-form';

/** Midnight here. */
const midnight = (day: string) => dayjs(day).toISOString();
/**
 * What is sent when only these fields are filled in; the optional ones must then be missing.
 */
const always = {
  description: 'Conta de luz',
  checkingAccount: 'bank',
  direction: 'OUT',
  paid: false,
  date: midnight('2026-01-31'),
  value: 1234.5,
  category: 'Energia',
};
/**
 * The given values win over the common ones, as they're spread last.
 */
const stored = (values: object = {}) => new FinanceTransaction({ _id: 't', ...always, ...values });

it('records what is filled in, and leaves out what is empty', () => {
  const form = new TransactionForm();
  // A new form starts as an expense paid today, which is why the test has to set paid to false to
  // arrive at the common values.
  expect(form.group.getRawValue()).toMatchObject({ direction: 'OUT', paid: true, date: dayjs().format('YYYY-MM-DD') });
  const typed = { description: 'Conta de luz', checkingAccount: 'bank', paid: false, date: '2026-01-31', category: 'Energia' };
  form.group.patchValue({ ...typed, value: 'R$ 1.234,50' });
  expect(form.body()).toEqual(always);
  // Contact and files are put in as objects but go out as their ids.
  form.group.patchValue({ competenceDate: '2026-01-01', condoContact: new CondoContact('power'), paymentType: 'CASH' });
  form.files.set([new File('photo')]);
  const more = { competenceDate: midnight('2026-01-01'), condoContact: 'power', paymentType: 'CASH', files: ['photo'] };
  expect(form.body()).toEqual({ ...always, ...more });
});

// Dots are dropped wherever they stand and the comma parts the cents, so 1234.567,89 gives
// 1234567.89. The minus never reaches the amount.
it.each([
  ['R$ 5', 5],
  ['R$ 0,00', 0],
  ['R$ -1,23', 1.23],
  ['R$ 1234.567,89', 1234567.89],
])('sends the amount %s as %d', (value, amount) => {
  const form = new TransactionForm();
  form.group.patchValue({ value });
  expect(form.body().value).toBe(amount);
});

it('takes an expense below zero for the income that it is, and the other way round', () => {
  // Starts as an expense of 1234.5. Typing -50 makes it an income of 50; choosing income while -50
  // still stands turns it back into an expense.
  const form = new TransactionForm(stored());
  form.group.patchValue({ value: 'R$ -50,00' });
  expect(form.draft.changes()).toEqual({ direction: 'IN', value: 50 });
  form.group.patchValue({ direction: 'IN' });
  expect(form.body().direction).toBe('OUT');
});

it('sends of an existing transaction what was changed, also what was emptied', () => {
  // Late in the evening here it's the next day in Greenwich.
  const late = dayjs('2026-01-31T22:30').toISOString();
  const form = new TransactionForm(stored({ date: late, obs: 'Paga', condoContact: 'power', files: ['photo'], documentNumber: '7' }));
  form.showFiles([new File({ _id: 'photo', url: '/photo.jpg' })]);
  // The field holds only the day, so losing the 22:30 mustn't count as a change, nor must files
  // shown under the ids already stored.
  expect(form.draft.changes()).toEqual({});
  expect(form.group.getRawValue()).toMatchObject({ date: '2026-01-31', value: 'R$ 1.234,50' });
  form.group.patchValue({ value: 'R$ 10,00', obs: '', condoContact: null });
  form.files.set([]);
  // Emptied fields are named with an empty value; if they were left out, they'd look unchanged.
  expect(form.draft.changes()).toEqual({ value: 10, obs: '', condoContact: null, files: [] });
});

it('sends a transaction whole when nothing of it stayed: the service takes it for that', () => {
  const form = new TransactionForm(stored({ obs: 'Segunda via', subCategory: 'Torre A' }));
  form.group.patchValue({ direction: 'IN', paid: true, value: 'R$ 1,00', checkingAccount: 'cash', date: '2026-02-01' });
  // The category comes in a second patch because a change of direction empties it.
  form.group.patchValue({ description: 'Aluguel', category: 'Aluguéis' });
  // subCategory, obs and files weren't touched, yet are sent along.
  expect(form.draft.changes()).toMatchObject({ value: 1, category: 'Aluguéis', subCategory: 'Torre A', obs: 'Segunda via', files: [] });
});

it('empties the category with the direction, and wants a number of instalments only of a series', () => {
  const { group } = new TransactionForm(stored());
  group.patchValue({ direction: 'IN' });
  expect(group.value.category).toBe('');
  const { numberOfQuotas, repeat } = group.controls;
  expect(numberOfQuotas.valid).toBe(true);
  repeat.setValue('P1M');
  // Sets each number and reads its validity at once: empty and 0 are refused, and a leading zero
  // as in 012 is allowed.
  const valid = ['', '0', '1', '012'].map((number) => (numberOfQuotas.setValue(number), numberOfQuotas.valid));
  expect(valid).toEqual([false, false, true, true]);
  // The 0 is invalid in a series and becomes valid once repeat is emptied, so a change of repeat
  // must validate the number anew.
  numberOfQuotas.setValue('0');
  repeat.setValue('');
  expect(numberOfQuotas.valid).toBe(true);
});
