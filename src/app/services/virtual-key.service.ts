import { inject, Injectable } from '@angular/core';
import { Observable } from 'rxjs';
import { condoUrl } from '@app/core/condo';
import { HttpService } from '@app/core/http.service';
import { Position } from '@app/device/position';
import { VirtualKey } from '@app/models/virtual-key';
import { CondoRecords } from './condo-records';

/** The virtual keys of one condo. */
@Injectable({ providedIn: 'root' })
export class VirtualKeyService {
  private readonly http = inject(HttpService);

  private readonly keys = new CondoRecords<VirtualKey>('virtual-keys');
  readonly get = this.keys.all;
  readonly create = this.keys.create;
  readonly update = this.keys.update;
  readonly delete = this.keys.remove;

  /** Opens what the key opens. Where it asks for a place, the phone says where it is. */
  triggerKey(condoId: string, keyId: string, position?: Position): Observable<unknown> {
    return this.http.put(condoUrl(condoId, 'virtual-keys', keyId, 'trigger'), position ?? {});
  }
}
