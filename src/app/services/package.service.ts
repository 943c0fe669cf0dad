import { inject, Injectable } from '@angular/core';
import { Observable } from 'rxjs';
import { condoUrl } from '@app/core/condo';
import { HttpService } from '@app/core/http.service';

@Injectable({ providedIn: 'root' })
export class PackageService {
  private readonly http = inject(HttpService);

  /** For the resident who holds the parcel in the hands. */
  closeWithQrCode(condoId: string, occurrenceId: string): Observable<unknown> {
    return this.http.put(condoUrl(condoId, 'package', occurrenceId, 'close', 'qrcode'), {});
  }
}
