/*
 * Keeps the chat between a resident of a unit and the staff at the gate, with one room for each
 * such pair and one unread counter for each side. A new message is stored, moves both counters,
 * settles the notifications of the side that wrote, notifies the other side and is then announced
 * on the channel. Reading marks messages with the reader's id and lowers the counter of the
 * reader's side. The gate acts as one: its counter and the state of its notifications are common
 * to all staff, while the marks on messages are personal, so the two can differ.
 */
import type { FastifyInstance } from 'fastify';
import { saved } from '../engine/disk';
import { badRequest, notFound, residentLeft } from '../engine/failure';
import { fullName } from '../engine/text';
import { type Chat, type ChatMessage, chatMessages, chats } from '../records/chats';
import type { Reader } from '../records/collection';
import { wordsOf } from '../records/condos';
import type { User } from '../records/person';
import { residences, unitsOf } from '../records/residences';
import { MEMBERS, STAFF } from '../records/roles';
import { peopleOf, users } from '../records/users';
import { announce } from '../serving/channel';
import type { Context } from '../serving/context';
import { markRead, notify } from '../serving/notify';
import { isReadable, present, viewOf } from '../serving/present';
import { serve } from '../serving/resource';

const PICTURE = { path: 'picture', select: 'url thumbnail type name format' };
const AUTHOR = { path: 'createdBy', select: 'firstName lastName', populate: PICTURE };
const SIDES = [
  { path: 'residence', select: 'identification' },
  { path: 'user', select: 'firstName lastName', populate: PICTURE },
];
/** A message as the channel announces it. */
const ANNOUNCED = viewOf({ $populate: [AUTHOR, { path: 'replyTo', select: 'createdBy messageBody createdAt', populate: AUTHOR }] });

/** A room has two sides: its resident, and whoever is at the gate. */
const isResident = (user: User, room: Chat): boolean => room.user === user._id;
/**
 * Writing raises the counter of the other side and clears the writer's own; reading lowers the
 * reader's own. Mixing them up would show people their own messages as unread.
 */
const counterOf = (isForResident: boolean): 'userUnreadMessagesCount' | 'agentUnreadMessagesCount' =>
  isForResident ? 'userUnreadMessagesCount' : 'agentUnreadMessagesCount';

/** Tells both sides, the sender included, once the change is sure to last. */
function tell(event: string, room: Chat, dataFor: (reader: Reader) => object): void {
  // Built anew for each reader, and undefined for one who may not see the room. The id of the room
  // comes last in the spread, so it replaces any chatRoom that the data brings along.
  const forReader = (reader: Reader): object | undefined =>
    isReadable(chats, room, reader) ? { ...dataFor(reader), chatRoom: { _id: room._id } } : undefined;
  // If saving fails nothing is announced, and the empty handler keeps the rejection from going
  // unhandled.
  void saved().then(
    () => announce(event, forReader),
    () => undefined,
  );
}

/** Marks the notifications of a room as read for all people at the gate, or on all devices of the resident. */
function settle(room: Chat, asResident: boolean): void {
  const side = asResident ? [room.user!] : peopleOf(room.condo!, ...STAFF);
  markRead(side, ({ chatRoom }) => chatRoom === room._id, room._id);
}

/** The line of one resident of one unit to the gate, made when it is first needed. */
function getOrCreate(ctx: Context): unknown {
  // The ids are parted by '-', so none may contain one: 'c-a-b-p' would be read as unit 'a' and
  // person 'b'. A wrong condo, a person who isn't in the unit and a room of somebody else all end
  // in the same notFound.
  const [condo, unit, person] = ctx.params['key']!.split('-');
  const residence = ctx.find(residences, unit);
  const resident = users.get(person);
  const mayEnter = ctx.is(...STAFF) || person === ctx.user._id;
  if (condo !== ctx.condo._id || !mayEnter || !resident || !unitsOf(resident).includes(residence._id)) throw notFound();
  const key = { condo, residence: residence._id, user: resident._id };
  // Looked up by all three ids before anything is inserted, so asking again gives the same room
  // with its messages.
  const room = chats.one(key) ?? chats.insert({ ...key, identification: residence.identification, createdBy: ctx.user._id });
  return ctx.fill(SIDES).show(chats, room);
}

/**
 * Stores a message and carries out all that follows from it. The checks stand before the insert,
 * so a refused message moves no counter and notifies nobody.
 */
