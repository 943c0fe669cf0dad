import { catchError, map, Observable, of } from 'rxjs';
import { withTimeout } from './actions';

/**
 * Protects a change whose answer may get lost. Before it counts as failed, `find` reads what the service has made of
 * it, or nothing if the change hasn't arrived. The caller sets no time-out of its own (`timeout: 0`).
 *
 * @param milliseconds the time-out of the change
 */
export function orFound<T>(change: Observable<T>, find: () => Observable<T | undefined>, milliseconds?: number): Observable<T> {
  return withTimeout(change, milliseconds).pipe(
    catchError((failure) =>
      withTimeout(find()).pipe(
        catchError(() => of(undefined)),
        map((found) => {
          if (found === undefined) {
            throw failure;
          }
          return found;
        }),
      ),
    ),
  );
}
