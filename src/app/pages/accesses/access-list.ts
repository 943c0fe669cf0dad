import { computed, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup } from '@angular/forms';
import { debounceTime } from 'rxjs';
import { keepInOrder } from '@app/components/form/day-range';
import { TypedFilter } from '@app/components/search/typed-filter';
import { followToday, injectToday } from '@app/core/clock';
import { injectCondo } from '@app/core/condo';
import { follow } from '@app/core/events';
import { GrowingList } from '@app/core/growing-list';
import { Loaded } from '@app/core/loaded';
import { Access } from '@app/models/access';
import { AccessService } from '@app/services/access.service';
import { DAY } from '@app/util/dates';
import dayjs from '@app/util/dayjs';
import { Query, withinDays } from '@app/util/query';

/** Pause in typing before the filter runs (ms). */
const PAUSE = 700;

const PERSON = 'firstName lastName picture';
const PICTURE = { path: 'picture', select: 'url thumbnail' };

/** A person of an access with the picture, for `$populate`. */
export const person = (path: string): Query => ({ path, select: PERSON, populate: PICTURE });

const textsOf = ({ contact, typeLabel = '', accessTypeLabel }: Access): string[] => [
  contact ? `${contact.firstName} ${contact.lastName}` : '',
  typeLabel,
  accessTypeLabel,
];

interface AccessDays {
  first: dayjs.Dayjs;
  earliest: dayjs.Dayjs;
}

/** The entries and exits in a range of days, which ends today at first. To be created among a page's fields. */
export class AccessList {
  private readonly condo = injectCondo();
  private readonly service = inject(AccessService);

  readonly minDate: string;
  readonly maxDate = injectToday();
  readonly startDate: FormControl<string>;
  readonly endDate = new FormControl(this.maxDate(), { nonNullable: true });
  readonly accesses = new Loaded(() => this.service.getCondoAccesses(this.condo._id, { ...this.query(), ...this.passedInRange() }));

  /** The search among the loaded accesses: by people, their kind, or "entrada" and "saída". */
  readonly filter = new TypedFilter(PAUSE);
  private readonly found = computed(() => (this.accesses.value() ?? []).filter((access) => this.filter.findsAsTyped(...textsOf(access))));
  readonly rows = new GrowingList(this.found, () => (this.filter.text().trim() ? Infinity : 20));

  constructor(
    { first, earliest }: AccessDays,
    private readonly query: () => Query,
  ) {
    this.minDate = earliest.format(DAY);
    this.startDate = new FormControl(first.format(DAY), { nonNullable: true });
    const { startDate, endDate } = this;
    keepInOrder(startDate, endDate);
    // One day may have moved the other: both changes lead to one load.
    new FormGroup({ startDate, endDate }).valueChanges
      .pipe(debounceTime(0), takeUntilDestroyed())
      .subscribe(() => void this.accesses.load());
    follow(this.accesses, 'ACCESSES-CHANGED');
    // The gate leaves the page open overnight.
    followToday(startDate, endDate);
  }

  /** An access counts when its entry or its exit lies in the range. */
  private passedInRange(): Query {
    const { $gte, $lte } = withinDays(this.startDate.value, this.endDate.value);
    return { $or: ['inDate', 'outDate'].map((field) => ({ $and: [{ [field]: { $gte } }, { [field]: { $lte } }] })) };
  }
}
