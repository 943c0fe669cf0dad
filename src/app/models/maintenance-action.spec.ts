/*
 * Checks how a maintenance action words its frequency and when it counts as overdue, with the
 * clock and the time zone fixed so that day limits fall at known moments.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { MaintenanceAction } from './maintenance-action';

/**
 * In São Paulo, three hours behind UTC, this is 23:59 on 17 January, one minute before the day
 * changes.
 */
const NOW = '2026-01-18T02:59:00.000Z';
const at = (now: string) => vi.useFakeTimers({ now: new Date(now), toFake: ['Date'] });

describe('MaintenanceAction', () => {
  beforeEach(() => void vi.stubEnv('TZ', 'America/Sao_Paulo'));
  afterEach(() => {
    vi.useRealTimers();
    vi.unstubAllEnvs();
  });

  it.each([
    [{ freq: 0, interval: 2 }, '2 anos'],
    [{ freq: 1 }, '1 mês'],
    [{ freq: 2, interval: 2 }, '2 semanas'],
    [{ freq: 4, interval: 12 }, '12 horas'],
  ])('says how often it comes: %o', (rrule, label) => expect(new MaintenanceAction({ rrule }).frequencyLabel).toBe(label));

  it('restricts nothing by what is empty, and reads hours on this clock', () => {
    // 3 o'clock UTC is midnight in São Paulo, hence `[0]`, and a single hour becomes a list.
    const { rrule } = new MaintenanceAction({ rrule: { freq: 0, byweekday: [], bymonth: null, byhour: 3, own: 1 } });
    expect(rrule).toEqual({ freq: 0, byhour: [0], own: 1 });
  });

  it('is overdue by its rule from the moment on', () => {
    at(NOW);
    const expired = (nextExecution: string) => new MaintenanceAction({ rrule: { freq: 1 }, nextExecution }).expired;
    expect([expired('2026-01-18T02:58:59.000Z'), expired(NOW), expired('')]).toEqual([true, false, false]);
  });

  it('is overdue by its interval from the next day on', () => {
    at(NOW);
    const source = { checkedAt: '2026-01-10T12:00:00.000Z', frequency: 7 * 86_400_000 };
    expect(new MaintenanceAction(source)).toMatchObject({
      nextExecution: '2026-01-17T12:00:00.000Z',
      expired: false,
      frequencyLabel: '7 dias',
    });
    // Midnight in São Paulo: the execution due on the 17th now lies before the start of today.
    at('2026-01-18T03:00:00.000Z');
    expect(new MaintenanceAction(source).expired).toBe(true);
    // Without `checkedAt` nothing is computed, so the sent date stays and `expired` keeps its
    // default.
    expect(new MaintenanceAction({ nextExecution: NOW, frequency: 1 })).toMatchObject({ nextExecution: NOW, expired: false });
  });
});
