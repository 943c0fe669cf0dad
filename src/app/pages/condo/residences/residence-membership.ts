import { inject, Injectable } from '@angular/core';
import { map, Observable, of, switchMap } from 'rxjs';
import { Residence } from '@app/models/residence';
import { Action, Actions, Failure, withTimeout } from '@app/core/actions';
import { ResidenceService } from '@app/services/residence.service';
import { Query } from '@app/util/query';

export interface MembershipChange extends Pick<Action<unknown>, 'confirm' | 'success' | 'successDuration' | 'failureDuration'> {
  /** Text of the overlay. */
  loading: string;
  request: () => Observable<unknown>;
  /** What is read again afterwards, see `read`. */
  reading?: () => Observable<unknown>;
  /** Milliseconds for each of the two; the usual time-out without them. */
  timeout?: number;
  /** What an alert says of a failure, or nothing when this has told it by itself. */
  failure: string | ((hasChanged: boolean) => string | Failure | void);
}

/** Changes who belongs to a unit, one change at a time: further taps meanwhile do nothing. */
@Injectable({ providedIn: 'root' })
export class ResidenceMembership {
  private readonly actions = inject(Actions);
  private readonly residenceService = inject(ResidenceService);
  private isChanging = false;

  /** Says whether all of it went well. */
  async change({ request, reading = () => of(undefined), timeout, failure, ...action }: MembershipChange): Promise<boolean> {
    if (this.isChanging) {
      return false;
    }
    this.isChanging = true;
    let hasChanged = false;
    const steps = () =>
      withTimeout(request(), timeout).pipe(
        switchMap(() => {
          hasChanged = true;
          return withTimeout(reading(), timeout);
        }),
      );
    try {
      const { done } = await this.actions.run({
        ...action,
        request: steps,
        timeout: 0,
        failure: typeof failure === 'string' ? failure : () => failure(hasChanged),
      });
      return done;
    } finally {
      this.isChanging = false;
    }
  }

  /** Brings owner, residents and requesters of a unit up to date; the rest of the record stays. */
  read(condoId: string, residence: Residence, query: Query): Observable<void> {
    return this.residenceService
      .getResidenceById(condoId, residence._id, query)
      .pipe(map(({ voter, users, requesters }) => void Object.assign(residence, { voter, users, requesters })));
  }
}
