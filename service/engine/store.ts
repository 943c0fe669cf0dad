import { randomBytes } from 'node:crypto';
import { closeSync, existsSync, fsyncSync, mkdirSync, openSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { type FileHandle, open } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import type { User } from '../records/users';
import { Failure } from './failure';
import type { Field, Fields, Values } from './fields';

/** What every record has. Records are never changed in place: `set` puts a new one in the place of the old. */
export interface Row {
  readonly _id: string;
  readonly createdAt: string;
  readonly updatedAt?: string;
  readonly createdBy?: string;
  readonly updatedBy?: string;
}
export type RecordOf<F extends Fields> = Row & Readonly<Values<F>>;

export interface Reader {
  readonly user: User;
  /** The address under which the reader reaches the service. */
  readonly base: string;
}

export interface CollectionOptions<R> {
  /** Fields that together occur once, and the error text for a second record. */
  unique?: { fields: string[]; error?: string }[];
  /** Reference fields by which records are looked up often. */
  index?: string[];
  /** Whom a record is shown to; without it, the approved people of the record's condo. */
  readable?: (reader: Reader, record: R) => boolean;
  /** Whom a record's personal values are shown to unmasked. */
  clear?: (reader: Reader, record: R) => boolean;
}

const collections = new Map<string, Collection<any>>();
export const collectionNamed = (name: string): Collection<any> | undefined => collections.get(name);

/** 24 hex digits whose order is the order of creation. */
export const newId = (): string => Math.floor(Date.now() / 1000).toString(16).padStart(8, '0') + randomBytes(8).toString('hex');

const SYSTEM: Fields = {
  _id: { kind: 'text', fixed: true },
  createdAt: { kind: 'date', fixed: true },
  updatedAt: { kind: 'date', fixed: true },
  createdBy: { kind: 'ref', to: 'users', fixed: true },
  updatedBy: { kind: 'ref', to: 'users', fixed: true },
};

export class Collection<F extends Fields> {
  readonly fields: F & Fields;
  private readonly records = new Map<string, RecordOf<F>>();
  private readonly uniques: { fields: string[]; error?: string; ids: Map<string, string> }[];
  private readonly indexes: Map<string, Map<unknown, Set<string>>>;
  private readonly defaults: [string, Field][];

  constructor(readonly name: string, fields: F, readonly options: CollectionOptions<RecordOf<F>> = {}) {
    this.fields = { ...SYSTEM, ...fields };
    this.uniques = (options.unique ?? []).map((key) => ({ ...key, ids: new Map() }));
    this.indexes = new Map((options.index ?? []).map((field) => [field, new Map()]));
    this.defaults = Object.entries(fields).filter(([, field]) => field.default !== undefined);
    collections.set(name, this);
  }

  get(id: string | undefined): RecordOf<F> | undefined {
    return id === undefined ? undefined : this.records.get(id);
  }

  all(): Iterable<RecordOf<F>> {
    return this.records.values();
  }

  get size(): number {
    return this.records.size;
  }

  /** The records whose indexed field holds the value, oldest first. */
  by(field: string, value: unknown): RecordOf<F>[] {
    return [...(this.indexes.get(field)!.get(value) ?? [])].map((id) => this.records.get(id)!);
  }

  find(test: (record: RecordOf<F>) => boolean): RecordOf<F>[] {
    const found: RecordOf<F>[] = [];
    for (const record of this.records.values()) if (test(record)) found.push(record);
    return found;
  }

  /** The record with this unique key. */
  one(values: Partial<Values<F>>): RecordOf<F> | undefined {
    const names = Object.keys(values).join();
    const key = this.uniques.find(({ fields }) => fields.join() === names)!;
    return this.get(key.ids.get(keyOf(key.fields, values)!));
  }

  insert(values: Partial<Values<F>> & Partial<Row>): RecordOf<F> {
    return this.put(this.complete({ _id: newId(), createdAt: new Date().toISOString(), ...values }));
  }

  set(id: string, changes: Partial<Values<F>> & Partial<Row>): RecordOf<F> {
    return this.put({ ...this.records.get(id)!, ...changes });
  }

  remove(id: string): void {
    const old = this.records.get(id);
    if (!old) return;
    this.exchange(id, old, undefined);
    changed(this.name, id);
  }

  /** Puts a record in without writing it down: reading the journal, loading a seed. */
  load(id: string, record: Partial<RecordOf<F>> | undefined): void {
    this.exchange(id, this.records.get(id), record && this.complete(record));
  }

  /** A field that came later than the record, or that a creation leaves out, takes its default. */
  private complete(values: object): RecordOf<F> {
    const record = { ...values } as Record<string, unknown>;
    for (const [name, field] of this.defaults) {
      if (record[name] === undefined) record[name] = field.default;
      else if (field.merge) record[name] = { ...(field.default as object), ...(record[name] as object) };
    }
    return record as RecordOf<F>;
  }

  private put(record: RecordOf<F>): RecordOf<F> {
    const old = this.records.get(record._id);
    for (const { fields, error, ids } of this.uniques) {
      const key = keyOf(fields, record);
      const holder = key === undefined ? undefined : ids.get(key);
      if (holder !== undefined && holder !== record._id) {
        throw new Failure(409, error ?? `E11000 duplicate key error collection: ${this.name} index: ${fields.join('_1_')}_1 dup key`);
      }
    }
    for (const name in record) if (record[name] === undefined) delete (record as Record<string, unknown>)[name];
    this.exchange(record._id, old, record);
    changed(this.name, record._id);
    return record;
  }

  private exchange(id: string, old: RecordOf<F> | undefined, record: RecordOf<F> | undefined): void {
    for (const { fields, ids } of this.uniques) {
      const before = old && keyOf(fields, old);
      const after = record && keyOf(fields, record);
      if (before !== undefined && ids.get(before) === id) ids.delete(before);
      if (after !== undefined) ids.set(after, id);
    }
    for (const [field, values] of this.indexes) {
      const before = (old as Record<string, unknown> | undefined)?.[field];
      const after = (record as Record<string, unknown> | undefined)?.[field];
      if (before === after && old && record) continue;
      if (before !== undefined) values.get(before)?.delete(id);
      if (after !== undefined) values.set(after, (values.get(after) ?? new Set()).add(id));
    }
    if (record) this.records.set(id, record);
    else this.records.delete(id);
    undo?.push(() => this.exchange(id, record, old));
  }
}

function keyOf(fields: string[], record: object): string | undefined {
  const values = fields.map((field) => (record as Record<string, unknown>)[field]);
  return values.includes(undefined) || values.includes('') ? undefined : JSON.stringify(values);
}

let undo: (() => void)[] | undefined;

/** All changes of one synchronous step, or none of them when it fails. Wait for everything slow before it. */
export function atomic<T>(step: () => T): T {
  if (undo) return step();
  undo = [];
  try {
    return step();
  } catch (error) {
    const steps = undo;
    undo = undefined;
    for (const back of steps.reverse()) back();
    throw error;
  } finally {
    undo = undefined;
  }
}

/*
 * The journal: one line for each group of changes, so that a power cut keeps a change whole or drops it whole
 * (the two sides of a link never part). Every record lives in memory; reading the journal brings it back.
 */
let journal: { file: FileHandle; size: number; lock: string } | undefined;
const dirty = new Map<string, [collection: string, id: string]>();
let last: Promise<void> = Promise.resolve();
let planned = false;

function changed(collection: string, id: string): void {
  if (!journal) return;
  dirty.set(`${collection}/${id}`, [collection, id]);
  plan();
}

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
  const line = Buffer.from(JSON.stringify(changes.map(([name, id]) => [name, id, collections.get(name)!.get(id)])) + '\n');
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
export async function openStore(folder: string): Promise<boolean> {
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
    for (const [name, id, record] of entries) collections.get(name)?.load(id, (record ?? undefined) as never);
    changes += entries.length;
    size = end + 1;
  }
  // What follows the last whole line was cut off while it was written: nobody got an answer for it.
  const live = [...collections.values()].reduce((sum, { size }) => sum + size, 0);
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
  for (const collection of collections.values()) {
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

export async function closeStore(): Promise<void> {
  await saved().catch(() => undefined);
  await journal?.file.close();
  if (journal) rmSync(journal.lock, { force: true });
  journal = undefined;
  for (const collection of collections.values()) for (const { _id } of [...collection.all()]) collection.load(_id, undefined);
}
