/*
 * Fills the form with a valid name and e-mail, overrides some fields, and checks the body that is
 * sent and whether the form is valid. Both tests start from the same defaults, so an outcome
 * depends on the fields that a case names.
 */
import { describe, expect, it } from 'vitest';
import { File } from '@app/models/file';
import { createPersonForm, personBody } from './person-form';

const fill = (values: object) => {
  const form = createPersonForm();
  form.patchValue({ name: 'Ana Souza', email: 'ana@casa.com', ...values });
  return form;
};

describe('the form of a new person', () => {
  it('sends bare numbers, and leaves out what is empty', () => {
    const form = fill({
      name: '  Ana  Maria de  Souza ',
      cpf: '529.982.247-25',
      passport: 'FX 123-456/7',
      phone2: '(11) 98765-4321',
      birthDate: '1990-02-28',
    });
    expect(personBody(form, new File('f1'))).toEqual({
      firstName: 'Ana',
      lastName: 'Maria de Souza',
      email: 'ana@casa.com',
      phones: ['11987654321'],
      ids: [
        { type: 'CPF', number: '52998224725' },
        { type: 'PASSPORT', number: 'FX1234567' },
      ],
      birthDate: '1990-02-28',
      picture: 'f1',
    });
    expect(personBody(fill({}), null)).toEqual({ firstName: 'Ana', lastName: 'Souza', email: 'ana@casa.com', phones: [], ids: [] });
  });

  // Each row changes one field at most. '(11) 3333-444' has 13 characters and falls one short of
  // the minimum of 14, while 26 digits exceed the 25 that an rg may have.
  it.each([
    [{}, true],
    [{ name: 'Ana ' }, false],
    [{ email: '' }, false],
    [{ cpf: '529.982.247-26' }, false],
    [{ cnpj: '11.222.333/0001-80' }, false],
    [{ phone3: '(11) 3333-444' }, false],
    [{ phone3: '(11) 3333-4444' }, true],
    [{ rg: '1'.repeat(26) }, false],
  ])('%j: valid %s', (values, valid) => {
    expect(fill(values).valid).toBe(valid);
  });
});
