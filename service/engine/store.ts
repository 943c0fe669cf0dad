import { randomBytes } from 'node:crypto';
import { Failure } from './failure';
import type { Field, Fields, Values } from './fields';
import { folded } from './text';

/** What every record has. Records are never changed in place: `set` puts a new one in the place of the old. */
export interface Row {
  readonly _id: string;
  readonly createdAt: string;
  readonly updatedAt?: string;
  readonly createdBy?: string;
  readonly updatedBy?: string;
  /** The post that the author held then. Residents have none. */
  readonly createdAs?: string;
}
export type RecordOf<F extends Fields> = Row & Readonly<Values<F>>;

interface Unique {
  fields: string[];
  error?: string;
  folded?: boolean;
}

export interface Keys {
  /** Fields that together occur once, and the error text for a second record. `folded`: whatever its case and accents. */
  unique?: Unique[];
  /** References, or lists of them, by which records are looked up often. */
  index?: string[];
}

const tables = new Map<string, Table<any>>();
export const allTables = (): Iterable<Table<any>> => tables.values();
export const tableNamed = (name: string): Table<any> | undefined => tables.get(name);

/** Told of every record that is new, changed or gone, and how it was before: the disk keeps them. */
let changed: (table: Table<any>, id: string, before: Row | undefined) => void = () => undefined;
export const onChange = (listener: typeof changed): void => void (changed = listener);

const last = { time: 0, count: 0 };
const hex = (value: number, length: number): string => value.toString(16).padStart(length, '0');

/** 24 hex digits whose order is the order of creation. The first eight are the second. */
export function newId(): string {
  const time = Math.max(Date.now(), last.time);
  last.count = time === last.time ? last.count + 1 : 0;
  last.time = time;
  return hex(Math.floor(time / 1000), 8) + hex(time % 1000, 3) + hex(last.count, 5) + randomBytes(4).toString('hex');
}

const SYSTEM: Fields = {
  _id: { kind: 'text', fixed: true },
  createdAt: { kind: 'date', fixed: true },
  updatedAt: { kind: 'date', fixed: true },
  createdBy: { kind: 'ref', to: 'users', fixed: true },
  updatedBy: { kind: 'ref', to: 'users', fixed: true },
  createdAs: { kind: 'text', fixed: true, hidden: true },
};

/** The records of one kind, in memory. */
export class Table<F extends Fields> {
  readonly fields: F & Fields;
  private readonly records = new Map<string, RecordOf<F>>();
  private readonly uniques: (Unique & { ids: Map<string, string> })[];
  /** For each indexed field, the ids by value. They stand in a list until one goes: it takes in a million faster than a set. */
  private readonly indexes: Map<string, Map<unknown, string[] | Set<string>>>;
  private readonly defaults: [string, Field][];

