import { Pipe, PipeTransform } from '@angular/core';
import dayjs from '@app/util/dayjs';
import 'dayjs/plugin/relativeTime';

/** A moment with its distance from now: "14:05 03/02/26 - há 2 horas". */
@Pipe({ name: 'timeAgo' })
export class TimeAgoPipe implements PipeTransform {
  /** @param now of `injectNow()`, so that the distance grows; what came since its last minute is new */
  transform(moment: string, now: number, format = 'HH:mm DD/MM/YY'): string {
    const time = dayjs(moment);
    return `${time.format(format)} - ${time.from(Math.max(now, time.valueOf()))}`;
  }
}
