import { signal } from '@angular/core';
import { delay, fromEvent, MonoTypeOperatorFunction, retry, throwError } from 'rxjs';

const online = signal(navigator.onLine);
for (const type of ['online', 'offline']) {
  addEventListener(type, () => online.set(navigator.onLine));
}

/** False where the phone has no connection at all, as in a cellar. */
export const isOnline = online.asReadonly();

/** For what people can't do again: where the connection is gone, it's sent as soon as there is one, and hasn't failed until then. */
export function onceOnline<T>(): MonoTypeOperatorFunction<T> {
  return retry({
    delay: (failure: unknown) => (navigator.onLine ? throwError(() => failure) : fromEvent(window, 'online').pipe(delay(500))),
  });
}
