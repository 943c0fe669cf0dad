/*
 * Checks e-mail addresses, CPF and CNPJ numbers and other texts, and turns the answers into
 * Angular validation results. The plain checks return booleans, and `failUnless` makes null or a
 * keyed error of them. `unlessEmpty` and `conditionalValidator` wrap a rule, so that it runs only
 * when it applies.
 */
import { AbstractControl, ValidationErrors, ValidatorFn } from '@angular/forms';
import { digitsOf } from './formatters';

const WORD = String.raw`[^<>()[\]\\.,;:\s@"]+`;
const LOCAL_PART = String.raw`(?:${WORD}(?:\.${WORD})*|"[^]+")`;
const DOMAIN = String.raw`(?:\[\d{1,3}(?:\.\d{1,3}){3}\]|(?:[a-zA-Z\d-]+\.)+[a-zA-Z]{2,})`;
const EMAIL = new RegExp(`^${LOCAL_PART}@${DOMAIN}$`);

export function isValidEmail(email: string | null | undefined): boolean {
  // Null counts as an empty text, which the pattern refuses. Fields that may stay blank need
  // `optionalEmailValidator`.
  return EMAIL.test(email ?? '');
}

export function isValidCpf(cpf: string | null | undefined): boolean {
  const digits = Array.from(digitsOf(cpf ?? ''), Number);
  // Equal digits satisfy both check digits, so the set has to refuse them: eleven ones give the
  // sums 54 and 65, both leave 10, and 11 - 10 is 1 again.
  return digits.length === 11 && new Set(digits).size > 1 && checkDigit(digits, 9, 11) && checkDigit(digits, 10, 11);
}

export function isValidCnpj(cnpj: string | null | undefined): boolean {
  const digits = Array.from(digitsOf(cnpj ?? ''), Number);
  return digits.length === 14 && checkDigit(digits, 12, 9) && checkDigit(digits, 13, 9);
}

/** Modulo 11: the weights run from 2 upwards, right to left, and start again after the highest. */
function checkDigit(digits: number[], position: number, highestWeight: number): boolean {
  // With 12 digits and 9 as the highest weight, index 11 weighs 2, index 4 weighs 9 and index 3
  // weighs 2 again.
  const sum = digits
    .slice(0, position)
    .reduceRight((total, digit, index) => total + digit * (((position - 1 - index) % (highestWeight - 1)) + 2), 0);
  const rest = 11 - (sum % 11);
  // A remainder of 0 or 1 gives 11 or 10, which isn't a single digit and is written as 0.
  return digits[position] === (rest > 9 ? 0 : rest);
}

function failUnless(accepted: boolean, errorKey: string): ValidationErrors | null {
  return accepted ? null : { [errorKey]: { valid: false } };
}

export const FormValidators = {
  cpfValidator: (control: AbstractControl): ValidationErrors | null => failUnless(isValidCpf(control.value), 'validCpf'),

  cnpjValidator: (control: AbstractControl): ValidationErrors | null => failUnless(isValidCnpj(control.value), 'validCnpj'),

  emailValidator: (control: AbstractControl): ValidationErrors | null => failUnless(isValidEmail(control.value), 'emailValidator'),

  /** A first and a last name. */
  nameValidator: (control: AbstractControl<string | null | undefined>): ValidationErrors | null =>
    failUnless((control.value ?? '').split(' ').filter(Boolean).length > 1, 'nameValidator'),

  /** Applies a rule only while the predicate holds, for fields that depend on others of their form. */
  conditionalValidator:
    (predicate: () => boolean, validator: ValidatorFn, errorKey?: string): ValidatorFn =>
    (control) => {
      // A control without a parent passes. A change in another field doesn't run this again: the
      // control needs `updateValueAndValidity`.
      const errors = control.parent && predicate() ? validator(control) : null;
      return errors && errorKey ? { [errorKey]: errors } : errors;
    },
};

export function unlessEmpty(rule: ValidatorFn): ValidatorFn {
  return (control: AbstractControl) => (control.value ? rule(control) : null);
}

export const optionalEmailValidator = unlessEmpty(FormValidators.emailValidator);

/** `required` for texts that have to say something: blanks alone don't pass. */
export function requiredText({ value }: AbstractControl<string | null | undefined>): ValidationErrors | null {
  return value?.trim() ? null : { required: true };
}
