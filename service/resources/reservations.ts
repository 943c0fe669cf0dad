import type { FastifyInstance } from 'fastify';
import { clock, DAY } from '../engine/days';
import { badRequest, closed, Failure, wrongDay } from '../engine/failure';
import type { News } from '../records/notifications';
import { reservationLocals } from '../records/reservation-locals';
import { residences } from '../records/residences';
import {
  householdOf,
  inspection,
  isHeld,
  isKnownTo,
  isOfHousehold,
  isUsed,
  type Reservation,
  reservations,
  statusOf,
} from '../records/reservations';
import { MANAGERS, MEMBERS, STAFF, WORKERS } from '../records/roles';
import { peopleOf } from '../records/users';
import type { Context } from '../serving/context';
import { forget, notify } from '../serving/notify';
import { type Action, serve } from '../serving/resource';
import type { Right } from '../serving/rights';
import { checkBooking } from './booking-rules';

/** Frees the period. What people were told of the booking before is no news any more. */
export function callOff({ _id }: Reservation, by?: string, fine?: number): void {
  const now = new Date().toISOString();
  const status = fine === undefined ? 'CANCELED' : 'CANCELED_WITH_PENALTY';
  reservations.set(_id, { status, value: fine ?? 0, canceledBy: by, canceledAt: now, updatedAt: now });
  void forget(_id);
}

/** Tells of a booking: `Salão de festas, 10/05 às 14:00 (101A)`. The unit may be gone by now. */
export function tellOfBooking(type: News, heading: string, booking: Reservation, to: string[], createdBy?: string, banner?: string): void {
  const { _id, condo, reservationLocal, residence, startDate = '' } = booking;
  const [, month, day] = startDate.slice(0, 10).split('-');
  const unit = residences.get(residence)?.identification;
  notify(type, condo!, to, {
    heading,
    message: `${reservationLocals.get(reservationLocal)?.name}, ${day}/${month} às ${startDate.slice(11, 16)}${unit ? ` (${unit})` : ''}`,
    // The booking may have changed since it was read.
    reservation: { _id, startDate, status: reservations.get(_id)?.status },
    createdBy,
    banner,
  });
}

const household: Right<Reservation> = isOfHousehold;

const workersOf = ({ condo }: Context): string[] => peopleOf(condo._id, ...WORKERS);

const tell = (ctx: Context, type: News, heading: string, booking: Reservation, to: string[]): void =>
  tellOfBooking(type, heading, booking, to, ctx.user._id);

/** The fine for giving the area back now: that of the shortest notice which is still kept. */
function fineFor(ctx: Context, { reservationLocal, startDate }: Reservation): number | undefined {
  const left = Date.parse(startDate!) - Date.parse(clock(ctx.condo.timeZone));
  const local = reservationLocals.get(reservationLocal);
  const due = local && !local.deleted ? local.penalties.filter(({ time = 0 }) => left <= time) : [];
  return due.sort((a, b) => a.time! - b.time!)[0]?.value;
}

function cancel(ctx: Context, booking: Reservation): void {
  const isOwn = isOfHousehold(ctx, booking);
  const status = statusOf(booking);
  // A household that has the area can't give the booking back to be rid of its price, also where it works here.
  if (!isHeld(booking) || (isUsed(booking) && (isOwn || !ctx.is(...WORKERS)))) throw closed('The booking is over');
  if (isOwn && status === 'APPROVED' && ctx.query['status'] === 'PENDING')
    throw new Failure(409, 'RESERVATION_APPROVED: it may cost a fine now');
  const isRefused = status === 'PENDING' && !isOwn;
  // A household owes for what it had and gives up itself, not for a request, nor for what the condo takes from it.
  const fine = isOwn && status === 'APPROVED' ? fineFor(ctx, booking) : undefined;
  callOff(booking, ctx.user._id, fine);
  tell(ctx, 'RESERVATION-CANCELED', 'Reserva cancelada', booking, workersOf(ctx));
  if (!isOwn) tell(ctx, 'RESERVATION-REJECTED', isRefused ? 'Reserva recusada' : 'Reserva cancelada', booking, householdOf(booking));
}

/** Writes down, once and for all, how the area was handed over or taken back. */
const inspect = (name: 'checkIn' | 'checkOut'): Action<Reservation> => ({
  rights: WORKERS,
  run: (ctx, booking) => {
    if (!isHeld(booking)) throw badRequest('RESERVATION_CANCELED: nobody comes');
    if (booking.status === 'PENDING') throw badRequest('The booking has not been approved');
    const [day, today] = [booking.startDate!, clock(ctx.condo.timeZone)].map((time) => Date.parse(time.slice(0, 10)));
    // Keys are often handed over on the evening before.
    if (day! > today! + DAY) throw wrongDay('the booking is for a later day');
    if (booking[name]?.checkedAt) throw closed('This has been checked before');
    const now = new Date().toISOString();
    reservations.set(booking._id, { [name]: { ...ctx.cast(inspection), checkedAt: now, checkedBy: ctx.user._id }, updatedAt: now });
  },
});

export function serveReservations(app: FastifyInstance): void {
  serve(app, {
    collection: reservations,
    paths: 'condos/:condo/reservations',
    rights: { list: MEMBERS },
    // Whoever asks for one area learns when it's taken; every other list is of the bookings that are one's business.
    within: (ctx) => (booking) => ctx.query['reservationLocal'] !== undefined || isKnownTo(ctx, booking),
  });

  serve(app, {
    collection: reservations,
    paths: 'condos/:condo/reservation-locals/:reservationLocal/reservations',
    feature: 'reservations',
    rights: { read: [...WORKERS, household], create: [...STAFF, 'USER'], update: MANAGERS, remove: MANAGERS },
    check: (ctx, values, booking) => {
      if (!booking) return checkBooking(ctx, values);
      // A booking is moved by canceling it and making another.
      for (const name of ['residence', 'date', 'period'] as const) delete values[name];
    },
    created: (ctx, booking) => tell(ctx, 'RESERVATION-CREATED', 'Nova reserva', booking, workersOf(ctx)),
    // What has been used is paid.
    givesWay: (booking) => !isUsed(booking),
    actions: {
      'PUT :id/approve': {
        rights: WORKERS,
        run: (ctx, booking) => {
          if (statusOf(booking) !== 'PENDING') throw closed('Only a pending booking is approved');
          reservations.set(booking._id, { status: 'APPROVED' });
          void forget(booking._id);
          tell(ctx, 'RESERVATION-APPROVED', 'Reserva aprovada', booking, householdOf(booking));
        },
      },
      'PUT :id/cancel': { rights: [...WORKERS, household], run: cancel },
      'PUT :id/check-in': inspect('checkIn'),
      'PUT :id/check-out': inspect('checkOut'),
    },
  });
}

/** Tells households of requests that nobody has answered before their time had passed. */
export function endRequests(): void {
  for (const booking of reservations.all()) {
    if (booking.status !== 'PENDING' || statusOf(booking) === 'PENDING') continue;
    callOff(booking);
    // Those of long ago, before anybody was told, are no news.
    if (Date.parse(booking.endDate!) > Date.now() - 7 * DAY)
      tellOfBooking('RESERVATION-REJECTED', 'Reserva não respondida a tempo', booking, householdOf(booking));
  }
}
