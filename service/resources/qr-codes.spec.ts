/*
 * Tries out what residents do by reading a code: taking a parcel from the gate and opening a door.
 * The tests share one server and run in order, since the parcel that bruno takes in the first
 * table is the one that later tests expect to be closed by him. Homes and posts are changed by
 * writing to the records directly, which lets one person pass through several situations.
 */
import { expect, it, vi } from 'vitest';
import { condos } from '../records/condos';
import { hardwareEvents } from '../records/hardware-events';
import { users } from '../records/users';
import { ELSEWHERE, HOME, start } from '../testing';

/**
 * An ordinary delivery for one unit at home; the values are spread last and replace these fields.
 */
const parcel = (_id: string, unit: string, values = {}) => ({
  _id,
  condo: HOME,
  type: 'GATE',
  subType: 'DELIVERY',
  viewers: { users: [], residences: [unit] },
  ...values,
});
const { as } = await start({
  occurrences: [
    parcel('mine', 'u101'),
    parcel('canceled', 'u101', { status: 'CANCELED' }),
    parcel('foreign', 'u202'),
    parcel('noise', 'u101', { subType: 'NOISE' }),
    parcel('far', 'casa1', { condo: ELSEWHERE }),
  ],
});

// The parcel "mine" must come last or at least succeed here, because the next test expects bruno
// to have taken it already. The canceled one shows that a parcel can be closed to everybody
// without having been handed over.
it.each([
  ['foreign', 403, 'The package does not belong to user residence'],
  ['noise', 404, 'RECORD_GONE: Record not found'],
  ['far', 404, 'RECORD_GONE: Record not found'],
  ['canceled', 409, 'The package has already been closed'],
  ['mine', 200, undefined],
])('hands over the parcel "%s": %i %s', async (id, status, error) => {
  const answer = await as('bruno').put(`condos/${HOME}/package/${id}/close/qrcode`);
  expect([answer.status, answer.body.error]).toEqual([status, error]);
});

it('hands over a parcel once, and says so again to who has taken it a moment ago', async () => {
  const take = async (name: string) => (await as(name).put(`condos/${HOME}/package/mine/close/qrcode`)).status;
  // carla now lives in the parcel's unit too, so her 409 comes from the parcel being taken and not
  // from a missing right.
  users.set('carla', { residencesUser: ['u101', 'u202'] });
  expect([await take('bruno'), await take('carla')]).toEqual([200, 409]);
  // An hour is more than the ten minutes in which bruno may send the request again. Only Date is
  // faked, so the timers that the server may need keep running.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 3_600_000 });
  expect(await take('bruno')).toBe(409);
  vi.useRealTimers();
});

it('hands over a parcel of another condo in which the person has a home', async () => {
  const take = () => as('bruno').put(`condos/${HOME}/package/far/close/qrcode`);
  // Belonging to the other condo isn't enough: the parcel is for casa1, and he gets it only once
  // that unit is his.
  users.set('bruno', { condos: [HOME, ELSEWHERE] });
  expect((await take()).status).toBe(403);
  users.set('bruno', { residencesUser: ['u101', 'casa1'] });
  expect((await take()).status).toBe(200);
});

it('tells the gate who took the parcel', async () => {
  const { body } = await as('caio').get(`condos/${HOME}/occurrences/mine`);
  // The record keeps the name of the receiver for people to read, and the id of whoever closed it.
  expect(body).toMatchObject({ status: 'CLOSED', receivedBy: 'Bruno Lima', updatedBy: 'bruno' });
});

it('opens the doors of a condo that prints codes for them', async () => {
  const open = async (serial: string) => {
    const { status, body } = await as('bruno').put('qr-code/resident', { serial });
    return [status, body.error];
  };
  // The route asks for membership in the default condo, so this has to be set before any code is
  // read.
  users.set('bruno', { defaultCondo: HOME });
  expect(await open('P1')).toEqual([403, 'Este(a) condomínio não usa códigos impressos.']);
  condos.set(HOME, {
    linear: { enabled: true, receivers: [{ serial: 'P1', name: 'Portão social' }] },
    hardwareParams: { residentPrintedQrCode: true },
  });
  expect(await open('P2')).toEqual([404, 'Este código não é deste(a) condomínio.']);
  expect(await open('P1')).toEqual([200, undefined]);
  const allow = (residentCanUseQRCode: boolean) => as('ana').put(`condos/${HOME}/residences/u101`, { params: { residentCanUseQRCode } });
  await allow(false);
  // The code is right, but the unit may not use codes, so the door stays shut.
  expect((await open('P1'))[0]).toBe(403);
  await allow(true);
  // Who reads the code off the door stands before it.
  const shown = await as('bruno').get(`condos/${HOME}?$select=linear`);
  expect(shown.body.linear).toMatchObject({ enabled: true, receivers: [{ name: 'Portão social' }] });
  expect(JSON.stringify(shown.body)).not.toContain('P1');
  // Searching by the serial must find nothing either, or the filter would confirm a guess.
  expect((await as('bruno').get('condos?linear.receivers.serial=P1')).count).toBe(0);
  const events = [...hardwareEvents.all()];
  // One entry after five attempts: only the successful one is written down.
  expect(events).toMatchObject([{ user: 'bruno', residence: 'u101', local: 'Portão social' }]);
  // Its household reads the entry: the serial would open the door to them from afar.
  expect(JSON.stringify(events)).not.toContain('P1');
  // The phone may show another condo than the default one.
  users.set('bruno', { condos: [HOME, ELSEWHERE], defaultCondo: ELSEWHERE });
  // The code belongs to a condo that isn't the default one, so it's found among the others of
  // which bruno is a member.
  expect(await open('P1')).toEqual([200, undefined]);
  // Who works there gets in, also after having lived there.
  users.set('caio', { defaultCondo: HOME, condosMovedOut: [HOME] });
  expect((await as('caio').put('qr-code/resident', { serial: 'P1' })).status).toBe(200);
  // A wrong code uses up a part of the day's allowance, while a right one gives its part back.
  // Once it is spent even P1 gets 429, so the answer no longer tells right codes from wrong ones.
  for (let n = 100; n < 150; n++) await open(`P${n}`);
  expect(await open('P1'), 'after so many wrong ones').toEqual([429, 'Muitos códigos errados por hoje. Procure a portaria.']);
});
