import { code, day, list, ref, text } from '../engine/fields';
import { Collection } from './collection';
import { CONTACT_TYPES } from './contacts';
import { CONDO_LISTS, idDocuments, nameOfPerson } from './person';
import { has, STAFF } from './roles';
import { users } from './users';

/** The people whom a person keeps as their own contacts. */
export const userContacts = new Collection(
  'user-contacts',
  {
    user: ref('users', { fixed: true }),
    firstName: nameOfPerson(),
    lastName: nameOfPerson(),
    birthDate: day({ mask: 'birth' }),
    ids: idDocuments(),
    emails: list(text({ mask: 'email', lower: true })),
    phones: list(text({ mask: 'phone' })),
    type: code(CONTACT_TYPES),
    picture: ref('files'),
  },
  {
    index: ['user'],
    // The gate meets them as guests of that person, once the person has come in.
    readable: ({ user }, contact) => {
      const host = users.get(contact.user);
      const isAtGate = (condo: string): boolean => !host!.condosUnentered.includes(condo) && has(user, condo, ...STAFF);
      return contact.user === user._id || CONDO_LISTS.some((list) => list !== 'condosRequester' && host?.[list].some(isAtGate));
    },
    clear: ({ user }, contact) => contact.user === user._id,
  },
);
