import { code, date, flag, list, number, object, ref, refs, text, texts } from '../engine/fields';
import type { RecordOf } from '../engine/store';
import { Collection } from './collection';

const fields = {
  condo: ref('condos', { fixed: true }),
  name: text({ min: 1 }),
  description: text(),
  /** The terms that who books agrees to. */
  rules: text(),
  rulesAttachments: refs('files'),
  /** The price of one booking, in reais. */
  value: number({ default: 0 }),
  capacity: number(),
  status: code(['AVAILABLE', 'DISABLED'], { default: 'AVAILABLE' }),
  pictures: refs('files'),
  /** `weekDay` counts from Sunday, 0; the hours are written "HH:mm". Bookings know their period by its `_id`. */
  periods: list(object({ _id: text(), weekDay: number(), startHour: text(), endHour: text() })),
  /** What a cancellation costs when at most `time` milliseconds are left. */
  penalties: list(object({ time: number(), value: number() })),
  /** What is looked over when a household takes the area and hands it back. */
  checklist: texts(),
  params: object(
    {
      /** A booking can be made from this many milliseconds ahead ... */
      minTimeToReserve: number(),
      /** ... to that many. */
      maxTimeToReserve: number(),
      residentCanReserve: flag(),
      defaulterCannotReserve: flag(),
      needApproval: flag(),
      useCondoReservationQuota: flag(),
      maxActiveReservations: number(),
      /** Days of every year, "DD/MM". */
      blockedDays: texts({ max: 366 }),
    },
    { merge: true, default: {} },
  ),
  /** Its bookings still name it. */
  deleted: flag({ fixed: true }),
  deletedBy: ref('users', { fixed: true }),
  deletedAt: date({ fixed: true }),
};

export type ReservationLocal = RecordOf<typeof fields>;
export type ReservationPeriod = ReservationLocal['periods'][number];

/** The areas of a condo that people book. */
export const reservationLocals = new Collection('reservation-locals', fields, { index: ['condo'], followed: 'RESERVATION-LOCALS-CHANGED' });
