/*
 * Collects the details of a pet in one form group, with the picture kept beside it in a signal. On
 * opening, both are filled from the pet to edit or left mostly empty, and the draft starts from
 * there. The draft gets its content from body(), which joins the two and swaps the residence for
 * its id. Saving picks the request by whether the pet exists and whether its residence was
 * settled, then builds the Pet to close with from the form's own values.
 */
import { Component, inject, input, OnInit, signal } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonItem } from '@ionic/angular/ion-item';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { map, Observable } from 'rxjs';
import { FaceField } from '@app/components/face-field/face-field';
import { DateField } from '@app/components/form/date-field';
import { Field } from '@app/components/form/field';
import { choicesOf, SelectField } from '@app/components/form/select-field';
import { textControl } from '@app/components/form/text-control';
import { Group } from '@app/components/group/group';
import { injectCondo } from '@app/core/condo';
import { Draft } from '@app/core/draft';
import { injectPage } from '@app/core/navigation';
import { File } from '@app/models/file';
import { Pet, PetSexLabel, PetSizeLabel, PetSpeciesLabel } from '@app/models/pet';
import { Residence } from '@app/models/residence';
import { ResidenceField } from '@app/pages/condo/residence-picker/residence-field';
import type { PickedResidence } from '@app/pages/condo/residence-picker/residence-picker-modal';
import { HouseholdForm } from '@app/pages/modal/household-form/household-form';
import { PetService } from '@app/services/pet.service';
import { ResidenceService } from '@app/services/residence.service';
import { calendarDay, DAY } from '@app/util/dates';
import dayjs from '@app/util/dayjs';

/** Registers a pet or changes one, and closes with it. */
@Component({
  selector: 'page-create-pet',
  imports: [
    DateField,
    FaceField,
    Field,
    Group,
    HouseholdForm,
    IonItem,
    IonRadio,
    IonRadioGroup,
    ReactiveFormsModule,
    ResidenceField,
    SelectField,
  ],
  templateUrl: './create-pet-page.html',
})
export class CreatePetPage implements OnInit {
  /** The pet to edit. Without it, the form creates one. */
  readonly pet = input<Pet>();
  /** The residence, if it is settled. Otherwise the form asks for it. */
  readonly petResidence = input<Residence>();
  readonly page = injectPage<Pet>();

  private readonly petService = inject(PetService);
  private readonly residenceService = inject(ResidenceService);
  protected readonly condo = injectCondo();

  protected readonly picture = signal<File | null>(null);
  /**
   * Species and residence are the two required values; a pet can be saved without a name.
   */
  protected readonly form = new FormGroup({
    name: textControl(),
    specie: textControl(Validators.required),
    birthDate: textControl(),
    breed: textControl(),
    sex: textControl(),
    size: textControl(),
    residence: new FormControl<PickedResidence | null>(null, Validators.required),
  });

  protected readonly species = choicesOf(PetSpeciesLabel);
  /**
   * Pairs each control with its options, so it has to come after the form it takes the controls
   * from.
   */
  protected readonly choices = [
    { heading: 'Sexo', control: this.form.controls.sex, options: choicesOf(PetSexLabel) },
    { heading: 'Porte', control: this.form.controls.size, options: choicesOf(PetSizeLabel) },
  ];
  private readonly draft = new Draft(() => this.body());

  /**
   * Worked out once, when the page is created; it doesn't move on if the page stays open past
   * midnight.
   */
  protected readonly today = dayjs().format(DAY);
  protected readonly emptyPicture = Pet.EMPTY_PICTURE;

  ngOnInit(): void {
    const pet = this.pet();
    // The day and the residence come after the spread, so they override the pet's raw values. The
    // pet's own residence goes before the one passed in, and null leaves the required field unmet.
    // Keys of the pet that have no control are ignored by patchValue.
    this.form.patchValue({ ...pet, birthDate: calendarDay(pet?.birthDate), residence: pet?.residence ?? this.petResidence() ?? null });
    this.picture.set(pet?.picture ?? null);
    this.draft.start();
  }

  /**
   * An update sends empty texts too, so that clearing the breed reaches the server as ''. For a
   * new pet the same '' is filtered out, as is a missing picture id.
   */
  private body() {
    const { residence, ...fields } = this.form.getRawValue();
    const body = { ...fields, residence: residence?._id, picture: this.picture()?._id };
    // Of a new pet, what is empty isn't named.
    return this.pet() ? body : Object.fromEntries(Object.entries(body).filter(([, value]) => value));
  }

  protected readonly save = (): Observable<Pet> => {
    const [pet, picture, home] = [this.pet(), this.picture(), this.petResidence()];
    // The values are taken when save is called, so what is typed while the request runs doesn't
    // get into the returned pet.
    const { residence, ...fields } = this.form.getRawValue();
    // Here the residence and picture are whole objects, while the body names them by id.
    const saved = (_id: string) => new Pet({ ...pet, ...fields, _id, residence, picture });
    if (!pet) {
      // Needs a valid form, since a missing residence would break the reading of its id. The
      // answer gives the new pet its id.
      return this.residenceService.addPet(this.condo._id, residence!._id, this.draft).pipe(map(({ _id }) => saved(_id)));
    }
    // A settled residence takes the update through the residence's service, otherwise the pet's
    // own service does it.
    const updated = home
      ? this.residenceService.updatePet(this.condo._id, home._id, pet._id, this.draft)
      : this.petService.update(this.condo._id, pet._id, this.draft);
    return updated.pipe(map(() => saved(pet._id)));
  };
}
