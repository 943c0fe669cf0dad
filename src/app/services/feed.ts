import { effect, inject, signal } from '@angular/core';
import { FormControl, FormGroup } from '@angular/forms';
import dayjs from '@app/util/dayjs';
import { Occurrence, OccurrenceType } from '@app/models/occurrence';
import { Query, QueryValue } from '@app/util/query';
import { injectCondo } from '@app/core/condo';
import { Dialogs } from '@app/core/dialogs';
import { OccurrenceService } from './occurrence.service';
import { PagedList } from '@app/core/paged-list';

const DAY = 'YYYY-MM-DD';

interface FeedOptions {
  type: OccurrenceType;
  /** The records that come along with each post. */
  populate: QueryValue[];
  /** What a page adds to the filter card, and the conditions that follow from it. */
  filter?: { form: FormGroup; conditions: () => Query[] };
}

/**
 * The default condo's posts of one type, the newest first, with a filter by day and text. To be built where the
 * page's fields are, and framed by `app-feed`.
 */
export class Feed<T extends Occurrence> {
  private readonly dialogs = inject(Dialogs);
  private readonly service = inject(OccurrenceService);

  readonly condo = injectCondo();
  readonly list: PagedList<T>;
  readonly showFilter = signal(false);
  readonly maxDate = dayjs().format(DAY);
  readonly searchText = new FormControl('', { nonNullable: true });
  readonly startDate = new FormControl(dayjs().startOf('year').format(DAY), { nonNullable: true });
  readonly endDate = new FormControl(this.maxDate, { nonNullable: true });
  /** Shown posts are being replaced. */
  readonly isReloading = signal(false);

  /** What "Buscar" has taken from the card: typing on changes nothing. */
  private conditions: Query[] = [];

  constructor(private readonly options: FeedOptions) {
    const { type, populate } = options;
    this.list = new PagedList<T>(
      ({ page, limit }) =>
        this.service.getOccurrences<T>(this.condo._id, {
          $populate: populate,
          $and: this.conditions,
          $limit: limit,
          $sort: '-createdAt',
          $page: page,
          type,
        }),
      { limit: 5 },
    );
    effect(() => this.list.nextFailed() && void this.dialogs.failure('Erro'));
  }

  /** For each time the page is about to be shown. */
  async load(): Promise<void> {
    this.isReloading.set(true);
    await this.list.refresh();
    this.isReloading.set(false);
    if (this.list.status.isError() && this.list.items().length) {
      void this.dialogs.failure('Erro ao sincronizar com o servidor', 4000);
    }
  }

  applyFilter(): Promise<void> {
    const { searchText, startDate, endDate, options } = this;
    const createdAt = { $gte: dayjs(startDate.value).toDate(), $lte: dayjs(endDate.value).endOf('day').toDate() };
    const $regex = searchText.value.trim();
    const text = ['title', 'description'].map((field) => ({ [field]: { $regex, $options: 'i' } }));
    return this.filterBy([{ createdAt }, ...($regex ? [{ $or: text }] : []), ...(options.filter?.conditions() ?? [])]);
  }

  resetFilter(): Promise<void> {
    this.startDate.reset();
    this.endDate.reset();
    this.searchText.reset();
    this.options.filter?.form.reset();
    return this.filterBy([]);
  }

  private filterBy(conditions: Query[]): Promise<void> {
    this.conditions = conditions;
    this.showFilter.set(false);
    return this.load();
  }
}
