/*
 * Checks the agenda, the form of a maintenance action and the form of an execution against a fixed
 * clock and time zone. The expected values depend on both: the moment is 13:25:30 UTC, which is
 * 10:25:30 on the local clock. The forms are filled through their groups, as a person would fill
 * them, and judged by what their drafts or tasks would send.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { MaintenanceAction } from '@app/models/maintenance-action';
import { ActionForm } from './action-form';
import { actionsOn, urgencyOf } from './agenda';
import { ExecutionForm } from './execution-form';

const DAY = 86_400_000;

beforeEach(() => {
  vi.stubEnv('TZ', 'America/Sao_Paulo');
  // Just Date is faked, so real timers and promises go on working in the tests.
  vi.useFakeTimers({ now: new Date('2026-05-10T13:25:30.000Z'), toFake: ['Date'] });
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllEnvs();
});

// The first action falls on 23:59:59 of May 10 by the local clock and the second on 00:00 of the
// same day, so the two mark the edges of that day. The one without a date belongs to no day.
describe('the agenda', () => {
  // Each by its moment of the local clock, three hours behind.
  const actions = ['2026-05-11T02:59:59.000Z', '2026-05-10T03:00:00.000Z', '2026-05-09T15:00:00.000Z', '', '2026-05-10T12:00:00.000Z'].map(
    (nextExecution) => new MaintenanceAction({ rrule: { freq: 1 }, nextExecution }),
  );
  // Reads the clock at the call, because the body of describe runs before beforeEach has set the
  // fake time. What is compared is month, day, hour and minute in UTC.
  const on = (day: string) => actionsOn(day, actions, Date.now()).map(({ nextExecution }) => nextExecution.slice(5, 16));

  it('holds what is due on the day, and today what is late as well', () => {
    // The order is by time, although the actions were given unordered, and the one of May 9
    // appears because it is late.
    expect(on('2026-05-10')).toEqual(['05-09T15:00', '05-10T03:00', '05-10T12:00', '05-11T02:59']);
    expect(on('2026-05-09')).toEqual(['05-09T15:00']);
    expect(on('2026-05-11')).toEqual([]);
  });

  // The edges count: one millisecond past due is already danger, exactly seven days ahead is still
  // a warning, and one millisecond more is success.
  it.each([
    [-1, 'danger'],
    [7 * DAY, 'warning'],
    [7 * DAY + 1, 'success'],
  ])('says how near it is: %d', (left, urgency) =>
    expect(
      urgencyOf(new MaintenanceAction({ rrule: { freq: 1 }, nextExecution: new Date(Date.now() + left).toISOString() }), Date.now()),
    ).toBe(urgency),
  );
});

describe('the form of an action', () => {
  it('makes a monthly one that is due at once, unless told otherwise', () => {
    const form = new ActionForm('p');
    form.group.patchValue({ name: 'Cabos', description: 'Lubrificar' });
    const always = { name: 'Cabos', description: 'Lubrificar', obs: '', checklistItems: [], frequency: 0, maintenancePlan: 'p' };
    // The start is the current time cut down to the full hour, 13:25:30 becoming 13:00.
    expect(form.draft.read()).toEqual({ ...always, rrule: { freq: 1, interval: 1, dtstart: '2026-05-10T13:00:00.000Z' } });

    form.group.patchValue({ value: 'R$ 1.234,56' });
    form.recurrence.patchValue({
      freq: 4,
      interval: '2.5',
      dtstart: '2026-05-10T08:00',
      byweekday: [6, 0],
      bymonth: [],
      byhour: [23, 0, 22],
    });
    // The interval loses its fraction, the local 08:00 becomes 11:00 UTC, and an empty list of
    // months is not sent as a list. The hours are sorted locally as 0, 22, 23 and then moved by
    // three hours round the clock, which gives 3, 1, 2.
    expect(form.draft.read()).toMatchObject({
      value: 1234.56,
      rrule: { freq: 4, interval: 2, dtstart: '2026-05-10T11:00:00.000Z', byweekday: [0, 6], bymonth: undefined, byhour: [3, 1, 2] },
    });
    form.recurrence.patchValue({ freq: 3, interval: null });
    // The chosen hours are still in the form but go out with the hourly rule alone.
    expect(form.draft.read().rrule).toMatchObject({ interval: undefined, byhour: undefined });
  });

  it('sends of an existing one what was changed, and keeps what else its rule holds', () => {
    const rrule = { freq: 0, interval: 1, dtstart: '2026-01-01T12:00:00.000Z', bymonth: [1, 12], until: '2030-01-01T00:00:00.000Z' };
    const form = new ActionForm('p', new MaintenanceAction({ name: 'Cabos', value: 12.5, rrule }));
    // Months count from 1 in the rule and from 0 in the form, hence 0 and 11. Filling the form
    // from an action is not a change by itself.
    expect([form.group.value.value, form.recurrence.value.bymonth, form.draft.changes()]).toEqual(['R$ 12,50', [0, 11], {}]);
    form.group.patchValue({ value: '' });
    // An emptied value is sent as 0, since leaving it out would say that it was not changed.
    expect(form.draft.changes()).toEqual({ value: 0 });
    // Setting values by code does not make a group dirty, so the test does it by hand. The rule
    // then goes out whole, with the end date that came with it.
    form.recurrence.markAsDirty();
    expect(form.draft.changes().rrule).toEqual(rrule);
  });

  it('lets the new interval of an old one begin with its last execution', () => {
    const form = new ActionForm('p', new MaintenanceAction({ frequency: 7 * DAY, checkedAt: '2026-05-08T12:30:00.000Z' }));
    form.recurrence.patchValue({ freq: 1, interval: 2 });
    form.recurrence.markAsDirty();
    // Two months after the last check of May 8, at the same time of day.
    expect(form.draft.changes().rrule).toMatchObject({ freq: 1, interval: 2, dtstart: '2026-07-08T12:30:00.000Z' });
  });

  // A plain length in milliseconds is read as the largest unit that fits it: 7 days are one week,
  // but 30 days stay 30 days because they are neither whole weeks nor an average month. Less than
  // one hour-long step, as with 0, leaves the form invalid.
  it.each([
    [7 * DAY, 2, 1],
    [2_629_746_000, 1, 1],
    [2 * 31_556_952_000, 0, 2],
    [30 * DAY, 3, 30],
    [1.5 * 3_600_000, 4, 1.5],
    [0, 4, 0],
  ])('reads the interval of an old one: %d', (frequency, freq, interval) => {
    const { recurrence } = new ActionForm('p', new MaintenanceAction({ frequency }));
    expect([recurrence.value.freq, recurrence.value.interval, recurrence.valid]).toEqual([freq, interval, interval >= 1]);
  });
});

describe('the form of an execution', () => {
  it('counts for the conformity what the action wants checked, and sends all of it', () => {
    const form = new ExecutionForm(new MaintenanceAction({ _id: 'a', checklistItems: ['Piso', 'Porta'] }));
    expect(form.isConform()).toBe(false);
    form.checklist().forEach(({ group }) => group.setValue({ status: true, obs: '' }));
    form.addItem('Luz');
    form.group.patchValue({ executedAt: '2026-05-08', value: 'R$ -3,20', referenceCheckedAt: '2026-05-07T12:00:00.000Z' });
    // The chosen day takes the current time of day, and the minus sign of the value is dropped.
    // The added item stays unchecked without spoiling the conformity, which rests on the two items
    // of the action.
    expect(form.task()).toEqual({
      maintenanceAction: 'a',
      executedAt: '2026-05-08T13:25:30.000Z',
      referenceExecutedAt: '2026-05-07T12:00:00.000Z',
      value: 3.2,
      comment: '',
      files: [],
      checklist: {
        status: 'CONFORMITY',
        items: [
          { item: 'Piso', status: true, obs: '' },
          { item: 'Porta', status: true, obs: '' },
          { item: 'Luz', status: false, obs: '' },
        ],
      },
    });
  });
});
