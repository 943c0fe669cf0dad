/*
 * Checks what the supplier form sends: the filled-in values of a new supplier, but only the
 * changes of a stored one, whose phones arrive masked.
 */
import { CondoContact } from '@app/models/contact';
import { SupplierForm } from './supplier-form';

const STORED = { _id: 's', firstName: 'Luz', lastName: 'do Sul', company: 'Luz S/A', phones: ['080****0116', '413***7000'], emails: [] };
/**
 * A stored supplier's form starts disabled, and Angular doesn't count a disabled group as valid,
 * so it's unlocked first.
 */
const open = () => {
  const form = new SupplierForm(new CondoContact(STORED));
  form.unlock();
  return form;
};

it('sends of a new supplier what was filled in', () => {
  const form = new SupplierForm();
  expect(form.group.valid).toBe(false);
  form.group.patchValue({ firstName: 'Al', lastName: 'Lo' });
  expect([form.group.valid, form.draft.read()]).toEqual([true, { firstName: 'Al', lastName: 'Lo', type: 'SUPPLIER' }]);
  // These 12 characters are one short of the minimum of 13.
  form.group.patchValue({ phones: '(41) 9876-54' });
  expect(form.group.valid).toBe(false);
  form.group.patchValue({ phones: '(41) 98765-4321' });
  expect(form.draft.read()).toMatchObject({ phones: ['41987654321'] });
});

it('leaves what nobody has changed, and masked values alone', () => {
  const form = open();
  // The masked phones stay disabled, so they're neither validated nor taken for a change.
  expect([form.group.valid, form.draft.changes()]).toEqual([true, {}]);
  form.group.patchValue({ company: '', emails: 'oi@luz.test' });
  expect(form.draft.changes()).toEqual({ company: '', emails: ['oi@luz.test'] });
});

it('keeps the further phones through every change of the first', () => {
  const form = open();
  // The clear values become the new state to compare with, so revealing alone changes nothing.
  form.reveal('phones', ['08005100116', '4133307000']);
  expect([form.group.value.phones, form.draft.changes()]).toEqual(['0800 510 0116', {}]);
  form.group.patchValue({ phones: '0800 510 0117' });
  expect(form.draft.changes()).toEqual({ phones: ['08005100117', '4133307000'] });
  // The emptied first phone is dropped and the second moves up.
  form.group.patchValue({ phones: '' });
  expect(form.draft.changes()).toEqual({ phones: ['4133307000'] });
});
