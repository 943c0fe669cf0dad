/*
 * Keeps an area under edit as a form group plus signals, and joins the two into the object that
 * the service takes. The constructor reads a ReservationLocal and turns its times from
 * milliseconds into days; createDataToSave makes the way back. The period forms stand both in the
 * `periods` signal, for reading, and in the group's array, so that their errors count for the
 * group; adding and removing go through setPeriods, which changes both. Hours are "HH:mm" strings
 * compared as text, which works only while they are padded with zeros.
 */
import { computed, signal, WritableSignal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { AbstractControl, FormArray, FormControl, FormGroup, ValidationErrors, Validators } from '@angular/forms';
import { textControl } from '@app/components/form/text-control';
import { Draft } from '@app/core/draft';
import { File } from '@app/models/file';
import { ReservationLocal, ReservationPenalty, ReservationPeriod } from '@app/models/reservation-local';
import { requiredText } from '@app/util/form-validators';
import { amountIn, formatTypedMoney, writeMoney } from '@app/util/money';

const MILISECONDS_TO_DAYS = 86_400_000;
const DEFAULT_PERIOD = { startHour: '08:00', endHour: '22:00' };
const END_OF_DAY = '23:59';

const daysOf = (milliseconds = 0) => milliseconds / MILISECONDS_TO_DAYS;
/**
 * An emptied field counts as 0, since Number(null) is 0. Half days survive: 1.5 gives 129600000.
 */
const millisecondsOf = (days: unknown) => Math.trunc(Number(days) * MILISECONDS_TO_DAYS);

/**
 * `min` lets an empty value pass, so `required` has to refuse it.
 */
const numberControl = (value: number | null, least: number) => new FormControl(value, [Validators.required, Validators.min(least)]);
const toggle = () => new FormControl(true, { nonNullable: true });
const hourControl = (hour: string) => new FormControl(hour, { nonNullable: true });

type Hours = Pick<ReservationPeriod, 'startHour' | 'endHour'>;

/** Whoever has to book 30 days ahead, and 5 at most, finds no day. */
function leavesDays({ value }: AbstractControl<Record<'minTimeToReserve' | 'maxTimeToReserve', number>>): ValidationErrors | null {
  // Equal limits pass, as one day is left. An emptied maximum compares as 0 and fails against a
  // minimum above 0.
  return value.maxTimeToReserve < value.minTimeToReserve ? { noDays: true } : null;
}

function endsLater({ value }: AbstractControl<Hours>): ValidationErrors | null {
  // Equal hours fail too, and so does a period across midnight: "02:00" is not greater than
  // "22:00".
  return value.endHour > value.startHour ? null : { order: true };
}

/** One period as the form has it. */
export class PeriodForm extends FormGroup<{ startHour: FormControl<string>; endHour: FormControl<string> }> {
  /**
   * Undefined for a period added here. hasOtherPeriods tells new ones from saved ones by it.
   */
  readonly _id?: string;
  /**
   * Not a control, so getRawValue leaves it out and createDataToSave has to add it.
   */
  readonly weekDay: number;

  constructor({ _id, weekDay, startHour, endHour }: ReservationPeriod) {
    super({ startHour: hourControl(startHour), endHour: hourControl(endHour) }, endsLater);
    this._id = _id;
    this.weekDay = weekDay;
  }
}

/** The hours right after a period, for as long again where the day allows it. Nothing follows the end of the day. */
export function hoursAfter({ startHour, endHour }: Hours): Hours | undefined {
  if (endHour >= END_OF_DAY) {
    return undefined;
  }
  // Minutes since midnight: "10:30" gives 630.
  const [start, end] = [startHour, endHour].map((hour) => Number(hour.slice(0, 2)) * 60 + Number(hour.slice(3)));
  // The end plus the length of the period, wrapped at midnight. 08:00 to 12:00 gives 2 * 720 - 480
  // = 960, which is 16:00. Adding 1440 keeps the remainder from being negative when the start is
  // more than twice the end.
  const minutes = (2 * end - start + 1440) % 1440;
  const proposed = [Math.floor(minutes / 60), minutes % 60].map((part) => String(part).padStart(2, '0')).join(':');
  // Proposals outside 06:00 to 22:00 become 22:00: after 16:00 to 19:30 comes 23:00, cut to 22:00.
  const within = proposed >= '06:00' && proposed <= '22:00' ? proposed : '22:00';
  // A proposal earlier than the old end has passed midnight, so the rest of the day is taken.
  // 08:00 to 22:00 proposes 12:00 and thus yields 22:00 to 23:59.
  return { startHour: endHour, endHour: proposed < endHour || within <= endHour ? END_OF_DAY : within };
}

/** Whether "DD/MM" is a day of this year. */
export function isDayOfYear(text: string, year = new Date().getFullYear()): boolean {
  // Text of another shape leaves day and month undefined, and the comparison below is then false.
  const [, day, month] = /^(\d\d)\/(\d\d)$/.exec(text)?.map(Number) ?? [];
  // Date rolls over instead of failing: 31/02 lands in March, where the day no longer matches. The
  // month needs its own check, because 05/13 becomes 5 January and keeps its day. 29/02 passes
  // only in a leap year.
  return new Date(year, month - 1, day).getDate() === day && month >= 1 && month <= 12;
}

/**
 * "25/12" becomes "1225", so that text order is calendar order.
 */
const dayOrder = (day: string) => day.split('/').reverse().join('');

/** An area as it is being written: a new one, or one that the service has. */
export class LocalForm {
  readonly group = new FormGroup(
    {
      name: textControl(requiredText),
      description: textControl(Validators.required, Validators.minLength(3)),
      // "R$ " and a digit
      value: textControl(Validators.required, Validators.minLength(4)),
      capacity: numberControl(null, 1),
      rules: textControl(Validators.required),
      minTimeToReserve: numberControl(0, 0),
      maxTimeToReserve: numberControl(180, 0),
      maxActiveReservations: numberControl(1, 0),
      defaulterCannotReserve: toggle(),
      residentCanReserve: toggle(),
      needApproval: toggle(),
      useCondoReservationQuota: toggle(),
      periods: new FormArray<PeriodForm>([]),
    },
    leavesDays,
  );

  readonly periods: WritableSignal<readonly PeriodForm[]>;
  /**
   * Form values are not signals; this one lets `overlapping` follow what is typed. With
   * manualCleanup, toSignal needs no injection context, so the class can be created anywhere.
   */
  private readonly changed = toSignal(this.group.valueChanges, { manualCleanup: true });
  /** The periods whose hours another one has too: who books one takes the other off the calendar. */
  readonly overlapping = computed(() => {
    // Read only to register the dependency: without it, typing other hours would not compute the
    // list again.
    this.changed();
    // Both comparisons are strict, so 08:00 to 12:00 and 12:00 to 14:00 don't overlap. Excluding
    // by index, not by hours, lets two identical periods count against each other.
    return this.periods().filter(({ weekDay, value: { startHour = '', endHour = '' } }, index, all) =>
      all.some(
        ({ weekDay: day, value }, other) => other !== index && day === weekDay && value.startHour! < endHour && startHour < value.endHour!,
      ),
    );
  });
  readonly checklist: WritableSignal<readonly string[]>;
  /** "DD/MM", in the order in which they were added. */
  readonly blockedDays: WritableSignal<readonly string[]>;
  /** Their time in days. */
  readonly penalties: WritableSignal<readonly ReservationPenalty[]>;
  readonly images: WritableSignal<File[]>;
  readonly rulesAttachments: WritableSignal<File[]>;

  /**
   * Gets a function, since the signals it reads are only set in the constructor. That is why
   * start() comes last there.
   */
  readonly draft = new Draft(() => this.createDataToSave());

  constructor(
    private readonly condo: string,
    private readonly local = new ReservationLocal({}),
  ) {
    const { name, description, rules, value, capacity = null, params } = local;
    const periods = local.periods.map((period) => new PeriodForm(period));
    this.periods = signal(periods);
    this.checklist = signal(local.checklist);
    this.blockedDays = signal(params.blockedDays ?? []);
    // Copies, so that the penalties of the area given keep their milliseconds.
    this.penalties = signal(local.penalties.map((fine) => ({ ...fine, time: daysOf(fine.time) })));
    this.images = signal(local.pictures);
    this.rulesAttachments = signal(local.rulesAttachments);
    // Without an _id the group keeps its initial values, such as 180 days at most. With one, a
    // flag that the area lacks becomes false, although a new form starts with true.
    if (local._id) {
      this.group.setControl('periods', new FormArray(periods));
      this.group.patchValue({
        name,
        description,
        rules,
        value: writeMoney(value),
        capacity,
        minTimeToReserve: daysOf(params.minTimeToReserve),
        maxTimeToReserve: daysOf(params.maxTimeToReserve),
        maxActiveReservations: params.maxActiveReservations ?? null,
        defaulterCannotReserve: !!params.defaulterCannotReserve,
        residentCanReserve: !!params.residentCanReserve,
        needApproval: !!params.needApproval,
        useCondoReservationQuota: !!params.useCondoReservationQuota,
      });
    }
    this.draft.start();
  }

  /** Whether a period was added, removed or moved since the area was read: bookings may stand in it. */
  get hasOtherPeriods(): boolean {
    const { periods } = this.local;
    // Swapping one period for another keeps the count, but the added one has no _id and so matches
    // no saved one. The weekday needs no comparison, as a PeriodForm can't change it.
    const stays = ({ _id, value }: PeriodForm) =>
      periods.some((old) => old._id === _id && old.startHour === value.startHour && old.endHour === value.endHour);
    return periods.length !== this.periods().length || !this.periods().every(stays);
  }

  periodsOf(weekDay: number): readonly PeriodForm[] {
    return this.periods().filter((period) => period.weekDay === weekDay);
  }

  /** Adds a period after the last one of that weekday. Whether there was room for it. */
  addPeriod(weekDay: number): boolean {
    // The last in order of the list, which need not be the latest in the day.
    const last = this.periodsOf(weekDay).at(-1);
    const hours = last ? hoursAfter(last.getRawValue()) : DEFAULT_PERIOD;
    if (hours) {
      this.setPeriods([...this.periods(), new PeriodForm({ weekDay, ...hours })]);
    }
    return !!hours;
  }

  removePeriod(period: PeriodForm): void {
    // Compares the objects, so a twin with the same hours stays.
    this.setPeriods(this.periods().filter((other) => other !== period));
  }

  /** The area as the service takes it. */
  createDataToSave() {
    const form = this.group.getRawValue();
    // Sorts a copy, as sort would reorder the signal's own array. Periods of the same weekday keep
    // their order.
    const byWeekDay = [...this.periods()].sort((one, other) => one.weekDay - other.weekDay);
    // Files go as ids alone, and the price as text with two decimals and no sign. Blocked days
    // lose their duplicates and are put in calendar order: 25/12, 01/01, 25/12 becomes 01/01,
    // 25/12.
    return {
      condo: this.condo,
      status: ReservationLocal.STATUS_AVAILABLE,
      name: form.name,
      rules: form.rules,
      rulesAttachments: this.rulesAttachments().map(({ _id }) => _id),
      description: form.description,
      value: Math.abs(amountIn(formatTypedMoney(form.value))).toFixed(2),
      capacity: form.capacity,
      checklist: this.checklist(),
      periods: byWeekDay.map((period) => ({ _id: period._id, ...period.getRawValue(), weekDay: period.weekDay })),
      pictures: this.images().map(({ _id }) => _id),
      penalties: this.penalties().map(({ time, value }) => ({ value, time: millisecondsOf(time) })),
      params: {
        minTimeToReserve: millisecondsOf(form.minTimeToReserve),
        maxTimeToReserve: millisecondsOf(form.maxTimeToReserve),
        residentCanReserve: form.residentCanReserve,
        defaulterCannotReserve: form.defaulterCannotReserve,
        blockedDays: [...new Set(this.blockedDays())].sort((one, other) => dayOrder(one).localeCompare(dayOrder(other))),
        needApproval: form.needApproval,
        useCondoReservationQuota: form.useCondoReservationQuota,
        maxActiveReservations: form.maxActiveReservations,
      },
    };
  }

  private setPeriods(periods: readonly PeriodForm[]): void {
    // Set before setControl, which emits valueChanges at once: listeners then find the new periods
    // here. The array gets a copy, because FormArray keeps and changes the one it is given.
    this.periods.set(periods);
    this.group.setControl('periods', new FormArray([...periods]));
  }
}
