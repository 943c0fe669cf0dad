import type { FastifyInstance } from 'fastify';
import { isDeepStrictEqual } from 'node:util';
import { checkPast, DAY, localTime } from '../engine/days';
import { badRequest, Failure } from '../engine/failure';
import { date, list, number } from '../engine/fields';
import { datesOf, isHourly, type RecurrenceRule } from '../engine/recurrence';
import { condos } from '../records/condos';
import {
  beginOfRule,
  dueDateOf,
  type MaintenanceAction,
  maintenanceActions,
  maintenancePlans,
  type MaintenanceTask,
  maintenanceTasks,
  nextAlertOf,
  nextExecutionOf,
  withHours,
} from '../records/maintenance';
import { KEEPERS, MANAGERS, WORKERS } from '../records/roles';
import { peopleOf } from '../records/users';
import type { Context } from '../serving/context';
import { forget, notify } from '../serving/notify';
import { serve } from '../serving/resource';
import { author } from '../serving/rights';

const MOST_MISSED = 10;
const LONGEST_PAUSE = 100 * 366 * DAY;

/** What the service goes by in a rule; anything else in it is kept for the app. */
const RULE = {
  freq: number(),
  interval: number(),
  dtstart: date(),
  byweekday: list(number()),
  bymonth: list(number()),
  byhour: list(number()),
  until: date(),
};

function readRule(ctx: Context, sent: object): RecurrenceRule {
  const { timeZone } = ctx.condo;
  const values: object = { dtstart: new Date().toISOString(), ...sent, ...ctx.cast(RULE, undefined, { ...sent }) };
  // An empty list of days or months restricts nothing.
  const given = Object.entries(values).filter(([, value]) => [value].flat().length > 0);
  const rule = withHours(Object.fromEntries(given) as unknown as RecurrenceRule, timeZone, 'clock');
  const { freq, interval = 1, dtstart } = rule;
  if (![0, 1, 2, 3, 4].includes(freq)) throw badRequest('"freq" goes from 0 to 4');
  if (!Number.isInteger(interval) || interval < 1) throw badRequest('"interval" is a whole number from 1 on');
  if (dtstart < '1970' || dtstart > '3000') throw badRequest('"dtstart" is too far away');
  if (datesOf(rule, timeZone).next().done) throw badRequest('MAINTENANCE_NEVER_DUE: no date fits the rule');
  return rule;
}

/** The dates that an execution may answer: the one that is due now, those missed before it, and the one to come. */
function referenceDatesOf(action: MaintenanceAction): string[] {
  const { condo, rrule } = action;
  const next = nextExecutionOf(action);
  const now = new Date().toISOString();
  if (!rrule || !next) return [];
  if (next > now) return [next];
  const zone = condos.get(condo)?.timeZone;
  const missed: string[] = [];
  for (const missedDate of datesOf(rrule, zone, now, -1)) {
    if (missedDate <= next || missed.length === MOST_MISSED) break;
    missed.push(missedDate);
  }
  const { value: coming } = datesOf(rrule, zone, now).next() as { value?: string };
  return [...new Set([...missed, next, ...(coming ? [coming] : [])])];
}

/** An action goes by the latest of its executions. */
function follow(action: string, removed?: MaintenanceTask): void {
  const tasks = maintenanceTasks.by('maintenanceAction', action).filter((task) => task !== removed);
  const latest = (name: 'executedAt' | 'referenceExecutedAt'): string | undefined =>
    tasks
      .map((task) => task[name] ?? '')
      .sort()
      .at(-1) || undefined;
  const moved = maintenanceActions.set(action, { checkedAt: latest('executedAt'), referenceCheckedAt: latest('referenceExecutedAt') });
  if (!dueDateOf(moved)) void forget(action);
}

/** Before the action itself goes. */
function clear(action: MaintenanceAction): void {
  for (const task of maintenanceTasks.by('maintenanceAction', action._id)) maintenanceTasks.remove(task._id);
}

/** The date of its action that an execution answers: one that no other has answered. */
function answeredDate(
  action: MaintenanceAction,
  { executedAt, referenceExecutedAt: sent }: Partial<MaintenanceTask>,
  task: MaintenanceTask | undefined,
): string | undefined {
  if (!action.rrule) return undefined;
  const open = referenceDatesOf(action);
  // Sent before the dates have reached the form, it answers the one that is due.
  const date = sent ?? open[0];
  const others = maintenanceTasks.by('maintenanceAction', action._id).filter(({ _id }) => _id !== task?._id);
  if (date && others.some(({ referenceExecutedAt }) => referenceExecutedAt === date)) {
    throw new Failure(409, 'MAINTENANCE_DATE_ANSWERED: there is an execution for this date');
  }
  // Nothing would be due until then.
  if (date && date !== task?.referenceExecutedAt && open.every((one) => date > one))
    throw badRequest('"referenceExecutedAt" is too far ahead');
  // Work of one day that two people write down is done once: the next date stays to be answered.
  const dayOf = (moment?: string): string => localTime(moment, condos.get(action.condo)?.timeZone).format('YYYY-MM-DD');
  const isSameDay = (one: MaintenanceTask): boolean => dayOf(one.executedAt) === dayOf(executedAt);
  // What is due later today is today's own, also where the morning made up for yesterday.
  const isAhead = !!date && date > new Date().toISOString() && dayOf(date) !== dayOf(executedAt) && date !== task?.referenceExecutedAt;
  if (isAhead && !isHourly(action.rrule) && others.some(isSameDay)) return undefined;
  return date;
}

