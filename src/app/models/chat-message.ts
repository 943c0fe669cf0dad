import { buildChatRoom, ChatRoom } from './chat-room';
import { Condo } from './condo';
import { idOf, Json, listOf, recordOf, reference, Source } from './entity';
import { User } from './user';

/** What somebody wrote in a room. Of a message that is only named, all but the id is missing. */
export interface ChatMessage {
  _id: string;
  condo?: Condo | null;
  chatRoom?: ChatRoom | null;
  createdBy?: User | null;
  messageBody?: string;
  /** The message that this one answers. */
  replyTo?: ChatMessage | null;
  readBy?: User[];
  createdAt?: string | null;
  updatedAt?: string | null;
}

export function buildChatMessage(source: string | Json): ChatMessage;
export function buildChatMessage(source: Source): ChatMessage | undefined;
export function buildChatMessage(source: Source): ChatMessage | undefined {
  const data = recordOf(source);
  if (!data) {
    return typeof source === 'string' ? { _id: source } : undefined;
  }
  return {
    _id: idOf(data),
    condo: reference(Condo, data.condo),
    chatRoom: buildChatRoom(data.chatRoom) ?? null,
    createdBy: reference(User, data.createdBy),
    messageBody: data.messageBody || '',
    replyTo: buildChatMessage(data.replyTo) ?? null,
    readBy: listOf(User, data.readBy),
    createdAt: data.createdAt || null,
    updatedAt: data.updatedAt || null,
  };
}
