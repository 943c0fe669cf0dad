import { inject, Injectable } from '@angular/core';
import { catchError, map, Observable, throwError } from 'rxjs';
import { condoUrl } from '@app/core/condo';
import { HttpService } from '@app/core/http.service';
import { buildCondoKey, CondoKey, KeyMovement, KeyStatus } from '@app/models/condo-key';
import { Query } from '@app/util/query';
import { CondoRecords } from './condo-records';

/** The condo's panel of keys. */
@Injectable({ providedIn: 'root' })
export class KeyService {
  private readonly http = inject(HttpService);
  private readonly keys = new CondoRecords<CondoKey>('keys', buildCondoKey);
  readonly getKeys = this.keys.list;
  readonly getKeyById = this.keys.get;
  readonly createKey = this.keys.create;
  readonly updateKey = this.keys.update;
  readonly deleteKey = this.keys.remove;

  /** Yields the key as it stands where somebody else has lent it already. */
  borrowKey(condoId: string, keyId: string, loan: { person: string; residence?: string; obs?: string }): Observable<CondoKey | undefined> {
    return this.move(condoId, keyId, 'borrow', loan, 'UNAVAILABLE');
  }

  /** Yields the key as it stands where somebody else has taken it back already. */
  returnKey(condoId: string, keyId: string, obs = ''): Observable<CondoKey | undefined> {
    return this.move(condoId, keyId, 'return', { obs }, 'AVAILABLE');
  }

  getKeyHistory(condoId: string, keyId: string, query: Query = {}): Observable<KeyMovement[]> {
    return this.http.getList<KeyMovement>(condoUrl(condoId, 'keys', keyId, 'history'), query).pipe(map(({ items }) => items));
  }

  /** @param moved how the key stands after such a movement, whoever made it */
  private move(condoId: string, keyId: string, way: string, body: object, moved: KeyStatus): Observable<CondoKey | undefined> {
    return this.http.put(condoUrl(condoId, 'keys', keyId, way), body).pipe(
      map(() => undefined),
      catchError((refusal: unknown) =>
        this.getKeyById(condoId, keyId).pipe(
          catchError(() => throwError(() => refusal)),
          map((key) => {
            if (key.status !== moved) throw refusal;
            return key;
          }),
        ),
      ),
    );
  }
}
