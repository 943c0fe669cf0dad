/*
 * Describes the fields of a new unit for each type of condo, and turns them into a form and later
 * into a request body. The same descriptions serve the page and the form, so a field added to a
 * list gets its control and its rules with it. Values for apartments and houses go out as they
 * stand, while those of business units are cleaned and regrouped first.
 */
import { FormControl, FormGroup, ValidatorFn, Validators } from '@angular/forms';
import dayjs from '@app/util/dayjs';
import { ErrorTexts } from '@app/components/form/errors';
import { textControl } from '@app/components/form/text-control';
import { CondoType } from '@app/models/condo';
import { Json } from '@app/models/entity';
import { optionalEmailValidator, requiredText } from '@app/util/form-validators';
import { digitsOf, formatAnyTypedPhone, formatCnpj } from '@app/util/formatters';

export interface ResidenceField {
  /**
   * Serves both as the key of the control and as the key in the body, so renaming it changes what
   * is sent.
   */
  name: string;
  label: string;
  kind?: 'cep' | 'date';
  type?: 'tel' | 'email';
  rules?: ValidatorFn[];
  /**
   * Keyed by the names under which Angular reports errors, which are lower case: `minlength`, not
   * `minLength`.
   */
  errors?: ErrorTexts;
  mask?: (text: string) => string;
}

/**
 * Meant to be spread into a field. It uses `requiredText`, which also turns down a value of
 * nothing but spaces.
 */
const required = (error: string): Partial<ResidenceField> => ({ rules: [requiredText], errors: { required: error } });

const NUMBER: ResidenceField = { name: 'number', label: 'Número*', ...required('* Número é obrigatório') };
const IDENTIFICATION: ResidenceField = { name: 'identification', label: 'Identificação*', ...required('* Identificação é obrigatória') };
const EXTENSION_LINE: ResidenceField = { name: 'extensionLine', label: 'Ramal' };
const NOTES: ResidenceField = { name: 'obs', label: 'Observações' };
/**
 * Shared by three errors, so an incomplete CEP reads the same as a missing one.
 */
const CEP_ERROR = '* CEP é obrigatório';

/**
 * The limit counts the mask as well: "(11) 98765-4321" has exactly 15 characters.
 */
const phone = (name: string, label: string): ResidenceField => ({
  name,
  label,
  type: 'tel',
  mask: formatAnyTypedPhone,
  rules: [Validators.maxLength(15)],
});
const email = (name: string, label: string): ResidenceField => ({ name, label, type: 'email', rules: [optionalEmailValidator] });

/** What is asked of a new unit, from top to bottom. */
export const RESIDENCE_FIELDS: Readonly<Record<CondoType, readonly ResidenceField[]>> = {
  // A condo of one building has no blocks to name.
  APARTMENT: [NUMBER, { name: 'block', label: 'Bloco*' }, IDENTIFICATION, EXTENSION_LINE, NOTES],
  HOUSE: [
    {
      name: 'zipCode',
      label: 'CEP*',
      kind: 'cep',
      rules: [Validators.required, Validators.minLength(9), Validators.maxLength(9)],
      errors: { required: CEP_ERROR, minlength: CEP_ERROR, maxlength: CEP_ERROR },
    },
    { name: 'address', label: 'Rua*', ...required('* Rua é obrigatório') },
    { ...NUMBER, type: 'tel' },
    { name: 'block', label: 'Quadra' },
    { name: 'lot', label: 'Lote' },
    IDENTIFICATION,
    EXTENSION_LINE,
    NOTES,
  ],
  BUSINESS: [
    NUMBER,
    { name: 'block', label: 'Bloco' },
    IDENTIFICATION,
    EXTENSION_LINE,
    { name: 'company', label: 'Empresa' },
    { name: 'lineOfWork', label: 'Ramo' },
    { name: 'cnpj', label: 'CNPJ', type: 'tel', mask: formatCnpj, rules: [Validators.maxLength(18)] },
    { name: 'lessee', label: 'Locatário' },
    phone('phone1', 'Telefone 1'),
    phone('phone2', 'Telefone 2'),
    email('email1', 'Email 1'),
    email('email2', 'Email 2'),
    { name: 'startDate', label: 'Ínicio do contrato', kind: 'date' },
    { name: 'endDate', label: 'Término do contrato', kind: 'date' },
    NOTES,
  ],
};

export type ResidenceForm = FormGroup<Record<string, FormControl<string>>>;

export function createResidenceForm(fields: readonly ResidenceField[]): ResidenceForm {
  // A field without rules gets a control without validators. Names have to differ within a list,
  // since a later field would replace an earlier one of the same name.
  return new FormGroup(Object.fromEntries(fields.map(({ name, rules = [] }) => [name, textControl(...rules)])));
}

/** The new unit as the service takes it. */
export function residenceBody(type: CondoType, form: Record<string, string>): Json {
  if (type !== 'BUSINESS') {
    return { ...form, type };
  }
  // The two dates are taken out here so that they appear just inside `contract`, as midnights.
  const { startDate, endDate, ...body } = form;
  // The inner call gathers the phones and the outer one the e-mails from its result. The keys
  // after the spread replace the typed ones, so the CNPJ "11.222.333/0001-81" goes out as
  // "11222333000181".
  return {
    ...gather(gather(body, 'phones', ['phone1', 'phone2'], digitsOf), 'emails', ['email1', 'email2'], (address) =>
      address.trim().toLowerCase(),
    ),
    cnpj: digitsOf(body['cnpj']),
    contract: { startDate: midnight(startDate), endDate: midnight(endDate), status: '' },
    type,
  };
}

/** Filled fields become one list; blank ones stay as they are. */
function gather(body: Json, list: string, names: string[], clean: (text: string) => string): Json {
  // With an empty `phone1` and "(11) 3333-4444" in `phone2`, just the second is filled: the result
  // has `phones: ['1133334444']`, keeps `phone1: ''` and drops `phone2`.
  const filled = names.filter((name) => body[name]);
  const rest = Object.entries(body).filter(([name]) => !filled.includes(name));
  // If nothing is filled, the list is left out altogether instead of being sent empty.
  return { ...Object.fromEntries(rest), ...(filled.length ? { [list]: filled.map((name) => clean(body[name])) } : {}) };
}

function midnight(day: string): string {
  // An empty day stays empty and isn't parsed. A day without a time is read as local, so at three
  // hours behind UTC "2030-05-01" becomes "2030-05-01T03:00:00.000Z".
  return day && dayjs(day).toISOString();
}
