import { effect, inject, Injectable, Injector, untracked } from '@angular/core';
import { Dialogs } from '@app/core/dialogs';
import { SessionService } from '@app/core/session.service';
import { idOf } from '@app/models/entity';
import { Notification } from '@app/models/notification';
import dayjs from '@app/util/dayjs';
import { PushNotificationService } from './push-notification.service';

/** Milliseconds: the siren has stopped by itself, and people look why. */
const ANSWERED_ELSEWHERE = 10_000;
/** What was missed for longer is found in the bell. */
const HOURS_OF_HELP = 12;

/** Puts calls for help in front of everything else, until the person has seen them. */
@Injectable({ providedIn: 'root' })
export class Alarm {
  private readonly dialogs = inject(Dialogs);
  private readonly injector = inject(Injector);
  private readonly push = inject(PushNotificationService);
  private readonly session = inject(SessionService);
  private readonly shown = new Set<string>();
  /** The alarms on screen that nobody has answered, with what closes them. */
  private readonly standing = new Map<string, () => void>();

  start(): void {
    effect(
      () => {
        const unread = new Set(this.push.allNotifications.map(idOf));
        this.standing.forEach((close, id) => unread.has(id) || close());
        const calls = this.push.allNotifications.filter((notification) => notification.isPanic() && !this.shown.has(notification._id));
        untracked(() =>
          calls
            .filter(({ createdAt, isNow }) => isNow || dayjs().diff(createdAt, 'hour') < HOURS_OF_HELP)
            .forEach((notification) => void this.show(notification)),
        );
      },
      { injector: this.injector },
    );
  }

  async show({ _id, heading, message, createdAt, condo }: Notification): Promise<void> {
    this.shown.add(_id);
    const isUnread = this.push.allNotifications.some((notification) => notification._id === _id);
    const { user } = this.session;
    const time = dayjs(createdAt);
    const texts = {
      title: heading,
      subTitle: this.session.nameElsewhere(idOf(condo)),
      message: `${message}\n${time.format(time.isSame(dayjs(), 'day') ? 'HH:mm' : 'DD/MM HH:mm')}`,
    };
    // The devices of a gate share one sign-in: who answers on one has answered for all of them.
    const answered = new Promise<void>((close) => isUnread && this.standing.set(_id, close));
    const wasAnswered = await this.dialogs.alarm(texts, answered);
    this.standing.delete(_id);
    if (!user || user._id !== this.session.user?._id) {
      return;
    }
    if (wasAnswered) {
      void this.dialogs.toast(`${message}. Visto em outro aparelho.`, ANSWERED_ELSEWHERE);
    } else {
      this.push.readNotifications(user._id, [_id]);
    }
  }
}
