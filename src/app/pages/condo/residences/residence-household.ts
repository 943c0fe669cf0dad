/*
 * Writes what people do with the records of a unit's home back into the state on show. Records
 * kept in signals pass through `add`, `replace` and `remove`, which take the signal as an argument
 * and so serve one list as well as another. Documents go another way: they belong to the residence
 * itself and are swapped on its plain property. Nothing here sends a request.
 */
import { Component, inject, input, WritableSignal } from '@angular/core';
import { DependentList } from '@app/components/household/dependent-list';
import { PetList } from '@app/components/household/pet-list';
import { ResidenceDocumentsListComponent } from '@app/components/household/residence-documents-list.component';
import { ResidenceEmergencyContactList } from '@app/components/household/residence-emergency-contact-list';
import { VehicleList } from '@app/components/household/vehicle-list';
import { injectCondo } from '@app/core/condo';
import { SessionService } from '@app/core/session.service';
import { File } from '@app/models/file';
import { Residence } from '@app/models/residence';
import { withRemoved, withReplaced } from '@app/util/lists';
import { Household } from './household';

type Entries<T> = WritableSignal<readonly T[]>;

/** What belongs to the home of a unit: the page's `Household`, and what the unit itself keeps. */
@Component({
  selector: 'residence-household',
  imports: [DependentList, PetList, ResidenceDocumentsListComponent, ResidenceEmergencyContactList, VehicleList],
  templateUrl: './residence-household.html',
})
export class ResidenceHousehold {
  readonly residence = input.required<Residence>();

  protected readonly household = inject(Household);
  protected readonly condo = injectCondo();
  protected readonly user = inject(SessionService).user!;

  /**
   * Takes the record out before it goes to the front, so adding one that the list already has
   * moves it up instead of showing it twice.
   */
  protected add<T extends { _id: string }>(entries: Entries<T>, record: T): void {
    entries.update((list) => [record, ...withRemoved(list, record)]);
  }

  protected replace<T extends { _id: string }>(entries: Entries<T>, record: T): void {
    entries.update((list) => withReplaced(list, record));
    // Others may have changed the rest of it while its form stood open.
    this.household.catchUp();
  }

  protected remove<T extends { _id: string }>(entries: Entries<T>, record: T): void {
    entries.update((list) => withRemoved(list, record));
  }

  /**
   * Assigns a new array instead of pushing into the old one, so a comparison by reference sees a
   * change, while the residence object stays the same.
   */
  protected addDocument(document: File): void {
    const residence = this.residence();
    residence.documents = [...residence.documents, document];
  }

  protected removeDocument(document: File): void {
    const residence = this.residence();
    residence.documents = withRemoved(residence.documents, document);
  }
}
