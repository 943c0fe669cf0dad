import { inject, signal } from '@angular/core';
import { Observable } from 'rxjs';
import { injectCondo } from '@app/core/condo';
import { Dialogs } from '@app/core/dialogs';
import { Change, follow } from '@app/core/events';
import { PageAnswer, PagedList } from '@app/core/paged-list';
import { Query } from '@app/util/query';

/** The default condo's records of a kind that answer a query, with a filter card. `app-feed` frames it. */
export abstract class Feed<T extends { _id: string }> {
  private readonly dialogs = inject(Dialogs);

  readonly condo = injectCondo();
  readonly list: PagedList<T>;
  readonly showFilter = signal(false);
  /** Said in passing when the list that is shown can't be read anew. */
  protected readonly refreshError: string = 'Erro ao sincronizar com o servidor';

  private query: Query = {};

  /** @param change what the list follows while it stands open, maybe for days */
  constructor(limit: number, change: Change, request: (condoId: string, query: Query) => Observable<PageAnswer<T>>) {
    this.list = new PagedList<T>(
      ({ page: $page, limit: $limit }) => {
        // What is chosen in the card meanwhile counts from the next load on.
        this.query = this.list.status.isSuccess() ? this.query : this.buildQuery();
        return request(this.condo._id, { ...this.query, $limit, $page });
      },
      { limit },
    );
    follow(this.list, change);
  }

  protected abstract buildQuery(): Query;
  abstract applyFilter(): Promise<void>;
  /** Shows all again, also what has just been made: people who miss it enter it once more. */
  abstract resetFilter(): Promise<void>;
  /** Whether the list may leave out what people look for. */
  readonly isFiltered: () => boolean = () => false;
  /** Takes back those parts of the filter that a pull to refresh lifts. */
  liftFilter?(): void;

  /** Loads the list. For `ionViewWillEnter`. */
  async load(): Promise<void> {
    await this.list.refresh();
    if (this.list.status.isError() && this.list.items().length) {
      void this.dialogs.failure(this.refreshError, 4000);
    }
  }

  protected closeFilter(): Promise<void> {
    this.showFilter.set(false);
    return this.load();
  }
}
