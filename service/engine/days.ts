import dayjs, { type Dayjs } from 'dayjs';
import timezone from 'dayjs/plugin/timezone.js';
import utc from 'dayjs/plugin/utc.js';

dayjs.extend(utc);
dayjs.extend(timezone);

/** The calendar day that a body names, in the condo's time zone: a bare day is that day, a moment the day it falls on. */
export const localDay = (value: string, zone = 'America/Sao_Paulo'): Dayjs =>
  (/^\d{4}-\d{2}-\d{2}$/.test(value) ? dayjs.tz(value, zone) : dayjs(value).tz(zone)).startOf('day');

/** Now on the condo's clock. */
export const localNow = (zone = 'America/Sao_Paulo'): Dayjs => dayjs().tz(zone);
