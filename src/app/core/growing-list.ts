import { computed, linkedSignal, Signal } from '@angular/core';

const ROWS = 20;

/**
 * The rows of a long list that is there already: the first ones at once, more when the reader comes near the end. Those
 * stay while the list is read again; one that was empty meanwhile begins anew.
 *
 *     <app-list more="mais pets" [list]="pets" [rows]="rows">
 *       @for (pet of rows.shown(); track pet._id) { … }
 */
export class GrowingList<T> {
  private readonly count = linkedSignal<{ first: number; isEmpty: boolean }, number>({
    source: () => ({ first: this.first(), isEmpty: !this.all().length }),
    computation: ({ first, isEmpty }, before) =>
      !before || isEmpty || before.source.isEmpty || before.source.first !== first ? first : before.value,
  });
  readonly shown = computed(() => this.all().slice(0, this.count()));
  readonly hasMore = computed(() => this.shown().length < this.all().length);

  /** @param first the number of rows at first. A change of it, as by a search, starts over */
  constructor(
    private readonly all: Signal<readonly T[]>,
    private readonly first: () => number = () => ROWS,
  ) {}

  more(): void {
    this.count.update((count) => count + ROWS);
  }
}
