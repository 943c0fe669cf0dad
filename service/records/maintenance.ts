import { localNow, localTime } from '../engine/days';
import { code, computed, date, flag, free, list, number, object, ref, refs, text, texts } from '../engine/fields';
import { datesOf, isHourly, type RecurrenceRule } from '../engine/recurrence';
import type { RecordOf } from '../engine/store';
import { Collection } from './collection';
import { condos } from './condos';

const zoneOf = (condo: string | undefined): string | undefined => condos.get(condo)?.timeZone;

/** A rule with its hours on the condo's clock, or in UTC by today's offset, as the app writes them. */
export function withHours(rule: RecurrenceRule, zone: string | undefined, by: 'clock' | 'utc'): RecurrenceRule {
  if (!rule.byhour) return rule;
  const shift = Math.round(localNow(zone).utcOffset() / 60) * (by === 'clock' ? 1 : -1);
  return { ...rule, byhour: rule.byhour.map((hour) => (hour + shift + 24) % 24) };
}

const planFields = {
  condo: ref('condos', { fixed: true }),
  name: text(),
  description: text(),
};

interface Schedule {
  condo?: string;
  createdAt: string;
  rrule?: RecurrenceRule;
  frequency?: number;
  checkedAt?: string;
  referenceCheckedAt?: string;
  ruledAfter?: string;
  alertedOf?: string;
}

/** Works something out once for each record, which holds because records are never changed in place. */
function remembered<T>(work: (action: Schedule) => T): (action: Schedule) => T {
  const known = new WeakMap<Schedule, T>();
  return (action) => {
    if (!known.has(action)) known.set(action, work(action));
    return known.get(action)!;
  };
}

function firstAfter(moment: string | undefined, { condo, rrule }: Schedule): string | undefined {
  for (const date of datesOf(rrule!, zoneOf(condo), moment)) {
    if (!moment || date > moment) return date;
  }
  return undefined;
}

/** The moment up to which an execution has done the work: one for the day, unless it comes by the hour. */
const doneUntil = (moment: string, { condo, rrule }: Schedule): string =>
  isHourly(rrule!) ? moment : localTime(moment, zoneOf(condo)).endOf('day').toISOString();

/** When the action is due next: after the last date that was answered, or at the beginning of its rule. */
export const nextExecutionOf = remembered((action) => {
  const { createdAt, rrule, frequency = 0, checkedAt, referenceCheckedAt = '', ruledAfter = '' } = action;
  if (!rrule) return new Date(Date.parse(checkedAt ?? createdAt) + frequency).toISOString();
  // The execution before the new rule may have been removed since.
  const ruled = [ruledAfter, checkedAt ?? ''].sort()[0]!;
  const last = referenceCheckedAt > ruled ? referenceCheckedAt : ruled;
  return firstAfter(last ? doneUntil(last, action) : undefined, action);
});

/** The date that is due now: of several that were missed the latest, since nobody makes up for a month of daily rounds. */
export function dueDateOf(action: Schedule): string | undefined {
  const now = new Date().toISOString();
  const next = nextExecutionOf(action);
  if (!next || next > now) return undefined;
  return action.rrule ? (datesOf(action.rrule, zoneOf(action.condo), now, -1).next().value as string) : next;
}

/**
 * The moment after which the dates of a new rule count. The latest execution has done the work of those before it, but what is
 * still to be answered by tonight stays so, where the new rule comes on that day as well.
 */
export function beginOfRule(action: Schedule, rrule: RecurrenceRule): string | undefined {
  const zone = zoneOf(action.condo);
  const tonight = localNow(zone).endOf('day').toISOString();
  const next = nextExecutionOf(action);
  if (action.rrule && next && next <= tonight) {
    const open = localTime(datesOf(action.rrule, zone, tonight, -1).next().value as string, zone);
    const eve = open.startOf('day').subtract(1, 'second').toISOString();
    const first = firstAfter(eve, { ...action, rrule });
    if (first && first <= open.endOf('day').toISOString()) return eve;
  }
  return action.checkedAt;
}

/** The next date of which the staff is to hear. What stays undone is told again with its next date, but not twice a day. */
export const nextAlertOf = remembered((action) => {
  const { condo, rrule, alertedOf } = action;
  const next = nextExecutionOf(action);
  if (!alertedOf || !next || next > alertedOf) return next;
  return rrule && firstAfter(localTime(alertedOf, zoneOf(condo)).endOf('day').toISOString(), action);
});

const actionFields = {
  condo: ref('condos', { fixed: true }),
  maintenancePlan: ref('maintenance-plans', { min: 1 }),
  name: text(),
  description: text(),
  obs: text(),
  /** What an execution should cost, in reais. */
  value: number(),
  checklistItems: texts({ max: 500 }),
  /** Kept with the hours of the condo's clock: they stay when the clocks change. */
  rrule: free<RecurrenceRule>({ compute: ({ condo, rrule }: Schedule) => rrule && withHours(rrule, zoneOf(condo), 'utc') }),
  /** Milliseconds from one execution to the next, where there is no rule. */
  frequency: number({ default: 0 }),
  /** The latest execution, and the latest date that one has answered. */
  checkedAt: date({ fixed: true }),
  referenceCheckedAt: date({ fixed: true }),
  /** Where the present rule took over from another one, see `beginOfRule`. */
  ruledAfter: date({ hidden: true }),
  nextExecution: computed(date(), nextExecutionOf),
  /** The date of which the staff has been told. */
  alertedOf: date({ hidden: true }),
};

const taskFields = {
  condo: ref('condos', { fixed: true }),
  maintenanceAction: ref('maintenance-actions'),
  executedAt: date(),
  /** The date of the rule that it answers. */
  referenceExecutedAt: date(),
  value: number({ default: 0 }),
  comment: text(),
  files: refs('files'),
  checklist: object({
    items: list(object({ item: text(), status: flag(), obs: text() }), { max: 1000 }),
    status: code(['CONFORMITY', 'NOT_CONFORMITY']),
  }),
};

export type MaintenanceAction = RecordOf<typeof actionFields>;
export type MaintenanceTask = RecordOf<typeof taskFields>;

/** A plan holds actions, which come again and again; a task is one execution of an action. */
export const maintenancePlans = new Collection('maintenance-plans', planFields, { index: ['condo'], followed: 'MAINTENANCE-CHANGED' });
export const maintenanceActions = new Collection('maintenance-actions', actionFields, {
  index: ['condo', 'maintenancePlan'],
  followed: 'MAINTENANCE-CHANGED',
});
export const maintenanceTasks = new Collection('maintenance-tasks', taskFields, {
  index: ['condo', 'maintenanceAction'],
  followed: 'MAINTENANCE-CHANGED',
});
