/*
 * Tests the books of a condo through the API: balances, single and repeated transactions,
 * categories, and who may read them. Ana and Gil both write, which matters where a change by a
 * second person keeps a form from replacing its transactions. All tests share one service and its
 * data, in order: the first needs the accounts untouched and empties them again, while later ones
 * leave transactions behind and so filter by description or compare with an earlier count. The
 * last test opens the books to residents and doesn't close them again.
 */
import { expect, it } from 'vitest';
import { ELSEWHERE, HOME, start } from '../testing';

const ACCOUNTS = `condos/${HOME}/checking-accounts`;
const TRANSACTIONS = `condos/${HOME}/finance-transactions`;
const CATEGORIES = `condos/${HOME}/custom-params`;
/** Midnight in São Paulo. */
const midnight = (day: string): string => `${day}T03:00:00.000Z`;
/**
 * A complete, paid transaction that the tests vary. Its 0.1 plus the 0.2 used below isn't exactly
 * 0.3 in floating point, so sums that weren't kept in whole cents could show it.
 */
const bill = {
  description: 'Luz',
  checkingAccount: 'bank',
  direction: 'OUT',
  paid: true,
  date: midnight('2026-01-31'),
  value: 0.1,
  category: 'Energia',
};

/**
 * "old" and "far" are there to be refused: one is deleted, the other belongs to another condo.
 * "cash" has no initial balance, which counts as 0.
 */
const { as } = await start({
  'checking-accounts': [
    { _id: 'bank', condo: HOME, name: 'Banco', initialBalance: 1234.56 },
    { _id: 'cash', condo: HOME, name: 'caixa' },
    { _id: 'old', condo: HOME, name: 'Antiga', deleted: true },
    { _id: 'far', condo: ELSEWHERE, name: 'Vila' },
  ],
  contacts: [{ _id: 'power', condo: HOME, firstName: 'Luz', lastName: 'e Força', type: 'SUPPLIER' }],
  files: [{ _id: 'photo', condo: HOME, key: 'photo' }],
});
const balance = async (account: string): Promise<number> => (await as('gil').get(`${ACCOUNTS}/${account}/balance`)).body.balance;
const record = async (values: object = {}): Promise<string> => (await as('ana').post(TRANSACTIONS, { ...bill, ...values })).body._id;

it('keeps the balances right to the cent, whatever happens to a transaction', async () => {
  const ids = [
    await record(),
    await record({ value: 0.2 }),
    await record({ direction: 'IN', value: '1000.05' }),
    await record({ paid: false, value: 99 }),
  ];
  // 1234.56 - 0.10 - 0.20 + 1000.05 = 2234.31. The 99 is unpaid and doesn't count, and the amount
  // sent as a string does.
  expect(await as('ana').get(`${ACCOUNTS}/bank/balance`)).toMatchObject({ body: { _id: 'bank', balance: 2234.31 } });

  // Once paid, the 99 goes off: 2234.31 - 99 = 2135.31.
  await as('gil').put(`${TRANSACTIONS}/${ids[3]}`, { paid: true });
  expect(await balance('bank')).toBe(2135.31);
  // Moving the transaction gives the 99 back to the bank and takes the new amount, 10, from the
  // cash.
  await as('gil').put(`${TRANSACTIONS}/${ids[3]}`, { ...bill, checkingAccount: 'cash', value: 10 });
  expect([await balance('bank'), await balance('cash')]).toEqual([2234.31, -10]);
  for (const id of ids) await as('gil').delete(`${TRANSACTIONS}/${id}`);
  expect([await balance('bank'), await balance('cash')]).toEqual([1234.56, 0]);
});

it('clears what the form of a transaction leaves out, and nothing when only its payment changes', async () => {
  const more = {
    obs: 'Segunda via',
    condoContact: 'power',
    paymentType: 'BANK_SLIP',
    files: ['photo'],
    competenceDate: midnight('2026-01-01'),
  };
  const id = await record(more);
  // Without the other constant fields the body isn't a whole form, so everything it doesn't name
  // stays.
  expect((await as('ana').put(`${TRANSACTIONS}/${id}`, { paid: false })).body).toMatchObject({ ...bill, ...more, paid: false });
  // This body has all the constant fields and so counts as the whole form: optional fields that it
  // lacks are cleared, and the files become an empty list.
  const { body } = await as('ana').put(`${TRANSACTIONS}/${id}`, { ...bill, obs: 'Paga' });
  expect(body).toMatchObject({ ...bill, obs: 'Paga', files: [] });
  for (const name of ['condoContact', 'paymentType', 'competenceDate']) expect(body).not.toHaveProperty(name);
});

