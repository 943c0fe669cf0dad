/*
 * Checks what the service keeps, refuses and leaves untouched when its disk fails it or holds
 * something unexpected. The tests share one running service and must run in order: the first makes
 * a copy of the data folder that later ones start from. A wrapper around lmdb plays the full disk.
 */
import type * as lmdb from 'lmdb';
import { cpSync, mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, it, vi } from 'vitest';
import { startService } from '../app';
import { HOME, start } from '../testing';

/** A disk that can be full. */
const disk = vi.hoisted(() => ({ isFull: false }));
// Vitest lifts this call above the imports, which is why the flag comes from `vi.hoisted`. The
// real `transaction` is bound before it is replaced, so the wrapper can still reach it.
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
  // Copied while the service runs, without closing the store first. The name "Later" is written
  // afterwards and must not turn up.
  for (const name of ['records.mdb', 'secret']) cpSync(join(service.dataDir, name), join(copy, name));
  await as('ana').put(condo, { name: 'Later' });

  await service.restart(copy);
  expect((await as('ana').get(condo)).body.name).toBe('Aurora Nova');
  expect((await as('bruno').get('users/me')).body.residencesUser).toEqual(['u101', 'u202']);
});

it('goes on reading when the disk is full, and takes back what it refuses', async () => {
  const { name } = (await as('ana').get(condo)).body;
  disk.isFull = true;
  // Sent together, so that a read is under way among the refused writes.
  const answers = await Promise.all([
    as('ana').put(condo, { name: 'Refused' }),
    as('ana').post(`${condo}/residences`, { identification: '777' }),
    as('bruno').get(condo),
  ]);
  expect(answers.map(({ status }) => status)).toEqual([507, 507, 200]);
  expect((await as('ana').get(condo)).body.name).toBe(name);
  disk.isFull = false;
  expect((await as('ana').post(`${condo}/residences`, { identification: '777' })).status).toBe(200);
  // Read from disk again, the unit is there once: the refused attempt has left nothing behind.
  await service.restart(copy);
  expect((await as('ana').get(`${condo}/residences?identification=777`)).count).toBe(1);
});

// Starting must fail and leave the file as it was, even an empty secret when no records lie beside
// it.
it.each([
  ['a folder of something else', 'letter.txt', 'Dear', /belongs to something else/],
  ['a store of something else', 'records.mdb', 'x'.repeat(10_000), /damaged/],
  ['a store without its records', 'secret', '', /damaged/],
])('leaves %s alone', async (_case, name, text, reason) => {
  const folder = mkdtempSync(join(tmpdir(), 'other-'));
  writeFileSync(join(folder, name), text);
  await expect(startService({ port: 0, dataDir: folder })).rejects.toThrow(reason);
  expect(readFileSync(join(folder, name), 'utf8')).toBe(text);
  rmSync(folder, { recursive: true });
});

it('starts with all records or none when a text is broken', async () => {
  const broken = join(service.dataDir, 'broken');
  cpSync(copy, broken, { recursive: true });
  const path = join(broken, 'records.mdb');
  const bytes = readFileSync(path);
  // Overwrites the opening quote of each match with a zero byte. The match is gone then, so the
  // search ends, and the file keeps its length.
  for (let at = bytes.indexOf('"carla@'); at >= 0; at = bytes.indexOf('"carla@')) bytes[at] = 0;
  writeFileSync(path, bytes);
  await expect(service.restart(broken)).rejects.toThrow(/damaged/);
  expect(readFileSync(path).equals(bytes)).toBe(true);
  await service.restart();
  expect((await as('carla').get('users/me')).status).toBe(200);
});

it('makes a new secret when a full disk has kept the name of the first alone', async () => {
  const { token } = (await as('carla').get('users/me')).body;
  writeFileSync(join(service.dataDir, 'secret'), '');
  await service.restart();
  expect(readFileSync(join(service.dataDir, 'secret'), 'utf8')).toHaveLength(64);
  // The old token was issued under the former secret, so it no longer counts.
  expect((await service.with(`Bearer ${token}`).get('users/me')).status).toBe(401);
  expect((await as('carla').get('users/me')).status).toBe(200);
});
