import qs from 'qs';
import { onClock } from './days';
import { badRequest } from './failure';
import { castPlain, type Field, type Fields, isObject } from './fields';
import type { Guesses } from './guesses';
import { patience } from './patience';
import { patternTest, typedIn } from './patterns';
import type { RecordOf, Table } from './store';
import { folded } from './text';

export type Query = Record<string, unknown>;
type Test = (value: unknown) => boolean;
type Raw = Record<string, unknown>;

/** Reads the bracket notation. Lists stay objects with numbers for keys: they may have gaps and any length. */
export function parseQuery(url: string): Query {
  const start = url.indexOf('?');
  if (start < 0) return {};
  try {
    return qs.parse(url.slice(start + 1), {
      depth: 20,
      strictDepth: true,
      parseArrays: false,
      plainObjects: true,
      parameterLimit: 5000,
    }) as Query;
  } catch {
    throw badRequest('The query is nested too deeply');
  }
}

/** A list of the query, in the order of its numbers; a single value counts as a list of one. */
export function asList(value: unknown): unknown[] {
  if (value === undefined || value === '') return [];
  if (Array.isArray(value)) return value;
  if (!isObject(value)) return [value];
  const keys = Object.keys(value);
  return keys.every((key) => /^\d+$/.test(key)) ? keys.sort((a, b) => Number(a) - Number(b)).map((key) => value[key]) : [value];
}

const DEEPEST_PATH = 10;
const MOST_CONDITIONS = 200;
const MOST_SORT_KEYS = 10;

/** How many tests a query asks of each record. The values of one `$in` are looked up together. */
const conditionsIn = (query: unknown): number =>
  isObject(query) ? Object.entries(query).reduce((sum, [name, value]) => sum + (name === '$in' ? 1 : conditionsIn(value)), 0) : 1;

/** What was worked out last for each computed field: many conditions may ask for it of the same record. */
const workedOut = new Map<NonNullable<Field['compute']>, { record: Raw; value: unknown }>();

function workOut(compute: NonNullable<Field['compute']>, record: Raw): unknown {
  const last = workedOut.get(compute);
  if (last?.record === record) return last.value;
  const value = compute(record as never, '');
  workedOut.set(compute, { record, value });
  return value;
}

/** The field behind a dotted path, and how to read it. Hidden and unknown fields read as absent. */
function resolve(fields: Fields, path: string): { field: Field; read: (record: Raw) => unknown } | undefined {
  const names = path.split('.', DEEPEST_PATH + 1);
  if (names.length > DEEPEST_PATH) return undefined;
  let field: Field | undefined = { kind: 'object', fields };
  let compute: Field['compute'];
  for (const [index, name] of names.entries()) {
    if (field.kind === 'free') break;
    if (field.kind === 'list' && /^\d+$/.test(name)) {
      field = field.of!;
      continue;
    }
    if (field.kind === 'list') field = field.of!;
    if (!field.fields || !Object.hasOwn(field.fields, name)) return undefined;
    field = field.fields[name]!;
    if (field.hidden || field.own || isSealed(field)) return undefined;
    if (index === 0) compute = field.compute;
  }
  const [first, ...rest] = names as [string, ...string[]];
  const top = compute ? (record: Raw) => workOut(compute!, record) : (record: Raw) => record[first];
  return { field, read: rest.length === 0 ? top : (record) => dig(top(record), rest) };
}

/** The fields for people who may not see masked values: they match as a whole or not at all. */
export function wholeOnly(fields: Fields, guesses: Guesses): Fields {
  const sealed = ({ of, fields: inner, ...field }: Field): Field => ({
    ...field,
    ...(field.search && { whole: (sent: unknown[]) => guesses.test(field.mask!, sent) }),
    ...(of && { of: sealed(of) }),
    ...(inner && { fields: wholeOnly(inner, guesses) }),
  });
  return Object.fromEntries(Object.entries(fields).map(([name, field]) => [name, sealed(field)]));
}

