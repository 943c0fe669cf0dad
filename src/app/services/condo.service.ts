import { Injectable, inject } from '@angular/core';
import { Observable, map } from 'rxjs';
import { Condo } from '@app/models/condo';
import { Json } from '@app/models/entity';
import { Residence, ResidenceBuilder } from '@app/models/residence';
import { User, UserSummary } from '@app/models/user';
import { Query, toQuery } from '@app/util/query';
import { ConstantService } from '@app/core/constant.service';
import { HttpService } from '@app/core/http.service';

/** Condos, and the members of each. A query text is ready to be sent and begins with "?". */
@Injectable({ providedIn: 'root' })
export class CondoService {
  private readonly http = inject(HttpService);
  private readonly condos = `${inject(ConstantService).getEndpoint()}condos/`;

  get(query: Query = {}): Observable<{ count: string | null; condos: Condo[] }> {
    return this.http
      .getList(this.condos, query)
      .pipe(map(({ count, records }) => ({ count, condos: records.map((condo) => new Condo(condo)) })));
  }

  getAllCondos(query = ''): Observable<Condo[]> {
    return this.http.get<Json[]>(this.condos + query).pipe(map((condos) => condos.map((condo) => new Condo(condo))));
  }

  getCondoById(condoId: string, query = ''): Observable<Condo> {
    return this.http.get<Json>(this.condos + condoId + query).pipe(map((condo) => new Condo(condo)));
  }

  createCondo(body: object): Observable<Json> {
    return this.http.post(this.condos, body);
  }

  updateCondo(condoId: string, body: object): Observable<unknown> {
    return this.http.put(this.condos + condoId, body);
  }

  deleteCondo(condoId: string): Observable<unknown> {
    return this.http.delete(this.condos + condoId);
  }

  importUsersToCondo(condoId: string, body: object): Observable<unknown> {
    return this.http.post(`${this.condos}${condoId}/import/`, body);
  }

  updateHardwareConfig(condoId: string, body: object): Observable<unknown> {
    return this.http.put(`${this.condos}${condoId}/hardware`, body);
  }

  getCondoUserLoginLogs(condoId: string): Observable<unknown> {
    return this.http.get(`${this.condos}${condoId}/login-logs`);
  }

  getUsersFromCondo(condoId: string, query = ''): Observable<User[]> {
    return this.http.get<Json[]>(this.members(condoId) + query).pipe(map((users) => users.map((user) => new User(user))));
  }

  /** The members as the service sends them: long lists build the records that they show. */
  getUsers(condoId: string, query: Query): Observable<{ count: string | null; users: Json[] }> {
    return this.http.getList(this.members(condoId), query).pipe(map(({ count, records }) => ({ count, users: records })));
  }

  getCondoUsers(condoId: string, params: Record<string, string | number | boolean>): Observable<UserSummary[]> {
    return this.http
      .get<Json[]>(this.members(condoId), { params: toQuery(params) })
      .pipe(map((users) => users.map((user) => new UserSummary(user))));
  }

  getNumberOfUsersFromCondo(condoId: string): Observable<number> {
    return this.http.get<number[]>(`${this.members(condoId)}?$count=true`).pipe(map(([count]) => count));
  }

  /** Some versions of the service answer with a list of one. */
  getCondoUserById(condoId: string, userId: string, query = ''): Observable<User | null> {
    return this.http.get<Json | Json[] | null>(this.member(condoId, userId) + query).pipe(
      map((answer) => (Array.isArray(answer) ? answer[0] : answer)),
      map((user) => (user ? new User(user) : null)),
    );
  }

  addUserToCondo(condoId: string, body: object): Observable<Json> {
    return this.http.post(`${this.members(condoId)}/`, body);
  }

  /** Joins the condo, or asks to join it where members need approval. */
  addCondoUser(condoId: string, userId: string): Observable<unknown> {
    return this.http.put(this.member(condoId, userId), '');
  }

  updateUserFromCondo(condoId: string, userId: string, body: object): Observable<unknown> {
    return this.http.put(this.member(condoId, userId), body);
  }

  /** Also refuses a request to join. */
  removeUserFromCondo(condoId: string, userId: string): Observable<unknown> {
    return this.http.delete(this.member(condoId, userId));
  }

  approveUserOnCondo(condoId: string, userId: string): Observable<unknown> {
    return this.http.put(`${this.member(condoId, userId)}/approve`, '');
  }

  addAdminToCondo(condoId: string, userId: string): Observable<unknown> {
    return this.http.put(`${this.member(condoId, userId)}/admins`, {});
  }

  removeAdminFromCondo(condoId: string, userId: string): Observable<unknown> {
    return this.http.delete(`${this.member(condoId, userId)}/admins`);
  }

  changeCondoOwner(condoId: string, userId: string): Observable<unknown> {
    return this.http.put(`${this.member(condoId, userId)}/owners`, {});
  }

  addGatekeeperToCondo(condoId: string, userId: string): Observable<unknown> {
    return this.http.put(`${this.member(condoId, userId)}/gatekeeper`, '');
  }

  removeGatekeeperFromCondo(condoId: string, userId: string): Observable<unknown> {
    return this.http.delete(`${this.member(condoId, userId)}/gatekeeper`);
  }

  addJanitorToCondo(condoId: string, userId: string): Observable<unknown> {
    return this.http.put(`${this.member(condoId, userId)}/janitor`, '');
  }

  removeJanitorFromCondo(condoId: string, userId: string): Observable<unknown> {
    return this.http.delete(`${this.member(condoId, userId)}/janitor`);
  }

  getResidencesFromUser(condoId: string, userId: string, query = ''): Observable<Residence[]> {
    return this.http
      .get<Json[]>(`${this.member(condoId, userId)}/residences${query}`)
      .pipe(map((residences) => residences.map((residence) => ResidenceBuilder.build(residence))));
  }

  updateUserCondoResidenceAttributes(condoId: string, userId: string, body: object): Observable<unknown> {
    return this.http.put(`${this.member(condoId, userId)}/condoResidenceAttributes`, body);
  }

  /** The clear value of one personal field that lists show masked. */
  getCondoResidentUnmaskedField<T = unknown>(condoId: string, query: Query = {}, userId: string, field: string): Observable<{ data: T }> {
    return this.http
      .get<Json>(`${this.member(condoId, userId)}/lgpd/${field}`, { params: toQuery(query) })
      .pipe(map((user) => ({ data: user[field] })));
  }

  private members(condoId: string): string {
    return `${this.condos}${condoId}/users`;
  }

  private member(condoId: string, userId: string): string {
    return `${this.members(condoId)}/${userId}`;
  }
}
