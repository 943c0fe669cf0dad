import { setImmediate as pause } from 'node:timers/promises';
import { spend } from '../engine/allowance';
import { DAY } from '../engine/days';
import { lasting, saved } from '../engine/disk';
import { Failure } from '../engine/failure';
import { free, texts } from '../engine/fields';
import { sendMail } from '../engine/mail';
import { type Row, Table } from '../engine/store';
import { type Collection, collectionNamed } from '../records/collection';
import { condos } from '../records/condos';
import { NEWS, type News, type Notification, notifications, subjectsOf } from '../records/notifications';
import { occurrences } from '../records/occurrences';
import { isInvited, isNewTo, type User } from '../records/person';
import { unitsOf } from '../records/residences';
import { has, MEMBERS } from '../records/roles';
import { users } from '../records/users';
import { isReadable, present, viewOf } from './present';
import { isListening, push } from './push';

/** The kinds of notification that nobody gets as a push before asking for it. */
const QUIET = new Set(['ADVERTISE-NEW', 'RESERVATION-CREATED', 'RESERVATION-CANCELED', 'RESERVATION-APPROVED', 'RESERVATION-REJECTED']);

/** A notification carries these records filled in. */
const VIEW = viewOf({
  $populate: [
    { path: 'occurrence', select: 'type subType residence viewers.residences' },
    { path: 'createdBy', select: 'firstName lastName picture', populate: { path: 'picture', select: 'url thumbnail' } },
  ],
});

export type Message = Partial<Notification> & {
  heading: string;
  message: string;
  /** What a banner and a mail say instead. Of several that come together one speaks for all, and the others have an empty text. */
  banner?: string;
};

/** The key under which people switch this kind of notification on and off. */
function preferenceOf({ type = '', occurrence }: Message): string {
  if (type === 'MAINTENANCE-ACTION-EXECUTION-ALERT') return 'MAINTENANCE_ACTION_EXECUTION_ALERT';
  if (type !== 'OCCURRENCE-NEW') return type;
  const record = occurrences.get(occurrence);
  return `NEW-${record?.type === 'GATE' ? record.subType : record?.type}-OCCURRENCE`;
}

/** Whether the person may see what the message is about. `ifGone`: the answer where that has been deleted. */
function seesSubject(user: User, { occurrence, comment, chatRoom, reservation }: Partial<Notification>, ifGone: boolean): boolean {
  const about = {
    occurrences: occurrence,
    comments: comment?.['_id'] as string | undefined,
    chats: chatRoom,
    reservations: reservation?._id,
  };
  return Object.entries(about).every(([name, id]) => {
    const collection = collectionNamed(name)!;
    const record = collection.get(id);
    return !id || (record ? isReadable(collection, record, { user, base: '' }) : ifGone);
  });
}

/**
 * Who has left since, or still waits for approval, hears nothing of what they may not see, and of a condo that has just
 * added them, only that it has. What is deleted while the news of it still goes out is to reach nobody else.
 */
const mayHear = (user: User, message: Message): boolean =>
  (!isNewTo(user, message.condo!) || message.type === 'USER-APPROVED') && seesSubject(user, message, false);

/** Whether the person is still one of those whom such news is for. Those of a unit hear who comes to live there. */
const isMeantFor = (user: User, { type, condo, residence = '' }: Notification): boolean =>
  has(user, condo, ...((NEWS as Partial<typeof NEWS>)[type as News] ?? MEMBERS)) || unitsOf(user).includes(residence);

/** Whether an old notification is still the person's business: their condo's, or of themself. */
export const mayReadAgain = (user: User, old: Notification): boolean =>
  old.condoUser?.['_id'] === user._id || (isMeantFor(user, old) && seesSubject(user, old, true));

/** Those of the people who may still read the record. */
export const readersOf = (collection: Collection<any>, record: Row, people: (string | undefined)[]): string[] =>
  people.filter((id): id is string => {
    const user = users.get(id);
    return !!user && isReadable(collection, record, { user, base: '' });
  });

/** The most characters of a notification. Everybody gets a copy, and the whole text can be read where it was written. */
const LONGEST = 1000;
const LONGEST_MAIL = 10_000;
const shortened = (text: string, most: number): string => (text.length > most ? `${text.slice(0, most).toWellFormed()}…` : text);