export function serveMaintenance(app: FastifyInstance): void {
  const feature = 'maintenance';
  const moved = (_ctx: Context, { maintenanceAction }: MaintenanceTask): void => follow(maintenanceAction!);

  serve(app, {
    collection: maintenancePlans,
    paths: 'condos/:condo/maintenance-plan',
    feature,
    rights: { list: KEEPERS, create: KEEPERS, update: MANAGERS, remove: MANAGERS },
    givesWay: ({ _id }) => maintenanceActions.idsBy('maintenancePlan', _id).length === 0,
    removing: (_ctx, { _id }) => {
      for (const action of maintenanceActions.by('maintenancePlan', _id)) {
        clear(action);
        maintenanceActions.remove(action._id);
        void forget(action._id);
      }
    },
  });

  serve(app, {
    collection: maintenanceActions,
    paths: 'condos/:condo/maintenance-action',
    feature,
    // The gate executes those whose codes it reads.
    rights: { list: KEEPERS, read: WORKERS, create: KEEPERS, update: MANAGERS, remove: MANAGERS },
    givesWay: ({ _id }) => maintenanceTasks.idsBy('maintenanceAction', _id).length === 0,
    check: (ctx, values, action) => {
      const { frequency = 0 } = values;
      if (frequency < 0 || frequency > LONGEST_PAUSE) throw badRequest('"frequency" is no time between two executions');
      if (values.rrule) values.rrule = readRule(ctx, values.rrule);
      if (action?.checkedAt && values.rrule && !isDeepStrictEqual(values.rrule, action.rrule))
        values.ruledAfter = beginOfRule(action, values.rrule);
    },
    removing: (_ctx, action) => clear(action),
    actions: { 'GET :id/referenceDates': { rights: WORKERS, run: (_ctx, action) => referenceDatesOf(action) } },
  });

  serve(app, {
    collection: maintenanceTasks,
    paths: 'condos/:condo/maintenance-task',
    feature,
    rights: { list: KEEPERS, create: WORKERS, update: [...MANAGERS, author], remove: [...MANAGERS, author] },
    order: '-executedAt',
    check: (ctx, values, task) => {
      if (task) delete values.maintenanceAction;
      const execution = { ...task, ...values };
      const { maintenanceAction, executedAt } = execution;
      const action = maintenanceActions.get(maintenanceAction);
      if (!action || !executedAt) throw badRequest('An execution needs its "maintenanceAction" and "executedAt"');
      // An action without a rule goes by it.
      checkPast('executedAt', executedAt, ctx.condo.timeZone);
      values.referenceExecutedAt = answeredDate(action, execution, task);
    },
    created: moved,
    updated: moved,
    removing: (_ctx, task) => follow(task.maintenanceAction!, task),
  });
}

/** Others wait for their answers meanwhile. */
const MOST_ALERTS = 100;

/** Tells the staff of each action that has come due, also of those that did while the service was off. Of many, the rest comes next time. */
export function alertOfDueActions(): void {
  const now = new Date().toISOString();
  const due = new Map<string, [action: MaintenanceAction, alert: string][]>();
  let found = 0;
  for (const action of maintenanceActions.all()) {
    const alert = nextAlertOf(action);
    const condo = condos.get(action.condo);
    if (!condo || condo.params?.maintenance === 'DISABLED' || !alert || alert > now) continue;
    due.set(condo._id, [...(due.get(condo._id) ?? []), [action, alert]]);
    if (++found === MOST_ALERTS) break;
  }
  for (const [condo, actions] of due) {
    // After a weekend without the service, nobody wants to tap away a banner for each.
    const banners = actions.length > 1 ? [`${actions.length} ações de manutenção esperam por você`] : undefined;
    for (const [action, alert] of actions) {
      const date = dueDateOf(action) ?? alert;
      const time = localTime(date, condos.get(condo)!.timeZone).format('DD/MM [às] HH:mm');
      maintenanceActions.set(action._id, { alertedOf: date });
      void forget(action._id);
      notify('MAINTENANCE-ACTION-EXECUTION-ALERT', condo, peopleOf(condo, ...KEEPERS), {
        maintenanceAction: action._id,
        heading: 'Manutenção a fazer',
        message: `${maintenancePlans.get(action.maintenancePlan)?.name}: ${action.name}, ${time}`,
        banner: banners && (banners.pop() ?? ''),
      });
    }
  }
}
