/*
 * Gives the general calls for a condo's records names of their own for one kind of record, and
 * adds two calls for the ratings, which lie one level below a place in the address.
 */
import { inject, Injectable } from '@angular/core';
import { Observable } from 'rxjs';
import { condoUrl } from '@app/core/condo';
import type { Draft } from '@app/core/draft';
import { HttpService } from '@app/core/http.service';
import type { PageAnswer } from '@app/core/paged-list';
import { CondoRating, CondoRatingLocal } from '@app/models/condo-rating';
import { Query } from '@app/util/query';
import { CondoRecords } from './condo-records';

/** The places that the people of a condo rate, and their ratings. */
@Injectable({ providedIn: 'root' })
export class CondoRatingLocalService {
  private readonly http = inject(HttpService);
  /**
   * Without a builder the records stay plain data: the type is only a cast.
   */
  private readonly places = new CondoRecords<CondoRatingLocal>('rating-local');
  /**
   * These fields copy arrow functions, which stay bound to `places` under their new names.
   * `places` has to be declared first, because fields are set from top to bottom.
   */
  readonly get = this.places.list;
  readonly getById = this.places.get;
  readonly create = this.places.create;
  readonly update = this.places.update;
  readonly delete = this.places.remove;

  getRate(condoId: string, placeId: string, query?: Query): Observable<PageAnswer<CondoRating>> {
    return this.http.getList(condoUrl(condoId, 'rating-local', placeId, 'rating'), query);
  }

  rate(condoId: string, placeId: string, rating: Draft): Observable<{ stored: unknown }> {
    return this.http.create(condoUrl(condoId, 'rating-local', placeId, 'rating'), rating);
  }
}
