/*
 * Shows the pets of a condo as a searchable list. The page describes in one `Register` how pets
 * are loaded, searched, edited and removed, and hands it to `condo-register`, which draws each pet
 * with the `#row` template given here. A tap on a row leads back into the register, which opens
 * its menu. Each entry into the page loads the list again.
 */
import { Component, inject } from '@angular/core';
import { map } from 'rxjs';
import { RecordRow } from '@app/components/record-row/record-row';
import { RowIcon } from '@app/components/record-row/row-icon';
import { injectCondo } from '@app/core/condo';
import { injectPage, Navigation } from '@app/core/navigation';
import { Pet } from '@app/models/pet';
import { CondoRegister } from '@app/pages/condo/register/condo-register';
import { WITH_PICTURE_AND_RESIDENCE } from '@app/pages/condo/register/query';
import { Register } from '@app/pages/condo/register/register';
import { PetService } from '@app/services/pet.service';
import { yearsSince } from '@app/util/dates';

/** Every pet of the condo. */
@Component({
  selector: 'condo-pets-page',
  imports: [CondoRegister, RecordRow, RowIcon],
  template: `
    <condo-register searchText="Pesquisar pet..." emptyText="Não há pets." [register]="register">
      <ng-template #row let-pet>
        <record-row
          [picture]="pet.picture"
          [emptyPicture]="emptyPicture"
          [enlargesEmpty]="true"
          [canOpen]="register.canWrite()"
          (open)="register.showActionSheet(pet)"
        >
          <strong>{{ joined(pet.specieLabel, pet.name) }}</strong>
          <span>{{ joined(pet.breed, pet.sexLabel) }}</span>
          <small>{{ joined(pet.birthDate && yearsSince(pet.birthDate) + ' ano(s)', pet.sizeLabel) }}</small>
          <small><row-icon name="home-outline" /> : {{ pet.residence?.identification || 'Não informada' }}</small>
        </record-row>
      </ng-template>
    </condo-register>
  `,
})
export class CondoPetsPage {
  readonly page = injectPage();

  private readonly condo = injectCondo();
  private readonly navigation = inject(Navigation);
  private readonly service = inject(PetService);

  protected readonly emptyPicture = Pet.EMPTY_PICTURE;
  protected readonly yearsSince = yearsSince;
  /**
   * Drops empty and missing parts before joining, so a pet with a breed but no sex label shows the
   * breed without a dangling dash.
   */
  protected readonly joined = (...texts: string[]) => texts.filter(Boolean).join(' - ');
  /**
   * Has to be created in a field initialiser, because the constructor of `Register` calls
   * `inject`.
   */
  protected readonly register = new Register<Pet>({
    thing: 'pet',
    load: () => this.service.get(this.condo._id, WITH_PICTURE_AND_RESIDENCE).pipe(map(({ items }) => items)),
    change: 'PETS-CHANGED',
    timeout: 20_000,
    pause: 600,
    // A pet without a residence yields `undefined` for the last text. With one, typing the name of
    // a unit finds its pets.
    textsOf: ({ name, sexLabel, sizeLabel, specieLabel, breed, residence }) => [
      name,
      sexLabel,
      sizeLabel,
      specieLabel,
      breed,
      residence?.identification,
    ],
    // Names the species in the menu and in the question before removing. The messages after a
    // removal use `thing`, as does the menu where a pet has no label.
    nounOf: ({ specieLabel }) => specieLabel,
    // Serves both cases: without a pet the form creates one, which the register puts first; with a
    // pet, the answer replaces the old record.
    openForm: (pet) => this.navigation.openModal('CreatePetPage', { pet }),
    removal: ({ _id }) => this.service.delete(this.condo._id, _id),
  });

  ionViewWillEnter(): void {
    void this.register.load();
  }
}
