import { Injectable, inject } from '@angular/core';
import { Observable, forkJoin, map, of } from 'rxjs';
import { condoUrl } from '@app/core/condo';
import { HttpService } from '@app/core/http.service';
import { CheckingAccount } from '@app/models/checking-account';
import { Query } from '@app/util/query';
import { CondoRecords } from './condo-records';

/** Where the condo keeps its money. */
@Injectable({ providedIn: 'root' })
export class CheckingAccountService {
  private readonly http = inject(HttpService);
  private readonly accounts = new CondoRecords('checking-accounts', (account) => new CheckingAccount(account));
  readonly getCheckingAccountById = this.accounts.get;
  readonly createCheckingAccount = this.accounts.create;
  readonly updateCheckingAccount = this.accounts.update;
  readonly deleteCheckingAccount = this.accounts.remove;

  getCondoCheckingAccounts(condoId: string, query: Query = { $sort: 'name', deleted: false }): Observable<CheckingAccount[]> {
    return this.accounts.all(condoId, query);
  }

  /** What the account holds now. */
  getBalance(condoId: string, accountId: string): Observable<{ _id: string; balance: number }> {
    return this.http.get(condoUrl(condoId, 'checking-accounts', accountId, 'balance'));
  }

  /** Writes into each of the accounts what it holds now. They are asked for all at once, and come together or not at all. */
  fillBalances(condoId: string, accounts: readonly CheckingAccount[]): Observable<readonly CheckingAccount[]> {
    const answers = accounts.map(({ id }) => this.getBalance(condoId, id));
    return (answers.length ? forkJoin(answers) : of([])).pipe(
      map((balances) => {
        accounts.forEach((account, index) => (account.balance = balances[index]?.balance || 0));
        return accounts;
      }),
    );
  }
}
