/*
 * Tests the whole life of a booking against one area: asking, approval, handover, canceling, and
 * what others get to see or hear of it. The clock is set by hand, because most rules depend on how
 * far away a period is. Two kinds of time meet here: the clock runs in UTC, while the start and
 * end of a booking hold the condo's own hours with a "Z" behind them. In Manaus, four hours behind
 * UTC, a booking that ends at "15:00Z" is over when the clock says 19:00Z. Bookings, notices and
 * the area's rules are reset after each test; units and people are not.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { condos } from '../records/condos';
import { notifications } from '../records/notifications';
import { reservationLocals } from '../records/reservation-locals';
import { reservations } from '../records/reservations';
import { residences } from '../records/residences';
import { users } from '../records/users';
import { HOME, PASSWORD, start } from '../testing';
import { endRequests } from './reservations';

const DAY = 86_400_000;
/**
 * The rules that a test starts from: residents may book, from now until 30 days ahead, without
 * approval or limits.
 */
const RULES = { minTimeToReserve: 0, maxTimeToReserve: 30 * DAY, residentCanReserve: true };
/**
 * The id of a period tells its weekday, with 0 for Sunday: "noon1" is Monday from 10:00 to 15:00.
 * Canceling costs 20 with less than 7 days to go and 40 with less than 2.
 */
const { as } = await start({
  'reservation-locals': [
    {
      _id: 'grill',
      condo: HOME,
      name: 'Churrasqueira',
      value: 80,
      status: 'AVAILABLE',
      periods: [0, 1, 2, 3, 4, 5, 6].flatMap((weekDay) => [
        { _id: `noon${weekDay}`, weekDay, startHour: '10:00', endHour: '15:00' },
        { _id: `night${weekDay}`, weekDay, startHour: '18:00', endHour: '23:00' },
      ]),
      penalties: [
        { time: 7 * DAY, value: 20 },
        { time: 2 * DAY, value: 40 },
      ],
      params: RULES,
    },
  ],
});
const area = `condos/${HOME}/reservation-locals/grill/reservations`;
const list = `condos/${HOME}/reservations`;
/**
 * Starts from RULES each time, so a second call within a test drops what the first one added.
 */
const rules = (params: object) => reservationLocals.set('grill', { params: { ...RULES, ...params } });
/** `midnight`: of the phone that books. */
const book = (name: string, day: string, period: string, values: object = {}, midnight = 'T03:00:00.000Z') =>
  as(name).post(`${area}/`, { date: `2026-05-${day}${midnight}`, period, residence: { bruno: 'u101', carla: 'u202' }[name], ...values });
/**
 * The types alone, in the order in which the service lists the notices.
 */
const news = async (name: string) => (await as(name).get('users/me/notifications')).body.map(({ type }: { type: string }) => type);

// Saturday, 9 May 2026, noon in Manaus: a condo that has a clock of its own.
condos.set(HOME, { timeZone: 'America/Manaus' });
// Replaces just the Date. Timers stay real, so whatever waits for one in the service still goes
// on.
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-05-09T16:00:00Z') }));
// Tests that change a unit, a person or the periods of the area have to put them back themselves.
afterEach(() => {
  vi.useRealTimers();
  reservations.clear();
  notifications.clear();
  reservationLocals.set('grill', { params: RULES, status: 'AVAILABLE' });
});

