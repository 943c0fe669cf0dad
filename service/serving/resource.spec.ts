/*
 * Serves two small collections through `serve` on a Fastify app of its own, and checks the rules
 * that every resource gets from its table: paths, rights, the condo's switch, repeated calls and
 * allowances. That app works on the same records as the service from `start`, so a condo changed
 * through `as` counts for `call` too. Records and switches outlast a test, so the order matters:
 * the first test turns the feature off, and the second turns it on again for those that follow.
 */
import Fastify from 'fastify';
import { expect, it, vi } from 'vitest';
import { code, ref, text } from '../engine/fields';
import { Collection } from '../records/collection';
import { MANAGERS, MEMBERS, STAFF } from '../records/roles';
import { ELSEWHERE, HOME, PASSWORD, start } from '../testing';
import { serve } from './resource';
import { resident } from './rights';

/**
 * Only `condo` is indexed, so both paths take their lists from the condo's pets, and the path's
 * scope then narrows them to a unit.
 */
const pets = new Collection(
  'test-pets',
  { condo: ref('condos', { fixed: true }), residence: ref('residences'), name: text(), specie: code(['DOG', 'CAT']) },
  { index: ['condo'] },
);
/**
 * Points to a pet, to show what becomes of a reference whose record the reader may not list.
 */
const walks = new Collection('test-walks', { condo: ref('condos', { fixed: true }), pet: ref('test-pets') });
const service = await start();
const { as } = service;
const app = Fastify();
serve(app, {
  collection: pets,
  paths: ['condos/:condo/pets', 'condos/:condo/residences/:residence/pets'],
  feature: 'pets',
  // This only picks the message of a refusal. What refuses is the `update` right below, which
  // names the same condition; with `isClosed` alone, an `Old` pet could still be changed.
  isClosed: ({ name }) => name === 'Old',
  rights: {
    list: [...STAFF, resident],
    create: [resident, ...MANAGERS],
    update: [({ user }, { createdBy, name }) => createdBy === user._id && name !== 'Old'],
  },
  actions: {
    'GET count': { rights: [resident], run: () => pets.size },
    'PUT :id/rename': { rights: [resident], run: ({ body }, { _id }) => void pets.set(_id, { name: String(body['name']) }) },
  },
});
serve(app, { collection: walks, paths: 'condos/:condo/walks', rights: { list: MEMBERS, create: MEMBERS } });
const basic = (name: string) => `Basic ${btoa(`${name}@moradix.test:${PASSWORD}`)}`;
const call = (name: string, method: 'GET' | 'POST' | 'PUT', path: string, payload?: object) =>
  app.inject({
    method,
    url: `/condos/${HOME}/${path}`,
    payload,
    headers: { authorization: basic(name) },
  });

it('serves a family from its table: by each path, to those who may, while the condo wants it', async () => {
  // The body names neither unit nor author: the first comes from the path, the second from the
  // sign-in.
  const rex = await call('bruno', 'POST', 'residences/u101/pets', { name: 'Rex', specie: 'DOG' });
  expect(rex.json()).toMatchObject({ condo: HOME, residence: 'u101', name: 'Rex', createdBy: 'bruno' });
  expect((await call('carla', 'POST', 'residences/u101/pets', { name: 'Tom' })).statusCode).toBe(403);
  expect((await call('ana', 'GET', 'pets')).json()).toHaveLength(1);
  expect((await call('ana', 'GET', 'residences/u202/pets')).json()).toEqual([]);
  // An unknown unit must not look like an empty one: valuesOfPath looks it up before the list is
  // made.
  expect((await call('ana', 'GET', 'residences/nowhere/pets')).statusCode).toBe(404);

  await as('ana').put(`condos/${HOME}`, { params: { pets: 'DISABLED' } });
  // The switch is asked while the record is being found, before `run`, so the name is still `Rex`
  // in the next line. Reading goes on while the feature is off.
  expect((await call('bruno', 'PUT', `pets/${rex.json()._id}/rename`, { name: 'Max' })).json().message).toMatch(/^FEATURE_OFF: /);
  expect((await call('bruno', 'GET', 'residences/u101/pets')).json()).toMatchObject([{ name: 'Rex' }]);
});

it('says by a code what has changed since a page was opened', async () => {
  await as('ana').put(`condos/${HOME}`, { params: { pets: 'ENABLED' } });
  const { _id } = (await call('bruno', 'POST', 'residences/u101/pets', { name: 'Old' })).json();
  const change = async (name: string, id: string) => (await call(name, 'PUT', `pets/${id}`, { specie: 'CAT' })).json().message;
  // Bruno made this pet, so its name alone stands in the way, and the refusal says that the record
  // has ended.
  expect(await change('bruno', _id)).toMatch(/^RECORD_CLOSED: /);
  pets.remove(_id);
  expect(await change('bruno', _id)).toMatch(/^RECORD_GONE: /);
});

