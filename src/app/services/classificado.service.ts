/*
 * Lists, reads, creates, changes and deletes ads, mostly by passing on the methods of one
 * `CondoRecords`. Form values become the body of a request through `buildAdvertiseBack`, and
 * answers become ads through `buildAdvertise`. Changing an ad takes a read before the write, and
 * both are repeated when the ad has changed in between.
 */
import { inject, Injectable } from '@angular/core';
import { Observable, switchMap } from 'rxjs';
import { API_V1_URL } from '../../settings';
import type { Draft } from '@app/core/draft';
import { HttpService } from '@app/core/http.service';
import { againWhenOutdated } from '@app/core/outdated';
import type { PageAnswer } from '@app/core/paged-list';
import { Advertise, AdvertiseValues, buildAdvertise, buildAdvertiseBack, valuesOf } from '@app/models/advertise';
import { Json } from '@app/models/entity';
import { Query } from '@app/util/query';
import { CondoRecords } from './condo-records';

/** What the residents of a condo offer, and the public ads of all condos. */
@Injectable({ providedIn: 'root' })
export class ClassificadoService {
  private readonly http = inject(HttpService);
  /**
   * Has to stand before the three fields below, which take their methods from it as the instance
   * is built.
   */
  private readonly ads = new CondoRecords<Advertise>('advertises', buildAdvertise);
  readonly getCondoAdvertises = this.ads.list;
  readonly getCondoAdvertiseById = this.ads.get;
  readonly delete = this.ads.remove;

  getAllAdvertises(query: Query = {}): Observable<PageAnswer<Advertise>> {
    return this.http.getList(`${API_V1_URL}advertises/`, query, buildAdvertise);
  }

  create(condoId: string, draft: Draft<AdvertiseValues>): Observable<Json> {
    return this.ads.create(condoId, draft.as(buildAdvertiseBack));
  }

  /** The service takes an ad whole: what wasn't changed here goes as it is by now. */
  update(condoId: string, adId: string, draft: Draft<AdvertiseValues>): Observable<unknown> {
    // The read belongs to what is repeated: a new try needs the newer values and their
    // `updatedAt`, or it would meet the same conflict.
    return this.getCondoAdvertiseById(condoId, adId).pipe(
      switchMap((latest) => {
        const whole = draft.over(valuesOf(latest));
        return draft.send().noting(this.ads.set(condoId, adId, buildAdvertiseBack(whole), latest.updatedAt ?? ''));
      }),
      againWhenOutdated(),
    );
  }
}
