import { linkedSignal } from '@angular/core';
import { withRemoved, withReplaced } from '@app/util/lists';
import { latestOf } from './actions';
import { Loaded } from './loaded';

/** A list that comes whole, is searched on the phone, and follows what is added, changed and removed in it. */
export class WholeList<T extends { _id: string }> extends Loaded<readonly T[]> {
  /** What the last search found, and after a load, all entries. */
  readonly shown = linkedSignal(() => this.value() ?? []);
  private asked = 0;

  search(matches: (entry: T) => boolean): void {
    this.shown.set((this.value() ?? []).filter(matches));
  }

  add(entry: T): void {
    this.change((entries) => [...withRemoved(entries, entry), entry]);
  }

  addFirst(entry: T): void {
    this.change((entries) => [entry, ...withRemoved(entries, entry)]);
  }

  /** Takes over in silence what others have changed. The order and the search stay, and new entries come last. */
  async catchUp(): Promise<void> {
    const asked = ++this.asked;
    const before = this.value();
    const latest = await latestOf(this.request());
    if (!latest || asked !== this.asked || !this.status.isSuccess()) {
      return;
    }
    if (this.value() !== before) {
      // What was changed here meanwhile is newer than the answer.
      return this.catchUp();
    }
    const listed = new Set(this.value()?.map(({ _id }) => _id));
    const added = latest.filter(({ _id }) => !listed.has(_id));
    const entryOf = new Map(latest.map((entry) => [entry._id, entry]));
    this.change((entries) => [...entries.flatMap(({ _id }) => entryOf.get(_id) ?? []), ...added]);
  }

  replace(entry: T): void {
    this.change((entries) => withReplaced(entries, entry));
  }

  remove(entry: T): void {
    this.change((entries) => withRemoved(entries, entry));
  }

  /** Changes both lists: a new entry is shown even where the last search wouldn't find it. */
  private change(step: (entries: readonly T[]) => readonly T[]): void {
    const shown = step(this.shown());
    this.value.update((entries = []) => step(entries));
    this.shown.set(shown);
  }
}
