import { Injectable, inject } from '@angular/core';
import { Observable } from 'rxjs';
import { condoUrl } from '@app/core/condo';
import { HttpService } from '@app/core/http.service';

/** "SN" is a password. */
export type VisitorDeviceType = 'QR' | 'SN' | 'VEHICLE_PLATE';

export interface VisitorDeviceRequest {
  condoContactId: string;
  approvedByName: string;
  /** The visitor's contact type. */
  accessType: string;
  password?: string;
  /** The plate. */
  serial?: string;
  residenceId?: string;
  condoVehicleId?: string;
  obs?: string;
}

/** Who passes the condo's gate, and the keys that let visitors in. */
@Injectable({ providedIn: 'root' })
export class AccessService {
  private readonly http = inject(HttpService);

  /** The key that a resident sends to a guest of the liberation `permissionId`: one of the condo's contacts or of the resident's own. */
  generateVisitorQRCodeFromUser(
    condoId: string,
    { userContactId, condoContactId, permissionId }: Record<'userContactId' | 'condoContactId', string | null> & { permissionId: string },
  ): Observable<{ serial: string }> {
    return this.http.post(condoUrl(condoId, 'accesses', 'generateVisitorDevice', 'fromUser'), {
      userContact: userContactId,
      condoContact: condoContactId,
      permission: permissionId,
      type: 'QR',
    });
  }

  /** The key that the gate makes for a visitor. */
  generateVisitorDeviceFromGatekeeper(
    condoId: string,
    type: VisitorDeviceType,
    { condoContactId, approvedByName, accessType, password, serial, residenceId, condoVehicleId, obs }: VisitorDeviceRequest,
  ): Observable<{ serial: string }> {
    return this.http.post(condoUrl(condoId, 'accesses', 'generateVisitorDevice', 'fromGatekeeper'), {
      condoContact: condoContactId,
      type,
      approvedByName,
      accessType,
      ...(type === 'SN' && { serial: password }),
      ...(type === 'VEHICLE_PLATE' && { serial }),
      ...(residenceId && { residence: residenceId }),
      ...(condoVehicleId && { condoVehicle: condoVehicleId }),
      ...(obs && { obs }),
    });
  }
}
