/*
 * Checks the validators for CPF, CNPJ, e-mail and full names, and the one that applies another
 * rule on a condition. The first three are plain functions on strings, the others take a form
 * control and return null or an error object.
 */
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { describe, expect, it } from 'vitest';
import { FormValidators, isValidCnpj, isValidCpf, isValidEmail, optionalEmailValidator } from './form-validators';

describe('form validators', () => {
  it.each([
    [isValidCpf, ['529.982.247-25', '12345678909'], ['', '529.982.247-24', '5299822472', '000.000.000-00', '11111111111']],
    [isValidCnpj, ['00.000.000/0000-00', '12.345.678/0001-95', '11222333000181'], ['1234567800019', '12345678000194']],
    [
      isValidEmail,
      ['ana+casa@mail.x.com.br', 'ana@[127.0.0.1]', '"a b"@x.com'],
      [undefined, '', 'ana@x.c', 'a..b@x.com', 'a b@x.com', 'ana@localhost', 'ana@x.com '],
    ],
  ])('%o', (accepts, right, wrong) => {
    // Filtering instead of asserting one by one makes a failure list the very values that were
    // judged wrongly.
    expect(right.filter((value) => !accepts(value))).toEqual([]);
    expect(wrong.filter((value) => accepts(value))).toEqual([]);
  });

  it('asks for a first and a last name', () => {
    // A trailing space makes no second name, while two spaces between names do no harm.
    const errors = ['Maria', 'Maria ', null, 'Maria  Silva'].map((name) => FormValidators.nameValidator(new FormControl(name)));
    const refused = { nameValidator: { valid: false } };
    expect(errors).toEqual([refused, refused, refused, null]);
  });

  it('lets an optional e-mail be empty, not wrong', () => {
    expect(optionalEmailValidator(new FormControl(''))).toBeNull();
    expect(optionalEmailValidator(new FormControl('ana'))).toEqual({ emailValidator: { valid: false } });
  });

  it('applies a conditional rule only in a form and while its condition holds', () => {
    let needed = true;
    const plate = new FormControl(
      '',
      FormValidators.conditionalValidator(() => needed, Validators.required, 'plate'),
    );
    expect(plate.errors).toBeNull();
    // The group becomes the control's parent but doesn't validate it anew, hence the explicit
    // update next.
    new FormGroup({ plate });
    plate.updateValueAndValidity();
    expect(plate.errors).toEqual({ plate: { required: true } });
    // Changing the variable triggers nothing; the condition is read again at the next validation.
    needed = false;
    plate.updateValueAndValidity();
    expect(plate.errors).toBeNull();
  });
});
