/*
 * Turns each operation on a condo's occurrences into a request below the condo's `occurrences`
 * address, sent through `HttpService`. Reads pass the raw JSON through `build`, so that callers
 * get model objects, while writes hand on the answer as it comes. Closing a record and switching
 * its comments are updates too and go through `updateOcurrence`. The class keeps no records
 * between calls.
 */
import { Injectable, inject } from '@angular/core';
import { Observable, catchError, map } from 'rxjs';
import { AppError, ResponseError } from '@app/models/app-error';
import { Json } from '@app/models/entity';
import { Occurrence, OccurrenceBuilder } from '@app/models/occurrence';
import { Query, toQuery } from '@app/util/query';
import { NAME } from '@app/util/selections';
import { condoUrl } from '@app/core/condo';
import type { Draft } from '@app/core/draft';
import { HttpService } from '@app/core/http.service';
import type { PageAnswer } from '@app/core/paged-list';

/**
 * Notices, occurrences, polls and gate records of a condo.
 * Lists keep an empty place for a record of a kind that the app doesn't know: ask for one type.
 */
@Injectable({ providedIn: 'root' })
export class OccurrenceService {
  private readonly http = inject(HttpService);

  /**
   * Keeps `items` alone. Whoever also needs the count that comes with a page calls
   * `getOccurrences`.
   */
  getCondoOccurrences<T extends Occurrence = Occurrence>(condoId: string, query: Query = {}): Observable<T[]> {
    return this.getOccurrences<T>(condoId, query).pipe(map(({ items }) => items));
  }

  getOccurrences<T extends Occurrence = Occurrence>(condoId: string, query: Query): Observable<PageAnswer<T>> {
    return this.http.getList(condoUrl(condoId, 'occurrences'), query, build<T>);
  }

  getOccurrenceById<T extends Occurrence = Occurrence>(condoId: string, occurrenceId: string, query: Query = {}): Observable<T | null> {
    return this.http.get<Json>(condoUrl(condoId, 'occurrences', occurrenceId), { params: toQuery(query) }).pipe(map(build<T>));
  }

  createOccurrence(condoId: string, draft: Draft): Observable<Json> {
    return this.http.create(condoUrl(condoId, 'occurrences'), draft);
  }

  /**
   * Takes a bare object with a few fields as well as a draft: closing sends a status with its
   * details, the comment switches send `params` alone.
   */
  updateOcurrence(condoId: string, occurrenceId: string, draft: Draft | object): Observable<unknown> {
    return this.http.update(condoUrl(condoId, 'occurrences', occurrenceId), draft);
  }

  /**
   * Ends a record. The service refuses to do it twice: then it yields the record as it was closed before, by somebody
   * else or by this very call, whose first answer got lost.
   */
  closeOccurrence<T extends Occurrence>(condoId: string, occurrenceId: string, details: object): Observable<T | undefined> {
    // `details` is spread last, so a `status` in it would replace 'CLOSED'. A close that succeeds
    // at once yields undefined, not the record.
    return this.updateOcurrence(condoId, occurrenceId, { status: 'CLOSED', ...details }).pipe(
      map(() => undefined),
      catchError((error: AppError) => {
        // Only a `ResponseError` can be the refusal of a second close. Other errors go on to the
        // caller without a further request.
        if (!(error instanceof ResponseError)) {
          throw error;
        }
        // Reads the record again, with the name of whoever updated it last, so that the caller can
        // say who closed it. If this read fails, its error reaches the caller in place of the
        // first one.
        return this.getOccurrenceById<T>(condoId, occurrenceId, { $populate: [{ path: 'updatedBy', select: NAME }] }).pipe(
          map((stored) => {
            // A record that is missing or still open means that the refusal had another reason, so
            // the first error goes on.
            if (!stored?.isClosed()) {
              throw error;
            }
            return stored;
          }),
        );
      }),
    );
  }

  deleteOccurrence(condoId: string, occurrenceId: string): Observable<unknown> {
    return this.http.remove(condoUrl(condoId, 'occurrences', occurrenceId));
  }

  likeOcurrence(condoId: string, occurrenceId: string): Observable<unknown> {
    return this.http.put(condoUrl(condoId, 'occurrences', occurrenceId, 'like'), {});
  }

  /**
   * Takes back what `likeOcurrence` puts: both use the same `like` address and differ in the HTTP
   * method alone.
   */
  dislikeOcurrence(condoId: string, occurrenceId: string): Observable<unknown> {
    return this.http.delete(condoUrl(condoId, 'occurrences', occurrenceId, 'like'));
  }

  vote(condoId: string, occurrenceId: string, choiceId: string): Observable<unknown> {
    return this.http.put(condoUrl(condoId, 'occurrences', occurrenceId, 'votes', choiceId, 'vote'), {});
  }

  voteFavorOcurrence(condoId: string, occurrenceId: string): Observable<unknown> {
    return this.http.put(condoUrl(condoId, 'occurrences', occurrenceId, 'vote'), {});
  }

  voteAgainstOcurrence(condoId: string, occurrenceId: string): Observable<unknown> {
    return this.http.delete(condoUrl(condoId, 'occurrences', occurrenceId, 'vote'));
  }

  /** Comments appear at once. */
  enableCommentsOnOccurrence(condoId: string, occurrenceId: string): Observable<unknown> {
    return this.updateOcurrence(condoId, occurrenceId, { params: { commentsModeration: 'NONE' } });
  }

  /** Comments wait for the administration. */
  disableCommentsOnOccurrence(condoId: string, occurrenceId: string): Observable<unknown> {
    return this.updateOcurrence(condoId, occurrenceId, { params: { commentsModeration: 'REQUIRED' } });
  }

  createAccessFromOccurrence(condoId: string, occurrenceId: string, body: object): Observable<unknown> {
    return this.http.post(condoUrl(condoId, 'occurrences', occurrenceId, 'accesses'), body);
  }
}

/**
 * The cast checks nothing at run time. `T` is what the caller expects, so the query or the id has
 * to fit it.
 */
const build = <T extends Occurrence>(occurrence: Json) => OccurrenceBuilder.build(occurrence) as T;
