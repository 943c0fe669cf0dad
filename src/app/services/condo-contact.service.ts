import { Injectable, inject } from '@angular/core';
import { Observable, map } from 'rxjs';
import { CondoContact } from '@app/models/contact';
import { Json } from '@app/models/entity';
import { Query, toQuery } from '@app/util/query';
import { ConstantService } from '@app/core/constant.service';
import { HttpService } from '@app/core/http.service';

export interface CondoContactPage {
  count: string | null;
  contacts: CondoContact[];
}

/** The condo's contact register. A query text is ready to be sent and begins with "?". */
@Injectable({ providedIn: 'root' })
export class CondoContactService {
  private readonly http = inject(HttpService);
  private readonly condos = `${inject(ConstantService).getEndpoint()}condos/`;

  getCondoContacts(condoId: string, query = ''): Observable<CondoContact[]> {
    return this.http
      .get<Json[]>(this.register(condoId) + query)
      .pipe(map((contacts) => contacts.map((contact) => new CondoContact(contact))));
  }

  getContacts(condoId: string, query: Query): Observable<CondoContactPage> {
    return this.getPage(this.register(condoId), query);
  }

  search(condoId: string, query: Query): Observable<CondoContactPage> {
    return this.getPage(`${this.register(condoId)}/search`, query);
  }

  getCondoContactById(condoId: string, contactId: string, query = ''): Observable<CondoContact> {
    return this.http.get<Json>(`${this.register(condoId)}/${contactId}${query}`).pipe(map((contact) => new CondoContact(contact)));
  }

  createCondoContact(condoId: string, body: object): Observable<Json> {
    return this.http.post(this.register(condoId), body);
  }

  updateCondoContact(condoId: string, contactId: string, body: object): Observable<unknown> {
    return this.http.put(`${this.register(condoId)}/${contactId}`, body);
  }

  deleteCondoContact(condoId: string, contactId: string): Observable<unknown> {
    return this.http.delete(`${this.register(condoId)}/${contactId}`);
  }

  /** The clear value of one personal field that lists show masked. */
  getCondoContactUnmaskedField<T = unknown>(condoId: string, contactId: string, field: string, query: Query = {}): Observable<{ data: T }> {
    return this.http
      .get<Json>(`${this.register(condoId)}/${contactId}/lgpd/${field}`, { params: toQuery(query) })
      .pipe(map((contact) => ({ data: contact[field] })));
  }

  private getPage(url: string, query: Query): Observable<CondoContactPage> {
    return this.http
      .getList(url, query)
      .pipe(map(({ count, records }) => ({ count, contacts: records.map((contact) => new CondoContact(contact)) })));
  }

  private register(condoId: string): string {
    return `${this.condos}${condoId}/contacts`;
  }
}
