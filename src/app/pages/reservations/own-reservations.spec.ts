/*
 * Checks which query OwnReservations sends for a given filter, and that it sends none when there
 * is no residence or no status to ask for. The service is a mock, so the tests read the recorded
 * calls.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';
import { SessionService } from '@app/core/session.service';
import { Json } from '@app/models/entity';
import { User } from '@app/models/user';
import { ReservationService } from '@app/services/reservation.service';
import { OwnReservations } from './own-reservations';

describe('OwnReservations', () => {
  // Answers with one booking whatever is asked, so an empty list in a test proves that no request
  // was made.
  const getReservations = vi.fn((_condo: string, _query: Json) => of({ count: 1, items: [{ _id: 'b1' }] }));

  const feedOf = (residencesUser: Json[]): OwnReservations => {
    // The mock is shared by the tests, and both count its calls.
    getReservations.mockClear();
    const condo = { _id: 'c1' };
    const user = new User({ _id: 'u1', condos: [condo], defaultCondo: condo, residencesUser });
    TestBed.configureTestingModule({
      providers: [
        { provide: SessionService, useValue: { user } },
        { provide: ReservationService, useValue: { getReservations } },
      ],
    });
    // The class calls inject() in its fields, which fails outside an injection context.
    return TestBed.runInInjectionContext(() => new OwnReservations());
  };

  it('asks for the bookings of the own residences alone', async () => {
    const feed = feedOf([{ _id: 'r1', condo: 'c1' }]);
    feed.filter.patchValue({ status: ['PENDING', 'DONE'], local: 'l1' });
    await feed.applyFilter();
    expect(getReservations.mock.lastCall![1]).toMatchObject({
      $or: [{ residence: 'r1' }],
      $and: [{ $or: [{ status: 'PENDING' }, { status: 'DONE' }] }],
      reservationLocal: 'l1',
      $sort: '-startDate -endDate',
      $page: 0,
      $limit: 5,
    });
    await feed.resetFilter();
    expect(getReservations.mock.lastCall![1]['reservationLocal']).toBeUndefined();
    feed.filter.patchValue({ status: [] });
    await feed.applyFilter();
    // Still two calls, from the first applyFilter and from resetFilter: without a status, the
    // third load is answered locally.
    expect([feed.list.items(), getReservations.mock.calls.length]).toEqual([[], 2]);
  });

  it('asks for nothing without a residence: an empty condition would mean everybody', async () => {
    const feed = feedOf([]);
    await feed.load();
    // The load counts as a success, not as an error.
    expect([feed.list.items(), feed.list.status.isSuccess(), getReservations.mock.calls]).toEqual([[], true, []]);
  });
});
