import { clock } from '../engine/days';
import { code, computed, date, flag, hour, list, number, object, ref, text } from '../engine/fields';
import type { RecordOf } from '../engine/store';
import { Collection, type Reader } from './collection';
import { condos } from './condos';
import { peopleIn, unitsOf } from './residences';
import { has, MEMBERS, WORKERS } from './roles';

const STATUS = ['PENDING', 'APPROVED', 'DONE', 'CANCELED', 'CANCELED_WITH_PENALTY'] as const;
interface Stored {
  condo?: string;
  endDate?: string;
  status?: (typeof STATUS)[number];
}

/** What was found when a household took the area, or handed it back. */
export const inspection = {
  checkedAt: date({ fixed: true }),
  checkedBy: ref('users', { fixed: true }),
  items: list(object({ item: text(), status: flag(), description: text() })),
  signature: ref('files'),
};

/** Once its time has passed, an approved booking is done, and a request that nobody has answered is over. */
export function statusOf({ condo, status, endDate = '' }: Stored): Stored['status'] {
  const isOpen = status === 'APPROVED' || status === 'PENDING';
  if (!isOpen || endDate > clock(condos.get(condo)?.timeZone)) return status;
  return status === 'APPROVED' ? 'DONE' : 'CANCELED';
}

const fields = {
  condo: ref('condos', { fixed: true }),
  reservationLocal: ref('reservation-locals', { fixed: true }),
  residence: ref('residences'),
  status: computed(code(STATUS), statusOf),
  /** The day as it was asked for. */
  date: date(),
  /** The `_id` of one of the area's periods. */
  period: text(),
  startDate: hour({ fixed: true }),
  endDate: hour({ fixed: true }),
  /** What the household owes: the price, or the fine of a canceled booking. */
  value: computed(number(), (booking) => (booking.status === 'PENDING' && statusOf(booking) === 'CANCELED' ? 0 : booking.value)),
  observation: text(),
  canceledBy: ref('users', { fixed: true }),
  canceledAt: date({ fixed: true }),
  checkIn: object(inspection, { fixed: true }),
  checkOut: object(inspection, { fixed: true }),
};

export type Reservation = RecordOf<typeof fields>;

/** Whether the booking holds its period. */
export const isHeld = (booking: Partial<Reservation>): boolean => !['CANCELED', 'CANCELED_WITH_PENALTY'].includes(statusOf(booking)!);
/** Whether the household has the area, or has had it: it owes the price from then on. */
export const isUsed = ({ condo, status, startDate = '', checkIn }: Reservation): boolean =>
  status !== 'PENDING' && (checkIn !== undefined || startDate <= clock(condos.get(condo)?.timeZone));
export const isOfHousehold = ({ user }: Reader, booking: Reservation): boolean => unitsOf(user, booking).includes(booking.residence ?? '');
export const isKnownTo = (reader: Reader, booking: Reservation): boolean =>
  has(reader.user, booking.condo, ...WORKERS) || isOfHousehold(reader, booking);

/** One period of a common area on one day. The neighbours know of it that the period is taken. */
export const reservations = new Collection('reservations', fields, {
  index: ['condo', 'reservationLocal', 'residence'],
  followed: 'RESERVATIONS-CHANGED',
  readable: (reader, booking) => isKnownTo(reader, booking) || (isHeld(booking) && has(reader.user, booking.condo, ...MEMBERS)),
  known: (reader, booking) => {
    if (isKnownTo(reader, booking)) return booking;
    const { condo, reservationLocal, status, period, startDate, endDate } = booking;
    return { condo, reservationLocal, status, period, startDate, endDate };
  },
});

/** Who made the booking, and everybody of the unit for which it was made. */
export const householdOf = ({ createdBy, residence }: Reservation): string[] => [...(createdBy ? [createdBy] : []), ...peopleIn(residence)];
