import dayjs from './dayjs';

/** How a calendar day is written in fields and queries, for `dayjs`. */
export const DAY = 'YYYY-MM-DD';

/**
 * The calendar day of a stored date as `YYYY-MM-DD`, or '' without one.
 *
 * Days such as a birth date arrive as a bare date or as midnight UTC: both name that very day, in every time zone.
 * Any other instant names the day on which it falls here.
 */
export function calendarDay(stored: string | null | undefined): string {
  if (!stored) return '';
  if (/^\d{4}-\d{2}-\d{2}($|T00:00(:00(\.0+)?)?(Z|\+00:00)$)/.test(stored)) return stored.slice(0, 10);
  const instant = dayjs(stored);
  return instant.isValid() ? instant.format(DAY) : '';
}

/** The calendar day on which a moment falls on the clock of that time zone, as `YYYY-MM-DD`. */
export function dayIn(timeZone: string | null, moment = new Date()): string {
  // This locale writes days as `YYYY-MM-DD`.
  return moment.toLocaleDateString('sv-SE', { timeZone: timeZone ?? 'America/Sao_Paulo' });
}

/** The given day at the time of day of another moment, on this device's clock. */
export function dayAtTimeOf(day: string, moment: string | dayjs.Dayjs): string {
  return dayjs(`${day}T${dayjs(moment).format('HH:mm:ss.SSS')}`).toISOString();
}

/** What the clock of that time zone shows, as a date on this device's clock. */
export function clockIn(timeZone: string | null, moment = new Date()): Date {
  return new Date(moment.toLocaleString('sv-SE', { timeZone: timeZone ?? 'America/Sao_Paulo' }).replace(' ', 'T'));
}

/** Whole years since the calendar day of a stored date. */
export function yearsSince(stored: string): number {
  return dayjs().diff(calendarDay(stored), 'year');
}

/** The service hides a birth date behind a day in the year 3000. */
export function isMaskedDate(stored: string | null | undefined): boolean {
  return !!stored?.startsWith('3000');
}

export function hourToUtc(hour: number): number {
  return shiftHour(hour, new Date().getTimezoneOffset());
}

export function hourFromUtc(hour: number): number {
  return shiftHour(hour, -new Date().getTimezoneOffset());
}

function shiftHour(hour: number, minutes: number): number {
  const date = new Date();
  date.setHours(hour, date.getMinutes() + minutes);
  return date.getHours();
}
