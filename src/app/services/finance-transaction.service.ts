import { Injectable, inject } from '@angular/core';
import { Observable, map } from 'rxjs';
import { condoUrl } from '@app/core/condo';
import type { Draft } from '@app/core/draft';
import { HttpService } from '@app/core/http.service';
import { File } from '@app/models/file';
import { FinanceTransaction } from '@app/models/finance-transaction';
import { FILE_OR_VIDEO } from '@app/util/selections';
import { CondoRecords } from './condo-records';

/** The incomes and expenses of a condo. */
@Injectable({ providedIn: 'root' })
export class FinanceTransactionService {
  private readonly http = inject(HttpService);
  private readonly transactions = new CondoRecords('finance-transactions', (transaction) => new FinanceTransaction(transaction));
  readonly getCondoFinanceTransactions = this.transactions.all;
  readonly getFinanceTransactionById = this.transactions.get;
  readonly createFinanceTransaction = this.transactions.create;
  readonly updateFinanceTransaction = this.transactions.update;
  readonly deleteFinanceTransaction = this.transactions.remove;

  /** The files of a transaction, of which lists hold no more than their ids. */
  getFiles(condoId: string, id: string): Observable<File[]> {
    const query = { $select: 'files', $populate: [{ path: 'files', select: FILE_OR_VIDEO }] };
    return this.getFinanceTransactionById(condoId, id, query).pipe(map(({ files }) => files));
  }

  /**
   * Records the transaction and those that follow it.
   * @param period from one to the next, such as "P1M"
   * @param numberOfTimes with the first
   */
  createRecurrentFinanceTransaction(condoId: string, draft: Draft, period: string, numberOfTimes: string): Observable<unknown> {
    const series = draft.as((transaction) => ({ transaction, period, numberOfTimes }));
    return this.http.create(condoUrl(condoId, 'finance-transactions', 'recurrent'), series);
  }

  payTransaction(condoId: string, id: string): Observable<unknown> {
    return this.transactions.set(condoId, id, { paid: true });
  }

  unpayTransaction(condoId: string, id: string): Observable<unknown> {
    return this.transactions.set(condoId, id, { paid: false });
  }
}
