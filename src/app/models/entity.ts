/** A record as the service sends it. */
// eslint-disable-next-line @typescript-eslint/no-explicit-any
export type Json = Record<string, any>;

/** What may stand where a record is expected: the record, its id alone, or nothing. */
export type Source = Json | string | null | undefined;

/** A record that the service keeps under an id. Its body for the service is what `createBackObject` yields. */
export abstract class Entity {
  _id: string;

  constructor(source?: Source) {
    this._id = idOf(source);
  }

  get id(): string {
    return this._id;
  }

  set id(id: string) {
    this._id = id;
  }
}

/** The id of a reference, whether it arrived as a record or as a bare id. */
export function idOf(reference: Source): string {
  return (typeof reference === 'string' ? reference : reference?._id) || '';
}

/** The record behind a reference, or null when no more than its id came along. */
export function recordOf(source: Source): Json | null {
  return typeof source === 'object' ? source : null;
}

/** Builds the record that a field holds or names, if it has any. */
export function reference<T>(record: new (source: Source) => T, source: Source): T | null {
  return source ? new record(source) : null;
}

/** Builds a record from each entry of a list; a missing list counts as empty. */
export function listOf<T>(record: new (source: Source) => T, entries: unknown): T[] {
  return Array.isArray(entries) ? entries.filter(Boolean).map((entry: Source) => new record(entry)) : [];
}

/** Takes over the plain fields that were sent; the others keep the value that they were declared with. */
export function take<T extends object>(record: T, data: Json, ...fields: (keyof T & string)[]): void {
  for (const field of fields) if (data[field]) record[field] = data[field];
}