it('repeats a transaction on the same day of each month, or on its last', async () => {
  // The mark is made from the number of times alone. Each call that is to count as a new form
  // therefore needs a number that no other call here uses.
  const send = (numberOfTimes: unknown, period = 'P1M', transaction: object = { ...bill, description: 'Seguro', files: ['photo'] }) =>
    as('ana').post(`${TRANSACTIONS}/recurrent?once=mark${String(numberOfTimes)}`, { transaction, period, numberOfTimes });
  await send('4');
  // The same mark again: the four instalments expected below show that this one recorded nothing.
  await send('4');
  const late = { transaction: { ...bill, description: 'Gerador' }, period: 'P1M', numberOfTimes: 12 };
  await as('ana').post(`${TRANSACTIONS}/recurrent?once=x`, late);
  // Names the mark it replaces, so the twelve instalments go and two take their place.
  await as('ana').post(`${TRANSACTIONS}/recurrent?once=y&instead=x`, { ...late, numberOfTimes: 2 });
  const generator = async () => (await as('gil').get(`${TRANSACTIONS}?description=Gerador`)).body;
  expect(await generator(), 'sent again with fewer').toHaveLength(2);
  // Ana made the series and Gil changes one of it, so it can no longer be taken back. The next
  // form neither removes the two nor adds its own.
  await as('gil').put(`${TRANSACTIONS}/${(await generator())[0]._id}`, { paid: true });
  await as('ana').post(`${TRANSACTIONS}/recurrent?once=z&instead=y`, { ...late, numberOfTimes: 1 });
  expect(await generator(), 'after somebody has paid one of them').toHaveLength(2);
  const { body } = await as('gil').get(`${TRANSACTIONS}?description=Seguro&$sort=date`);
  // Each date is counted from the first, not from the one before: after 28 February the series
  // returns to 31 March. Of a paid transaction, just the first instalment is paid.
  expect(body.map(({ date, paid, files }: Record<string, unknown>) => [date, paid, files])).toEqual([
    [midnight('2026-01-31'), true, ['photo']],
    [midnight('2026-02-28'), false, ['photo']],
    [midnight('2026-03-31'), false, ['photo']],
    [midnight('2026-04-30'), false, ['photo']],
  ]);
  // The period may be in small letters. The filter for unpaid ones leaves out the first, so what
  // remains is 31 January plus seven days.
  expect((await send('2', 'P1w', { ...bill, description: 'Gás' })).status).toBe(200);
  expect((await as('gil').get(`${TRANSACTIONS}?description=Gás&paid=false`)).body).toMatchObject([{ date: midnight('2026-02-07') }]);

  // 1 March on a phone in Lisbon; in São Paulo it's February still.
  await send('3', 'P1M', { ...bill, description: 'Água', date: '2026-03-01T00:00:00.000Z' });
  const water = (await as('gil').get(`${TRANSACTIONS}?description=Água&$sort=date`)).body as { date: string }[];
  expect(water.map(({ date }) => date.slice(0, 10))).toEqual(['2026-03-01', '2026-04-01', '2026-05-01']);

  // In turn: too few, a fraction, one over the limit of 520, no number, an unknown period, an
  // account of another condo, and a series whose seventh yearly date would fall in the year 10001.
  for (const wrong of [
    send('0'),
    send('1.5'),
    send('521'),
    send('doze'),
    send('6', 'P1H'),
    send('5', 'P1M', { ...bill, checkingAccount: 'far' }),
    send('7', 'P1Y', { ...bill, date: '9995-01-01' }),
  ])
    expect((await wrong).status).toBe(400);
});

it('holds an expense once, however often its form is sent again as a series or a single one', async () => {
  const gas = { ...bill, description: 'Gás encanado' };
  // Zero times sends the form as a single transaction, any other number as a series. The answer is
  // the list as it stands afterwards, whether or not the form was accepted.
  const send = async (marks: string, numberOfTimes = 0, values: object = {}) => {
    const transaction = { ...gas, ...values };
    await (numberOfTimes
      ? as('ana').post(`${TRANSACTIONS}/recurrent?once=${marks}`, { transaction, period: 'P1M', numberOfTimes })
      : as('ana').post(`${TRANSACTIONS}?once=${marks}`, transaction));
    return (await as('gil').get(`${TRANSACTIONS}?description=Gás encanado&$sort=date`)).body;
  };
  const others = (await as('gil').get(TRANSACTIONS)).count;
  expect(await send('g1')).toHaveLength(1);
  expect(await send('g2&instead=g1', 0, { value: 5 })).toMatchObject([{ value: 5 }]);
  // A later form lists all the marks before it, so it replaces whichever of them was recorded
  // last, here a single one by three instalments.
  expect(await send('g3&instead=g1,g2', 3)).toHaveLength(3);
  const [single, ...rest] = await send('g4&instead=g1,g2,g3', 0, { value: 7 });
  expect([single.value, rest]).toEqual([7, []]);
  // The whole count grows by one, so replacing took away nothing but the former versions of this
  // expense.
  expect((await as('gil').get(TRANSACTIONS)).count, 'nothing else goes').toBe(others + 1);
  await as('gil').put(`${TRANSACTIONS}/${single._id}`, { obs: 'Conferida' });
  // Gil's note makes the transaction more than Ana's own form, so it stays and the two new
  // instalments aren't recorded.
  expect(await send('g5&instead=g4', 2), 'after somebody else has worked on it').toHaveLength(1);
});

