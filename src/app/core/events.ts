import { inject, Injectable } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter, map, Observable, Subject } from 'rxjs';
import { Notification } from '@app/models/notification';

/** What the app announces to whichever page is listening, by topic. */
interface Topics {
  'USER-APPROVED': Notification;
  /** The id of a gate record that was made, changed or removed. Without one: after a time without pushes, any may have been. */
  'GATE-RECORD-CHANGED': string | undefined;
  'MAINTENANCE-CHANGED': void;
  'MAINTENANCE-TICKETS-CHANGED': void;
  'VIRTUAL-KEYS-CHANGED': void;
  /** The id of a chat room in which nothing waits any more: somebody else at the gate, or another device, has read it. */
  'CHAT-READ': string;
  /** The id of the occurrence that somebody else has just written about. */
  'COMMENT-NEW': string;
}

/** What stands open on several phones: somebody has changed something about it, or may have during a time without pushes. */
export const CHANGES = ['MAINTENANCE-CHANGED', 'MAINTENANCE-TICKETS-CHANGED', 'VIRTUAL-KEYS-CHANGED'] as const;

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

/** Calls back for each event of the topic while the page stands whose fields this is called among. */
export function onEvent<T extends keyof Topics>(topic: T, react: (data: Topics[T]) => void): void {
  inject(Events).on(topic).pipe(takeUntilDestroyed()).subscribe(react);
}
