import { inject } from '@angular/core';
import { Observable } from 'rxjs';
import { injectCondo } from '@app/core/condo';
import { OccurrenceService } from './occurrence.service';

/** Sends what a form makes of a post: a new one, or the old one corrected. To be built where the form's fields are. */
export class PostSaving {
  private readonly condo = injectCondo();
  private readonly occurrences = inject(OccurrenceService);
  private sent = '';
  private mark = '';

  send(body: object, edited?: { _id: string }): Observable<unknown> {
    if (edited) {
      return this.occurrences.updateOcurrence(this.condo._id, edited._id, body);
    }
    // The same again is the same post: the answer of the first time got lost, and nobody wants it twice.
    const text = JSON.stringify(body);
    if (text !== this.sent) {
      this.sent = text;
      this.mark = Math.random().toString(36).slice(2);
    }
    return this.occurrences.createOccurrence(this.condo._id, body, this.mark);
  }
}
