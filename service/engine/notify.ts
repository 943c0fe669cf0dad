import { type Notification, notifications } from '../records/notifications';
import { type User, users } from '../records/users';
import { sendMail } from './mail';
import { present, type View } from './present';
import { isListening, push } from './push';
import { collectionNamed } from './store';

/** The kinds of notification that nobody gets as a push before asking for it. */
const QUIET = new Set(['ADVERTISE-NEW', 'RESERVATION-CREATED', 'RESERVATION-CANCELED', 'RESERVATION-APPROVED', 'RESERVATION-REJECTED']);

/** A notification carries these records filled in. */
const VIEW: View = {
  populate: {
    occurrence: { select: { type: {}, subType: {}, residence: {}, viewers: { select: { residences: {} } } } },
    createdBy: { select: { firstName: {}, lastName: {}, picture: {} }, populate: { picture: { select: { url: {}, thumbnail: {} } } } },
  },
};

export interface Message {
  heading: string;
  message: string;
  /** Who caused it; never notified of it. */
  createdBy?: string;
  subType?: string;
  occurrence?: string;
  residence?: string;
  chatRoom?: string;
  reservation?: { _id: string };
  comment?: Record<string, unknown>;
  occurrenceLiker?: Record<string, unknown>;
  condoUser?: Record<string, unknown>;
}

/** The key under which people switch this kind of notification on and off. */
function preferenceOf(type: string, { occurrence }: Message): string {
  if (type === 'MAINTENANCE-ACTION-EXECUTION-ALERT') return 'MAINTENANCE_ACTION_EXECUTION_ALERT';
  if (type !== 'OCCURRENCE-NEW') return type;
  const record = collectionNamed('occurrences')?.get(occurrence) as { type?: string; subType?: string } | undefined;
  return `NEW-${record?.type === 'GATE' ? record.subType : record?.type}-OCCURRENCE`;
}

/** Writes the notification down for each of the people, and sends it to those who want it at once. */
export function notify(type: string, condo: string, recipients: Iterable<string>, data: Message): void {
  const key = preferenceOf(type, data);
  for (const id of new Set(recipients)) {
    const user = users.get(id);
    if (!user || id === data.createdBy) continue;
    const notification = notifications.insert({ ...data, type, condo, user: id });
    const wish = user.params?.notifications?.[key];
    if (isListening(id) && (wish?.push ?? !QUIET.has(key))) sendPush(user, notification);
    if (wish?.email && user.email) sendMail({ to: user.email, subject: data.heading, text: data.message });
  }
}

function sendPush(user: User, notification: Notification): void {
  push(user._id, (base) => ({
    title: notification.heading ?? '',
    body: notification.message ?? '',
    additionalData: present(notifications, notification, { user, base }, VIEW),
  }));
}
