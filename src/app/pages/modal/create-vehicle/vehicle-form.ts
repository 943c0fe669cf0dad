/*
 * Builds the form of a vehicle and the body sent from it. Plate and chassis each look at the
 * other's value to decide whether they are required, so a subscription checks both again whenever
 * one of them or the type changes. The form starts as a car without a brand.
 */
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { distinctUntilChanged, map, startWith } from 'rxjs';
import { textControl } from '@app/components/form/text-control';
import { File } from '@app/models/file';
import { User } from '@app/models/user';
import type { VehicleType } from '@app/models/vehicle';
import type { PickedResidence } from '@app/pages/condo/residence-picker/residence-picker-modal';
import { FormValidators, requiredText } from '@app/util/form-validators';

export type VehicleForm = ReturnType<typeof createVehicleForm>;

/** Every vehicle has a plate or a chassis number; only a bicycle isn't asked for a plate. */
export function createVehicleForm() {
  const { conditionalValidator } = FormValidators;
  const type = new FormControl<VehicleType>('CAR', { nonNullable: true });
  const plate = textControl(
    conditionalValidator(() => type.value !== 'BICYCLE' && !chassis.value, Validators.required),
    Validators.minLength(3),
    Validators.maxLength(7),
  );
  const chassis: FormControl<string> = textControl(
    conditionalValidator(() => !plate.value, Validators.required),
    Validators.minLength(7),
    Validators.maxLength(17),
  );
  const form = new FormGroup({
    type,
    brand: textControl(Validators.required, Validators.maxLength(30)),
    plate,
    chassis,
    model: textControl(requiredText, Validators.maxLength(40)),
    color: textControl(Validators.maxLength(30)),
    residence: new FormControl<PickedResidence | null>(null, Validators.required),
    vehicleUser: new FormControl<User | null>(null),
  });
  // Angular checks a changed control and its parents, not its siblings, hence this. Checking the
  // two again makes the form emit once more; the joined key, such as CAR,ABC1D23, is the same by
  // then, so distinctUntilChanged stops the loop. The initial undefined runs the check once as
  // soon as the group exists.
  form.valueChanges
    .pipe(
      startWith(undefined),
      map(() => [type.value, plate.value, chassis.value].join()),
      distinctUntilChanged(),
    )
    .subscribe(() => [plate, chassis].forEach((field) => field.updateValueAndValidity()));
  // Each type has its own brands.
  type.valueChanges.subscribe(() => form.controls.brand.reset());
  return form;
}

/** The fields as they are sent. Whatever is missing stays as it is stored, so an update names what it empties. */
export function vehicleBody(form: VehicleForm, pictures: File[], isNew: boolean) {
  const { plate, chassis, model, type, brand, color, residence, vehicleUser } = form.getRawValue();
  // With no colour chosen, a new vehicle has no color key, while an update sends color as ''. A
  // missing residence is left out of both.
  return {
    plate: plate.toUpperCase(),
    chassis: chassis.toUpperCase(),
    model,
    type,
    brand,
    ...(residence && { residence: residence._id }),
    ...((color || !isNew) && { color }),
    ...((pictures.length > 0 || !isNew) && { pictures }),
    ...((vehicleUser || !isNew) && { user: vehicleUser }),
  };
}
