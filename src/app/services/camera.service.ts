import { Injectable } from '@angular/core';
import { Camera } from '@app/models/camera';
import { CondoRecords } from './condo-records';

/** The cameras of one condo. Their pictures come from the cameras themselves. */
@Injectable({ providedIn: 'root' })
export class CameraService {
  private readonly cameras = new CondoRecords<Camera>('cameras');
  readonly get = this.cameras.all;
}
