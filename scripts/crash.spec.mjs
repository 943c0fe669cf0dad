/**
 * The service, killed amid parallel writes, and ended by a broken page. `ROUNDS=100 npx vitest run scripts/crash.spec.mjs`
 * kills it more often.
 */
import { spawn } from 'node:child_process';
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { buildService } from './lib/build.mjs';
import { root } from './lib/run.mjs';

const ROUNDS = Number(process.env['ROUNDS'] ?? 3);
const CONDO = '65a1f00000000000000000a1';
const headers = { authorization: `Basic ${btoa('ana@moradix.test:moradix123')}`, 'content-type': 'application/json' };
const folder = mkdtempSync(join(tmpdir(), 'crash-'));

/**
 * Starts the built service on the shared data folder. Port 0 lets the system choose a free one, so
 * the address has to be read from the output.
 */
function start() {
  const child = spawn(process.execPath, ['dist/service/main.js'], {
    cwd: root,
    env: { ...process.env, PORT: '0', DATA_DIR: join(folder, 'data'), SEED: '' },
    stdio: ['ignore', 'pipe', 'pipe'],
  });
  let output = '';
  for (const stream of [child.stdout, child.stderr]) stream.on('data', (text) => (output += text));
  const ended = new Promise((resolve) => child.once('exit', resolve));
  const ready = new Promise((resolve, reject) => {
    child.stdout.on('data', () => resolve(/http:\/\/[^\s/]+/.exec(output)?.[0]));
    // `close` comes after both streams have ended, so the error holds the full output. Once
    // `ready` has resolved, this has no effect.
    child.once('close', (code, signal) => reject(new Error(`The service ended with ${code ?? signal}: ${output}`)));
  });
  // A kill may come before the address does. This keeps that from being an unhandled rejection;
  // whoever awaits `ready` still gets the error.
  ready.catch(() => undefined);
  return {
    ready,
    kill: () => {
      // The process cannot catch this signal, so it has no chance to finish its writes. Waiting
      // for the exit keeps two services from using the folder at once.
      child.kill('SIGKILL');
      return ended;
    },
  };
}

const call = async (url, method, path, body) => {
  const answer = await fetch(`${url}/api/v1/condos/${CONDO}/${path}`, { method, headers, body: body && JSON.stringify(body) });
  if (!answer.ok) throw new Error(`${method} ${path}: ${answer.status} ${await answer.text()}`);
  return answer.json();
};

beforeAll(buildService);
afterAll(() => rmSync(folder, { recursive: true, force: true }));

it(
  'keeps everything that it answered for, and both sides of each link',
  async () => {
    // The first start is cut off too.
    for (let time = 200; time < 200 + 100 * ROUNDS; time += 100) {
      const service = start();
      await Promise.race([pause(time), service.ready]);
      await service.kill();
    }

    // Kept over all rounds, so that a record lost by a later kill shows up as well.
    const answered = new Set();
    for (let round = 0; round <= ROUNDS; round++) {
      const service = start();
      const url = await service.ready;
      const [contacts, units, people] = await Promise.all(['contacts', 'residences', 'users'].map((path) => call(url, 'GET', path)));
      const names = new Set(contacts.map(({ firstName }) => firstName));
      // Each round first checks what the last kill left. Extra names are fine: a contact may be
      // stored although its answer never arrived.
      expect([...answered].filter((name) => !names.has(name))).toEqual([]);
      // People may also be linked to units elsewhere, which the list of this condo cannot confirm,
      // so those are left out.
      const here = new Set(units.map(({ _id }) => _id));
      const bySide = [
        units.flatMap(({ _id, users }) => users.map((user) => `${_id} ${user}`)),
        people.flatMap(({ _id, residencesUser }) => residencesUser.filter((unit) => here.has(unit)).map((unit) => `${unit} ${_id}`)),
      ];
      expect(bySide[0].sort()).toEqual(bySide[1].sort());

      let isKilled = false;
      // Every writer has its own person and unit, and sets and removes their link in turn, so a
      // kill can hit either change.
      const write = async (person, writer) => {
        const unit = `residences/${units[writer]._id}/users/${person._id}`;
        for (let count = 0; !isKilled; count++) {
          const firstName = `${round} ${writer} ${count}`;
          await call(url, 'POST', 'contacts', { firstName });
          // Added only after the answer, since nothing is promised before it.
          answered.add(firstName);
          await call(url, count % 2 ? 'DELETE' : 'PUT', unit);
        }
      };
      const writers = people.slice(0, 8).map(write);
      // A writer ends before the kill only by an error, which then fails the test.
      await Promise.race([pause(100 + Math.random() * 400), ...writers]);
      isKilled = true;
      await service.kill();
      // Requests cut off by the kill fail, as they should. All must be over before the next round
      // compares the names.
      await Promise.allSettled(writers);
    }
    // Without a single answered write, the checks above would prove nothing.
    expect(answered.size).toBeGreaterThan(0);
  },
  60_000 + 20_000 * ROUNDS,
);

// Works on the records that the test above has left in the folder.
it('says what is wrong when a broken page ends it, and leaves the records as they are', async () => {
  const path = join(folder, 'data/records.mdb');
  const bytes = readFileSync(path);
  // Blanks each whole page of 4,096 bytes in which the text begins: a find at 10,000 clears 8,192
  // to 12,287. Every pass removes its own find, so the loop ends.
  for (let at = bytes.indexOf('"carla@'); at >= 0; at = bytes.indexOf('"carla@')) bytes.fill(0, at - (at % 4096), at - (at % 4096) + 4096);
  writeFileSync(path, bytes);
  await expect(start().ready).rejects.toThrow(/ended with [^0][^]* are damaged .* put a copy in their place/);
  // The service must report the damage without writing to the file.
  expect(readFileSync(path).equals(bytes)).toBe(true);
}, 60_000);
