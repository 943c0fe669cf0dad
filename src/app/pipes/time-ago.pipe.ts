import { Pipe, PipeTransform } from '@angular/core';
import { injectNow } from '@app/core/clock';
import dayjs from '@app/util/dayjs';
import 'dayjs/plugin/relativeTime';

/** A moment with its distance from now, which grows while the page stands open: "14:05 03/02/26 - há 2 horas". */
@Pipe({ name: 'timeAgo', pure: false })
export class TimeAgoPipe implements PipeTransform {
  private readonly now = injectNow();

  transform(moment: string, format = 'HH:mm DD/MM/YY'): string {
    const time = dayjs(moment);
    // What has come since the last minute is new.
    return `${time.format(format)} - ${time.from(Math.max(this.now(), time.valueOf()))}`;
  }
}
