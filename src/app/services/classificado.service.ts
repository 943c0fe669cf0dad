import { inject, Injectable } from '@angular/core';
import { Observable } from 'rxjs';
import { API_V1_URL } from '../../settings';
import { HttpService } from '@app/core/http.service';
import type { Once } from '@app/core/once';
import type { PageAnswer } from '@app/core/paged-list';
import { Advertise, AdvertiseValues, buildAdvertise, buildAdvertiseBack } from '@app/models/advertise';
import { Json } from '@app/models/entity';
import { Query } from '@app/util/query';
import { CondoRecords } from './condo-records';

/** What the residents of a condo offer, and the public ads of all condos. */
@Injectable({ providedIn: 'root' })
export class ClassificadoService {
  private readonly http = inject(HttpService);
  private readonly ads = new CondoRecords<Advertise>('advertises', buildAdvertise);
  readonly getCondoAdvertises = this.ads.list;
  readonly getCondoAdvertiseById = this.ads.get;
  readonly delete = this.ads.remove;

  getAllAdvertises(query: Query = {}): Observable<PageAnswer<Advertise>> {
    return this.http.getList(`${API_V1_URL}advertises/`, query, buildAdvertise);
  }

  create(condoId: string, ad: AdvertiseValues, once?: Once): Observable<Json> {
    return this.ads.create(condoId, buildAdvertiseBack(ad), once);
  }

  update(condoId: string, adId: string, ad: AdvertiseValues): Observable<unknown> {
    return this.ads.update(condoId, adId, buildAdvertiseBack(ad));
  }
}
