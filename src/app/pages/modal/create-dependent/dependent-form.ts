import { FormControl, FormGroup, FormRecord, ValidatorFn, Validators } from '@angular/forms';
import { textControl } from '@app/components/form/text-control';
import { Dependent, PersonalField } from '@app/models/dependent';
import { File } from '@app/models/file';
import type { PickedResidence } from '@app/pages/condo/residence-picker/residence-picker-modal';
import { calendarDay } from '@app/util/dates';
import { formatPhoneToShow, formatTypedCpf } from '@app/util/formatters';
import { isReplaceable, wholeValue } from '@app/util/masked';

/** How a personal value stands in its field. */
const SHOWN: Record<PersonalField, (stored: string) => string> = {
  birthDate: (day) => calendarDay(day),
  phone: formatPhoneToShow<string>,
  rg: (rg) => rg,
  cpf: formatTypedCpf,
};

/**
 * The form of a dependent. A personal value may be masked, and is sent back as it is. So only those that people have
 * opened can hold back the rest, and those of which only a part was typed over: nobody can tell what the stars stand for.
 */
export class DependentForm {
  /** The values as they came. */
  private readonly known: Partial<Record<PersonalField, string>> = {};
  readonly personal: Record<PersonalField, FormControl<string>> = {
    birthDate: textControl(),
    phone: textControl(this.isWhole('phone'), Validators.minLength(14), Validators.maxLength(15)),
    rg: textControl(this.isWhole('rg'), Validators.maxLength(30)),
    cpf: textControl(this.isWhole('cpf'), Validators.minLength(14), Validators.maxLength(14)),
  };
  readonly group = new FormGroup({
    name: textControl(Validators.required),
    kinship: textControl(),
    specialNeeds: new FormControl(false, { nonNullable: true }),
    specialNeedsDetails: textControl(),
    residence: new FormControl<PickedResidence | null>(null, Validators.required),
    opened: new FormRecord<FormControl<string>>({}),
  });

  constructor() {
    const { specialNeeds, specialNeedsDetails } = this.group.controls;
    specialNeeds.valueChanges.subscribe((hasNeeds) => !hasNeeds && specialNeedsDetails.reset());
    for (const field of Object.keys(SHOWN) as PersonalField[]) {
      this.personal[field].valueChanges.subscribe(() => this.personal[field].hasError('partly') && this.open(field));
    }
  }

  fill(dependent: Dependent): void {
    this.group.patchValue(dependent);
    for (const field of Object.keys(SHOWN) as PersonalField[]) this.show(field, dependent[field]);
  }

  /** Puts a value as it is stored in place of the masked one, unless somebody typed another meanwhile. Says whether it did. */
  show(field: PersonalField, stored: string): boolean {
    const isUntouched = isReplaceable(this.personal[field].value, this.known[field]);
    if (isUntouched) {
      this.known[field] = stored && SHOWN[field](stored);
      this.personal[field].setValue(this.known[field]);
    }
    return isUntouched;
  }

  /** From now on the value must be right. */
  open(...fields: PersonalField[]): void {
    for (const field of fields) this.group.controls.opened.addControl(field, this.personal[field]);
  }

  private isWhole(field: PersonalField): ValidatorFn {
    return wholeValue((value) => value === this.known[field]);
  }

  body(picture: File | null) {
    const { name, kinship, specialNeeds, specialNeedsDetails, residence } = this.group.getRawValue();
    const { birthDate, phone, rg, cpf } = this.personal;
    return {
      picture: picture?._id ?? null,
      name,
      birthDate: birthDate.value,
      specialNeeds,
      specialNeedsDetails,
      kinship,
      rg: rg.value,
      cpf: cpf.value,
      phone: phone.value.replace(/[^\d*]/g, ''),
      residence: residence?._id,
    };
  }
}
