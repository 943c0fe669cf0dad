import { computed, flag, free, ref, text, texts } from '../engine/fields';
import type { RecordOf } from '../engine/store';
import { Collection } from './collection';
import { KEEPERS, MANAGERS, MEMBERS, type Role, STAFF, WORKERS } from './roles';

/** Every kind of news that people get, and who may read it: what comes with a post ends with it. */
export const NEWS = {
  'OCCURRENCE-NEW': MEMBERS,
  'COMMENT-NEW': MEMBERS,
  'OCCURRENCE-LIKE': MEMBERS,
  'OCCURRENCE-VOTE': MANAGERS,
  'USER-NEW-CONDO-REQUESTER': MANAGERS,
  'USER-NEW-CONDO-USER': MANAGERS,
  'USER-NEW-CONDO-ADMIN': MEMBERS,
  'USER-NEW-CONDO-OWNER': MEMBERS,
  'USER-NEW-CONDO-GATEKEEPER': MEMBERS,
  'USER-NEW-RESIDENCE-REQUESTER': MANAGERS,
  'USER-NEW-RESIDENCE-USER': MANAGERS,
  'USER-NEW-RESIDENCE-VOTER': MANAGERS,
  'USER-REMOVED': MANAGERS,
  'USER-REMOVED-CONDO-ADMIN': MEMBERS,
  'USER-REMOVED-CONDO-GATEKEEPER': MEMBERS,
  'USER-APPROVED': MEMBERS,
  'RESERVATION-CREATED': WORKERS,
  'RESERVATION-CANCELED': WORKERS,
  'RESERVATION-APPROVED': MEMBERS,
  'RESERVATION-REJECTED': MEMBERS,
  'ADVERTISE-NEW': MEMBERS,
  'MAINTENANCE-TICKET-NEW': WORKERS,
  'MAINTENANCE-TICKET-STATUS': MEMBERS,
  'MAINTENANCE-ACTION-EXECUTION-ALERT': KEEPERS,
  'LOST-AND-FOUND-NEW': MEMBERS,
  'GATE-NOTEBOOK-MESSAGE-NEW': STAFF,
  'DEPENDENT-NEW': MANAGERS,
  'VEHICLE-NEW': MANAGERS,
  'PET-NEW': MANAGERS,
  'CHAT-NEW-MESSAGE': MEMBERS,
  PANIC: MEMBERS,
  'DEVICE-REQUEST-NEW': MANAGERS,
  'DEVICE-REQUEST-DECIDED': MEMBERS,
} satisfies Record<string, readonly Role[]>;
export type News = keyof typeof NEWS;

interface Subjects {
  subject?: string;
  occurrence?: string;
  residence?: string;
  maintenanceAction?: string;
  reservation?: { _id: string };
  comment?: Record<string, unknown>;
  condoUser?: Record<string, unknown>;
}

/** The ids of the records and people of which a notification tells. */
export const subjectsOf = ({ subject, occurrence, residence, maintenanceAction, reservation, comment, condoUser }: Subjects): string[] =>
  [subject, occurrence, residence, maintenanceAction, reservation?._id, comment?.['_id'], condoUser?.['_id']].filter(
    (id): id is string => typeof id === 'string',
  );

const fields = {
  user: ref('users'),
  type: text(),
  subType: text(),
  heading: text(),
  message: text(),
  read: flag(),
  condo: ref('condos'),
  occurrence: ref('occurrences'),
  residence: ref('residences'),
  chatRoom: ref('chats'),
  maintenanceAction: ref('maintenance-actions'),
  /** Whole, with at least its `_id`: the app never asks for it to be filled in. */
  reservation: free<{ _id: string; startDate?: string; status?: string }>(),
  comment: free(),
  occurrenceLiker: free(),
  commentLiker: free(),
  condoUser: free(),
  /** A record of any other kind: no page needs to know which. */
  subject: text({ hidden: true }),
  /** What is read needs no finding any more: most of a million notifications are. */
  unreadAbout: computed(texts(), (one: Subjects & { read?: boolean }) => (one.read ? [] : subjectsOf(one)), { hidden: true }),
};

export type Notification = RecordOf<typeof fields>;
export const notifications = new Collection('notifications', fields, {
  index: ['user', 'unreadAbout'],
  readable: ({ user }, notification) => notification.user === user._id,
});
