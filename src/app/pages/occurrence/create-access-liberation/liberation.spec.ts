/*
 * Checks the rules for the days, hours and validity of an access liberation as plain functions,
 * without rendering a form. Offered days come from getDaysFromPeriod, daysAllowedOf cuts them down
 * to what is sent, and problemOf judges the result. The last group goes through localStorage, so
 * it clears it after each case.
 */
import { afterEach, describe, expect, it } from 'vitest';
import { readDefaultHours, storeDefaultHours } from '../default-hours';
import { daysAllowedOf, getDaysFromPeriod, hoursLeft, problemOf } from './liberation';

const hours = { startTime: '08:00', endTime: '17:00' };

describe('the offered days', () => {
  // 1 January 2027 is a Friday. Up to the 4th the count is 3 + 1 = 4 and the days follow the
  // dates; up to the 7th it reaches 7, and the fixed week from Sunday on comes back instead.
  it.each([
    ['2027-01-01', '2027-01-01', 'Sexta'],
    ['2027-01-01', '2027-01-04', 'Sexta Sábado Domingo Segunda'],
    ['2027-01-01', '2027-01-07', 'Domingo Segunda Terça Quarta Quinta Sexta Sábado'],
  ])('of %s to %s are %s', (start, end, labels) => {
    const days = getDaysFromPeriod(start, end, hours);
    expect(days.map(({ label }) => label).join(' ')).toBe(labels);
    expect(days.every(({ checked, startTime }) => checked && startTime === '08:00')).toBe(true);
  });

  it('are ticked as the liberation has them', () => {
    const monday = { day: 'MONDAY', startTime: '10:00', endTime: '12:00' };
    const days = getDaysFromPeriod('2027-01-01', '2027-01-07', hours, [monday]);
    // In the whole week index 1 is Monday, which takes its hours from the liberation. Tuesday at
    // index 2 isn't allowed there, so it falls back to the usual hours and stays unticked.
    expect(days[1]).toMatchObject({ ...monday, checked: true });
    expect(days[2]).toMatchObject({ ...hours, checked: false });
    expect(daysAllowedOf(days)).toEqual([monday]);
  });
});

it('proposes the rest of today once the usual hours are over', () => {
  expect(hoursLeft(hours, '16:59')).toEqual(hours);
  const wholeDay = { startTime: '00:00', endTime: '00:00' };
  // An end of 00:00 means midnight at the close of the day, so these hours are never over.
  expect(hoursLeft(wholeDay, '20:15')).toEqual(wholeDay);
  expect(hoursLeft(hours, '20:15')).toEqual({ startTime: '20:00', endTime: '23:59' });
});

describe('a liberation', () => {
  const day = (startTime: string, endTime: string) => ({ day: 'MONDAY', label: 'Segunda', checked: true, startTime, endTime });
  const good = {
    startDate: '2027-01-01',
    endDate: '2027-01-31',
    daysAllowed: daysAllowedOf([day('00:00', '00:00')]),
    condoContacts: ['a'],
  };

  // Each case spoils part of a valid liberation. Without days and people the days are reported
  // first. An end on the last day itself passes, one day later fails; the 30 only fills the
  // message.
  it.each([
    [{}, undefined],
    [{ daysAllowed: [], condoContacts: [] }, 'Nenhum dia da semana selecionado'],
    [
      { daysAllowed: daysAllowedOf([day('18:00', '08:00')]) },
      'Verifique os horários selecionados. O horário de ínicio não pode ser maior que o horário final',
    ],
    [{ condoContacts: [] }, 'Adicione pelo menos uma pessoa'],
    [{ endDate: '2027-02-01' }, 'A liberação pode ter no máximo 30 dias de antecedência!'],
  ])('with %j has the problem: %s', (wrong, problem) => expect(problemOf({ ...good, ...wrong }, 30, '2027-01-31')).toBe(problem));
});

describe('the default hours', () => {
  afterEach(() => localStorage.clear());

  it('are those of the phone, and the usual ones for what is missing', () => {
    expect(readDefaultHours()).toEqual(hours);
    // An hour without minutes is padded to 09:00, while the end, which isn't stored, stays at
    // 17:00.
    localStorage.setItem('defaultInitialHour', '9');
    expect(readDefaultHours()).toEqual({ ...hours, startTime: '09:00' });
    storeDefaultHours({ startTime: '18:00', endTime: '07:30' });
    expect(readDefaultHours()).toEqual({ startTime: '18:00', endTime: '07:30' });
  });
});
