/*
 * Plays maintenance tickets through requests made as residents and staff, and checks the answers,
 * the stored notifications and the pushes. A test typically reports a ticket as a resident, moves
 * it as one of the staff and reads it back as somebody else. One server and one condo serve the
 * whole file, so records and settings are reset after each test. Time stands still until a test
 * sets it, which makes closing times, durations and orders by date predictable.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { condos } from '../records/condos';
import { notifications } from '../records/notifications';
import { users } from '../records/users';
import { HOME, start } from '../testing';
import { ticketChanges, tickets } from './maintenance-tickets';

const { as, pushesTo } = await start();
const PATH = `condos/${HOME}/maintenance-ticket`;
const LAMP = { title: 'Lâmpada', description: 'Queimou no hall', type: 'ELECTRIC' };

/**
 * Drops the answer's status, so tests of refused reports post for themselves.
 */
const report = async (who: string, values: object = {}): Promise<string> => (await as(who).post(PATH, { ...LAMP, ...values })).body._id;
/**
 * Gives back the whole answer, since some steps are meant to be refused. The default stands in for
 * a missing comment but not for an empty one.
 */
const move = (who: string, id: string, type: string, comments = 'Feito') =>
  as(who).post(`${PATH}/${id}/maintenanceTicketStatus`, { type, comments });
const read = async (id: string) => (await as('ana').get(`${PATH}/${id}`)).body;
const news = (type: string) =>
  notifications.find((one) => one.type === type).map(({ user, heading, message }) => [user, heading, message].join(' | '));

// Date alone is faked: requests and `vi.waitFor` need timers that run.
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-05-20T12:00:00Z') }));
afterEach(() => {
  vi.useRealTimers();
  condos.set(HOME, { params: undefined });
  for (const collection of [tickets, ticketChanges, notifications]) collection.clear();
});

it('tells the staff of a new ticket, and whoever reported it of each step', async () => {
  const id = await report('bruno', { residence: 'u101' });
  expect(await read(id)).toMatchObject({ status: 'PENDING', createdBy: 'bruno' });
  // These four are the WORKERS of the condo. Sorted, as the order in which they are told doesn't
  // matter.
  expect(news('MAINTENANCE-TICKET-NEW').sort()).toEqual(
    ['ana', 'caio', 'davi', 'gil'].map((user) => `${user} | Novo chamado de manutenção | Bruno Lima: Lâmpada`),
  );
  await move('davi', id, 'DOING', 'Fui comprar');
  // Two hours after the report, hence a `duration` of 2 × 3600 = 7200 seconds.
  vi.setSystemTime(new Date('2026-05-20T14:00:00Z'));
  await move('davi', id, 'DONE', 'Trocada');
  expect(await read(id)).toMatchObject({ status: 'DONE', closedBy: 'davi', closedAt: '2026-05-20T14:00:00.000Z', duration: 7200 });
  // Closing forgets the earlier news, yet both are found: what is forgotten stays in the store.
  expect(news('MAINTENANCE-TICKET-STATUS')).toEqual([
    'bruno | Chamado em andamento | Lâmpada: Fui comprar',
    'bruno | Chamado concluído | Lâmpada: Trocada',
  ]);
  const { body: history } = await as('bruno').get(`${PATH}/${id}/maintenanceTicketStatus`);
  expect(history.map(({ type }: { type: string }) => type)).toEqual(['DONE', 'DOING']);

  // A step to an open status takes back the closing, and the computed duration goes with it.
  await move('ana', id, 'WAITING', 'Queimou de novo');
  const reopened = await read(id);
  expect([reopened.status, reopened.closedBy, reopened.closedAt, reopened.duration]).toEqual(['WAITING', undefined, undefined, undefined]);
});

it('keeps one step of a form that was corrected after its answer got lost, unless others have gone on from there', async () => {
  const id = await report('bruno');
  const steps = `${PATH}/${id}/maintenanceTicketStatus`;
  const history = async () => (await as('ana').get(`${steps}?$sort=createdAt`)).body.map(({ type }: { type: string }) => type);
  await move('davi', id, 'DOING');
  vi.setSystemTime(new Date('2026-05-20T13:00:00Z'));
  await as('davi').post(`${steps}?once=a`, { type: 'DONE', comments: 'Feito' });
  // `instead=a` names the sending that this one corrects. That step is still the last, so DONE
  // leaves the history and WAITING takes its place.
  await as('davi').post(`${steps}?once=b&instead=a`, { type: 'WAITING', comments: 'Falta a peça' });
  expect([await history(), (await read(id)).status]).toEqual([['DOING', 'WAITING'], 'WAITING']);
  // DONE forgot the news of DOING when it closed the ticket, and was itself forgotten when it gave
  // way.
  const unread = notifications.find(({ user, read }) => user === 'bruno' && !read);
  expect(unread.map(({ heading }) => heading)).toEqual(['Chamado aguardando']);
  await move('ana', id, 'CANCELED');
  // The last step is now ana's, so b no longer gives way: the correction is added as a step of its
  // own.
  await as('davi').post(`${steps}?once=c&instead=b`, { type: 'DOING', comments: 'Chegou' });
  expect(await history()).toEqual(['DOING', 'WAITING', 'CANCELED', 'DOING']);
});

