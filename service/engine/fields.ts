import { isDate } from './days';
import { badRequest, tooLong } from './failure';
import { isMasked, type Mask, maskedAs } from './masks';

/** One field of a record: its type, who sees it and who sets it. */
export interface Field<T = unknown> {
  readonly kind: 'text' | 'number' | 'flag' | 'date' | 'hour' | 'day' | 'ref' | 'list' | 'object' | 'free';
  readonly default?: T;
  /** Never leaves the service; to a query the field doesn't exist. */
  readonly hidden?: boolean;
  /** Only the service sets it: ignored in request bodies. */
  readonly fixed?: boolean;
  /** Only for readers to whom the record is clear: the person themself, a condo's own people. */
  readonly own?: boolean;
  /** Others get the masked value. */
  readonly mask?: Mask;
  /** A masked field that filters may search all the same: the staff by any part of it, others by the whole value. */
  readonly search?: boolean;
  /** Set for a reader who must know the whole value: tells which are among those sent, and keeps count of the wrong ones. */
  readonly whole?: (sent: unknown[]) => (value: unknown) => boolean;
  /** An update changes only the keys it carries. */
  readonly merge?: boolean;
  /** Worked out for each answer instead of stored. */
  readonly compute?: (record: never, base: string) => T;
  /** What an answer makes of the stored value. */
  shown?(value: T, base: string): T;
  /** Answered only when a query populates it. */
  readonly lazy?: boolean;
  /** The fewest characters of a text that a record can't do without. Blanks don't count. */
  readonly min?: number;
  /** The most characters of a text or of a free value, or the most entries of a list. */
  readonly max?: number;
  /** text: the codes it may hold */
  readonly codes?: readonly string[];
  readonly lower?: boolean;
  /** ref: the records it points to */
  readonly to?: string;
  /** list: its elements */
  readonly of?: Field;
  /** object: its members */
  readonly fields?: Fields;
  /** Carries the type for the compiler; never set. */
  readonly type?: T;
}

export type Fields = Record<string, Field>;
type Options<T> = Partial<Omit<Field<T>, 'kind' | 'type'>>;
type Maybe<T> = T | undefined;
export type Values<F extends Fields> = { [K in keyof F]: F[K] extends Field<infer T> ? T : never };

export const text = (options: Options<Maybe<string>> = {}): Field<Maybe<string>> => ({ kind: 'text', ...options });
export const code = <C extends string>(codes: readonly C[], options: Options<Maybe<C>> = {}): Field<Maybe<C>> => ({
  kind: 'text',
  codes,
  ...options,
});
export const number = (options: Options<Maybe<number>> = {}): Field<Maybe<number>> => ({ kind: 'number', ...options });
export const flag = (options: Options<boolean> = {}): Field<boolean> => ({ kind: 'flag', default: false, ...options });
/** A moment, kept as UTC text, so that its order is the order of the text. */
export const date = (options: Options<Maybe<string>> = {}): Field<Maybe<string>> => ({ kind: 'date', ...options });
/** An hour of the condo's clock, written as if it were UTC. Lists find it by the days of people's phones. */
export const hour = (options: Options<Maybe<string>> = {}): Field<Maybe<string>> => ({ kind: 'hour', ...options });
/** A calendar day such as a birth date, kept as it was sent: a bare day must not become a moment. */
export const day = (options: Options<Maybe<string>> = {}): Field<Maybe<string>> => ({ kind: 'day', ...options });
export const ref = (to: string, options: Options<Maybe<string>> = {}): Field<Maybe<string>> => ({ kind: 'ref', to, ...options });
export const list = <T>(of: Field<T>, options: Options<Exclude<T, undefined>[]> = {}): Field<Exclude<T, undefined>[]> =>
  ({ kind: 'list', of: of as Field, default: [], ...options }) as Field<Exclude<T, undefined>[]>;
export const refs = (to: string, options: Options<string[]> = {}): Field<string[]> => list(ref(to), options);
export const texts = (options: Options<string[]> = {}): Field<string[]> => list(text(), options);
export const object = <F extends Fields>(
  fields: F,
  options: Options<Maybe<Partial<Values<F>>>> = {},
): Field<Maybe<Partial<Values<F>>>> => ({ kind: 'object', fields, ...options });
/** Any JSON value, for blocks whose inner form only the app knows. */
export const free = <T = Record<string, unknown>>(options: Options<Maybe<T>> = {}): Field<Maybe<T>> => ({ kind: 'free', ...options });
export const computed = <T>(field: Field<T>, compute: (record: any, base: string) => T | undefined, options: Options<T> = {}): Field<T> =>
  ({ ...field, default: undefined, fixed: true, compute, ...options }) as Field<T>;

/** The most that a field holds unless its `max` says otherwise. Code that reads records relies on their sensible size. */
const MOST = { text: 10_000, free: 20_000, refs: 5000, list: 200 };

const DAY = /^\d{4}-\d{2}-\d{2}$/;

function moment(value: unknown, path: string): string {
  const time = new Date(value as string);
  if (typeof value === 'boolean' || !isDate(time)) throw badRequest(`"${path}" is no date`);
  return time.toISOString();
}

