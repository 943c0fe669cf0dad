/*
 * Measures how long a service with a million stored notifications takes to start, and how much
 * memory it then has. A seed is streamed to disk, a first service takes it in and stops, and a
 * second one is timed and weighed.
 */
import { execFileSync } from 'node:child_process';
import { closeSync, openSync, writeSync } from 'node:fs';
import { join } from 'node:path';
import { figure, folder, startService } from './kit.mjs';

const COUNT = 1_000_000;
const PEOPLE = 20_000;

const notification = (index) => ({
  _id: index.toString(16).padStart(24, '0'),
  createdAt: new Date(Date.now() - index * 1000).toISOString(),
  user: `person${index % PEOPLE}`,
  condo: 'c'.repeat(24),
  createdBy: `person${index % 100}`,
  type: 'OCCURRENCE-NEW',
  heading: 'Novo aviso',
  message: 'Residencial Grande tem uma novidade para você',
  occurrence: (index % 600).toString(16).padStart(24, '0'),
  read: index % 2 === 0,
});

/** The seed is too long for one text. */
function writeSeed(path) {
  const file = openSync(path, 'w');
  writeSync(file, '{"notifications":[');
  // Parts of 10,000 keep each text short; `COUNT` must be a multiple of that. Every part but the
  // first starts with the comma that separates it from the one before.
  for (let from = 0; from < COUNT; from += 10_000) {
    const part = Array.from({ length: 10_000 }, (_, index) => JSON.stringify(notification(from + index)));
    writeSync(file, (from ? ',' : '') + part.join());
  }
  writeSync(file, ']}');
  closeSync(file);
}

export async function measure() {
  const seed = join(folder, 'notifications.json');
  writeSeed(seed);
  await (await startService('notifications', { SEED: seed })).stop();
  const { took, pid, stop } = await startService('notifications');
  figure('Service start with 1,000,000 notifications', took, 'ms');
  // The equals sign drops the heading, so `ps` prints the bare number. The process must still be
  // running here.
  const memory = Number(execFileSync('ps', ['-o', 'rss=', '-p', String(pid)], { encoding: 'utf8' }));
  figure('Its memory', memory / 1000, 'MB');
  await stop();
}
