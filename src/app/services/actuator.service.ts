import { Injectable } from '@angular/core';
import { Actuator } from '@app/models/actuator';
import { CondoRecords } from './condo-records';

/** What the keys of one condo can open. */
@Injectable({ providedIn: 'root' })
export class ActuatorService {
  private readonly actuators = new CondoRecords<Actuator>('actuators');
  readonly get = this.actuators.all;
}
