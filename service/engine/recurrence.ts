import dayjs from 'dayjs';
import { DAY, localTime, ZONE } from './days';

/** When something is due again and again. */
export interface RecurrenceRule {
  /** Its unit: years 0, months 1, weeks 2, days 3, hours 4. */
  freq: number;
  /** Due every so many units. */
  interval?: number;
  dtstart: string;
  /** From Monday, 0. Without any, what comes by the week, month or year keeps the day on which it began. */
  byweekday?: number[];
  /** From January, 1. */
  bymonth?: number[];
  /** The hours on the condo's clock, for what comes by the hour. */
  byhour?: number[];
  /** The moment after which nothing is due any more. */
  until?: string;
}

/** Whether it may be due several times a day. */
export const isHourly = ({ freq }: RecurrenceRule): boolean => freq === HOURS;

const HOUR = 3_600_000;
/** Days to look through for the next date. Some rules never come true, such as "every 7 days, on Tuesdays" from a Monday on. */
const MOST_DAYS = 50 * 366;
const [YEARS, MONTHS, WEEKS, , HOURS] = [0, 1, 2, 3, 4];
/** Later moments can't be written as dates: "every billion hours" comes once. */
const LAST = Date.UTC(9998, 0);

/*
 * Dates are counted on the condo's clock, as if it showed UTC: "on Mondays at 22h" stays that when the clocks change.
 * Only the results become moments.
 */
const clockAt = (moment: string, zone?: string): number => Date.parse(moment) + localTime(moment, zone).utcOffset() * 60_000;
const momentAt = (clock: number, zone = ZONE): string => dayjs.tz(new Date(clock).toISOString().slice(0, -1), zone).toISOString();
const EVERY_HOUR = Array.from({ length: 24 }, (_, hour) => hour);
const midnight = (clock: number): number => Math.floor(clock / DAY) * DAY;
const weekday = (date: Date): number => (date.getUTCDay() + 6) % 7;
const lastDayOf = (date: Date): number => new Date(Date.UTC(date.getUTCFullYear(), date.getUTCMonth() + 1, 0)).getUTCDate();

/** The years, months, weeks and days, counted from the beginning of all, a Thursday: the one to which a date belongs, and when one begins. */
const UNITS = [
  { of: (date: Date) => date.getUTCFullYear(), begin: (year: number) => Date.UTC(year, 0) },
  { of: (date: Date) => date.getUTCFullYear() * 12 + date.getUTCMonth(), begin: (month: number) => Date.UTC(2000, month - 24_000) },
  { of: (date: Date) => Math.floor((midnight(+date) / DAY + 3) / 7), begin: (week: number) => (week * 7 - 3) * DAY },
  { of: (date: Date) => midnight(+date) / DAY, begin: (day: number) => day * DAY },
];

/** The day itself or, where the interval leaves it out, the next one in that direction that it doesn't. */
function onInterval(day: number, { freq, interval = 1 }: RecurrenceRule, start: number, step: 1 | -1): number {
  const unit = UNITS[freq];
  if (unit) {
    const present = unit.of(new Date(day));
    const since = present - unit.of(new Date(start));
    const past = since - Math.floor(since / interval) * interval;
    if (past === 0) return day;
    return step > 0 ? unit.begin(present - past + interval) : unit.begin(present - past + 1) - DAY;
  }
  const pause = interval * HOUR;
  const last = start + Math.floor((day + DAY - 1 - start) / pause) * pause;
  return last >= day ? day : midnight(step > 0 ? last + pause : last);
}

function comesOn(date: Date, { freq, byweekday, bymonth }: RecurrenceRule, start: Date): boolean {
  if (bymonth && !bymonth.includes(date.getUTCMonth() + 1)) return false;
  if (byweekday) return byweekday.includes(weekday(date));
  if (freq === WEEKS) return weekday(date) === weekday(start);
  if (freq === YEARS && !bymonth && date.getUTCMonth() !== start.getUTCMonth()) return false;
  // What began on the 31st comes on the last day of shorter months.
  return freq > MONTHS || date.getUTCDate() === Math.min(start.getUTCDate(), lastDayOf(date));
}

function timesOn(day: number, rule: RecurrenceRule, start: number): number[] {
  if (!comesOn(new Date(day), rule, new Date(start))) return [];
  if (rule.freq !== HOURS) return [day + start - midnight(start)];
  const hours = EVERY_HOUR.filter((hour) => rule.byhour?.includes(hour) ?? true);
  const times = hours.map((hour) => day + hour * HOUR + (start - Math.floor(start / HOUR) * HOUR));
  return times.filter((time) => ((time - start) / HOUR) % (rule.interval ?? 1) === 0);
}

/** The moments at which a rule comes true, from one on, or from there back to its beginning. */
export function* datesOf(rule: RecurrenceRule, zone?: string, from = rule.dtstart, step: 1 | -1 = 1): Generator<string> {
  const [start, at] = [clockAt(rule.dtstart, zone), clockAt(from, zone)];
  const end = rule.until ? clockAt(rule.until, zone) : LAST;
  const [low, high] = step > 0 ? [Math.max(start, at), end] : [start, Math.min(at, end)];
  const next = (day: number): number => onInterval(day, rule, start, step);
  let day = next(midnight(step > 0 ? low : high));
  for (let n = 0; n < MOST_DAYS && day + DAY > low && day <= high; n++, day = next(day + step * DAY)) {
    const times = timesOn(day, rule, start).filter((time) => time >= low && time <= high);
    for (const time of step > 0 ? times : times.reverse()) yield momentAt(time, zone);
  }
}