/** Kinds that people can take back and repeat. A second like never notifies again, the others only once the first notification was read. */
const AGAIN = new Set([
  'OCCURRENCE-LIKE',
  'USER-NEW-CONDO-REQUESTER',
  'USER-NEW-CONDO-USER',
  'USER-NEW-RESIDENCE-REQUESTER',
  'USER-REMOVED',
]);
const SAME = ['type', 'condo', 'createdBy', 'occurrence', 'residence'] as const;
const lastOfSame = (user: string, message: Message): Notification | undefined =>
  notifications
    .by('user', user)
    .findLast((one) => SAME.every((name) => one[name] === message[name]) && one.condoUser?.['_id'] === message.condoUser?.['_id']);

/** Anybody can found condos, and add somebody to them and remove them all day long. So often a day the same person tells them of each. */
const MOST_OF_ONESELF = 5;

function hasHeard(user: string, message: Message): boolean {
  const { type, createdBy, condoUser } = message;
  // A person who is removed twice is told so twice.
  if (condoUser?.['_id'] === user) {
    const since = new Date(Date.now() - DAY).toISOString();
    const isSame = (one: Notification): boolean =>
      one.type === type && one.createdBy === createdBy && one.condoUser?.['_id'] === user && one.createdAt > since;
    return notifications.by('user', user).filter(isSame).length >= MOST_OF_ONESELF;
  }
  const last = AGAIN.has(type!) ? lastOfSame(user, message) : undefined;
  return !!last && (!last.read || last.type === 'OCCURRENCE-LIKE');
}

/** The unread alarm that the same person has raised within the last minute: it rings again, and no second one is made. */
function standingAlarm(user: string, message: Message): Notification | undefined {
  const last = message.type === 'PANIC' ? lastOfSame(user, message) : undefined;
  return last && !last.read && Date.parse(last.createdAt) > Date.now() - 60_000 ? last : undefined;
}

/** Notifications for more people than this go out in parts: a notice to a whole condo would hold up all other answers. */
const AT_ONCE = 200;

/** Parts that wait for their turn. They are stored, so that each goes out once, even after a restart. */
const parts = new Table('notifications-waiting', { message: free<Message>(), people: texts() });

/** Stores the notification for each of the people but its `createdBy`, and sends it to those who want it at once. */
export function notify(type: News, condo: string, recipients: Iterable<string>, data: Message): void {
  const message = { ...data, message: shortened(data.message, LONGEST_MAIL), type, condo };
  const people = [...new Set(recipients)].filter((id) => id !== data.createdBy);
  // Calls for help count against no allowance.
  if (data.createdBy && type !== 'PANIC') spend(data.createdBy, 'notifications', people.length);
  if (people.length <= AT_ONCE) return tell(people, message);
  for (let from = 0; from < people.length; from += AT_ONCE) parts.insert({ message, people: people.slice(from, from + AT_ONCE) });
  void sendParts();
}

function tell(people: string[], message: Message): void {
  for (const id of people) {
    const { banner, ...news } = message;
    const user = users.get(id);
    // Nobody reads what reaches an account that was never opened.
    if (!user || user.mustActivate || isInvited(user, message.condo!) || !mayHear(user, message) || hasHeard(id, message)) continue;
    const notification =
      standingAlarm(id, message) ?? notifications.insert({ ...news, message: shortened(message.message, LONGEST), user: id });
    dropOldest(id);
    const key = preferenceOf(message);
    const wish = key === 'PANIC' ? { push: true } : user.params?.notifications?.[key];
    const isShown = banner !== '' && (wish?.push ?? !QUIET.has(key));
    if (isListening(id) && wish?.push !== false) void sendPush(user, notification, isShown, banner);
    if (wish?.email && user.email && banner !== '') {
      // E-mails are read outside the app, also by people of several condos.
      const subject = [message.heading, condos.get(message.condo)?.name].filter(Boolean).join(' - ');
      sendMail({ to: user.email, subject, text: banner ?? message.message });
    }
  }
}

/** The most notifications of one person, read or not, but for calls for help that nobody has seen. They stay in memory, and nobody reads farther back. */
const MOST_KEPT = 500;

/** Makes room where there is most of a kind from one condo: no flood of news pushes out any other. */
function dropOldest(user: string): void {
  const kept = notifications.by('user', user).filter(({ type, read }) => type !== 'PANIC' || read);
  if (kept.length <= MOST_KEPT) return;
  const kinds = new Map<string, string[]>();
  for (const { _id, condo, type } of kept) {
    const kind = `${condo} ${type}`;
    const ids = kinds.get(kind);
    if (ids) ids.push(_id);
    else kinds.set(kind, [_id]);
  }
  const [largest] = [...kinds.values()].sort((a, b) => b.length - a.length);
  for (const old of largest!.slice(0, kept.length - MOST_KEPT)) notifications.remove(old);
}

