/*
 * Runs the formatters over whole, short, masked and absent values, and then phone numbers with the
 * prefixes people copy or type.
 */
import { describe, expect, it } from 'vitest';
import { formatCep, formatCnpj, formatCpf, formatPhone, formatPhoneToShow, formatTypedPhone } from './formatters';

describe('formatters', () => {
  // A star keeps the hyphen out where the pattern needs a digit: "9****4321" has none before its
  // last four.
  it.each([
    [formatPhone, '11', '11'],
    [formatPhone, '119', '(11) 9'],
    [formatPhone, 11987654321, '(11) 98765-4321'],
    [formatPhone, '(11) 9****-4321', '(11) 9****4321'],
    [formatPhone, '08001234567', '(08) 00123-4567'],
    [formatPhone, undefined, undefined],
    [formatPhoneToShow, '08001234567', '0800 123 4567'],
    [formatPhoneToShow, '0800123', '0800123'],
    [formatPhoneToShow, '1132654321', '(11) 3265-4321'],
    [formatCnpj, '12345678000195', '12.345.678/0001-95'],
    [formatCnpj, '1234567800', '1234567800'],
    [formatCep, '0100', '0-100'],
    [formatCep, '01001-000', '01001-000'],
    [formatCpf, '12345678901', '123.456.789-01'],
    [formatCpf, '***.456.789-**', '***456789**'],
  ])('%o of %j', (format, value, formatted) => {
    expect(format(value)).toBe(formatted);
  });

  // In "(04) 19876-5432" a zero was typed before area code 41, and only it goes. "(55)" stays,
  // because the country's code isn't looked for behind a bracket.
  it.each([
    ['+55 (11) 98765-4321', '(11) 98765-4321'],
    ['551132654321', '(11) 3265-4321'],
    ['(041) 98765-4321', '(41) 98765-4321'],
    ['(04) 19876-5432', '(41) 9876-5432'],
    ['08007654321', '0800 765 4321'],
    ['(55) 98765-43210', '(55) 98765-4321'],
  ])('takes a phone number as copied or typed: %s', (text, formatted) => {
    expect(formatTypedPhone(text)).toBe(formatted);
  });
});
