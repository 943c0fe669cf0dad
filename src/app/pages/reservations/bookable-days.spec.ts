/*
 * Checks which periods of one small area are offered on a day, and how calendar cells get marked.
 * The cases share three Saturday periods and one on Sunday, and a clock set to 9 May 2024; they
 * vary the hour and the bookings. Two days of notice make Saturday, 11 May the first bookable day,
 * which is where the hour matters.
 */
import { CalendarDay } from '@app/components/calendar/calendar.component';
import { Reservation } from '@app/models/reservation';
import { ReservationLocal } from '@app/models/reservation-local';
import { BookableDays } from './bookable-days';

const DAY = 86_400_000;
const [SUNDAY, SATURDAY] = [0, 6];
const period = (_id: string, weekDay: number, startHour: string, endHour: string) => ({ _id, weekDay, startHour, endHour });
const local = new ReservationLocal({
  periods: [
    period('late', SATURDAY, '14:00', '18:00'),
    period('long', SATURDAY, '08:00', '12:00'),
    period('short', SATURDAY, '08:00', '10:00'),
    period('night', SUNDAY, '00:00', '23:59'),
  ],
  params: { minTimeToReserve: 2 * DAY, maxTimeToReserve: 30 * DAY },
});
/**
 * Without an end, a booking starts and ends at the same moment. The one at midnight therefore
 * shares no hours with 'night' and takes it by its id.
 */
const booked = (startDate: string, period: string, endDate = startDate) => new Reservation({ startDate, endDate, period });
const at = (day: string) => new Date(`${day}T00:00`);
/** Thursday, 9 May 2024. */
const daysFrom = (hour: string, ...reservations: Reservation[]) => new BookableDays(local, reservations, new Date(`2024-05-09T${hour}`));
const idsOn = (days: BookableDays, day: string) => days.periodsOn(at(day)).map(({ _id }) => _id);

describe('BookableDays', () => {
  it('offers the free periods of a weekday by their hours', () => {
    // The booking of 'long' also blocks 'short', as both start at 08:00. The one for 'late' is a
    // year ahead and must leave 2024 alone.
    const days = daysFrom(
      '09:00',
      booked('2024-05-18T08:00:00.000Z', 'long', '2024-05-18T12:00:00.000Z'),
      booked('2025-05-18T08:00:00.000Z', 'late'),
    );
    expect(idsOn(days, '2024-05-18')).toEqual(['late']);
    expect(idsOn(days, '2024-05-25')).toEqual(['short', 'long', 'late']);
    expect(idsOn(days, '2024-05-20')).toEqual([]);
  });

  it('files a booking that begins at midnight under its own day', () => {
    const days = daysFrom('09:00', booked('2024-05-19T00:00:00.000Z', 'night'));
    // West of Greenwich, midnight UTC still falls on the 18th, so the three Saturday periods have
    // to stay free.
    expect([idsOn(days, '2024-05-18').length, idsOn(days, '2024-05-19')]).toEqual([3, []]);
  });

  // An end equal to the current time counts as over: at 10:00 'short' is gone.
  it.each([
    ['09:59', ['short', 'long', 'late']],
    ['10:00', ['long', 'late']],
    ['18:00', []],
  ])('offers on the first day what has not ended by %s', (hour, ids) => {
    expect(idsOn(daysFrom(hour), '2024-05-11')).toEqual(ids);
  });

  it('marks free and full days, and closes those without periods', () => {
    const cell = (day: string, values: object = {}) =>
      ({ date: at(day), cssClass: '', isThisMonth: true, disabled: false, ...values }) as CalendarDay;
    // The last two cells are closed already or belong to another month, so mark() has to leave
    // them as they are.
    const cells = [
      cell('2024-05-18'),
      cell('2024-05-19'),
      cell('2024-05-20'),
      cell('2024-05-25', { disabled: true }),
      cell('2024-06-01', { isThisMonth: false }),
    ];
    daysFrom('09:00', booked('2024-05-19T00:00:00.000Z', 'night')).mark(cells);
    expect(cells.map(({ cssClass, disabled, isFull }) => [cssClass.trim(), disabled, !!isFull])).toEqual([
      ['available', false, false],
      ['reserved', false, true],
      ['', true, false],
      ['', true, false],
      ['', false, false],
    ]);
  });
});
