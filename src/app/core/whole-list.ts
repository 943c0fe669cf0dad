import { computed, signal } from '@angular/core';
import { caughtUp, withRemoved, withReplaced } from '@app/util/lists';
import { Loaded } from './loaded';

/** A list that comes whole, is searched on the phone, and follows what is added, changed and removed in it. */
export class WholeList<T extends { _id: string }> extends Loaded<readonly T[]> {
  /** What is looked for, and what was entered here since: that is shown even where the search wouldn't find it. */
  private readonly sought = signal<{ matches: (entry: T) => boolean; entered: readonly string[] }>({ matches: () => true, entered: [] });
  readonly shown = computed(() => {
    const { matches, entered } = this.sought();
    return (this.value() ?? []).filter((entry) => entered.includes(entry._id) || matches(entry));
  });

  search(matches: (entry: T) => boolean): void {
    this.sought.set({ matches, entered: [] });
  }

  add(entry: T): void {
    this.enter(entry, (entries) => [...withRemoved(entries, entry), entry]);
  }

  addFirst(entry: T): void {
    this.enter(entry, (entries) => [entry, ...withRemoved(entries, entry)]);
  }

  /** Shows what a form has closed with. Others may have changed the rest meanwhile. */
  replace(entry: T): void {
    this.enter(entry, (entries) => withReplaced(entries, entry));
    void this.catchUp();
  }

  remove(entry: T): void {
    this.value.update((entries = []) => withRemoved(entries, entry));
  }

  protected override following(latest: readonly T[]): readonly T[] {
    return caughtUp(this.value() ?? [], latest);
  }

  private enter({ _id }: T, step: (entries: readonly T[]) => readonly T[]): void {
    this.sought.update(({ matches, entered }) => ({ matches, entered: [...entered, _id] }));
    this.value.update((entries = []) => step(entries));
  }
}