it('tells whoever gets a post of the requests that still wait, each once', async () => {
  rules({ needApproval: true });
  await book('bruno', '11', 'noon1');
  // Leaves out notices of other kinds and sorts the rest, so that just the kinds and their number
  // count.
  const requests = async () => (await news('carla')).filter((type: string) => /-CREATED$|-REQUESTER$/.test(type)).sort();
  await as('gil').put(`condos/${HOME}/users/carla/gatekeeper`);
  expect(await requests()).toEqual(['RESERVATION-CREATED']);
  // The second post brings the request to join, which the first did not. The booking must not be
  // told again, although it still waits.
  await as('gil').put(`condos/${HOME}/users/carla/owners`);
  expect(await requests(), 'also of Eva, who asks to come in').toEqual(['RESERVATION-CREATED', 'USER-NEW-CONDO-REQUESTER']);
  await as('carla').put(`condos/${HOME}/users/ana/owners`);

  const { _id } = (await as('gil').post(`condos/${HOME}/users`, { email: 'iris@moradix.test', firstName: 'Iris' })).body;
  await as('gil').put(`condos/${HOME}/users/${_id}/admins`);
  // The invitation goes out by mail. The query of its link is what activates the account, and the
  // notices are read after that.
  const [{ link }] = (await as('nobody').get('/outbox.json')).body;
  await as('nobody').put(`users/activate${new URL(link).search}`, { password: PASSWORD });
  expect(await news('iris'), 'invited to the post').toEqual(expect.arrayContaining(['RESERVATION-CREATED', 'USER-NEW-CONDO-REQUESTER']));
  await as('gil').delete(`condos/${HOME}/users/${_id}`);
});

