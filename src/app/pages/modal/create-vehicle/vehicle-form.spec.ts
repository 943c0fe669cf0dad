/*
 * Tries the rules that tie plate, chassis and type to each other, then the body built from the
 * form. The table sets the type last, so a pass also depends on both fields being checked again
 * when the type changes.
 */
import { describe, expect, it } from 'vitest';
import { File } from '@app/models/file';
import { createVehicleForm, vehicleBody } from './vehicle-form';

describe('the form of a vehicle', () => {
  // The last two columns say whether the plate and the chassis are valid. AB is too short for a
  // plate, yet it is enough to free the chassis from being required.
  it.each([
    ['CAR', '', '', false, false],
    ['CAR', 'ABC1D23', '', true, true],
    ['CAR', '', '9BRBLWHEXG0107721', true, true],
    ['CAR', 'AB', '', false, true],
    ['CAR', 'ABC1D23', '9BRBLW', true, false],
    ['BICYCLE', '', '', true, false],
    ['BICYCLE', 'ABC', '', true, true],
  ] as const)('asks a %s with plate "%s" and chassis "%s" for what it lacks', (type, plate, chassis, isPlateFine, isChassisFine) => {
    const { controls } = createVehicleForm();
    controls.plate.setValue(plate);
    controls.chassis.setValue(chassis);
    controls.type.setValue(type);
    expect([controls.plate.valid, controls.chassis.valid]).toEqual([isPlateFine, isChassisFine]);
  });

  it('drops the brand with the type, and names in an update what it empties', () => {
    const form = createVehicleForm();
    form.patchValue({ brand: 'HONDA', plate: 'abc1d23', model: 'Fit' });
    form.controls.type.setValue('TRUCK');
    // An exact match: colour, pictures, person and residence must be absent, not merely empty.
    expect(vehicleBody(form, [], true)).toEqual({ type: 'TRUCK', brand: '', plate: 'ABC1D23', chassis: '', model: 'Fit' });
    expect(vehicleBody(form, [], false)).toMatchObject({ pictures: [], user: null, color: '' });
    const picture = new File('f1');
    expect(vehicleBody(form, [picture], true).pictures).toEqual([picture]);
  });
});
