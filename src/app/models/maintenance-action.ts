import duration from 'dayjs/plugin/duration';
import { hourFromUtc } from '@app/util/dates';
import dayjs from '@app/util/dayjs';
import { Entity, Json, recordOf, Source, take } from './entity';

dayjs.extend(duration);

/** The codes of a rule's unit. */
export const FREQ_INTEGER_VALUES = { year: 0, month: 1, week: 2, day: 3, hour: 4 } as const;
const UNITS = [
  ['ano', 'anos'],
  ['mês', 'meses'],
  ['semana', 'semanas'],
  ['dia', 'dias'],
  ['hora', 'horas'],
];
export const WEEK_DAYS = ['Segunda', 'Terça', 'Quarta', 'Quinta', 'Sexta', 'Sábado', 'Domingo'];
export const MONTHS = [
  'Janeiro',
  'Fevereiro',
  'Março',
  'Abril',
  'Maio',
  'Junho',
  'Julho',
  'Agosto',
  'Setembro',
  'Outubro',
  'Novembro',
  'Dezembro',
];
export const HOURS = Array.from({ length: 24 }, (_, hour) => String(hour).padStart(2, '0'));

/** When an action is due again, in the form of RFC 5545's options. What else the service keeps in it comes along. */
export interface RecurrenceRule {
  /** One of `FREQ_INTEGER_VALUES`. */
  freq?: number;
  interval?: number;
  dtstart?: string;
  /** From Monday, 0. Without any, every day. */
  byweekday?: number[];
  /** From January, 1. */
  bymonth?: number[];
  /** The hours on this device's clock. The service has them in UTC. */
  byhour?: number[];
}

/** Something that a maintenance plan wants done again and again. */
export class MaintenanceAction extends Entity {
  name = '';
  description = '';
  obs = '';
  /** Milliseconds from one execution to the next, for an action without a rule. */
  frequency = 0;
  /** What an execution should cost. */
  value = 0;
  checklistItems: string[] = [];
  /** The last execution. */
  checkedAt = '';
  nextExecution = '';
  rrule: RecurrenceRule | null = null;
  /** "2 semanas" */
  frequencyLabel = '';
  /** The next execution is overdue. */
  expired = false;

  constructor(source?: Source) {
    super(source);
    const data = recordOf(source);
    if (data) {
      take(this, data, 'name', 'description', 'obs', 'frequency', 'value', 'checklistItems', 'checkedAt', 'nextExecution');
      if (data.rrule) {
        this.followRule(readRule(data.rrule));
      } else {
        this.followInterval();
      }
    }
  }

  private followRule(rule: RecurrenceRule): void {
    const { freq = 0, interval = 1 } = rule;
    this.rrule = rule;
    this.frequencyLabel = `${interval} ${UNITS[freq][interval > 1 ? 1 : 0]}`;
    this.expired = !!this.nextExecution && dayjs().isAfter(this.nextExecution);
  }

  private followInterval(): void {
    this.frequencyLabel = dayjs.duration(this.frequency).humanize();
    if (this.checkedAt) {
      const next = dayjs(this.checkedAt).add(this.frequency, 'milliseconds');
      this.nextExecution = next.toISOString();
      this.expired = next.isBefore(dayjs().startOf('day'));
    }
  }
}

/** What holds no value, such as an empty list of days, restricts nothing. */
function readRule(sent: Json): RecurrenceRule {
  const rule: RecurrenceRule = Object.fromEntries(Object.entries(sent).filter(([, value]) => String(value ?? '') !== ''));
  return rule.byhour === undefined ? rule : { ...rule, byhour: [rule.byhour].flat().map(hourFromUtc) };
}
