/*
 * Runs the calendar as a host page would: inputs go in, buttons are tapped, and the checks read
 * the drawn page and the two outputs. A fresh fixture for each test collects emitted grids and
 * chosen dates in arrays, so a check can also tell how often the month was built. Expected labels
 * are Portuguese, as the component formats them.
 */
import { ComponentRef } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { CalendarComponent, CalendarDay } from './calendar.component';

describe('CalendarComponent', () => {
  let fixture: ComponentFixture<CalendarComponent>;
  let calendar: ComponentRef<CalendarComponent>;
  let grids: CalendarDay[][];
  let chosen: Date[];

  const show = async (inputs: object): Promise<void> => {
    // All inputs are set before the wait, so one `ngOnChanges` sees them together and builds a
    // single grid.
    for (const [name, value] of Object.entries(inputs)) calendar.setInput(name, value);
    await fixture.whenStable();
  };
  const cells = () => [...fixture.nativeElement.querySelectorAll('.days button')] as HTMLButtonElement[];
  const numbers = () => cells().map((cell) => Number(cell.textContent));
  const open = () => cells().flatMap((cell) => (cell.disabled ? [] : [cell.getAttribute('aria-label')]));
  const title = () => fixture.nativeElement.querySelector('strong').textContent;
  const arrows = () => [...fixture.nativeElement.querySelectorAll('ion-button')] as HTMLIonButtonElement[];
  const tap = async (target: string | HTMLElement) => {
    (typeof target === 'string' ? fixture.nativeElement.querySelector(`[aria-label="${target}"]`) : target).click();
    await fixture.whenStable();
  };

  beforeEach(() => {
    fixture = TestBed.createComponent(CalendarComponent);
    calendar = fixture.componentRef;
    grids = [];
    chosen = [];
    // Subscribed before the first change detection, since the first grid is emitted during it.
    calendar.instance.onDaysChanges.subscribe((days) => grids.push(days));
    calendar.instance.onDateSelect.subscribe((date) => chosen.push(date));
  });

  // Weeks run from Sunday to Saturday. June 2024 begins on a Saturday and ends on a Sunday, so it
  // needs six rows: 26 May to 6 July, 42 cells.
  it.each([
    ['2024-06-15', 'Junho 2024', 42, [26, 27, 28, 29, 30, 31, 1], 6],
    ['2026-02-01', 'Fevereiro 2026', 28, [1, 2, 3, 4, 5, 6, 7], 28],
    ['2024-05-31', 'Maio 2024', 35, [28, 29, 30, 1, 2, 3, 4], 1],
    ['2024-12-01', 'Dezembro 2024', 35, [1, 2, 3, 4, 5, 6, 7], 4],
  ])('shows the month of %s in whole weeks', async (date, heading, count, week, last) => {
    // The hour makes the string local time; a bare date is read as UTC and could fall on the day
    // before.
    await show({ viewDate: new Date(`${date}T12:00`) });
    expect([title(), cells().length, numbers().slice(0, 7), numbers().at(-1)]).toEqual([heading, count, week, last]);
    expect(grids.length).toBe(1);
  });

  it('opens the days of the range alone, the first and the last one whole', async () => {
    await show({ minDate: new Date('2024-05-30T15:00'), maxDate: new Date('2024-06-03T01:00'), disabledDays: ['02/06'] });
    expect(open()).toEqual(['30 de maio', '31 de maio', '1 de junho']);
    expect(arrows().map(({ disabled }) => disabled)).toEqual([true, false]);
    // A day of the next month only turns the page: a second grid is built and nothing is chosen.
    await tap('1 de junho');
    expect([title(), arrows()[1].disabled, open()]).toEqual(['Junho 2024', true, ['30 de maio', '31 de maio', '1 de junho', '3 de junho']]);
    expect([grids.length, chosen]).toEqual([2, []]);
  });

  it('hands over the chosen day, and lets the host close days before they are drawn', async () => {
    // The host's change must come before the first grid, hence before `show`.
    calendar.instance.onDaysChanges.subscribe((days) => {
      for (const day of days) if (day.number === 10) Object.assign(day, { cssClass: 'reserved', isFull: true });
    });
    await show({ viewDate: new Date('2024-05-01T00:00') });
    await tap('10 de maio');
    await tap('14 de maio');
    expect(chosen).toEqual([new Date('2024-05-14T00:00')]);
    expect(fixture.nativeElement.querySelector('.selected').textContent.trim()).toBe('14');
    await tap(arrows()[1]);
    await tap(arrows()[0]);
    // The selection is compared by object, and coming back to May builds new days.
    expect(fixture.nativeElement.querySelector('.selected')).toBeNull();
  });
});