/** Turns one plain value, from a body or from the text of a query, into the field's type. */
export function castPlain(field: Field, value: unknown, path: string): unknown {
  if (typeof value === 'object' && field.kind !== 'ref') throw badRequest(`"${path}" needs a plain value`);
  switch (field.kind) {
    case 'number': {
      const isNone = typeof value === 'boolean' || (typeof value === 'string' && value.trim() === '');
      const result = isNone ? NaN : Number(value);
      // Larger numbers can't be added exactly.
      if (!(Math.abs(result) <= Number.MAX_SAFE_INTEGER)) throw badRequest(`"${path}" is no number`);
      return result;
    }
    case 'flag':
      if (value === true || value === 'true') return true;
      if (value === false || value === 'false') return false;
      throw badRequest(`"${path}" is neither true nor false`);
    case 'date':
    case 'hour':
      return moment(value, path);
    case 'day':
      return typeof value === 'string' && DAY.test(value) && !Number.isNaN(Date.parse(value)) ? value : moment(value, path);
    case 'ref': {
      const id = value !== null && typeof value === 'object' ? (value as { _id?: unknown })._id : value;
      if (typeof id !== 'string') throw badRequest(`"${path}" is no id`);
      return id;
    }
    default: {
      // A text that was cut within a character ends in half of one, which can't be written anywhere.
      const result = String(value).toWellFormed();
      return field.lower ? result.toLowerCase() : result;
    }
  }
}

function checkSize(size: number, most: number, path: string): void {
  if (size > most) throw tooLong(path, most);
}

export const isObject = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** The ids of the records that a value of this field points to. */
export function idsIn({ kind, of, fields = {} }: Field, value: unknown): unknown[] {
  if (kind === 'ref') return [value];
  if (kind === 'list') return Array.isArray(value) ? value.flatMap((one) => idsIn(of!, one)) : [];
  return isObject(value) ? Object.entries(fields).flatMap(([name, field]) => idsIn(field, value[name])) : [];
}

/** Refuses a reference to a record that doesn't exist, or not for the sender. */
export type CheckRef = (to: string, id: string, path: string) => void;

/** Whether `sent` is the masked form of `stored`, as an untouched form sends it back. */
function isMaskOf(field: Field, stored: unknown, sent: unknown): boolean {
  if (field.mask) return isMasked(sent) && maskedAs(field.mask, stored, sent);
  if (field.kind !== 'object' || !isObject(stored) || !isObject(sent)) return false;
  const masked = Object.entries(field.fields!).filter(([name, inner]) => inner.mask && isMasked(sent[name]));
  return masked.length > 0 && stored['type'] === sent['type'] && masked.every(([name, inner]) => isMaskOf(inner, stored[name], sent[name]));
}

/** Turns a value of a request body into what is stored; `undefined` clears the field. */
function castValue(field: Field, value: unknown, stored: unknown, path: string, checkRef: CheckRef): unknown {
  if (value === null || value === undefined) return field.kind === 'list' ? [] : undefined;
  if (field.mask && isMasked(value)) {
    if (!maskedAs(field.mask, stored, value)) throw badRequest(`"${path}" is masked`);
    return stored;
  }
  switch (field.kind) {
    case 'list': {
      if (!Array.isArray(value)) throw badRequest(`"${path}" is no list`);
      const { kind, to } = field.of!;
      checkSize(value.length, field.max ?? (kind === 'ref' && to !== 'files' ? MOST.refs : MOST.list), path);
      const left = Array.isArray(stored) ? [...stored] : [];
      const items = value
        .map((item, index) => {
          // Of two entries that look alike under their masks, the one at the same place is meant.
          const at = isMaskOf(field.of!, left[index], item) ? index : left.findIndex((old) => isMaskOf(field.of!, old, item));
          const old = left[at];
          if (at >= 0) left[at] = undefined;
          const result = castValue(field.of!, item, old, `${path}.${index}`, checkRef);
          // Members that the form left out of a masked entry stay with it.
          return isObject(old) ? { ...old, ...(result as object) } : result;
        })
        .filter((item) => item !== undefined);
      // A list names each record once: every answer fills it in as often as it is named.
      return kind === 'ref' ? [...new Set(items)] : items;
    }
    case 'object':
      if (!isObject(value)) throw badRequest(`"${path}" is no object`);
      return {
        ...(field.merge ? (stored as object) : {}),
        ...castFields(field.fields!, value, isObject(stored) ? stored : {}, checkRef, `${path}.`),
      };
    case 'free': {
      const result = field.merge && isObject(stored) && isObject(value) ? { ...stored, ...value } : value;
      checkSize(JSON.stringify(result).length, field.max ?? MOST.free, path);
      return result;
    }
    case 'text': {
      const result = castPlain(field, value, path) as string;
      checkSize(result.length, field.max ?? MOST.text, path);
      if (field.codes && result && !field.codes.includes(result)) throw badRequest(`"${path}" can't be "${result.slice(0, 40)}"`);
      return field.codes && !result ? undefined : result;
    }
    case 'ref': {
      if (value === '') return undefined;
      const id = castPlain(field, value, path) as string;
      checkRef(field.to!, id, path);
      return id;
    }
    default:
      return value === '' ? undefined : castPlain(field, value, path);
  }
}

/** The fields of a body that a client may set, cast to their types; all others are dropped. */
export function castFields(
  fields: Fields,
  body: Record<string, unknown>,
  stored: Record<string, unknown> = {},
  checkRef: CheckRef = () => undefined,
  path = '',
): Record<string, unknown> {
  const values: Record<string, unknown> = {};
  for (const [name, field] of Object.entries(fields)) {
    if (field.fixed || field.hidden || !Object.hasOwn(body, name)) continue;
    values[name] = castValue(field, body[name], stored[name], path + name, checkRef);
  }
  return values;
}

/** Throws for a record that lacks what it can't do without. */
export function checkNeeded(fields: Fields, record: Record<string, unknown>): void {
  for (const [name, { min }] of Object.entries(fields)) {
    const text = (record[name] as string | undefined) ?? '';
    if (min && (!text.trim() || text.length < min)) throw badRequest(`"${name}" is missing or too short`);
  }
}
