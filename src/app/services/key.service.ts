import { inject, Injectable } from '@angular/core';
import { map, Observable } from 'rxjs';
import { condoUrl } from '@app/core/condo';
import { HttpService } from '@app/core/http.service';
import { orFound } from '@app/core/lost-answer';
import { buildCondoKey, CondoKey, KeyMovement, KeyStatus } from '@app/models/condo-key';
import { Query } from '@app/util/query';
import { CondoRecords } from './condo-records';

/** The condo's panel of keys. */
@Injectable({ providedIn: 'root' })
export class KeyService {
  private readonly http = inject(HttpService);
  private readonly keys = new CondoRecords<CondoKey>('keys', buildCondoKey);
  readonly getKeys = this.keys.all;
  readonly getKeyById = this.keys.get;
  readonly createKey = this.keys.create;
  readonly updateKey = this.keys.update;
  readonly deleteKey = this.keys.remove;

  /** Yields the key where it's lent by now, but not by this call. */
  borrowKey(condoId: string, keyId: string, loan: { person: string; residence?: string; obs?: string }): Observable<CondoKey | undefined> {
    return this.move(condoId, keyId, 'borrow', loan, 'UNAVAILABLE');
  }

  /** Yields the key where it's back by now, but not by this call. */
  returnKey(condoId: string, keyId: string, obs = ''): Observable<CondoKey | undefined> {
    return this.move(condoId, keyId, 'return', { obs }, 'AVAILABLE');
  }

  getKeyHistory(condoId: string, keyId: string, query: Query = {}): Observable<KeyMovement[]> {
    return this.http.getList<KeyMovement>(condoUrl(condoId, 'keys', keyId, 'history'), query).pipe(map(({ items }) => items));
  }

  /** Somebody else at the gate may have been faster, or the answer got lost: either way the key tells. */
  private move(condoId: string, keyId: string, way: string, body: object, moved: KeyStatus): Observable<CondoKey | undefined> {
    const movement = this.http.put(condoUrl(condoId, 'keys', keyId, way), body).pipe(map(() => undefined));
    const find = () => this.getKeyById(condoId, keyId).pipe(map((key) => (key.status === moved ? key : undefined)));
    return orFound<CondoKey | undefined>(movement, find, 0);
  }
}
