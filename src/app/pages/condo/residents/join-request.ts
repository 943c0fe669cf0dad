import { inject } from '@angular/core';
import { forkJoin, map, Observable, of, switchMap } from 'rxjs';
import { injectCondo } from '@app/core/condo';
import type { ResidenceRole } from '@app/models/residence-role';
import { CondoService } from '@app/services/condo.service';
import { ResidenceService } from '@app/services/residence.service';

/**
 * The answer to somebody who asks to come into the default condo. Each call resolves with false where somebody else of
 * the management has answered meanwhile. To be created among a page's fields.
 */
export class JoinRequest {
  private readonly condo = injectCondo();
  private readonly condoService = inject(CondoService);
  private readonly residenceService = inject(ResidenceService);
  /** An acceptance of which a part got lost has let the person into the condo: the next try completes it. */
  private hasAccepted = false;

  /** Lets the person into the condo, and into a unit in a role. */
  accept(userId: string, residenceId?: string, role?: ResidenceRole): Observable<boolean> {
    return this.answer(userId, () => {
      this.hasAccepted = true;
      return forkJoin(this.approvals(userId, residenceId, role));
    });
  }

  refuse(userId: string): Observable<boolean> {
    return this.answer(userId, () => this.condoService.removeUserFromCondo(this.condo._id, userId));
  }

  private answer(userId: string, request: () => Observable<unknown>): Observable<boolean> {
    const asks = this.hasAccepted ? {} : { condosRequester: this.condo._id };
    return this.condoService
      .getUsers(this.condo._id, { _id: userId, ...asks, $select: 'firstName' })
      .pipe(switchMap(({ items }) => (items.length ? request().pipe(map(() => true)) : of(false))));
  }

  /** The calls that let the person in. They go out together, and the service takes them in any order. */
  private approvals(userId: string, residenceId?: string, role?: ResidenceRole): Observable<unknown>[] {
    const { _id } = this.condo;
    const approval = this.condoService.approveUserOnCondo(_id, userId);
    return residenceId && role ? [approval, this.residenceService.approveInRole(_id, residenceId, userId, role)] : [approval];
  }
}
