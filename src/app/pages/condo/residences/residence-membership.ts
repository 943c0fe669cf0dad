import { inject, Injectable } from '@angular/core';
import { map, Observable, of, switchMap, tap } from 'rxjs';
import { AppError } from '@app/models/app-error';
import { Residence } from '@app/models/residence';
import type { ResidenceRole } from '@app/models/residence-role';
import { User } from '@app/models/user';
import { Action, Actions, Failure, withTimeout } from '@app/core/actions';
import { orFound } from '@app/core/lost-answer';
import { ResidenceService } from '@app/services/residence.service';
import { Query } from '@app/util/query';
import { LastUnit } from './last-unit';

export interface MembershipChange extends Pick<Action<unknown>, 'confirm' | 'success' | 'successDuration' | 'failureDuration'> {
  /** Text of the overlay. */
  loading: string;
  request: () => Observable<unknown>;
  /** Milliseconds for the request, or 0 where its calls have their own; the usual time-out without it. */
  timeout?: number;
  /** Who no longer has the unit by it, or no longer owns it. */
  leaving?: User | null;
  /** What is read again afterwards, see `read`. */
  reading?: () => Observable<unknown>;
  /** What an alert says of a failure, or nothing when this has told it by itself. */
  failure: string | ((hasChanged: boolean) => string | Failure | void);
}

/** A change of who belongs to a unit, see `changeOf`. */
export interface UnitSteps {
  check?: (now: Residence) => void;
  request: () => Observable<unknown>;
  isMade: (now: Residence) => boolean;
  leaving?: User | null;
}

/** What is done to a unit, without the words that a page has for it. */
export type UnitChange = Required<Pick<MembershipChange, 'request' | 'timeout' | 'leaving'>>;

/** A unit as the page shows it, with the owner whom its question names. */
export type Unit = Pick<Residence, '_id'> & Partial<Pick<Residence, 'voter'>>;
type Person = Pick<User, '_id'>;

/** A colleague was faster. */
export class RequestAnsweredError extends AppError {
  override messageTitle = 'Solicitação respondida';
  override message = 'Esta solicitação já foi respondida.';
  override isFinal = true;
}

/** Somebody would be put out whom no question has named. */
class OwnerChangedError extends AppError {
  override messageTitle = 'Proprietário alterado';
  override message = 'Outra pessoa acabou de alterar o proprietário. Confira antes de tentar novamente.';
  override isFinal = true;
}

/** Changes who belongs to a unit, one change at a time: further taps meanwhile do nothing. */
@Injectable({ providedIn: 'root' })
export class ResidenceMembership {
  private readonly actions = inject(Actions);
  private readonly lastUnit = inject(LastUnit);
  private readonly residenceService = inject(ResidenceService);
  private isChanging = false;

  /** Says whether all of it went well. Whoever has lost their last unit by it may leave the condo too. */
  async change({ request, reading = () => of(undefined), timeout, leaving, failure, ...action }: MembershipChange): Promise<boolean> {
    if (this.isChanging) {
      return false;
    }
    this.isChanging = true;
    let hasChanged = false;
    const steps = () =>
      withTimeout(request(), timeout).pipe(
        switchMap(() => {
          hasChanged = true;
          return withTimeout(reading());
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
      if (hasChanged) {
        void this.lastUnit.ask(leaving);
      }
    }
  }

  /** Brings owner, residents and requesters of a unit up to date; the rest of the record stays. */
  read(condoId: string, residence: Residence, query: Query): Observable<void> {
    return this.residenceService
      .getResidenceById(condoId, residence._id, query)
      .pipe(map(({ voter, users, requesters }) => void Object.assign(residence, { voter, users, requesters })));
  }

  /** Puts somebody into the unit, or makes them its owner. See `enterInRole` for `approves`. */
  enter(
    condoId: string,
    unit: Unit,
    person: Person,
    role: ResidenceRole,
    { approves = false, check }: { approves?: boolean; check?: (now: Residence) => void } = {},
  ): UnitChange {
    const becomesOwner = role !== 'RESIDENT_ONLY';
    const { voter: owner } = unit;
    return this.changeOf(condoId, unit, {
      check: becomesOwner
        ? (now) => {
            check?.(now);
            needsOwner(now, owner, person);
          }
        : check,
      request: () => this.residenceService.enterInRole(condoId, unit._id, person._id, role, approves),
      isMade: (now) => (!becomesOwner || now.isOwner(person._id)) && (role === 'OWNER_ONLY' || now.isUser(person._id)),
      leaving: becomesOwner ? owner : null,
    });
  }

  /** The page may be older than what colleagues have done: `check` sees the unit as it is, and throws. An answer that got lost is looked up there. */
  changeOf(condoId: string, { _id }: Unit, { check, request, isMade, leaving = null }: UnitSteps): UnitChange {
    const present = () => withTimeout(this.residenceService.getResidenceById(condoId, _id, { $select: 'voter users requesters' }));
    const made = () => orFound(request(), () => present().pipe(map((now) => isMade(now) || undefined)));
    return { request: check ? () => present().pipe(tap(check), switchMap(made)) : made, timeout: 0, leaving };
  }
}

/** Others have moved in while a question stood about those before. */
export class HouseholdChangedError extends AppError {
  override messageTitle = 'Moradores alterados';
  override message = 'Outra pessoa acabou de alterar quem faz parte desta unidade. Confira antes de tentar novamente.';
  override isFinal = true;
}

export function needsRequest(now: Residence, { _id }: Person): void {
  if (!now.isRequester(_id)) {
    throw new RequestAnsweredError();
  }
}

export function needsOwner({ voter }: Residence, ...known: (Person | null | undefined)[]): void {
  if (voter && !known.some((person) => person?._id === voter._id)) {
    throw new OwnerChangedError();
  }
}
