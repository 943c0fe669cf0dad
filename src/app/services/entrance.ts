import { inject, Injectable } from '@angular/core';
import { catchError, defer, EMPTY, exhaustMap, finalize, map, Observable, of, retry, switchMap, tap, throwError } from 'rxjs';
import { onceOnline } from '@app/device/connection';
import { openTabChannel } from '@app/device/tabs';
import { AppError } from '@app/models/app-error';
import { Notification } from '@app/models/notification';
import { User } from '@app/models/user';
import { withTimeout } from '@app/core/actions';
import { Dialogs } from '@app/core/dialogs';
import { orFound } from '@app/core/lost-answer';
import { Navigation } from '@app/core/navigation';
import { hasUnsavedText } from '@app/core/unsaved';
import { NotificationService } from './notification.service';
import { PushNotificationService } from './push-notification.service';
import { credentialsOf, SessionService } from '@app/core/session.service';
import { UserService } from './user.service';

/** What one tab of the browser tells the others: who has come in or out there, and the sign-in that is good now. */
interface TabNews {
  user: string;
  token: string;
  authorizationHeader: string;
}

/** The way into the app for a person the service knows, and the way out. */
@Injectable({ providedIn: 'root' })
export class Entrance {
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(Navigation);
  private readonly notifications = inject(NotificationService);
  private readonly push = inject(PushNotificationService);
  private readonly session = inject(SessionService);
  private readonly users = inject(UserService);
  /** All tabs of a browser start by the sign-in that is stored there: what one does with it holds for the others too. */
  private readonly otherTabs = openTabChannel('sign-in');

  /** From the moment when the person goes until nothing of them is left here. */
  isLeaving = false;
  /** While a change ends the sign-in, the service may refuse it before the answer is here. */
  private isChanging = false;

  constructor() {
    this.otherTabs?.addEventListener('message', ({ data }: MessageEvent<TabNews>) => void this.follow(data));
  }

  /** Signs in on this device, for the next starts as well, and opens the first page. */
  signIn(email: string, password: string): Observable<void> {
    this.session.clearSession();
    this.session.saveAuthorizationOnLocalData(email, password);
    return withTimeout(this.users.getMe()).pipe(
      switchMap((user) => {
        this.session.token = user.token;
        return this.enter(user, this.notifications.getMyNotifications());
      }),
      tap({ next: () => this.tellOtherTabs(), error: () => this.session.clearSession() }),
    );
  }

  /** Changes the password. The person goes on by the new one. */
  changePassword(passwords: { newPassword: string; oldPassword: string; confirmPassword: string }): Observable<unknown> {
    const { newPassword } = passwords;
    const email = this.session.user?.email ?? '';
    const signIn = () => this.users.getToken(credentialsOf(email, newPassword)).pipe(onceOnline());
    const change = orFound(this.users.changePassword(passwords), signIn);
    return this.endSignIn(change).pipe(
      // At once: the old sign-in is void by now, and the app may be closed at any moment.
      tap(({ token }) => {
        this.session.saveTokenOnLocalData(token);
        this.session.saveAuthorizationOnLocalData(email, newPassword);
        this.tellOtherTabs();
      }),
    );
  }

  deleteAccount(): Observable<unknown> {
    const isGone = () =>
      this.users.getToken(this.session.authorizationHeader).pipe(
        onceOnline(),
        map(() => undefined),
        catchError((error: AppError) => (error.type === AppError.TYPES.UNREGISTERED_USER ? of(true) : throwError(() => error))),
      );
    return this.endSignIn(orFound<unknown>(this.users.deleteMe(), isGone));
  }

  private endSignIn<T>(change: Observable<T>): Observable<T> {
    return defer(() => {
      this.isChanging = true;
      return change;
    }).pipe(finalize(() => (this.isChanging = false)));
  }

