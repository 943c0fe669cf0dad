/*
 * Gives a subclass the usual calls for one register of a condo: list, read, create, update and
 * delete. The subclass supplies `name` for the address and `build` for turning raw JSON into `T`.
 * Reads go through `build`; what `create` answers stays raw JSON.
 */
import { inject } from '@angular/core';
import { map, Observable } from 'rxjs';
import { condoUrl } from '@app/core/condo';
import { HttpService } from '@app/core/http.service';
import type { PageAnswer } from '@app/core/paged-list';
import { Json } from '@app/models/entity';
import { Query } from '@app/util/query';

/** One of the registers that a condo keeps of its households; `ResidenceService` has what belongs to one residence. */
export abstract class RegisterService<T> {
  protected readonly http = inject(HttpService);
  /** Its part of the address. */
  protected abstract readonly name: string;
  /**
   * Handed over as a bare function, so it must not depend on `this` from the call. Subclass fields
   * are set after this class's own, so nothing here may read it during construction.
   */
  protected abstract readonly build: (record: Json) => T;

  get(condoId: string, query: Query = {}): Observable<PageAnswer<T>> {
    return this.http.getList(condoUrl(condoId, this.name), query, this.build);
  }

  getById(condoId: string, id: string): Observable<T> {
    return this.http.get<Json>(condoUrl(condoId, this.name, id)).pipe(map(this.build));
  }

  create(condoId: string, body: object): Observable<Json> {
    return this.http.post(condoUrl(condoId, this.name), body);
  }

  update(condoId: string, id: string, body: object): Observable<unknown> {
    return this.http.put(condoUrl(condoId, this.name, id), body);
  }

  delete(condoId: string, id: string): Observable<unknown> {
    return this.http.remove(condoUrl(condoId, this.name, id));
  }
}
