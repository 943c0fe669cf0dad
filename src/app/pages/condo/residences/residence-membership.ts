import { inject, Injectable } from '@angular/core';
import { defer, firstValueFrom, Observable } from 'rxjs';
import { Residence } from '../../../models/residence';
import { Action, Actions, Failure, withTimeout } from '../../../services/actions';
import { ResidenceService } from '../../../services/residence.service';
import { SessionService } from '../../../services/session.service';

export interface MembershipChange extends Pick<Action<unknown>, 'confirm' | 'success' | 'successDuration'> {
  /** Text of the overlay. */
  loading: string;
  request: () => Observable<unknown>;
  /** The query with which the unit is read afterwards, from its "?" on; without one it isn't. */
  query?: string;
  /** Milliseconds for each of the two requests; 0 waits for ever. */
  timeout?: number;
  /** What an alert says of a failure, or nothing when this has told it by itself. */
  failure: (hasChanged: boolean) => Failure | void;
}

/** Changes who belongs to a unit, one change at a time, and shows its people as they are afterwards. */
@Injectable({ providedIn: 'root' })
export class ResidenceMembership {
  private readonly actions = inject(Actions);
  private readonly residenceService = inject(ResidenceService);
  private readonly session = inject(SessionService);
  private isChanging = false;

  /** Says whether all of it went well. */
  async change(residence: Residence, change: MembershipChange): Promise<boolean> {
    if (this.isChanging) {
      return false;
    }
    this.isChanging = true;
    const { confirm, loading, success, successDuration, query, timeout = 0 } = change;
    let hasChanged = false;
    const request = async () => {
      await firstValueFrom(withTimeout(change.request(), timeout), { defaultValue: undefined });
      hasChanged = true;
      if (query) {
        await this.read(residence, query, timeout);
      }
    };
    try {
      const { done } = await this.actions.run({
        confirm,
        loading,
        request: () => defer(request),
        timeout: 0,
        success,
        successDuration,
        failure: () => change.failure(hasChanged),
      });
      return done;
    } finally {
      this.isChanging = false;
    }
  }

  /** Brings owner, residents and requesters of a unit up to date; the rest of the record stays. */
  async read(residence: Residence, query: string, timeout = 10_000): Promise<void> {
    const condoId = this.session.user?.defaultCondo?._id ?? '';
    const { voter, users, requesters } = await firstValueFrom(
      withTimeout(this.residenceService.getResidenceById(condoId, residence._id, query), timeout),
    );
    Object.assign(residence, { voter, users, requesters });
  }
}