/** Whether a field is masked and can't be searched: a filter would reveal it character by character. */
const isSealed = ({ mask, search, of }: Field): boolean => (mask !== undefined && !search) || (of?.mask !== undefined && !of.search);

function dig(value: unknown, names: string[]): unknown {
  if (names.length === 0 || value === undefined || value === null) return value;
  const [name, ...rest] = names as [string, ...string[]];
  if (!Array.isArray(value)) return isObject(value) && Object.hasOwn(value, name) ? dig(value[name], rest) : undefined;
  if (/^\d+$/.test(name)) return dig(value[Number(name)], rest);
  return value.flatMap((item) => dig(item, names)).filter((item) => item !== undefined);
}

/** A condition on a list holds when one of its elements meets it. */
const any =
  (test: Test): Test =>
  (value) =>
    Array.isArray(value) ? value.some(test) : test(value);
const isAbsent: Test = (value) => value === undefined || value === null;

/** Whether a value is one of those sent; "null" stands for an absent one. */
function isOneOf(field: Field, sent: unknown[], path: string): Test {
  const element = field.kind === 'list' ? field.of! : field;
  const isNull = (one: unknown): boolean => one === 'null' || one === null;
  const orAbsent = sent.some(isNull);
  const wanted = new Set(sent.filter((one) => !isNull(one)).map((one) => castPlain(element, one, path)));
  const test = any(
    element.whole?.([...wanted]) ?? ((value) => wanted.has(field.kind === 'free' && !isObject(value) ? String(value) : value)),
  );
  return (value) => (orAbsent && isAbsent(value)) || test(value);
}

function operator(field: Field, name: string, sent: unknown, all: Raw, path: string): Test {
  const element = field.kind === 'list' ? field.of! : field;
  if (element.whole) {
    if (name === '$regex') return any(element.whole([typedIn(castPlain(element, sent, path) as string)]));
    if (/^\$(gte?|lte?)$/.test(name)) throw badRequest(`"${path}" has no order`);
  }
  const bound = (holds: (value: never, limit: never) => boolean): Test => {
    const value = castPlain(element, sent, path);
    const limit = (element.kind === 'hour' ? onClock(value as string) : value) as never;
    return any((value) => !isAbsent(value) && holds(value as never, limit));
  };
  switch (name) {
    case '$in':
      return isOneOf(field, asList(sent), path);
    case '$ne': {
      const test = isOneOf(field, [sent], path);
      return (value) => !test(value);
    }
    case '$gte':
      return bound((value, limit) => value >= limit);
    case '$lte':
      return bound((value, limit) => value <= limit);
    case '$lt':
      return bound((value, limit) => value < limit);
    case '$exists': {
      const wanted = castPlain({ kind: 'flag' }, sent, path);
      return (value) => isAbsent(value) !== wanted;
    }
    case '$elemMatch': {
      if (!isObject(sent)) throw badRequest(`"${path}[$elemMatch]" needs conditions`);
      if (!element.fields) return any(condition(element, sent, path));
      const matches = filter(element.fields, sent);
      return any((item) => isObject(item) && matches(item));
    }
    case '$regex':
      return any(patternTest(sent, all['$options'], path));
    case '$options':
      return () => true;
    default:
      throw badRequest(`Unknown operator "${name.slice(0, 40)}"`);
  }
}

function condition(field: Field, sent: unknown, path: string): Test {
  if (!isObject(sent)) return isOneOf(field, [sent].flat(), path);
  const tests = Object.entries(sent).map(([name, value]) => operator(field, name, value, sent, path));
  return (value) => tests.every((test) => test(value));
}

