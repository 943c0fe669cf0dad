import { inject, Injectable } from '@angular/core';
import { map, Observable, of, switchMap, tap } from 'rxjs';
import { AppError } from '@app/models/app-error';
import { Residence } from '@app/models/residence';
import type { ResidenceRole } from '@app/models/residence-role';
import { User } from '@app/models/user';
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

/** A colleague was faster. */
class RequestAnsweredError extends AppError {
  override messageTitle = 'Solicitação respondida';
  override message = 'Esta solicitação já foi respondida.';
  override isFinal = true;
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

  /**
   * Lets somebody in who asks to come into the unit. To be called before the question is put: until its answer, a colleague
   * may have given the unit another owner, who would be put out unasked.
   */
  accept(condoId: string, residence: Residence, query: Query, person: User, role: ResidenceRole): () => Observable<unknown> {
    const owner = residence.voter?._id;
    return () =>
      this.readAsked(condoId, residence, query, person).pipe(
        switchMap(() => {
          if (residence.voter?._id !== owner) {
            throw new Error('The unit has another owner by now');
          }
          return this.residenceService.approveInRole(condoId, residence._id, person._id, role);
        }),
      );
  }

  reject(condoId: string, residence: Residence, query: Query, person: User): Observable<unknown> {
    return this.readAsked(condoId, residence, query, person).pipe(
      switchMap(() => this.residenceService.rejectUserOnResidence(condoId, residence._id, person._id)),
    );
  }

  /** A page may still show a request that a colleague has settled. */
  private readAsked(condoId: string, residence: Residence, query: Query, { _id }: User): Observable<void> {
    return this.read(condoId, residence, query).pipe(
      tap(() => {
        if (!residence.isRequester(_id)) {
          throw new RequestAnsweredError();
        }
      }),
    );
  }
}
