import { code, date, ref, text } from '../engine/fields';
import { ofHousehold } from '../engine/rights';
import { Collection, type RecordOf } from '../engine/store';
import { CONTACT_TYPES } from './contacts';

const fields = {
  condo: ref('condos', { fixed: true }),
  /** Who passed: one of these three. */
  condoContact: ref('contacts'),
  userContact: ref('user-contacts'),
  user: ref('users'),
  type: code(CONTACT_TYPES, { default: 'VISITOR' }),
  source: code(['OCCURRENCE', 'GATE'], { default: 'GATE' }),
  status: code(['APPROVED', 'CANCELED', 'PENDING'], { default: 'APPROVED' }),
  inDate: date(),
  outDate: date(),
  startDate: date(),
  endDate: date(),
  /** The liberation behind it. */
  occurrence: ref('occurrences'),
  /** None where somebody came for the condo itself. */
  residence: ref('residences'),
  condoVehicle: ref('vehicles'),
  approvedBy: ref('users'),
  approvedByName: text(),
  obs: text(),
  place: text({ fixed: true }),
};

/** One passage through the gate, in or out. */
export type Access = RecordOf<typeof fields>;
export const accesses = new Collection('accesses', fields, { index: ['condo'], readable: ofHousehold });
