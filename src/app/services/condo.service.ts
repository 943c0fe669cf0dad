import { Injectable, inject } from '@angular/core';
import { Observable, map } from 'rxjs';
import { Condo } from '@app/models/condo';
import { Json } from '@app/models/entity';
import { Residence, ResidenceBuilder } from '@app/models/residence';
import { User, UserSummary } from '@app/models/user';
import { Query, toQuery } from '@app/util/query';
import { PICTURE } from '@app/util/selections';
import { condoUrl } from '@app/core/condo';
import { ConstantService } from '@app/core/constant.service';
import { HttpService } from '@app/core/http.service';
import type { Once } from '@app/core/once';
import { ifUnchangedSince } from '@app/core/outdated';
import type { PageAnswer } from '@app/core/paged-list';

/** Who runs a condo. One person may hold several posts. */
export interface Staff {
  owner?: User;
  admins: User[];
  gatekeepers: User[];
  janitors: User[];
}

/** Condos, and the members of each. */
@Injectable({ providedIn: 'root' })
export class CondoService {
  private readonly http = inject(HttpService);
  private readonly condos = `${inject(ConstantService).getEndpoint()}condos/`;

  get(query: Query = {}): Observable<PageAnswer<Condo>> {
    return this.http.getList(this.condos, query, (condo) => new Condo(condo));
  }

  getAllCondos(query?: Query): Observable<Condo[]> {
    return this.get(query).pipe(map(({ items }) => items));
  }

  getCondoById(condoId: string, query: Query = {}): Observable<Condo> {
    return this.http.get<Json>(condoUrl(condoId), { params: toQuery(query) }).pipe(map((condo) => new Condo(condo)));
  }

  /** Founds one condo, however often its form is sent and changed, until that says that it has `arrived`. */
  createCondo(body: object, once?: Once): Observable<Json> {
    const whole = once?.withEmptied(body) ?? body;
    return this.http.post(this.condos + (once?.queryForForm(body) ?? ''), whole);
  }

  /** @param readAt the `updatedAt` of the record from which a whole list of the body was made: refused when it has changed since */
  updateCondo(condoId: string, body: object, readAt?: string): Observable<unknown> {
    return this.http.update(condoUrl(condoId) + ifUnchangedSince(readAt), body);
  }

  deleteCondo(condoId: string): Observable<unknown> {
    return this.http.delete(condoUrl(condoId));
  }

  importUsersToCondo(condoId: string, body: object): Observable<unknown> {
    return this.http.post(`${condoUrl(condoId, 'import')}/`, body);
  }

  updateHardwareConfig(condoId: string, body: object): Observable<unknown> {
    return this.http.put(condoUrl(condoId, 'hardware'), body);
  }

  getCondoUserLoginLogs(condoId: string): Observable<unknown> {
    return this.http.get(condoUrl(condoId, 'login-logs'));
  }

  getUsersFromCondo(condoId: string, query: Query = {}): Observable<User[]> {
    return this.getUsers(condoId, query).pipe(map(({ items }) => items.map((user) => new User(user))));
  }

  getStaff(condoId: string): Observable<Staff> {
    const posts = ['condosOwner', 'condosAdmin', 'condosGatekeeper', 'condosJanitor'] as const;
    return this.getUsersFromCondo(condoId, { $populate: [PICTURE], $or: posts.map((post) => ({ [post]: condoId })) }).pipe(
      map((people) => {
        const [owners, admins, gatekeepers, janitors] = posts.map((post) =>
          people.filter((person) => person[post].some(({ _id }) => _id === condoId)),
        );
        return { owner: owners[0], admins, gatekeepers, janitors };
      }),
    );
  }

  /** The members as the service sends them: long lists build the records that they show. */
  getUsers(condoId: string, query: Query): Observable<PageAnswer<Json>> {
    return this.http.getList(condoUrl(condoId, 'users'), query);
  }

