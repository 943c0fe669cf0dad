/*
 * Writes an amount in the Brazilian manner unless told otherwise, and shows zero for what is no
 * number.
 */
import { Pipe, PipeTransform } from '@angular/core';

@Pipe({ name: 'currencyPipe' })
export class CurrencyPipe implements PipeTransform {
  transform(
    value: number | string | null = 0,
    prefix = 'R$ ',
    decimals = 2,
    thousandsSeparator = '.',
    decimalSeparator = ',',
    groupSize = 3,
  ): string {
    try {
      const amount = typeof value === 'string' ? parseFloat(value) : value;
      if (typeof amount !== 'number' || Number.isNaN(amount)) {
        // Caught below, so null and text without a leading number end as zero.
        throw new TypeError('Not an amount');
      }
      const digits = Math.max(0, Math.trunc(decimals));
      const text = amount.toFixed(digits).replace('.', decimalSeparator || '.');
      // Finds digits followed by whole groups up to the decimal separator, or up to the end
      // without decimals: 1 and 4 in 1234567,89 give 1.234.567,89.
      const beforeGroups = new RegExp(`\\d(?=(\\d{${groupSize}})+${digits > 0 ? '\\D' : '$'})`, 'g');
      return prefix + text.replace(beforeGroups, (digit) => digit + thousandsSeparator);
    } catch (error) {
      console.log('Error parsing value = ', value);
      console.log('Error = ', error);
      return `${prefix}0${decimalSeparator}00`;
    }
  }
}
