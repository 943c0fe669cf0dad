import { inject, Injectable } from '@angular/core';
import { map, Observable } from 'rxjs';
import { condoUrl } from '@app/core/condo';
import { HttpService } from '@app/core/http.service';
import { orFound } from '@app/core/lost-answer';
import { buildCondoKey, CondoKey, KeyMovement } from '@app/models/condo-key';
import { Json } from '@app/models/entity';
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

  /** Yields the key as it's lent by now: somebody else may have been faster. */
  borrowKey(condoId: string, keyId: string, loan: { person: string; residence?: string; obs?: string }): Observable<CondoKey> {
    const lent = this.http
      .put<Json>(condoUrl(condoId, 'keys', keyId, 'borrow'), loan)
      .pipe(map((answer) => buildCondoKey({ ...loan, ...answer })));
    return this.orPresent(lent, condoId, keyId, ({ status }) => status === 'UNAVAILABLE');
  }

  /** Ends the loan that the key shows. Yields the key as it is by now: where that had ended before, somebody else may have it. */
  returnKey(condoId: string, key: CondoKey, obs = ''): Observable<CondoKey> {
    const loan = key.borrowDate ? `?borrowDate=${key.borrowDate}` : '';
    const returned = this.http
      .put(condoUrl(condoId, 'keys', key._id, 'return') + loan, { obs })
      .pipe(map((): CondoKey => ({ ...key, status: 'AVAILABLE', person: '', residence: null, borrowDate: null })));
    const isOver = ({ status, borrowDate }: CondoKey) => status === 'AVAILABLE' || borrowDate !== key.borrowDate;
    return this.orPresent(returned, condoId, key._id, isOver);
  }

  getKeyHistory(condoId: string, keyId: string, query: Query = {}): Observable<KeyMovement[]> {
    return this.http.getList<KeyMovement>(condoUrl(condoId, 'keys', keyId, 'history'), query).pipe(map(({ items }) => items));
  }

  /** Somebody else at the gate may have been faster, or the answer got lost: either way the key tells. */
  private orPresent(moved: Observable<CondoKey>, condoId: string, keyId: string, isDone: (key: CondoKey) => boolean): Observable<CondoKey> {
    const find = () => this.getKeyById(condoId, keyId).pipe(map((key) => (isDone(key) ? key : undefined)));
    return orFound(moved, find, 0);
  }
}
