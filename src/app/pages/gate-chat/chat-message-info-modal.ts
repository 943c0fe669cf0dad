/*
 * Shows one message with its sending data and its readers, fetched anew because the message handed
 * in may not carry the readers as people. Opening the modal starts the load, and the template
 * draws from the loaded value, not from the input. Where the service finds no such message, the
 * one handed in is shown instead. Folding the quote is kept here, as the bubble just reports the
 * tap.
 */
import { Component, computed, inject, input, OnInit, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { map } from 'rxjs';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { ListFrame } from '@app/components/list/list-frame';
import { Loaded } from '@app/core/loaded';
import { SessionService } from '@app/core/session.service';
import { FaceDirective } from '@app/directives/face.directive';
import { ChatMessage } from '@app/models/chat-message';
import { MomentPipe } from '@app/pipes/moment.pipe';
import { ChatService } from '@app/services/chat.service';
import { AUTHOR, PERSON } from '@app/util/selections';
import { authorName, ChatBubble, MESSAGE_TIME } from './chat-bubble';

/** Who wrote a message, when, and who has seen it. */
@Component({
  selector: 'chat-message-info-modal',
  imports: [ChatBubble, FaceDirective, Group, Header, IonContent, IonIcon, IonItem, IonLabel, ListFrame, MomentPipe],
  template: `
    <app-header title="Dados da mensagem" />
    <ion-content>
      <app-list
        loadingText="Carregando dados..."
        errorText="Não foi possível obter os dados."
        retryText="Clique aqui para tentar novamente."
        [list]="loaded"
      >
        @if (loaded.value(); as message) {
          <chat-bubble [message]="message" [side]="isOwn() ? 'own' : 'other'" [isWhole]="isWhole()" (unfold)="isWhole.set(!isWhole())">
            <p class="body">{{ message.messageBody }}</p>
          </chat-bubble>
          <app-group heading="Dados de envio">
            <ion-item>
              <ion-icon slot="start" name="person-outline" aria-hidden="true" />
              <ion-label>{{ author() }}</ion-label>
            </ion-item>
            <ion-item>
              <ion-icon slot="start" name="calendar-outline" aria-hidden="true" />
              <ion-label>{{ message.createdAt | moment: timeFormat }}</ion-label>
            </ion-item>
          </app-group>
          @if (message.readBy?.length) {
            <app-group heading="Visualizada por">
              @for (reader of message.readBy; track reader._id) {
                <ion-item>
                  <img slot="start" alt="" width="40" height="40" [face]="reader.picture" />
                  <ion-label>{{ reader.fullName }}</ion-label>
                </ion-item>
              }
            </app-group>
          }
        }
      </app-list>
    </ion-content>
  `,
  styles: `
    chat-bubble {
      margin: var(--app-space-4);
    }
    .body {
      margin: 0;
      white-space: pre-wrap;
    }
  `,
})
export class ChatMessageInfoModal implements OnInit {
  readonly chatMessage = input.required<ChatMessage>();

  private readonly chats = inject(ChatService);
  private readonly user = inject(SessionService).user!;

  protected readonly timeFormat = MESSAGE_TIME;
  protected readonly isWhole = signal(false);
  /**
   * The closure puts off reading the required input, which has no value yet while the fields are
   * being set up.
   */
  protected readonly loaded = new Loaded(() => this.request(this.chatMessage()));
  /**
   * False until the message has come, which doesn't show, since the bubble is drawn only with a
   * loaded value. There are just two sides here: a colleague's message appears as "other".
   */
  protected readonly isOwn = computed(() => this.loaded.value()?.createdBy?._id === this.user._id);
  protected readonly author = computed(() => authorName(this.loaded.value()?.createdBy, this.user));

  ngOnInit(): void {
    void this.loaded.load();
  }

  private request(message: ChatMessage) {
    // The ids for the path come from the message itself, whereas the filter below takes the
    // person's default condo.
    const condoId = message.condo?._id ?? '';
    const roomId = message.chatRoom?._id ?? '';
    // `readBy` is populated as people because their names and pictures are listed; the answered
    // message brings its own author for the quote.
    const query = {
      $select: 'chatRoom createdBy messageBody replyTo readBy createdAt',
      $populate: [{ path: 'readBy', ...PERSON }, AUTHOR, { path: 'replyTo', select: 'createdBy messageBody createdAt', populate: AUTHOR }],
      _id: message._id,
      condo: this.user.defaultCondo?._id,
      chatRoom: roomId,
    };
    // The query names one `_id`, so the first item is the message, or undefined if the list is
    // empty; the second step then falls back to what was handed in. The reader is taken out of
    // `readBy`: [me, ana] becomes [ana], and [me] becomes [], which hides the group of readers.
    return this.chats.getChatMessages(condoId, roomId, query).pipe(
      map(({ items: [found] }) => found && { ...found, readBy: found.readBy?.filter(({ _id }) => _id !== this.user._id) }),
      map((found) => found ?? message),
    );
  }
}
