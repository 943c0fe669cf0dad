/*
 * Publishes the operations of one `CondoRecords` store as callable fields; no factory is passed,
 * so `CondoFaq` serves here as a type only.
 */
import { Injectable } from '@angular/core';
import { CondoFaq } from '@app/models/condo-faq';
import { CondoRecords } from './condo-records';

/** The frequent questions of one condo. */
@Injectable({ providedIn: 'root' })
export class FaqService {
  private readonly faqs = new CondoRecords<CondoFaq>('faqs');
  readonly getFaqs = this.faqs.list;
  readonly getFaqById = this.faqs.get;
  readonly createFaq = this.faqs.create;
  readonly updateFaq = this.faqs.update;
  readonly deleteFaq = this.faqs.remove;
}
