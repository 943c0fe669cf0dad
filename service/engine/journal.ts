import { closeSync, existsSync, fsyncSync, mkdirSync, openSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { type FileHandle, open } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { allCollections, collectionNamed, onChange, type Row } from './store';

/*
 * The journal: one line for each group of changes, so that a power cut keeps a change whole or drops it whole
 * (the two sides of a link never part). Every record lives in memory; reading the journal brings it back.
 */
let journal: { file: FileHandle; size: number; lock: string } | undefined;
const dirty = new Map<string, [collection: string, id: string]>();
let last: Promise<void> = Promise.resolve();
let planned = false;

onChange((collection, id) => {
  if (!journal) return;
  dirty.set(`${collection}/${id}`, [collection, id]);
  plan();
});

function plan(): void {
  if (planned) return;
  planned = true;
  last = last.catch(() => undefined).then(write);
  last.catch(() => undefined);
}

/** Waits until everything changed so far is on the disk, trying again what a full disk refused. */
export function saved(): Promise<void> {
  if (dirty.size > 0) plan();
  return last;
}

async function write(): Promise<void> {
  planned = false;
  const changes = [...dirty.values()];
  dirty.clear();
  const line = Buffer.from(JSON.stringify(changes.map(([name, id]) => [name, id, collectionNamed(name)!.get(id)])) + '\n');
  const { file, size } = journal!;
  try {
    let done = 0;
    while (done < line.length) done += (await file.write(line, done, line.length - done, size + done)).bytesWritten;
    await file.datasync();
    journal!.size += line.length;
  } catch (error) {
    // The changes stand in memory: they go to the disk with the next write that works.
    for (const change of changes) dirty.set(change.join('/'), change);
    await file.truncate(size).catch(() => undefined);
    throw error;
  }
}

function isRunning(pid: number): boolean {
  try {
    return pid !== process.pid && process.kill(pid, 0);
  } catch {
    return false;
  }
}

/** Node's own way of making parents never ends on some file systems. */
function makeFolder(folder: string): void {
  if (existsSync(folder)) return;
  makeFolder(dirname(folder));
  mkdirSync(folder);
}

/** Opens the data folder and reads its records; tells whether it held any. */
export async function openJournal(folder: string): Promise<boolean> {
  makeFolder(folder);
  const lock = join(folder, 'lock');
  if (existsSync(lock) && isRunning(Number(readFileSync(lock, 'utf8')))) throw new Error(`another service is using ${folder}`);
  writeFileSync(lock, String(process.pid));

  const path = join(folder, 'records.jsonl');
  const bytes = existsSync(path) ? readFileSync(path) : Buffer.alloc(0);
  let size = 0;
  let changes = 0;
  for (let end = bytes.indexOf(10); end >= 0; end = bytes.indexOf(10, size)) {
    const entries = JSON.parse(bytes.toString('utf8', size, end)) as [string, string, Row | null][];
    for (const [name, id, record] of entries) collectionNamed(name)?.load(id, (record ?? undefined) as never);
    changes += entries.length;
    size = end + 1;
  }
  // What follows the last whole line was cut off while it was written: nobody got an answer for it.
  const live = [...allCollections()].reduce((sum, { size }) => sum + size, 0);
  if (changes > 2 * live + 1000) size = rewrite(path);
  const file = await open(path, existsSync(path) ? 'r+' : 'w+');
  await file.truncate(size);
  keepNames(folder);
  journal = { file, size, lock };
  return changes > 0;
}

/** A new or renamed file outlives a power cut only once its folder is on the disk too. */
export function keepNames(folder: string): void {
  const handle = openSync(folder, 'r');
  fsyncSync(handle);
  closeSync(handle);
}

/** Writes all records as they are now, in place of their history. */
function rewrite(path: string): number {
  const lines: string[] = [];
  for (const collection of allCollections()) {
    for (const record of collection.all()) lines.push(JSON.stringify([[collection.name, record._id, record]]) + '\n');
  }
  const bytes = Buffer.from(lines.join(''));
  writeFileSync(`${path}.new`, bytes, { flush: true });
  renameSync(`${path}.new`, path);
  keepNames(dirname(path));
  return bytes.length;
}

/** Takes in the first records of an empty folder at one stroke. */
export async function keepLoaded(folder: string): Promise<void> {
  await saved();
  await journal!.file.close();
  const path = join(folder, 'records.jsonl');
  const size = rewrite(path);
  journal = { ...journal!, file: await open(path, 'r+'), size };
}

export async function closeJournal(): Promise<void> {
  await saved().catch(() => undefined);
  await journal?.file.close();
  if (journal) rmSync(journal.lock, { force: true });
  journal = undefined;
  for (const collection of allCollections()) for (const { _id } of [...collection.all()]) collection.load(_id, undefined);
}
