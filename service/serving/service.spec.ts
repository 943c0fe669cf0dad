/*
 * Starts one service and checks over HTTP how notifications reach open streams, how odd requests
 * are answered, which origins may read an answer and how many streams one person keeps. The tests
 * share that service and its data, so what one changes is still there for the next. The first test
 * also calls the push functions directly, beside its requests.
 */
import { expect, it } from 'vitest';
import { HOME, PASSWORD, start } from '../testing';
import { hangUp, push } from './push';

const service = await start();
const { as } = service;

it('pushes a notification to every device of the person who wants it', async () => {
  const authorization = `Basic ${btoa(`eva@moradix.test:${PASSWORD}`)}`;
  const listen = async () =>
    (await fetch(`${service.url}/push/stream`, { headers: { authorization } })).body!.pipeThrough(new TextDecoderStream()).getReader();
  const streams = [await listen(), await listen()];
  // The opening chunk is a comment line of the event stream. Waiting for it on both streams makes
  // sure they are connected before the approval below sends anything.
  for (const stream of streams) expect((await stream.read()).value).toMatch(/^:/);
  // Without an argument this reads the first stream. A chunk with no title is skipped by reading
  // the same stream again; otherwise the match runs from the title to the end of that line, which
  // leaves bare JSON.
  const read = async ([stream] = streams): Promise<string> => {
    const text = (await stream!.read()).value!;
    // What has no title says in silence that the person's role is another one.
    return /{"title".*/.exec(text)?.[0] ?? read([stream!]);
  };
  await as('ana').put(`condos/${HOME}/users/eva/approve`);
  for (const stream of streams) {
    expect(JSON.parse(await read([stream]))).toMatchObject({
      title: 'Acesso aprovado',
      additionalData: { type: 'USER-APPROVED', condo: HOME, read: false, createdBy: { firstName: 'Ana' } },
    });
  }
  const notifications = { 'USER-NEW-CONDO-ADMIN': { push: false }, 'NEW-ADVICE-OCCURRENCE': { push: false, email: true } };
  await as('eva').put('users/eva', { params: { notifications } });
  // Three events follow in a fixed order, and push is off for the first two. That the next titled
  // push is the third one shows that neither of the others was sent.
  await as('ana').put(`condos/${HOME}/users/carla/admins`);
  await as('ana').post(`condos/${HOME}/occurrences`, { type: 'ADVICE', title: 'Água' });
  await as('ana').put(`condos/${HOME}/users/carla/owners`);
  expect(await read()).toContain('USER-NEW-CONDO-OWNER');
  // An array must match in length too, so this also proves that the approval and the two role
  // changes sent no mail.
  expect((await service.with().get('/outbox.json')).body).toMatchObject([
    { to: 'eva@moradix.test', subject: 'Novo aviso - Aurora', text: 'Água' },
  ]);
  // Whoever comes by a server in front of this one sits at another machine.
  expect((await fetch(`${service.url}/outbox.json`, { headers: { 'x-forwarded-proto': 'https' } })).status).toBe(404);
  expect((await fetch(`${service.url}/push/stream`)).status).toBe(401);

  const { body: unread } = await as('eva').get('users/me/notifications?read=false');
  await as('eva').put('users/me/notifications/', { _id: { $in: [unread[0]._id] } });
  expect((await as('eva').get('users/me/notifications?read=false')).body).toEqual(unread.slice(1));

  // The news of an account's end may be on its way still when its streams end.
  hangUp('eva');
  // This must not throw although the person's streams are gone; the request after it shows that
  // the service still answers.
  push('eva', () => ({ additionalData: 'late' }));
  expect((await as('eva').get('users/me')).status).toBe(200);
});

// The columns are name, method, path, body, expected status and extra headers. In the nested body,
// 100 objects open inside the outer one, hence 101 closing braces.
it.each<[string, string, string, string | undefined, number, object?]>([
  ['a broken body', 'PUT', `condos/${HOME}`, '{"name":', 400],
  ['a body that is no object', 'PUT', `condos/${HOME}`, '"name"', 200],
  ['a field of the wrong kind', 'PUT', `condos/${HOME}`, '{"phones":{"a":1}}', 400],
  ['a poisoned body', 'PUT', `condos/${HOME}`, '{"__proto__":{"isSystemAdmin":true}}', 400],
  ['a body nested without end', 'PUT', `condos/${HOME}`, `{"generalParams":${'{"a":'.repeat(100)}1${'}'.repeat(101)}`, 400],
  ['a value that can be no text', 'PUT', `condos/${HOME}`, '{"name":{"toString":1}}', 400],
  ['an endless text', 'PUT', `condos/${HOME}`, JSON.stringify({ name: 'x'.repeat(10_001) }), 400],
  ['an endless list', 'PUT', `condos/${HOME}`, JSON.stringify({ phones: Array(201).fill('1') }), 400],
  ['a body that grows what it merges into', 'PUT', `condos/${HOME}`, JSON.stringify({ generalParams: { a: 'x'.repeat(20_000) } }), 400],
  ['a host that would swell each address in the answer', 'GET', 'users/me', undefined, 400, { 'x-forwarded-host': 'h'.repeat(9000) }],
  ['a large body', 'PUT', `condos/${HOME}`, JSON.stringify({ unknown: 'x'.repeat(1_000_000) }), 413],
  ['an unknown id', 'GET', `condos/${HOME}/users/%00`, undefined, 404],
  ['a broken escape', 'GET', 'condos/%zz', undefined, 400],
  ['an unknown path', 'GET', 'nothing', undefined, 404],
])('answers %s with a text', async (_name, method, path, body, status, more = {}) => {
  const headers = {
    authorization: `Basic ${btoa(`carla@moradix.test:${PASSWORD}`)}`,
    'content-type': body === undefined ? 'text/plain' : 'application/json',
    ...more,
  };
  // Plain fetch sends path and body as written. The test client would encode "%zz" as "%25zz" and
  // turn a broken body into a valid JSON string.
  const answer = await fetch(`${service.url}/api/v1/${path}`, { method, headers, body });
  expect(answer.status).toBe(status);
  if (status >= 400) expect(typeof (await answer.json()).error).toBe('string');
});

it("lets the installed app in, whose pages come from the phone itself, and nobody else's page", async () => {
  const ask = async (origin: string, method: string, path: string) => {
    const headers = { origin, authorization: `Basic ${btoa(`carla@moradix.test:${PASSWORD}`)}` };
    const answer = await fetch(`${service.url}${path}`, { method, headers });
    // The push stream stays open, so its body is dropped instead of read to an end.
    void answer.body?.cancel();
    return [answer.status, answer.headers.get('access-control-allow-origin')];
  };
  for (const origin of ['https://localhost', 'capacitor://localhost']) {
    expect(await ask(origin, 'OPTIONS', '/api/v1/users/me')).toEqual([204, origin]);
    for (const path of ['/api/v1/users/me', '/push/stream']) expect(await ask(origin, 'GET', path)).toEqual([200, origin]);
  }
  // A foreign origin still gets its answer, but without the header the browser keeps it from the
  // page.
  expect(await ask('https://other.example', 'GET', '/api/v1/users/me')).toEqual([200, null]);
});

it('leaves a person who opens too many streams at once the newest of them', async () => {
  const authorization = `Basic ${btoa(`davi@moradix.test:${PASSWORD}`)}`;
  const streams = await Promise.all(Array.from({ length: 30 }, () => fetch(`${service.url}/push/stream`, { headers: { authorization } })));
  let open = streams.length;
  // The text resolves once the service ends that stream, so the count falls from 30 to 20 when ten
  // are closed.
  for (const stream of streams) void stream.text().then(() => open--);
  await expect.poll(() => open).toBe(20);
});