it('lists first what has moved last', async () => {
  const first = await report('bruno');
  vi.setSystemTime(new Date('2026-05-21T12:00:00Z'));
  const second = await report('carla');
  const order = async () => (await as('davi').get(`${PATH}?$sort=-updatedAt`)).body.map(({ _id }: { _id: string }) => _id);
  expect(await order()).toEqual([second, first]);
  vi.setSystemTime(new Date('2026-05-22T12:00:00Z'));
  // A step sets the ticket's `updatedAt`, which lets the older ticket overtake the newer one.
  await move('davi', first, 'DOING');
  expect(await order()).toEqual([first, second]);
});

it('shows residents the tickets of others only where the condo wants it', async () => {
  const id = await report('bruno');
  await move('davi', id, 'DOING');
  // A hidden ticket is missing from the list, while asking for it or its history by id gives 404.
  const seen = async (who: string) => {
    const [list, ticket, history] = await Promise.all(
      ['', `/${id}`, `/${id}/maintenanceTicketStatus`].map((path) => as(who).get(PATH + path)),
    );
    return [list!.count, ticket!.status, history!.status];
  };
  expect([await seen('bruno'), await seen('caio'), await seen('carla')]).toEqual([
    [1, 200, 200],
    [1, 200, 200],
    [0, 404, 404],
  ]);
  condos.set(HOME, { params: { maintenanceTicketsVisibility: 'ANYONE' } });
  expect(await seen('carla')).toEqual([1, 200, 200]);
  // Carla sees the ticket now, so she gets 403 instead of 404: she is neither its author nor one
  // who may change it.
  expect((await as('carla').put(`${PATH}/${id}`, { title: 'Minha' })).status).toBe(403);
  expect((await move('carla', id, 'DONE')).status).toBe(403);
  expect((await as('eva').get(PATH)).status).toBe(403);
});

it('tells nothing to a reporter who has left the condo', async () => {
  const id = await report('bruno');
  const { condos: before } = users.get('bruno')!;
  // Without a role in the condo bruno can't read the ticket any more, though he wrote it.
  users.set('bruno', { condos: [] });
  await move('davi', id, 'DONE');
  expect(news('MAINTENANCE-TICKET-STATUS')).toEqual([]);
  // The hook after each test leaves users alone, so bruno gets his condos back here.
  users.set('bruno', { condos: before });
});

it.each<[string, 'RESTRICTED' | 'ANYONE', boolean[]]>([
  ['of the staff and of the reporter', 'RESTRICTED', [true, true, false]],
  ['of neighbours as well where they see it', 'ANYONE', [true, true, true]],
])('reaches the open lists %s', async (_case, maintenanceTicketsVisibility, reached) => {
  condos.set(HOME, { params: { maintenanceTicketsVisibility } });
  const id = await report('bruno');
  const heard = await Promise.all(['ana', 'bruno', 'carla'].map((who) => pushesTo(who)));
  await move('davi', id, 'DOING');
  // A function, because pushes arrive after the answer: `vi.waitFor` calls it again until the
  // flags for ana, bruno and carla fit.
  const changes = () =>
    heard.map((pushes) => pushes.some(({ additionalData }) => additionalData['type'] === 'MAINTENANCE-TICKETS-CHANGED'));
  await vi.waitFor(() => expect(changes()).toEqual(reached));
});

it.each<[string, string, object]>([
  ['without a title', 'bruno', { title: '' }],
  ['of an unknown kind', 'bruno', { type: 'PLUMBING' }],
  ["for somebody else's unit", 'bruno', { residence: 'u202' }],
])('refuses a ticket %s', async (_case, who, values) => {
  // Which code it is stays open; what counts is that nothing gets stored.
  expect((await as(who).post(PATH, { ...LAMP, ...values })).status).toBeGreaterThanOrEqual(400);
  expect(tickets.size).toBe(0);
});

it('refuses a step without a comment, with an endless one, and every step while tickets are switched off', async () => {
  const id = await report('bruno');
  // 601 letters are one more than `comments` takes. The third has a comment but an empty status.
  const answers = [await move('davi', id, 'DONE', ''), await move('davi', id, 'DONE', 'a'.repeat(601)), await move('davi', id, '')];
  condos.set(HOME, { params: { maintenanceTickets: 'DISABLED' } });
  answers.push(await move('davi', id, 'DONE'));
  expect(answers.map(({ status }) => status)).toEqual([400, 400, 400, 403]);
  // Reading still works while tickets are switched off.
  expect((await read(id)).status).toBe('PENDING');
});
