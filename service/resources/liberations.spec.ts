/*
 * Runs one in-memory cast of visits through the service's HTTP routes, first creating and changing
 * liberations, then asking for visitor keys and presenting them on the page or at the gate's
 * reader. One service instance and its records serve every test, so order matters: the visit
 * `running` is called off halfway, and `carla` and `gil` are taken out of the condo near the end.
 * Condo settings are changed partly by requests as a manager and partly by writing straight to the
 * store.
 */
import { describe, expect, it, vi } from 'vitest';
import { localDay, localNow } from '../engine/days';
import { HOME, start } from '../testing';

const day = (offset: number) => localNow().add(offset, 'day').format('YYYY-MM-DD');
/**
 * The same calendar day as a moment, counted from its local midnight. The stored visits need
 * moments, while the request bodies send the bare day.
 */
const isoDay = (offset: number) => localDay(day(offset));
const evening = { day: 'MONDAY', startTime: '18:00', endTime: '23:30' };
/**
 * `values` is spread last so that it can also erase a default: `residence: undefined` makes a
 * visit that belongs to no unit.
 */
const visit = (_id: string, from: number, until: number, values = {}) => ({
  _id,
  condo: HOME,
  type: 'GATE',
  subType: 'ACCESS',
  status: 'OPENED',
  createdBy: 'carla',
  residence: 'u202',
  startDate: isoDay(from).toISOString(),
  endDate: isoDay(until).endOf('day').toISOString(),
  condoContacts: ['rui'],
  daysAllowed: [evening],
  ...values,
});
/**
 * Offsets count from today, so the cast keeps its meaning on whatever day the tests run: `over`
 * ended yesterday, `running` ends tonight, and `week` reaches far enough to contain a Monday.
 */
const service = await start({
  contacts: [
    { _id: 'rui', condo: HOME, firstName: 'Rui', ids: [{ type: 'RG', number: '1' }] },
    { _id: 'lia', condo: HOME, firstName: 'Lia' },
  ],
  occurrences: [
    visit('ahead', 1, 2),
    visit('running', 0, 0),
    visit('week', 0, 7),
    visit('over', -3, -1),
    visit('canceled', 0, 1, { status: 'CANCELED' }),
    visit('office', 0, 9, { createdBy: 'gil', residence: undefined }),
  ],
});
const { as } = service;
const list = `condos/${HOME}/occurrences`;

