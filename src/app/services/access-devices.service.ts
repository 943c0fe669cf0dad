/*
 * Reads, creates, edits and decides requests for access devices over two kinds of address: the
 * condo's own list and the list under one residence. Lists arrive as page answers whose items are
 * built by `build`, while creating and editing hand a draft to `HttpService`. Both ways of
 * deciding end in `decide`, which pairs the write with a read of the same request, so that a lost
 * answer can be cleared up.
 */
import { inject, Injectable } from '@angular/core';
import { map, Observable } from 'rxjs';
import { condoUrl } from '@app/core/condo';
import type { Draft } from '@app/core/draft';
import { HttpService } from '@app/core/http.service';
import { orFound } from '@app/core/lost-answer';
import type { PageAnswer } from '@app/core/paged-list';
import { DeviceRequest } from '@app/models/device-request';
import { Json } from '@app/models/entity';
import { Query } from '@app/util/query';

const build = (request: object) => new DeviceRequest(request);

/** What becomes of a request by each decision. */
const OUTCOMES = { approve: 'APPROVED', reject: 'REJECTED', cancel: 'CANCELED' };
/**
 * These keys are also the last part of the address in `decide`, so renaming one changes the call
 * that is sent.
 */
type Decision = keyof typeof OUTCOMES;

/** Requests for access devices: the staff reach all of them, residents those of their own units. */
@Injectable({ providedIn: 'root' })
export class AccessDevicesService {
  private readonly http = inject(HttpService);

  getDeviceRequest(condoId: string, query: Query = {}): Observable<PageAnswer<DeviceRequest>> {
    return this.http.getList(`${condoUrl(condoId, 'device-requests')}/`, query, build);
  }

  getResidenceDeviceRequest(condoId: string, residenceId: string, query: Query = {}): Observable<PageAnswer<DeviceRequest>> {
    return this.http.getList(this.ofResidence(condoId, residenceId), query, build);
  }

  createDeviceRequest(condoId: string, residenceId: string, draft: Draft): Observable<unknown> {
    return this.http.create(this.ofResidence(condoId, residenceId), draft);
  }

  updateRequest(condoId: string, requestId: string, draft: Draft): Observable<unknown> {
    return this.http.update(condoUrl(condoId, 'device-requests', requestId), draft);
  }

  /** @param residenceId the one to which the request belongs from now on */
  updateResidenceRequest(condoId: string, residenceId: string, requestId: string, draft: Draft): Observable<unknown> {
    // No slash is written between the two parts, because `ofResidence` already ends with one.
    return this.http.update(this.ofResidence(condoId, residenceId) + requestId, draft);
  }

  updateStatusRequest(condoId: string, requestId: string, action: Decision, reason: string): Observable<unknown> {
    return this.decide(condoUrl(condoId, 'device-requests', requestId), action, reason);
  }

  /**
   * By way of the residence a request can be cancelled, but not approved or rejected: the action
   * is fixed here.
   */
  updateStatusResidenceCanceled(condoId: string, residenceId: string, requestId: string, reason: string): Observable<unknown> {
    return this.decide(this.ofResidence(condoId, residenceId) + requestId, 'cancel', reason);
  }

  /** A request can be decided once: where the answer got lost, it tells itself whether it was in this way. */
  private decide(requestUrl: string, action: Decision, reason: string): Observable<unknown> {
    // The status alone doesn't prove that this call did it, so the reason has to match too. For
    // 'reject', a request that is REJECTED with the same reason gives true; one that is APPROVED,
    // or REJECTED with another reason, gives false.
    const isDone = (request: Json) => request.requestStatus === OUTCOMES[action] && (request.requestStatusDescription ?? '') === reason;
    // Gives `true` or `undefined`, never `false`: a request that doesn't show this decision counts
    // as nothing found.
    const find = () => this.http.get<Json>(requestUrl).pipe(map((request) => isDone(request) || undefined));
    return orFound(this.http.put(`${requestUrl}/${action}`, { requestStatusDescription: reason }), find);
  }

  private ofResidence(condoId: string, residenceId: string): string {
    return `${condoUrl(condoId, 'residences', residenceId, 'device-requests')}/`;
  }
}
