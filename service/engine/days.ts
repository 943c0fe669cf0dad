import dayjs, { type Dayjs } from 'dayjs';
import timezone from 'dayjs/plugin/timezone.js';
import utc from 'dayjs/plugin/utc.js';
import { badRequest, wrongDay } from './failure';

dayjs.extend(utc);
dayjs.extend(timezone);

/** Milliseconds. */
export const DAY = 24 * 3600_000;

/** Where a condo stands that names no time zone of its own. */
export const ZONE = 'America/Sao_Paulo';

/** An hour of the day, written "HH:mm". */
export const isHour = (text: string): boolean => /^([01]\d|2[0-3]):[0-5]\d$/.test(text);

/** Whether the date can be stored: beyond these years, texts don't sort like the moments that they stand for. */
export const isDate = (time: Date): boolean => time.getUTCFullYear() > 0 && time.getUTCFullYear() < 9999;

/** The calendar day that a body names, in the condo's time zone: a bare day is that day, a moment the day it falls on. */
export function localDay(value: string, zone = ZONE): Dayjs {
  if (!isDate(new Date(value))) throw badRequest(`"${value.slice(0, 40)}" is no date`);
  return (/^\d{4}-\d{2}-\d{2}$/.test(value) ? dayjs.tz(value, zone) : dayjs(value).tz(zone)).startOf('day');
}

/** A moment on the condo's clock ... */
export const localTime = (moment?: string, zone = ZONE): Dayjs => dayjs(moment).tz(zone);
/** ... and the present one. */
export const localNow = (zone?: string): Dayjs => localTime(undefined, zone);

/** Refuses a day that is still to come in the condo. */
export function checkPast(name: string, value: string | undefined, zone?: string): void {
  if (value && localDay(value, zone).isAfter(localNow(zone))) throw wrongDay(`"${name}" lies in the future`);
}

/**
 * People choose days by the moments at which they begin and end on their phone, wherever that is. The nearest midnight on
 * the condo's clock is that of the same day.
 */
export function onClock(moment: string): string {
  const time = Date.parse(moment);
  const isEnd = time % 1000 === 999;
  return new Date(Math.round(time / DAY) * DAY - (isEnd ? 1 : 0)).toISOString();
}

const clocks = new Map<string, { minute: number; text: string }>();

/** The minute on the condo's clock, written as if it were UTC. It is cheap enough for every record of a list. */
export function clock(zone = ZONE): string {
  const minute = Math.floor(Date.now() / 60_000);
  const last = clocks.get(zone);
  if (last?.minute === minute) return last.text;
  const text = localNow(zone).format('YYYY-MM-DDTHH:mm:00.000[Z]');
  clocks.set(zone, { minute, text });
  return text;
}
