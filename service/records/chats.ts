import { number, ref, refs, text } from '../engine/fields';
import type { RecordOf } from '../engine/store';
import { Collection, type Reader } from './collection';
import { unitsOf } from './residences';
import { has, STAFF } from './roles';

/** Only the service writes any of these. */
const fixed = { fixed: true };

const rooms = {
  condo: ref('condos', fixed),
  residence: ref('residences', fixed),
  /** The resident whose line to the gate it is. */
  user: ref('users', fixed),
  type: text({ ...fixed, default: 'GATE' }),
  identification: text(fixed),
  agentUnreadMessagesCount: number({ ...fixed, default: 0 }),
  userUnreadMessagesCount: number({ ...fixed, default: 0 }),
};

export type Chat = RecordOf<typeof rooms>;
/** Open to its resident, as long as the person lives there, and to the people at the gate. */
export const chats = new Collection('chats', rooms, {
  unique: [{ fields: ['condo', 'residence', 'user'] }],
  index: ['condo', 'residence'],
  readable: ({ user }, { condo, residence, user: owner }) =>
    has(user, condo, ...STAFF) || (owner === user._id && unitsOf(user).includes(residence ?? '')),
});

const messages = {
  condo: ref('condos', fixed),
  chatRoom: ref('chats', fixed),
  messageBody: text(),
  replyTo: ref('chatMessages'),
  /** Never the author. */
  readBy: refs('users', fixed),
};

export type ChatMessage = RecordOf<typeof messages>;
export const chatMessages = new Collection('chatMessages', messages, {
  index: ['chatRoom'],
  readable: (reader: Reader, { chatRoom }) => {
    const room = chats.get(chatRoom);
    return !!room && chats.options.readable!(reader, room);
  },
});

/** Forgets what was said between a residence and the gate. */
export function forgetChats(unit: string): void {
  for (const { _id: room } of chats.by('residence', unit)) {
    for (const { _id } of chatMessages.by('chatRoom', room)) chatMessages.remove(_id);
    chats.remove(room);
  }
}
