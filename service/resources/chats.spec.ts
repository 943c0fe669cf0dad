/*
 * Runs the chat between a resident and the gate against a started service, over its HTTP routes
 * and over real socket lines. One room, that of bruno in unit u101, is made at the top and used by
 * nearly all tests. They build on each other: messages, counters and notifications stay from one
 * test to the next, and bruno is removed from the condo near the end. So the order of the tests
 * matters, and a message added to an early one changes the numbers in later ones.
 */
import connect from 'socket.io-client';
import { afterEach, expect, it, vi } from 'vitest';
import { chatPackets } from '../../src/app/services/chat-packets';
import { HOME, PASSWORD, start } from '../testing';

/**
 * A room of another resident with one message in it, there from the start, so that the refusals
 * below have something real to reach for.
 */
const service = await start({
  chats: [{ _id: 'old', condo: HOME, residence: 'u202', user: 'carla' }],
  chatMessages: [{ _id: 'foreign', condo: HOME, chatRoom: 'old', createdBy: 'carla', messageBody: 'Só para a portaria' }],
});
const chats = `condos/${HOME}/chats`;
await service.as('ana').put(`condos/${HOME}`, { params: { gateChat: 'ENABLED' } });
/**
 * The key is made of condo, unit and person. Staff could ask for this room as well; here the
 * resident does, which makes it.
 */
const { _id: room } = (await service.as('bruno').get(`${chats}/get-or-create/${HOME}-u101-bruno`)).body;

const lines: ReturnType<typeof connect>[] = [];
// Taking all lines out of the array while closing them leaves it empty for the next test.
afterEach(() => lines.splice(0).forEach((line) => line.close()));

/** A phone on the channel, and what it hears. */
async function listen(accessToken: unknown): Promise<{ heard: unknown[]; line: (typeof lines)[number] }> {
  // Each call needs a connection of its own, as several people listen at the same time. Without
  // reconnection a line that the service cuts stays cut, which the last test relies on.
  const line = connect(service.url, { transports: ['websocket'], forceNew: true, reconnection: false, parser: chatPackets } as object);
  lines.push(line);
  const heard: unknown[] = [];
  line.on('chat', (envelope: unknown) => heard.push(envelope));
  line.on('unauthorized', () => heard.push('unauthorized'));
  await new Promise((resolve) => line.on('connect', resolve));
  // For undefined no object is sent at all, which is another case than an object with a wrong
  // token.
  line.emit('authentication', accessToken === undefined ? undefined : { accessToken });
  // Answered after the authentication, which came over the same line.
  await new Promise((resolve) => setTimeout(resolve, 50));
  return { heard, line };
}
const tokenOf = async (name: string, password?: string): Promise<string> => (await service.as(name, password).get('users/me')).body.token;

it('tells both sides of a room at once, and nobody else', async () => {
  const [bruno, caio, carla, olga] = await Promise.all(
    ['bruno', 'caio', 'carla', 'olga'].map(async (name) => (await listen(await tokenOf(name))).heard),
  );
  // An empty token, a wrong one, an object where a string belongs, and nothing. The comparison at
  // the end is exact, so it also shows that none of these lines heard a chat event.
  const strangers = await Promise.all(['', 'bruno.0', { $ne: '' }, undefined].map(async (token) => (await listen(token)).heard));

  const { body: first } = await service.as('bruno').post(`${chats}/${room}/new-message`, { messageBody: '<b>Oi</b>' });
  await service.as('caio').post(`${chats}/${room}/new-message`, { messageBody: 'Bom dia', replyTo: first._id });
  await service.as('caio').put(`${chats}/${room}/read-all-messages`);
  // The second call finds nothing unread and the counter at 0, so it announces nothing: two
  // messages and one reading make the three events awaited below.
  await service.as('caio').put(`${chats}/${room}/read-all-messages`);
  await vi.waitFor(() => expect(caio).toHaveLength(3));

  expect(bruno).toEqual(caio);
  expect(caio).toMatchObject([
    { event: 'newMessage', data: { _id: first._id, condo: HOME, chatRoom: { _id: room }, messageBody: '<b>Oi</b>', readBy: [] } },
    { event: 'newMessage', data: { createdBy: { firstName: 'Caio' }, replyTo: { messageBody: '<b>Oi</b>', createdBy: { _id: 'bruno' } } } },
    { event: 'readAllAgentMessages', data: { chatRoom: { _id: room }, readBy: { _id: 'caio', firstName: 'Caio' } } },
  ]);
  expect([carla, olga]).toEqual([[], []]);
  expect(strangers).toEqual(strangers.map(() => ['unauthorized']));
});

