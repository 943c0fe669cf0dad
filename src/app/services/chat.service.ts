import { inject, Injectable } from '@angular/core';
import { map, Observable } from 'rxjs';
import { condoUrl } from '@app/core/condo';
import type { Draft } from '@app/core/draft';
import { HttpService } from '@app/core/http.service';
import type { PageAnswer } from '@app/core/paged-list';
import { buildChatMessage, ChatMessage } from '@app/models/chat-message';
import { buildChatRoom, ChatRoom } from '@app/models/chat-room';
import { Json } from '@app/models/entity';
import { Query, toQuery } from '@app/util/query';

/** The rooms in which the residents of a condo and its gate write to each other. What is new there comes over the `ChatChannel`. */
@Injectable({ providedIn: 'root' })
export class ChatService {
  private readonly http = inject(HttpService);

  /** The rooms in which the signed-in person's side has something to read. */
  loadChatsWithUnreadMessages(condoId: string, query: Query = {}): Observable<PageAnswer<ChatRoom>> {
    return this.http.getList(chatUrl(condoId, 'with-unread-messages'), query, (room) => buildChatRoom(room));
  }

  getChatById(condoId: string, roomId: string, query: Query = {}): Observable<ChatRoom> {
    return this.http.get<Json>(chatUrl(condoId, roomId), { params: toQuery(query) }).pipe(map((room) => buildChatRoom(room)));
  }

  /** @param key the ids of condo, residence and resident with hyphens between them */
  getOrCreateChatRoom(condoId: string, key: string): Observable<ChatRoom> {
    return this.http.get<Json>(chatUrl(condoId, 'get-or-create', key)).pipe(map((room) => buildChatRoom(room)));
  }

  getChatMessages(condoId: string, roomId: string, query: Query = {}): Observable<PageAnswer<ChatMessage>> {
    return this.http.getList(chatUrl(condoId, roomId, 'messages'), query, (message) => buildChatMessage(message));
  }

  createChatMessage(condoId: string, roomId: string, message: Draft<{ messageBody: string; replyTo?: string }>): Observable<unknown> {
    return this.http.create(chatUrl(condoId, roomId, 'new-message'), message);
  }

  readMessage(condoId: string, roomId: string, messageId: string): Observable<unknown> {
    return this.http.put(chatUrl(condoId, roomId, 'read-message', messageId), {});
  }

  readAllMessages(condoId: string, roomId: string): Observable<unknown> {
    return this.http.put(chatUrl(condoId, roomId, 'read-all-messages'), {});
  }
}

const chatUrl = (condoId: string, ...path: string[]) => condoUrl(condoId, 'chats', ...path);
