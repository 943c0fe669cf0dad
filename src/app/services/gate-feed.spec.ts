/*
 * Loads four gate records into a list, moves the clock past midnight and checks that onVisitsOver
 * reports just the open access visit whose end has passed.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { afterEach, expect, it, vi } from 'vitest';
import { PagedList } from '@app/core/paged-list';
import { GateOccurrence } from '@app/models/occurrence';
import { onVisitsOver } from './gate-feed';

afterEach(() => void vi.useRealTimers());

it('tells of a visit that ends while its list stands open, and of no other', async () => {
  // Date alone is faked, timers stay real. The clock starts nine minutes before the end of
  // tonight's visits.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-01-31T23:50') });
  const visit = (_id: string, values: object) => new GateOccurrence({ _id, subType: 'ACCESS', status: 'OPENED', ...values });
  const tonight = '2027-01-31T23:59';
  const items = [
    visit('over', { endDate: tonight }),
    visit('tomorrow', { endDate: '2027-02-01T23:59' }),
    visit('canceled', { endDate: tonight, status: 'CANCELED' }),
    visit('parcel', { subType: 'DELIVERY' }),
  ];
  const list = new PagedList(() => of({ items, count: items.length }));
  const told = vi.fn();
  TestBed.runInInjectionContext(() => onVisitsOver(list, (over) => told(over.map(({ _id }) => _id))));
  await list.load();
  TestBed.tick();
  expect(told).not.toHaveBeenCalled();
  vi.setSystemTime(new Date('2027-02-01T00:01'));
  document.dispatchEvent(new Event('visibilitychange'));
  TestBed.tick();
  // One call with one argument, the ids: 'tomorrow' ends a day later, 'canceled' isn't open and
  // 'parcel' is no access visit.
  expect(told.mock.calls).toEqual([[['over']]]);
});
