import { Injectable, inject } from '@angular/core';
import { Observable, map } from 'rxjs';
import { condoUrl } from '@app/core/condo';
import { HttpService } from '@app/core/http.service';
import type { Once } from '@app/core/once';
import { CondoVehicle } from '@app/models/contact';
import { Json } from '@app/models/entity';

/** All vehicles that the condo knows, those of visitors included; `ResidenceService` has those of one residence. */
@Injectable({ providedIn: 'root' })
export class VehicleService {
  private readonly http = inject(HttpService);

  /** @param query ready query text that begins with "?" */
  getVehiclesFromCondo(condoId: string, query = ''): Observable<CondoVehicle[]> {
    return this.http
      .get<Json[]>(`${condoUrl(condoId, 'vehicles')}/${query}`)
      .pipe(map((vehicles) => vehicles.map((vehicle) => new CondoVehicle(vehicle))));
  }

  createVehicle(condoId: string, body: object, once?: Once): Observable<Json> {
    return this.http.create(condoUrl(condoId, 'vehicles'), body, once);
  }

  updateVehicle(condoId: string, vehicleId: string, body: object): Observable<unknown> {
    return this.http.put(condoUrl(condoId, 'vehicles', vehicleId), body);
  }

  deleteVehicleFromCondo(condoId: string, vehicleId: string): Observable<unknown> {
    return this.http.delete(condoUrl(condoId, 'vehicles', vehicleId));
  }
}
