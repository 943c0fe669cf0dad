/*
 * Puts a serial to the `resident` address under `qr-code/` and passes the answer on untyped.
 */
import { inject, Injectable } from '@angular/core';
import { Observable } from 'rxjs';
import { ConstantService } from '@app/core/constant.service';
import { HttpService } from '@app/core/http.service';

@Injectable({ providedIn: 'root' })
export class QrCodeService {
  private readonly http = inject(HttpService);
  /**
   * Joined without a slash, so `getEndpoint()` must end in one.
   */
  private readonly endpoint = `${inject(ConstantService).getEndpoint()}qr-code/`;

  /** Opens the door at which that code hangs. */
  parseResidentQRCode(serial: string): Observable<unknown> {
    return this.http.put(`${this.endpoint}resident`, { serial });
  }
}
