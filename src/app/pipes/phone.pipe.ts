/*
 * Shows a phone number through formatPhoneToShow, with '' where that gives null or undefined.
 */
import { Pipe, PipeTransform } from '@angular/core';
import { formatPhoneToShow } from '@app/util/formatters';

@Pipe({ name: 'phonePipe' })
export class PhonePipe implements PipeTransform {
  transform(phone: string | number | null | undefined): string {
    return formatPhoneToShow(phone) ?? '';
  }
}
