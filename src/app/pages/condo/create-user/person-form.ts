/*
 * Builds the form for a new person and turns its values into the body for the service. The
 * controls may hold dots, brackets and spaces; personBody strips them only while it makes the
 * body, so the form itself stays as it is. It doesn't check validity: a blank name would leave
 * firstName undefined, so the form has to be valid first. The chosen residenceRole is not part of
 * the body.
 */
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { textControl } from '@app/components/form/text-control';
import { File } from '@app/models/file';
import { IdDocumentType } from '@app/models/id-document';
import { RESIDENCE_ROLES, ResidenceRole } from '@app/models/residence-role';
import { FormValidators, unlessEmpty } from '@app/util/form-validators';
import { digitsOf } from '@app/util/formatters';

export type PersonForm = ReturnType<typeof createPersonForm>;

/** A new person as the service takes one. */
export interface PersonBody {
  firstName: string;
  lastName: string;
  email: string;
  phones: string[];
  ids: { type: IdDocumentType; number: string }[];
  birthDate?: string;
  picture?: string;
  occupation?: string;
  maritalStatus?: string;
}

export function createPersonForm() {
  const code = () => textControl(Validators.maxLength(25));
  // '(11) 3333-4444' has 14 characters and '(11) 98765-4321' has 15. An empty phone passes too, as
  // minLength ignores empty values.
  const phone = () => textControl(Validators.minLength(14), Validators.maxLength(15));
  return new FormGroup({
    name: textControl(FormValidators.nameValidator),
    email: textControl(Validators.email, FormValidators.emailValidator),
    cpf: textControl(unlessEmpty(FormValidators.cpfValidator)),
    cnpj: textControl(unlessEmpty(FormValidators.cnpjValidator)),
    rg: code(),
    passport: code(),
    ra: code(),
    birthDate: textControl(),
    phone: phone(),
    phone2: phone(),
    phone3: phone(),
    maritalStatus: textControl(),
    occupation: textControl(),
    residenceRole: new FormControl<ResidenceRole>(RESIDENCE_ROLES.OWNER_AND_RESIDENT, { nonNullable: true }),
  });
}

export function personBody(form: PersonForm, picture: File | null): PersonBody {
  const { name, email, cpf, cnpj, rg, passport, ra, birthDate, phone, phone2, phone3, occupation, maritalStatus } = form.getRawValue();
  // Doubled or outer spaces give empty parts, which are dropped: '  Ana  Maria de  Souza ' becomes
  // 'Ana' and 'Maria de Souza'.
  const [firstName, ...lastNames] = name.split(' ').filter(Boolean);
  const ids: PersonBody['ids'] = [
    { type: 'CPF', number: digitsOf(cpf) },
    { type: 'CNPJ', number: digitsOf(cnpj) },
    { type: 'RG', number: digitsOf(rg) },
    { type: 'PASSPORT', number: signsOf(passport) },
    { type: 'RA', number: signsOf(ra) },
  ];
  return {
    firstName,
    lastName: lastNames.join(' '),
    email,
    phones: [phone, phone2, phone3].map(digitsOf).filter(Boolean),
    ids: ids.filter(({ number }) => number),
    birthDate: birthDate || undefined,
    picture: picture?._id,
    occupation: occupation || undefined,
    maritalStatus: maritalStatus || undefined,
  };
}

/**
 * Keeps unaccented letters, digits and asterisks: 'FX 123-456/7' becomes 'FX1234567'.
 */
function signsOf(text: string): string {
  return text.replace(/[^*a-zA-Z\d]/g, '');
}
