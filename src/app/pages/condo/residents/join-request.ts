import { inject } from '@angular/core';
import { concat, Observable, switchMap, tap, toArray } from 'rxjs';
import { withTimeout } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import type { ResidenceRole } from '@app/models/residence-role';
import { RequestAnsweredError, ResidenceMembership, Unit } from '@app/pages/condo/residences/residence-membership';
import { CondoService } from '@app/services/condo.service';
import { ResidenceService } from '@app/services/residence.service';

/**
 * The answer to somebody who asks to come into the default condo. It fails where somebody else of the management has
 * answered meanwhile. To be created among a page's fields.
 */
export class JoinRequest {
  private readonly condo = injectCondo();
  private readonly condoService = inject(CondoService);
  private readonly membership = inject(ResidenceMembership);
  private readonly residences = inject(ResidenceService);
  /** An acceptance of which a part got lost has let the person into the condo: the next try completes it. */
  hasAccepted = false;

  /**
   * Lets the person into the condo, and into a unit in a role.
   *
   * @param asked the unit that they have asked for: another one in its place answers that as well
   */
  accept(userId: string, residence?: Unit, role?: ResidenceRole, asked = residence): Observable<unknown> {
    return this.answer(userId, () => {
      this.hasAccepted = true;
      // Into the condo last: who comes in without a unit is led to choose one.
      return concat(
        ...(residence && role
          ? [this.membership.enter(this.condo._id, residence, { _id: userId }, role, { approves: true }).request()]
          : []),
        ...(asked && asked._id !== residence?._id ? [this.residences.rejectUserOnResidence(this.condo._id, asked._id, userId)] : []),
        this.condoService.approveUserOnCondo(this.condo._id, userId),
      ).pipe(
        toArray(),
        tap(() => (this.hasAccepted = false)),
      );
    });
  }

  refuse(userId: string): Observable<unknown> {
    return this.answer(userId, () => this.condoService.removeUserFromCondo(this.condo._id, userId));
  }

  private answer(userId: string, request: () => Observable<unknown>): Observable<unknown> {
    const asks = this.hasAccepted ? {} : { condosRequester: this.condo._id };
    return withTimeout(this.condoService.getUsers(this.condo._id, { _id: userId, ...asks, $select: 'firstName' })).pipe(
      switchMap(({ items }) => {
        if (!items.length) {
          throw new RequestAnsweredError();
        }
        return request();
      }),
    );
  }
}
