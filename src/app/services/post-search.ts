import { FormControl } from '@angular/forms';
import { followToday, injectToday, newYearsDay } from '@app/core/clock';
import { containing, Query, withinDays } from '@app/util/query';

/** What people look for posts by: the days on which they were written, at first those of this year, and a text. See `app-post-filter`. */
export class PostSearch {
  private readonly today = injectToday();
  readonly text = new FormControl('', { nonNullable: true });
  readonly startDate = new FormControl(newYearsDay(), { nonNullable: true });
  readonly endDate = new FormControl(this.today(), { nonNullable: true });

  constructor() {
    followToday(this.endDate);
  }

  conditions(): Query[] {
    const createdAt = withinDays(this.startDate.value, this.endDate.value);
    const text = this.text.value.trim();
    return [{ createdAt }, ...(text ? [{ $or: [{ title: containing(text) }, { description: containing(text) }] }] : [])];
  }

  reset(): void {
    [this.text, this.startDate].forEach((control) => control.reset());
    this.endDate.setValue(this.today());
  }
}
