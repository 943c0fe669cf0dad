import { MonoTypeOperatorFunction, retry, throwError, timer } from 'rxjs';
import type { AppError } from '@app/models/app-error';

const TRIES = 5;

/** For the address of a change: it's refused when others have changed the record since. Without a time it never is. */
export const ifUnchangedSince = (updatedAt?: string): string => (updatedAt === undefined ? '' : `?updatedAt=${updatedAt}`);

/** For lists that are written as a whole: reads the list and makes the change once more when somebody else was faster. */
export const againWhenOutdated = <T>(): MonoTypeOperatorFunction<T> =>
  retry({ count: TRIES, delay: (error: AppError) => (error.type === 'RECORD_CHANGED' ? timer(0) : throwError(() => error)) });
