/*
 * Runs one conversation: it finds or creates the room, shows its history, sends messages and
 * follows the live channel. The room comes first, because requests for messages need its id; then
 * the newest page is loaded and the room is reported as read. From then on messages arrive by the
 * channel, and each reconnection fetches what was missed. Where the reader is scrolled to decides
 * whether news is shown and marked as read at once, or merely indicated until they reach the end.
 */
import { Component, computed, inject, input, OnDestroy, OnInit, signal, viewChild } from '@angular/core';
import { IonBadge } from '@ionic/angular/ion-badge';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonItemOption } from '@ionic/angular/ion-item-option';
import { IonItemOptions } from '@ionic/angular/ion-item-options';
import { IonItemSliding } from '@ionic/angular/ion-item-sliding';
import { Composer } from '@app/components/composer/composer';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { PageState } from '@app/components/list/page-state';
import { PlainText } from '@app/components/rich-text/plain-text';
import { Actions, answerOf, withTimeout } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { Dialogs } from '@app/core/dialogs';
import { Draft } from '@app/core/draft';
import { Navigation } from '@app/core/navigation';
import { OnceInThread } from '@app/core/once';
import { SessionService } from '@app/core/session.service';
import { FaceDirective } from '@app/directives/face.directive';
import { KeepPlaceDirective } from '@app/directives/keep-place.directive';
import { AppError } from '@app/models/app-error';
import { buildChatMessage, ChatMessage } from '@app/models/chat-message';
import { buildChatRoom, ChatRoom } from '@app/models/chat-room';
import { idOf, Json, Source } from '@app/models/entity';
import { Residence } from '@app/models/residence';
import { isStaff, User } from '@app/models/user';
import { MomentPipe } from '@app/pipes/moment.pipe';
import { ChatChannel } from '@app/services/chat-channel';
import { ChatService } from '@app/services/chat.service';
import { NotificationService } from '@app/services/notification.service';
import { PushNotificationService } from '@app/services/push-notification.service';
import { AUTHOR, PERSON, UNIT } from '@app/util/selections';
import { authorName, ChatBubble, ChatSide, MESSAGE_TIME } from '../chat-bubble';
import { ChatHistory, PAGE_SIZE } from './chat-history';

/**
 * Used when the room's id is known, as a notification may bring little more than that. The title
 * needs the unit and the resident's name, and `sideOf` needs the resident's id.
 */
const ROOM_QUERY = {
  $select: 'type residence user identification',
  $populate: [UNIT, { path: 'user', ...PERSON }],
};

/** Closer to its end than this, the conversation counts as read to the end. */
const NEAR_END = 20;

/** Milliseconds in which the second tap of a double tap may follow. */
const DOUBLE_TAP = 500;

/** The conversation of one resident of one unit with the people at the gate. */
@Component({
  selector: 'gate-chat-room-page',
  imports: [
    ChatBubble,
    Composer,
    FaceDirective,
    Header,
    IonBadge,
    IonButton,
    IonContent,
    IonIcon,
    IonItem,
    IonItemOption,
    IonItemOptions,
    IonItemSliding,
    KeepPlaceDirective,
    MomentPipe,
    PageState,
    PlainText,
  ],
  templateUrl: './gate-chat-room-page.html',
  styleUrl: './gate-chat-room-page.scss',
})
export class GateChatRoomPage implements OnInit, OnDestroy {
  /** The room, or what a notification knows of it. Without one, the room of `user` in `residence`. */
  readonly chatRoom = input<Source>();
  /**
   * Together with `user` this matters only if no known room was handed in: the two then make up
   * the key of the room.
   */
  readonly residence = input<Residence>();
  readonly user = input<User>();

  private readonly actions = inject(Actions);
  private readonly chats = inject(ChatService);
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(Navigation);
  private readonly notifications = inject(NotificationService);
  private readonly push = inject(PushNotificationService);
  private readonly session = inject(SessionService);
  private readonly condo = injectCondo();
  protected readonly me = this.session.user!;
  protected readonly isChatAgent = isStaff(this.me);

