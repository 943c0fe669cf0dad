/*
 * Reads and changes a person's own contacts over HTTP. Each call takes its address from one
 * private method, which starts from `base`; the subclass overrides that field alone and so
 * inherits all the calls for the other endpoint. Reads turn the JSON into UserContact, while
 * writes pass the answer on as it comes.
 */
import { Injectable, inject } from '@angular/core';
import { Observable, map } from 'rxjs';
import { UserContact } from '@app/models/contact';
import { Json } from '@app/models/entity';
import { Query, toQuery } from '@app/util/query';
import { ConstantService } from '@app/core/constant.service';
import { HttpService } from '@app/core/http.service';

/** The people whom a person keeps as their own contacts. */
@Injectable({ providedIn: 'root' })
export class UserContactService {
  /**
   * In the subclass this value is set first and then replaced, as fields of a base class are
   * initialized earlier. An address worked out in a field or constructor here would therefore keep
   * the first endpoint.
   */
  protected readonly base = inject(ConstantService).getEndpoint();
  private readonly http = inject(HttpService);

  getUserContacts(userId: string, query: Query = {}): Observable<UserContact[]> {
    // Keeps the entries alone; whatever else the page answer holds is dropped.
    return this.http.getList(this.contacts(userId), query, (contact) => new UserContact(contact)).pipe(map(({ items }) => items));
  }

  getUserContactById(userId: string, contactId: string, query: Query = {}): Observable<UserContact> {
    return this.http
      .get<Json>(`${this.contacts(userId)}/${contactId}`, { params: toQuery(query) })
      .pipe(map((contact) => new UserContact(contact)));
  }

  createUserContact(userId: string, body: object): Observable<unknown> {
    return this.http.post(this.contacts(userId), body);
  }

  updateUserContact(userId: string, contactId: string, body: object): Observable<unknown> {
    return this.http.put(`${this.contacts(userId)}/${contactId}`, body);
  }

  deleteUserContact(userId: string, contactId: string): Observable<unknown> {
    return this.http.remove(`${this.contacts(userId)}/${contactId}`);
  }

  /**
   * Put together anew at each call, so that it sees the overridden `base`. The base has to end in
   * a slash, as none is added before "users".
   */
  private contacts(userId: string): string {
    return `${this.base}users/${userId}/contacts`;
  }
}

/** The same contacts through the newer version of the API. */
@Injectable({ providedIn: 'root' })
export class UserContactServiceV2 extends UserContactService {
  protected override readonly base = inject(ConstantService).getV2Endpoint();
}
