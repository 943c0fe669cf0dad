/*
 * Serves a small collection of pets through `serve` on a Fastify app of its own and sends it
 * requests as different people. The steps of the test build on each other: the pet created first
 * is the one later listed, counted and addressed by its id. The condo's setting is changed last,
 * as creating needs the feature on.
 */
import Fastify from 'fastify';
import { expect, it } from 'vitest';
import { HOME, PASSWORD, start } from '../testing';
import { code, ref, text } from './fields';
import { serve } from './resource';
import { MANAGERS, resident, STAFF } from './rights';
import { Collection } from './store';

const pets = new Collection(
  'test-pets',
  { condo: ref('condos', { fixed: true }), residence: ref('residences'), name: text(), specie: code(['DOG', 'CAT']) },
  { index: ['condo'] },
);
const { as } = await start();
const app = Fastify();
serve(app, {
  collection: pets,
  paths: ['condos/:condo/pets', 'condos/:condo/residences/:residence/pets'],
  feature: 'pets',
  rights: { list: [...STAFF, resident], create: [resident, ...MANAGERS] },
  actions: { 'PUT :id/rename': { rights: [resident], run: ({ body }, { _id }) => void pets.set(_id, { name: String(body['name']) }) } },
});
const call = (name: string, method: 'GET' | 'POST' | 'PUT', path: string, payload?: object) =>
  app.inject({
    method,
    url: `/condos/${HOME}/${path}`,
    payload,
    headers: { authorization: `Basic ${btoa(`${name}@moradix.test:${PASSWORD}`)}` },
  });

it('serves a family from its table: by each path, to those who may, while the condo wants it', async () => {
  // The payload names neither condo nor residence: both come from the path, and `createdBy` from
  // the person signed in.
  const rex = await call('bruno', 'POST', 'residences/u101/pets', { name: 'Rex', specie: 'DOG' });
  expect(rex.json()).toMatchObject({ condo: HOME, residence: 'u101', name: 'Rex', createdBy: 'bruno' });
  expect((await call('carla', 'POST', 'residences/u101/pets', { name: 'Tom' })).statusCode).toBe(403);
  // A count of one also shows that the refused Tom wasn't stored.
  expect((await call('ana', 'GET', 'pets')).json()).toHaveLength(1);
  expect((await call('ana', 'GET', 'residences/u202/pets')).json()).toEqual([]);
  // A known residence without pets gives an empty list, an unknown one 404.
  expect((await call('ana', 'GET', 'residences/nowhere/pets')).statusCode).toBe(404);

  await as('ana').put(`condos/${HOME}`, { params: { pets: 'DISABLED' } });
  expect((await call('bruno', 'PUT', `pets/${rex.json()._id}/rename`, { name: 'Max' })).statusCode).toBe(403);
  // Reading still works with the feature disabled, and the old name shows that the refused call
  // changed nothing.
  expect((await call('bruno', 'GET', 'residences/u101/pets')).json()).toMatchObject([{ name: 'Rex' }]);
});
