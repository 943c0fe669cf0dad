import { Pipe, PipeTransform } from '@angular/core';
import { injectCondo } from '@app/core/condo';
import { dayIn } from '@app/util/dates';
import dayjs from '@app/util/dayjs';

/** The day of a moment on the condo's own clock, whatever that of the phone says; '' without a moment. */
@Pipe({ name: 'condoDay' })
export class CondoDayPipe implements PipeTransform {
  private readonly condo = injectCondo();

  transform(moment: Date | null, format: string): string {
    return moment ? dayjs(dayIn(this.condo.timeZone, moment)).format(format) : '';
  }
}