function write(ctx: Context, room: Chat): ChatMessage {
  const { user } = ctx;
  const fromResident = isResident(user, room);
  // Compares with the units that the resident has now, not with those at the time the room was
  // made. Without this the gate would go on writing to somebody who has moved out.
  if (!fromResident && !unitsOf(users.get(room.user)!).includes(room.residence!)) throw residentLeft();
  const messageBody = ctx.text('messageBody', 10_000);
  const { replyTo } = ctx.cast(chatMessages.fields) as Partial<ChatMessage>;
  // An id that doesn't exist gives undefined here, which is no room's id, so it is refused like a
  // message of another room.
  if (replyTo && chatMessages.get(replyTo)?.chatRoom !== room._id) throw badRequest('"replyTo" is no message of this room');

  // Older pages go on from the time of the last message that is shown: no two of a room have the same.
  const time = new Date(Math.max(Date.now(), Date.parse(room.updatedAt ?? room.createdAt) + 1)).toISOString();
  const message = chatMessages.insert({
    condo: room.condo,
    chatRoom: room._id,
    createdBy: user._id,
    createdAt: time,
    messageBody,
    replyTo,
  });
  const counter = counterOf(!fromResident);
  // Whoever answers counts as having read, so their side drops to 0 while the other gains one. The
  // new updatedAt is the floor for the next message: after one at 10:00:00.500, another in the
  // same millisecond gets .501.
  chats.set(room._id, { [counter]: room[counter]! + 1, [counterOf(fromResident)]: 0, updatedAt: time });
  settle(room, fromResident);
  notify('CHAT-NEW-MESSAGE', room.condo!, fromResident ? peopleOf(room.condo!, ...STAFF) : [room.user!], {
    heading: fromResident
      ? `Mensagem da(o) ${wordsOf(ctx.condo).residence} ${residences.get(room.residence)?.identification ?? ''}`
      : 'Mensagem da portaria',
    message: `${fullName(user)}: ${messageBody}`,
    chatRoom: room._id,
    createdBy: user._id,
  });
  tell('newMessage', room, (reader) => present(chatMessages, message, reader, ANNOUNCED));
  return message;
}

/** Notes that the person has read these messages, and tells of it where that is new. */
function read(ctx: Context, room: Chat, one?: ChatMessage): void {
  const { _id, firstName, lastName } = ctx.user;
  const asResident = isResident(ctx.user, room);
  const counter = counterOf(asResident);
  // A person's own messages are never unread to them, and those already marked are passed over, so
  // no id enters readBy twice.
  const unread = (one ? [one] : chatMessages.by('chatRoom', room._id)).filter(
    ({ createdBy, readBy }) => createdBy !== _id && !readBy.includes(_id),
  );
  // For a whole room, a counter above 0 is reason enough to go on, even if no message is new to
  // this person. The reverse happens too: after a colleague's answer the counter is 0, but the
  // messages still lack this reader's mark.
  if (!unread.length && (one || !room[counter])) return;
  for (const message of unread) chatMessages.set(message._id, { readBy: [...message.readBy, _id] });
  // An answer clears the counter without marking messages, so one may be read when the count is 0
  // already; it must not fall below that.
  const left = one ? Math.max(0, room[counter]! - 1) : 0;
  chats.set(room._id, { [counter]: left });
  // While other messages still wait, the notifications of the room stay unread.
  if (!left) settle(room, asResident);
  // Gives 'readAgentMessage' when the gate reads one message, and 'readAllUserMessages' when the
  // resident reads them all.
  tell(`read${one ? '' : 'All'}${asResident ? 'User' : 'Agent'}Message${one ? '' : 's'}`, room, () => ({
    ...(one && { _id: one._id }),
    readBy: { _id, firstName, lastName },
  }));
}

export function serveChats(app: FastifyInstance): void {
  serve(app, {
    collection: chats,
    paths: 'condos/:condo/chats',
    feature: 'gateChat',
    rights: { read: MEMBERS },
    actions: {
      'GET with-unread-messages': {
        rights: MEMBERS,
        run: (ctx) =>
          ctx.list(chats, chats.by('condo', ctx.condo._id), {
            // The side is worked out for each room, since it depends on whether the caller is that
            // room's resident and not on their role.
            where: (room) => !!room[counterOf(isResident(ctx.user, room))],
            order: '-updatedAt',
          }),
      },
      'GET get-or-create/:key': { rights: MEMBERS, run: getOrCreate },
      'POST :id/new-message': {
        rights: MEMBERS,
        run: (ctx, room) => ctx.show(chatMessages, write(ctx, room)),
      },
      'PUT :id/read-all-messages': { rights: MEMBERS, isReading: true, run: (ctx, room) => read(ctx, room) },
      'PUT :id/read-message/:message': {
        rights: MEMBERS,
        isReading: true,
        run: (ctx, room) => {
          const message = ctx.find(chatMessages, ctx.params['message']);
          // Without this, a message from another room would lower the counter of this one.
          if (message.chatRoom !== room._id) throw notFound();
          read(ctx, room, message);
        },
      },
    },
  });
  // Only listing is offered here. Messages are written through new-message, which keeps times,
  // counters and notifications in step.
  serve(app, { collection: chatMessages, paths: 'condos/:condo/chats/:chatRoom/messages', rights: { list: MEMBERS }, order: '-createdAt' });
}
