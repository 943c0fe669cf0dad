import { inject, Injectable } from '@angular/core';
import { Observable } from 'rxjs';
import { condoUrl } from '@app/core/condo';
import { HttpService } from '@app/core/http.service';

/** What the access hardware answers: a code only with the word "OK". */
export interface CodeAnswer {
  result?: { resp_qr_code?: string; qr_code?: string };
}

/** The condo's access hardware of the kind "linear". */
@Injectable({ providedIn: 'root' })
export class LinearService {
  private readonly http = inject(HttpService);

  generateResidentQrCode(condoId: string): Observable<CodeAnswer> {
    return this.http.get(condoUrl(condoId, 'linear', 'fastQrCode'));
  }

  changeConfig(condoId: string, config: object): Observable<unknown> {
    return this.http.put(condoUrl(condoId, 'linear', 'config'), config);
  }
}
