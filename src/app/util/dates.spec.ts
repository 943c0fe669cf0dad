/*
 * Checks calendar days, masked birth dates and the hour conversions.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { calendarDay, hourFromUtc, hourToUtc, isMaskedDate } from './dates';

describe('calendar days in Brazil', () => {
  // Instants other than midnight UTC take their day from the local zone: 01:00 UTC is still 22:00
  // of the day before in São Paulo.
  beforeEach(() => void vi.stubEnv('TZ', 'America/Sao_Paulo'));
  afterEach(() => void vi.unstubAllEnvs());

  it.each([
    ['1990-05-20', '1990-05-20'],
    ['1990-05-20T00:00:00.000Z', '1990-05-20'],
    ['1990-05-20T03:00:00.000Z', '1990-05-20'],
    ['1990-05-20T01:00:00.000Z', '1990-05-19'],
    ['', ''],
    ['soon', ''],
  ])('%s is the day "%s"', (stored, day) => expect(calendarDay(stored)).toBe(day));

  it('know a hidden birth date', () => {
    expect(isMaskedDate('3000-01-01T00:00:00.000Z')).toBe(true);
    expect(isMaskedDate('1990-05-20')).toBe(false);
  });
});

it('converts hours of the day between the device and UTC', () => {
  // Restored by hand below, since the hooks above belong to the other group and undo only the
  // environment.
  const zone = vi.spyOn(Date.prototype, 'getTimezoneOffset').mockReturnValue(180);
  expect([hourToUtc(8), hourToUtc(22), hourFromUtc(11), hourFromUtc(1)]).toEqual([11, 1, 8, 22]);
  zone.mockRestore();
});
