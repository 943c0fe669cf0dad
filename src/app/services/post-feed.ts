import { computed, signal } from '@angular/core';
import { FormControl, FormGroup } from '@angular/forms';
import dayjs from '@app/util/dayjs';
import { Occurrence, OccurrenceType } from '@app/models/occurrence';
import { escapePattern, Query, QueryValue } from '@app/util/query';
import { AUTHOR, FILE_OR_VIDEO } from '@app/util/selections';
import { OccurrenceFeed } from './feed';

const DAY = 'YYYY-MM-DD';
const WITH_POST = [{ path: 'pictures', select: FILE_OR_VIDEO }, '_comments', AUTHOR];

interface PostFeedOptions {
  type: OccurrenceType;
  /** The records that come along with each post, besides its pictures, comments and author. */
  populate?: QueryValue[];
  /** What a page adds to the filter card, and the conditions that follow from it. */
  filter?: { form: FormGroup; conditions: () => Query[] };
}

/**
 * The default condo's posts of one type, with a filter by day and text: `app-post-filter`. To be built where the page's
 * fields are.
 */
export class PostFeed<T extends Occurrence> extends OccurrenceFeed<T> {
  readonly maxDate = dayjs().format(DAY);
  readonly searchText = new FormControl('', { nonNullable: true });
  readonly startDate = new FormControl(dayjs().startOf('year').format(DAY), { nonNullable: true });
  readonly endDate = new FormControl(this.maxDate, { nonNullable: true });

  /** What "Buscar" has taken from the card: typing on changes nothing. */
  private readonly conditions = signal<Query[]>([]);
  readonly isFiltered = computed(() => this.conditions().length > 0);

  constructor(private readonly options: PostFeedOptions) {
    super(5);
  }

  protected buildQuery(): Query {
    const { type, populate = [] } = this.options;
    return { $populate: [...WITH_POST, ...populate], $and: this.conditions(), type };
  }

  applyFilter(): Promise<void> {
    const { searchText, startDate, endDate, options } = this;
    const createdAt = { $gte: dayjs(startDate.value).toDate(), $lte: dayjs(endDate.value).endOf('day').toDate() };
    const $regex = escapePattern(searchText.value.trim());
    const text = ['title', 'description'].map((field) => ({ [field]: { $regex, $options: 'i' } }));
    this.conditions.set([{ createdAt }, ...($regex ? [{ $or: text }] : []), ...(options.filter?.conditions() ?? [])]);
    return this.closeFilter();
  }

  resetFilter(): Promise<void> {
    this.startDate.reset();
    this.endDate.reset();
    this.searchText.reset();
    this.options.filter?.form.reset();
    this.conditions.set([]);
    return this.closeFilter();
  }
}
