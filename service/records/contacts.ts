import { code, day, flag, list, ref, refs, text } from '../engine/fields';
import { Collection, type RecordOf } from '../engine/store';
import { idDocuments } from './users';

const fields = {
  condo: ref('condos', { fixed: true }),
  firstName: text(),
  lastName: text(),
  birthDate: day({ mask: 'birth' }),
  ids: idDocuments(true),
  emails: list(text({ mask: 'email', lower: true })),
  phones: list(text({ mask: 'phone', search: true })),
  type: code(['RESIDENT', 'VISITOR', 'PROVIDER', 'SUPPLIER', 'DELIVERYMAN', 'PUBLIC_AGENT', 'DRIVER', 'EMPLOYEE', 'OTHER']),
  picture: ref('files'),
  company: text(),
  service: text(),
  obs: text(),
  condoVehicles: refs('vehicles'),
  deleted: flag({ fixed: true }),
};

/** People known to a condo's gate and administration. */
export type Contact = RecordOf<typeof fields>;
export const contacts = new Collection('contacts', fields, { index: ['condo'] });
