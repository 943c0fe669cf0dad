import { inject, Injectable } from '@angular/core';
import { Actions, Failure } from '@app/core/actions';
import { Dialogs } from '@app/core/dialogs';
import { topPage } from '@app/core/overlays';
import { Position } from '@app/device/position';
import { reasonOf } from '@app/models/app-error';
import { Status } from '@app/models/status';
import { VirtualKey } from '@app/models/virtual-key';
import { distanceInMeters } from '@app/util/distance';
import { PhonePosition } from './phone-position';
import { VirtualKeyService } from './virtual-key.service';

/** Opens a gate or a door by its virtual key, if the phone stands where the key wants it. */
@Injectable({ providedIn: 'root' })
export class VirtualKeyTrigger {
  private readonly actions = inject(Actions);
  private readonly dialogs = inject(Dialogs);
  private readonly phonePosition = inject(PhonePosition);
  private readonly virtualKeyService = inject(VirtualKeyService);

  /**
   * Says whether the command went through. What kept it from being sent is told here; nothing is sent for whoever has left
   * the page before the phone knew where it is.
   * @param status of the firing, as the page shows it; of several presses the one that ends last stays
   * @param failure what the page says of a command that failed, given the reason that the service names, or ""
   */
  async fire(condoId: string, key: VirtualKey, status: Status, failure: (reason: string) => Failure): Promise<boolean> {
    let position: Position | undefined;
    if (key.geoLocation) {
      let isLeft = false;
      topPage().addEventListener('ionViewWillLeave', () => (isLeft = true), { once: true });
      position = await this.phonePosition.find(() => status.setAsProcessing());
      if (!position || isLeft || !(await this.isNear(key, position))) {
        status.setAsError();
        return false;
      }
    }
    status.setAsProcessing();
    const { done } = await this.actions.run({
      request: () => this.virtualKeyService.triggerKey(condoId, key._id, position),
      failure: (error) => failure(reasonOf(error)),
    });
    if (done) {
      status.setAsSuccess();
    } else {
      status.setAsError();
    }
    return done;
  }

  private async isNear({ maxDistance, latitude, longitude }: VirtualKey, phone: Position): Promise<boolean> {
    const [north, east] = [latitude, longitude].map((degrees) => Number.parseFloat(`${degrees}`));
    const distance = distanceInMeters([north, east], [phone.latitude, phone.longitude]);
    // The distance to a key without a place is no number, which isn't greater than any other either.
    if (distance <= Number(maxDistance)) {
      return true;
    }
    await this.dialogs.alert({
      title: 'Distância de acionamento',
      message: `Distancia máxima: ${maxDistance} metros\nDistância atual: ${writeDistance(distance)}`,
    });
    return false;
  }
}

function writeDistance(meters: number): string {
  return meters < 1000 ? `${Math.round(meters)} metros` : `${Math.round(meters / 1000)}Km`;
}
