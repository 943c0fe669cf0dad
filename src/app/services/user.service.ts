import { HttpClient, HttpHeaders } from '@angular/common/http';
import { Injectable, inject } from '@angular/core';
import { Observable, map } from 'rxjs';
import { Json } from '@app/models/entity';
import { User } from '@app/models/user';
import { Query, toQuery } from '@app/util/query';
import { ConstantService } from '@app/core/constant.service';
import type { Draft } from '@app/core/draft';
import { HttpService } from '@app/core/http.service';

const withPictures = (path: string) => ({ path, populate: { path: 'pictures' } });

/** All that the app needs of the signed-in person, in one read. */
const WITH_CONDOS_AND_RESIDENCES = {
  $populate: [
    withPictures('defaultCondo'),
    'defaultResidence',
    { path: 'residencesUser', select: 'identification condo block number requesters users voter params' },
    'residencesVoter',
    'picture',
    ...['condosAdmin', 'condosGatekeeper', 'condosOwner', 'condosJanitor', 'condos', 'condosRequester'].map(withPictures),
    { path: 'residencesRequester', select: 'condo' },
  ],
};

interface Invitation {
  /** The address that the person signs in with. */
  email: string;
  firstName: string;
  condo: string;
  sender: string;
}

@Injectable({ providedIn: 'root' })
export class UserService {
  private readonly http = inject(HttpService);
  private readonly plainHttp = inject(HttpClient);
  private readonly users = `${inject(ConstantService).getEndpoint()}users/`;
  private readonly auth = `${inject(ConstantService).getEndpoint()}auth/`;

  getUserQS(): Query {
    return WITH_CONDOS_AND_RESIDENCES;
  }

  getMe(query = this.getUserQS()): Observable<User> {
    return this.http.get<Json>(`${this.users}me`, { params: toQuery(query) }).pipe(map((user) => new User(user)));
  }

  /** Tries a sign-in, whatever the app's own is by now. */
  getToken(credentials: string): Observable<{ token: string }> {
    return this.http.get(`${this.users}me`, { headers: signedBy(credentials) });
  }

  getAllUsers(query: Query = {}): Observable<User[]> {
    return this.http.getList(this.users, query, (user) => new User(user)).pipe(map(({ items }) => items));
  }

  createUser(body: object): Observable<Json> {
    return this.http.post(this.users, body);
  }

  /** Everybody changes only themself. */
  updateUser(userId: string, draft: Draft | object): Observable<unknown> {
    return this.http.update(this.users + userId, draft, `${this.users}me`);
  }

  deleteUser(userId: string): Observable<unknown> {
    return this.http.delete(this.users + userId);
  }

  /** @param credentials those of the account, if it isn't the one in use */
  deleteMe(credentials?: string): Observable<unknown> {
    return this.http.delete(`${this.users}me`, credentials ? signedBy(credentials) : undefined);
  }

  changeUserDefaultCondo(userId: string, condoId: string): Observable<unknown> {
    return this.http.put(`${this.users}${userId}/defaultCondo/${condoId}`, {});
  }

  activateUser(userId: string): Observable<unknown> {
    return this.http.put(`${this.users}${userId}/activate/`, {});
  }

  activateUserWithToken(activationKey: string): Observable<unknown> {
    return this.http.put(this.activationUrl(activationKey), {});
  }

  /** Works for somebody who can't sign in yet, so it goes out without credentials. */
  sendActivationEmail(email: string): Observable<unknown> {
    return this.plainHttp.get(`${this.users}${pathSegment(email)}/reactivate/`);
  }

  /** Who invited whom to which condo, by the key of the invitation's link. */
  getInvitation(activationKey: string): Observable<Invitation> {
    return this.http.get(`${this.users}invitation?activationKey=${encodeURIComponent(activationKey)}`, { encoded: true });
  }

  resetUserPassword(email: string, suffix = ''): Observable<unknown> {
    return this.http.get(`${this.users}${pathSegment(email)}/reset/${suffix}`, { encoded: true });
  }

  /** Sets the password of whoever followed the link of an e-mail. */
  changeUserPassword(password: string, activationKey: string): Observable<unknown> {
    return this.http.put(this.activationUrl(activationKey), { password });
  }

  /** The token of the answer replaces the one in use. */
  changePassword(body: { newPassword: string; oldPassword: string; confirmPassword: string }): Observable<{ token: string }> {
    return this.http.put(`${this.users}me/password`, body);
  }

  login(query = this.getUserQS()): Observable<User> {
    return this.http.get<Json>(`${this.auth}basic`, { params: toQuery(query) }).pipe(map((user) => new User(user)));
  }

  logout(): Observable<unknown> {
    return this.http.get(`${this.auth}logout/`);
  }

  private activationUrl(activationKey: string): string {
    return `${this.users}activate?activationKey=${encodeURIComponent(activationKey)}`;
  }
}

const signedBy = (credentials: string): HttpHeaders => new HttpHeaders({ Authorization: `Basic ${credentials}` });

/** An address may hold "/", "?" and "#", which would lead to another resource. */
function pathSegment(email: string): string {
  return encodeURIComponent(email).replaceAll('%40', '@');
}
