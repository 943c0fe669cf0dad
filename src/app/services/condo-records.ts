import { inject } from '@angular/core';
import { map, Observable } from 'rxjs';
import { condoUrl } from '@app/core/condo';
import type { Draft } from '@app/core/draft';
import { HttpService } from '@app/core/http.service';
import { ifUnchangedSince } from '@app/core/outdated';
import type { PageAnswer } from '@app/core/paged-list';
import { Json } from '@app/models/entity';
import { Query, toQuery } from '@app/util/query';

/** What the service answers for every kind of record that a condo keeps. The client of a kind gives the calls its own names. */
export class CondoRecords<T> {
  private readonly http = inject(HttpService);

  /** @param name its part of the address */
  constructor(
    private readonly name: string,
    private readonly build = (record: Json) => record as T,
  ) {}

  readonly list = (condoId: string, query: Query = {}): Observable<PageAnswer<T>> =>
    this.http.getList(condoUrl(condoId, this.name), query, this.build);

  /** For a list that comes whole. */
  readonly all = (condoId: string, query: Query = {}): Observable<T[]> => this.list(condoId, query).pipe(map(({ items }) => items));

  readonly get = (condoId: string, id: string, query: Query = {}): Observable<T> =>
    this.http.get<Json>(condoUrl(condoId, this.name, id), { params: toQuery(query) }).pipe(map(this.build));

  readonly create = (condoId: string, draft: Draft): Observable<Json> => this.http.create(condoUrl(condoId, this.name), draft);

  readonly update = (condoId: string, id: string, draft: Draft): Observable<unknown> =>
    this.http.update(condoUrl(condoId, this.name, id), draft);

  /**
   * Sets these values, whatever they were.
   * @param readAt the `updatedAt` of the record from which a whole list was made: refused when it has changed since
   */
  readonly set = (condoId: string, id: string, values: object, readAt?: string): Observable<unknown> =>
    this.http.put(condoUrl(condoId, this.name, id) + ifUnchangedSince(readAt), values);

  readonly remove = (condoId: string, id: string): Observable<unknown> => this.http.remove(condoUrl(condoId, this.name, id));

  /** The clear value of a personal field that is masked elsewhere. */
  readonly reveal = <V>(condoId: string, id: string, field: string, query: Query = { $select: field }): Observable<{ data: V }> =>
    this.http.reveal(condoUrl(condoId, this.name, id), field, query);
}
