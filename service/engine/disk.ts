import { open, type RootDatabase } from 'lmdb';
import { spawn } from 'node:child_process';
import { accessSync, chmodSync, closeSync, constants, existsSync, fsyncSync, mkdirSync, openSync, readdirSync, statSync } from 'node:fs';
import { createRequire } from 'node:module';
import { dirname, join } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';
import { Failure } from './failure';
import { allTables, atomic, onChange, type Table, tableNamed } from './store';

/*
 * Every record lives in memory; the disk holds its text under "<table>/<id>". One transaction takes each group of
 * changes, so that a power cut keeps a change whole or drops it whole: the two sides of a link never part.
 */
let database: RootDatabase<string, string> | undefined;

/** A key that is written once the first records are complete. */
const FORMAT = 'format';

interface Change {
  table: Table<any>;
  id: string;
  /** The record as the disk has it. */
  before: any;
}
type Group = Map<string, Change>;

export const diskIsFull = (): Failure => new Failure(507, 'The service can keep nothing at the moment: its disk is full or broken');

/** Told of each group of changes once the disk has it. */
let told: (changes: Change[]) => void = () => undefined;
export const onWritten = (listener: typeof told): void => void (told = listener);

/** Nobody waits for the listener: what it throws would end the service. */
function tell(changes: Change[]): void {
  try {
    told(changes);
  } catch (error) {
    console.error(error);
  }
}

/** The changes that go to the disk next. */
let group: Group | undefined;
let written: Promise<void> = Promise.resolve();
let count = 0;
let isFollowing = false;

onChange((table, id, before) => {
  if (!isFollowing) return;
  count++;
  if (!group) {
    const own: Group = (group = new Map());
    written = written.then(() => write(own));
    written.catch(() => undefined);
  }
  const key = `${table.name}/${id}`;
  if (!group.has(key)) group.set(key, { table, id, before });
});

async function write(own: Group): Promise<void> {
  group = undefined;
  try {
    await put([...own].map(([key, { table, id }]) => [key, table.get(id)]));
    setImmediate(tell, [...own.values()]);
  } catch (error) {
    console.error(`The disk refuses changes: ${(error as Error).message}`);
    // Nobody has had an answer for these changes, nor for those that were built on them: all are taken back.
    for (const changes of [group ?? new Map<string, Change>(), own]) {
      for (const { table, id, before } of changes.values()) table.load(id, before);
    }
    group = undefined;
    written = Promise.resolve();
    throw diskIsFull();
  }
}

/** Writes records down, or removes those that are gone, as one. */
async function put(records: Iterable<[key: string, record: unknown]>): Promise<void> {
  const texts = Array.from(records, ([key, record]) => [key, record ? JSON.stringify(record) : undefined] as const);
  try {
    await database!.transaction(() => {
      for (const [key, text] of texts) void (text ? database!.put(key, text) : database!.remove(key));
    });
  } catch (error) {
    // The cause comes by a promise of its own, which would end the process if nobody caught it.
    (error as { commitError?: Promise<never> }).commitError?.catch(() => undefined);
    throw error;
  }
}

/** Waits until everything changed so far is on the disk. */
export const saved = (): Promise<void> => written;

/** Runs a step as one, and answers once its changes are on the disk. Reading goes on when the disk is full. */
export async function lasting<T>(step: () => T): Promise<T> {
  const before = count;
  const result = atomic(step);
  const isChange = count !== before;
  await saved().catch((error: unknown) => {
    if (isChange) throw error;
  });
  return result;
}

/** What the service keeps in its folder. */
const KEPT = ['records.mdb', 'records.mdb-lock', 'secret', 'files'];
/** "lost+found" comes with a disk of its own. */
const OWN = [...KEPT, 'lost+found'];

const BROKEN = 'its pages are broken';

/** Goes through a store that is still there. Broken pages end whoever reads them, or lead back to where they came from. */
const READING = `
  const [lmdb, path] = process.argv.slice(1);
  if (!require('fs').existsSync(path)) process.exit();
  const store = require(lmdb).open({ path, encoding: 'string', readOnly: true });
  let left = store.getStats().entryCount;
  for (const _record of store.getRange()) if (--left < 0) break;
  process.exit(left === 0 ? 0 : 1);
`;

/** Waits for a word from the service. If that ends without one, it looks whether the records are why: people may have stopped it. */
const WATCHING = `
  const [message, reading, ...store] = process.argv.slice(1);
  process.stdin.on('data', () => process.exit()).on('end', () => {
    const { status, signal } = require('child_process').spawnSync(process.execPath, ['-e', reading, ...store], { timeout: 60_000 });
    if (status || signal) console.error(message);
  });
`;

