import { inject, Injectable } from '@angular/core';
import { Observable } from 'rxjs';
import { condoUrl } from '@app/core/condo';
import { HttpService } from '@app/core/http.service';
import type { Once } from '@app/core/once';
import type { PageAnswer } from '@app/core/paged-list';
import { CondoFaq } from '@app/models/condo-faq';
import { Query } from '@app/util/query';

/** The frequent questions of one condo. */
@Injectable({ providedIn: 'root' })
export class FaqService {
  private readonly http = inject(HttpService);

  getFaqs(condoId: string, query: Query = {}): Observable<PageAnswer<CondoFaq>> {
    return this.http.getList(condoUrl(condoId, 'faqs'), query);
  }

  getFaqById(condoId: string, faqId: string): Observable<CondoFaq> {
    return this.http.get(condoUrl(condoId, 'faqs', faqId));
  }

  createFaq(condoId: string, body: Omit<CondoFaq, '_id'>, once?: Once): Observable<CondoFaq> {
    return this.http.create(condoUrl(condoId, 'faqs'), body, once);
  }

  updateFaq(condoId: string, faqId: string, body: Omit<CondoFaq, '_id'>): Observable<unknown> {
    return this.http.put(condoUrl(condoId, 'faqs', faqId), body);
  }

  deleteFaq(condoId: string, faqId: string): Observable<unknown> {
    return this.http.remove(condoUrl(condoId, 'faqs', faqId));
  }
}
