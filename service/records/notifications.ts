import { flag, free, ref, text } from '../engine/fields';
import { Collection, type RecordOf } from '../engine/store';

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
};

export type Notification = RecordOf<typeof fields>;
export const notifications = new Collection('notifications', fields, {
  index: ['user'],
  readable: ({ user }, notification) => notification.user === user._id,
});