// A deleted account counts as not found, 404; the other mistakes are bad requests. The limit for
// an amount is 1e10, far below the 1e15 tried here.
it.each([
  ['no account', { checkingAccount: null }],
  ['an account that was deleted', { checkingAccount: 'old' }, 404],
  ['an account of another condo', { checkingAccount: 'far' }],
  ['no date', { date: '' }],
  ['less than nothing', { value: -1 }],
  ['an amount as it is typed', { value: 'R$ 5' }],
  ['more than sums can hold', { value: 1e15 }],
])('records no transaction with %s', async (_, wrong, status = 400) =>
  expect((await as('ana').post(TRANSACTIONS, { ...bill, ...wrong })).status).toBe(status),
);

it('lets a transaction keep its account that was deleted meanwhile', async () => {
  const { _id } = (await as('ana').post(ACCOUNTS, { name: 'Poupança', type: 'SAVING', initialBalance: -5.5 })).body;
  const id = await record({ checkingAccount: _id });
  await as('gil').delete(`${ACCOUNTS}/${_id}`);
  // A deleted account is refused only when a transaction moves to it. Here the account is the
  // stored one, so the rest can still be corrected.
  expect((await as('ana').put(`${TRANSACTIONS}/${id}`, { ...bill, checkingAccount: _id, value: 7 })).status).toBe(200);
  const { body } = await as('ana').get(`${TRANSACTIONS}/${id}?$populate[0][path]=checkingAccount&$populate[0][select]=name`);
  expect(body).toMatchObject({ value: 7, checkingAccount: { name: 'Poupança' } });
  // The lower-case "caixa" sorts after "Banco", and neither deleted account is listed.
  expect((await as('ana').get(`${ACCOUNTS}?$sort=name&deleted=false`)).body).toMatchObject([{ _id: 'bank' }, { _id: 'cash' }]);
});

it('keeps one list of categories of each type', async () => {
  const type = 'FINANCE_TRANSACTION_CATEGORY_OUT';
  const { _id } = (await as('ana').post(CATEGORIES, { type, values: ['Água'] })).body;
  // A second list of the same type is merged into the first: the id stays, former values come
  // first, and "Água" isn't doubled.
  await as('gil').post(CATEGORIES, { type, values: ['Luz', 'Água'] });
  expect((await as('ana').get(`${CATEGORIES}?type=${type}`)).body).toMatchObject([{ _id, values: ['Água', 'Luz'] }]);
  // 199 new values would fit alone, but with the two already stored they make 201, and the merged
  // list is what gets checked.
  const many = Array.from({ length: 199 }, (_, index) => `Obra ${index}`);
  expect((await as('gil').post(CATEGORIES, { type, values: many })).status).toBe(400);
  // A correction can empty the list but not change its type, so the list is still found under the
  // old one.
  await as('gil').put(`${CATEGORIES}/${_id}`, { type: 'CONDO_CHARGE_CATEGORY', values: [] });
  expect((await as('ana').get(`${CATEGORIES}?$or[0][type]=${type}`)).body).toMatchObject([{ type, values: [] }]);
});

it('shows the books to residents only where the condo opens them to everybody, and never to the gate', async () => {
  const id = await record();
  const paths = [ACCOUNTS, `${ACCOUNTS}/bank/balance`, TRANSACTIONS, `${TRANSACTIONS}/${id}`, CATEGORIES];
  const seen = async (person: string) => (await Promise.all(paths.map((path) => as(person).get(path)))).map(({ status }) => status);
  expect(new Set(await seen('bruno'))).toEqual(new Set([403, 404]));
  // Residents learn that the feature is switched off here, which is different from having no right
  // to it.
  expect((await as('bruno').get(TRANSACTIONS)).body.error, 'for who has them open').toMatch(/^FEATURE_OFF:/);

  await as('ana').put(`condos/${HOME}`, { params: { finance: 'ANYONE' } });
  expect(new Set(await seen('bruno'))).toEqual(new Set([200]));
  const query = '$populate[0][path]=condoContact&$populate[0][select]=firstName lastName';
  await as('ana').put(`${TRANSACTIONS}/${id}`, { condoContact: 'power' });
  // Whoever reads the books sees the chosen fields of the contact through the transaction.
  expect((await as('bruno').get(`${TRANSACTIONS}/${id}?${query}`)).body.condoContact).toEqual({
    _id: 'power',
    firstName: 'Luz',
    lastName: 'e Força',
  });
  // Open books can be read by residents, not changed.
  expect((await as('bruno').put(`${TRANSACTIONS}/${id}`, { paid: false })).status).toBe(403);
  // Checked after the books were opened, so for these people "ANYONE" makes no difference.
  for (const person of ['caio', 'davi', 'eva', 'olga']) expect(await seen(person)).not.toContain(200);
});
