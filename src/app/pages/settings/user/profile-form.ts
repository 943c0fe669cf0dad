/*
 * Turns a person's record into a form and the form back into the fields of a record.
 * createProfileForm sets up the controls, refill merges a later record into those nobody has
 * edited, and readProfile reads the result, which profileBody shapes for the service. Whether a
 * control is pristine matters throughout: it holds back the stricter rules and decides what refill
 * may overwrite.
 */
import { AbstractControl, FormControl, FormGroup, ValidationErrors, ValidatorFn, Validators } from '@angular/forms';
import { File } from '@app/models/file';
import { IdDocument } from '@app/models/id-document';
import { User } from '@app/models/user';
import { calendarDay } from '@app/util/dates';
import { FormValidators, isValidCpf, requiredText, unlessEmpty } from '@app/util/form-validators';
import { digitsOf, formatPhoneToShow } from '@app/util/formatters';

/**
 * Each name serves three times: as a control of the form, as a property of User and, in capitals,
 * as the type of the document. A new one needs all three.
 */
const DOCUMENTS = ['cpf', 'cnpj', 'rg', 'passport', 'ra'] as const;

export type ProfileForm = ReturnType<typeof createProfileForm>;

export function createProfileForm(user: User) {
  const text = (value: string, ...validators: ValidatorFn[]) => new FormControl(value, { nonNullable: true, validators });
  const name = (value: string) => text(value, ...[requiredText, Validators.minLength(3), Validators.maxLength(20)].map(onceEdited));
  // The lengths are those of the formatted text: "(41) 3322-4455" has 14 characters and "(11)
  // 98123-4567" has 15. An empty phone passes, because the minimum length ignores empty values.
  const phone = (value = '') => text(formatPhoneToShow(value), Validators.minLength(14), Validators.maxLength(15));
  const form = new FormGroup({
    email: new FormControl({ value: user.email, disabled: true }, { nonNullable: true }),
    firstName: name(user.firstName),
    lastName: name(user.lastName),
    cpf: text(user.cpf?.number ?? '', onceEdited(unlessEmpty(cpfRule))),
    cnpj: text(user.cnpj?.number ?? '', onceEdited(unlessEmpty(FormValidators.cnpjValidator))),
    rg: text(user.rg?.number ?? ''),
    passport: text(user.passport?.number ?? ''),
    ra: text(user.ra?.number ?? ''),
    phone: phone(user.phones[0]),
    phone2: phone(user.phones[1]),
    phone3: phone(user.phones[2]),
    birthDate: text(calendarDay(user.birthDate), Validators.required),
    occupation: text(user.occupation),
    maritalStatus: text(user.maritalStatus),
    panicWord: text(user.panicWord),
    specialNeeds: new FormControl(user.specialNeeds, { nonNullable: true }),
    specialNeedsDetails: text(user.specialNeedsDetails),
  });
  const { specialNeeds, specialNeedsDetails } = form.controls;
  // Also fires when refill sets the switch, not only when a person does.
  specialNeeds.valueChanges.subscribe((needed) => needed || specialNeedsDetails.setValue(''));
  return form;
}

/** Fills in a newer record around what was typed before it arrived. */
export function refill(form: ProfileForm, user: User): void {
  // A second form is made just for its values, so the newer record goes through the same
  // formatting as the first one did.
  for (const [name, { value }] of Object.entries(createProfileForm(user).controls)) {
    const control = form.get(name)!;
    // Setting a value from code leaves a control pristine, so a further refill can replace it
    // again.
    if (control.pristine) {
      control.setValue(value);
    }
  }
  const { specialNeeds, specialNeedsDetails } = form.controls;
  // The loop may have put the record's details back after the person had switched special needs
  // off.
  if (specialNeeds.dirty && !specialNeeds.value) {
    specialNeedsDetails.setValue('');
  }
}

/** The fields of the person's record as the form has them now. */
export function readProfile(form: ProfileForm, user: User) {
  const { firstName, lastName, birthDate, occupation, maritalStatus, specialNeeds, specialNeedsDetails, panicWord, ...rest } =
    form.getRawValue();
  // Empty phones are dropped, so the list may be shorter than three and positions can shift.
  const phones = [rest.phone, rest.phone2, rest.phone3].map(digitsOf).filter(Boolean);
  // A separate User takes the changes, and documents without a control come along from the stored
  // ids.
  const edited = new User({ ids: user.ids });
  for (const type of DOCUMENTS) {
    const stored = user[type];
    const number = rest[type];
    // The pictures show the document of the stored number.
    const pictures = stored && bare(stored.number) === bare(number) ? stored.pictures : [];
    edited[type] = new IdDocument({ type: type.toUpperCase(), number, pictures });
  }
  return {
    firstName,
    lastName,
    // An instant may fall on another day here than where it was stored.
    birthDate: birthDate === calendarDay(user.birthDate) ? user.birthDate : birthDate,
    phones,
    ids: edited.ids,
    occupation,
    maritalStatus,
    specialNeeds,
    specialNeedsDetails,
    panicWord,
  };
}

/** What the service gets of them. */
export const profileBody = ({ ids, ...fields }: ReturnType<typeof readProfile>, picture: File | null) => ({
  ...fields,
  ids: ids.filter(({ number }) => number).map((document) => document.createBackObject()),
  picture: picture?._id,
});

/** What was stored long ago, a surname such as Sá or a wrong number, keeps nobody from correcting their phone. */
function onceEdited(rule: ValidatorFn): ValidatorFn {
  // Pristine is looked up at each validation, so the rule starts to count with the first check
  // after an edit.
  return (control) => (control.pristine ? null : rule(control));
}

function cpfRule({ value }: AbstractControl<string>): ValidationErrors | null {
  return isValidCpf(value) ? null : { isValidCPF: true };
}

function bare(number: string): string {
  // Makes "529.982.247-25" and "52998224725" equal. Letters stay, and their case matters.
  return number.replace(/\W/g, '');
}
