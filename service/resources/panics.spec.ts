/*
 * Raises alarms through the panic route of one running server and checks who may do so, who gets a
 * push, and what stays unread afterwards. The tests share that server and its records and lean on
 * their order: the first expects the hardware events to hold its own two entries and nothing else.
 * Pushes arrive after the answer to the request, so they are polled for instead of read directly.
 */
import { expect, it } from 'vitest';
import { ELSEWHERE, HOME, start } from '../testing';
import { hardwareEvents } from '../records/hardware-events';

const { as, pushesTo } = await start({
  residences: [
    { _id: 'alarm', condo: HOME, identification: '303', type: 'APARTMENT', users: ['carla'], params: { residentCanUsePanicEvent: true } },
  ],
});

it('raises the alarm for staff and for residents of units that may', async () => {
  // The requests run side by side, but Promise.all keeps the answers in the order of the names, so
  // each status belongs to the name at the same place.
  const answers = await Promise.all(['davi', 'carla', 'bruno', 'eva', 'olga'].map((name) => as(name).post(`/api/v2/panics/${HOME}`)));
  expect(answers.map(({ status }) => status)).toEqual([200, 200, 403, 403, 403]);
  // Sorted because the parallel requests may be written down in either order. The three refusals
  // leave no entry, and davi, who has no unit here, gets one without a residence.
  expect([...hardwareEvents.all()].map(({ user, residence, eventType }) => [user, residence, eventType]).sort()).toEqual([
    ['carla', 'alarm', 'PANIC'],
    ['davi', undefined, 'PANIC'],
  ]);
});

it('reaches gate, janitor and management at once, with person and unit, whatever they want to be told', async () => {
  // caio turns pushes for alarms off, yet is expected among those who get one below.
  await as('caio').put('users/caio', { params: { notifications: { PANIC: { push: false } } } });
  const [ana, gil, caio, davi, bruno] = await Promise.all(['ana', 'gil', 'caio', 'davi', 'bruno'].map(pushesTo));
  await as('carla').post(`/api/v2/panics/${HOME}`);
  // Carla has two units. The one with the right to raise the alarm comes first, so 303 stands
  // before 202 and is the residence of the alarm.
  const alarm = {
    title: 'Botão de pânico',
    body: 'Carla Lima pediu socorro (303, 202)',
    additionalData: { type: 'PANIC', condo: HOME, residence: 'alarm', createdBy: { firstName: 'Carla' } },
  };
  // An array in toMatchObject must have the same length, so this also proves that each of the four
  // gets exactly one push.
  for (const pushes of [ana, gil, caio, davi]) await expect.poll(() => pushes, { timeout: 1000 }).toMatchObject([alarm]);
  expect(bruno).toEqual([]);
  expect((await as('davi').get('users/me/notifications?type=PANIC&read=false')).body[0]).toMatchObject({ message: alarm.body });
});

it('rings again when it is raised again, and stands there once until somebody has seen it', async () => {
  const pushes = await pushesTo('gil');
  const alarms = async () => (await as('gil').get('users/me/notifications?type=PANIC&read=false')).count;
  // Clears what the earlier tests left unread, so that the counts below start from zero.
  await as('gil').put('users/me/notifications', { type: 'PANIC' });
  for (let count = 0; count < 3; count++) await as('carla').post(`/api/v2/panics/${HOME}`);
  await as('davi').post(`/api/v2/panics/${HOME}`);
  await expect.poll(() => pushes.filter(({ title }) => title).length).toBe(4);
  // Four alarms ring four times, but the three by carla stand there as one unread entry beside the
  // one by davi.
  expect(await alarms()).toBe(2);
  await as('gil').put('users/me/notifications', { type: 'PANIC' });
  await as('carla').post(`/api/v2/panics/${HOME}`);
  expect(await alarms()).toBe(1);
});

it('lets the gate phone somebody whom the condo has just added, and who did no more than read before', async () => {
  const nina = `condos/${HOME}/users/nina`;
  await as('ana').post(`condos/${HOME}/users`, { email: 'nina@moradix.test' });
  await as('ana').put(`condos/${HOME}/residences/alarm/users/nina`);
  const { _id } = (await as('ana').post(`condos/${HOME}/occurrences`, { type: 'ADVICE', title: 'Água' })).body;
  // Reading is recorded too, but doesn't open her phone numbers to the gate: the status stays 403
  // until she raises an alarm.
  await as('nina').post(`condos/${HOME}/log-viewed-data`, { model: 'occurrence', documentId: _id });
  const phones = async () => (await as('caio').get(`${nina}/lgpd/phones`)).status;
  expect(await phones()).toBe(403);
  await as('nina').post(`/api/v2/panics/${HOME}`);
  expect(await phones()).toBe(200);
});

it('can be raised from a new unit', async () => {
  await as('ana').post(`condos/${HOME}/residences`, { identification: '404' });
  const [{ _id }] = (await as('ana').get(`condos/${HOME}/residences?identification=404`)).body;
  await as('ana').put(`condos/${HOME}/residences/${_id}/users/bruno`);
  // bruno was refused in the first test. The request that made the unit said nothing of alarms, so
  // a new unit must come with the right.
  expect((await as('bruno').post(`/api/v2/panics/${HOME}`)).status).toBe(200);
});

it('is silent where the condo has switched the button off', async () => {
  await as('olga').put(`condos/${ELSEWHERE}`, { params: { panicButton: 'DISABLED' } });
  expect((await as('olga').post(`/api/v2/panics/${ELSEWHERE}`)).status).toBe(403);
});
