/*
 * Draws the pets of a residence and tells the inherited add, edit and remove steps which form to
 * open, which request to send and what to call a pet. Those steps send their results through
 * `events` to the parent, which owns the array in `pets` and passes a new one.
 */
import { Component, inject, input, output } from '@angular/core';
import { map, Observable } from 'rxjs';
import { RecordRow } from '@app/components/record-row/record-row';
import { Pet } from '@app/models/pet';
import { ResidenceService } from '@app/services/residence.service';
import { yearsSince } from '@app/util/dates';
import { HouseholdList } from './household-list';
import { HouseholdRegister } from './household-register';

/** The pets of a residence. */
@Component({
  selector: 'app-pet-list',
  imports: [HouseholdList, RecordRow],
  template: `
    <household-list heading="Pets" things="pets" [isEmpty]="!pets().length" [canWrite]="hasWriteAccess()" (add)="create()">
      @for (pet of pets(); track pet) {
        <record-row [picture]="pet.picture" [emptyPicture]="emptyPicture" [canOpen]="hasWriteAccess()" (open)="showOptions(pet)">
          <strong>{{ nameOf(pet) }}</strong>
          <span>{{ factsOf(pet) }}</span>
        </record-row>
      }
    </household-list>
  `,
})
export class PetList extends HouseholdRegister<Pet> {
  readonly pets = input<readonly Pet[]>([]);

  readonly petCreated = output<Pet>();
  readonly petUpdated = output<Pet>();
  readonly petDeleted = output<Pet>();
  /**
   * Must stand below the three outputs: field initializers run in order, and this one reads them.
   */
  protected readonly events = { created: this.petCreated, updated: this.petUpdated, deleted: this.petDeleted };

  private readonly service = inject(ResidenceService);
  protected readonly emptyPicture = Pet.EMPTY_PICTURE;

  protected nameOf({ name, specieLabel, breed }: Pet): string {
    return [name, specieLabel, breed].filter(Boolean).join(' - ');
  }

  /**
   * With 3 years, the size "Médio" and the sex "Macho" this gives "3 ano(s) - Médio - Macho";
   * without the size it is "3 ano(s) Macho".
   */
  protected factsOf({ birthDate, sizeLabel, sexLabel }: Pet): string {
    // Without a birth date `age` stays falsy and drops out below. Zero years still gives the text
    // "0 ano(s)", which is kept.
    const age = birthDate && `${yearsSince(birthDate)} ano(s)`;
    // Only the size stands between dashes.
    return [age, sizeLabel, sexLabel].filter(Boolean).join(sizeLabel ? ' - ' : ' ');
  }

  protected nounOf({ specieLabel }: Pet): string {
    return specieLabel;
  }

  protected openForm(pet?: Pet): Promise<Pet | undefined> {
    return this.navigation.openModal('CreatePetPage', { pet, petResidence: this.residence() });
  }

  protected removal(pet: Pet): Observable<Pet> {
    return this.service.removePet(this.condo()._id, this.residence()!._id, pet._id).pipe(map(() => pet));
  }
}
