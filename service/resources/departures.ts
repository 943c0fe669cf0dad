import { advertises } from '../records/advertises';
import { condos, wordsOf } from '../records/condos';
import { deviceRequests } from '../records/device-requests';
import { occurrences } from '../records/occurrences';
import { isHeld, isUsed, reservations } from '../records/reservations';
import { peopleIn, residences } from '../records/residences';
import { WORKERS } from '../records/roles';
import { peopleOf } from '../records/users';
import { forget } from '../serving/notify';
import { callOff, tellOfBooking } from './reservations';

/* What people have open in a condo or a residence ends when they leave it. */

/** Calls off the visits that a person has announced, once they have left the condo or the unit: nobody else could. */
export function callOffVisits(host: string, condo: string | undefined, unit?: string): void {
  if (peopleIn(unit).includes(host)) return;
  const now = new Date().toISOString();
  for (const visit of occurrences.by('condo', condo)) {
    const { _id, subType, createdBy, residence, status, endDate = '' } = visit;
    if (subType !== 'ACCESS' || createdBy !== host || (unit && residence !== unit) || status !== 'OPENED' || endDate <= now) continue;
    occurrences.set(_id, { status: 'CANCELED' });
    void forget(_id);
  }
}

/** Calls off a person's requests for devices that open doors, once they have left the unit. */
export function callOffDevices(person: string, unit: string): void {
  if (peopleIn(unit).includes(person)) return;
  for (const { _id, condo, user, requestStatus } of deviceRequests.by('residence', unit)) {
    if (user !== person || requestStatus !== 'PENDING') continue;
    const why = `Não faz mais parte do(a) ${wordsOf(condos.get(condo)!).residence}.`;
    const decision = { requestStatus: 'CANCELED', requestStatusDescription: why, requestStatusUpdatedBy: person } as const;
    deviceRequests.set(_id, { ...decision, updatedAt: new Date().toISOString() });
    void forget(_id);
  }
}

/** Cancels the bookings of a home that stands empty, so that others can have them. */
export function callOffBookings(unit: string, host: string): void {
  const { users: people, voter, condo } = residences.get(unit)!;
  if (people.length > 0) return;
  for (const booking of reservations.by('residence', unit)) {
    if (!isHeld(booking) || isUsed(booking) || booking.createdBy === voter) continue;
    callOff(booking, host);
    tellOfBooking('RESERVATION-CANCELED', 'Reserva cancelada', booking, peopleOf(condo!, ...WORKERS), host);
    if (voter) tellOfBooking('RESERVATION-REJECTED', 'Reserva cancelada', booking, [voter], host);
  }
}

export function removeAds(author: string, condo: string): void {
  for (const { _id, createdBy } of advertises.by('condo', condo)) {
    if (createdBy !== author) continue;
    advertises.remove(_id);
    void forget(_id);
  }
}
