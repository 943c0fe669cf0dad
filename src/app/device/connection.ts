import { signal } from '@angular/core';
import { delay, filter, firstValueFrom, fromEvent, MonoTypeOperatorFunction, race, retry, throwError, timer } from 'rxjs';
import { ConnectionError } from '@app/models/app-error';

const online = signal(navigator.onLine);
for (const type of ['online', 'offline']) {
  addEventListener(type, () => online.set(navigator.onLine));
}

/** False where the phone has no connection at all, as in a cellar. */
export const isOnline = online.asReadonly();

/** Somebody looks at the phone again. */
export const woken = fromEvent(document, 'visibilitychange').pipe(filter(() => !document.hidden));

/** Yields when the service is worth another try: after the pause, or as soon as the line is back or somebody looks at the phone. */
export function nextTry(pause: number): Promise<unknown> {
  // All phones lose it at once when it starts anew: they come back one after another.
  return firstValueFrom(race(timer(pause * (1 - Math.random() / 2)), fromEvent(window, 'online'), woken));
}

const PAUSE = 1000;

/** For what people can't do again: where the connection is gone, it's sent as soon as there is one, and hasn't failed until then. */
export function onceOnline<T>(): MonoTypeOperatorFunction<T> {
  return retry({
    delay: (failure: unknown, tries: number) => {
      if (!navigator.onLine) {
        return fromEvent(window, 'online').pipe(delay(PAUSE));
      }
      // On the way from one network to the next, and while the service starts anew, whatever is being sent breaks off.
      return failure instanceof ConnectionError && tries < 4 ? timer(PAUSE * 2 ** (tries - 1)) : throwError(() => failure);
    },
  });
}
