import { inject, Injectable } from '@angular/core';
import { filter, forkJoin, switchMap, tap } from 'rxjs';
import { Condo } from '@app/models/condo';
import { User } from '@app/models/user';
import { Actions, answerOf, withTimeout } from '@app/core/actions';
import { NotificationService } from './notification.service';
import { PushNotificationService } from './push-notification.service';
import { SessionService } from '@app/core/session.service';
import { UserService } from './user.service';

/** Moves a person who belongs to several condos from one to another. */
@Injectable({ providedIn: 'root' })
export class DefaultCondoService {
  private readonly actions = inject(Actions);
  private readonly notifications = inject(NotificationService);
  private readonly push = inject(PushNotificationService);
  private readonly session = inject(SessionService);
  private readonly users = inject(UserService);
  private changes = 0;

  /** The condo of that id, if the person is approved there. An approval may be newer than the record here. */
  async find(id: string): Promise<Condo | undefined> {
    const { user } = this.session;
    const found = () => this.session.user?.approvedCondo(id);
    if (user && !found()) {
      const fresh = await answerOf(this.users.getMe()).catch(() => undefined);
      if (fresh) {
        this.session.renew(fresh);
      }
    }
    return found();
  }

  /**
   * @param condo one of the user's approved condos
   * @param callback runs once the whole app has moved
   */
  async changeDefaultCondo(user: User, condo: Condo, callback?: () => unknown): Promise<void> {
    const change = ++this.changes;
    const isLatest = () => change === this.changes;
    const previous = user.defaultCondo;
    const unread = this.push.allNotifications;
    user.changeDefaultCondo(user.approvedCondo(condo._id) ?? condo);
    const moved = await this.actions.run({
      loading: 'Alterando condomínio...',
      request: () =>
        withTimeout(this.users.changeUserDefaultCondo(user._id, condo._id)).pipe(
          switchMap(() => forkJoin([this.users.getMe(), this.notifications.getMyNotifications()])),
          // Whoever signed out meanwhile stays out, and whoever chose yet another condo stays there.
          filter(() => this.session.user?._id === user._id && isLatest()),
          tap({
            next: ([freshUser, notifications]) => {
              this.session.user = freshUser;
              this.push.setUserNotifications(notifications, unread);
            },
            error: () => isLatest() && this.stay(user, previous),
          }),
        ),
      timeout: 0,
      failure: () => (isLatest() ? { title: 'Ops', message: 'Não foi possível alterar de condomínio, tente novamente.' } : undefined),
    });
    if (moved.done && moved.value) {
      callback?.();
    }
  }

  private stay(user: User, condo: Condo | null): void {
    user.changeDefaultCondo(condo);
    const newer = this.session.user;
    // A notification may have brought another record meanwhile, which has moved along.
    if (newer && newer !== user && newer._id === user._id) {
      newer.changeDefaultCondo(condo);
      this.session.user = newer;
      this.push.filterNotifications(this.push.allNotifications);
    }
  }
}
