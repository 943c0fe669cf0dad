import { MonoTypeOperatorFunction, retry, throwError, timer } from 'rxjs';
import type { AppError } from '@app/models/app-error';

const TRIES = 5;

/** The query by which a change is refused when others have changed the record since that time. */
export const ifUnchangedSince = (updatedAt?: string): string => (updatedAt === undefined ? '' : `?updatedAt=${updatedAt}`);

/** Repeats a change of a list that is written as a whole, when somebody else was faster: it reads the list again first. */
export const againWhenOutdated = <T>(): MonoTypeOperatorFunction<T> =>
  retry({ count: TRIES, delay: (error: AppError) => (error.type === 'RECORD_CHANGED' ? timer(0) : throwError(() => error)) });
