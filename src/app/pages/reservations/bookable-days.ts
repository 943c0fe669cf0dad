import { CalendarDay } from '@app/components/calendar/calendar.component';
import { Reservation } from '@app/models/reservation';
import { ReservationLocal, ReservationPeriod } from '@app/models/reservation-local';
import { DAY } from '@app/util/dates';
import dayjs from '@app/util/dayjs';

const dayOf = (date: Date): string => dayjs(date).format(DAY);

/** Which periods of an area can still be booked on which day. Days are this device's, with the dates of the condo's own clock. */
export class BookableDays {
  readonly minDate: Date;
  readonly maxDate: Date;
  private readonly reservationsByDate = new Map<string, Reservation[]>();

  /** @param now what the condo's clock shows */
  constructor(
    private readonly local: ReservationLocal,
    reservations: readonly Reservation[],
    now: Date,
  ) {
    const { minTimeToReserve = 0, maxTimeToReserve = 0 } = local.params;
    this.minDate = new Date(now.getTime() + minTimeToReserve);
    this.maxDate = new Date(now.getTime() + maxTimeToReserve);
    for (const reservation of reservations) {
      // The day as it's written: on this device's clock it might be the day before.
      const day = reservation.startDate.slice(0, 10);
      this.reservationsByDate.set(day, [...(this.reservationsByDate.get(day) ?? []), reservation]);
    }
  }

  /** In the order of their hours. */
  periodsOn(date: Date): ReservationPeriod[] {
    const taken = this.reservationsByDate.get(dayOf(date)) ?? [];
    const hour = (time: string): string => time.slice(11, 16);
    return this.openPeriodsOn(date)
      .filter(
        ({ _id, startHour, endHour }) =>
          !taken.some(({ period, startDate, endDate }) => period === _id || (hour(startDate) < endHour && startHour < hour(endDate))),
      )
      .sort((a, b) => (a.startHour + a.endHour < b.startHour + b.endHour ? -1 : 1));
  }

  /** The periods of the weekday; on the first day those that haven't ended. */
  private openPeriodsOn(date: Date): ReservationPeriod[] {
    const isFirstDay = dayOf(date) === dayOf(this.minDate);
    const hour = dayjs(this.minDate).format('HH:mm');
    return this.local.periods.filter(({ weekDay, endHour }) => weekDay === date.getDay() && (!isFirstDay || endHour > hour));
  }

  /** Colours the days of the month shown, and closes those on which nothing can be booked. */
  mark(days: readonly CalendarDay[]): void {
    for (const day of days) {
      if (!day.isThisMonth || day.disabled) continue;
      if (!this.openPeriodsOn(day.date).length) {
        day.disabled = true;
      } else {
        day.isFull = !this.periodsOn(day.date).length;
        day.cssClass += day.isFull ? ' reserved' : ' available';
      }
    }
  }
}
