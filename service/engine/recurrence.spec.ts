/*
 * Checks which moments `datesOf` yields, mostly as the condo's clock shows them. The helper
 * `dates` lays each partial rule over a monthly one that begins on Saturday, 31 January 2026, at
 * 9:00 in São Paulo, and collects the first few results. The last test reads the generator
 * directly, since going backwards it ends by itself.
 */
import { expect, it } from 'vitest';
import { datesOf, type RecurrenceRule } from './recurrence';

/** The first dates of a rule, on the clock of the condo. */
function dates(rule: Partial<RecurrenceRule>, count = 4, zone = 'America/Sao_Paulo', from?: string): string[] {
  const result: string[] = [];
  for (const moment of datesOf({ freq: 1, dtstart: '2026-01-31T12:00:00.000Z', ...rule }, zone, from)) {
    result.push(new Date(moment).toLocaleString('sv', { timeZone: zone }).slice(0, 16));
    // Without `until`, a rule may go on for decades or more, so the loop has to stop it.
    if (result.length === count) break;
  }
  return result;
}

// Weeks begin on Monday: Sunday, 1 February still belongs to the first week, the second is left
// out, and 9 February opens the third.
it.each<[string, Partial<RecurrenceRule>, string[]]>([
  ['every month from the 31st', {}, ['2026-01-31', '2026-02-28', '2026-03-31', '2026-04-30']],
  ['every year from 29 February', { freq: 0, dtstart: '2028-02-29T12:00:00Z' }, ['2028-02-29', '2029-02-28', '2030-02-28', '2031-02-28']],
  [
    'every second year in June and July',
    { freq: 0, interval: 2, bymonth: [6, 7] },
    ['2026-06-30', '2026-07-31', '2028-06-30', '2028-07-31'],
  ],
  ['every third month on Mondays', { interval: 3, byweekday: [0] }, ['2026-04-06', '2026-04-13', '2026-04-20', '2026-04-27']],
  [
    'every second week on Mondays and Sundays',
    { freq: 2, interval: 2, byweekday: [0, 6] },
    ['2026-02-01', '2026-02-09', '2026-02-15', '2026-02-23'],
  ],
  ['every 30 years', { freq: 0, interval: 30 }, ['2026-01-31', '2056-01-31', '2086-01-31', '2116-01-31']],
  ['every week', { freq: 2 }, ['2026-01-31', '2026-02-07', '2026-02-14', '2026-02-21']],
  ['every 15 days, not in February', { freq: 3, interval: 15, bymonth: [1, 3] }, ['2026-01-31', '2026-03-02', '2026-03-17', '2027-01-11']],
  ['once, where the next time lies beyond all dates', { freq: 3, interval: 9e15 }, ['2026-01-31']],
  ['until an end', { until: '2026-03-31T12:00:00Z' }, ['2026-01-31', '2026-02-28', '2026-03-31']],
])('comes %s', (_case, rule, days) => expect(dates(rule)).toEqual(days.map((day) => `${day} 09:00`)));

it('comes at the hours of the condo, on its weekdays', () => {
  const late = { freq: 4, byhour: [0, 22], byweekday: [0], dtstart: '2026-02-02T03:30:00Z' };
  expect(dates(late)).toEqual(['2026-02-02 00:30', '2026-02-02 22:30', '2026-02-09 00:30', '2026-02-09 22:30']);
  expect(dates({ freq: 4, interval: 10 })).toEqual(['2026-01-31 09:00', '2026-01-31 19:00', '2026-02-01 05:00', '2026-02-01 15:00']);
  // The interval is some 41,667 days, more than the 18,300 steps of the search, so the search has
  // to jump whole intervals.
  expect(dates({ freq: 4, interval: 1_000_001 }, 3)).toEqual(['2026-01-31 09:00', '2140-03-01 02:00', '2254-03-30 19:00']);
});

it('keeps its hour when the clocks change', () => {
  // In Santiago, midnight of 6 September 2026 doesn't exist: 23:59 is followed by 1:00.
  const daily = (hour: string) => dates({ freq: 3, dtstart: `2026-09-05T${hour}:00:00Z` }, 3, 'America/Santiago');
  expect(daily('12')).toEqual(['2026-09-05 08:00', '2026-09-06 08:00', '2026-09-07 08:00']);
  // The missing midnight becomes 1:00 on that day alone, since each day takes its hour from
  // `dtstart`, not from the day before.
  expect(daily('04')).toEqual(['2026-09-05 00:00', '2026-09-06 01:00', '2026-09-07 00:00']);
});

// Every 7 days from a Saturday is never a Tuesday, 24 hours from 9:00 never 8:00, 12 months from
// January never February.
it.each<Partial<RecurrenceRule>>([
  { freq: 3, interval: 7, byweekday: [1] },
  { freq: 4, interval: 24, byhour: [8] },
  { interval: 12, bymonth: [2] },
])('gives up where a date never comes: %o', (rule) => expect(dates(rule)).toEqual([]));

it('goes back from a moment to its beginning', () => {
  const rule = { freq: 4, interval: 12, dtstart: '2026-01-31T12:00:00.000Z' };
  // Both the moment asked for and the beginning are included.
  expect([...datesOf(rule, undefined, '2026-02-01T12:00:00.000Z', -1)]).toEqual([
    '2026-02-01T12:00:00.000Z',
    '2026-02-01T00:00:00.000Z',
    '2026-01-31T12:00:00.000Z',
  ]);
});
