import { signal } from '@angular/core';
import { Observable } from 'rxjs';
import { answerOf } from './actions';

/** The clear value of a field that came masked. Where it can't be had, the masked one stays, and nothing is said. */
export function clearValueOf<T>(request: Observable<{ data: T }>): Promise<T | undefined> {
  return answerOf(request).then(
    ({ data }) => data,
    () => undefined,
  );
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

  /** It can be asked for again. */
  forget(field: Field): void {
    this.fields.update((fields) => fields.filter((other) => other !== field));
  }
}
