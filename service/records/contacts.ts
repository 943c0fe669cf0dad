/*
 * Stores the contacts of each condo and settles in two steps what a reader gets. `readable` tests
 * the reader's roles in the contact's own condo, and `known` picks the whole record or the shorter
 * `badge`.
 */
import { code, day, flag, list, ref, refs, text } from '../engine/fields';
import type { RecordOf } from '../engine/store';
import { Collection } from './collection';
import { idDocuments, nameOfPerson } from './person';
import { wrote } from './residences';
import { has, MEMBERS, STAFF } from './roles';

export const CONTACT_TYPES = [
  'RESIDENT',
  'VISITOR',
  'PROVIDER',
  'SUPPLIER',
  'DELIVERYMAN',
  'PUBLIC_AGENT',
  'DRIVER',
  'EMPLOYEE',
  'OTHER',
] as const;

/**
 * `pictures: true` matters for whole records alone, since `badge` rebuilds each id from its type
 * and number.
 */
const fields = {
  condo: ref('condos', { fixed: true }),
  firstName: nameOfPerson(),
  lastName: nameOfPerson(),
  birthDate: day({ mask: 'birth' }),
  ids: idDocuments({ search: true, pictures: true }),
  emails: list(text({ mask: 'email', lower: true })),
  phones: list(text({ mask: 'phone', search: true })),
  type: code(CONTACT_TYPES),
  picture: ref('files'),
  company: text(),
  service: text(),
  obs: text(),
  condoVehicles: refs('vehicles'),
  deleted: flag({ fixed: true }),
};

/** People known to a condo's gate and administration. */
export type Contact = RecordOf<typeof fields>;

/** What residents need to pick a guest whom somebody else has registered. */
const badge = ({ condo, firstName, lastName, type, picture, phones, ids, deleted }: Contact): Partial<Contact> => ({
  condo,
  firstName,
  lastName,
  type,
  picture,
  phones,
  ids: ids.map(({ type: kind, number }) => ({ type: kind, number })),
  deleted,
});

export const contacts = new Collection('contacts', fields, {
  index: ['condo'],
  followed: 'CONTACTS-CHANGED',
  readable: ({ user }, { condo }) => has(user, condo, ...MEMBERS),
  // Staff rights or authorship alone is enough for the whole record. `badge` lists what others
  // get, so a new field stays hidden from them until it is added there.
  known: ({ user }, contact) => (has(user, contact.condo, ...STAFF) || wrote(user, contact) ? contact : badge(contact)),
});
