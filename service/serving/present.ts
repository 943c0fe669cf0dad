import { badRequest } from '../engine/failure';
import type { Field, Fields } from '../engine/fields';
import { maskValue } from '../engine/masks';
import { patience } from '../engine/patience';
import { asList, type Query } from '../engine/query';
import type { Row } from '../engine/store';
import { type Collection, collectionNamed, type Reader } from '../records/collection';
import { has, MEMBERS } from '../records/roles';

/** What an answer shows of a record: the chosen fields (without `select` all), and the references to fill in. */
export interface View {
  select?: Views;
  populate?: Views;
}
/** Views by the names of fields. The names come from outside, and an object would also answer to those of its prototype. */
type Views = Map<string, View>;
type Raw = Record<string, unknown>;

const DEEPEST = 10;
const MOST_NAMES = 200;
/** Characters of one answer. References may lead back and forth, so each record that is filled in counts as well. */
const LONGEST_ANSWER = 50_000_000;
const COST_OF_RECORD = 500;
/** References of one answer that aren't filled in: a single record may hold thousands, and be filled in many times itself. */
const MOST_REFERENCES = 1_000_000;

function bounded<T>(list: T[], most: number): T[] {
  if (list.length > most) throw badRequest('The query asks for too much');
  return list;
}

/** Reads `$select`: names with spaces or commas between them, dotted ones for members of an object. */
function selection(names: unknown): Views | undefined {
  if (typeof names !== 'string') return undefined;
  const chosen: Views = new Map();
  for (const path of bounded(names.split(/[\s,]+/), MOST_NAMES)) {
    if (path && !path.startsWith('-')) choose(chosen, bounded(path.split('.'), DEEPEST));
  }
  return chosen.size > 0 ? chosen : undefined;
}

function choose(chosen: Views, [name = '', ...rest]: string[]): void {
  const inner = chosen.get(name);
  if (rest.length === 0) chosen.set(name, {});
  else if (!inner) chosen.set(name, { select: selection(rest.join('.')) });
  else if (inner.select) choose(inner.select, rest);
}

/** Reads `$populate`: names or `{ path, select, populate }`; a path may hold several names, and dots that lead into what is filled in. */
function population(sent: unknown): Views {
  const result: Views = new Map();
  for (const entry of bounded(asList(sent), MOST_NAMES)) {
    const { path, select, populate } = (typeof entry === 'object' && entry !== null ? entry : { path: entry }) as Raw;
    if (typeof path !== 'string') continue;
    const view: View = { select: selection(select), populate: population(populate) };
    for (const one of bounded(path.split(/\s+/).filter(Boolean), MOST_NAMES)) {
      const names = bounded(one.split('.'), DEEPEST);
      add(result, names.at(-1)!, names.slice(0, -1), view);
    }
  }
  return result;
}

function add(views: Views, name: string, [first, ...rest]: string[], view: View): void {
  if (first !== undefined) {
    const outer = views.get(first) ?? {};
    views.set(first, outer);
    return add((outer.populate ??= new Map()), name, rest, view);
  }
  const before = views.get(name);
  views.set(name, {
    select: before ? before.select && view.select && new Map([...before.select, ...view.select]) : view.select,
    populate: new Map([...(before?.populate ?? []), ...(view.populate ?? [])]),
  });
}

export const viewOf = (query: Query): View => ({ select: selection(query['$select']), populate: population(query['$populate']) });

/** Whether the reader may see the record at all. */
export function isReadable(collection: Collection<any>, record: Row, reader: Reader): boolean {
  const { readable } = collection.options;
  if (readable) return readable(reader, record as never);
  const { condo } = record as { condo?: string };
  return !condo || has(reader.user, condo, ...MEMBERS);
}

/** What the reader may know of a record. Answers show no more, and no filter or order of a list looks at more. */
export function knownOf(collection: Collection<any>, record: Row, reader: Reader): Row {
  const part = collection.options.known?.(reader, record as never) ?? record;
  return part === record ? record : { _id: record._id, createdAt: record.createdAt, ...part };
}

/** Whether a family shows its record to the reader: by path, since one way may be open to residents and another to the staff. */
type Listing = (reader: Reader, record: Row) => boolean;
const listings = new Map<string, Map<string, Listing>>();

/** Told by each family who may list its records: where something points to one, nobody else gets to see it. */
export function showTo(collection: Collection<any>, path: string, isListed: Listing): void {
  listings.set(collection.name, (listings.get(collection.name) ?? new Map<string, Listing>()).set(path, isListed));
}

