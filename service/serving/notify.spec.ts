/*
 * Checks that news reaches everybody it is for exactly once, and that it stops being unread when
 * its subject is settled. The first two tests send notices to a whole condo, which go out in
 * stored parts. The table after them begins something, sees that a listener has one more unread
 * notification, ends it and sees that none is left. All of them share one service and its
 * notifications, so their order matters.
 */
import { describe, expect, it } from 'vitest';
import { DAY } from '../engine/days';
import { notifications } from '../records/notifications';
import { HOME, start } from '../testing';

/**
 * With the five others who are told, 1005 people hear of a notice. At 200 to a part that makes at
 * least six parts, enough to interrupt the sending between them.
 */
const neighbours = Array.from({ length: 1000 }, (_, index) => ({ _id: `n${index}`, firstName: 'Rui', condos: [HOME] }));
/** The parts wait for each other, and a busy machine for others. */
const PATIENT = { timeout: 20_000 };
const service = await start({ users: neighbours, contacts: [{ _id: 'rui', condo: HOME, firstName: 'Rui' }] });
const { as } = service;

it('tells everybody once, also when the service stops half-way', async () => {
  await as('ana').post(`condos/${HOME}/occurrences`, { type: 'ADVICE', title: 'Água' });
  await service.restart();
  // Counts the notifications of the whole service, whatever they are about, so this test has to
  // run before others make more. Names are not made unique: somebody told twice shows up as well
  // as somebody left out.
  const told = () => [...notifications.all()].map(({ user }) => user).sort();
  // Ana is missing because notify leaves out whoever has written the notice.
  const everybody = ['gil', 'caio', 'davi', 'bruno', 'carla', ...neighbours.map(({ _id }) => _id)];
  await expect.poll(told, PATIENT).toEqual(everybody.sort());
});

it('tells nobody else of a notice that is deleted while it goes out', async () => {
  const { _id } = (await as('ana').post(`condos/${HOME}/occurrences`, { type: 'ADVICE', title: 'Engano' })).body;
  await as('ana').delete(`condos/${HOME}/occurrences/${_id}`);
  // Parts go out in the order in which they were stored. Once this notice has reached everybody,
  // nothing of the deleted one can still be waiting.
  await as('ana').post(`condos/${HOME}/occurrences`, { type: 'ADVICE', title: 'Depois' });
  const heardOf = (title: string) => notifications.find(({ message }) => message === title).length;
  await expect.poll(() => heardOf('Depois'), PATIENT).toBe(neighbours.length + 5);
  // Some may have been told before the deletion, so the number need not be 0. Below 1000 it shows
  // that at least a part was held back.
  expect(heardOf('Engano')).toBeLessThan(neighbours.length);
});

describe('news that is over', () => {
  const own = `condos/${HOME}`;
  const make = async (name: string, path: string, body: object) => (await as(name).post(`${own}/${path}`, body)).body._id as string;

  // The end is always brought about by somebody other than the listener, so nothing is read by the
  // listener's own doing. Order counts: carla listens in the first two cases and is removed in a
  // later one, and gil loses his post only in the last.
  it.each<[what: string, listener: string, begin: () => Promise<string>, end: (id: string) => Promise<unknown>]>([
    [
      'an ad that its author removes',
      'carla',
      () => make('bruno', 'advertises', { title: 'Sofá', description: 'Azul', state: 'USED', category: 'OTHER', residence: 'u101' }),
      (id) => as('bruno').delete(`${own}/advertises/${id}`),
    ],
    [
      'what was found, once it is collected',
      'carla',
      () => make('caio', 'lost-and-founds', { title: 'Chave', local: 'Hall', foundAt: new Date().toISOString() }),
      (id) => as('davi').put(`${own}/lost-and-founds/${id}/withdraw`, { withdrawBy: 'Bruno' }),
    ],
    [
      'a ticket that a colleague closes',
      'caio',
      () => make('bruno', 'maintenance-ticket', { title: 'Luz', description: 'Apagada', type: 'ELECTRIC' }),
      (id) => as('davi').post(`${own}/maintenance-ticket/${id}/maintenanceTicketStatus`, { type: 'DONE', comments: 'Trocada' }),
    ],
    [
      'a device request that a colleague decides',
      'gil',
      () => make('bruno', 'residences/u101/device-requests', { type: 'CARD', user: 'bruno', quantity: 1 }),
      (id) => as('ana').put(`${own}/device-requests/${id}/approve`),
    ],
    [
      'a unit asked for by somebody whom the condo refuses',
      'gil',
      async () => {
        // This changes a person and makes no record of its own, so the id to end it with is eva's.
        await as('eva').put('users/eva', { residenceRequester: { residence: 'u101', role: 'RESIDENT_ONLY', condo: HOME } });
        return 'eva';
      },
      (id) => as('ana').delete(`${own}/users/${id}`),
    ],
    [
      'a visit to somebody who has left since',
      'caio',
      () =>
        make('carla', 'occurrences', {
          type: 'GATE',
          subType: 'ACCESS',
          residence: 'u202',
          condoContacts: ['rui'],
          daysAllowed: [{ day: 'MONDAY', startTime: '08:00', endTime: '18:00' }],
          startDate: new Date().toISOString(),
          endDate: new Date(Date.now() + DAY).toISOString(),
        }),
      () => as('ana').delete(`${own}/users/carla`),
    ],
    [
      'what only the management can answer, for who has left it',
      'gil',
      async () => {
        // The end leaves nina's request alone and takes the post from gil, whom such news then no
        // longer concerns.
        await as('nina').put(`${own}/users/nina`);
        return 'nina';
      },
      () => as('ana').delete(`${own}/users/gil/admins`),
    ],
  ])('is unread no more: %s', async (_what, listener, begin, end) => {
    const unread = async () => (await as(listener).get('users/me/notifications?read=false')).body.map(({ _id }: { _id: string }) => _id);
    // Earlier tests leave unread notifications behind, so only those that come after this point
    // count.
    const before = await unread();
    const id = await begin();
    const since = async () => (await unread()).filter((one: string) => !before.includes(one));
    // Without this check, a listener who was never told would pass the next one too.
    expect(await since()).toHaveLength(1);
    await end(id);
    // Asked once, without polling: the news has to be read by the time the call that ends it is
    // answered, and that call may bring the listener no other news.
    expect(await since()).toEqual([]);
  });
});
