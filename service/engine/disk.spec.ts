import type * as lmdb from 'lmdb';
import { cpSync, mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, it, vi } from 'vitest';
import { HOME, start } from '../testing';
import { text } from './fields';
import { allCollections, Collection } from './store';

/** A disk that can be full. */
const disk = vi.hoisted(() => ({ isFull: false }));
vi.mock('lmdb', async (original) => {
  const real = await original<typeof lmdb>();
  const open = (options: lmdb.RootDatabaseOptionsWithPath): lmdb.RootDatabase => {
    const database = real.open(options);
    const transaction = database.transaction.bind(database);
    database.transaction = (action) => (disk.isFull ? Promise.reject(new Error('No space left on device')) : transaction(action));
    return database;
  };
  return { ...real, open };
});

const service = await start();
const { as } = service;
const condo = `condos/${HOME}`;
const copy = join(service.dataDir, 'copy');

it('finds everything it answered for after a power cut', async () => {
  await as('ana').put(condo, { name: 'Aurora Nova' });
  await as('ana').put(`${condo}/residences/u202/users/bruno/approve`);
  // What the disk holds at this moment.
  mkdirSync(copy);
  for (const name of ['records.mdb', 'secret']) cpSync(join(service.dataDir, name), join(copy, name));
  await as('ana').put(condo, { name: 'Later' });

  await service.restart(copy);
  expect((await as('ana').get(condo)).body.name).toBe('Aurora Nova');
  expect((await as('bruno').get('users/me')).body.residencesUser).toEqual(['u101', 'u202']);
});

it('goes on reading when the disk is full, and takes back what it refuses', async () => {
  const { name } = (await as('ana').get(condo)).body;
  disk.isFull = true;
  const answers = await Promise.all([
    as('ana').put(condo, { name: 'Refused' }),
    as('ana').post(`${condo}/residences`, { identification: '777' }),
    as('bruno').get(condo),
  ]);
  expect(answers.map(({ status }) => status)).toEqual([507, 507, 200]);
  expect((await as('ana').get(condo)).body.name).toBe(name);
  disk.isFull = false;
  expect((await as('ana').post(`${condo}/residences`, { identification: '777' })).status).toBe(200);
  await service.restart(copy);
  expect((await as('ana').get(`${condo}/residences?identification=777`)).count).toBe(1);
});

it('takes over the journal of earlier versions, whose last line may be torn, with what only later versions know', async () => {
  const former = join(service.dataDir, 'former');
  mkdirSync(former);
  cpSync(join(service.dataDir, 'secret'), join(former, 'secret'));
  const records = [...allCollections()].flatMap((collection) =>
    Array.from(collection.all(), (record) => [collection.name, record._id, record]),
  );
  const lines = [records, [['gardens', 'rose', { _id: 'rose', name: 'Rosa' }]], [['condos', HOME, null]]].map((line) =>
    JSON.stringify(line),
  );
  writeFileSync(join(former, 'records.jsonl'), `${lines[0]}\n${lines[1]}\n${lines[2]!.slice(0, 9)}\0\0\n[["con`);
  writeFileSync(join(former, 'lock'), '');

  await service.restart(former);
  expect((await as('bruno').get('users/me')).body.residencesUser).toEqual(['u101', 'u202']);
  const gardens = new Collection('gardens', { name: text() });
  await service.restart(former);
  expect(gardens.get('rose')?.name).toBe('Rosa');
});
