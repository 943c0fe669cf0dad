/*
 * Checks classified ads through the list of one condo and the public list across condos: who sees,
 * corrects and posts them, who is told, and when they vanish. Some tests reach into the stores
 * directly. All share one service and ads pile up, so later tests clear the notifications or
 * search for a title of their own.
 */
import { expect, it } from 'vitest';
import { condos } from '../records/condos';
import { notifications } from '../records/notifications';
import { ELSEWHERE, HOME, start } from '../testing';

/**
 * The two keys differ in their letter, so the test can tell the thumbnail's address from that of
 * the full picture.
 */
const photo = { _id: 'photo', createdBy: 'bruno', key: `${'a'.repeat(40)}.jpg`, thumbnailKey: `${'b'.repeat(40)}.jpg` };
const { as } = await start({ files: [photo] });
// Ads show the city of their condo, so it has to be there before the first one is posted.
condos.set(HOME, { city: 'Curitiba' });
const ads = `condos/${HOME}/advertises`;
const BIKE = { title: 'Bicicleta', description: 'Aro 29', price: 1250.5, phone: '41987654321', state: 'USED', category: 'SPORTS' };
/**
 * Yields the body alone, without its status. Values given here win over the defaults, including
 * the unit u101.
 */
const offer = async (who: string, values: object = {}) => (await as(who).post(ads, { ...BIKE, residence: 'u101', ...values })).body;

it('shows public ads to the people of all condos, without where their authors live', async () => {
  const { _id } = await offer('bruno', { public: true, pictures: ['photo'], title: 'Bicicleta azul' });
  // This one is not public: the public list must leave it out, while Carla finds both in the
  // condo's own list.
  await offer('bruno');
  // The pattern allows for accents and, with the option "i", for either case; it matches the
  // "Curit" of "Curitiba".
  const asked = '$and[0][$or][0][city][$regex]=C[u,ü,ú,ù]r[i,í,ï]t&$and[0][$or][0][city][$options]=i&$sort=-price&$page=0&$limit=10';
  const { body } = await as('olga').get(`advertises/?${asked}`);
  expect(body).toEqual([
    expect.objectContaining({ _id, city: 'Curitiba', createdBy: { _id: 'bruno', firstName: 'Bruno', lastName: 'Lima' } }),
  ]);
  expect(body[0]).not.toHaveProperty('residence');
  expect(body[0].pictures).toEqual([expect.objectContaining({ _id: 'photo', thumbnail: expect.stringMatching(/b{40}\.jpg$/) })]);

  expect((await as('carla').get(`${ads}?$populate=residence`)).body).toHaveLength(2);
  expect((await as('olga').get(ads)).status).toBe(403);
});

it('leaves a corrected ad with its author and their unit, and clears what the correction leaves out', async () => {
  const { _id } = await offer('bruno', { pictures: ['photo'], city: 'Lua' });
  // JSON drops the undefined price, and pictures are not sent at all; both must end up cleared.
  // Author and city are sent but must not be taken over.
  const correction = { ...BIKE, title: 'Bicicleta usada', price: undefined, residence: 'u101', createdBy: 'gil', city: 'Lua' };
  expect((await as('gil').put(`${ads}/${_id}`, correction)).status).toBe(200);
  const { body } = await as('carla').get(`${ads}/${_id}`);
  expect(body).toMatchObject({ title: 'Bicicleta usada', createdBy: 'bruno', residence: 'u101', city: 'Curitiba', pictures: [] });
  expect(body).not.toHaveProperty('price');
  // Even the author cannot move the ad to a unit that is not theirs.
  expect((await as('bruno').put(`${ads}/${_id}`, { ...BIKE, residence: 'u202' })).status).toBe(403);
});

it.each([
  ['for the unit of a neighbour', 'bruno', ads, { residence: 'u202' }, 400],
  ['for no unit', 'bruno', ads, { residence: undefined }, 400],
  ['by somebody without a unit', 'gil', ads, {}, 403],
  ['in a condo of others', 'bruno', `condos/${ELSEWHERE}/advertises`, {}, 403],
  ['of no kind that is known', 'bruno', ads, { category: 'WEAPONS' }, 400],
  ['that pays for being taken', 'bruno', ads, { price: -5 }, 400],
  ['with a page of text', 'bruno', ads, { description: 'x'.repeat(401) }, 400],
])('takes no ad %s', async (_what, who, path, values, status) => {
  // An undefined residence overrides the default and drops out of the JSON. Wrong values give 400,
  // while people who may not post there at all get 403.
  expect((await as(who).post(path, { ...BIKE, residence: 'u101', ...values })).status).toBe(status);
});

it('tells the neighbours and the management', async () => {
  notifications.clear();
  await offer('bruno');
  const told = [...notifications.all()].map(({ user, type, message }) => [user, type, message]);
  // Bruno gets no notice of his own ad. Sorting makes the order of sending irrelevant.
  expect(told.sort()).toEqual(['ana', 'carla', 'gil'].map((user) => [user, 'ADVERTISE-NEW', 'Bicicleta']));
});

it('takes the ads of somebody who leaves the condo off the list', async () => {
  await offer('carla', { residence: 'u202', public: true, title: 'Piano' });
  const pianos = async () => (await as('nina').get('advertises?title=Piano')).count;
  expect(await pianos()).toBe(1);
  const turn = (value: string) => as('ana').put(`condos/${HOME}`, { params: { ads: value } });
  await turn('DISABLED');
  expect(await pianos(), 'where the condo has none').toBe(0);
  // Ads must be on again before Carla leaves, or the last zero would prove nothing about her
  // leaving.
  await turn('ENABLED');
  await as('ana').delete(`condos/${HOME}/users/carla`);
  expect(await pianos()).toBe(0);
});
