import { signal } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { textControl } from '@app/components/form/text-control';
import { Draft } from '@app/core/draft';
import { FREQ_INTEGER_VALUES, HOURS, MaintenanceAction, MONTHS, RecurrenceRule, WEEK_DAYS } from '@app/models/maintenance-action';
import { hourToUtc } from '@app/util/dates';
import dayjs from '@app/util/dayjs';
import { amountIn, writeMoney } from '@app/util/money';

const HOUR = 3_600_000;
const DAY = 24 * HOUR;
const UNIT_NAMES = ['year', 'month', 'week', 'day', 'hour'] as const;
/** Milliseconds of the units of a rule, the longest first. Intervals are stored by the mean year and month: 400 years have 146,097 days. */
const UNITS = [365.2425 * DAY, (365.2425 / 12) * DAY, 7 * DAY, DAY, HOUR];

/** The unit and the number of units that an old action's interval comes to. */
function ruleOf(frequency: number): RecurrenceRule {
  const freq = UNITS.findIndex((unit) => frequency >= unit && frequency % unit === 0);
  return freq < 0 ? { freq: FREQ_INTEGER_VALUES.hour, interval: frequency / HOUR } : { freq, interval: frequency / UNITS[freq] };
}

/** Several out of a list of names, by their places in it. At first all. */
const choiceOf = (names: readonly string[]) => new FormControl([...names.keys()], { nonNullable: true });
/** All stands for no restriction, and so does nothing. */
const restriction = (places: readonly number[], names: readonly string[]) =>
  places.length % names.length ? [...places].sort((one, other) => one - other) : undefined;

/** What is typed and chosen for a maintenance action, and what the service gets of it. */
export class ActionForm {
  readonly recurrence = new FormGroup({
    freq: new FormControl<number>(FREQ_INTEGER_VALUES.month, { nonNullable: true, validators: Validators.required }),
    interval: new FormControl<number | string | null>(1, Validators.min(1)),
    dtstart: textControl(),
    byweekday: choiceOf(WEEK_DAYS),
    bymonth: choiceOf(MONTHS),
    byhour: choiceOf(HOURS),
  });
  readonly group = new FormGroup({
    name: textControl(Validators.required),
    description: textControl(Validators.required),
    obs: textControl(),
    value: textControl(),
    recurrence: this.recurrence,
  });
  readonly checklist = signal<string[]>([]);
  readonly draft = new Draft(() => this.read());

  /** @param plan the id of the one to which a new action belongs */
  constructor(
    private readonly plan: string,
    private readonly action?: MaintenanceAction,
  ) {
    if (action) {
      const { name, description, obs, value, rrule, frequency, checklistItems } = action;
      const { bymonth, ...rule } = rrule ? { ...rrule, interval: rrule.interval || 1 } : ruleOf(frequency);
      this.group.patchValue({ name, description, obs, value: value ? writeMoney(value) : '' });
      this.recurrence.patchValue({ ...rule, ...(bymonth && { bymonth: bymonth.map((month) => month - 1) }) });
      this.checklist.set(checklistItems);
    }
    this.draft.start();
  }

  private read() {
    const { name, description, obs, value } = this.group.getRawValue();
    const fields = { name, description, obs, checklistItems: this.checklist(), value: Math.abs(amountIn(value)) };
    if (this.action) {
      return { ...fields, ...(this.recurrence.dirty && { rrule: this.rule() }) };
    }
    return { ...fields, frequency: 0, maintenancePlan: this.plan, value: fields.value || undefined, rrule: this.rule() };
  }

  /** What the action comes by; anything else that its rule holds stays. Hours go in UTC. */
  private rule(): RecurrenceRule {
    const { freq, dtstart, byweekday, bymonth, byhour, ...given } = this.recurrence.getRawValue();
    const interval = Math.trunc(Number(given.interval)) || undefined;
    const { rrule, checkedAt } = this.action ?? {};
    // An old action that gets its first rule was done already: it isn't due before the new interval has passed.
    const first = checkedAt && !rrule ? dayjs(checkedAt).add(interval ?? 1, UNIT_NAMES[freq]) : dayjs().startOf('hour');
    return {
      ...rrule,
      freq,
      interval,
      dtstart: (dtstart ? dayjs(dtstart) : first).toISOString(),
      byweekday: restriction(byweekday, WEEK_DAYS),
      bymonth: restriction(bymonth, MONTHS)?.map((month) => month + 1),
      byhour: freq === FREQ_INTEGER_VALUES.hour ? restriction(byhour, HOURS)?.map(hourToUtc) : undefined,
    };
  }
}
