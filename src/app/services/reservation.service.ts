import { Injectable, inject } from '@angular/core';
import { Observable } from 'rxjs';
import { condoUrl } from '@app/core/condo';
import { HttpService } from '@app/core/http.service';
import type { PageAnswer } from '@app/core/paged-list';
import { ReservationLocal } from '@app/models/reservation-local';
import { Query } from '@app/util/query';

/** The bookable areas of a condo. */
@Injectable({ providedIn: 'root' })
export class ReservationService {
  private readonly http = inject(HttpService);

  getReservationLocals(condoId: string, query: Query = {}): Observable<PageAnswer<ReservationLocal>> {
    return this.http.getList(condoUrl(condoId, 'reservation-locals'), query, (local) => new ReservationLocal(local));
  }

  createReservationLocal(condoId: string, body: object): Observable<unknown> {
    return this.http.post(condoUrl(condoId, 'reservation-locals'), body);
  }

  updateReservationLocal(condoId: string, localId: string, body: object): Observable<unknown> {
    return this.http.put(condoUrl(condoId, 'reservation-locals', localId), body);
  }

  deleteReservationLocal(condoId: string, localId: string): Observable<unknown> {
    return this.http.delete(condoUrl(condoId, 'reservation-locals', localId));
  }

  enableReservationlocal(condoId: string, localId: string): Observable<unknown> {
    return this.http.put(condoUrl(condoId, 'reservation-locals', localId, 'enable'), {});
  }

  disableReservationlocal(condoId: string, localId: string): Observable<unknown> {
    return this.http.put(condoUrl(condoId, 'reservation-locals', localId, 'disable'), {});
  }
}
