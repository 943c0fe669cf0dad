/*
 * Sends requests to one started app to check who may open a door with a virtual key, from where,
 * and what a press leaves in the log. The tests share its records and switches, so they build on
 * each other in order: the first counts log entries from zero, later ones compare with what they
 * read at their start. Switches stay as a test leaves them, which is why the keys are turned on
 * again after a refusal is checked.
 */
import { expect, it } from 'vitest';
import { users } from '../records/users';
import { ELSEWHERE, HOME, start } from '../testing';

const KEYS = `condos/${HOME}/virtual-keys`;
const HERE = { latitude: -23.5505, longitude: -46.6333 };
/** A little over a kilometre from there. */
const AWAY = { ...HERE, latitude: -23.5405 };

/**
 * The keys differ by case: 'gate' has a camera, 'door' an actuator of its own, 'near' works only
 * within 1000 metres of HERE, and 'broken' names an actuator and a camera that don't exist. Unit
 * 303 allows carla to use keys.
 */
const { as, with: signedInAs } = await start({
  actuators: [
    { _id: 'motor', condo: HOME, name: 'Motor' },
    { _id: 'latch', condo: HOME, name: 'Trinco' },
    { _id: 'foreign', condo: ELSEWHERE, name: 'Longe' },
  ],
  cameras: [{ _id: 'lens', condo: HOME, name: 'Rua', snapshotUrl: '/rua.jpg', user: 'app', password: 'segredo' }],
  'virtual-keys': [
    { _id: 'gate', condo: HOME, name: 'Portão', actuator: 'motor', camera: 'lens', icon: 'car' },
    { _id: 'door', condo: HOME, name: 'Porta', actuator: 'latch', icon: 'user' },
    { _id: 'near', condo: HOME, name: 'Perto', actuator: 'motor', icon: 'car', geoLocation: true, maxDistance: 1000, ...HERE },
    { _id: 'broken', condo: HOME, name: 'Quebrada', actuator: 'gone', camera: 'gone', icon: 'car' },
  ],
  residences: [{ _id: 'open', condo: HOME, identification: '303', users: ['carla'], params: { residentCanUseVirtualKey: true } }],
});

const turn = (params: object) => as('ana').put(`condos/${HOME}`, { params });
await turn({ virtualKey: 'ENABLED', cameras: 'ENABLED' });

/**
 * Sums up an answer in a short text that tests can compare. A refusal keeps its status and its
 * message up to the first colon: "Fora de alcance: aproxime-se do local" with status 403 becomes
 * "403 Fora de alcance".
 */
const fire = async (who: string, key: string, body?: object): Promise<unknown> => {
  const { status, body: answer } = await as(who).put(`${KEYS}/${key}/trigger`, body);
  return status === 200 ? 'opened' : `${status} ${answer.error.split(':')[0]}`;
};
const log = async () => (await signedInAs().get('/actuators.json')).body as object[];

it('opens for those who may, and writes each time down', async () => {
  expect(await fire('ana', 'door')).toBe('opened');
  expect(await Promise.all(['carla', 'bruno', 'caio', 'olga'].map((who) => fire(who, 'gate')))).toEqual([
    'opened',
    '403 Sem permissão',
    '403 You are not allowed to do this',
    '404 RECORD_GONE',
  ]);
  expect(await log()).toHaveLength(2);
  expect(await log()).toContainEqual(expect.objectContaining({ actuator: 'Motor', key: 'Portão', user: 'carla' }));
});

it('opens for people without a home there, but for nobody who has given up a barred one, whatever they do next', async () => {
  await as('ana').put(`condos/${HOME}/users/eva/approve`);
  for (const home of ['users/bruno', 'voter']) await as('bruno').delete(`condos/${HOME}/residences/u101/${home}`);
  expect([await fire('eva', 'gate'), await fire('bruno', 'gate')]).toEqual(['opened', '403 Sem permissão']);
  await turn({ newUsers: 'NO_NEED_REQUEST', residenceCreation: 'PERMITTED' });
  await as('bruno').delete(`condos/${HOME}/users/bruno`);
  await as('bruno').put(`condos/${HOME}/users/bruno`);
  expect(await fire('bruno', 'gate')).toBe('403 Sem permissão');
  const home = { identification: '404', params: { residentCanUseVirtualKey: true } };
  // Bruno makes himself a new home and grants it the keys in the same request. The gate must stay
  // shut all the same, or giving up a barred home would be a way in.
  const { body: own } = await as('bruno').post(`condos/${HOME}/residences`, home);
  expect([await fire('bruno', 'gate'), own.params.residentCanUsePanicEvent]).toEqual(['403 Sem permissão', true]);
  await as('ana').delete(`condos/${HOME}/residences/${own._id}`);
  // Earlier versions took no note of it.
  users.set('bruno', { condosMovedOut: [] });
  expect(await fire('bruno', 'gate')).toBe('403 Sem permissão');
  // Puts bruno back into u101, since the tests after this one use the same records.
  for (const home of ['users/bruno', 'users/bruno/voter']) await as('ana').put(`condos/${HOME}/residences/u101/${home}`);
});

