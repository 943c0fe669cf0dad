import { Injectable, inject } from '@angular/core';
import { Observable, map } from 'rxjs';
import { condoUrl } from '@app/core/condo';
import type { Draft } from '@app/core/draft';
import { HttpService } from '@app/core/http.service';
import { Access } from '@app/models/access';
import { Json } from '@app/models/entity';
import { Query, toQuery } from '@app/util/query';
import { NAME } from '@app/util/selections';

/** "SN" is a password. */
type VisitorDeviceType = 'QR' | 'SN' | 'VEHICLE_PLATE';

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

  /** All that the query finds: the service sends them whole. */
  getCondoAccesses(condoId: string, query: Query = {}): Observable<Access[]> {
    return this.http.getList(condoUrl(condoId, 'accesses'), query, (access) => new Access(access)).pipe(map(({ items }) => items));
  }

  /** Where the visitor came in last, with the people there, and who let them in. */
  getLastEntry(condoId: string, condoContact: string): Observable<Access | undefined> {
    return this.getCondoAccesses(condoId, {
      condoContact,
      status: 'APPROVED',
      inDate: { $exists: true },
      $sort: '-inDate',
      $limit: 1,
      $select: 'residence approvedBy approvedByName',
      $populate: [{ path: 'residence', select: 'identification users voter', populate: { path: 'users voter', select: NAME } }],
    }).pipe(map(([last]) => last));
  }

  getAccessById(condoId: string, accessId: string, query: Query = {}): Observable<Access> {
    return this.http
      .get<Json>(condoUrl(condoId, 'accesses', accessId), { params: toQuery(query) })
      .pipe(map((access) => new Access(access)));
  }

  /** @param times when the visitor comes or goes */
  createAccess(condoId: string, draft: Draft, times: { inDate?: Date; outDate?: Date }): Observable<Json> {
    return this.http.create(condoUrl(condoId, 'accesses'), draft, times);
  }

  updateAccess(condoId: string, accessId: string, body: object): Observable<unknown> {
    return this.http.put(condoUrl(condoId, 'accesses', accessId), body);
  }

  deleteAccess(condoId: string, accessId: string): Observable<unknown> {
    return this.http.remove(condoUrl(condoId, 'accesses', accessId));
  }

  /** The last entries of those who are still inside, of the last days alone where they are given. */
  getActiveAccesses(condoId: string, days?: number): Observable<unknown> {
    return this.http.get(condoUrl(condoId, 'accesses', 'activeAccesses'), { params: toQuery({ days: days || undefined }) });
  }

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
