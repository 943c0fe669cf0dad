import { signal } from '@angular/core';
import { delay, filter, firstValueFrom, fromEvent, MonoTypeOperatorFunction, race, retry, throwError, timer } from 'rxjs';
import { ConnectionError, RequestTimeoutError } from '@app/models/app-error';

const online = signal(navigator.onLine);
for (const type of ['online', 'offline']) {
  addEventListener(type, () => online.set(navigator.onLine));
}

/** False where the phone has no connection at all, as in a cellar. */
export const isOnline = online.asReadonly();

/** Emits when somebody looks at the phone again. */
export const woken = fromEvent(document, 'visibilitychange').pipe(filter(() => !document.hidden));

/** Resolves when the service is worth another try: after the pause, when the line is back, or when somebody looks at the phone. */
export function nextTry(pause: number): Promise<unknown> {
  // A random pause: all phones lose the service at once when it starts anew, and would come back at once.
  return firstValueFrom(race(timer(pause * (1 - Math.random() / 2)), fromEvent(window, 'online'), woken));
}

const PAUSE = 1000;

/** For what people can't do again: without a connection it waits for one, and doesn't fail until then. */
export function onceOnline<T>(): MonoTypeOperatorFunction<T> {
  return retry({
    delay: (failure: unknown, tries: number) => {
      if (!navigator.onLine) {
        return fromEvent(window, 'online').pipe(delay(PAUSE));
      }
      // Requests also break off when the phone changes networks, and when the service starts anew.
      const isLost = failure instanceof ConnectionError || failure instanceof RequestTimeoutError;
      return isLost && tries < 4 ? timer(PAUSE * 2 ** (tries - 1)) : throwError(() => failure);
    },
  });
}
