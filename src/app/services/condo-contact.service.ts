import { Injectable, inject } from '@angular/core';
import { Observable, map } from 'rxjs';
import { CondoContact } from '@app/models/contact';
import { Json } from '@app/models/entity';
import { Query, toQuery } from '@app/util/query';
import { condoUrl } from '@app/core/condo';
import { HttpService } from '@app/core/http.service';
import type { Once } from '@app/core/once';
import type { PageAnswer } from '@app/core/paged-list';

/** The condo's contact register. */
@Injectable({ providedIn: 'root' })
export class CondoContactService {
  private readonly http = inject(HttpService);

  getCondoContacts(condoId: string, query: Query = {}): Observable<CondoContact[]> {
    return this.getContacts(condoId, query).pipe(map(({ items }) => items));
  }

  getContacts(condoId: string, query: Query): Observable<PageAnswer<CondoContact>> {
    return this.http.getList(condoUrl(condoId, 'contacts'), query, toContact);
  }

  search(condoId: string, query: Query): Observable<PageAnswer<CondoContact>> {
    return this.http.getList(condoUrl(condoId, 'contacts', 'search'), query, toContact);
  }

  getCondoContactById(condoId: string, contactId: string, query: Query = {}): Observable<CondoContact> {
    return this.http.get<Json>(condoUrl(condoId, 'contacts', contactId), { params: toQuery(query) }).pipe(map(toContact));
  }

  createCondoContact(condoId: string, body: object, once?: Once): Observable<Json> {
    return this.http.create(condoUrl(condoId, 'contacts'), body, once);
  }

  updateCondoContact(condoId: string, contactId: string, body: object): Observable<unknown> {
    return this.http.put(condoUrl(condoId, 'contacts', contactId), body);
  }

  deleteCondoContact(condoId: string, contactId: string): Observable<unknown> {
    return this.http.remove(condoUrl(condoId, 'contacts', contactId));
  }

  getCondoContactUnmaskedField<T = unknown>(condoId: string, contactId: string, field: string, query: Query = {}): Observable<{ data: T }> {
    return this.http.reveal(condoUrl(condoId, 'contacts', contactId), field, query);
  }
}

const toContact = (contact: Json) => new CondoContact(contact);