  getCondoUsers(condoId: string, params: Record<string, string | number | boolean>): Observable<UserSummary[]> {
    return this.http
      .get<Json[]>(condoUrl(condoId, 'users'), { params: toQuery(params) })
      .pipe(map((users) => users.map((user) => new UserSummary(user))));
  }

  getNumberOfUsersFromCondo(condoId: string): Observable<number> {
    return this.http.get<number[]>(condoUrl(condoId, 'users'), { params: toQuery({ $count: true }) }).pipe(map(([count]) => count));
  }

  /** Some versions of the service answer with a list of one. */
  getCondoUserById(condoId: string, userId: string, query: Query = {}): Observable<User | null> {
    return this.http.get<Json | Json[] | null>(memberUrl(condoId, userId), { params: toQuery(query) }).pipe(
      map((answer) => (Array.isArray(answer) ? answer[0] : answer)),
      map((user) => (user ? new User(user) : null)),
    );
  }

  addUserToCondo(condoId: string, body: object, once?: Once): Observable<Json> {
    return this.http.create(`${condoUrl(condoId, 'users')}/`, body, once);
  }

  /** Joins the condo, or asks to join it where members need approval. */
  addCondoUser(condoId: string, userId: string): Observable<unknown> {
    return this.http.put(memberUrl(condoId, userId), '');
  }

  updateUserFromCondo(condoId: string, userId: string, body: object): Observable<unknown> {
    return this.http.put(memberUrl(condoId, userId), body);
  }

  /** Also refuses a request to join. */
  removeUserFromCondo(condoId: string, userId: string): Observable<unknown> {
    return this.http.remove(memberUrl(condoId, userId));
  }

  approveUserOnCondo(condoId: string, userId: string): Observable<unknown> {
    return this.http.put(memberUrl(condoId, userId, 'approve'), '');
  }

  addAdminToCondo(condoId: string, userId: string): Observable<unknown> {
    return this.http.put(memberUrl(condoId, userId, 'admins'), {});
  }

  removeAdminFromCondo(condoId: string, userId: string): Observable<unknown> {
    return this.http.delete(memberUrl(condoId, userId, 'admins'));
  }

  changeCondoOwner(condoId: string, userId: string): Observable<unknown> {
    return this.http.put(memberUrl(condoId, userId, 'owners'), {});
  }

  addGatekeeperToCondo(condoId: string, userId: string): Observable<unknown> {
    return this.http.put(memberUrl(condoId, userId, 'gatekeeper'), '');
  }

  removeGatekeeperFromCondo(condoId: string, userId: string): Observable<unknown> {
    return this.http.delete(memberUrl(condoId, userId, 'gatekeeper'));
  }

  addJanitorToCondo(condoId: string, userId: string): Observable<unknown> {
    return this.http.put(memberUrl(condoId, userId, 'janitor'), '');
  }

  removeJanitorFromCondo(condoId: string, userId: string): Observable<unknown> {
    return this.http.delete(memberUrl(condoId, userId, 'janitor'));
  }

  getResidencesFromUser(condoId: string, userId: string, query: Query = {}): Observable<Residence[]> {
    return this.http
      .getList(memberUrl(condoId, userId, 'residences'), query, (residence) => ResidenceBuilder.build(residence))
      .pipe(map(({ items }) => items));
  }

  updateUserCondoResidenceAttributes(condoId: string, userId: string, body: object): Observable<unknown> {
    return this.http.put(memberUrl(condoId, userId, 'condoResidenceAttributes'), body);
  }

  getCondoResidentUnmaskedField<T = unknown>(condoId: string, query: Query = {}, userId: string, field: string): Observable<{ data: T }> {
    return this.http.reveal(memberUrl(condoId, userId), field, query);
  }
}

const memberUrl = (condoId: string, userId: string, ...path: string[]): string => condoUrl(condoId, 'users', userId, ...path);
