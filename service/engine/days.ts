import dayjs, { type Dayjs } from 'dayjs';
import timezone from 'dayjs/plugin/timezone.js';
import utc from 'dayjs/plugin/utc.js';
import { badRequest } from './failure';

dayjs.extend(utc);
dayjs.extend(timezone);

/** Beyond these years, the order of moments is no longer the order of their texts. */
export const isDate = (time: Date): boolean => time.getUTCFullYear() > 0 && time.getUTCFullYear() < 9999;

/** The calendar day that a body names, in the condo's time zone: a bare day is that day, a moment the day it falls on. */
export function localDay(value: string, zone = 'America/Sao_Paulo'): Dayjs {
  if (!isDate(new Date(value))) throw badRequest(`"${value.slice(0, 40)}" is no date`);
  return (/^\d{4}-\d{2}-\d{2}$/.test(value) ? dayjs.tz(value, zone) : dayjs(value).tz(zone)).startOf('day');
}

/** Now on the condo's clock. */
export const localNow = (zone = 'America/Sao_Paulo'): Dayjs => dayjs().tz(zone);