let isSending = false;

/** Sends the waiting parts one by one. Other requests get their answers between them. */
export async function sendParts(): Promise<void> {
  if (isSending) return;
  isSending = true;
  try {
    // The request that has made them may still take them back.
    for (await saved(); parts.size > 0; await pause()) {
      const [part] = parts.all();
      await lasting(() => {
        parts.remove(part!._id);
        tell(part!.people, part!.message!);
      });
    }
  } catch (error) {
    // A full disk says so itself.
    if (!(error instanceof Failure)) console.error(error);
    setTimeout(sendParts, 60_000).unref();
  } finally {
    isSending = false;
  }
}

/** Pushes a notification. One that isn't to be shown arrives in silence, so that the counters are right. */
async function sendPush(user: User, notification: Notification, isShown: boolean, body = notification.message ?? ''): Promise<void> {
  // A change that the disk refuses, or that its own request takes back, never happened.
  await saved().catch(() => undefined);
  if (!notifications.get(notification._id)) return;
  push(user._id, (base) => ({
    ...(isShown && { title: notification.heading ?? '', body }),
    additionalData: present(notifications, notification, { user, base }, VIEW),
  }));
}

/** A change to records that may be on the screens of several people, or of several devices of one. */
type Change =
  | { type: 'USER-CHANGED' }
  | { type: 'NOTIFICATIONS-READ'; ids: string[]; chatRoom?: string }
  | { type: 'ACCESS-CODES-CHANGED' | 'DOCUMENTS-CHANGED' | 'PEOPLE-CHANGED' };

/** Tells the people's open apps in silence what to read anew. */
export async function announceChange(people: readonly string[], change: Change = { type: 'USER-CHANGED' }): Promise<void> {
  const listening = new Set(people.filter(isListening));
  if (listening.size === 0) return;
  await saved().catch(() => undefined);
  for (const id of listening) push(id, () => ({ additionalData: change }));
}

/** Marks notifications of each of the people as read, on all their devices. */
export function markRead(people: readonly string[], which: (notification: Notification) => boolean, chatRoom?: string): void {
  for (const user of new Set(people)) {
    const news = notifications.by('user', user).filter((one) => !one.read && which(one));
    if (news.length || chatRoom) setRead(user, news, chatRoom);
  }
}

function setRead(user: string, news: Notification[], chatRoom?: string): void {
  for (const { _id } of news) notifications.set(_id, { read: true });
  void announceChange([user], { type: 'NOTIFICATIONS-READ', ids: news.map(({ _id }) => _id), chatRoom });
}

/** What a person may no longer read, once they have left or lost a post, is no news for them. */
export function forgetLost(person: string): void {
  const user = users.get(person)!;
  markRead([person], (one) => !mayReadAgain(user, one));
}

/**
 * What is done, answered or gone is no news any more, whoever was told of it. Of a record that a whole condo has heard of,
 * people forget little by little.
 *
 * @param which some of the news about the record alone
 */
export async function forget(record: string, which: (notification: Notification) => boolean = () => true): Promise<void> {
  for (const { _id, message } of parts.all()) {
    if (message && subjectsOf(message).includes(record) && which(message as Notification)) parts.remove(_id);
  }
  const news = new Map<string, string[]>();
  for (const one of notifications.by('unreadAbout', record)) {
    if (which(one)) news.set(one.user!, [...(news.get(one.user!) ?? []), one._id]);
  }
  let count = 0;
  for (const [user, ids] of news) {
    if (++count % AT_ONCE === 0) await pause();
    setRead(
      user,
      ids.flatMap((id) => notifications.get(id) ?? []),
    );
  }
}

/** Corrects what nobody has read yet of the news about a record. */
export async function reword(type: News, record: string, message: string): Promise<void> {
  let count = 0;
  for (const one of notifications.by('unreadAbout', record)) {
    if (one.type === type) notifications.set(one._id, { message: shortened(message, LONGEST) });
    if (++count % AT_ONCE === 0) await pause();
  }
}

const KEPT_DAYS = 90;

/** Removes notifications that were read long ago. There may be a million, so other requests get their answers in between. */
export async function forgetOldNotifications(): Promise<void> {
  const limit = new Date(Date.now() - KEPT_DAYS * DAY).toISOString();
  let seen = 0;
  for (const { _id, read, createdAt } of notifications.all()) {
    if (read && createdAt < limit) notifications.remove(_id);
    if (++seen % 2000 === 0) await pause();
  }
}
