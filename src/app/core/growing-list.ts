import { computed, linkedSignal, Signal } from '@angular/core';

const ROWS = 20;

interface GrowingListOptions {
  first?: number;
  /** Such as while somebody searches: then all that was found is shown. */
  isWhole?: () => boolean;
}

/**
 * The rows of a long list that is there already: the first ones at once, more when the reader comes near the end. Those
 * stay while the list is read again; one that was empty meanwhile begins anew.
 *
 *     <app-list more="mais pets" [list]="pets" [rows]="rows">
 *       @for (pet of rows.shown(); track pet._id) { … }
 */
export class GrowingList<T> {
  private readonly count = linkedSignal<readonly T[], number>({
    source: () => this.all(),
    computation: (all, before) => (all.length && before?.source.length ? before.value : (this.options.first ?? ROWS)),
  });
  readonly shown = computed(() => (this.options.isWhole?.() ? this.all() : this.all().slice(0, this.count())));
  readonly hasMore = computed(() => this.shown().length < this.all().length);

  constructor(
    private readonly all: Signal<readonly T[]>,
    private readonly options: GrowingListOptions = {},
  ) {}

  more(): void {
    this.count.update((count) => count + ROWS);
  }
}
