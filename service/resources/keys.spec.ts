/*
 * Lends keys at the gate and takes them back, with requests that collide, arrive twice or come
 * late, and reads the outcome from the panel and from each key's history. The tests share one
 * server and its three keys: `party` goes through a whole loan whose history a later test reads,
 * `pool` is for repeated requests, and `roof` starts out lent without any history. The last test
 * switches the feature off for good, so nothing that lends can come after it.
 */
import { expect, it } from 'vitest';
import { condos } from '../records/condos';
import { HOME, start } from '../testing';

const { as } = await start({
  keys: [
    { _id: 'party', condo: HOME, name: 'Salão de festas', code: '07' },
    { _id: 'pool', condo: HOME, name: 'Piscina' },
    { _id: 'roof', condo: HOME, name: 'Telhado', status: 'UNAVAILABLE', person: 'Antenista' },
  ],
});
const panel = `condos/${HOME}/keys`;
const key = async () => (await as('caio').get(`${panel}/party`)).body;
const history = async (query = '') => (await as('caio').get(`${panel}/party/history?${query}`)).body;

it('lends a key once, however many ask for it at the same moment', async () => {
  const loans = [
    { person: 'Tia Rosa', residence: 'u101', obs: 'Festa' },
    { person: 'Eletricista', residence: 'u202' },
  ];
  // The two loans come from different people, so the one that loses can't pass for a repeat of the
  // one that wins.
  const answers = await Promise.all(loans.map((loan, index) => as(index ? 'gil' : 'caio').put(`${panel}/party/borrow`, loan)));
  expect(answers.map(({ status }) => status).sort()).toEqual([200, 409]);
  const winner = loans[answers.findIndex(({ status }) => status === 200)]!;
  // The units are called like their ids without the first letter: `u101` is 101.
  const identification = winner.residence.slice(1);
  expect(await key()).toMatchObject({
    status: 'UNAVAILABLE',
    person: winner.person,
    residence: { identification },
    borrowDate: expect.any(String),
  });

  // Neither a new name nor a hand on the panel's fields touches the loan.
  await as('ana').put(`${panel}/party`, { name: 'Salão', status: 'AVAILABLE', person: 'x', borrowDate: null });
  expect(await key()).toMatchObject({ name: 'Salão', code: '07', status: 'UNAVAILABLE', person: winner.person });

  // A form that stood open since the loan before doesn't end this one.
  expect(await as('caio').put(`${panel}/party/return?borrowDate=2026-01-02T10:00:00.000Z`, {})).toMatchObject({ status: 409 });

  // The history tells how the unit was called when the key went out.
  await as('ana').put(`condos/${HOME}/residences/${winner.residence}`, { identification: 'Cobertura' });
  // Whoever comes second did not write the `IN` entry, so this is no repeat either and gets 409.
  const returns = await Promise.all(['caio', 'gil'].map((name) => as(name).put(`${panel}/party/return`, { obs: '' })));
  expect(returns.map(({ status }) => status).sort()).toEqual([200, 409]);
  expect(await key()).toEqual(expect.not.objectContaining({ person: expect.anything(), borrowDate: expect.anything() }));
  // The newest entry comes first. `IN` copies the name of the unit from the `OUT` before it; read
  // from the unit itself, it would be `Cobertura` by now.
  expect(await history()).toMatchObject([
    { type: 'IN', person: winner.person, residence: identification },
    { type: 'OUT', person: winner.person, residence: identification },
  ]);
});

