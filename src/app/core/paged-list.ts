import { computed, signal } from '@angular/core';
import { Observable } from 'rxjs';
import { AppError } from '@app/models/app-error';
import { Status } from '@app/models/status';
import { caughtUp, withRemoved, withReplaced } from '@app/util/lists';
import { answerOf, upToDate } from './actions';

export interface PageRequest {
  /** The number of the page, from 0. */
  page: number;
  limit: number;
  search: string;
}

export interface PageAnswer<T> {
  /** The header "count": how many records match in all. Without it, a full page promises another. */
  count?: string | number | null;
  items: T[];
}

interface PagedListOptions {
  limit?: number;
  /** Pause in typing before a search is sent (ms). */
  pause?: number;
}

/** A list that arrives page by page. A newer load replaces the one before, whose answer is ignored. */
export class PagedList<T extends { _id: string }> {
  readonly status = new Status();
  readonly items = signal<readonly T[]>([]);
  readonly total = signal(0);
  readonly search = signal('');
  /** The next page didn't come; `next` tries it again. */
  readonly nextFailed = signal(false);
  /** What the last page that didn't come failed with. */
  readonly error = signal<AppError | undefined>(undefined);
  readonly hasMore = computed(() => this.status.isSuccess() && this.items().length < this.total() && !this.ended());

  private readonly ended = signal(false);
  private readonly limit: number;
  private readonly pause: number;
  private page = 0;
  private run = 0;
  /** The load to which the page on its way belongs. */
  private nextOf = 0;
  private timer?: ReturnType<typeof setTimeout>;
  /** Others have changed something while a load was on its way: its answer may be older. */
  private isBehind = false;
  /** Added here, and never sent by the service, as it goes with what the list's filter leaves out. */
  private own = new Set<string>();

  constructor(
    private readonly request: (page: PageRequest) => Observable<PageAnswer<T>>,
    { limit = 20, pause = 500 }: PagedListOptions = {},
  ) {
    this.limit = limit;
    this.pause = pause;
  }

  /** Loads from the start behind a full-page spinner. */
  load(): Promise<void> {
    this.items.set([]);
    this.status.setAsDownloading();
    return this.first();
  }

  /** Loads from the start while what is listed stays on screen, also after a failure. */
  refresh(): Promise<void> {
    if (!this.items().length) {
      return this.load();
    }
    this.status.setAsRefreshing();
    return this.first();
  }

  /**
   * Takes over in silence what others have added, changed and removed.
   *
   * @param ids the records that have changed: the cards of all others stay as they are. Without it, any may be another
   */
  async catchUp(ids?: ReadonlySet<string>): Promise<void> {
    this.isBehind = !this.status.isSettled();
    if (this.isBehind) {
      return;
    }
    const answer = await upToDate(() => this.pageOf(0, this.items().length + this.limit), this.items);
    if (!answer || !this.status.isSettled()) {
      return;
    }
    const listed = new Map(this.items().map((item) => [item._id, item]));
    const sent = new Set(answer.items.map(({ _id }) => _id));
    const own = this.items().filter(({ _id }) => this.own.has(_id) && !sent.has(_id));
    // Entries after the last one shown come with the next page.
    const end = answer.items.findLastIndex(({ _id }) => listed.has(_id)) + 1 || this.limit;
    const latest = answer.items.slice(0, end).map((item) => (ids?.has(item._id) === false && listed.get(item._id)) || item);
    // A page that is still on its way belongs to the former list.
    this.run++;
    this.page = Math.floor(latest.length / this.limit) - 1;
    this.take({ count: answer.count, items: caughtUp(this.items(), [...own, ...latest]) }, []);
    this.own = new Set(own.map(({ _id }) => _id));
    this.status.setAsSuccess();
  }

  /** To be called after an entry was changed in place: an answer that is on its way would take that back. */
  touched(): void {
    this.items.update((items) => [...items]);
  }

  async next(): Promise<void> {
    const run = this.run;
    if (this.nextOf === run) {
      return;
    }
    this.nextOf = run;
    this.nextFailed.set(false);
    try {
      const answer = await this.ask(this.page + 1);
      if (run === this.run) {
        this.page++;
        this.take(answer, this.items());
      }
    } catch (error) {
      if (run === this.run) {
        this.error.set(AppError.build(error));
        this.nextFailed.set(true);
      }
    } finally {
      if (this.nextOf === run) {
        this.nextOf = 0;
      }
    }
  }

  searchFor(text: string): void {
    if (text === this.search()) {
      return;
    }
    this.search.set(text);
    this.run++;
    clearTimeout(this.timer);
    this.items.set([]);
    this.status.setAsDownloading();
    this.timer = setTimeout(() => void this.first(), this.pause);
  }

  /** Puts on top what was just made here. It may have come by itself already. */
  addFirst(item: T): void {
    this.own.add(item._id);
    const rest = withRemoved(this.items(), item);
    this.total.update((total) => total + 1 - this.items().length + rest.length);
    this.items.set([item, ...rest]);
  }

  /** Shows what a form has closed with. Others may have changed the rest meanwhile. */
  replace(item: T): void {
    this.items.update((items) => withReplaced(items, item));
    void this.catchUp();
  }

  remove(id: string): void {
    const rest = this.items().filter((item) => item._id !== id);
    this.total.update((total) => total - this.items().length + rest.length);
    this.items.set(rest);
    // The entries after it have moved up: the next request begins where the list ends now.
    this.page = Math.min(this.page, Math.floor(rest.length / this.limit) - 1);
  }

  private async first(): Promise<void> {
    clearTimeout(this.timer);
    const run = ++this.run;
    const before = this.items();
    this.nextFailed.set(false);
    try {
      const answer = await this.ask(0);
      if (run === this.run) {
        if (before !== this.items()) {
          // The answer is older than a change made here, and would take it back.
          return await this.first();
        }
        this.page = 0;
        this.own.clear();
        this.take(answer, []);
        this.status.setAsSuccess();
        if (this.isBehind) {
          void this.catchUp();
        }
      }
    } catch (error) {
      if (run === this.run) {
        this.error.set(AppError.build(error));
        this.status.setAsError();
      }
    }
  }

  private ask(page: number): Promise<PageAnswer<T>> {
    return answerOf(this.pageOf(page));
  }

  private pageOf(page: number, limit = this.limit): Observable<PageAnswer<T>> {
    return this.request({ page, limit, search: this.search().trim() });
  }

  /** Adds a page. Records that have moved on to it from the page before are listed already. */
  private take({ count, items }: PageAnswer<T>, shown: readonly T[]): void {
    const ids = new Set(shown.map((item) => item._id));
    this.items.set([...shown, ...items.filter((item) => !ids.has(item._id))]);
    this.total.set(Number(count ?? Infinity));
    this.ended.set(items.length < (count == null ? this.limit : 1));
  }
}
