import { inject, Injectable } from '@angular/core';
import { map, Observable, tap } from 'rxjs';
import { condoUrl } from '@app/core/condo';
import type { Draft } from '@app/core/draft';
import { HttpService } from '@app/core/http.service';
import { orFound } from '@app/core/lost-answer';
import { ResponseError } from '@app/models/app-error';
import { buildCondoKey, CondoKey, KeyLoan, KeyMovement, MovedKey } from '@app/models/condo-key';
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
  borrowKey(
    condoId: string,
    keyId: string,
    { read, once }: Draft<{ person: string; residence?: string; obs?: string }>,
  ): Observable<MovedKey> {
    const loan = read();
    const lent = this.http
      .put<Json>(condoUrl(condoId, 'keys', keyId, 'borrow') + once.queryForForm(loan), loan)
      .pipe(map((answer) => buildCondoKey({ ...loan, ...answer })));
    return this.orPresent(lent, condoId, keyId, loan.obs, ({ status }) => status === 'UNAVAILABLE');
  }

  /**
   * Yields how the key stands by now: where the loan had ended before, somebody else may have it.
   *
   * @param borrowDate of the loan that is to end; without it, whichever there is
   */
  returnKey(condoId: string, keyId: string, obs = '', borrowDate?: string | null): Observable<KeyLoan> {
    const returned = this.http
      .put(condoUrl(condoId, 'keys', keyId, 'return') + (borrowDate ? `?borrowDate=${borrowDate}` : ''), { obs })
      .pipe(map((): KeyLoan => ({ status: 'AVAILABLE', person: '', residence: null, borrowDate: null })));
    const isOver = (key: CondoKey) => key.status === 'AVAILABLE' || (!!borrowDate && key.borrowDate !== borrowDate);
    return this.orPresent(returned, condoId, keyId, obs, isOver);
  }

  getKeyHistory(condoId: string, keyId: string, query: Query = {}): Observable<KeyMovement[]> {
    return this.http.getList<KeyMovement>(condoUrl(condoId, 'keys', keyId, 'history'), query).pipe(map(({ items }) => items));
  }

  /** Somebody else at the gate may have been faster, or the answer got lost: either way the key tells. */
  private orPresent<T>(
    moved: Observable<T>,
    condoId: string,
    keyId: string,
    note: string | undefined,
    isDone: (key: CondoKey) => boolean,
  ): Observable<T | MovedKey> {
    let lostNote: string | undefined;
    const answered = moved.pipe(tap({ error: (failure) => (lostNote = failure instanceof ResponseError ? note : undefined) }));
    const find = () => this.getKeyById(condoId, keyId).pipe(map((key) => (isDone(key) ? { ...key, lostNote } : undefined)));
    return orFound<T | MovedKey>(answered, find);
  }
}
