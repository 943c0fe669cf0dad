import { Injectable, inject, signal } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { SecureStore } from '@app/device/secure-store';
import type { Condo } from '@app/models/condo';
import type { User } from '@app/models/user';

const AUTHORIZATION_HEADER = 'authorizationHeader';
const TOKEN = 'token';
const NOT_FIRST_ACCESS = 'notFirstAccess';

/** The sign-in state: the one owner of the token, the credentials and the current user. */
@Injectable({ providedIn: 'root' })
export class SessionService {
  private readonly store = inject(SecureStore);
  /** Assigning the same record again redraws as well, because records are changed in place. */
  private readonly currentUser = signal<User | undefined>(undefined, { equal: () => false });

  private saving = Promise.resolve();

  token = '';
  /** See `credentialsOf`. */
  authorizationHeader = '';
  /** For what happens once at each change. Templates and signals follow `user` by themselves. */
  readonly userChangedEmmitter = new BehaviorSubject<User | undefined>(undefined);

  get user(): User | undefined {
    return this.currentUser();
  }

  set user(user: User | undefined) {
    user?.filterResidencesByDefaultCondo();
    this.currentUser.set(user);
    this.userChangedEmmitter.next(user);
  }

  /**
   * Takes a newer record of the person; whoever signed out meanwhile stays out. A tapped notification may have moved the
   * app to a condo of which the service knows nothing: it stays there.
   */
  renew(user: User): void {
    if (this.user?._id !== user._id) {
      return;
    }
    const here = user.approvedCondo(this.user?.defaultCondo?._id);
    if (here && here._id !== user.defaultCondo?._id) {
      user.changeDefaultCondo(here);
    }
    this.user = user;
  }

  /** The newest record of a condo. The service may have sent one since a page got its own. */
  latest(condo: Condo): Condo {
    return this.user?.getAllCondos().find(({ _id }) => _id === condo._id) ?? condo;
  }

  /** The name of the condo if it isn't the present one: people who belong to several must know where something happened. */
  nameElsewhere(condoId: string): string | undefined {
    const { user } = this;
    return condoId === user?.defaultCondo?._id ? undefined : user?.getAllCondos().find(({ _id }) => _id === condoId)?.name;
  }

  /** Updates a condo wherever the person's record holds it. */
  changeCondo(condo: Condo, changes: Partial<Condo>): void {
    const { user } = this;
    const copies = [condo, user?.defaultCondo, ...(user?.getAllCondos() ?? [])].filter((one) => one?._id === condo._id);
    copies.forEach((copy) => Object.assign(copy!, changes));
    if (user?.defaultCondo?._id === condo._id) {
      this.user = user;
    }
  }

  async loadSessionFromLocalData(): Promise<void> {
    const [authorizationHeader, token] = await Promise.all([this.store.get<string>(AUTHORIZATION_HEADER), this.store.get<string>(TOKEN)]);
    this.authorizationHeader = authorizationHeader ?? '';
    this.token = token ?? '';
  }

  saveAuthorizationOnLocalData(email: string, password: string): void {
    // People who came by the link of an e-mail need no greeting any more.
    this.saveLocalNotFirstAccess(true);
    this.authorizationHeader = credentialsOf(email, password);
    this.withoutWaiting(this.store.set(AUTHORIZATION_HEADER, this.authorizationHeader));
  }

  saveTokenOnLocalData(token: string): void {
    this.token = token;
    this.withoutWaiting(this.store.set(TOKEN, token));
  }

  /** Resolves once everything saved so far is stored on the device, or can't be. */
  settled(): Promise<void> {
    return this.saving;
  }

  /** Resolves once the next start is sure to ask for the sign-in. */
  async forgetOnDevice(): Promise<void> {
    await Promise.allSettled([this.store.remove(AUTHORIZATION_HEADER), this.store.remove(TOKEN)]);
  }

  clearSession(): void {
    void this.forgetOnDevice();
    this.authorizationHeader = '';
    this.token = '';
    this.user = undefined;
  }

  saveLocalNotFirstAccess(notFirstAccess: boolean): void {
    this.withoutWaiting(this.store.set(NOT_FIRST_ACCESS, notFirstAccess));
  }

  loadNotFirstAccess(): Promise<boolean | undefined> {
    return this.store.get<boolean>(NOT_FIRST_ACCESS);
  }

  /** Writes to the device without waiting. If it fails, the next start only asks for the sign-in again. */
  private withoutWaiting(write: Promise<void>): void {
    this.saving = Promise.allSettled([this.saving, write]).then(() => undefined);
  }
}

/** For the Basic scheme. Encodes one byte for each character where that is possible, and otherwise as UTF-8. */
export function credentialsOf(email: string, password: string): string {
  const text = `${email}:${password}`;
  try {
    return btoa(text);
  } catch {
    return btoa(String.fromCharCode(...new TextEncoder().encode(text)));
  }
}
