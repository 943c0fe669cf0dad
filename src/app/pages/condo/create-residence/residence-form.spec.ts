/*
 * Checks the business form from typed text to the body that is sent, and then which single values
 * make it invalid. Both tests start from one helper that fills in what is required.
 */
import dayjs from '@app/util/dayjs';
import { describe, expect, it } from 'vitest';
import { createResidenceForm, RESIDENCE_FIELDS, residenceBody } from './residence-form';

/**
 * The given values come last and so replace the preset ones, which lets a case blank out a
 * required field.
 */
const fill = (values: Record<string, string>) => {
  const form = createResidenceForm(RESIDENCE_FIELDS.BUSINESS);
  form.patchValue({ number: '12', identification: 'Sala 12', ...values });
  return form;
};

describe('the form of a business unit', () => {
  it('sends numbers as digits, filled phones and e-mails as lists, and days as local midnights', () => {
    const form = fill({
      cnpj: '11.222.333/0001-81',
      phone1: '(11) 98765-4321',
      phone2: '(11) 3333-4444',
      email2: 'Ana@Empresa.com',
      startDate: '2030-05-01',
    });
    const body = residenceBody('BUSINESS', form.getRawValue());
    // Compares just the keys named here; further ones in the body don't matter.
    expect(body).toMatchObject({
      type: 'BUSINESS',
      cnpj: '11222333000181',
      phones: ['11987654321', '1133334444'],
      email1: '',
      emails: ['ana@empresa.com'],
      contract: { startDate: dayjs('2030-05-01').toISOString(), endDate: '', status: '' },
    });
    // The dates may stand inside `contract` but not beside it.
    expect(Object.keys(body)).not.toEqual(expect.arrayContaining(['startDate']));
  });

  // The first row proves the preset form valid, so each later row fails by its one value. The
  // phone has 17 characters where 15 are allowed.
  it.each([
    [{}, true],
    [{ identification: ' ' }, false],
    [{ phone1: '(119) 87654-32101' }, false],
    [{ email1: 'ana@empresa' }, false],
    [{ email1: 'ana@empresa.com ' }, false],
  ])('%j: valid %s', (values, valid) => {
    expect(fill(values).valid).toBe(valid);
  });
});