describe('a new booking', () => {
  it.each([
    ['São Paulo', '11T03:00:00.000Z'],
    ['Manaus', '11T04:00:00.000Z'],
    ['Lisbon', '10T23:00:00.000Z'],
  ])("holds the condo's hours, asked for from %s", async (_city, date) => {
    // The three dates are midnight of 11 May on phones in different zones; Lisbon's is still 10
    // May in UTC. All must give Monday from 10:00 to 15:00 by the condo's clock. The value and the
    // status in the body are ignored: the area sets 80 and APPROVED.
    const { body } = await book('bruno', '', 'noon1', { date: `2026-05-${date}`, value: 1, status: 'DONE' });
    expect(body).toMatchObject({
      startDate: '2026-05-11T10:00:00.000Z',
      endDate: '2026-05-11T15:00:00.000Z',
      value: 80,
      status: 'APPROVED',
    });
  });

  it('takes its period from everybody else, also in the same second', async () => {
    // Both requests are under way at once. Either may win, so the answers are sorted before they
    // are compared.
    const answers = await Promise.all([book('bruno', '11', 'noon1'), book('carla', '11', 'noon1')]);
    expect(answers.map(({ status }) => status).sort()).toEqual([200, 409]);
    expect(answers.find(({ status }) => status === 409)!.body.error).toMatch(/^RESERVATION_PERIOD_TAKEN: /);
    expect((await book('carla', '11', 'night1')).status).toBe(200);

    const { periods } = reservationLocals.get('grill')!;
    // The booking keeps 10:00 to 15:00 while its period now starts at 11:00. Comparing start times
    // alone would miss the clash.
    reservationLocals.set('grill', { periods: periods.map((period) => ({ ...period, startHour: '11:00' })) });
    expect((await book('carla', '11', 'noon1')).status, 'after the hours of the period have changed').toBe(409);
    // This period has an id of its own, so it is the hours that clash: 09:00 to 17:00 covers the
    // booked 10:00 to 15:00.
    const wholeDay = { _id: 'day1', weekDay: 1, startHour: '09:00', endHour: '17:00' };
    reservationLocals.set('grill', { periods: [...periods, wholeDay] });
    expect((await book('carla', '11', 'day1')).status, 'for a period that overlaps it').toBe(409);
    // The reset after each test covers the rules and the status, not the periods.
    reservationLocals.set('grill', { periods });
  });

  // Now is Saturday the 9th at noon. "noon1" on the 11th ends in 2 days and 3 hours, less than the
  // 2.5 days asked for. Five days ahead is noon on the 14th, yet "night4" at 18:00 passes: the
  // window closes with the day, not the hour. "noon6" began at 10:00 and can be booked while it
  // lasts.
  it.each([
    ['a day that is over', '08', 'night5', {}, 400],
    ['a period that has begun', '09', 'noon6', {}, 200],
    ['a period that ends too soon', '11', 'noon1', { minTimeToReserve: 2.5 * DAY }, 400],
    ['the last day of the window', '14', 'night4', { maxTimeToReserve: 5 * DAY }, 200],
    ['a day after it', '15', 'noon5', { maxTimeToReserve: 5 * DAY }, 400],
    ['a blocked day', '11', 'noon1', { blockedDays: ['11/05'] }, 400],
    ['the period of another weekday', '12', 'noon1', {}, 400],
    ['no day', '', 'noon1', {}, 400],
    ['an area that is not for residents', '11', 'noon1', { residentCanReserve: false }, 403],
  ])('for %s', async (_case, day, period, params, status) => {
    rules(params);
    const answer = await book('bruno', day, period, day ? {} : { date: undefined });
    expect(answer.status).toBe(status);
    // A missing day is a fault of the form and has no code for the app, so it is left out here.
    if (status === 400 && day) expect(answer.body.error).toMatch(/^RESERVATION_PERIOD_CLOSED: /);
  });

  it('stands in place of the first when only the answer got lost, and its form is sent again for another period', async () => {
    // With room for one active booking, the second request passes only if the one it replaces is
    // not counted.
    rules({ maxActiveReservations: 1 });
    const ask = (period: string, marks: string) =>
      as('bruno').post(`${area}/?once=${marks}`, { date: '2026-05-11T03:00:00.000Z', period, residence: 'u101' });
    // Reads the stored rows, so a booking that was replaced must be gone or no longer APPROVED.
    const held = () => [...reservations.all()].flatMap(({ period, status }) => (status === 'APPROVED' ? [period] : []));
    await ask('noon1', 'a');
    // The 11th is a Monday and "night2" belongs to Tuesday. The refusal must leave the first
    // booking as it was, or the person would end up with none.
    expect((await ask('night2', 'b&instead=a')).status, 'no such period on that day').toBe(400);
    expect(held()).toEqual(['noon1']);
    // Names both earlier tries. "b" was refused and made nothing, so "a" is the one to be
    // replaced.
    expect((await ask('night1', 'c&instead=a,b')).status).toBe(200);
    expect(held()).toEqual(['night1']);
    expect((await as('ana').get('users/me/notifications?read=false')).count, 'of the one that is left').toBe(1);
    // Moves the booking to today from 10:00 to 15:00, so at noon it has begun but is not over. It
    // can no longer be replaced, still counts as active, and the limit of one refuses the new
    // request.
    reservations.set([...reservations.all()][0]!._id, { startDate: '2026-05-09T10:00:00.000Z', endDate: '2026-05-09T15:00:00.000Z' });
    expect((await ask('noon1', 'd&instead=c')).status, 'once it has begun').toBe(403);
    expect(held()).toEqual(['night1']);
  });

  it('needs an open area and a unit of the person', async () => {
    expect((await book('bruno', '11', 'noon1', { residence: undefined })).status).toBe(400);
    residences.set('u202', { defaulter: true });
    rules({ defaulterCannotReserve: true });
    // The unit is both a stranger's and in arrears. The answer must carry no booking code, as the
    // one for arrears would tell Bruno about his neighbour's debts.
    const foreign = await book('bruno', '11', 'noon1', { residence: 'u202' });
    expect([foreign.status, foreign.body.error]).toEqual([403, expect.not.stringContaining('RESERVATION')]);
    // Of two people who ask for Bruno's unit, Davi is refused and Caio is let through: working in
    // the condo is not enough by itself.
    expect((await book('davi', '11', 'noon1', { residence: 'u101' })).status).toBe(403);
    expect((await book('caio', '11', 'noon1', { residence: 'u101' })).status).toBe(200);
    reservationLocals.set('grill', { status: 'DISABLED' });
    expect((await book('bruno', '12', 'noon2')).body.error).toMatch(/^RESERVATION_LOCAL_CLOSED: /);
    // Units are not reset after a test, so the arrears have to be lifted here.
    residences.set('u202', { defaulter: false });
  });

  it('is refused to units in arrears and beyond the limits, with codes that the app knows', async () => {
    residences.set('u101', { defaulter: true });
    rules({ defaulterCannotReserve: true });
    expect((await book('bruno', '11', 'noon1')).body.error).toMatch(/^RESERVATION_DEFAULTER_FORBIDDEN: /);
    residences.set('u101', { defaulter: false });

    rules({ maxActiveReservations: 1 });
    await book('bruno', '09', 'noon6');
    // 18:59Z is 14:59 in Manaus, one minute before "noon6" ends. The booking counts as active up
    // to its end, not just up to its start.
    vi.setSystemTime(new Date('2026-05-09T18:59:00Z'));
    expect((await book('bruno', '11', 'noon1')).status, 'before the other has ended').toBe(403);
    vi.setSystemTime(new Date('2026-05-09T19:00:00Z'));
    const { _id } = (await book('bruno', '11', 'noon1')).body;
    expect((await book('bruno', '12', 'noon2')).body.error).toMatch(/^RESERVATION_EXCEEDS_MAX_ACTIVE: /);
    // A canceled booking makes room at once under the limit.
    await as('bruno').put(`${area}/${_id}/cancel`);
    expect((await book('bruno', '12', 'noon2')).status).toBe(200);
  });

  // The quota is two in 30 days. Not fixed, it looks at the days around the new booking: 8 June is
  // within 30 days of both 25 and 26 May, while 12 June is 33 days after 10 May and has just one
  // near it. Fixed, it goes by the calendar month: June starts afresh on the 8th, but 31 May is
  // the third in May.
  it.each([
    [false, ['25', '26'], '2026-06-08', 403],
    [false, ['10', '26'], '2026-06-12', 200],
    [true, ['25', '26'], '2026-06-08', 200],
    [true, ['25', '26'], '2026-05-31', 403],
  ])('counts for the quota of a month (fixed: %s) with those of %s', async (isFixed, days, day, status) => {
    // 12 June is 34 days away, beyond the usual window of 30, which would refuse it before the
    // quota is looked at.
    rules({ useCondoReservationQuota: true, maxTimeToReserve: 60 * DAY });
    condos.set(HOME, {
      reservationParams: {
        numberOfSimultaneousReservations: 2,
        timeOfSimultaneousReservations: 30 * DAY,
        simultaneousReservationsPeriodIsFixed: isFixed,
      },
    });
    // A date without a time is read as UTC, so getUTCDay gives its weekday wherever the tests run:
    // 25 May is a Monday and takes "noon1".
    for (const one of days) expect((await book('bruno', one, `noon${new Date(`2026-05-${one}`).getUTCDay()}`)).status).toBe(200);
    const last = await book('bruno', '', `noon${new Date(day).getUTCDay()}`, { date: `${day}T03:00:00.000Z` });
    expect(last.status).toBe(status);
    if (status === 403) expect(last.body.error).toMatch(/^RESERVATION_EXCEEDS_MAX_QUOTA: /);
  });

  // The first booking stays within 30 days of the second, yet stops counting as soon as it has
  // ended, at 15:00 in Manaus.
  it('has those behind it that are over, whatever the quota', async () => {
    rules({ useCondoReservationQuota: true });
    condos.set(HOME, { reservationParams: { numberOfSimultaneousReservations: 1, timeOfSimultaneousReservations: 30 * DAY } });
    await book('bruno', '09', 'noon6');
    expect((await book('bruno', '12', 'noon2')).status).toBe(403);
    vi.setSystemTime(new Date('2026-05-09T19:00:00Z'));
    expect((await book('bruno', '12', 'noon2')).status).toBe(200);
  });
});

