import { catchError, map, Observable, of } from 'rxjs';
import { withTimeout } from './actions';

/**
 * A change whose answer may get lost. Before it counts as failed, `find` reads what the service has made of it; it
 * yields nothing where the change hasn't arrived. The caller leaves the time-out to this (`timeout: 0`).
 *
 * @param milliseconds of the change; 0 waits for ever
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
