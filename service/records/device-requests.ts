import { code, number, ref, text } from '../engine/fields';
import type { RecordOf } from '../engine/store';
import { Collection } from './collection';
import { deviceType } from './hardware-events';
import { unitsOf } from './residences';
import { has, WORKERS } from './roles';

const fields = {
  condo: ref('condos', { fixed: true }),
  residence: ref('residences'),
  type: deviceType(),
  quantity: number({ default: 1 }),
  /** Whom the devices are for. */
  user: ref('users'),
  condoVehicle: ref('vehicles'),
  /** The face that the hardware is to know. */
  picture: ref('files'),
  requestDescription: text(),
  requestStatus: code(['PENDING', 'APPROVED', 'REJECTED', 'CANCELED'], { default: 'PENDING', fixed: true }),
  requestStatusDescription: text({ fixed: true }),
  requestStatusUpdatedBy: ref('users', { fixed: true }),
};
export type DeviceRequest = RecordOf<typeof fields>;

/** What residents ask of the condo to open its doors and gates with. */
export const deviceRequests = new Collection('device-requests', fields, {
  index: ['condo', 'residence'],
  followed: 'DEVICE-REQUESTS-CHANGED',
  readable: ({ user }, request) => has(user, request.condo, ...WORKERS) || unitsOf(user, request).includes(request.residence ?? ''),
});
