/*
 * Reads partners, a page at a time or one by one, and passes each record through `live` before the
 * caller gets it. The addresses name no condo. The emails or phones of one partner are asked for
 * separately, through `reveal`.
 */
import { inject, Injectable } from '@angular/core';
import { map, Observable } from 'rxjs';
import { ConstantService } from '@app/core/constant.service';
import { HttpService } from '@app/core/http.service';
import type { PageAnswer } from '@app/core/paged-list';
import { live } from '@app/models/live';
import { Partner } from '@app/models/partner';
import { Query } from '@app/util/query';

/** The partners, who are the same for all condos. */
@Injectable({ providedIn: 'root' })
export class PartnerService {
  private readonly http = inject(HttpService);
  /**
   * No slash is put in between, so the endpoint has to end with one.
   */
  private readonly partners = `${inject(ConstantService).getEndpoint()}partners`;

  getPartners(query: Query): Observable<PageAnswer<Partner>> {
    return this.http.getList(this.partners, query, (partner) => live(partner as Partner));
  }

  getPartnerById(partnerId: string): Observable<Partner> {
    return this.http.get<Partner>(`${this.partners}/${partnerId}`).pipe(map((partner) => live(partner)));
  }

  getPartnerUnmaskedField(query: Query, partnerId: string, field: 'emails' | 'phones'): Observable<{ data: string[] }> {
    return this.http.reveal(`${this.partners}/${partnerId}`, field, query);
  }
}
