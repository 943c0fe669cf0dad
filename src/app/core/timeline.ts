import { signal } from '@angular/core';
import { Observable } from 'rxjs';
import { AppError } from '@app/models/app-error';
import { Status } from '@app/models/status';
import { answerOf, latestOf } from './actions';
import type { PageAnswer } from './paged-list';

interface Entry {
  _id: string;
  createdAt: string;
}

const LIMIT = 10;

/** Entries in the order of time, with the newest at the lower end. Older pages come on top. */
export class Timeline<T extends Entry> {
  /** The status of the newest page. Older pages don't change it. */
  readonly status = new Status();
  readonly entries = signal<readonly T[]>([]);
  readonly hasOlder = signal(false);
  /** What the newest page failed with. */
  readonly error = signal<AppError | undefined>(undefined);

  /** Requests for the newest page, counted so that a late answer changes nothing. */
  private asked = 0;
  private taken = 0;
  /** How many there are on the service, and how many of the listed ones somebody has deleted there. */
  private total = 0;
  private gone = 0;
  private readonly added: T[] = [];

  /** @param request asks for a page, from 0, the newest first */
  constructor(private readonly request: (page: number, limit: number) => Observable<PageAnswer<T>>) {}

  /** Entries that were added while it was loading stay. */
  async load(): Promise<boolean> {
    this.status.setAsDownloading();
    const arrived = await this.newest(({ items }) => {
      this.show(items, this.entries());
      this.hasOlder.set(items.length === LIMIT);
    });
    if (!arrived && this.status.isDownloading()) {
      this.status.setAsError();
    }
    return arrived;
  }

  /** Reads the newest page again. Until it has come, and after a failure, everything stays as it is, and so do entries added meanwhile. */
  refresh(): Promise<boolean> {
    const before = this.added.length;
    return this.newest(({ count, items }) => {
      this.show(items, this.added.slice(before));
      this.hasOlder.set(items.length < Number(count));
    });
  }

  /**
   * Takes in what others have written since, and of the newest page what they have corrected or deleted. Only where more is
   * new than a page holds, it begins anew.
   */
  catchUp(): Promise<boolean> {
    const { gone, total } = this;
    const before = this.added.length;
    const take = ({ count, items }: PageAnswer<T>) => {
      const listed = new Set(this.entries().map(({ _id }) => _id));
      const news = items.filter(({ _id }) => !listed.has(_id)).length;
      if (news === LIMIT) {
        this.show(items, []);
        this.hasOlder.set(items.length < Number(count));
      } else {
        const present = new Set(items.map(({ _id }) => _id));
        const own = this.added.slice(before);
        const oldest = items.length === LIMIT ? items[LIMIT - 1].createdAt : '';
        const others = this.entries().filter((entry) => !present.has(entry._id));
        const kept = others.filter((entry) => entry.createdAt <= oldest || own.includes(entry));
        this.gone = Math.max(0, gone + Math.max(0, total + news - this.total) - (others.length - kept.length));
        this.show(items, kept);
      }
    };
    return this.newest(take, latestOf(this.request(0, LIMIT)));
  }

  /** Loads an older page. It fails with the request's own error. */
  async older(): Promise<void> {
    const { taken } = this;
    // The next page follows from what is listed: entries added or removed since have moved the pages.
    const next = () => Math.floor((this.entries().length - this.gone) / LIMIT);
    for (let page = next(); ; page++) {
      const { count, items } = await this.ask(page);
      if (taken !== this.taken) {
        return;
      }
      const deleted = this.total - Number(count ?? this.total);
      this.total -= deleted;
      if (deleted > 0) {
        this.gone += deleted;
        // Entries have moved up out of this page.
        page = next() - 1;
        continue;
      }
      const before = this.entries().length;
      this.show(items, this.entries());
      if (items.length < LIMIT) {
        this.hasOlder.set(false);
        return;
      }
      if (this.entries().length > before) {
        return;
      }
    }
  }

  add(entry: T): void {
    this.added.push(entry);
    // One whose answer got lost may have come with a page since.
    if (this.entries().some(({ _id }) => _id === entry._id)) {
      return;
    }
    this.total++;
    this.entries.update((entries) => [...entries, entry]);
  }

  remove({ _id }: T): void {
    // A late answer may have left it out already.
    const rest = this.entries().filter((entry) => entry._id !== _id);
    this.total -= this.entries().length - rest.length;
    this.entries.set(rest);
  }

  private async newest(take: (page: PageAnswer<T>) => void, answer: Promise<PageAnswer<T> | undefined> = this.ask(0)): Promise<boolean> {
    const asked = ++this.asked;
    try {
      const page = await answer;
      if (page && asked > this.taken) {
        this.taken = asked;
        this.total = Number(page.count ?? 0);
        this.gone = 0;
        take(page);
        this.status.setAsSuccess();
      }
      return !!page;
    } catch (error) {
      this.error.set(AppError.build(error));
      return false;
    }
  }

  private ask(page: number): Promise<PageAnswer<T>> {
    return answerOf(this.request(page, LIMIT));
  }

  private show(found: readonly T[], listed: readonly T[]): void {
    const known = new Set(listed.map(({ _id }) => _id));
    const all = [...found.filter(({ _id }) => !known.has(_id)).reverse(), ...listed];
    this.entries.set(all.sort((a, b) => (a.createdAt < b.createdAt ? -1 : a.createdAt > b.createdAt ? 1 : 0)));
  }
}