it('counts what each side has not read, and pages back without a gap', async () => {
  // Clears the answer that caio wrote in the test before, the one message still waiting for bruno.
  await service.as('bruno').put(`${chats}/${room}/read-all-messages`);
  // Sent all at once, so that many arrive within the same millisecond or close to it. Paging by
  // time holds only because each message of a room gets a later time than the one before.
  await Promise.all(
    Array.from({ length: 20 }, (_, n) => service.as('bruno').post(`${chats}/${room}/new-message`, { messageBody: `${n}` })),
  );
  const waiting = await service.as('gil').get(`${chats}/with-unread-messages`);
  expect(waiting.body).toMatchObject([{ _id: room, agentUnreadMessagesCount: 20, userUnreadMessagesCount: 0 }]);
  expect((await service.as('bruno').get(`${chats}/with-unread-messages`)).body).toEqual([]);

  const list = `${chats}/${room}/messages?$limit=15&$sort=-createdAt`;
  const newest = await service.as('caio').get(list);
  const older = await service.as('caio').get(`${list}&createdAt[$lt]=${newest.body.at(-1).createdAt}`);
  // The 20 from here and the 2 from the first test make 22. The first page shows 15 of them, and 7
  // are older than its last one. Had two messages at the edge shared a time, $lt would have
  // skipped one.
  expect([newest.count, newest.body.length, older.count, older.body.length]).toEqual([22, 15, 7, 7]);

  await service.as('gil').put(`${chats}/${room}/read-message/${newest.body[0]._id}`);
  // Reading a single message takes one off the counter: 20 becomes 19.
  expect((await service.as('gil').get(`${chats}/${room}`)).body.agentUnreadMessagesCount).toBe(19);
  await service.as('gil').put(`${chats}/${room}/read-all-messages`);
  const [latest] = (await service.as('bruno').get(list)).body;
  // Gil has read this message by itself and then again with the whole room, yet he is noted once.
  expect(latest.readBy).toEqual(['gil']);
  // Caio has read none of the 20 himself. The gate shares one counter, so what gil has read no
  // longer waits for him either.
  expect((await service.as('caio').get(`${chats}/with-unread-messages`)).body).toEqual([]);
});

it('is settled for everybody at the gate once one of them has answered', async () => {
  const [gil, caio] = await Promise.all([service.pushesTo('gil'), service.pushesTo('caio')]);
  await service.as('bruno').post(`${chats}/${room}/new-message`, { messageBody: 'Chegou algo?' });
  const unread = async () => (await service.as('gil').get(`users/me/notifications?read=false&chatRoom=${room}`)).count;
  expect(await unread()).toBeGreaterThan(0);
  // Caio never opens the messages here: answering is enough to set the gate's counter to 0 and to
  // mark the notifications of his colleagues as read.
  await service.as('caio').post(`${chats}/${room}/new-message`, { messageBody: 'Sim' });
  expect(await unread()).toBe(0);
  expect((await service.as('gil').get(`${chats}/with-unread-messages`)).body).toEqual([]);
  // The other device of the one who has answered follows as well.
  for (const pushes of [gil, caio]) {
    await expect.poll(() => pushes.at(-1)?.additionalData).toMatchObject({ type: 'NOTIFICATIONS-READ', chatRoom: room });
  }
});

it('refuses rooms of others, and answers to what was said there', async () => {
  // In order: a resident asks for the room of another; staff name a person who does not live in
  // that unit; a resident opens a foreign room; a message is sought in a room that it isn't part
  // of. These all look as if nothing were there. The last two come from somebody who may write in
  // the room, so the content is at fault and the answer is 400.
  const refused = await Promise.all([
    service.as('bruno').get(`${chats}/get-or-create/${HOME}-u202-carla`),
    service.as('caio').get(`${chats}/get-or-create/${HOME}-u202-bruno`),
    service.as('bruno').get(`${chats}/old/messages`),
    service.as('bruno').get(`${chats}/${room}/messages/foreign`),
    service.as('caio').post(`${chats}/${room}/new-message`, { messageBody: 'Oi', replyTo: 'foreign' }),
    service.as('caio').post(`${chats}/${room}/new-message`, { messageBody: '' }),
  ]);
  expect(refused.map(({ status }) => status)).toEqual([404, 404, 404, 404, 400, 400]);
});

it('tells the gate that somebody has left, and them nothing', async () => {
  await service.as('ana').delete(`condos/${HOME}/users/bruno`);
  const heard = async () => (await service.as('bruno').get('users/me/notifications')).count;
  // Counted after bruno has left, so that the comparison covers nothing but the refused message.
  const before = await heard();
  expect((await service.as('caio').post(`${chats}/${room}/new-message`, { messageBody: 'O portão abre com 1234' })).status).toBe(409);
  expect(await heard()).toBe(before);
});

it('cuts the lines of a person whose password is new', async () => {
  const { line } = await listen(await tokenOf('carla'));
  const other = await listen(await tokenOf('carla'));
  // Whoever knows the token may send anything: the service must not take them for gone. The library refuses to send it so.
  (other.line as unknown as { packet(packet: object): void }).packet({ type: 2, data: ['disconnect'] });
  await service.as('carla').put('users/me/password', { oldPassword: PASSWORD, newPassword: 'outra senha', confirmPassword: 'outra senha' });
  // Both lines belong to the same person, and both must go, also the one that claimed to have
  // disconnected.
  await vi.waitFor(() => expect([line.connected, other.line.connected]).toEqual([false, false]));
});
