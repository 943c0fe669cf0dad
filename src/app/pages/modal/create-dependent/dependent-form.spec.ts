/*
 * Checks the two promises of DependentForm: masked values travel back unharmed, and a personal
 * value affects validity once it is opened. Both cases start from the same masked record and look
 * at the body or the group's validity after each change.
 */
import { describe, expect, it } from 'vitest';
import { Dependent } from '@app/models/dependent';
import { DependentForm } from './dependent-form';

const masked = new Dependent({
  _id: 'd1',
  name: 'Clara',
  birthDate: '3000-06-15',
  phone: '419****4567',
  cpf: '***533447**',
  rg: '12*',
  specialNeeds: true,
  specialNeedsDetails: 'Cadeira de rodas',
  residence: 'r1',
});

describe('the form of a dependent', () => {
  it('sends masked values back as they came, and what was opened as it stands by now', () => {
    const form = new DependentForm();
    form.fill(masked);
    form.open('phone');
    form.show('phone', '41991234567');
    // Unticking the needs resets their details, hence the empty text in the body below.
    form.group.controls.specialNeeds.setValue(false);
    expect(form.group.valid).toBe(true);
    expect(form.body(null)).toEqual({
      picture: null,
      name: 'Clara',
      birthDate: '3000-06-15',
      specialNeeds: false,
      specialNeedsDetails: '',
      kinship: '',
      rg: '12*',
      cpf: '***.533.447-**',
      phone: '41991234567',
      residence: 'r1',
    });
  });

  it('lets only opened personal values hold back the rest', () => {
    const form = new DependentForm();
    form.fill(masked);
    // The number is too short, but its control isn't in the group yet, so the group stays valid.
    form.personal.cpf.setValue('123.45');
    expect(form.group.valid).toBe(true);
    form.open('cpf');
    expect(form.group.valid).toBe(false);
    form.personal.cpf.setValue('');
    expect(form.group.valid).toBe(true);
    // Stars mixed with new digits open the field by themselves, with no call of open().
    form.personal.phone.setValue('(41) 9****-0000');
    expect(form.group.valid).toBe(false);
    form.personal.phone.setValue('(41) 99123-0000');
    expect(form.group.valid).toBe(true);
  });
});
