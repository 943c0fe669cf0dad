import { computed, effect, inject, Injectable, signal, untracked } from '@angular/core';
import { withTimeout } from '@app/core/actions';
import { SessionService } from '@app/core/session.service';
import { ChatRoom } from '@app/models/chat-room';
import { idOf } from '@app/models/entity';
import { ChatService } from './chat.service';
import { PushNotificationService } from './push-notification.service';

const PICTURE = { path: 'picture', select: 'url thumbnail' };

/** The chat rooms of the present condo in which something waits for the signed-in person. Each new message renews them. */
@Injectable({ providedIn: 'root' })
export class UnreadChats {
  private readonly chats = inject(ChatService);
  private readonly push = inject(PushNotificationService);
  private readonly session = inject(SessionService);

  readonly rooms = signal<readonly ChatRoom[]>([]);
  readonly total = computed(() => this.rooms().reduce((total, room) => total + this.countOf(room), 0));
  private readonly news = computed(() => {
    const messages = this.push.allNotifications.filter((notification) => notification.isChatNotification());
    return [this.session.user?.defaultCondo?._id, ...messages.map(idOf)].join();
  });
  private run = 0;

  constructor() {
    effect(() => {
      this.news();
      untracked(() => this.refresh());
    });
  }

  /** How many messages of the room the person's side has not read yet. */
  countOf({ user, agentUnreadMessagesCount = 0, userUnreadMessagesCount = 0 }: ChatRoom): number {
    return user?._id === this.session.user?._id ? userUnreadMessagesCount : agentUnreadMessagesCount;
  }

  refresh(): void {
    const condo = this.session.user?.defaultCondo;
    const run = ++this.run;
    if (!condo || condo.isGateChatDisabled()) {
      this.rooms.set([]);
      return;
    }
    withTimeout(
      this.chats.loadChatsWithUnreadMessages(condo._id, {
        $populate: [
          { path: 'residence', select: 'identification' },
          { path: 'user', select: 'firstName lastName', populate: PICTURE },
        ],
      }),
    ).subscribe({
      next: ({ items }) => run === this.run && this.rooms.set(items),
      error: () => undefined,
    });
  }
}