it('opens once for a press that is sent again because its answer got lost', async () => {
  const { length } = await log();
  // The two presses named 'first' count as one and 'second' as another: three requests, two new
  // entries.
  for (const press of ['first', 'first', 'second']) await as('ana').put(`${KEYS}/door/trigger?once=${press}`);
  expect(await log()).toHaveLength(length + 2);
});

it('sends one command for people who open a door at the same moment, and another for whoever opens it again', async () => {
  const { length } = await log();
  // Both are told that it opened, though one entry is written: carla's press joins the command
  // that ana's has sent. When ana presses once more below, that makes the second entry.
  for (const who of ['ana', 'carla']) expect(await fire(who, 'door')).toBe('opened');
  expect(await log()).toHaveLength(length + 1);
  await fire('ana', 'door');
  expect(await log()).toHaveLength(length + 2);
});

it('opens nothing from afar, and says why nothing opens', async () => {
  const before = await log();
  // AWAY lies 0.01 degrees of latitude off, about 1110 metres, just beyond the 1000 of the key.
  expect(await fire('carla', 'near', AWAY)).toBe('403 Fora de alcance');
  expect(await fire('carla', 'near')).toBe('403 Fora de alcance');
  // A position that is no number fails while the body is cast, before any distance is measured,
  // hence 400 and not 403.
  expect(await fire('carla', 'near', { latitude: 'aqui', longitude: null })).toMatch('400');
  expect(await fire('carla', 'broken')).toBe('409 Chave sem acionador');
  expect(await fire('carla', 'unknown')).toBe('404 RECORD_GONE');
  await turn({ virtualKey: 'DISABLED' });
  expect(await fire('ana', 'gate')).toBe('403 FEATURE_OFF');
  await turn({ virtualKey: 'ENABLED' });
  // Compares whole entries, so no refusal above may have written one. It has to come before the
  // last press, which succeeds.
  expect(await log()).toEqual(before);
  expect(await fire('carla', 'near', HERE)).toBe('opened');
});

it.each<[string, object, number]>([
  ['a place left empty, where it is switched off', { geoLocation: false, maxDistance: '', latitude: '', longitude: '' }, 200],
  ['a place at the edge of the world', { geoLocation: true, maxDistance: 0, latitude: 90, longitude: -180 }, 200],
  ['no place', { geoLocation: true, maxDistance: 10 }, 400],
  ['coordinates that are none', { geoLocation: true, maxDistance: 10, latitude: 90.5, longitude: 0 }, 400],
  ['the actuator of another condo', { actuator: 'foreign' }, 400],
  ['no actuator', { actuator: '' }, 400],
  ['an icon that nobody can draw', { icon: 'boat' }, 400],
])('takes or refuses a key with %s', async (_, values, status) => {
  // The values of the row come last and replace the defaults: an icon of 'boat' changes nothing
  // else, so the refusal can only be due to it.
  const answer = await as('gil').post(KEYS, { name: ' ', actuator: 'motor', camera: null, icon: 'users', ...values });
  expect(answer.status).toBe(status);
});

it("gives a camera's sign-in to those who watch it, and to nobody else", async () => {
  const seen = async (who: string, path: string) => (await as(who).get(`condos/${HOME}/${path}`)).body;
  const camera = { snapshotUrl: expect.stringMatching(/^http:\/\/localhost:\d+\/rua.jpg$/), password: 'segredo' };
  expect(await seen('carla', 'cameras')).toMatchObject([camera]);
  expect(await seen('gil', 'cameras?$select=name')).toEqual([{ _id: 'lens', name: 'Rua' }]);
  // It belongs to the key, whatever becomes of the list of cameras.
  await turn({ cameras: 'DISABLED' });
  expect(await as('carla').get(`condos/${HOME}/cameras`)).toMatchObject({ status: 403 });
  expect(await seen('carla', `virtual-keys?$populate[0][path]=camera&_id=gate`)).toMatchObject([{ camera }]);
  expect(await seen('carla', `virtual-keys?$populate[0][path]=camera&_id=broken`)).toMatchObject([{ camera: null }]);
  // Whoever may not use the key has no use for its camera either, nor has anybody while the keys are off.
  expect(await seen('bruno', `virtual-keys?$populate[0][path]=camera&_id=gate`)).toMatchObject([{ camera: null }]);
  // With the keys off, carla still finds the key in the list, but its camera comes as null.
  await turn({ virtualKey: 'DISABLED' });
  expect(await seen('carla', `virtual-keys?$populate[0][path]=camera&_id=gate`)).toMatchObject([{ camera: null }]);
});

// The first address can't be parsed and the second has a scheme other than that of the web.
it.each(['http://[', 'file:///etc/passwd'])('takes no camera at "%s", which would hide all others', async (snapshotUrl) =>
  expect((await as('ana').post(`condos/${HOME}/cameras?$select=name`, { name: 'Muro', snapshotUrl })).status).toBe(400),
);
