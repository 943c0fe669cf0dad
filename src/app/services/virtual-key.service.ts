import { inject, Injectable } from '@angular/core';
import { Observable, tap } from 'rxjs';
import { condoUrl } from '@app/core/condo';
import { HttpService } from '@app/core/http.service';
import { Once } from '@app/core/once';
import { Position } from '@app/device/position';
import { VirtualKey } from '@app/models/virtual-key';
import { CondoRecords } from './condo-records';

/** Milliseconds that a gate takes to open. */
const OPENING = 30_000;

/** The virtual keys of one condo. */
@Injectable({ providedIn: 'root' })
export class VirtualKeyService {
  private readonly http = inject(HttpService);

  private readonly keys = new CondoRecords<VirtualKey>('virtual-keys');
  readonly get = this.keys.all;
  readonly getById = this.keys.get;
  readonly create = this.keys.create;
  readonly update = this.keys.update;
  readonly delete = this.keys.remove;

  private readonly presses = new Once(OPENING);

  /**
   * Opens what the key opens. Where it asks for a place, the phone says where it is. Whoever presses again because no
   * answer has come means the same press: many a gate turns back at the second command.
   */
  triggerKey(condoId: string, keyId: string, position?: Position): Observable<unknown> {
    const press = { keyId };
    return this.http
      .put(condoUrl(condoId, 'virtual-keys', keyId, 'trigger') + this.presses.queryFor(press), position ?? {})
      .pipe(tap(() => this.presses.answered(press)));
  }
}