it('waits for approval where the area wants it, and is done when its time has passed', async () => {
  rules({ needApproval: true });
  const { _id, status } = (await book('bruno', '11', 'noon1')).body;
  expect(status).toBe('PENDING');
  expect(await news('davi')).toContain('RESERVATION-CREATED');
  expect((await as('bruno').put(`${area}/${_id}/approve`)).status).toBe(403);
  expect((await as('gil').put(`${area}/${_id}/approve`)).status).toBe(200);
  // A request is answered once; approving it again is a conflict, not a silent success.
  expect((await as('gil').put(`${area}/${_id}/approve`)).status).toBe(409);
  expect(await news('bruno')).toEqual(['RESERVATION-APPROVED']);
  // Davi was told of the request too. Once Gil has answered it, nothing unread may be left to send
  // Davi after it.
  expect(
    notifications.find(({ user, read }) => user === 'davi' && !read),
    'of what a colleague has answered',
  ).toEqual([]);
  // DONE follows from the clock, as no request sets it. The filter and the selected field must
  // both use the status of the moment.
  const done = async () => (await as('bruno').get(`${list}?status=DONE&$select=status`)).body;
  vi.setSystemTime(new Date('2026-05-11T18:59:00Z'));
  expect(await done()).toEqual([]);
  vi.setSystemTime(new Date('2026-05-11T19:00:00Z'));
  expect(await done()).toEqual([{ _id, status: 'DONE' }]);
  expect((await as('bruno').put(`${area}/${_id}/cancel`)).status).toBe(409);
});

