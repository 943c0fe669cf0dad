import { MaintenanceAction } from '@app/models/maintenance-action';
import dayjs from '@app/util/dayjs';

const SOON = 7 * 24 * 3_600_000;

/** What is due on a day, the earliest first. Today's list holds all that is late as well. */
export function actionsOn(day: string, actions: readonly MaintenanceAction[], now: number): MaintenanceAction[] {
  const isToday = dayjs(now).isSame(day, 'day');
  const [start, end] = [dayjs(day).startOf('day'), dayjs(day).endOf('day')].map((moment) => moment.toISOString());
  return actions
    .filter(({ nextExecution: next }) => !!next && next < end && (isToday || next >= start))
    .sort((one, other) => one.nextExecution.localeCompare(other.nextExecution));
}

/** How near the next execution of an action is. */
export function urgencyOf({ nextExecution }: MaintenanceAction, now: number): 'danger' | 'warning' | 'success' {
  const left = Date.parse(nextExecution) - now;
  return left > SOON ? 'success' : left > 0 ? 'warning' : 'danger';
}
