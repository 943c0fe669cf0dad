import { inject } from '@angular/core';
import { concat, defer, EMPTY, Observable, switchMap, toArray } from 'rxjs';
import { withTimeout } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { idOf } from '@app/models/entity';
import type { ResidenceRole } from '@app/models/residence-role';
import type { User } from '@app/models/user';
import { ResidenceService } from '@app/services/residence.service';
import { ResidenceMembership, Unit } from './residence-membership';

type Person = Pick<User, '_id'>;

/**
 * Brings somebody new to the condo into one of its units. The answer may get lost, and another unit or role be chosen before
 * the next try: then the first one is taken back. To be created among a page's fields.
 */
export class UnitEntry {
  private readonly condo = injectCondo();
  private readonly membership = inject(ResidenceMembership);
  private readonly residences = inject(ResidenceService);
  /** What may have been done, though nobody has heard of it. */
  private tried?: { unit: Unit; role: ResidenceRole };

  /** @param approves see `enterInRole` */
  enter(person: Person, unit?: Unit | null, role?: ResidenceRole | null, approves = false): Observable<unknown> {
    const next = unit && role ? { unit, role } : undefined;
    const isOther = !!this.tried && (this.tried.unit._id !== next?.unit._id || this.tried.role !== next.role);
    return concat(
      isOther ? this.takeBack(person, this.tried!.unit) : EMPTY,
      defer(() => {
        this.tried = next;
        return next ? this.membership.enter(this.condo._id, next.unit, person, next.role, { approves }).request() : EMPTY;
      }),
    ).pipe(toArray());
  }

  /** Whether somebody has their unit by the last try. */
  isMade({ residencesUser, residencesVoter }: User): boolean {
    return [...residencesUser, ...residencesVoter].some((unit) => idOf(unit) === this.tried?.unit._id);
  }

  /** What follows is another entry. */
  arrived(): void {
    this.tried = undefined;
  }

  private takeBack({ _id }: Person, { _id: unit, voter }: Unit): Observable<unknown> {
    const place = [this.condo._id, unit] as const;
    return withTimeout(this.residences.getResidenceById(...place, { $select: 'voter users' })).pipe(
      switchMap((now) =>
        concat(
          now.isUser(_id) ? this.residences.removeUserFromResidence(...place, _id) : EMPTY,
          !now.isOwner(_id)
            ? EMPTY
            : voter
              ? this.residences.changeResidenceVoter(...place, voter._id)
              : this.residences.removeVoterFromResidence(...place),
        ),
      ),
    );
  }
}
