/*
 * Checks how a booking prints its hours and what it holds when built from an id or a partial
 * record.
 */
import { Reservation } from './reservation';

describe('Reservation', () => {
  it('shows the hours of the condo on every phone', () => {
    // Crosses midnight and the year: the day comes from the start alone, and 22:00 stays 22:00 in
    // whatever zone the test runs.
    const night = new Reservation({ startDate: '2024-12-31T22:00:00.000Z', endDate: '2025-01-01T01:00:00.000Z' });
    expect(night.reservationDate).toBe('31/12/24 - 22:00 até 01:00');
  });

  // LOST is no known status, so it has no label.
  it.each([
    ['5f1a', { _id: '5f1a', observation: '', createdBy: null }, undefined, false],
    [{ status: 'CANCELED_WITH_PENALTY' }, { _id: '', observation: '', createdBy: null }, 'Cancelada com multa', true],
    [{ status: 'LOST', createdBy: { _id: 'u' } }, { createdBy: { _id: 'u' } }, undefined, false],
  ])('is built from %j', (source, fields, label, isCanceled) => {
    const reservation = new Reservation(source);
    expect(reservation).toMatchObject(fields);
    expect([reservation.statusLabel, reservation.isCanceled(), reservation.isPending()]).toEqual([label, isCanceled, false]);
  });
});
