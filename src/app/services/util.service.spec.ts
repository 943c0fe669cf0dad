/*
 * Pins down what the text and amount helpers yield when called through UtilService, mostly as
 * tables of input and expected output. Amounts being typed and amounts already stored have
 * separate tables, because the same number reads differently in each.
 */
import { TestBed } from '@angular/core/testing';
import { describe, expect, it } from 'vitest';
import { Dialogs } from '@app/core/dialogs';
import { UtilService } from './util.service';

describe('UtilService', () => {
  // An empty object is enough for Dialogs, since no test here opens one. The service is created
  // once, while the tests are collected, and shared by them.
  TestBed.configureTestingModule({ providers: [{ provide: Dialogs, useValue: {} }] });
  const util = TestBed.inject(UtilService);

  // Typed digits fill up from the cents: '500' gives 5,00 and '50' leaves nothing before the
  // comma. A point in the input doesn't count, so 12.5 is read as the digits 125 and gives 1,25.
  it.each([
    ['', ''],
    ['5', 'R$ 5'],
    ['50', 'R$ ,50'],
    ['500', 'R$ 5,00'],
    ['R$ 1.234,56', 'R$ 1.234,56'],
    ['123456789', 'R$ 1234.567,89'],
    ['-1234', 'R$ -12,34'],
    [0, 'R$ 0'],
    [12.5, 'R$ 1,25'],
  ])('formats the amount %j while it is typed', (value, formatted) => {
    expect(util.formatCurrency(value)).toBe(formatted);
  });

  it.each([
    [undefined, 'R$ 0,00'],
    [1500, 'R$ 1.500,00'],
    [99.99, 'R$ 99,99'],
    [1234567, 'R$ 1234.567,00'],
    [1234.5, 'R$ 1234,5'],
    [-100, 'R$ -100,00'],
  ])('shows the stored amount %j', (value, formatted) => {
    expect(util.formatCurrencyToShow(value)).toBe(formatted);
  });

  // A separator appears only once a character follows it: '123' stays bare, '1234' becomes
  // '123.4'. Digits beyond the mask are dropped, like the last 9 of the final case.
  it.each([
    ['###.###.###-##', '12345678901', '123.456.789-01'],
    ['###.###.###-##', '123', '123'],
    ['###.###.###-##', '1234', '123.4'],
    ['###.###.###-##', '***.456.789-**', '***.456.789-**'],
    ['##.###.###/####-##', '123456780001959', '12.345.678/0001-95'],
  ])('lays into %s the value %s', (mask, value, formatted) => {
    expect(util.formatValue(mask, value)).toBe(formatted);
  });

  it('finds names whatever their accents, and typed signs literally', () => {
    expect(util.removeAccents('São Paulo - Ação Nº 12')).toBe('saopauloacaon12');
    // The pattern holds lower-case letters only, so the "i" flag is what lets it find "Á". The
    // typed point is literal, which rules out "(12a)".
    const pattern = new RegExp(util.getRegexSearchString('conceicao (1.a)'), 'i');
    expect(['Conceição (1.Á)', 'Conceição (12a)'].map((name) => pattern.test(name))).toEqual([true, false]);
  });

  it('capitalizes every word and keeps runs of spaces', () => {
    expect(util.capitalize('mARIA  da silva')).toBe('Maria  Da Silva');
  });
});