  /**
   * Opens the first page by how far the person's registration is. Nobody waits for the notifications: they fill the counters
   * when they arrive, and only those of a person who is still there.
   */
  async enter(user: User, notifications: Observable<Notification[]>): Promise<void> {
    // The first page says that the person is in: who closes the app at its sight must be.
    await this.session.settled();
    if (user.isOnSignUpStepOne()) {
      await this.navigation.push('SignUpStepOnePage', { user });
    } else if (user.isOnSignUpStepTwo()) {
      await this.navigation.push('SignUpStepTwoPage', { user });
    } else {
      const [approved] = user.approvedCondos;
      if (approved && !user.isApprovedOnCondo(user.defaultCondo?._id ?? '')) {
        // Another condo has let the person in before the one that was asked first.
        user.changeDefaultCondo(approved);
        this.send(this.users.changeUserDefaultCondo(user._id, approved._id));
      }
      const before = this.push.allNotifications;
      notifications.subscribe({
        next: (list) => this.session.user?._id === user._id && this.push.setUserNotifications(list, before),
        error: () => undefined,
      });
      this.session.user = user;
      this.push.sendOneSignalTags(user);
      if (user.hasApprovedCondo()) {
        await this.navigation.setRoot('DashboardPage');
      } else {
        await this.navigation.setRoot('PendingCondoApprovalPage', { condo: user.condosRequester.at(-1)!, user });
      }
    }
  }

  /** The person's record, asked for at each of these moments: whoever waits for a condo may have been let in meanwhile. */
  userAt(moments: Observable<unknown>): Observable<User> {
    return moments.pipe(exhaustMap(() => withTimeout(this.users.getMe()).pipe(catchError(() => EMPTY))));
  }

  /**
   * Signs in a person who has just found a place in a condo. Nobody waits for the service to note it down: without
   * that, the next start leads to the same place.
   * @param home where the next start begins; a notification may have led the app elsewhere for now
   */
  finishSignUp(user: User, home = user.defaultCondo): void {
    this.session.token = user.token;
    this.session.user = user;
    // The answer to a request comes by push.
    this.push.sendOneSignalTags(user);
    this.send(this.users.updateUser(user._id, { signupStep: 0 }));
    if (home) {
      this.send(this.users.changeUserDefaultCondo(user._id, home._id));
    }
  }

  async askToLeave(): Promise<void> {
    if (await this.dialogs.confirm({ title: 'Confirmação', message: 'Tem certeza que deseja sair?' })) {
      await this.leave();
    }
  }

  /**
   * The password was changed or the account deleted: every page would fail here from now on. Mostly it happened on another
   * device, but the answer to what was asked for here may have got lost too.
   */
  async endSession(): Promise<void> {
    if (this.isLeaving || this.isChanging) {
      return;
    }
    this.isLeaving = true;
    await this.navigation.popToRoot();
    await this.forget();
    await this.dialogs.alert({
      title: 'Sessão encerrada',
      message: 'Sua senha foi alterada ou sua conta foi excluída. Entre novamente para continuar.',
    });
  }

  /** Forgets the person on this device; the service isn't told. */
  async leave(): Promise<void> {
    this.tellOtherTabs({ token: '', authorizationHeader: '' });
    await this.forget();
  }

  private async forget(): Promise<void> {
    this.isLeaving = true;
    this.push.deleteOneSignalTags();
    // The login page says that the person is out: who closes the app at its sight must be.
    await this.session.forgetOnDevice();
    await this.navigation.setRoot('LoginPage');
    this.session.clearSession();
    this.push.clearNotifications();
    this.isLeaving = false;
  }

  private tellOtherTabs({ token, authorizationHeader }: Omit<TabNews, 'user'> = this.session): void {
    const { user } = this.session;
    if (user) {
      this.otherTabs?.postMessage({ user: user._id, token, authorizationHeader } satisfies TabNews);
    }
  }

  private async follow({ user, token, authorizationHeader }: TabNews): Promise<void> {
    if (this.session.user?._id === user && !token) {
      await this.navigation.popToRoot();
      await this.forget();
    } else if (this.session.user?._id === user) {
      Object.assign(this.session, { token, authorizationHeader });
    } else if (token && !this.session.user && (await this.navigation.isActive('LoginPage')) && !hasUnsavedText()) {
      location.reload();
    }
  }

  /** Sends a request without waiting for it. Nobody hears of a failure. */
  private send(request: Observable<unknown>): void {
    withTimeout(request.pipe(retry(3))).subscribe({ error: () => undefined });
  }
}
