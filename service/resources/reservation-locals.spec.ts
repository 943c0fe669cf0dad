/*
 * Tests how areas are kept, from the ids of their periods to the checks on a form and to closing
 * and removal. The tests share the two areas made at the start and run in order: the first leaves
 * "grill" with a single period, and the last removes it. The two bookings of "grill" matter at the
 * very end, when their household is told of the removal.
 */
import { expect, it } from 'vitest';
import { type Answer, HOME, start } from '../testing';

const PATH = `condos/${HOME}/reservation-locals`;
/**
 * A valid period, Monday from 08:00 to 12:00, which the tests spread and spoil one value at a
 * time.
 */
const monday = { weekDay: 1, startHour: '08:00', endHour: '12:00' };
/**
 * The areas differ in whether residents may book, which the filter test needs. "grill" has one
 * booking long over and one far ahead, both stored as APPROVED, so that the removal has to tell
 * them apart by time.
 */
const { as } = await start({
  'reservation-locals': [
    { _id: 'grill', condo: HOME, name: 'Churrasqueira', periods: [{ _id: 'p1', ...monday }], params: { residentCanReserve: true } },
    { _id: 'office', condo: HOME, name: 'Sala', periods: [{ _id: 'p1', ...monday }], params: { residentCanReserve: false } },
  ],
  reservations: [2020, 2999].map((year) => ({
    condo: HOME,
    reservationLocal: 'grill',
    residence: 'u202',
    status: 'APPROVED',
    startDate: `${year}-05-11T08:00:00.000Z`,
    endDate: `${year}-05-11T12:00:00.000Z`,
  })),
});

it('keeps the ids by which bookings know their periods', async () => {
  const evening = { weekDay: 1, startHour: '18:00', endHour: '22:00' };
  const periodsAfter = async (periods: object[]): Promise<Answer['body']> =>
    (await as('ana').put(`${PATH}/grill`, { periods })).body.periods;

  // A period sent with its id keeps it although its hours have changed, and the one without an id
  // gets a new one.
  const [first, second] = await periodsAfter([{ _id: 'p1', ...monday, startHour: '09:00' }, evening]);
  expect(first).toEqual({ _id: 'p1', ...monday, startHour: '09:00' });
  expect(second).toEqual({ _id: expect.stringMatching(/^[0-9a-f]{24}$/), ...evening });
  // Removed and entered again, in another order; a stranger's id isn't taken over.
  expect(await periodsAfter([evening, { _id: 'p1', ...monday }])).toEqual([second, { _id: 'p1', ...monday }]);
  // "mine" is not an id of this area, so it is dropped. The hours equal those of the stored "p1",
  // and the period gets that id back.
  expect((await periodsAfter([{ _id: 'mine', ...monday }]))[0]._id).toBe('p1');
});

it('reads money that was typed, and refuses what makes no sense', async () => {
  // The form is valid as it stands, so a refusal below comes from the one value that a case
  // replaces.
  const post = (values: object): Promise<Answer> => as('gil').post(PATH, { name: 'Salão', periods: [monday], ...values });
  // The money, the capacity and the penalty arrive as text and have to come back as numbers.
  const saved = await post({ value: '1234.56', capacity: '50', penalties: [{ time: 86_400_000, value: '50' }] });
  expect(saved.body).toMatchObject({ value: 1234.56, capacity: 50, status: 'AVAILABLE', penalties: [{ value: 50 }] });

  // Some cases sit right on an edge: a period that ends at the minute it starts, a penalty with a
  // time of 0, and 31 April, which has the right form but is no day.
  for (const wrong of [
    { name: ' ' },
    { value: 'R$ 10' },
    { value: -1 },
    { capacity: -5 },
    { params: { minTimeToReserve: -1 } },
    { params: { minTimeToReserve: 2, maxTimeToReserve: 1 } },
    { periods: [] },
    { periods: [{ ...monday, endHour: '08:00' }] },
    { periods: [{ ...monday, startHour: '8h' }] },
    { periods: [{ ...monday, weekDay: 7 }] },
    { periods: [{ ...monday, weekDay: 1.5 }] },
    { penalties: [{ time: 0, value: 50 }] },
    { penalties: [{ time: 1 }] },
    { params: { blockedDays: ['31/04'] } },
    { params: { blockedDays: ['2512'] } },
  ]) {
    expect((await post(wrong)).status, JSON.stringify(wrong)).toBe(400);
  }
  // A blocked day has no year, so 29 February is valid in every year.
  expect((await post({ params: { blockedDays: ['29/02'] } })).status).toBe(200);
});

it('closes, opens and removes an area, and still shows it to those who ask for removed ones', async () => {
  const names = async (query: string): Promise<string[]> =>
    (await as('bruno').get(`${PATH}?${query}`)).body.map((one: { _id: string }) => one._id);
  // The ids ask for both areas, and the filter on a nested field leaves out "office". "true"
  // arrives as text and must still match a boolean.
  expect(await names('deleted=false&params.residentCanReserve=true&_id[$in][0]=grill&_id[$in][1]=office')).toEqual(['grill']);

  await as('ana').put(`${PATH}/grill/disable`);
  expect((await as('bruno').get(`${PATH}/grill`)).body.status).toBe('DISABLED');
  await as('ana').put(`${PATH}/grill/enable`);
  expect((await as('bruno').get(`${PATH}/grill`)).body.status).toBe('AVAILABLE');

  expect((await as('ana').delete(`${PATH}/grill`)).status).toBe(200);
  // Removal hides the area from those who ask for "deleted=false", while its own path still
  // answers and names who removed it.
  expect(await names('deleted=false')).not.toContain('grill');
  expect((await as('bruno').get(`${PATH}/grill`)).body).toMatchObject({ deleted: true, deletedBy: 'ana' });
  // A removed area still has its row, but cannot be opened again.
  expect((await as('ana').put(`${PATH}/grill/enable`)).status).toBe(404);
  // There is one notice, not two: the booking of 2020 is over, so just the one of 2999 is worth
  // telling. The hour is shown as stored, without a shift to another time zone.
  expect((await as('carla').get('users/me/notifications')).body, 'for who had booked it').toMatchObject([
    { heading: 'Local de reserva removido', message: 'Churrasqueira, 11/05 às 08:00 (202)' },
  ]);
});