it('ends by itself when nobody has answered the request before its time has passed', async () => {
  rules({ needApproval: true });
  const { _id } = (await book('bruno', '11', 'noon1')).body;
  vi.setSystemTime(new Date('2026-05-11T19:00:00Z'));
  // Nobody has written to the request since it was made, but its time has passed, and that alone
  // closes it.
  expect((await as('gil').put(`${area}/${_id}/approve`)).body.error).toMatch(/^RECORD_CLOSED: /);
  // Already reads as canceled and free of charge before endRequests has run.
  expect((await as('bruno').get(`${list}?status=CANCELED`)).body).toMatchObject([{ _id, value: 0 }]);
  // The second run finds the same request and must not tell Bruno again.
  endRequests();
  endRequests();
  expect(await news('bruno')).toEqual(['RESERVATION-REJECTED']);
});

// Counted from noon on the 9th: 10:00 on the 17th is 7 days and 22 hours away and free, on the
// 16th it is 6 days and 22 hours and costs 20, and on the 10th it is 22 hours and costs 40. A
// request still waiting costs nothing, nor does a booking that somebody other than its household
// calls off.
it.each([
  ['a week ahead', 'bruno', '17', false, 'CANCELED', 0],
  ['in the same week', 'bruno', '16', false, 'CANCELED_WITH_PENALTY', 20],
  ['a day before', 'carla', '10', false, 'CANCELED_WITH_PENALTY', 40],
  ['while it waits for approval', 'bruno', '10', true, 'CANCELED', 0],
  ['by the gate', 'caio', '10', false, 'CANCELED', 0],
  ['by who refuses it', 'gil', '10', true, 'CANCELED', 0],
])('costs what the notice says when it is canceled %s', async (_case, who, day, needApproval, status, value) => {
  rules({ needApproval });
  // Whoever cancels is not always whoever booked: Caio and Gil act on a booking of Bruno's.
  const owner = who === 'carla' ? 'carla' : 'bruno';
  const period = `noon${new Date(`2026-05-${day}`).getUTCDay()}`;
  const { _id } = (await book(owner, day, period)).body;
  expect((await as(who).put(`${area}/${_id}/cancel`)).status).toBe(200);
  expect((await as(who).get(`${area}/${_id}`)).body).toMatchObject({ status, value, canceledBy: who });
  expect((await as(who).put(`${area}/${_id}/cancel`)).status).toBe(409);
  expect((await as('davi').put(`${area}/${_id}/check-in`, { items: [] })).body.error).toMatch(/^RESERVATION_CANCELED: /);
  // The household gets a notice when somebody else has canceled, not for what it did itself.
  expect((await news(owner)).includes('RESERVATION-REJECTED')).toBe(who !== owner);
  // Canceling frees the period, with or without a penalty.
  expect((await book('carla', day, period)).status).toBe(200);
});

it('costs nothing that whoever takes back a request has not read', async () => {
  rules({ needApproval: true });
  const { _id } = (await book('bruno', '10', 'noon0')).body;
  await as('gil').put(`${area}/${_id}/approve`);
  // The query says which status the person saw. Gil has approved in the meantime, so canceling
  // would now cost 40, and the request is refused until it names the new status.
  expect((await as('bruno').put(`${area}/${_id}/cancel?status=PENDING`)).body.error).toMatch(/^RESERVATION_APPROVED: /);
  expect((await as('bruno').put(`${area}/${_id}/cancel?status=APPROVED`)).status).toBe(200);
});

