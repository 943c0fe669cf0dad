/*
 * Serves the areas of a condo that can be booked: who may list and change them, what a valid area
 * is, and what follows from closing or removing one. A change is checked on the area as it will
 * be, and its periods then get their lasting ids before they are stored. Bookings refer to areas
 * and periods by id, so a removed area keeps its row and a period that comes back keeps its id.
 */
import type { FastifyInstance } from 'fastify';
import { isDeepStrictEqual } from 'node:util';
import { isHour } from '../engine/days';
import { badRequest, notFound } from '../engine/failure';
import { newId } from '../engine/store';
import { type ReservationLocal, reservationLocals, type ReservationPeriod } from '../records/reservation-locals';
import { householdOf, reservations, statusOf } from '../records/reservations';
import { MANAGERS, MEMBERS } from '../records/roles';
import { serve } from '../serving/resource';
import { tellOfBooking } from './reservations';

/** Whether "DD/MM" is a day of some year: the 29th of February is one. */
function isDayOfYear(text: string): boolean {
  // Text of another form, such as "2512", leaves day and month undefined. The date is then
  // invalid, its day is NaN, and NaN equals nothing, so the answer is false.
  const [, day, month] = /^(\d\d)\/(\d\d)$/.exec(text) ?? [];
  // 2024 is a leap year, so "29/02" passes. "31/04" gives 1 May or no date at all, and neither has
  // the day 31.
  const date = new Date(`2024-${month}-${day}T00:00:00Z`);
  return date.getUTCDate() === Number(day);
}

/**
 * The list of weekdays refuses 7, 1.5 and a missing day alike.
 */
function checkPeriod({ weekDay, startHour = '', endHour = '' }: ReservationPeriod): void {
  if (![0, 1, 2, 3, 4, 5, 6].includes(weekDay!)) throw badRequest('A period needs a "weekDay" from 0 to 6');
  if (!isHour(startHour) || !isHour(endHour)) throw badRequest('The hours of a period are written "HH:mm"');
  // Hours of the form "HH:mm" sort as text just as they do as times. A period from 22:00 to 02:00
  // is refused too, so none runs past midnight.
  if (endHour <= startHour) throw badRequest('A period ends after it starts');
}

/** A period that comes back keeps its id, also when it was removed and entered again: its bookings know it by that. */
function identified(periods: ReservationPeriod[], stored: ReservationPeriod[]): ReservationPeriod[] {
  // The stored periods that nobody has claimed yet.
  const left = new Map(stored.map((period) => [period._id, period]));
  // Deleting succeeds once for each stored id, so an unknown id, or one sent a second time, is
  // dropped. All ids are claimed before any period is matched by its content; otherwise a new
  // period could take the id of one further down the list.
  const known = periods.map((period) => (left.delete(period._id) ? period : { ...period, _id: undefined }));
  return known.map((period) => {
    if (period._id) return period;
    // Both sides carry "_id: undefined", because the strict comparison tells a missing key from an
    // undefined one.
    const same = [...left.values()].find((old) => isDeepStrictEqual({ ...old, _id: undefined }, period));
    // Once matched, an old period is out of reach, so two equal new ones don't end up with the
    // same id.
    left.delete(same?._id);
    return { ...period, _id: same?._id ?? newId() };
  });
}

/** Opens an area for bookings, or closes it; those already made stay. */
const becomes = (status: ReservationLocal['status']) => ({
  rights: MANAGERS,
  run: (_ctx: unknown, { _id, deleted }: ReservationLocal): void => {
    // A removed area keeps its row and can still be found here, so it has to be turned away by
    // hand.
    if (deleted) throw notFound();
    reservationLocals.set(_id, { status });
  },
});

export function serveReservationLocals(app: FastifyInstance): void {
  serve(app, {
    collection: reservationLocals,
    paths: 'condos/:condo/reservation-locals',
    feature: 'reservations',
    rights: { list: MEMBERS, create: MANAGERS, update: MANAGERS, remove: MANAGERS },
    keepRemoved: true,
    order: 'name',
    check: (_ctx, values, local) => {
      // Sent values win over stored ones, so a change of one field is judged together with the
      // rest. A new area has nothing stored.
      const { periods, value, capacity = 1, penalties, params } = { ...local, ...values };
      if (!periods?.length) throw badRequest('An area needs a period at least');
      // An area without a value passes, since undefined is not less than 0.
      if (value! < 0) throw badRequest('"value" is less than nothing');
      if (capacity < 1) throw badRequest('"capacity" is less than one person');
      const { minTimeToReserve = 0, maxTimeToReserve = 0 } = params ?? {};
      if (minTimeToReserve < 0 || maxTimeToReserve < 0) throw badRequest('Nobody books in the past');
      // Both limits count as 0 when they are missing, so a minimum of 1 without a maximum is
      // refused as well. Equal limits pass.
      if (maxTimeToReserve < minTimeToReserve) throw badRequest('"maxTimeToReserve" is less than "minTimeToReserve": that leaves no day');
      // Asking for "more than 0" and negating it also catches a missing time or value, which "0 or
      // less" would let through.
      if (penalties?.some((penalty) => !(penalty.time! > 0 && penalty.value! > 0))) throw badRequest('A penalty needs a time and a value');
      if (params?.blockedDays?.some((day) => !isDayOfYear(day))) throw badRequest('Blocked days are written "DD/MM"');
      if (values.periods) {
        values.periods.forEach(checkPeriod);
        // Replaces the list in the values that go on to be stored. Without periods in the request,
        // the stored ones and their ids stay untouched.
        values.periods = identified(values.periods, local?.periods ?? []);
      }
    },
    removing: (ctx, { _id }) => {
      const by = ctx.user._id;
      // Records who removed the area and when, on the row that stays.
      reservationLocals.set(_id, { deletedBy: by, deletedAt: new Date().toISOString() });
      // Their bookings stay, and can be given up for nothing.
      for (const booking of reservations.by('reservationLocal', _id)) {
        // Asks for the status as it is now rather than the stored one: a booking whose time has
        // passed may still be stored as APPROVED, and its household needs no notice.
        if (['PENDING', 'APPROVED'].includes(statusOf(booking)!))
          tellOfBooking('RESERVATION-REJECTED', 'Local de reserva removido', booking, householdOf(booking), by);
      }
    },
    actions: { 'PUT :id/enable': becomes('AVAILABLE'), 'PUT :id/disable': becomes('DISABLED') },
  });
}
