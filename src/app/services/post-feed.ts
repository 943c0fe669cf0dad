import { computed, inject, signal } from '@angular/core';
import { FormGroup } from '@angular/forms';
import { Occurrence, OccurrenceType } from '@app/models/occurrence';
import { Query, QueryValue } from '@app/util/query';
import { AUTHOR, FILE_OR_VIDEO } from '@app/util/selections';
import { Feed } from './feed';
import { OccurrenceService } from './occurrence.service';
import { PostSearch } from './post-search';
import { PushNotificationService } from './push-notification.service';

const WITH_POST = [{ path: 'pictures', select: FILE_OR_VIDEO }, '_comments', AUTHOR];

interface PostFeedOptions {
  type: OccurrenceType;
  /** The records that come along with each post, besides its pictures, comments and author. */
  populate?: QueryValue[];
  /** What a page adds to the filter card, and the conditions that follow from it. */
  filter?: { form: FormGroup; conditions: () => Query[] };
}

/** The default condo's posts of one type, with a filter by day and text: `app-post-filter`. To be created among a page's fields. */
export class PostFeed<T extends Occurrence> extends Feed<T> {
  private readonly push = inject(PushNotificationService);
  readonly search = new PostSearch();

  readonly unread = computed(() => this.push.feedNotifications.filter(({ occurrence }) => occurrence?.type === this.options.type));

  /** What "Buscar" has taken from the card: typing on changes nothing. */
  private readonly conditions = signal<Query[]>([]);
  override readonly isFiltered = computed(() => this.conditions().length > 0);

  constructor(private readonly options: PostFeedOptions) {
    const service = inject(OccurrenceService);
    super(5, 'POST-CHANGED', (condoId, query) => service.getOccurrences<T>(condoId, query));
  }

  protected buildQuery(): Query {
    const { type, populate = [] } = this.options;
    return { $populate: [...WITH_POST, ...populate], $and: this.conditions(), type, $sort: '-createdAt' };
  }

  applyFilter(): Promise<void> {
    this.conditions.set([...this.search.conditions(), ...(this.options.filter?.conditions() ?? [])]);
    return this.closeFilter();
  }

  resetFilter(): Promise<void> {
    this.search.reset();
    this.options.filter?.form.reset();
    this.conditions.set([]);
    return this.closeFilter();
  }
}
