import { FormControl } from '@angular/forms';
import { followToday, injectToday } from '@app/core/clock';
import { DAY } from '@app/util/dates';
import dayjs from '@app/util/dayjs';
import { containing, Query, withinDays } from '@app/util/query';

/** What people look for posts by: the days on which they were written, at first all of this year, and a text. See `app-post-filter`. */
export class PostSearch {
  private readonly today = injectToday();
  readonly text = new FormControl('', { nonNullable: true });
  readonly startDate = new FormControl(dayjs().startOf('year').format(DAY), { nonNullable: true });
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
