import { Directive } from '@angular/core';
import { FormControl, Validators } from '@angular/forms';
import { idOf } from '@app/models/entity';
import { Occurrence } from '@app/models/occurrence';
import { OccurrenceFormBase } from './occurrence-form-base';

/** The form of a post that a person files from a unit of theirs: without a unit there is nothing to send. */
@Directive()
export abstract class ResidentFormBase extends OccurrenceFormBase {
  protected readonly userResidences = this.user.getResidences();
  protected readonly residence = new FormControl(idOf(this.userResidences[0]), { nonNullable: true, validators: Validators.required });
  protected readonly fields = {
    title: this.title,
    description: this.description,
    residence: this.residence,
    residences: this.userResidences.map(({ _id, identification }) => ({ value: _id, label: identification })),
    /** The unit of the edited post, which may be none of the person's own any more. */
    filedFrom: '',
  };

  constructor() {
    super();
    this.occurrenceForm.addControl('residence', this.residence);
  }

  protected override editOccurrence(occurrence: Occurrence): void {
    super.editOccurrence(occurrence);
    if (occurrence.residence) {
      this.residence.setValue(occurrence.residence._id);
      this.fields.filedFrom = occurrence.residence.identification;
    }
  }
}

export type ResidentFormFields = ResidentFormBase['fields'];
