import { Pipe, PipeTransform } from '@angular/core';
import dayjs from '@app/util/dayjs';

/** A moment as people read it, or '' without one. */
@Pipe({ name: 'moment' })
export class MomentPipe implements PipeTransform {
  transform(moment: string | Date | null | undefined, format: string): string {
    return moment ? dayjs(moment).format(format) : '';
  }
}