/** Turns the conditions of a query into one test. */
export function filter(fields: Fields, query: Query): (record: Raw) => boolean {
  if (conditionsIn(query) > MOST_CONDITIONS) throw badRequest('The query has too many conditions');
  // By now, others may have changed what the values follow from.
  workedOut.clear();
  const tests: ((record: Raw) => boolean)[] = [];
  for (const [path, sent] of Object.entries(query)) {
    if (path === '$and' || path === '$or') {
      const parts = asList(sent).map((part) => {
        if (!isObject(part)) throw badRequest(`"${path}" needs conditions`);
        return filter(fields, part);
      });
      if (parts.length === 0) continue;
      tests.push(path === '$and' ? (record) => parts.every((part) => part(record)) : (record) => parts.some((part) => part(record)));
      continue;
    }
    if (path.startsWith('$')) throw badRequest(`Unknown operator "${path.slice(0, 40)}"`);
    const nested = isObject(sent) && Object.keys(sent).some((key) => !key.startsWith('$'));
    if (nested) {
      tests.push(filter(fields, Object.fromEntries(Object.entries(sent).map(([key, value]) => [`${path}.${key}`, value]))));
      continue;
    }
    const found = resolve(fields, path);
    const test = condition(found?.field ?? { kind: 'free' }, sent, path);
    tests.push(found ? (record) => test(found.read(record)) : () => test(undefined));
  }
  return tests.length === 1 ? tests[0]! : (record) => tests.every((test) => test(record));
}

function rank({ kind }: Field, value: unknown): string | number | undefined {
  if (typeof value === 'string') return kind === 'text' ? folded(value) : value;
  if (typeof value === 'boolean') return Number(value);
  return typeof value === 'number' ? value : undefined;
}

function sorted<R>(records: R[], fields: Fields, order: unknown, mayGoOn: () => void): R[] {
  if (typeof order !== 'string') return records;
  const keys = order.split(/\s+/, MOST_SORT_KEYS).flatMap((name) => {
    const found = name && resolve(fields, name.replace(/^-/, ''));
    // The order would tell a masked value bit by bit.
    return found && !found.field.mask ? [{ ...found, down: name.startsWith('-') }] : [];
  });
  if (keys.length === 0) return records;
  return records
    .map((record) => {
      mayGoOn();
      return { record, ranks: keys.map(({ field, read }) => rank(field, read(record as Raw))) };
    })
    .sort((a, b) => {
      for (let i = 0; i < keys.length; i++) {
        const x = a.ranks[i];
        const y = b.ranks[i];
        if (x === y) continue;
        const less = x === undefined || (y !== undefined && x < y);
        return less !== keys[i]!.down ? -1 : 1;
      }
      return 0;
    })
    .map(({ record }) => record);
}

function whole(query: Query, name: string): number | undefined {
  const value = query[name];
  if (value === undefined || value === '') return undefined;
  if (typeof value !== 'string' || !/^\d{1,9}$/.test(value)) throw badRequest(`"${name}" is no whole number`);
  return Number(value);
}

const ANSWER_KEYS = new Set(['$populate', '$select', '$sort', '$limit', '$page', '$count', '$push']);

/**
 * The page of records that the query asks for, and the number of all that match. `sealed`: of which records the reader must
 * know the masked values whole, and their fields for that.
 */
export function search<F extends Fields>(
  { fields }: Table<F>,
  records: Iterable<RecordOf<F>>,
  query: Query,
  visible: (record: RecordOf<F>) => boolean,
  order = '',
  sealed?: false | { fields: Fields; test: (record: RecordOf<F>) => boolean },
): { total: number; page: RecordOf<F>[] } {
  const conditions = Object.fromEntries(Object.entries(query).filter(([name]) => !ANSWER_KEYS.has(name)));
  const matches = filter(fields, conditions);
  const isSealed = sealed ? sealed.test : () => false;
  const matchesWhole = sealed ? filter(sealed.fields, conditions) : matches;
  const found: RecordOf<F>[] = [];
  const mayGoOn = patience();
  for (const record of records) {
    mayGoOn();
    if ((isSealed(record) ? matchesWhole : matches)(record) && visible(record)) found.push(record);
  }
  const limit = whole(query, '$limit');
  // `$push`: the records that reached the reader by push meanwhile, which have moved the pages on.
  const from = (whole(query, '$page') ?? 0) * (limit ?? 0) + (whole(query, '$push') ?? 0);
  const all = sorted(found, fields, query['$sort'] ?? order, mayGoOn);
  return { total: found.length, page: all.slice(from, limit === undefined ? undefined : from + limit) };
}
