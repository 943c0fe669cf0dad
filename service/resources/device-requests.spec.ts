/*
 * Follows requests for devices from a resident's order to the managers' decision, through the
 * notifications that both sides receive. Residents work on the path of their unit, managers on
 * that of the whole condo, and both reach the same requests. The tests then try the limits:
 * repeated sending, late changes, wrong values, moving to another unit, strangers, and people who
 * leave.
 */
import { expect, it } from 'vitest';
import { residences } from '../records/residences';
import { ELSEWHERE, HOME, start } from '../testing';

/**
 * Bruno gets a second unit so that he can move a request, and each of two units gets a vehicle so
 * that one can be the wrong one.
 */
const { as } = await start({
  residences: [{ _id: 'u303', condo: HOME, identification: '303', type: 'APARTMENT', users: ['bruno'] }],
  vehicles: [
    { _id: 'car', condo: HOME, residence: 'u101', plate: 'ABC1D23' },
    { _id: 'other', condo: HOME, residence: 'u202', plate: 'XYZ9K87' },
  ],
  files: [{ _id: 'face', createdBy: 'bruno', type: 'image/jpeg' }],
});
const own = `condos/${HOME}/residences/u101/device-requests/`;
const all = `condos/${HOME}/device-requests/`;
/**
 * A request that is valid as it stands; the tests change single values of it, so a refusal comes
 * from the changed one.
 */
const TAGS = { type: 'TP', user: 'bruno', residence: 'u101', quantity: 2, condoVehicle: 'car', requestDescription: '' };
const ask = async (values = {}) => (await as('bruno').post(own, { ...TAGS, ...values })).body._id as string;
/**
 * Newest first, so the request or decision made last heads the list.
 */
const newsOf = async (name: string) =>
  (await as(name).get('users/me/notifications?$sort=-createdAt')).body.map(({ heading, message }: Record<string, string>) => [
    heading,
    message,
  ]);

it('tells the managers of a request, and its resident how it was decided', async () => {
  const tags = await ask();
  // The picture is sent as an object, but comes back below as the plain id "face".
  const face = await ask({ type: 'FACIAL', quantity: 1, picture: { _id: 'face', url: 'x' } });
  expect(await newsOf('gil')).toEqual([
    ['Nova solicitação de dispositivo', 'Bruno Lima: 1 × Reconhecimento facial (101)'],
    ['Nova solicitação de dispositivo', 'Bruno Lima: 2 × Tag passivo (veícular) (101)'],
  ]);
  await as('caio').put(`${all}${tags}/approve`, { requestStatusDescription: '' });
  await as('ana').put(`${all}${face}/reject`, { requestStatusDescription: 'Foto escura' });
  // A reason is appended after a colon; the empty one of the approval leaves no trace in the
  // message.
  expect(await newsOf('bruno')).toEqual([
    ['Solicitação recusada', '1 × Reconhecimento facial (101): Foto escura'],
    ['Solicitação aprovada', '2 × Tag passivo (veícular) (101)'],
  ]);
  expect((await as('bruno').get(`${own}?$sort=createdAt`)).body).toMatchObject([
    { requestStatus: 'APPROVED', condoVehicle: 'car' },
    { requestStatus: 'REJECTED', picture: 'face', requestStatusDescription: 'Foto escura' },
  ]);
});

it('stands in place of the first when it was corrected after its answer got lost, unless that has been decided', async () => {
  const send = async (quantity: number, marks: string) =>
    (await as('bruno').post(`${own}?once=${marks}`, { ...TAGS, quantity, requestDescription: 'Novo' })).body._id as string;
  const asked = async () =>
    (await as('bruno').get(`${own}?requestDescription=Novo&$sort=createdAt`)).body.map(({ quantity }: { quantity: number }) => quantity);
  await send(20, 'a');
  // The text goes into the query as it is, so this sends once=b and instead=a. The request for 2
  // takes the place of the one for 20.
  const corrected = await send(2, 'b&instead=a');
  expect(await asked()).toEqual([2]);
  await as('ana').put(`${all}${corrected}/approve`);
  // Request b has been approved by now, so it can't be replaced: the new one stands beside it, and
  // both are listed.
  await send(3, 'c&instead=b');
  expect(await asked()).toEqual([2, 3]);
});