describe('a liberation', () => {
  const sent = {
    type: 'GATE',
    subType: 'ACCESS',
    status: 'OPENED',
    residence: 'u202',
    startDate: day(1),
    endDate: day(1),
    condoContacts: ['rui'],
    daysAllowed: [evening],
  };
  const settings = (accessLiberation: object) => as('ana').put(`condos/${HOME}`, { generalParams: { accessLiberation } });

  it('lasts for whole days of the condo', async () => {
    const { body } = await as('carla').post(list, sent);
    // The condo's day begins at 03:00 UTC. A visit of one local day therefore ends a millisecond
    // before 03:00 UTC on the next date.
    expect(body).toMatchObject({ startDate: `${day(1)}T03:00:00.000Z`, endDate: `${day(2)}T02:59:59.999Z`, daysAllowed: [evening] });
    expect((await as('caio').get('users/me/notifications')).body).toMatchObject([
      { subType: 'NEW-ACCESS-OCCURRENCE', message: 'Carla Lima, 202: Rui' },
    ]);
    // Only the last day is sent. The first one is taken from the stored visit, so extending a
    // visit must leave `startDate` untouched.
    expect((await as('carla').put(`${list}/${body._id}`, { endDate: day(3) })).body).toMatchObject({
      startDate: `${day(1)}T03:00:00.000Z`,
      endDate: `${day(4)}T02:59:59.999Z`,
    });
  });

  // Each entry breaks one rule: ending before the start, being over, passing the 180 days, no
  // weekday, hours that run backwards (18:00 to 08:00), an hour without its leading zero, and no
  // guest.
  it.each([
    { endDate: day(0) },
    { startDate: day(-1), endDate: day(-1) },
    { endDate: day(181) },
    { daysAllowed: [] },
    { daysAllowed: [{ ...evening, endTime: '08:00' }] },
    { daysAllowed: [{ ...evening, startTime: '7:00' }] },
    { condoContacts: [] },
  ])('is refused with %j', async (wrong) => {
    expect((await as('carla').post(list, { ...sent, ...wrong })).status).toBe(400);
    // The same values must fail as a partial change, where the missing fields come from the stored
    // visit. `endDate: day(0)` is wrong there because `ahead` starts tomorrow.
    expect((await as('carla').put(`${list}/ahead`, wrong)).status).toBe(400);
  });

  it('that begins today gives way to a corrected one whose first answer got lost', async () => {
    const today = { ...sent, description: 'Festa', startDate: day(0) };
    await as('carla').post(`${list}?once=a`, today);
    // The second request names the first one's `once` value in `instead`, so it replaces that
    // visit. Without this, the list would hold two visits, one of them with the wrong guest.
    await as('carla').post(`${list}?once=b&instead=a`, { ...today, condoContacts: ['lia'] });
    const { body } = await as('carla').get(`${list}?description=Festa`);
    expect(body).toMatchObject([{ condoContacts: ['lia'] }]);
  });

  it('tells a phone whose clock is a day behind that the day is wrong', async () => {
    // Both days are yesterday, so the period is in order in itself and gets past the check for an
    // end before the start. Only then does the comparison with the present moment yield the
    // separate error.
    const { body } = await as('carla').post(list, { ...sent, startDate: day(-1), endDate: day(-1) });
    expect(body.error).toMatch(/^WRONG_DAY: /);
  });

  it('stays with its unit, and shows the gate the guests of a manager too', async () => {
    expect((await as('carla').put(`${list}/ahead`, { residence: '' })).status).toBe(403);
    const guest = (await as('ana').post('users/ana/contacts', { firstName: 'Bia' })).body._id;
    // Guests from both lists are added up, so a visit without `condoContacts` is accepted as long
    // as `userContacts` names somebody.
    const { body } = await as('ana').post(list, { ...sent, condoContacts: [], userContacts: [guest] });
    expect((await as('caio').get(`${list}/${body._id}?$populate=userContacts`)).body.userContacts).toMatchObject([{ firstName: 'Bia' }]);
    // A neighbour's contacts are nobody else's guests.
    expect((await as('carla').post(list, { ...sent, userContacts: [guest] })).status).toBe(400);
  });

  it('keeps to the limit and the documents that the condo asks for', async () => {
    const both = { ...sent, condoContacts: ['rui', 'lia'] };
    // `lia` has no document on record. This request passes now and fails after the next setting,
    // which shows that the requirement depends on the condo.
    expect((await as('carla').post(list, both)).status).toBe(200);
    await settings({ residentMustRegisterVisitorDocument: true, maxDays: 10 });
    expect((await as('carla').post(list, both)).status).toBe(400);
    expect((await as('carla').post(list, { ...sent, endDate: day(11) })).status).toBe(400);
    // The limit reaches to the end of the last permitted day. With `maxDays` at 10, a visit ending
    // on day 10 equals the limit and passes, while day 11 exceeds it.
    expect((await as('carla').post(list, { ...sent, endDate: day(10) })).status).toBe(200);
    // A number this large can't be added to a date. Limits of 36,500 days or more are ignored in
    // favour of 180, so the request gets an answer instead of failing on an invalid date.
    await settings({ maxDays: 1e308 });
    expect((await as('carla').post(list, sent)).status).toBe(200);
    await settings({});
  });
});

