import { computed, signal } from '@angular/core';
import { Observable, Subject, takeUntil } from 'rxjs';
import { AppError } from '@app/models/app-error';
import { Status } from '@app/models/status';
import { answerOf, upToDate } from './actions';

/**
 * One record, or a list that comes whole, with the state of its loading. `app-list` frames it like a `PagedList`. A
 * newer load ends the one before.
 */
export class Loaded<T> {
  readonly status = new Status();
  readonly value = signal<T | undefined>(undefined);
  /** The entries of a list; of a record, the record itself. */
  readonly items = computed<readonly unknown[]>(() => [this.value() ?? []].flat());

  /** What the last load failed with. */
  readonly error = signal<AppError | undefined>(undefined);

  private run = 0;
  /** Others have changed something while a load was on its way: its answer may be older. */
  private isBehind = false;
  private readonly replaced = new Subject<void>();

  /** @param timeout milliseconds; the usual time-out without it */
  constructor(
    protected readonly request: () => Observable<T>,
    private readonly timeout?: number,
  ) {}

  /** Loads behind a full-page spinner. */
  load(): Promise<void> {
    this.value.set(undefined);
    this.status.setAsDownloading();
    return this.ask();
  }

  /** Loads while what is there stays on screen, also after a failure. */
  refresh(): Promise<void> {
    if (this.value() === undefined) {
      return this.load();
    }
    this.status.setAsRefreshing();
    return this.ask();
  }

  /** Takes over in silence what others have changed. */
  async catchUp(): Promise<void> {
    this.isBehind = !this.status.isSettled();
    if (this.isBehind) {
      return;
    }
    const latest = await upToDate(this.request, this.value, this.timeout);
    if (latest !== undefined && this.status.isSettled()) {
      this.value.set(this.following(latest));
      this.status.setAsSuccess();
    }
  }

  protected following(latest: T): T {
    return latest;
  }

  private async ask(): Promise<void> {
    const run = ++this.run;
    const before = this.value();
    this.replaced.next();
    try {
      const value = await answerOf(this.request().pipe(takeUntil(this.replaced)), this.timeout);
      if (run === this.run) {
        if (before !== this.value()) {
          // The answer is older than a change made here, and would take it back.
          return await this.ask();
        }
        this.value.set(value);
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
}
