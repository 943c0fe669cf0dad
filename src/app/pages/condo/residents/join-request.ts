import { inject } from '@angular/core';
import { concat, Observable, switchMap, tap, toArray } from 'rxjs';
import { withTimeout } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import type { ResidenceRole } from '@app/models/residence-role';
import type { User } from '@app/models/user';
import { RequestAnsweredError, Unit } from '@app/pages/condo/residences/residence-membership';
import { UnitEntry } from '@app/pages/condo/residences/unit-entry';
import { CondoService } from '@app/services/condo.service';
import { ResidenceService } from '@app/services/residence.service';

/**
 * The answer to somebody who asks to come into the default condo. It fails where somebody else of the management has
 * answered meanwhile. To be created among a page's fields.
 */
export class JoinRequest {
  private readonly condo = injectCondo();
  private readonly condoService = inject(CondoService);
  private readonly residences = inject(ResidenceService);
  private readonly entry = new UnitEntry();
  /** An acceptance without a unit has no answer yet: nothing tells who has let the person in, and once more does no harm. */
  private isAcceptedBare = false;

  /**
   * Lets the person into the condo, and into a unit in a role.
   *
   * @param asked the unit that they have asked for: another one in its place answers that as well
   */
  accept(userId: string, residence?: Unit, role?: ResidenceRole, asked = residence): Observable<unknown> {
    const isAgain = this.isAcceptedBare;
    const accept = () => {
      this.isAcceptedBare = !residence;
      // Into the condo last: who comes in without a unit is led to choose one.
      return concat(
        this.entry.enter({ _id: userId }, residence, role, true),
        ...(asked && asked._id !== residence?._id ? [this.residences.rejectUserOnResidence(this.condo._id, asked._id, userId)] : []),
        this.condoService.approveUserOnCondo(this.condo._id, userId),
      ).pipe(
        toArray(),
        tap(() => {
          this.isAcceptedBare = false;
          this.entry.arrived();
        }),
      );
    };
    return this.answer(userId, accept, isAgain);
  }

  refuse(userId: string): Observable<unknown> {
    return this.answer(userId, () => this.condoService.removeUserFromCondo(this.condo._id, userId));
  }

  /** Whether a part of the person's acceptance got lost, and the next try completes it. A colleague's would have led elsewhere. */
  isHalfDone(person: User): boolean {
    return this.entry.isMade(person);
  }

  private answer(userId: string, request: () => Observable<unknown>, isAgain = false): Observable<unknown> {
    const $select = 'condosRequester residencesUser residencesVoter';
    return withTimeout(this.condoService.getUsersFromCondo(this.condo._id, { _id: userId, $select })).pipe(
      switchMap(([person]) => {
        if (!person || !(isAgain || person.isRequesterOnCondo(this.condo._id) || this.isHalfDone(person))) {
          throw new RequestAnsweredError();
        }
        return request();
      }),
    );
  }
}
