/*
 * Checks that filling the form survives a listener that empties the dependent fields, and that the
 * draft then reports real changes only.
 */
import { expect, it } from 'vitest';
import { DeviceRequest } from '@app/models/device-request';
import { DeviceRequestForm } from './device-request-form';

it('keeps what was asked for, though another unit empties its people and vehicles, and names only what is changed', () => {
  const unit = { _id: 'r', identification: '101A' };
  const form = new DeviceRequestForm();
  // Acts as NewRequestDevicesPage does. If fill() set the unit last, 'u' and 'v' would be wiped
  // here.
  form.group.controls.residence.valueChanges.subscribe(() => form.group.patchValue({ _user: '', condoVehicle: '' }));
  form.fill(new DeviceRequest({ type: 'TP', quantity: 2, requestDescription: '', user: 'u', condoVehicle: 'v', residence: unit }), unit);
  expect(form.draft.read()).toEqual({ type: 'TP', quantity: 2, requestDescription: '', user: 'u', condoVehicle: 'v', residence: 'r' });
  expect(form.draft.changes()).toEqual({});

  // A field yields text.
  form.group.patchValue({ quantity: '2', requestDescription: 'Para o portão', condoVehicle: '' });
  // The text '2' is read as the number 2, so quantity doesn't count as changed, while the emptied
  // vehicle is reported as null.
  expect(form.draft.changes()).toEqual({ requestDescription: 'Para o portão', condoVehicle: null });
});
