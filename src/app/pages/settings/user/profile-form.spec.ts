/*
 * Covers the way of a person's record into the form and back out: what comes back unchanged, what
 * gets normalised, when rules apply and how a newer record is merged in. The tests work on real
 * controls and set pristine or dirty by hand, since setting a value from code doesn't mark a
 * control as edited.
 */
import { User } from '@app/models/user';
import { createProfileForm, readProfile, refill } from './profile-form';

const person = () =>
  new User({
    _id: 'u1',
    firstName: 'Rita',
    lastName: 'Prado',
    phones: ['11981234567'],
    birthDate: '1990-03-01T03:00:00.000Z',
    ids: [
      { type: 'CPF', number: '52998224725', pictures: [{ _id: 'cpf-picture' }] },
      { type: 'DRIVER_LICENCE', number: '77', pictures: [{ _id: 'licence-picture' }] },
      { type: 'RG', number: '123', pictures: [{ _id: 'rg-picture' }] },
    ],
  });

describe('the profile form', () => {
  it('keeps the pictures of a document until its number changes, and leaves the record alone', () => {
    const user = person();
    const form = createProfileForm(user);
    // The same number with punctuation, so its picture has to stay.
    form.controls.cpf.setValue('529.982.247-25');
    form.patchValue({ rg: '456', passport: 'FX100' });

    const { ids } = readProfile(form, user);

    // Stored documents keep their places, and the types that were missing follow in the order of
    // the form, with an empty number if nothing was typed.
    expect(ids.map(({ type, number, pictures }) => [type, number, pictures.map(({ _id }) => _id)])).toEqual([
      ['CPF', '529.982.247-25', ['cpf-picture']],
      ['DRIVER_LICENCE', '77', ['licence-picture']],
      ['RG', '456', []],
      ['CNPJ', '', []],
      ['PASSPORT', 'FX100', []],
      ['RA', '', []],
    ]);
    // Reading the form mustn't write into the record, which later serves as the basis for
    // comparison.
    expect(user.rg?.number).toBe('123');
    expect(user.ids).toHaveLength(3);
  });

  it('gives the day of birth back as it came until another is picked, and phones as digits without gaps', () => {
    const user = person();
    const form = createProfileForm(user);
    // The emptied first phone drops out and the third moves up, so a single number is left.
    form.patchValue({ phone: '', phone3: '(41) 3322-4455' });
    expect(readProfile(form, user)).toMatchObject({ birthDate: '1990-03-01T03:00:00.000Z', phones: ['4133224455'] });

    form.patchValue({ birthDate: '1990-03-07' });
    expect(readProfile(form, user).birthDate).toBe('1990-03-07');
  });

  it('accepts names and a wrong CPF as they were stored until somebody edits them', () => {
    // One name is shorter than 3 characters and the other longer than 20, and both pass while
    // pristine.
    const { cpf, firstName, lastName } = createProfileForm(
      new User({ firstName: 'Li', lastName: 'dos Santos Oliveira Pereira', ids: [{ type: 'CPF', number: '123' }] }),
    ).controls;
    expect([cpf, firstName, lastName].map(({ valid }) => valid)).toEqual([true, true, true]);

    // The mark has to come first: the rules run on setValue, and markAsDirty alone doesn't start
    // them.
    lastName.markAsDirty();
    lastName.setValue('dos Santos de Oliveira');
    expect(lastName.errors).toHaveProperty('maxlength');

    cpf.markAsDirty();
    cpf.setValue('1234');
    expect(cpf.errors).toEqual({ isValidCPF: true });

    cpf.setValue('');
    expect(cpf.valid).toBe(true);
  });

  it('forgets the details of special needs that are switched off', () => {
    const { specialNeeds, specialNeedsDetails } = createProfileForm(
      new User({ specialNeeds: true, specialNeedsDetails: 'Rampa' }),
    ).controls;
    specialNeeds.setValue(false);
    expect(specialNeedsDetails.value).toBe('');
  });

  it('takes in a newer record around what was typed', () => {
    const form = createProfileForm(new User({ specialNeeds: true, specialNeedsDetails: 'Rampa' }));
    const { firstName, occupation, specialNeeds } = form.controls;
    for (const control of [occupation, specialNeeds]) control.markAsDirty();
    occupation.setValue('Marceneira');
    specialNeeds.setValue(false);

    // The details were emptied by the switch and not by hand, so they are still pristine and take
    // "Rampa" from the record. refill has to empty them again.
    refill(form, new User({ firstName: 'Rita', occupation: 'Professora', specialNeeds: true, specialNeedsDetails: 'Rampa' }));

    expect(firstName.value).toBe('Rita');
    expect(readProfile(form, new User())).toMatchObject({ occupation: 'Marceneira', specialNeeds: false, specialNeedsDetails: '' });
  });
});
