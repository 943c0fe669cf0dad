import { Injectable, inject } from '@angular/core';
import { Observable, map } from 'rxjs';
import { Condo } from '@app/models/condo';
import { Json } from '@app/models/entity';
import { Residence, ResidenceBuilder } from '@app/models/residence';
import { User, UserSummary } from '@app/models/user';
import { Query, toQuery } from '@app/util/query';
import { PICTURE } from '@app/util/selections';
import { condoUrl } from '@app/core/condo';
import type { Draft } from '@app/core/draft';
import { ConstantService } from '@app/core/constant.service';
import { HttpService } from '@app/core/http.service';
import { orFound } from '@app/core/lost-answer';
import { ifUnchangedSince } from '@app/core/outdated';
import type { PageAnswer } from '@app/core/paged-list';

/** Who runs a condo. One person may hold several posts. */
export interface Staff {
  owner?: User;
  admins: User[];
  gatekeepers: User[];
  janitors: User[];
}

/** The posts by the names of their calls: the list of the condos where somebody has one, and the body that the service expects. */
const POSTS = {
  owners: { list: 'condosOwner', body: {} },
  admins: { list: 'condosAdmin', body: {} },
  gatekeeper: { list: 'condosGatekeeper', body: '' },
  janitor: { list: 'condosJanitor', body: '' },
} as const;
type Post = keyof typeof POSTS;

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
  createCondo(draft: Draft): Observable<Json> {
    return this.http.createOnce(this.condos, draft);
  }

  updateCondo(condoId: string, draft: Draft | object): Observable<unknown> {
    return this.http.update(condoUrl(condoId), draft);
  }

  /** @param readAt the `updatedAt` of the condo from which the list was made: refused when it has changed since */
  replaceDocuments(condoId: string, documents: unknown[], readAt: string): Observable<unknown> {
    return this.http.put(condoUrl(condoId) + ifUnchangedSince(readAt), { documents });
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

  /** One person as well: after it their form may still fail to give them a unit, and be changed. */
  addUserToCondo(condoId: string, draft: Draft): Observable<Json> {
    return this.http.createOnce(`${condoUrl(condoId, 'users')}/`, draft);
  }

  /** Joins the condo, or asks to join it where members need approval. Whoever works there goes on as a resident. */
  addCondoUser(condoId: string, userId: string): Observable<unknown> {
    return this.orListed(this.http.put(memberUrl(condoId, userId), ''), condoId, { _id: userId, condos: condoId });
  }

  updateUserFromCondo(condoId: string, userId: string, body: object): Observable<unknown> {
    return this.http.put(memberUrl(condoId, userId), body);
  }

  /** Also refuses a request to join. It waits for as long as the line holds. */
  removeUserFromCondo(condoId: string, userId: string): Observable<unknown> {
    return this.orListed(this.http.remove(memberUrl(condoId, userId)), condoId, { _id: userId }, false, 0);
  }

  approveUserOnCondo(condoId: string, userId: string): Observable<unknown> {
    const approval = this.http.put(memberUrl(condoId, userId, 'approve'), '');
    return this.orListed(approval, condoId, { _id: userId, condosRequester: { $ne: condoId } });
  }

  changeCondoOwner(condoId: string, userId: string): Observable<unknown> {
    return this.give('owners', condoId, userId);
  }

  addAdminToCondo(condoId: string, userId: string): Observable<unknown> {
    return this.give('admins', condoId, userId);
  }

  removeAdminFromCondo(condoId: string, userId: string): Observable<unknown> {
    return this.take('admins', condoId, userId);
  }

  addGatekeeperToCondo(condoId: string, userId: string): Observable<unknown> {
    return this.give('gatekeeper', condoId, userId);
  }

  removeGatekeeperFromCondo(condoId: string, userId: string): Observable<unknown> {
    return this.take('gatekeeper', condoId, userId);
  }

  addJanitorToCondo(condoId: string, userId: string): Observable<unknown> {
    return this.give('janitor', condoId, userId);
  }

  removeJanitorFromCondo(condoId: string, userId: string): Observable<unknown> {
    return this.take('janitor', condoId, userId);
  }

  private give(post: Post, condoId: string, userId: string): Observable<unknown> {
    const { list, body } = POSTS[post];
    return this.orListed(this.http.put(memberUrl(condoId, userId, post), body), condoId, { _id: userId, [list]: condoId });
  }

  private take(post: Post, condoId: string, userId: string): Observable<unknown> {
    const removal = this.http.delete(memberUrl(condoId, userId, post));
    return this.orListed(removal, condoId, { _id: userId, [POSTS[post].list]: condoId }, false);
  }

  /** Changes what somebody is in the condo. When the answer gets lost, the list of its people tells: that query finds them, or not. */
  private orListed(change: Observable<unknown>, condoId: string, query: Query, isFound = true, milliseconds?: number): Observable<unknown> {
    const find = () =>
      this.getUsers(condoId, { ...query, $select: '_id' }).pipe(map(({ items }) => items.length > 0 === isFound || undefined));
    return orFound(change, find, milliseconds);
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