  protected readonly room = signal<ChatRoom | undefined>(undefined);
  /** Why the room itself didn't come. */
  protected readonly failure = signal<AppError | undefined>(undefined);
  /**
   * Staff see the resident's name with the unit as a note below, while residents see the unit as
   * the title and no note. Both are empty until there is a room.
   */
  protected readonly title = computed(() => {
    const room = this.room();
    return !room ? '' : this.isChatAgent ? (room.user?.fullName ?? '') : this.unit();
  });
  protected readonly note = computed(() => (this.room() && this.isChatAgent ? this.unit() : ''));
  private readonly unit = computed(() => `Unidade: ${this.room()?.residence?.identification ?? ''}`);

  /**
   * `ChatHistory` expects the newest messages first and takes a page shorter than `PAGE_SIZE` for
   * the last one, so the sorting and the limit here must stay in step with it. The room has to be
   * set before a request is made.
   */
  protected readonly history = new ChatHistory(
    (before) =>
      this.chats.getChatMessages(this.condo._id, this.room()!._id, {
        $select: 'condo chatRoom createdBy messageBody replyTo readBy createdAt',
        $populate: [AUTHOR, { path: 'replyTo', select: 'createdBy messageBody createdAt', populate: AUTHOR }],
        condo: this.condo._id,
        chatRoom: this.room()!._id,
        $sort: '-createdAt',
        $limit: PAGE_SIZE,
        createdAt: before && { $lt: before },
      }),
    this.me,
  );
  protected readonly channel = new ChatChannel(() => this.session.token, {
    // This may come before the room is there. That does no harm: until a first page has loaded,
    // the history's `catchUp` yields nothing and makes no request.
    connected: () => this.catchUp(),
    event: (name, data) => this.hear(name, data),
  });

  protected readonly timeFormat = MESSAGE_TIME;
  protected readonly suggestedMessages = ['👍', '👎', 'Tá certo!', 'Obrigado'];
  protected readonly text = signal('');
  /**
   * A count and not a flag, since different texts may be on their way at the same time, and the
   * first to finish mustn't end the sending of the others.
   */
  private readonly sending = signal(0);
  protected readonly isSending = computed(() => this.sending() > 0);
  /** What is on its way or went a moment ago: a double tap sends it once. */
  private readonly taken = new Set<string>();
  private readonly once = new OnceInThread(this.history.messages, this.text);
  protected readonly replyTo = signal<ChatMessage | null>(null);
  /** The message whose quote is shown in full. */
  protected readonly expandedReplyedMessage = signal<string | null>(null);
  protected readonly showNewMessageIndicator = signal(false);
  protected readonly newMessagesIndicated = signal<readonly ChatMessage[]>([]);
  private readonly composer = viewChild.required(Composer);
  private readonly place = viewChild.required(KeepPlaceDirective);

  ngOnInit(): void {
    // A room known from a notification is set before the channel opens, so `hear` can match its
    // events even while the full room is being fetched.
    this.room.set(buildChatRoom(this.chatRoom()));
    this.channel.open();
    void this.openRoom();
  }

  ionViewDidEnter(): void {
    void this.composer().focus();
  }

  ngOnDestroy(): void {
    this.channel.close();
    // The page is gone, so the push service must no longer take this room for the open one.
    this.push.openChatRoom = undefined;
  }

  protected async openRoom(): Promise<void> {
    const loading = this.dialogs.loading('Carregando chat...');
    const known = this.room()?._id;
    // The key has the form condo-residence-user, so "c1", "r1" and "u1" give "c1-r1-u1". It is
    // used only where no id is known.
    const key = [this.condo._id, this.residence()?._id, this.user()?._id].join('-');
    this.failure.set(undefined);
    try {
      const request = known
        ? this.chats.getChatById(this.condo._id, known, ROOM_QUERY)
        : this.chats.getOrCreateChatRoom(this.condo._id, key);
      // Everything below reads the room's id, so this has to come first. If the request fails,
      // none of it runs and `failure` is set instead.
      this.room.set(await answerOf(request));
      this.push.openChatRoom = this.room()!._id;
      // Not awaited: the loading dialog closes once the room is there, and the history has a
      // status of its own for the messages.
      void this.loadMessages();
      this.readAllMessages();
      this.readAllChatRoomUserNotifications();
    } catch (error) {
      this.failure.set(AppError.build(error));
    }
    await loading.dismiss();
  }

