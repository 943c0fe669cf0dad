import { inject } from '@angular/core';
import { retry } from 'rxjs';
import { withTimeout } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { Loaded } from '@app/core/loaded';
import { CheckingAccount } from '@app/models/checking-account';
import { CheckingAccountService } from '@app/services/checking-account.service';

/**
 * The accounts that a page offers. For its fields.
 * @param retries how often a failed request is sent again
 */
export function injectAccounts(retries = 0): Loaded<CheckingAccount[]> {
  const { _id } = injectCondo();
  const service = inject(CheckingAccountService);
  return new Loaded(() => withTimeout(service.getCondoCheckingAccounts(_id)).pipe(retry(retries)), 0);
}
