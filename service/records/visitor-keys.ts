import { code, ref, text } from '../engine/fields';
import { Collection, type RecordOf } from '../engine/store';
import { CONTACT_TYPES } from './contacts';

const fields = {
  condo: ref('condos', { fixed: true }),
  type: code(['QR', 'SN', 'VEHICLE_PLATE']),
  serial: text(),
  condoContact: ref('contacts'),
  userContact: ref('user-contacts'),
  /** The liberation for which a resident sent it. */
  permission: ref('occurrences'),
  residence: ref('residences'),
  condoVehicle: ref('vehicles'),
  accessType: code(CONTACT_TYPES),
  approvedByName: text(),
  obs: text(),
};

export type VisitorKey = RecordOf<typeof fields>;

/**
 * What opens the gate for a visitor: a QR code, a password or the plate of a car. Nobody reads them again: whoever asks
 * for one gets its serial once.
 */
export const visitorKeys = new Collection('visitor-keys', fields, { index: ['serial'], readable: () => false });
