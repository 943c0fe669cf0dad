/*
 * Inserts bookings at distances counted from today, so that the demonstration has a past and a
 * future whenever it is seeded. `book` finds the area by name, settles on a day and a period, and
 * fills in an approved booking whose fields a call may override. The condo's areas must exist by
 * then.
 */
import { localNow } from '../engine/days';
import { reservationLocals } from '../records/reservation-locals';
import { type Reservation, reservations } from '../records/reservations';
import type { Cast } from './posts';

/** The bookings of the last and the next weeks. */
export function seedReservations({ aurora, gil, davi, bruno, carla, neighbours, flat }: Cast): void {
  const today = localNow();
  /** The area's `nth` period on the first day from then on that has one. */
  const book = (area: string, days: number, nth: number, createdBy: string, unit: string, values: Partial<Reservation> = {}): void => {
    const local = reservationLocals.find(({ condo, name }) => condo === aurora && name === area)[0]!;
    const periodsOn = (offset: number) => local.periods.filter(({ weekDay }) => weekDay === today.add(offset, 'day').day());
    // Moves on to an open day, and the dates below follow. From a Wednesday, 6 days ahead is a
    // Tuesday, so the party room is booked 9 days ahead, on Friday. The area needs at least one
    // period, or the search has no end.
    while (periodsOn(days).length === 0) days++;
    const { _id: period, startHour, endHour } = periodsOn(days)[nth]!;
    // Start and end carry the condo's hour as if it were UTC, as `clock` writes the present:
    // "10:00" becomes T10:00:00.000Z. `date` is the real moment of local midnight.
    const day = today.add(days, 'day').format('YYYY-MM-DD');
    reservations.insert({
      condo: aurora,
      reservationLocal: local._id,
      residence: flat(unit),
      status: 'APPROVED',
      date: today.add(days, 'day').startOf('day').toISOString(),
      period,
      startDate: `${day}T${startHour}:00.000Z`,
      endDate: `${day}T${endHour}:00.000Z`,
      value: local.value,
      createdBy,
      createdAt: today
        .add(Math.min(days - 8, -1), 'day')
        .hour(20)
        .toISOString(),
      ...values,
    });
  };
  const moment = (days: number, hour: number): string => today.add(days, 'day').hour(hour).minute(5).toISOString();

  book('Churrasqueira', -16, 0, bruno, '101A', {
    observation: 'Almoço de família, 12 pessoas.',
    checkIn: { checkedAt: moment(-16, 10), checkedBy: davi, items: [{ item: 'Grelha limpa', status: true, description: '' }] },
    checkOut: { checkedAt: moment(-16, 15), checkedBy: davi, items: [{ item: 'Grelha limpa', status: true, description: '' }] },
  });
  // Canceled the evening before, so the value is the 40 of the area's two-day penalty.
  book('Churrasqueira', -9, 1, carla, '202B', {
    status: 'CANCELED_WITH_PENALTY',
    value: 40,
    canceledBy: carla,
    canceledAt: moment(-10, 18),
  });
  book('Churrasqueira', 3, 1, carla, '202B');
  book('Churrasqueira', 5, 0, neighbours[1]!, '102A');
  book('Churrasqueira', 5, 1, neighbours[2]!, '103A');
  book('Churrasqueira', 12, 1, bruno, '101A', { observation: 'Aniversário do Bruno.' });
  // Pending, because this area asks for approval.
  book('Salão de Festas', 6, 0, neighbours[3]!, '104A', { status: 'PENDING', observation: 'Festa infantil com 40 convidados.' });
  book('Salão de Festas', 17, 0, carla, '202B', { status: 'PENDING' });
  book('Sala de reuniões', 4, 2, gil, '101A', { value: 0, observation: 'Reunião do conselho.' });
}
