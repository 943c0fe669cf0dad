import { computed, flag, free, ref, text, texts } from '../engine/fields';
import { Collection, type RecordOf } from '../engine/store';

/** Every kind of news that people get. */
export const NEWS = [
  'OCCURRENCE-NEW',
  'COMMENT-NEW',
  'OCCURRENCE-LIKE',
  'OCCURRENCE-VOTE',
  'USER-NEW-CONDO-REQUESTER',
  'USER-NEW-CONDO-USER',
  'USER-NEW-CONDO-ADMIN',
  'USER-NEW-CONDO-OWNER',
  'USER-NEW-CONDO-GATEKEEPER',
  'USER-NEW-RESIDENCE-REQUESTER',
  'USER-NEW-RESIDENCE-USER',
  'USER-NEW-RESIDENCE-VOTER',
  'USER-REMOVED',
  'USER-REMOVED-CONDO-ADMIN',
  'USER-REMOVED-CONDO-GATEKEEPER',
  'USER-APPROVED',
  'RESERVATION-CREATED',
  'RESERVATION-CANCELED',
  'RESERVATION-APPROVED',
  'RESERVATION-REJECTED',
  'ADVERTISE-NEW',
  'MAINTENANCE-TICKET-NEW',
  'MAINTENANCE-TICKET-STATUS',
  'MAINTENANCE-ACTION-EXECUTION-ALERT',
  'LOST-AND-FOUND-NEW',
  'GATE-NOTEBOOK-MESSAGE-NEW',
  'DEPENDENT-NEW',
  'VEHICLE-NEW',
  'PET-NEW',
  'CHAT-NEW-MESSAGE',
  'PANIC',
  'DEVICE-REQUEST-NEW',
  'DEVICE-REQUEST-DECIDED',
] as const;
export type News = (typeof NEWS)[number];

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
  reservation: free<{ _id: string; startDate?: string }>(),
  comment: free(),
  occurrenceLiker: free(),
  commentLiker: free(),
  condoUser: free(),
  /** A record of any other kind: no page needs to know which. */
  subject: text({ hidden: true }),
  subjects: computed(texts(), subjectsOf, { hidden: true }),
};

export type Notification = RecordOf<typeof fields>;
export const notifications = new Collection('notifications', fields, {
  index: ['user', 'subjects'],
  readable: ({ user }, notification) => notification.user === user._id,
});
