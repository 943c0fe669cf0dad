import { linkedSignal } from '@angular/core';
import { withRemoved, withReplaced } from '@app/util/lists';
import { Loaded } from './loaded';

/** A list that comes whole, is searched on the phone, and follows what is added, changed and removed in it. */
export class WholeList<T extends { _id: string }> extends Loaded<readonly T[]> {
  /** What the last search found; after a load, all. */
  readonly shown = linkedSignal(() => this.value() ?? []);

  search(matches: (entry: T) => boolean): void {
    this.shown.set((this.value() ?? []).filter(matches));
  }

  add(entry: T): void {
    this.change((entries) => [...entries, entry]);
  }

  addFirst(entry: T): void {
    this.change((entries) => [entry, ...entries]);
  }

  replace(entry: T): void {
    this.change((entries) => withReplaced(entries, entry));
  }

  remove(entry: T): void {
    this.change((entries) => withRemoved(entries, entry));
  }

  /** What is new is shown even where the last search wouldn't find it. */
  private change(step: (entries: readonly T[]) => readonly T[]): void {
    const shown = step(this.shown());
    this.value.update((entries = []) => step(entries));
    this.shown.set(shown);
  }
}
