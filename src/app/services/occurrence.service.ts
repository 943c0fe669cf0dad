import { Injectable, inject } from '@angular/core';
import { Observable, map } from 'rxjs';
import { Json } from '@app/models/entity';
import { Occurrence, OccurrenceBuilder } from '@app/models/occurrence';
import { Query } from '@app/util/query';
import { ConstantService } from '@app/core/constant.service';
import { HttpService } from '@app/core/http.service';

/**
 * Notices, occurrences, polls and gate records of a condo. A query text is ready to be sent and begins with "?".
 * Lists keep an empty place for a record of a kind that the app doesn't know: ask for one type.
 */
@Injectable({ providedIn: 'root' })
export class OccurrenceService {
  private readonly http = inject(HttpService);
  private readonly condos = `${inject(ConstantService).getEndpoint()}condos/`;

  getCondoOccurrences<T extends Occurrence = Occurrence>(condoId: string, query = ''): Observable<T[]> {
    return this.http.get<Json[]>(this.occurrences(condoId) + query).pipe(map((answer) => build<T>(answer)));
  }

  getOccurrences<T extends Occurrence = Occurrence>(condoId: string, query: Query): Observable<{ count: string | null; occurrences: T[] }> {
    return this.http
      .getList(this.occurrences(condoId), query)
      .pipe(map(({ count, records }) => ({ count, occurrences: build<T>(records) })));
  }

  getOccurrenceById<T extends Occurrence = Occurrence>(condoId: string, occurrenceId: string, query = ''): Observable<T | null> {
    return this.http
      .get<Json>(this.occurrence(condoId, occurrenceId) + query)
      .pipe(map((occurrence) => OccurrenceBuilder.build(occurrence) as T | null));
  }

  createOccurrence(condoId: string, occurrence: Occurrence | object): Observable<Json> {
    return this.http.post(this.occurrences(condoId), bodyOf(occurrence));
  }

  updateOcurrence(condoId: string, occurrenceId: string, occurrence: Occurrence | object): Observable<unknown> {
    return this.http.put(this.occurrence(condoId, occurrenceId), bodyOf(occurrence));
  }

  deleteOccurrence(condoId: string, occurrenceId: string): Observable<unknown> {
    return this.http.delete(this.occurrence(condoId, occurrenceId));
  }

  likeOcurrence(condoId: string, occurrenceId: string): Observable<unknown> {
    return this.http.put(`${this.occurrence(condoId, occurrenceId)}/like`, {});
  }

  dislikeOcurrence(condoId: string, occurrenceId: string): Observable<unknown> {
    return this.http.delete(`${this.occurrence(condoId, occurrenceId)}/like`);
  }

  vote(condoId: string, occurrenceId: string, choiceId: string): Observable<unknown> {
    return this.http.put(`${this.occurrence(condoId, occurrenceId)}/votes/${choiceId}/vote`, {});
  }

  voteFavorOcurrence(condoId: string, occurrenceId: string): Observable<unknown> {
    return this.http.put(`${this.occurrence(condoId, occurrenceId)}/vote`, {});
  }

  voteAgainstOcurrence(condoId: string, occurrenceId: string): Observable<unknown> {
    return this.http.delete(`${this.occurrence(condoId, occurrenceId)}/vote`);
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
    return this.http.post(`${this.occurrence(condoId, occurrenceId)}/accesses`, body);
  }

  private occurrences(condoId: string): string {
    return `${this.condos}${condoId}/occurrences`;
  }

  private occurrence(condoId: string, occurrenceId: string): string {
    return `${this.occurrences(condoId)}/${occurrenceId}`;
  }
}

function build<T extends Occurrence>(answer: Json[]): T[] {
  return answer.map((occurrence) => OccurrenceBuilder.build(occurrence) as T);
}

function bodyOf(occurrence: Occurrence | object): object {
  return occurrence instanceof Occurrence ? occurrence.createBackObject() : occurrence;
}