  protected async loadMessages(): Promise<void> {
    // A failed load yields false and leaves the scrolling alone.
    if (await this.history.load()) {
      this.place().toEnd();
    }
  }

  protected socketReconnect(): void {
    this.channel.open();
    if (this.room()) {
      // A fresh newest page replaces the shown history, which also helps where the first load
      // failed; filling gaps needs a load that succeeded.
      void this.loadMessages();
    }
  }

  /** Sends what was typed or a quick reply, as an answer where one is being written. It shows once the channel tells of it. */
  protected async createChatMessage(messageBody: string): Promise<void> {
    const room = this.room();
    // Only the same text is held back while it is on its way; another one may be sent meanwhile.
    if (!room || !messageBody || this.taken.has(messageBody)) {
      return;
    }
    this.taken.add(messageBody);
    this.sending.update((count) => count + 1);
    // Remembered because the person may choose another message to answer during the request; that
    // choice is then kept below.
    const answered = this.replyTo();
    const body = { messageBody, ...(answered && { replyTo: answered._id }) };
    const outcome = await this.actions.run({
      request: () => this.chats.createChatMessage(this.condo._id, room._id, new Draft(() => body, this.once)),
      failure: () => ({
        title: 'Ops...',
        message: 'Não foi possível enviar a mensagem, verifique sua conexão e tente novamente',
      }),
    });
    this.sending.update((count) => count - 1);
    // After a success the text stays blocked for another 500 ms, so a second tap 200 ms later
    // sends nothing. After a failure it is freed almost at once, to let the person try again.
    setTimeout(() => this.taken.delete(messageBody), outcome.done ? DOUBLE_TAP : 0);
    if (outcome.done) {
      this.once.answered(body);
      if (this.replyTo() === answered) {
        this.replyTo.set(null);
      }
      // A quick reply leaves alone what is being typed.
      if (this.text() === messageBody) {
        this.text.set('');
      }
      this.place().toEnd();
      this.readAllMessages();
      // Without a connection the channel won't tell of the message just sent, so it is fetched.
      if (this.channel.status() !== 'CONNECTED') {
        void this.catchUp();
      }
    }
    await this.composer().focus();
  }

  /** Whenever the scrolling comes to rest. */
  protected rest(): void {
    if (this.isScrollPositionedAtTheEnd()) {
      this.forgetNews();
    }
  }

  /** A conversation that is too short to scroll always is. */
  private isScrollPositionedAtTheEnd(): boolean {
    const scroller = this.place().scroller();
    // With 400 px visible of 1000, a `scrollTop` of 581 counts as the end, since 581 + 400 + 20 is
    // above 1000, but 580 doesn't.
    return !scroller || scroller.scrollTop + scroller.clientHeight + NEAR_END > scroller.scrollHeight;
  }

  protected gotToLastMessage(): void {
    this.place().toEnd();
    this.forgetNews();
  }

  protected toggleReplyTo(message?: ChatMessage, slide?: IonItemSliding): void {
    // Called without a message, this gives up the answer being written.
    this.replyTo.set(message ?? null);
    void slide?.close();
    if (message) {
      void this.composer().focus();
    }
  }

  protected toggleQuote({ _id }: ChatMessage): void {
    // A single id is kept, so unfolding one quote folds the one before.
    this.expandedReplyedMessage.update((expanded) => (expanded === _id ? null : _id));
  }

  /** A tap anywhere on a message counts, but for what leads elsewhere by itself: its links and what it answers. */
  protected tapMessage({ target }: Event, message: ChatMessage): void {
    // `closest` climbs up from the tapped element, so a tap on the time or the text inside a quote
    // is left out too.
    if (!(target as Element).closest('a, .quote')) {
      this.showChatMessageOptions(message);
    }
  }

