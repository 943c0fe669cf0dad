import { clock } from '../engine/days';
import { badRequest, Failure, forbidden, leftUnit } from '../engine/failure';
import type { Condo } from '../records/condos';
import { type ReservationLocal, reservationLocals } from '../records/reservation-locals';
import { isHeld, type Reservation, reservations } from '../records/reservations';
import { residences } from '../records/residences';
import { STAFF } from '../records/roles';
import type { Context } from '../serving/context';
import { speaksFor } from '../serving/rights';

const HALF_DAY = 12 * 3600_000;
const MONTH = 61 * HALF_DAY;

/** A refusal by rules that the phone may not know yet. */
const closed = (why: string): Failure => badRequest(`RESERVATION_PERIOD_CLOSED: ${why}`);

/** The hours that a booking asks for: a period of the area, on a day that its rules leave open. */
function hoursOf({ periods, params = {} }: ReservationLocal, { date, period: id }: Partial<Reservation>, now: number) {
  if (!date) throw badRequest('A booking needs a day');
  // The phone sends its own midnight. Half a day later, it's that date in every time zone.
  const day = new Date(Date.parse(date) + HALF_DAY).toISOString().slice(0, 10);
  const period = periods.find(({ _id, weekDay }) => _id === id && weekDay === new Date(day).getUTCDay());
  if (!period) throw closed('the area has no such period on that day');
  const startDate = `${day}T${period.startHour}:00.000Z`;
  const endDate = `${day}T${period.endHour}:00.000Z`;

  const { minTimeToReserve = 0, maxTimeToReserve = 0, blockedDays = [] } = params;
  // On the first day a period that has begun can still be had; the last day counts as a whole.
  if (Date.parse(endDate) <= now + minTimeToReserve) throw closed('it is too late to book that period');
  if (Date.parse(day) > now + maxTimeToReserve) throw closed('it is too early to book that day');
  if (blockedDays.includes(`${day.slice(8)}/${day.slice(5, 7)}`)) throw closed('the area is closed on that day');
  return { startDate, endDate };
}

/** Whether one more booking is too many for the months over which the condo counts them: fixed ones of the calendar, or any so many in a row. */
function exceedsQuota({ reservationParams }: Condo, others: Reservation[], startDate: string): boolean {
  const {
    numberOfSimultaneousReservations: most,
    timeOfSimultaneousReservations: time,
    simultaneousReservationsPeriodIsFixed,
  } = reservationParams ?? {};
  if (!most || !time) return false;
  const all = [startDate, ...others.map((other) => other.startDate!)];
  if (simultaneousReservationsPeriodIsFixed) {
    const months = Math.max(1, Math.round(time / MONTH));
    const stretch = (date: string): number => Math.floor((Number(date.slice(0, 4)) * 12 + Number(date.slice(5, 7)) - 1) / months);
    return all.filter((date) => stretch(date) === stretch(startDate)).length > most;
  }
  const isWithin = (date: string, first: string): boolean => first <= date && Date.parse(date) < Date.parse(first) + time;
  return all.some((first) => isWithin(startDate, first) && all.filter((date) => isWithin(date, first)).length > most);
}

/** Checks a new booking against the rules of the area and of the condo, and adds what only the service knows of it. */
export function checkBooking(ctx: Context, values: Partial<Reservation>): void {
  const { condo } = ctx;
  const local = ctx.find(reservationLocals, ctx.params['reservationLocal']);
  const unit = residences.get(values.residence);
  if (!unit) throw badRequest('A booking needs a residence');
  // The refusals below would tell others how the unit stands.
  if (!speaksFor(ctx, unit._id, STAFF)) throw leftUnit();
  if (local.deleted || local.status !== 'AVAILABLE') throw badRequest('RESERVATION_LOCAL_CLOSED: the area takes no bookings');
  const { residentCanReserve, defaulterCannotReserve, needApproval, maxActiveReservations, useCondoReservationQuota } = local.params ?? {};
  if (!residentCanReserve && !ctx.is(...STAFF)) throw forbidden('Residents can not book this area');

  const now = clock(condo.timeZone);
  const hours = hoursOf(local, values, Date.parse(now));
  // By the day as well: the management may have changed the period's hours since.
  const isSameDay = ({ startDate }: Reservation): boolean => startDate!.slice(0, 10) === hours.startDate.slice(0, 10);
  const overlaps = ({ startDate, endDate }: Reservation): boolean => startDate! < hours.endDate && hours.startDate < endDate!;
  const isTaken = reservations
    .by('reservationLocal', local._id)
    .some((other) => isHeld(other) && (overlaps(other) || (other.period === values.period && isSameDay(other))));
  if (isTaken) throw new Failure(409, 'RESERVATION_PERIOD_TAKEN: somebody else has just booked this period');

  if (defaulterCannotReserve && unit.defaulter) throw forbidden('RESERVATION_DEFAULTER_FORBIDDEN: the residence is in arrears');
  // Those of the household before don't count.
  const own = reservations
    .by('residence', unit._id)
    .filter((one) => isHeld(one) && one.endDate! > now && one.createdAt >= (unit.since ?? ''));
  const active = own.filter(({ reservationLocal }) => reservationLocal === local._id);
  if (maxActiveReservations && active.length >= maxActiveReservations) {
    throw forbidden('RESERVATION_EXCEEDS_MAX_ACTIVE: the residence has as many bookings of this area as it may');
  }
  const counted = own.filter(({ reservationLocal }) => reservationLocals.get(reservationLocal)?.params?.useCondoReservationQuota);
  if (useCondoReservationQuota && exceedsQuota(condo, counted, hours.startDate)) {
    throw forbidden('RESERVATION_EXCEEDS_MAX_QUOTA: the residence has as many bookings as it may');
  }
  Object.assign(values, hours, { value: local.value ?? 0, status: needApproval ? 'PENDING' : 'APPROVED' });
}