/** Whether the reader may see the record, and one of the ways to its family is open to them. */
export function isShown(collection: Collection<any>, record: Row, reader: Reader): boolean {
  if (!isReadable(collection, record, reader)) return false;
  const ways = collection.options.readable ? undefined : listings.get(collection.name);
  return !ways || [...ways.values()].some((isListed) => isListed(reader, record));
}

/** What is left of an answer's length and time, and what its reader may know of the records in it, which may be named many times. */
export const newBudget = () => ({
  left: LONGEST_ANSWER,
  references: MOST_REFERENCES,
  known: new Map<Row, Row>(),
  mayGoOn: undefined as (() => void) | undefined,
});
type Budget = ReturnType<typeof newBudget>;
type Asking = Reader & { readonly budget?: Budget };

/** The reader of one record. `clear`: may see its own and masked values. */
interface Audience extends Reader {
  readonly clear: boolean;
  readonly budget: Budget;
}

/** Takes so many characters of the answer's length. Returns false for what doesn't fit: it is left out, and the rest arrives. */
function spend({ budget }: Audience, signs: number): boolean {
  if (signs > budget.left) return false;
  budget.left -= signs;
  return true;
}

/** The records of a list. Each may take a hundredth of the length that is left, so that a heavy one doesn't displace the others. */
export function presentAll(collection: Collection<any>, records: Row[], reader: Asking & { budget: Budget }, view: View): Raw[] {
  const { budget } = reader;
  const mayGoOn = (budget.mayGoOn = patience(2000));
  return records.map((record) => {
    mayGoOn();
    const others = budget.left * 0.99;
    budget.left -= others;
    const shown = present(collection, record, reader, view);
    budget.left += others;
    return shown;
  });
}

/** A record as the reader gets it: no hidden fields, masked values, references filled in as the view says. */
export function present(collection: Collection<any>, record: Row, reader: Asking, view: View = {}): Raw {
  const { user, base, params, budget = newBudget() } = reader;
  const clear = collection.options.clear?.(reader, record as never) ?? false;
  const values = budget.known.get(record) ?? knownOf(collection, record, reader);
  budget.known.set(record, values);
  return { _id: record._id, ...members(collection.fields, values as unknown as Raw, { user, base, params, budget, clear }, view) };
}

/** Shows the members of an object. References that are filled in needn't be selected as well. */
function members(fields: Fields, values: Raw, reader: Audience, { select, populate }: View): Raw {
  const result: Raw = {};
  for (const name in fields) {
    const field = fields[name]!;
    const filled = populate?.get(name);
    const chosen = select?.get(name);
    if (field.hidden || (field.own && !reader.clear) || (field.lazy && !filled) || (select && !chosen && !filled)) continue;
    const value = field.compute ? field.compute(values as never, reader.base) : values[name];
    if (value === undefined || value === null) continue;
    result[name] = show(field, value, reader, filled, chosen?.select);
  }
  return result;
}

/** `filled`: what to show of the records behind references, if they are to be filled in; `select`: the members of an object to show. */
function show(field: Field, value: unknown, reader: Audience, filled?: View, select?: Views): unknown {
  switch (field.kind) {
    case 'ref':
      if (filled) return filledIn(field, value as string, reader, filled);
      if (--reader.budget.references < 0) throw badRequest('The query asks for too much');
      return value;
    case 'list': {
      const items = (value as unknown[]).map((item) => show(field.of!, item, reader, filled, select));
      return items.filter((item) => item !== null && item !== undefined);
    }
    case 'object':
      return members(field.fields!, value as Raw, reader, { select, populate: filled?.populate });
    default: {
      const shown = field.shown ? field.shown(value, reader.base) : field.mask && !reader.clear ? maskValue(field.mask, value) : value;
      const signs = typeof shown === 'string' ? shown.length : typeof shown === 'object' ? JSON.stringify(shown).length : 0;
      return spend(reader, signs) ? shown : undefined;
    }
  }
}

/** The record that a reference names, or nothing when it's gone or not for this reader. */
function filledIn(field: Field, id: string, reader: Audience, view: View): Raw | null {
  if (!spend(reader, COST_OF_RECORD)) return null;
  (reader.budget.mayGoOn ??= patience(2000))();
  const collection = collectionNamed(field.to!);
  const record = collection?.get(id);
  return record && isShown(collection!, record, reader) ? present(collection!, record, reader, view) : null;
}

/** One masked field in clear, for those who may reveal it. */
export function reveal(collection: Collection<any>, record: Row, name: string, { user, base }: Reader, view: View): Raw {
  const field = collection.fields[name]!;
  const value = (knownOf(collection, record, { user, base }) as unknown as Raw)[name] ?? (field.kind === 'list' ? [] : '');
  return { [name]: show(field, value, { user, base, budget: newBudget(), clear: true }, view.populate?.get(name)) };
}
