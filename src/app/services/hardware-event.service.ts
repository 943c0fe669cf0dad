import { inject, Injectable } from '@angular/core';
import { Observable } from 'rxjs';
import { ConstantService } from '@app/core/constant.service';
import { HttpService } from '@app/core/http.service';

@Injectable({ providedIn: 'root' })
export class HardwareEventService {
  private readonly http = inject(HttpService);
  private readonly panics = `${inject(ConstantService).getV2Endpoint()}panics/`;

  /** Raises the condo's alarm in the name of the signed-in person. */
  createPanic(condoId: string): Observable<unknown> {
    return this.http.post(this.panics + condoId, {});
  }
}