it('takes a note that is added after the answer got lost, and only from whoever wrote the entry', async () => {
  const lend = (obs: string, who = 'caio') => as(who).put(`${panel}/pool/borrow`, { person: 'Tia Rosa', obs });
  // The second request finds the key lent, but its last entry is an `OUT` by `caio` for the same
  // person, so only the note changes. `body` is the first answer, whose `borrowDate` marks the
  // loan from here on.
  const [{ body }] = [await lend(''), await lend('Até as 18h')];
  expect(await lend('Outra', 'gil')).toMatchObject({ status: 409 });
  const takeBack = (obs: string, who = 'caio') => as(who).put(`${panel}/pool/return?borrowDate=${body.borrowDate}`, { obs });
  expect([await takeBack(''), await takeBack('Sem o chaveiro'), await takeBack('Outra', 'gil')]).toMatchObject([
    { status: 200 },
    { status: 200 },
    { status: 409 },
  ]);
  // Two entries for five accepted or refused requests: each repeat has changed its entry and added
  // none.
  expect((await as('caio').get(`${panel}/pool/history`)).body).toMatchObject([{ obs: 'Sem o chaveiro' }, { obs: 'Até as 18h' }]);
  await as('caio').put(`${panel}/pool/borrow`, { person: 'Piscineiro' });
  // The key is out again, with another `borrowDate`, and its last entry is now an `OUT`. The old
  // form therefore neither ends the new loan nor changes the old note.
  expect(await takeBack('Tarde demais'), 'of the loan before').toMatchObject({ status: 409 });
});

it('stays with whom the last state of the form has named, however late the first one arrives', async () => {
  await as('ana').post(panel, { name: 'Terraço' });
  const [{ _id }] = (await as('ana').get(`${panel}?name=Terraço`)).body;
  const lend = (marks: string, loan: object) => as('caio').put(`${panel}/${_id}/borrow?once=${marks}`, { person: 'Zeca', ...loan });
  // `b` replaces `a` before `a` has arrived. The late `a` names no unit and must not wipe out 202.
  await lend('b&instead=a', { residence: 'u202' });
  await lend('a', {});
  expect((await as('caio').get(`${panel}/${_id}`)).body.residence).toMatchObject({ identification: '202' });
  await as('caio').put(`${panel}/${_id}/return`, {});
  // The key is back on the panel, so without its mark this request would lend it again.
  await lend('a', {});
  expect((await as('caio').get(`${panel}/${_id}`)).body.status).toBe('AVAILABLE');
  // The last test counts three keys on the panel.
  await as('ana').delete(`${panel}/${_id}`);
});

it('takes back a key that was lent before there was a history', async () => {
  await as('caio').put(`${panel}/roof/return`, { obs: 'Tarde' });
  // With no `OUT` to copy from, the person comes from the key itself, and `IN` stays the only
  // entry.
  expect((await as('caio').get(`${panel}/roof/history`)).body).toMatchObject([{ type: 'IN', person: 'Antenista' }]);
});

it('keeps the history of each month as it was written', async () => {
  const [{ _id, createdAt }] = await history();
  const until = (time: string) => `$and[0][createdAt][$lte]=${time}`;
  // The limit includes its own moment: up to the newest entry both are found, up to January 2020
  // none.
  expect([await history(until(createdAt)), await history(until('2020-01-31T23:59:59.999Z'))]).toMatchObject([[{}, {}], []]);
  const entry = `${panel}/party/history/${_id}`;
  const attempts = [
    as('ana').put(entry, { person: 'x' }),
    as('ana').delete(entry),
    as('ana').post(`${panel}/party/history`, { person: 'x' }),
  ];
  // The history is served for listing only, so even a manager finds no such routes.
  expect((await Promise.all(attempts)).map(({ status }) => status)).toEqual([404, 404, 404]);
});

it.each([
  ['a loan to nobody', 'party/borrow', { obs: 'x' }, 400],
  ['a unit of another condo', 'party/borrow', { person: 'x', residence: 'casa1' }, 400],
  ['a key without a name', 'party', { name: '' }, 400],
  ['a key that was removed meanwhile', 'gone/return', { obs: '' }, 404],
])('refuses %s', async (_what, path, body, status) => {
  expect((await as('ana').put(`${panel}/${path}`, body)).status).toBe(status);
});

it('can be read but not used while the condo has switched it off', async () => {
  // Set directly in the store, and nothing sets it back.
  condos.set(HOME, { params: { ...condos.get(HOME)!.params, keys: 'DISABLED' } });
  expect((await as('caio').put(`${panel}/party/borrow`, { person: 'x' })).status).toBe(403);
  expect((await as('caio').get(panel)).body).toHaveLength(3);
});