describe("a visitor's key", () => {
  const call = `condos/${HOME}/accesses/generateVisitorDevice`;
  // `permission` is the id of the visit that the key is for. The guest defaults to `rui`, who is
  // on the list of every visit in the cast.
  const ask = (name: string, permission: string, values = {}) =>
    as(name).post(`${call}/fromUser`, { userContact: null, condoContact: 'rui', permission, type: 'QR', ...values });

  it('goes to the author alone, for a guest of a liberation that is in force', async () => {
    expect((await ask('carla', 'running')).body.error).toBe('Este(a) condomínio não usa chaves de acesso para visitantes.');
    const { condos } = await import('../records/condos');
    // Written straight to the store, so the refusal before and the success after differ in nothing
    // but this switch.
    condos.set(HOME, { hardwareParams: { visitorsQRCodeFromUser: 'ENABLED' } });
    const answers = [
      ask('carla', 'running'),
      ask('carla', 'ahead'),
      ask('carla', 'running', { condoContact: 'lia' }),
      ask('carla', 'running', { condoContact: null }),
      ask('carla', 'over'),
      ask('carla', 'canceled'),
      ask('ana', 'running'),
      ask('caio', 'running'),
      ask('bruno', 'running'),
      ask('olga', 'running'),
    ];
    // `Promise.all` keeps the order of the requests, so each status belongs to the line at the
    // same place above. A visit that is yet to begin already gives a key. A guest who is missing
    // or not on the list is a bad request, and even a manager is refused a key for somebody else's
    // visit.
    expect((await Promise.all(answers)).map(({ status }) => status)).toEqual([200, 200, 400, 400, 403, 403, 403, 403, 400, 403]);
    // An occurrence of another type gives no key, although its author, guest and access subtype
    // fit. Its distant end keeps the period from being the reason.
    const letter = { type: 'PRIVATE', subType: 'ACCESS', residence: 'u202', endDate: '9000-01-01', condoContacts: ['rui'] };
    expect((await ask('carla', (await as('carla').post(list, letter)).body._id)).status).toBe(403);
    // The unit has a say of its own: sharing can be forbidden for one residence while the condo
    // permits it.
    const allow = (residentCanShareVisitorQRCode: boolean) =>
      as('ana').put(`condos/${HOME}/residences/u202`, { params: { residentCanShareVisitorQRCode } });
    await allow(false);
    expect((await ask('carla', 'running')).status).toBe(403);
    await allow(true);
    condos.set(HOME, { params: { accessLiberation: 'DISABLED' } });
    expect((await ask('carla', 'running')).status).toBe(403);
    condos.set(HOME, { params: {} });
  });

  it('is new each time, and its link shows it until the visit is called off', async () => {
    const serials = [await ask('carla', 'running'), await ask('carla', 'running')].map(({ body }) => body.serial);
    expect(new Set(serials).size).toBe(2);
    const show = (serial = serials[0]) => as('nina').get(`/?serial=${serial}`);
    // `[^]*` also matches line breaks, so the expression demands the three pieces in this order
    // anywhere on the page, with the weekday spelled out in Portuguese.
    expect(await show()).toMatchObject({ status: 200, body: expect.stringMatching(/Aurora[^]*Segunda-feira, das 18:00 às 23:30[^]*<svg/) });
    const { body: early } = await ask('carla', 'ahead');
    // The key was made for `rui`. Swapping the guest and back shows that the list is consulted
    // whenever the link is opened: the same serial fails, then works again.
    const invite = (guest: string) => as('carla').put(`${list}/ahead`, { condoContacts: [guest] });
    await invite('lia');
    expect((await show(early.serial)).status, 'for a guest who was taken off the list').toBe(404);
    await invite('rui');
    expect((await show(early.serial)).status).toBe(200);
    const callOff = async (name: string) => (await as(name).put(`${list}/running`, { status: 'CANCELED' })).status;
    // The elements are awaited one after the other. Calling off twice does no harm to the author,
    // whereas the other two are turned away with different answers.
    expect([await callOff('carla'), await callOff('carla'), await callOff('caio'), await callOff('bruno')]).toEqual([200, 200, 409, 404]);
    expect((await show()).status).toBe(404);
    expect((await as('nina').get('/?serial=')).status).toBe(404);
  });

  it('opens the gate in the hours of the liberation, and the entry is written down', async () => {
    const { body } = await ask('carla', 'week');
    const show = async (hour: number) => {
      // Days until the next Monday, today included: Sunday gives 8 % 7 = 1, Monday 0, Tuesday 6.
      // The result never exceeds 6, so it stays within `week`. The second call starts from the
      // faked Monday, adds 0 and keeps the date.
      const monday = localNow().add((8 - localNow().day()) % 7, 'day');
      // Only `Date` is faked. The request below still depends on real timers and would risk
      // hanging if they stood still.
      vi.useFakeTimers({ now: monday.hour(hour).toDate(), toFake: ['Date'] });
      return (await fetch(`${service.url}/reader?code=${body.serial}`, { method: 'POST' })).status;
    };
    expect([await show(17), await show(19)]).toEqual([403, 200]);
    vi.useRealTimers();
    // The array must match in length too, so the refused attempt at 17:00 has left no entry.
    expect((await as('caio').get(`condos/${HOME}/accesses`)).body).toMatchObject([
      { condoContact: 'rui', residence: 'u202', occurrence: 'week', source: 'OCCURRENCE', approvedByName: 'Carla Lima' },
    ]);
  });

  // One visit belongs to a unit and the other to none, so both ways of calling off a leaver's
  // visits are covered.
  it.each([
    ['carla', 'ahead'],
    ['gil', 'office'],
  ])('is worth nothing any more once %s has left the condo', async (sender, id) => {
    const { body } = await ask(sender, id);
    const show = async () => (await as('nina').get(`/?serial=${body.serial}`)).status;
    expect(await show()).toBe(200);
    const pushes = await service.pushesTo('caio');
    await as('ana').delete(`condos/${HOME}/users/${sender}`);
    expect(await show()).toBe(404);
    // The push isn't awaited by the deletion, so the array handed out beforehand is polled until
    // the message arrives.
    await expect.poll(() => pushes).toContainEqual({ additionalData: { type: 'GATE-RECORD-CHANGED', record: id } });
    expect((await as('caio').get(`${list}/${id}`)).body.status).toBe('CANCELED');
    // A visit that had already ended reads as closed, not as canceled.
    expect((await as('caio').get(`${list}/over`)).body.status).toBe('CLOSED');
  });

  it('of the gate is a code, or the plate of a car', async () => {
    const key = { condoContact: 'rui', approvedByName: 'Ana Lima', accessType: 'VISITOR' };
    const make = (values: object) => as('caio').post(`${call}/fromGatekeeper`, { ...key, ...values });
    expect((await make({ type: 'QR' })).body.serial).toMatch(/^\w{32}$/);
    // For a car the plate itself is the key, so it comes back unchanged and has to be sent along.
    expect((await make({ type: 'VEHICLE_PLATE', serial: 'ABC1D23' })).body).toEqual({ serial: 'ABC1D23' });
    expect((await make({ type: 'VEHICLE_PLATE' })).status).toBe(400);
    const show = async (serial: string) => (await fetch(`${service.url}/reader?code=${serial}`, { method: 'POST' })).status;
    const [often, late] = [(await make({ type: 'QR' })).body.serial, (await make({ type: 'QR' })).body.serial];
    // A code from the gate opens twice, and the third attempt is refused. `late` is used just once
    // here, so it has an entry left for the check below.
    expect([await show(often), await show(often), await show(often), await show(late)]).toEqual([200, 200, 403, 200]);
    await as('ana').put(`condos/${HOME}/users/caio`);
    // As `late` wasn't used up, this refusal comes from its maker no longer being a gatekeeper.
    expect(await show(late), 'of somebody who has left the gate').toBe(403);
    await as('ana').put(`condos/${HOME}/users/caio/gatekeeper`);
    await as('ana').put(`condos/${HOME}`, { params: { accessControl: 'DISABLED' } });
    expect((await make({ type: 'QR' })).status).toBe(403);
  });
});
