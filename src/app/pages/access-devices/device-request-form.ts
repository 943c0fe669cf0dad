import { signal } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { textControl } from '@app/components/form/text-control';
import { Draft } from '@app/core/draft';
import { DeviceRequest } from '@app/models/device-request';
import { idOf } from '@app/models/entity';
import { File } from '@app/models/file';
import type { PickedResidence } from '@app/pages/condo/residence-picker/residence-picker-modal';

/** The most devices of one request. */
const MOST = 100;
const TOO_FEW = '* É necessário informar pelo menos 1 dispositivo';

export const QUANTITY_ERRORS = {
  required: TOO_FEW,
  min: TOO_FEW,
  max: `* É possível solicitar no máximo ${MOST} dispositivos`,
  pattern: '* Informe um número inteiro',
};

/** Which devices somebody of a unit asks for, and what the service gets of it. */
export class DeviceRequestForm {
  readonly group = new FormGroup({
    residence: new FormControl<PickedResidence | null>(null, Validators.required),
    _user: textControl(Validators.required),
    condoVehicle: textControl(),
    type: textControl(Validators.required),
    quantity: new FormControl<number | string>(1, [
      Validators.required,
      Validators.min(1),
      Validators.max(MOST),
      Validators.pattern(/^\d+$/),
    ]),
    requestDescription: textControl(),
  });
  readonly picture = signal<File | null>(null);
  readonly draft = new Draft(() => this.body());

  /** @param unit the one of the request among those that are on offer */
  fill({ type, quantity, requestDescription, user, condoVehicle }: DeviceRequest, unit: PickedResidence | null): void {
    // On its own, first: whoever watches the unit empties what depends on it.
    this.group.controls.residence.setValue(unit);
    this.group.patchValue({ type, quantity, requestDescription, _user: idOf(user), condoVehicle: idOf(condoVehicle) });
    this.draft.start();
  }

  private body(): object {
    const { residence, _user, condoVehicle, type, quantity, requestDescription } = this.group.getRawValue();
    return {
      type,
      user: _user,
      requestDescription,
      residence: idOf(residence),
      quantity: Number(quantity),
      condoVehicle: condoVehicle || undefined,
      picture: this.picture() ?? undefined,
    };
  }
}
