import { signal } from '@angular/core';
import { Observable } from 'rxjs';
import { answerOf } from './actions';

/** The clear value of a masked field. If it can't be read, the masked one stays, without a message. */
export function clearValueOf<T>(request: Observable<{ data: T }>): Promise<T | undefined> {
  return answerOf(request).then(
    ({ data }) => data,
    () => undefined,
  );
}

/** The clear values that a card shows in place of masked ones, also when the record is read again, until somebody changes it. */
export class ClearValues<T extends { updatedAt: string }> {
  private values: Partial<T> = {};

  add(record: T, values: Partial<T>): void {
    this.values = { ...this.of(record), ...values, updatedAt: record.updatedAt };
    this.into(record);
  }

  into(latest: T): T {
    return Object.assign(latest, this.of(latest));
  }

  keepOnly(field: keyof T): void {
    this.values = Object.fromEntries(Object.entries(this.values).filter(([name]) => name === field || name === 'updatedAt')) as Partial<T>;
  }

  private of({ updatedAt }: T): Partial<T> {
    return this.values.updatedAt === updatedAt ? this.values : {};
  }
}

/** The masked fields whose clear values a form has asked for: each needs its button once, see `app-masked`. */
export class RevealedFields<Field extends string> {
  private readonly fields = signal<readonly Field[]>([]);

  has(field: Field): boolean {
    return this.fields().includes(field);
  }

  reveal<T>(field: Field, request: Observable<{ data: T }>): Promise<T | undefined> {
    this.fields.update((fields) => [...fields, field]);
    return clearValueOf(request);
  }

  /** Lets the clear value be asked for again. */
  forget(field: Field): void {
    this.fields.update((fields) => fields.filter((other) => other !== field));
  }
}