  private showChatMessageOptions(message: ChatMessage): void {
    const isOwn = message.createdBy?._id === this.me._id;
    void this.dialogs.sheet({
      buttons: [
        {
          text: isOwn ? 'Responder sua mensagem' : `Responder à ${message.createdBy?.fullName}`,
          icon: 'arrow-undo',
          handler: () => this.toggleReplyTo(message),
        },
        { text: 'Dados da mensagem', icon: 'information-circle-outline', handler: () => void this.openChatMessageInfoModal(message) },
      ],
      cancel: 'Fechar',
    });
  }

  protected async openChatMessageInfoModal(chatMessage: ChatMessage, slide?: IonItemSliding): Promise<void> {
    void slide?.close();
    await this.navigation.openModal('ChatMessageInfoModal', { chatMessage });
  }

  protected nameOf({ createdBy }: ChatMessage): string {
    return authorName(createdBy, this.me);
  }

  protected sideOf({ createdBy }: ChatMessage): ChatSide {
    if (createdBy?._id === this.me._id) {
      return 'own';
    }
    // For residents, whatever isn't their own is "other". For staff, only the room's resident is
    // "other", and the rest of the staff are colleagues.
    return this.isChatAgent && createdBy?._id !== this.room()?.user?._id ? 'colleague' : 'other';
  }

  /** What the channel didn't tell of. */
  private async catchUp(): Promise<void> {
    this.indicate(await this.history.catchUp());
  }

  /** The channel tells of all rooms that the person may enter. */
  private hear(event: string, data: Json): void {
    // Events that come before the room is known are dropped as well; the first page is requested
    // only after that.
    if (!this.room() || idOf(data['chatRoom']) !== this.room()!._id) {
      return;
    }
    if (event === 'newMessage') {
      const message = buildChatMessage(data);
      this.history.add(message);
      // Setting the signal doesn't draw the message yet, so the scroll position is still the one
      // from before it.
      this.indicate([message]);
    } else if (/^read(All)?(User|Agent)Messages?$/.test(event) && data['readBy']) {
      // An event without an `_id` goes for all messages of the room.
      this.history.markRead(new User(data['readBy']), data['_id']);
    }
  }

  /** Shows new messages of others, or that there are some further down. To be called before they are drawn. */
  private indicate(messages: readonly ChatMessage[]): void {
    // The person's own messages, perhaps sent from another device, neither scroll the page nor
    // count as news.
    const news = messages.filter(({ createdBy }) => createdBy?._id !== this.me._id);
    if (!news.length) {
      return;
    }
    if (this.isScrollPositionedAtTheEnd()) {
      this.place().toEnd();
      this.readAllMessages();
    } else {
      this.showNewMessageIndicator.set(true);
      this.newMessagesIndicated.update((indicated) => [...indicated, ...news]);
    }
  }

  private forgetNews(): void {
    this.showNewMessageIndicator.set(false);
    this.newMessagesIndicated.set([]);
    this.readAllMessages();
  }

  private readAllMessages(): void {
    const room = this.room();
    if (room) {
      // The request is a side task: the empty error handler keeps a failure from surfacing as an
      // unhandled error, and the next call reports the room as read anyway.
      withTimeout(this.chats.readAllMessages(this.condo._id, room._id)).subscribe({ error: () => undefined });
    }
  }

  /** The gate's own notifications stay until somebody reads them in the bell. */
  private readAllChatRoomUserNotifications(): void {
    if (!this.isChatAgent) {
      const chatRoom = this.room()!._id;
      // Only chat notifications of this room leave the local list; those of other rooms and of
      // other kinds stay. The service is then told the same.
      this.push.setUserNotifications(
        this.push.allNotifications.filter((one) => !one.isChatNotification() || idOf(one.chatRoom) !== chatRoom),
      );
      this.notifications.readNotifications(this.me._id, { type: 'CHAT-NEW-MESSAGE', chatRoom, read: false });
    }
  }
}
