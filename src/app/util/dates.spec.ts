import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { calendarDay, isMaskedDate } from './dates';

describe('calendar days in Brazil', () => {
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
