import { WritableSignal, signal } from '@angular/core';

type Cleaners<T> = { [K in keyof T]?: (value: T[K]) => T[K] };

/**
 * Makes each field of a record act as a signal: a template that reads it redraws when another value is assigned. A list
 * counts as changed when another list takes its place, not when an entry is pushed. A cleaner goes over each value that
 * is assigned to its field from now on.
 *
 * For the end of a constructor: `return live(this);`. Until then the record is a plain one, so that it can be built
 * while a template is drawn, when no signal may change.
 */
export function live<T extends object>(record: T, cleaners: Cleaners<T> = {}): T {
  return new Proxy(record, new LiveFields(cleaners));
}

class LiveFields<T extends object> implements ProxyHandler<T> {
  /** One signal for each field that was ever read: most records of a list are never looked at closely. */
  private readonly signals = new Map<PropertyKey, WritableSignal<unknown>>();

  constructor(private readonly cleaners: Cleaners<T>) {}

  get(record: T, field: PropertyKey, self: T): unknown {
    if (isInherited(record, field)) return Reflect.get(record, field, self);
    let value = this.signals.get(field);
    if (!value) this.signals.set(field, (value = signal(record[field as keyof T])));
    return value();
  }

  set(record: T, field: PropertyKey, value: unknown, self: T): boolean {
    if (isInherited(record, field)) return Reflect.set(record, field, value, self);
    const key = field as keyof T;
    record[key] = this.cleaners[key]?.(value as T[keyof T]) ?? (value as T[keyof T]);
    this.signals.get(field)?.set(record[key]);
    return true;
  }
}

/** Methods and accessors belong to the class and lead to fields themselves. */
function isInherited(record: object, field: PropertyKey): boolean {
  return field in record && !Object.hasOwn(record, field);
}