  constructor(
    readonly name: string,
    fields: F,
    { unique = [], index = [] }: Keys = {},
  ) {
    this.fields = { ...SYSTEM, ...fields };
    this.uniques = unique.map((key) => ({ ...key, ids: new Map() }));
    this.indexes = new Map(index.map((field) => [field, new Map()]));
    this.defaults = Object.entries(fields).filter(([, field]) => field.default !== undefined);
    tables.set(name, this);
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

  /** The records whose indexed field is the value, or a list that holds it, the oldest first. */
  by(field: string, value: unknown): RecordOf<F>[] {
    return this.idsBy(field, value).map((id) => this.records.get(id)!);
  }

  idsBy(field: string, value: unknown): string[] {
    return [...(this.indexes.get(field)!.get(value) ?? [])];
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
    return this.get(key.ids.get(keyOf(key, values)!));
  }

  insert(values: Partial<Values<F>> & Partial<Row>): RecordOf<F> {
    return this.put(this.complete({ _id: newId(), createdAt: new Date().toISOString(), ...this.trimmed(values) }));
  }

  set(id: string, changes: Partial<Values<F>> & Partial<Row>): RecordOf<F> {
    return this.put(this.complete({ ...this.records.get(id)!, ...this.trimmed(changes) }));
  }

  remove(id: string): void {
    const old = this.records.get(id);
    if (!old) return;
    this.exchange(id, old, undefined);
    changed(this, id, old);
  }

  /** Counts the record as changed, as something that it is shown with has. */
  touch(id: string): void {
    changed(this, id, this.records.get(id));
  }

  /** Forgets all records; the disk keeps them. */
  clear(): void {
    this.records.clear();
    for (const { ids } of this.uniques) ids.clear();
    for (const values of this.indexes.values()) values.clear();
  }

  /** Puts a record in, or takes it out, without writing that down: reading the disk, loading a seed. */
  load(id: string, record: Partial<RecordOf<F>> | undefined): void {
    this.exchange(id, this.records.get(id), record && this.complete(record));
  }

  /** Gives missing fields their defaults. It changes the given object, because copying a million records takes time. */
  private complete(values: object): RecordOf<F> {
    const record = values as Record<string, unknown>;
    for (const [name, field] of this.defaults) {
      if (record[name] === undefined) record[name] = field.default;
      else if (field.merge) record[name] = { ...(field.default as object), ...(record[name] as object) };
    }
    return record as RecordOf<F>;
  }

  /** What identifies a record has no blanks around it, nor characters that nobody sees: "102 " is "102". */
  private trimmed<T extends object>(values: T): T {
    const result = { ...values } as Record<string, unknown>;
    for (const { fields } of this.uniques) {
      for (const name of fields)
        if (typeof result[name] === 'string') result[name] = result[name].replace(/\p{Default_Ignorable_Code_Point}/gu, '').trim();
    }
    return result as T;
  }

  private put(record: RecordOf<F>): RecordOf<F> {
    const old = this.records.get(record._id);
    for (const unique of this.uniques) {
      const { fields, error, ids } = unique;
      const key = keyOf(unique, record);
      const holder = key === undefined ? undefined : ids.get(key);
      if (holder !== undefined && holder !== record._id) {
        throw new Failure(409, error ?? `E11000 duplicate key error collection: ${this.name} index: ${fields.join('_1_')}_1 dup key`);
      }
    }
    for (const name in record) if (record[name] === undefined) delete (record as Record<string, unknown>)[name];
    this.exchange(record._id, old, record);
    changed(this, record._id, old);
    return record;
  }

  private exchange(id: string, old: RecordOf<F> | undefined, record: RecordOf<F> | undefined): void {
    for (const unique of this.uniques) {
      const { ids } = unique;
      const before = old && keyOf(unique, old);
      const after = record && keyOf(unique, record);
      if (before !== undefined && ids.get(before) === id) ids.delete(before);
      if (after !== undefined) ids.set(after, id);
    }
    for (const [field, ids] of this.indexes) {
      const before = this.indexed(field, old);
      const after = this.indexed(field, record);
      if (before === after) continue;
      const [former, present] = [valuesOf(before), valuesOf(after)];
      for (const value of former) {
        if (present.includes(value)) continue;
        const known = ids.get(value);
        if (known instanceof Set) known.delete(id);
        else if (known) ids.set(value, new Set(known.filter((one) => one !== id)));
      }
      for (const value of present) {
        const known = ids.get(value);
        if (!known) ids.set(value, [id]);
        else if (known instanceof Set) known.add(id);
        // A record's own list may hold a value twice.
        else if (!former.includes(value) && known.at(-1) !== id) known.push(id);
      }
    }
    if (record) this.records.set(id, record);
    else this.records.delete(id);
    undo?.push(() => this.exchange(id, record, old));
  }

  private indexed(name: string, record: RecordOf<F> | undefined): unknown {
    const { compute } = this.fields[name]!;
    return record && (compute ? compute(record as never, '') : (record as Record<string, unknown>)[name]);
  }
}

const NONE: unknown[] = [];
const valuesOf = (value: unknown): unknown[] => (value === undefined ? NONE : Array.isArray(value) ? value : [value]);

function keyOf({ fields, folded: isFolded }: Unique, record: object): string | undefined {
  const values: unknown[] = [];
  for (const field of fields) {
    const value = (record as Record<string, unknown>)[field];
    if (value === undefined || value === '') return undefined;
    values.push(isFolded ? folded(String(value)) : value);
  }
  return JSON.stringify(values);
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