it('keeps a record in its unit, and from those who may not list it', async () => {
  // The path wins over the body: `u202` is overwritten by `u101`.
  const { _id } = (await call('bruno', 'POST', 'residences/u101/pets', { name: 'Tom', residence: 'u202' })).json();
  const unitOf = () => pets.get(_id)!.residence;
  // Accepted, yet without effect on the unit, for the same reason. By the shorter path nothing
  // overrides the body, so the next call is refused instead.
  expect((await call('bruno', 'PUT', `residences/u101/pets/${_id}`, { residence: 'u202' })).statusCode).toBe(200);
  expect((await call('bruno', 'PUT', `pets/${_id}`, { residence: 'u202' })).statusCode).toBe(403);
  expect(unitOf()).toBe('u101');
  // The unit exists, but not in this condo. Even an action that takes no record fails on such a
  // path, because valuesOfPath runs before it.
  const elsewhere = `/condos/${ELSEWHERE}/residences/u101/pets/count`;
  expect((await app.inject({ url: elsewhere, headers: { authorization: basic('bruno') } })).statusCode).toBe(404);

  await call('bruno', 'POST', 'walks', { pet: _id });
  const walked = async (name: string) => (await call(name, 'GET', 'walks?$populate=pet')).json()[0].pet?.name;
  // All three may list walks, but a pet is filled in only for those to whom one of its own paths
  // is open. Carla gets the walk without it.
  expect([await walked('bruno'), await walked('caio'), await walked('carla')]).toEqual(['Tom', 'Tom', undefined]);
});

it('makes one record of a call that comes again because its answer got lost', async () => {
  const post = async (name: string, mark: string) => (await call(name, 'POST', `walks?once=${mark}`, {})).json()._id;
  const first = await post('bruno', 'a');
  // The marks have to outlast a restart, since a lost answer may be due to one.
  await service.restart();
  expect(await post('bruno', 'a')).toBe(first);
  // Three records, not four: a mark counts per person, so carla's `a` isn't bruno's, and her
  // second call gets the record of her first.
  expect(new Set([first, await post('bruno', 'b'), await post('carla', 'a'), await post('carla', 'a')]).size).toBe(3);
  // The same form, sent for another unit.
  const petOf = async (unit: string) => (await call('ana', 'POST', `residences/${unit}/pets?once=a`, { name: 'Rex' })).json().residence;
  expect([await petOf('u101'), await petOf('u202')]).toEqual(['u101', 'u202']);
  // Corrected before it was sent again.
  const named = async (name: string, query: string) => (await call('bruno', 'POST', `residences/u101/pets?once=${query}`, { name })).json();
  const { _id } = await named('Rxe', 'x');
  // `instead` names the mark of the form that this one corrects, so the record made under `x` is
  // changed and keeps its `_id`.
  expect(await named('Rex', 'y&instead=x')).toMatchObject({ _id, name: 'Rex' });
  expect((await named('Rex', 'y&instead=x'))._id).toBe(_id);
  expect(await named('Rxe', 'x&instead=y'), 'changed back').toMatchObject({ _id, name: 'Rxe' });
  expect(await named('Rex', 'y&instead=x')).toMatchObject({ _id, name: 'Rex' });
  // No form came under the mark `never`, so there is nothing to correct and a new record is made.
  expect((await named('Bob', 'z&instead=never'))._id).not.toBe(_id);
  // Moves the clock two hours ahead. Only `Date` is faked, so that the timers behind the calls
  // keep running.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 2 * 3_600_000 });
  expect((await named('Ben', 'w&instead=y'))._id, 'too late for a correction').not.toBe(_id);
  vi.useRealTimers();
});

it('lets the last state of a form stand, though an earlier one arrives after it', async () => {
  const send = async (method: 'POST' | 'PUT', path: string, name: string) =>
    (await call('bruno', method, `residences/u101/pets${path}`, { name })).json()._id;
  // The correction arrives first and makes the record itself; the form it replaces then gets that
  // record and leaves its name alone.
  const _id = await send('POST', '?once=new2&instead=new1', 'Rex');
  expect(await send('POST', '?once=new1', 'Rxe')).toBe(_id);
  const names: unknown[] = [pets.get(_id)!.name];
  // The second call is the late one: `a` has already been replaced by `b`, so `Max` stays. The
  // third names `b` as what it corrects, so the same text now counts.
  for (const [marks, name] of [
    ['b&instead=a', 'Max'],
    ['a', 'Mxa'],
    ['a&instead=b', 'Mxa'],
  ]) {
    await send('PUT', `/${_id}?once=${marks}`, name!);
    names.push(pets.get(_id)!.name);
  }
  expect(names).toEqual(['Rex', 'Max', 'Max', 'Mxa']);
});

it('takes as many records from one person as fit a day, and goes on taking those of others', async () => {
  const many = Array.from({ length: 5000 }, () => ({}));
  const answers = [];
  for (let i = 0; i < 10; i++) answers.push((await call('gil', 'POST', 'walks?$select=_id', many)).statusCode);
  // A call costs 5000 for its records and about 15 for its 15,001 characters. Nine come to some
  // 45,135 and pass, while the tenth would make it 50,150.
  expect(answers).toEqual([...Array(9).fill(200), 429]);
  expect((await call('carla', 'POST', 'walks', {})).statusCode).toBe(200);
  // Nobody is refused help for having written much.
  expect((await as('gil').post(`/api/v2/panics/${HOME}`)).status).toBe(200);
});