it('is paid once its time has come, and still called off by who works there', async () => {
  const { _id } = (await book('bruno', '09', 'noon6')).body;
  const cancel = async (name: string) => (await as(name).put(`${area}/${_id}/cancel`)).status;
  // "noon6" has been running for two hours. Bruno can't get out of it any more, while Caio still
  // can call it off. The order matters, since Caio's cancel succeeds.
  expect([await cancel('bruno'), await cancel('caio')]).toEqual([409, 200]);
  expect((await as('bruno').get(`${list}?startDate[$in][0][a]=2027`)).status).toBe(400);
});

it('tells the neighbours that its period is taken, and nothing else', async () => {
  const { _id } = (await book('bruno', '11', 'noon1', { observation: 'Aniversário' })).body;
  // Compared with toEqual, so a further field such as the observation or the unit would fail the
  // test, even when the query asks to populate the unit.
  const taken = { _id, createdAt: expect.anything(), condo: HOME, reservationLocal: 'grill', period: 'noon1', status: 'APPROVED' };
  const times = { startDate: '2026-05-11T10:00:00.000Z', endDate: '2026-05-11T15:00:00.000Z' };
  const ask = async (name: string, query: string) => (await as(name).get(`${list}?${query}`)).body;
  expect(await ask('carla', 'reservationLocal=grill&status[$in][0]=APPROVED&$populate=residence')).toEqual([{ ...taken, ...times }]);
  // Filtering by a unit finds nothing instead of the taken period; otherwise a neighbour could
  // learn who booked by trying one unit after another.
  expect(await ask('carla', 'reservationLocal=grill&residence=u101')).toEqual([]);
  // Without naming an area, Carla gets the bookings of her own household, and there are none.
  expect(await ask('carla', '')).toEqual([]);
  expect((await as('carla').get(`${area}/${_id}`)).status).toBe(403);
  expect(await ask('bruno', '')).toMatchObject([{ _id, observation: 'Aniversário' }]);
  expect(await ask('davi', '')).toMatchObject([{ _id, residence: 'u101' }]);
});

it.each([
  ['in the condo', 4],
  ['in Lisbon', -1],
])("stands on its day from the condo's first minute to its last, for a phone %s", async (_where, hoursBehind) => {
  // Inserted directly, as no period of the area starts at these hours. They are the condo's hours,
  // close to both ends of its day.
  for (const hour of ['00:00', '21:30'])
    reservations.insert({ condo: HOME, startDate: `2026-05-11T${hour}:00.000Z`, endDate: '2026-05-11T23:59:00.000Z', status: 'APPROVED' });
  const on = async (day: number) => {
    // Midnight on the phone, in UTC: 04:00 for the condo, and 23:00 of the day before for Lisbon,
    // since Date.UTC carries an hour of -1 back.
    const midnight = Date.UTC(2026, 4, day, hoursBehind);
    const [from, until] = [midnight, midnight + DAY - 1].map((time) => new Date(time).toISOString());
    return (await as('caio').get(`${list}?startDate[$gte]=${from}&startDate[$lte]=${until}`)).count;
  };
  // Both bookings belong to the 11th and to neither day beside it, although the range asked for is
  // shifted against the stored hours.
  expect([await on(10), await on(11), await on(12)]).toEqual([0, 2, 0]);
});

