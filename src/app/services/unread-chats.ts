import { computed, effect, inject, Injectable, signal, untracked } from '@angular/core';
import { Subscription } from 'rxjs';
import { withTimeout } from '@app/core/actions';
import { onEvent } from '@app/core/events';
import { SessionService } from '@app/core/session.service';
import { ChatRoom } from '@app/models/chat-room';
import { idOf } from '@app/models/entity';
import { PERSON, UNIT } from '@app/util/selections';
import { ChatService } from './chat.service';
import { PushNotificationService } from './push-notification.service';

/** Milliseconds in which requests are gathered: a start and a page that opens ask several times at once. */
const PAUSE = 300;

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
  private timer?: ReturnType<typeof setTimeout>;
  private loading?: Subscription;

  constructor() {
    onEvent('CHAT-READ', () => this.refresh());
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
    clearTimeout(this.timer);
    this.timer = setTimeout(() => this.load(), PAUSE);
  }

  private load(): void {
    // A late answer knows less than the next one.
    this.loading?.unsubscribe();
    const condo = this.session.user?.defaultCondo;
    if (!condo || condo.isGateChatDisabled()) {
      this.rooms.set([]);
      return;
    }
    this.loading = withTimeout(
      this.chats.loadChatsWithUnreadMessages(condo._id, {
        $populate: [UNIT, { path: 'user', ...PERSON }],
      }),
    ).subscribe({
      next: ({ items }) => condo._id === this.session.user?.defaultCondo?._id && this.rooms.set(items),
      error: () => undefined,
    });
  }
}
