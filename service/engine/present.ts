import type { Field, Fields } from './fields';
import { maskValue } from './masks';
import { asList, type Query } from './query';
import { has, MEMBERS } from './rights';
import { type Collection, collectionNamed, type Reader, type Row } from './store';

/** What an answer shows of a record: the chosen fields (without `select` all), and the references to fill in. */
export interface View {
  select?: Record<string, View | undefined>;
  populate?: Record<string, View>;
}
type Raw = Record<string, unknown>;

/** Reads `$select`: names with spaces or commas between them, dotted ones for members of an object. */
function selection(names: unknown): View['select'] {
  if (typeof names !== 'string') return undefined;
  const chosen: Record<string, View> = Object.create(null);
  for (const path of names.split(/[\s,]+/)) {
    if (!path || path.startsWith('-')) continue;
    const [first, ...rest] = path.split('.') as [string, ...string[]];
    const inner = chosen[first];
    if (rest.length === 0) chosen[first] = {};
    else if (!inner || inner.select) chosen[first] = { select: { ...inner?.select, ...selection(rest.join('.')) } };
  }
  return Object.keys(chosen).length > 0 ? chosen : undefined;
}

/** Reads `$populate`: names or `{ path, select, populate }`; a path may hold several names, and dots that lead into what is filled in. */
function population(sent: unknown): View['populate'] {
  const result: Record<string, View> = Object.create(null);
  for (const entry of asList(sent)) {
    const { path, select, populate } = (typeof entry === 'object' && entry !== null ? entry : { path: entry }) as Raw;
    if (typeof path !== 'string') continue;
    const view: View = { select: selection(select), populate: population(populate) };
    for (const one of path.split(/\s+/).filter(Boolean)) {
      const names = one.split('.');
      let target = result;
      for (const name of names.slice(0, -1))
        target = (target[name] ??= { populate: Object.create(null) }).populate ??= Object.create(null) as Record<string, View>;
      const last = names.at(-1)!;
      const before = target[last];
      target[last] = before
        ? {
            select: before.select && view.select && { ...before.select, ...view.select },
            populate: { ...before.populate, ...view.populate },
          }
        : view;
    }
  }
  return result;
}

export const viewOf = (query: Query): View => ({ select: selection(query['$select']), populate: population(query['$populate']) });

/** Whether the reader may see the record at all. */
export function isReadable(collection: Collection<any>, record: Row, reader: Reader): boolean {
  const { readable } = collection.options;
  if (readable) return readable(reader, record as never);
  const { condo } = record as { condo?: string };
  return !condo || has(reader.user, condo, ...MEMBERS);
}

/** A reader of one record. `clear`: its own and masked values are theirs to see. */
interface Audience extends Reader {
  readonly clear: boolean;
}

/** A record as the reader gets it: no hidden fields, masked values, references filled in as the view says. */
export function present(collection: Collection<any>, record: Row, reader: Reader, view: View = {}): Raw {
  const clear = collection.options.clear?.(reader, record as never) ?? false;
  return {
    _id: record._id,
    ...members(collection.fields, record as unknown as Raw, { user: reader.user, base: reader.base, clear }, view),
  };
}

function members(fields: Fields, values: Raw, reader: Audience, { select, populate }: View): Raw {
  const result: Raw = {};
  for (const name in fields) {
    const field = fields[name]!;
    const filled = populate?.[name];
    if (field.hidden || (field.own && !reader.clear) || (field.lazy && !filled) || (select && !select[name])) continue;
    const value = field.compute ? field.compute(values as never, reader.base) : values[name];
    if (value === undefined || value === null) continue;
    result[name] = show(field, value, reader, filled, select?.[name]?.select);
  }
  return result;
}

/** `filled`: what to show of the records behind references, if they are to be filled in; `select`: the members of an object to show. */
function show(field: Field, value: unknown, reader: Audience, filled?: View, select?: View['select']): unknown {
  switch (field.kind) {
    case 'ref':
      return filled ? filledIn(field, value as string, reader, filled) : value;
    case 'list': {
      const items = (value as unknown[]).map((item) => show(field.of!, item, reader, filled, select));
      return filled && field.of!.kind === 'ref' ? items.filter((item) => item !== null) : items;
    }
    case 'object':
      return members(field.fields!, value as Raw, reader, { select, populate: filled?.populate });
    default:
      if (field.shown) return field.shown(value, reader.base);
      return field.mask && !reader.clear ? maskValue(field.mask, value) : value;
  }
}

/** The record that a reference names, or nothing when it's gone or not for this reader. */
function filledIn(field: Field, id: string, reader: Reader, view: View): Raw | null {
  const collection = collectionNamed(field.to!);
  const record = collection?.get(id);
  return record && isReadable(collection!, record, reader) ? present(collection!, record, reader, view) : null;
}

/** One masked field in clear, for those who may reveal it. */
export function reveal(collection: Collection<any>, record: Row, name: string, reader: Reader, view: View): Raw {
  const field = collection.fields[name]!;
  const value = (record as unknown as Raw)[name] ?? (field.kind === 'list' ? [] : '');
  return { [name]: show(field, value, { user: reader.user, base: reader.base, clear: true }, view.populate?.[name]) };
}
