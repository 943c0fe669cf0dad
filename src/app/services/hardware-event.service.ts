/*
 * Reads a condo's hardware events through CondoRecords and raises its panic alarm with a direct
 * post.
 */
import { inject, Injectable } from '@angular/core';
import { Observable } from 'rxjs';
import { ConstantService } from '@app/core/constant.service';
import { HttpService } from '@app/core/http.service';
import { HardwareEvent } from '@app/models/hardware-event';
import { CondoRecords } from './condo-records';

@Injectable({ providedIn: 'root' })
export class HardwareEventService {
  private readonly http = inject(HttpService);
  /**
   * Panics have their own path on the V2 endpoint. The closing slash lets createPanic append the
   * bare condo id.
   */
  private readonly panics = `${inject(ConstantService).getV2Endpoint()}panics/`;

  private readonly events = new CondoRecords<HardwareEvent>('hardware-events');
  readonly get = this.events.list;
  readonly getById = this.events.get;

  /** Raises the condo's alarm in the name of the signed-in person. */
  createPanic(condoId: string): Observable<unknown> {
    // The body stays empty: the path names the condo.
    return this.http.post(this.panics + condoId, {});
  }
}
