import { open, type RootDatabase } from 'lmdb';
import { execFile } from 'node:child_process';
import { accessSync, chmodSync, closeSync, constants, existsSync, fsyncSync, mkdirSync, openSync, readdirSync, statSync } from 'node:fs';
import { createRequire } from 'node:module';
import { dirname, join } from 'node:path';
import { promisify } from 'node:util';
import { Failure } from './failure';
import { allCollections, atomic, type Collection, collectionNamed, onChange } from './store';

/*
 * Every record lives in memory; the disk holds its text under "<collection>/<id>". One transaction takes each group of
 * changes, so that a power cut keeps a change whole or drops it whole: the two sides of a link never part.
 */
let database: RootDatabase<string, string> | undefined;

/** A key that is written once the first records are complete. */
const FORMAT = 'format';

interface Change {
  collection: Collection<any>;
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

onChange((collection, id, before) => {
  if (!isFollowing) return;
  count++;
  if (!group) {
    const own: Group = (group = new Map());
    written = written.then(() => write(own));
    written.catch(() => undefined);
  }
  const key = `${collection.name}/${id}`;
  if (!group.has(key)) group.set(key, { collection, id, before });
});

async function write(own: Group): Promise<void> {
  group = undefined;
  try {
    await put([...own].map(([key, { collection, id }]) => [key, collection.get(id)]));
    setImmediate(tell, [...own.values()]);
  } catch (error) {
    console.error(`The disk refuses changes: ${(error as Error).message}`);
    // Nobody has had an answer for these changes, nor for those that were built on them: all are taken back.
    for (const changes of [group ?? new Map<string, Change>(), own]) {
      for (const { collection, id, before } of changes.values()) collection.load(id, before);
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

const run = promisify(execFile);
const FATAL = ['SIGABRT', 'SIGBUS', 'SIGSEGV'];
/** Broken pages may also hold up their reader for ever. A million records take seconds. */
const LONGEST_READING = 60_000;

/** Run by another process: it reads the whole store, and gives up where a page breaks the way to some of the records. */
const READING = `
  const { open } = require(process.argv[1]);
  const store = open({ path: process.argv[2], encoding: 'string', readOnly: true });
  let left = store.getStats().entryCount;
  for (const _record of store.getRange()) if (--left < 0) break;
  if (left !== 0) process.abort();
`;

/** Tells whether the store has pages that may end whoever reads them, without a word: another process goes through them first. */
export async function isDeadly(folder: string): Promise<boolean> {
  const path = join(folder, 'records.mdb');
  if (!existsSync(path)) return false;
  const store = createRequire(import.meta.url).resolve('lmdb');
  return run(process.execPath, ['-e', READING, store, path], { timeout: LONGEST_READING, killSignal: 'SIGKILL' }).then(
    () => false,
    // What it stumbles over may end the next reader. A number is how it ended; where it couldn't begin, the code is a name.
    ({ signal, killed, code }: { signal?: string; killed?: boolean; code?: unknown }) =>
      !!killed || typeof code === 'number' || FATAL.includes(signal ?? ''),
  );
}

/** Opens the data folder and reads its records; tells whether it held any. */
export async function openRecords(folder: string, deadly = isDeadly(folder)): Promise<boolean> {
  makeFolder(folder);
  const names = readdirSync(folder);
  const foreign = names.find((name) => !OWN.includes(name));
  const isForeign = new Error(`${folder} belongs to something else: it holds "${foreign}". Choose another folder with DATA_DIR`);
  if (foreign && !names.includes('records.mdb')) throw isForeign;
  // Without the right to write, the store calls its records damaged, and people might delete them.
  for (const name of ['', ...KEPT.filter((one) => names.includes(one))]) accessSync(join(folder, name), constants.R_OK | constants.W_OK);
  if (await deadly) throw damaged(folder, 'its pages are broken');
  closeToOthers(folder);
  let isKept: boolean;
  try {
    database = open<string, string>({
      path: join(folder, 'records.mdb'),
      encoding: 'string',
      // The plain way of writing: a change counts once the disk has it.
      overlappingSync: false,
      eventTurnBatching: false,
    });
    isKept = database.get(FORMAT) !== undefined;
  } catch (error) {
    throw damaged(folder, error);
  }
  refuseSecond(folder);
  if (isKept) readRecords(folder);
  else if (foreign) throw isForeign;
  else if (names.includes('secret') || sizeOf(database) > 0) throw damaged(folder, 'nothing can be read');
  keepNames(folder);
  return (isFollowing = isKept);
}

const sizeOf = (store: RootDatabase): number => (store.getStats() as { entryCount: number }).entryCount;

function damaged(folder: string, why: unknown): Error {
  const reason = why instanceof Error ? why.message : String(why);
  return new Error(
    `the records in ${folder} are damaged (${reason}). They stay as they are: put a copy in their place, or delete the folder to start afresh`,
  );
}

/** Reads all records or none: any that a broken disk leaves out would be lost with the next changes. */
function readRecords(folder: string): void {
  let count = 0;
  try {
    for (const { key, value } of database!.getRange()) {
      count++;
      if (key === FORMAT) continue;
      const record = JSON.parse(value) as { _id: string };
      // Later versions know more collections.
      collectionNamed(key.slice(0, key.indexOf('/')))?.load(record._id, record);
    }
  } catch (error) {
    throw damaged(folder, error);
  }
  if (count !== sizeOf(database!)) throw damaged(folder, `only ${count} can be read`);
}

/** Refuses to open a folder that another service has open. The store knows the processes that use it, however they end. */
function refuseSecond(folder: string): void {
  database!.readerCheck();
  const others = [...database!.readerList().matchAll(/^ *(\d+) /gm)].filter(([, pid]) => Number(pid) !== process.pid);
  if (others.length > 0) throw new Error(`another service is using ${folder}`);
}

/** Takes in the first records of an empty folder: all of them, or none when the start is interrupted. */
export async function keepFirst(): Promise<void> {
  const records = [...allCollections()].flatMap((collection) =>
    Array.from(collection.all(), (record): [string, unknown] => [`${collection.name}/${record._id}`, record]),
  );
  await put([...records, [FORMAT, 1]]);
  isFollowing = true;
}

export async function closeRecords(): Promise<void> {
  await saved().catch(() => undefined);
  isFollowing = false;
  await database?.close();
  database = undefined;
  for (const collection of allCollections()) collection.clear();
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
