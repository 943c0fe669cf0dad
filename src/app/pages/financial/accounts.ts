import { effect, inject, untracked } from '@angular/core';
import { retry } from 'rxjs';
import { withTimeout } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import type { AlertOptions } from '@app/core/dialogs';
import { follow } from '@app/core/events';
import { Loaded } from '@app/core/loaded';
import { CheckingAccount } from '@app/models/checking-account';
import { Condo } from '@app/models/condo';
import { FinanceTransaction } from '@app/models/finance-transaction';
import { CheckingAccountService } from '@app/services/checking-account.service';

/**
 * The accounts that a page offers. For its fields.
 * @param retries how often a failed request is sent again
 */
export function injectAccounts(retries = 0): Loaded<CheckingAccount[]> {
  const { _id } = injectCondo();
  const service = inject(CheckingAccountService);
  const accounts = new Loaded(() => withTimeout(service.getCondoCheckingAccounts(_id)).pipe(retry(retries)), 0);
  follow(accounts, 'FINANCES-CHANGED');
  return accounts;
}

/** What is on these accounts, asked for anew each time they have come. Each then holds its own. For the fields of a page. */
export function injectBalances(accounts: Loaded<CheckingAccount[]>): Loaded<readonly CheckingAccount[]> {
  const { _id } = injectCondo();
  const service = inject(CheckingAccountService);
  const balances = new Loaded(() => service.fillBalances(_id, accounts.value() ?? []), 15_000);
  effect(() => {
    if (accounts.value()) {
      untracked(() => void balances.load());
    }
  });
  return balances;
}

/** The accounts, with those deleted ones that transactions still name. */
export function withDeleted(accounts: readonly CheckingAccount[], transactions: readonly FinanceTransaction[]): CheckingAccount[] {
  const named = transactions.flatMap(({ checkingAccount }) => checkingAccount ?? []);
  return [...new Map([...accounts, ...named].map((account) => [account.id, account])).values()];
}

/** What is said where a condo has no account yet, and how the last sentence ends. */
export function withoutAccounts({ words }: Condo, end = ''): AlertOptions {
  const { singular } = words.condo;
  return {
    title: 'Nenhuma conta financeira encontrada',
    message: `Parece que seu(sua) ${singular} não ainda possui nenhuma conta financeira, crie a primeira em contas do(a) ${singular}${end}`,
  };
}
