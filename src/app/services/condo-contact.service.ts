/*
 * Gives access to a condo's contacts, passing most work on to one `CondoRecords` and asking the
 * search address directly through `HttpService`.
 */
import { Injectable, inject } from '@angular/core';
import { Observable, map } from 'rxjs';
import { CondoContact } from '@app/models/contact';
import { Json } from '@app/models/entity';
import { Query } from '@app/util/query';
import { condoUrl } from '@app/core/condo';
import { HttpService } from '@app/core/http.service';
import type { PageAnswer } from '@app/core/paged-list';
import { CondoRecords } from './condo-records';

/**
 * Shared by the records and `search`, so that contacts from both are built alike.
 */
const toContact = (contact: Json) => new CondoContact(contact);

/** The condo's contact register. */
@Injectable({ providedIn: 'root' })
export class CondoContactService {
  private readonly http = inject(HttpService);
  /**
   * The fields below take their methods from this one, so it must be set first.
   */
  private readonly contacts = new CondoRecords('contacts', toContact);
  readonly getContacts = this.contacts.list;
  readonly getCondoContactById = this.contacts.get;
  readonly createCondoContact = this.contacts.create;
  readonly updateCondoContact = this.contacts.update;
  readonly deleteCondoContact = this.contacts.remove;
  readonly getCondoContactUnmaskedField = this.contacts.reveal;

  getCondoContacts(condoId: string, query: Query = {}): Observable<CondoContact[]> {
    // Keeps the items and drops the rest of the page answer; callers who need that use
    // `getContacts`.
    return this.getContacts(condoId, query).pipe(map(({ items }) => items));
  }

  search(condoId: string, query: Query): Observable<PageAnswer<CondoContact>> {
    return this.http.getList(condoUrl(condoId, 'contacts', 'search'), query, toContact);
  }
}