it('is decided once', async () => {
  const id = await ask();
  await as('ana').put(`${all}${id}/approve`);
  const late = [
    as('gil').put(`${all}${id}/reject`, { requestStatusDescription: 'x' }),
    as('gil').put(`${all}${id}`, { quantity: 3 }),
    as('bruno').put(`${own}${id}/cancel`, { requestStatusDescription: 'x' }),
    as('bruno').put(`${own}${id}`, TAGS),
  ];
  // After the approval nothing moves any more, neither for managers nor for the author, whether
  // they decide, edit or cancel.
  expect((await Promise.all(late)).map(({ status }) => status)).toEqual([409, 409, 409, 409]);
});

it.each([
  ['no device at all', { quantity: 0 }],
  ['a thousand devices', { quantity: 1000 }],
  ['half a device', { quantity: 1.5 }],
  ['an unknown kind', { type: 'KEY' }],
  ['a vehicle of another unit', { condoVehicle: 'other' }],
  ['somebody of another unit', { user: 'carla' }],
])('refuses %s', async (_what, values) => {
  expect((await as('bruno').post(own, { ...TAGS, ...values })).status).toBe(400);
});

it('moves between the units of its author, without the vehicle of the former one', async () => {
  const id = await ask();
  const move = (unit: string) =>
    as('bruno').put(`condos/${HOME}/residences/${unit}/device-requests/${id}`, { ...TAGS, condoVehicle: undefined, residence: unit });
  // Without a vehicle in the request, the stored one stays as long as the unit does. In u303 it
  // has to go, because the car belongs to u101.
  expect([(await move('u101')).body.condoVehicle, (await move('u303')).body.condoVehicle]).toEqual(['car', undefined]);
  residences.set('u202', { users: ['carla', 'bruno'] });
  expect((await move('u202')).status).toBe(403);
  expect((await move('casa1')).status).toBe(400);
});

it('is the business of its unit and the staff', async () => {
  const id = await ask();
  const answers = [
    as('carla').get(own),
    as('carla').put(`${own}${id}/cancel`, { requestStatusDescription: 'x' }),
    as('bruno').get(all),
    as('bruno').put(`${all}${id}/approve`),
    as('olga').get(`condos/${ELSEWHERE}/device-requests/${id}`),
  ];
  // The last 404 shows that an id of one condo isn't found under the path of another.
  expect((await Promise.all(answers)).map(({ status }) => status)).toEqual([403, 404, 403, 403, 404]);
  // Even a manager can't cancel without giving a reason.
  expect((await as('ana').put(`${all}${id}/cancel`, { requestStatusDescription: '' })).status).toBe(400);
});

it('ends for whoever leaves the unit', async () => {
  const ofCarla = `condos/${HOME}/residences/u202/device-requests`;
  const ids: string[] = [];
  // Sent one after the other, so that ids[0] is the card and ids[1] the face, and sorting by
  // createdAt gives the same order below.
  for (const type of ['CARD', 'FACIAL']) ids.push((await as('carla').post(ofCarla, { type, user: 'carla', quantity: 1 })).body._id);
  await as('ana').put(`${all}${ids[0]}/approve`);
  await as('ana').delete(`condos/${HOME}/users/carla`);
  // Carla's departure has already canceled the pending request, and that counts as its decision.
  // The approved one stays as it was, since only pending requests are called off.
  expect((await as('ana').put(`${all}${ids[1]}/approve`)).status).toBe(409);
  expect((await as('ana').get(`${all}?user=carla&$sort=createdAt`)).body).toMatchObject([
    { requestStatus: 'APPROVED' },
    { requestStatus: 'CANCELED', requestStatusDescription: 'Não faz mais parte do(a) unidade.' },
  ]);
});
