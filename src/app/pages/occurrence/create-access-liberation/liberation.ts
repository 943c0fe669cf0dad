import { DayAllowed } from '@app/models/occurrence';
import { WEEK_DAYS } from '@app/util/calendar-names';
import dayjs from '@app/util/dayjs';
import { DefaultHours } from '../default-hours';

/** A weekday of the period as the form offers it. */
export interface OfferedDay extends DayAllowed {
  label: string;
  checked: boolean;
}

const WEEK = Object.keys(WEEK_DAYS) as (keyof typeof WEEK_DAYS)[];

/**
 * The weekdays of a period in the order of its dates, or the whole week from Sunday on. Those that a liberation allows are ticked, with their hours;
 * without a liberation all are.
 */
export function getDaysFromPeriod(start: string, end: string, hours: DefaultHours, allowed?: readonly DayAllowed[]): OfferedDay[] {
  const count = dayjs(end).diff(start, 'day') + 1;
  const days = count < 7 ? Array.from({ length: count }, (_, index) => WEEK[dayjs(start).add(index, 'day').day()]) : WEEK;
  return days.map((day) => {
    const known = allowed?.find((one) => one.day === day);
    const { startTime, endTime } = known ?? hours;
    return { day, label: WEEK_DAYS[day].replace('-feira', ''), checked: !allowed || !!known, startTime, endTime };
  });
}

/** The hours to propose for today: once the usual ones are over, the rest of the day. */
export function hoursLeft({ startTime, endTime }: DefaultHours, now: string): DefaultHours {
  return startTime <= endTime && endTime <= now && endTime !== '00:00'
    ? { startTime: `${now.slice(0, 2)}:00`, endTime: '23:59' }
    : { startTime, endTime };
}

/** What is sent of the days: the end of a day is its last minute. */
export function daysAllowedOf(days: readonly OfferedDay[]): DayAllowed[] {
  return days
    .filter(({ checked }) => checked)
    .map(({ day, startTime, endTime }) => ({ day, startTime, endTime: endTime === '00:00' ? '23:59' : endTime }));
}

export interface Liberation {
  startDate: string;
  endDate: string;
  daysAllowed: readonly DayAllowed[];
  condoContacts: readonly string[];
}

/** Why the condo wouldn't take the liberation, in words for the resident. */
export function problemOf(
  { startDate, endDate, daysAllowed, condoContacts }: Liberation,
  maxDays: number,
  lastDay: string,
): string | undefined {
  if (!daysAllowed.length) {
    return 'Nenhum dia da semana selecionado';
  }
  if (daysAllowed.some(({ startTime, endTime }) => startTime > endTime)) {
    return 'Verifique os horários selecionados. O horário de ínicio não pode ser maior que o horário final';
  }
  if (!condoContacts.length) {
    return 'Adicione pelo menos uma pessoa';
  }
  return startDate > lastDay || endDate > lastDay ? `A liberação pode ter no máximo ${maxDays} dias de antecedência!` : undefined;
}
