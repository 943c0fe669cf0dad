import { effect, inject, Signal, signal, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { debounceTime, Observable, Subject } from 'rxjs';
import { latestOf } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { Dialogs } from '@app/core/dialogs';
import { Change, onEvent } from '@app/core/events';
import { PageAnswer, PagedList } from '@app/core/paged-list';
import { idOf } from '@app/models/entity';
import { Notification } from '@app/models/notification';
import { Occurrence } from '@app/models/occurrence';
import { withReplaced } from '@app/util/lists';
import { Query } from '@app/util/query';
import { OccurrenceService } from './occurrence.service';
import { PushNotificationService } from './push-notification.service';

/** The default condo's records of a kind that answer a query, with a filter card. `app-feed` frames it. */
export abstract class Feed<T extends { _id: string }> {
  private readonly dialogs = inject(Dialogs);

  readonly condo = injectCondo();
  readonly list: PagedList<T>;
  readonly showFilter = signal(false);
  /** Said in passing when the list that is shown can't be read anew. */
  protected readonly refreshError: string = 'Erro ao sincronizar com o servidor';

  private query: Query = {};

  constructor(
    limit: number,
    private readonly request: (condoId: string, query: Query) => Observable<PageAnswer<T>>,
  ) {
    this.list = new PagedList<T>(
      ({ page }) => {
        // What is chosen in the card meanwhile counts from the next load on.
        this.query = this.list.status.isSuccess() ? this.query : this.buildQuery();
        return request(this.condo._id, { ...this.query, $limit: limit, $page: page });
      },
      { limit },
    );
  }

  protected abstract buildQuery(): Query;
  abstract applyFilter(): Promise<void>;
  abstract resetFilter(): Promise<void>;
  /** Takes back those parts of the filter that a pull to refresh lifts. */
  liftFilter?(): void;

  /** Loads the list. For `ionViewWillEnter`. */
  async load(): Promise<void> {
    await this.list.refresh();
    if (this.list.status.isError() && this.list.items().length) {
      void this.dialogs.failure(this.refreshError, 4000);
    }
  }

  /** Shows listed records as they are now, each in its place; what no longer passes the filter goes. */
  async renew(ids: string[]): Promise<void> {
    if (!ids.length) {
      return;
    }
    const query = { ...this.query, _id: { $in: ids }, $limit: ids.length };
    const answer = await latestOf(this.request(this.condo._id, query));
    for (const id of answer ? ids : []) {
      const record = answer!.items.find(({ _id }) => _id === id);
      if (record) {
        this.list.items.update((items) => withReplaced(items, record));
      } else {
        this.list.remove(id);
      }
    }
  }

  /** Takes in what others make of such records. To be called in a constructor. */
  protected follow(change: Change): void {
    onEvent(change, () => {
      void this.renew(this.list.items().map(idOf));
      void this.list.catchUp();
    });
  }

  protected closeFilter(): Promise<void> {
    this.showFilter.set(false);
    return this.load();
  }
}

/** Counts the comments on listed records as they come. To be called among a page's fields. */
export function countComments(list: PagedList<Occurrence>): void {
  onEvent('COMMENT-NEW', (id) => {
    const one = list.items().find(({ _id }) => _id === id);
    if (one) one.commentsTotal++;
  });
}

/** The newest occurrence first. */
export abstract class OccurrenceFeed<T extends Occurrence> extends Feed<T> {
  /** What the person hasn't read yet about such records, as it comes. */
  abstract readonly unread: Signal<readonly Notification[]>;
  protected readonly push = inject(PushNotificationService);
  /** News about records. A new one may be told of by its notification and as a change: they lead to one look at the list. */
  protected readonly news = new Subject<void>();

  constructor(limit: number) {
    const service = inject(OccurrenceService);
    super(limit, (condoId, query) => service.getOccurrences<T>(condoId, { ...query, $sort: '-createdAt' }));
    this.news.pipe(debounceTime(100), takeUntilDestroyed()).subscribe(() => void this.list.catchUp());
    // The list may stand open for days: what is new belongs on it at once, wherever the reader is in it.
    effect(() => {
      const news = this.unread().filter((notification) => notification.isPush && notification.isNewOccurrenceNotification());
      const listed = new Set(untracked(this.list.items).map(({ _id }) => _id));
      if (this.list.status.isSuccess() && news.some(({ occurrence }) => occurrence && !listed.has(occurrence._id))) {
        this.news.next();
      }
    });
    countComments(this.list);
  }
}
