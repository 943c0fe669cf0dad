/*
 * Edits one member of a household in a DependentForm and turns the saved result back into a full
 * Dependent. The inputs settle the starting values in ngOnInit, and from there the Draft reads the
 * form and the picture through one function, so both go out in the same body. A masked personal
 * value can be fetched in clear, which passes through the form before the draft learns of it.
 * Saving hands the draft to one of three requests, chosen by whether there is a dependent and
 * whether the residence was settled from outside.
 */
import { Component, inject, input, OnInit, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule } from '@angular/forms';
import { IonCheckbox } from '@ionic/angular/ion-checkbox';
import { map, Observable } from 'rxjs';
import { FaceField } from '@app/components/face-field/face-field';
import { DateField } from '@app/components/form/date-field';
import { Field } from '@app/components/form/field';
import { Masked } from '@app/components/form/masked';
import { RevealedFields } from '@app/core/clear-values';
import { injectCondo } from '@app/core/condo';
import { Draft } from '@app/core/draft';
import { injectPage } from '@app/core/navigation';
import { Dependent, PersonalField } from '@app/models/dependent';
import { File } from '@app/models/file';
import { Residence } from '@app/models/residence';
import { ResidenceField } from '@app/pages/condo/residence-picker/residence-field';
import { HouseholdForm } from '@app/pages/modal/household-form/household-form';
import { DependentService } from '@app/services/dependent.service';
import { ResidenceService } from '@app/services/residence.service';
import { DAY } from '@app/util/dates';
import dayjs from '@app/util/dayjs';
import { formatTypedCpf, formatTypedPhone } from '@app/util/formatters';
import { DependentForm } from './dependent-form';

/** Registers one of the family, or an employee in a business condo, or changes one, and closes with the record. */
@Component({
  selector: 'page-create-dependent',
  imports: [DateField, FaceField, Field, HouseholdForm, IonCheckbox, Masked, ReactiveFormsModule, ResidenceField],
  templateUrl: './create-dependent-page.html',
  styleUrl: './create-dependent-page.scss',
})
export class CreateDependentPage implements OnInit {
  /** The dependent to edit. Without it, the form creates one. */
  readonly dependent = input<Dependent>();
  /** The residence, if it is settled. Otherwise the form asks for it. */
  readonly dependentResidence = input<Residence>();
  readonly page = injectPage<Dependent>();

  private readonly dependentService = inject(DependentService);
  private readonly residenceService = inject(ResidenceService);
  protected readonly condo = injectCondo();

  protected readonly form = new DependentForm();
  protected readonly picture = signal<File | null>(null);
  /**
   * Must come after the form, since fields are set up in order. It is undefined until the checkbox
   * first changes or fill() patches it, which reads as no needs.
   */
  protected readonly hasNeeds = toSignal(this.form.group.controls.specialNeeds.valueChanges);
  private readonly draft = new Draft(() => this.form.body(this.picture()));
  private readonly revealed = new RevealedFields<PersonalField>();

  protected readonly today = dayjs().format(DAY);
  protected readonly formatCpf = formatTypedCpf;
  protected readonly formatPhone = formatTypedPhone;
  protected readonly revealBirthDate = () => this.enableFieldToEdit('birthDate');

  ngOnInit(): void {
    const [dependent, home] = [this.dependent(), this.dependentResidence()];
    if (dependent) {
      this.form.fill(dependent);
      this.picture.set(dependent.picture);
    } else if (!home) {
      // Opening puts the four controls into the validated group, so a wrong value typed there
      // blocks the form. Left empty, they don't.
      this.form.open('birthDate', 'phone', 'rg', 'cpf');
    }
    // A residence the dependent already has wins over the one passed in. Without either, the
    // required validator keeps the group invalid until one is picked.
    if (home && !dependent?.residence) {
      this.form.group.controls.residence.setValue(home);
    }
    // Comes last, when the body already holds the values filled in above.
    this.draft.start();
  }

  /**
   * False for a new dependent and for a value that is stored empty, as there is nothing to reveal.
   */
  protected isMasked(field: PersonalField): boolean {
    return !!this.dependent()?.[field] && !this.revealed.has(field);
  }

  /** Fetches the clear value, to be changed. */
  protected async enableFieldToEdit(field: PersonalField): Promise<void> {
    // The field counts in the validity even before the answer comes, and stays so if the request
    // fails. There must be a dependent by now, because its id is asked for below.
    this.form.open(field);
    const request = this.dependentService.getDependentUnmaskedField(this.condo._id, this.dependent()!._id, field);
    const value = await this.revealed.reveal(field, request);
    if (value !== undefined && this.form.show(field, value)) {
      // The draft gets the value as the body spells it, not as it came or is displayed: a phone
      // shown as (41) 99123-4567 is learnt as 41991234567. If somebody typed another value
      // meanwhile, show() returns false and nothing is learnt.
      this.draft.learn({ [field]: this.form.body(null)[field] });
    }
  }

  protected readonly save = (): Observable<Dependent> => {
    const [dependent, picture, home] = [this.dependent(), this.picture(), this.dependentResidence()];
    const { residence } = this.form.group.getRawValue();
    // The order of the spreads matters: the draft overrides the old values, then the residence and
    // picture objects replace the bare ids that the body holds.
    const saved = (_id: string) => new Dependent({ ...dependent, ...this.draft.read(), _id, residence, picture });
    if (!dependent) {
      // The residence can be asserted because the group requires one, so save must run on a valid
      // form.
      return this.residenceService.addDependent(this.condo._id, residence!._id, this.draft).pipe(map(({ _id }) => saved(_id)));
    }
    const updated = home
      ? this.residenceService.updateDependent(this.condo._id, home._id, dependent._id, this.draft)
      : this.dependentService.update(this.condo._id, dependent._id, this.draft);
    return updated.pipe(map(() => saved(dependent._id)));
  };
}
