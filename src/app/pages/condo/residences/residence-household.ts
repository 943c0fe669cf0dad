import { Component, inject, input, WritableSignal } from '@angular/core';
import { VehicleList } from '@app/components/household/vehicle-list';
import { injectCondo } from '@app/core/condo';
import { SessionService } from '@app/core/session.service';
import { Residence } from '@app/models/residence';
import { withRemoved, withReplaced } from '@app/util/lists';
import { Household } from './household';

type Entries<T> = WritableSignal<readonly T[]>;

/** What belongs to the home of a unit: the page's `Household`, and what the unit itself keeps. */
@Component({
  selector: 'residence-household',
  imports: [VehicleList],
  templateUrl: './residence-household.html',
})
export class ResidenceHousehold {
  readonly residence = input.required<Residence>();

  protected readonly household = inject(Household);
  protected readonly condo = injectCondo();
  protected readonly user = inject(SessionService).user!;

  protected add<T>(entries: Entries<T>, record: T): void {
    entries.update((list) => [record, ...list]);
  }

  protected replace<T extends { _id: string }>(entries: Entries<T>, record: T): void {
    entries.update((list) => withReplaced(list, record));
  }

  protected remove<T extends { _id: string }>(entries: Entries<T>, record: T): void {
    entries.update((list) => withRemoved(list, record));
  }
}
