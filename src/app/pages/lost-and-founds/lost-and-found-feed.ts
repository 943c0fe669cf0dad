/*
 * Turns the filter form for found objects into the query by which their list is loaded, five at a
 * time. The base class receives the service call, and buildQuery supplies the conditions from the
 * current form values. A signal copy of the form drives isFiltered, while applyFilter closes the
 * filter panel and loads the list anew.
 */
import { computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormBuilder } from '@angular/forms';
import { SessionService } from '@app/core/session.service';
import { LostAndFound } from '@app/models/lost-and-found';
import { isManager, isWorker } from '@app/models/user';
import { Feed } from '@app/services/feed';
import { LostAndFoundService } from '@app/services/lost-and-found.service';
import dayjs from '@app/util/dayjs';
import { containing, Query } from '@app/util/query';

export const STATUSES = [
  { value: '', label: 'Todos' },
  { value: 'PENDING', label: 'Pendentes' },
  { value: 'CLOSED', label: 'Encerrados' },
];
export const PERIODS = [
  { value: '', label: 'Todo o período' },
  { value: 'LAST_WEEK', label: 'Última semana' },
  { value: 'LAST_15DAYS', label: 'Últimos 15 dias' },
  { value: 'LAST_MONTH', label: 'Último mês' },
  { value: 'LAST_YEAR', label: 'Último ano' },
];
/**
 * Keyed by the values of PERIODS, the empty one excepted. A period added there needs a length
 * here, or spreading the missing entry in buildQuery throws.
 */
const LENGTHS: Record<string, [number, 'day' | 'month' | 'year']> = {
  LAST_WEEK: [7, 'day'],
  LAST_15DAYS: [15, 'day'],
  LAST_MONTH: [1, 'month'],
  LAST_YEAR: [1, 'year'],
};

/** What was found in the condo and passes the filter: what waits at the gate comes first. */
export class LostAndFoundFeed extends Feed<LostAndFound> {
  /**
   * Read once when the feed is created, so a user has to be signed in by then.
   */
  private readonly user = inject(SessionService).user!;
  readonly isAdmin = isManager(this.user);
  /** Whether the person keeps the register. To everybody else it shows what waits at the gate. */
  readonly isWorker = isWorker(this.user);

  readonly filter = new FormBuilder().nonNullable.group({ searchText: '', searchStatus: 'PENDING', searchDate: '' });
  /**
   * A computed doesn't track form controls, hence this signal. It needs the initial value because
   * valueChanges emits nothing before the first change.
   */
  private readonly chosen = toSignal(this.filter.valueChanges, { initialValue: this.filter.value });
  override readonly isFiltered = computed(() => {
    const { searchText, searchStatus, searchDate } = this.chosen();
    // Of the statuses only CLOSED counts, since both PENDING and the empty one let newly found
    // objects through.
    return !!searchText || !!searchDate || searchStatus === 'CLOSED';
  });

  constructor() {
    super(5, 'LOST-AND-FOUNDS-CHANGED', inject(LostAndFoundService).getLostAndFound);
  }

  protected buildQuery(): Query {
    const { searchText, searchStatus, searchDate } = this.filter.getRawValue();
    // An empty field spreads to nothing and leaves no key in the query. With LAST_15DAYS on 20
    // March, foundAt has to be at or after midnight on 5 March, local time.
    return {
      ...(searchText && { title: containing(searchText) }),
      ...(searchStatus && { status: searchStatus }),
      ...(searchDate && {
        foundAt: {
          $gte: dayjs()
            .subtract(...LENGTHS[searchDate])
            .startOf('day')
            .toDate(),
        },
      }),
      $populate: 'picture',
      $sort: '-status -createdAt',
    };
  }

  override liftFilter(): void {
    // Clears the text alone; status and period keep their values.
    this.filter.controls.searchText.reset();
  }

  applyFilter(): Promise<void> {
    this.showFilter.set(false);
    return this.list.load();
  }

  resetFilter(): Promise<void> {
    // The controls are non-nullable, so they return to their initial values: the status becomes
    // PENDING again, not null.
    this.filter.reset();
    return this.closeFilter();
  }
}