it('is handed over and taken back once, from the day before on', async () => {
  rules({ needApproval: true });
  const { _id } = (await book('bruno', '11', 'noon1')).body;
  const items = [{ item: 'Grelha limpa', status: false, description: 'Falta um pé' }];
  // Midnight in Manaus at the start of the 10th, the first minute in which the area may be handed
  // over. The refusal is therefore about the missing approval, not the day.
  vi.setSystemTime(new Date('2026-05-10T04:00:00Z'));
  expect((await as('davi').put(`${area}/${_id}/check-in`, { items })).status, 'before it is approved').toBe(400);
  await as('gil').put(`${area}/${_id}/approve`);
  // The clock goes back by one minute, to 23:59 on the 9th in Manaus, which is a day too early.
  vi.setSystemTime(new Date('2026-05-10T03:59:00Z'));
  expect((await as('davi').put(`${area}/${_id}/check-in`, { items })).body.error).toMatch(/^WRONG_DAY: /);
  vi.setSystemTime(new Date('2026-05-10T04:00:00Z'));
  expect((await as('bruno').put(`${area}/${_id}/check-in`, { items })).status).toBe(403);
  // The body names Ana, but the handover is recorded under Davi, who sent it, as the last check
  // shows.
  expect((await as('davi').put(`${area}/${_id}/check-in`, { items, checkedBy: 'ana' })).status).toBe(200);
  expect((await as('davi').put(`${area}/${_id}/check-in`, { items: [] })).status).toBe(409);
  // The janitor lives there by now.
  users.set('davi', { residencesUser: ['u101'] });
  // After the handover nobody takes the booking back, neither the resident nor Davi, who at this
  // point both works there and belongs to the unit.
  for (const name of ['bruno', 'davi']) expect((await as(name).put(`${area}/${_id}/cancel`)).status).toBe(409);
  users.set('davi', { residencesUser: [] });
  expect((await as('davi').put(`${area}/${_id}/check-out`, { items: [] })).status).toBe(200);
  // Only the person of the check-in is populated, through a nested path; the check-out still shows
  // the plain id.
  expect((await as('bruno').get(`${area}/${_id}?$populate[0][path]=checkIn.checkedBy&$populate[0][select]=firstName`)).body).toMatchObject({
    checkIn: { items, checkedBy: { firstName: 'Davi' }, checkedAt: '2026-05-10T04:00:00.000Z' },
    checkOut: { checkedBy: 'davi' },
  });
});

it('goes with the household that moves out, and counts for nobody after it', async () => {
  const unit = `condos/${HOME}/residences/u101`;
  rules({ maxActiveReservations: 1 });
  const { _id } = (await book('bruno', '11', 'noon1')).body;
  await as('ana').delete(`${unit}/users/bruno`);
  // One person leaving the unit is not yet the household moving out, so the booking stands until
  // the next request.
  expect(reservations.get(_id)?.status).toBe('APPROVED');
  await as('ana').delete(`${unit}/voter`);
  // With 46 hours to go, canceling would cost 40; moving out costs nothing. Ana sends the request,
  // but Bruno is named as the one who canceled.
  expect(reservations.get(_id)).toMatchObject({ status: 'CANCELED', value: 0, canceledBy: 'bruno' });
  expect(await news('davi')).toEqual(['RESERVATION-CREATED', 'RESERVATION-CANCELED']);
  expect((await book('carla', '11', 'noon1')).status).toBe(200);
  await as('ana').put(`${unit}/users/bruno`);
  // The limit is one active booking, so the canceled one must no longer count for Bruno.
  expect((await book('bruno', '12', 'noon2')).status).toBe(200);
});

// A unit without people has nobody to cancel in whose name, so the booking names Ana, who removed
// the unit.
it('goes with its unit, also where nobody lives there', async () => {
  const unit = residences.insert({ condo: HOME, identification: '303' })._id;
  const { _id } = (await book('ana', '11', 'noon1', { residence: unit })).body;
  await as('ana').delete(`condos/${HOME}/residences/${unit}`);
  expect(reservations.get(_id)).toMatchObject({ status: 'CANCELED', canceledBy: 'ana' });
});

it('is no news any more for who has left the condo', async () => {
  // Davi joins Carla's unit so that somebody is left in it when she goes. Without him her leaving
  // could end the booking, and there would be nothing left to cancel.
  await as('ana').put(`condos/${HOME}/residences/u202/users/davi`);
  const { _id } = (await book('carla', '11', 'noon1')).body;
  await as('ana').delete(`condos/${HOME}/users/carla`);
  const before = await news('carla');
  expect((await as('caio').put(`${area}/${_id}/cancel`)).status).toBe(200);
  // The cancel went through, yet Carla's list is the same as before it, although she made the
  // booking.
  expect(await news('carla')).toEqual(before);
});