/** Lets another process say what is wrong if a broken page ends the service, until the returned function is called. */
function watched(folder: string): () => void {
  const { message } = damaged(folder, BROKEN);
  const store = [createRequire(import.meta.url).resolve('lmdb'), join(folder, 'records.mdb')];
  const watcher = spawn(process.execPath, ['-e', WATCHING, `Can't start: ${message}`, READING, ...store], {
    stdio: ['pipe', 'ignore', 'inherit'],
  });
  watcher.unref();
  // The service does without a watcher that can't start or has been stopped.
  for (const part of [watcher, watcher.stdin]) part.on('error', () => undefined);
  return () => void watcher.stdin.end('read');
}

/** Opens the data folder and reads its records; tells whether it held any. */
export async function openRecords(folder: string): Promise<boolean> {
  makeFolder(folder);
  const finish = existsSync(join(folder, 'records.mdb')) ? watched(folder) : () => undefined;
  try {
    isFollowing = await readFolder(folder);
    finish();
    return isFollowing;
  } catch (error) {
    // What broken pages have done to the memory may still end the service before it has said what is wrong.
    process.once('exit', finish);
    throw error;
  }
}

async function readFolder(folder: string): Promise<boolean> {
  const names = readdirSync(folder);
  const foreign = names.find((name) => !OWN.includes(name));
  const isForeign = new Error(`${folder} belongs to something else: it holds "${foreign}". Choose another folder with DATA_DIR`);
  if (foreign && !names.includes('records.mdb')) throw isForeign;
  // Without the right to write, the store calls its records damaged, and people might delete them.
  for (const name of ['', ...KEPT.filter((one) => names.includes(one))]) accessSync(join(folder, name), constants.R_OK | constants.W_OK);
  closeToOthers(folder);
  try {
    database = open<string, string>({
      path: join(folder, 'records.mdb'),
      encoding: 'string',
      // The plain way of writing: a change counts once the disk has it.
      overlappingSync: false,
      eventTurnBatching: false,
    });
  } catch (error) {
    throw damaged(folder, error);
  }
  await refuseSecond(folder);
  const isKept = readRecords(folder);
  if (!isKept && foreign) throw isForeign;
  if (!isKept && (names.includes('secret') || sizeOf(database) > 0)) throw damaged(folder, 'nothing can be read');
  keepNames(folder);
  return isKept;
}

const sizeOf = (store: RootDatabase): number => (store.getStats() as { entryCount: number }).entryCount;

function damaged(folder: string, why: unknown): Error {
  const reason = why instanceof Error ? why.message : String(why);
  return new Error(
    `the records in ${folder} are damaged (${reason}). They stay as they are: put a copy in their place, or delete the folder to start afresh`,
  );
}

/** Reads all records or none: any that a broken disk leaves out would be lost with the next changes. Tells whether it found any. */
function readRecords(folder: string): boolean {
  let left = sizeOf(database!);
  try {
    if (database!.get(FORMAT) === undefined) return false;
    for (const { key, value } of database!.getRange()) {
      if (--left < 0) break;
      if (key === FORMAT) continue;
      const record = JSON.parse(value) as { _id: string };
      // Later versions know more tables.
      tableNamed(key.slice(0, key.indexOf('/')))?.load(record._id, record);
    }
  } catch (error) {
    throw damaged(folder, error);
  }
  if (left !== 0) throw damaged(folder, BROKEN);
  return true;
}

/** Refuses to open a folder that another service has open. The store knows the processes that use it, however they end. */
async function refuseSecond(folder: string): Promise<void> {
  for (let tries = 20; ; tries--) {
    database!.readerCheck();
    const others = [...database!.readerList().matchAll(/^ *(\d+) /gm)].filter(([, pid]) => Number(pid) !== process.pid);
    if (others.length === 0) return;
    if (tries === 0) throw new Error(`another service is using ${folder}`);
    // After a start that was cut off, its watcher reads there for a moment.
    await pause(100);
  }
}

/** Takes in the first records of an empty folder: all of them, or none when the start is interrupted. */
export async function keepFirst(): Promise<void> {
  const records = [...allTables()].flatMap((table) =>
    Array.from(table.all(), (record): [string, unknown] => [`${table.name}/${record._id}`, record]),
  );
  await put([...records, [FORMAT, 1]]);
  isFollowing = true;
}

export async function closeRecords(): Promise<void> {
  await saved().catch(() => undefined);
  isFollowing = false;
  await database?.close();
  database = undefined;
  for (const table of allTables()) table.clear();
}

/** Makes a folder and its parents one by one, because Node's own way never ends on some file systems. */
function makeFolder(folder: string): void {
  if (existsSync(folder)) return;
  makeFolder(dirname(folder));
  mkdirSync(folder);
}

/** Keeps other people of the machine out of the folder. One that was handed to the service keeps its rights. */
function closeToOthers(folder: string): void {
  if (statSync(folder).uid === process.getuid?.()) chmodSync(folder, 0o700);
}

/** Writes a folder itself to the disk: without that, a new or renamed file doesn't outlive a power cut. */
export function keepNames(folder: string): void {
  const handle = openSync(folder, 'r');
  fsyncSync(handle);
  closeSync(handle);
}
