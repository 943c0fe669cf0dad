/*
 * Follows found objects from their registration to their handover over HTTP, and checks who may
 * still see them afterwards. The tests share one service and its register, so the exact lists in
 * the first test rely on nothing having been registered before it.
 */
import { expect, it } from 'vitest';
import { HOME, start } from '../testing';

const { as } = await start();
const register = `condos/${HOME}/lost-and-founds`;
const umbrella = (values: object = {}) => ({ title: 'Guarda-chuva', local: 'Hall', foundAt: '2026-01-05T12:00:00.000Z', ...values });
const found = async (title: string): Promise<string> => (await as('caio').post(register, umbrella({ title }))).body._id;
const titles = async (who: string, query = '') =>
  (await as(who).get(`${register}?${query}`)).body.map(({ title }: { title: string }) => title);

it('tells nobody but those who work there who has collected something', async () => {
  const [umbrellaId] = [await found('Guarda-chuva'), await found('Boné')];
  const { body } = await as('davi').put(`${register}/${umbrellaId}/withdraw`, { withdrawBy: ' Carla ' });
  expect(body).toMatchObject({ status: 'CLOSED', withdrawBy: ' Carla ', withdrawAt: expect.any(String) });

  // Sorted downwards, `PENDING` comes before `CLOSED`, so what still waits leads the list although
  // both were found at the same time.
  expect(await titles('caio', '$sort=-status -createdAt')).toEqual(['Boné', 'Guarda-chuva']);
  // Filtering by the collector's name must come back empty as well. A match would tell a resident
  // who collected the object.
  for (const query of ['', 'status=CLOSED', 'withdrawBy[$regex]=Car']) expect(await titles('bruno', query)).toEqual(query ? [] : ['Boné']);
  expect((await as('bruno').get(`${register}/${umbrellaId}`)).status).toBe(404);
});

it('hands an object over once, and changes nothing about it afterwards', async () => {
  const path = `${register}/${await found('Chaves')}`;
  const collectors = ['Bruno', 'Carla'].map((withdrawBy) => as('caio').put(`${path}/withdraw`, { withdrawBy }));
  // Either request may win, so the statuses are sorted before they are compared.
  expect((await Promise.all(collectors)).map(({ status }) => status).sort()).toEqual([200, 409]);
  const attempts = [as('ana').put(path, umbrella({ withdrawBy: 'x' })), as('ana').delete(path)];
  // Even a manager can neither edit nor delete it once it is handed over.
  expect((await Promise.all(attempts)).map(({ status }) => status)).toEqual([409, 409]);
});

it.each([
  ['found tomorrow', { foundAt: new Date(Date.now() + 24 * 3600_000).toISOString() }],
  ['without a name', { title: ' ' }],
  ['found nowhere', { local: '' }],
  ['found at no time', { foundAt: undefined }],
])('takes nothing %s', async (_what, values) => {
  expect((await as('caio').post(register, umbrella(values))).status).toBe(400);
});
