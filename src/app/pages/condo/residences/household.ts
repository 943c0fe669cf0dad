import { inject, Injectable, signal } from '@angular/core';
import { forkJoin, map, Observable, Subscription, tap } from 'rxjs';
import { latestOf, refreshAfterLateActions, withTimeout } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { follow } from '@app/core/events';
import { CondoVehicle } from '@app/models/contact';
import { Dependent } from '@app/models/dependent';
import { Pet } from '@app/models/pet';
import { Status } from '@app/models/status';
import { ResidenceService } from '@app/services/residence.service';
import { caughtUp } from '@app/util/lists';
import { FILE, NAME, PICTURE } from '@app/util/selections';

const WITH_PICTURE = { $populate: [PICTURE], $sort: 'name' };
const WITH_PICTURES_AND_USER = {
  $populate: [
    { path: 'pictures', select: FILE },
    { path: 'user', select: NAME },
  ],
  $sort: 'name',
};

/** What the household of the unit on show has registered. For a page to provide. */
@Injectable()
export class Household {
  private readonly service = inject(ResidenceService);
  private readonly condo = injectCondo();

  readonly status = new Status();
  readonly dependents = signal<readonly Dependent[]>([]);
  readonly pets = signal<readonly Pet[]>([]);
  readonly vehicles = signal<readonly CondoVehicle[]>([]);
  private loading?: Subscription;
  private shown?: string;
  /** Counts the readings: a slow answer undoes nothing of a later one. */
  private readings = 0;
  private latest = 0;

  constructor() {
    refreshAfterLateActions(() => this.catchUp());
    follow(this, 'DEPENDENTS-CHANGED', 'PETS-CHANGED', 'VEHICLES-CHANGED');
  }

  /** Takes over in silence what others of the household have registered. */
  catchUp(): void {
    if (this.shown) void latestOf(this.read(this.shown));
  }

  /** Shows how it goes by the status; a newer load ends the one before. */
  load(residenceId: string): void {
    this.status.setAsDownloading();
    this.loading?.unsubscribe();
    this.loading = withTimeout(this.read(residenceId), 15_000).subscribe({
      next: () => this.status.setAsSuccess(),
      error: () => this.status.setAsError(),
    });
  }

  /** For a page that waits for more than this. */
  read(residenceId: string): Observable<void> {
    this.shown = residenceId;
    const unit = [this.condo._id, residenceId] as const;
    const reading = ++this.readings;
    return forkJoin([
      this.service.getDependents(...unit, WITH_PICTURE),
      this.service.getPets(...unit, WITH_PICTURE),
      this.service.getVehicles(...unit, WITH_PICTURES_AND_USER),
    ]).pipe(
      tap(([dependents, pets, vehicles]) => {
        // What comes late may be of the unit that was shown before.
        if (residenceId !== this.shown || reading < this.latest) return;
        this.latest = reading;
        this.dependents.update((list) => caughtUp(list, dependents.items));
        this.pets.update((list) => caughtUp(list, pets.items));
        this.vehicles.update((list) => caughtUp(list, vehicles.items));
      }),
      map(() => undefined),
    );
  }
}
