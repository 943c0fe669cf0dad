import { signal } from '@angular/core';

/**
 * Keeps the named fields of a record in signals, so that a template that reads them redraws when they change.
 * They stay fields of the record's own: copying it and writing it as JSON work as for any other field.
 *
 * A list counts as changed when another list takes its place, not when an entry is pushed.
 * Call it at the end of the constructor: records are also built while a template is drawn, when no signal may be set.
 */
export function live<T extends object>(record: T, ...fields: (keyof T)[]): void {
  for (const field of fields) liveCleaned(record, field, (value) => value);
}

/** The same for a field that cleans whatever is assigned to it from now on. */
export function liveCleaned<T extends object, K extends keyof T>(record: T, field: K, clean: (value: T[K]) => T[K]): void {
  const value = signal(record[field]);
  Object.defineProperty(record, field, { enumerable: true, get: value, set: (next) => value.set(clean(next)) });
}
