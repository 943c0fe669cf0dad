import { DestroyRef, inject, Injectable } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter, map, Observable, Subject } from 'rxjs';
import { Notification } from '@app/models/notification';

/** Records whose open lists follow what others create, change or remove. */
export const CHANGES = [
  'ACCESS-CODES-CHANGED',
  'ACCESSES-CHANGED',
  'ADS-CHANGED',
  'CONTACTS-CHANGED',
  'DEPENDENTS-CHANGED',
  'DEVICE-REQUESTS-CHANGED',
  'DOCUMENTS-CHANGED',
  'FAQS-CHANGED',
  'FINANCES-CHANGED',
  'GATE-NOTEBOOK-CHANGED',
  'GATE-RECORD-CHANGED',
  'KEYS-CHANGED',
  'LOST-AND-FOUNDS-CHANGED',
  'MAINTENANCE-CHANGED',
  'MAINTENANCE-TICKETS-CHANGED',
  'PEOPLE-CHANGED',
  'PETS-CHANGED',
  'POST-CHANGED',
  'RATINGS-CHANGED',
  'RESERVATION-LOCALS-CHANGED',
  'RESERVATIONS-CHANGED',
  'UNIT-CHANGED',
  'VEHICLES-CHANGED',
  'VIRTUAL-KEYS-CHANGED',
] as const;
export type Change = (typeof CHANGES)[number];
/** With the record's id where it is told. Without one any may be another, as after a time without pushes. */
type Changes = Record<Change, string | undefined>;

/** What the app announces to whichever page is listening, by topic. */
interface Topics extends Changes {
  'USER-APPROVED': Notification;
  /** The id of a chat room in which nothing waits any more: somebody else at the gate, or another device, has read it. */
  'CHAT-READ': string;
}

@Injectable({ providedIn: 'root' })
export class Events {
  private readonly events = new Subject<{ topic: keyof Topics; data: Topics[keyof Topics] }>();

  publish<T extends keyof Topics>(topic: T, data: Topics[T]): void {
    this.events.next({ topic, data });
  }

  on<T extends keyof Topics>(topic: T): Observable<Topics[T]> {
    return this.events.pipe(
      filter((event) => event.topic === topic),
      map((event) => event.data as Topics[T]),
    );
  }
}

/** Calls back for each event of the topic, for as long as the page exists. To be called among its fields. */
export function onEvent<T extends keyof Topics>(topic: T, react: (data: Topics[T]) => void): void {
  inject(Events).on(topic).pipe(takeUntilDestroyed()).subscribe(react);
}

/** Calls back after changes to records, once for those that come together. `ids` names the records; without it, any may be another. */
export function onChange(changes: readonly Change[], react: (ids?: ReadonlySet<string>) => void): void {
  const page = inject(DestroyRef);
  let told: (string | undefined)[] = [];
  const tell = () => {
    const ids = new Set(told);
    told = [];
    if (!page.destroyed) react(ids.has(undefined) ? undefined : (ids as ReadonlySet<string>));
  };
  for (const change of changes) {
    // A new record may be told of by its notification and as a change, and one action may change many.
    onEvent(change, (id) => told.push(id) === 1 && setTimeout(tell, 100));
  }
}

/** Keeps a list as others make it, for as long as its page exists. To be called among the page's fields. */
export function follow(list: { catchUp(ids?: ReadonlySet<string>): unknown }, ...changes: Change[]): void {
  onChange(changes, (ids) => void list.catchUp(ids));
}
