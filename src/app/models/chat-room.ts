import { Condo } from './condo';
import { idOf, Json, recordOf, reference, Source } from './entity';
import { Residence, ResidenceBuilder } from './residence';
import { User } from './user';

/** The line of one resident of one residence to the people at the gate. Of a room that is only named, all but the id is missing. */
export interface ChatRoom {
  _id: string;
  condo?: Condo | null;
  residence?: Residence | null;
  user?: User | null;
  type?: string;
  identification?: string;
  agentUnreadMessagesCount?: number;
  userUnreadMessagesCount?: number;
  createdBy?: User | null;
  createdAt?: string | null;
  updatedAt?: string | null;
}

export function buildChatRoom(source: string | Json): ChatRoom;
export function buildChatRoom(source: Source): ChatRoom | undefined;
export function buildChatRoom(source: Source): ChatRoom | undefined {
  const data = recordOf(source);
  if (!data) {
    return typeof source === 'string' ? { _id: source } : undefined;
  }
  return {
    _id: idOf(data),
    condo: reference(Condo, data.condo),
    residence: ResidenceBuilder.reference(data.residence),
    user: reference(User, data.user),
    type: data.type || 'GATE',
    identification: data.identification || '',
    agentUnreadMessagesCount: data.agentUnreadMessagesCount || 0,
    userUnreadMessagesCount: data.userUnreadMessagesCount || 0,
    createdBy: reference(User, data.createdBy),
    createdAt: data.createdAt || null,
    updatedAt: data.updatedAt || null,
  };
}
