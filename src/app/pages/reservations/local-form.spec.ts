/*
 * Checks the rules of the area form without rendering a page: the hours proposed for a next
 * period, the texts taken for a day, validity, overlaps and the data to save. One case starts from
 * a stored record to follow values there and back; the others start from an empty form or call the
 * helpers directly.
 */
import { describe, expect, it } from 'vitest';
import { ReservationLocal } from '@app/models/reservation-local';
import { hoursAfter, isDayOfYear, LocalForm } from './local-form';

const DAY = 86_400_000;

describe('the form of a bookable area', () => {
  // After 08:00 to 12:00 the proposal lasts four hours again, until 16:00. After 17:00 to 20:00 it
  // stops at 22:00, though three more hours would reach 23:00. Where the period ends no later than
  // it starts, the rest of the day is proposed, and after 23:59 nothing is left.
  it.each([
    ['08:00', '22:00', '23:59'],
    ['08:00', '12:00', '16:00'],
    ['17:00', '20:00', '22:00'],
    ['22:00', '22:30', '23:59'],
    ['06:00', '06:00', '23:59'],
    ['12:00', '10:00', '23:59'],
    ['22:00', '23:59', undefined],
  ])('proposes after %s to %s the hours until %s', (startHour, endHour, end) => {
    expect(hoursAfter({ startHour, endHour })).toEqual(end && { startHour: endHour, endHour: end });
  });

  // The year is given because 29/02 depends on it: 2028 has that day and 2027 doesn't.
  it.each([
    ['25/12', 2027, true],
    ['29/02', 2027, false],
    ['29/02', 2028, true],
    ['31/04', 2027, false],
    ['10/13', 2027, false],
    ['00/01', 2027, false],
    ['15/00', 2027, false],
    ['2512', 2027, false],
    ['25-12', 2027, false],
  ])('takes %s of %i for a day: %s', (text, year, expected) => expect(isDayOfYear(text, year)).toBe(expected));

  it('sends a stored area back as it came, money and days in the units of the service', () => {
    const monday = { _id: 'p1', weekDay: 1, startHour: '08:00', endHour: '12:00' };
    const sunday = { _id: 'p2', weekDay: 0, startHour: '08:00', endHour: '12:00' };
    const stored = {
      _id: 'grill',
      name: 'Churrasqueira',
      description: 'Com pia',
      rules: 'Limpar',
      value: 1234.5,
      capacity: 20,
      status: 'DISABLED',
      checklist: ['Grelha'],
      penalties: [{ time: 1.5 * DAY, value: 50 }],
      params: {
        minTimeToReserve: 0.5 * DAY,
        maxTimeToReserve: 180 * DAY,
        residentCanReserve: true,
        defaulterCannotReserve: false,
        needApproval: false,
        useCondoReservationQuota: true,
        maxActiveReservations: 2,
        blockedDays: ['25/12', '29/02', '01/01'],
      },
    };
    // Monday is handed over before Sunday, to show below that the form sorts periods by weekday.
    const form = new LocalForm('home', new ReservationLocal({ ...stored, periods: [monday, sunday] }));
    // Formatting the money and sorting the days must not count as changes, or an untouched form
    // would send them.
    expect(form.draft.changes()).toEqual({});
    expect(form.group.value).toMatchObject({ value: 'R$ 1.234,50', minTimeToReserve: 0.5 });
    // Blocked days are ordered by month, then day: as plain text, 25/12 would come before 29/02.
    // The status becomes AVAILABLE whatever was stored, and the amount is sent as text with two
    // decimals.
    expect(form.createDataToSave()).toEqual({
      ...stored,
      _id: undefined,
      condo: 'home',
      status: 'AVAILABLE',
      value: '1234.50',
      params: { ...stored.params, blockedDays: ['01/01', '29/02', '25/12'] },
      periods: [sunday, monday],
      pictures: [],
      rulesAttachments: [],
    });
    expect(form.hasOtherPeriods).toBe(false);
    // An end equal to the start makes the period invalid, and it also counts as a change to the
    // periods.
    form.periodsOf(1)[0].controls.endHour.setValue('08:00');
    expect([form.hasOtherPeriods, form.group.valid]).toEqual([true, false]);
  });

  it('takes no area for fewer than one person, nor days before today', () => {
    const { controls } = new LocalForm('home').group;
    controls.capacity.setValue(-5);
    controls.minTimeToReserve.setValue(-1);
    // Zero is allowed as the latest day, meaning today.
    controls.maxTimeToReserve.setValue(0);
    expect([controls.capacity.valid, controls.minTimeToReserve.valid, controls.maxTimeToReserve.valid]).toEqual([false, false, true]);
  });

  it('leaves a day between the first and the last on which people may book', () => {
    const { group } = new LocalForm('home');
    group.patchValue({ minTimeToReserve: 30, maxTimeToReserve: 5 });
    expect(group.errors).toEqual({ noDays: true });
    // From 30 to 30 leaves exactly one day, which is enough; from 30 to 5 left none.
    group.patchValue({ maxTimeToReserve: 30 });
    expect(group.errors).toBeNull();
  });

  it('points out periods of a day that share hours', () => {
    const form = new LocalForm('home');
    for (const weekDay of [1, 1, 2]) form.addPeriod(weekDay);
    const [morning, night] = form.periodsOf(1);
    expect(form.overlapping()).toEqual([]);
    // The second Monday period now begins before the first one ends, so both are reported.
    // Tuesday's stays out of it.
    night.controls.startHour.setValue('21:45');
    expect(form.overlapping()).toEqual([morning, night]);
  });

  it('reads money that is sent before it was formatted', () => {
    const form = new LocalForm('home');
    // Set directly, the text skips the formatting. Its last two digits are the cents.
    form.group.controls.value.setValue('123456');
    expect(form.createDataToSave().value).toBe('1234.56');
  });
});
