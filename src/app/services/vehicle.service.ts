/*
 * Reads, adds, changes and removes the vehicles under one condo's `vehicles` address. Each method
 * builds its path with `condoUrl`, passes the call to `HttpService` and returns the Observable for
 * the caller to subscribe to. Nothing is kept here, so a list read before a change doesn't follow
 * it.
 */
import { Injectable, inject } from '@angular/core';
import { Observable, map } from 'rxjs';
import { condoUrl } from '@app/core/condo';
import type { Draft } from '@app/core/draft';
import { HttpService } from '@app/core/http.service';
import { CondoVehicle } from '@app/models/contact';
import { Json } from '@app/models/entity';
import { Query } from '@app/util/query';

/** All vehicles that the condo knows, those of visitors included; `ResidenceService` has those of one residence. */
@Injectable({ providedIn: 'root' })
export class VehicleService {
  private readonly http = inject(HttpService);

  /**
   * Each record becomes a `CondoVehicle`. Of the answer only `items` gets through; whatever else
   * `getList` yields ends here.
   */
  getVehiclesFromCondo(condoId: string, query: Query = {}): Observable<CondoVehicle[]> {
    return this.http
      .getList(`${condoUrl(condoId, 'vehicles')}/`, query, (vehicle) => new CondoVehicle(vehicle))
      .pipe(map(({ items }) => items));
  }

  createVehicle(condoId: string, draft: Draft): Observable<Json> {
    return this.http.create(condoUrl(condoId, 'vehicles'), draft);
  }

  updateVehicle(condoId: string, vehicleId: string, draft: Draft): Observable<unknown> {
    return this.http.update(condoUrl(condoId, 'vehicles', vehicleId), draft);
  }

  deleteVehicleFromCondo(condoId: string, vehicleId: string): Observable<unknown> {
    return this.http.remove(condoUrl(condoId, 'vehicles', vehicleId));
  }
}
