import { describe, expect, it, vi } from 'vitest';
import { HOME, PASSWORD, start } from '../testing';

/** The pauses before answers about a password. They last until the test ends them. */
const pauses = vi.hoisted(() => {
  let end!: () => void;
  const over = new Promise<void>((resolve) => (end = resolve));
  return { count: 0, over, end };
});
vi.mock('node:timers/promises', async (original) => {
  const timers = await original<typeof import('node:timers/promises')>();
  const pause = (milliseconds: number) => (milliseconds < 1000 ? timers.setTimeout(milliseconds) : (pauses.count++, pauses.over));
  return { ...timers, setTimeout: pause };
});

const service = await start({
  users: [
    { _id: 'ze', firstName: 'Zé', email: 'ze@moradix.test', password: 'çã€ção' },
    { _id: 'leo', email: 'leo@moradix.test', password: PASSWORD, mustActivate: true },
  ],
});
const { as } = service;
const basic = (text: string, encoding: BufferEncoding = 'utf8') => service.with(`Basic ${Buffer.from(text, encoding).toString('base64')}`);
const lastMail = async () => (await service.with().get('/outbox.json')).body[0];
const keyOf = (mail: { link: string }) => new URL(mail.link).searchParams.get('activationKey')!;

describe('signing in', () => {
  it.each([
    ['no credentials', undefined, 401, ''],
    ['an empty Basic header', 'Basic ', 401, ''],
    ['garbage', 'Bearer a.b', 401, ''],
    ['an unknown e-mail', `Basic ${btoa('x@y.zz:a')}`, 401, 'UNREGISTERED_USER'],
    ['a wrong password', `Basic ${btoa('ana@moradix.test:no')}`, 401, 'INVALID_CREDENTIALS'],
    ['an account that waits for activation', `Basic ${btoa(`leo@moradix.test:${PASSWORD}`)}`, 401, 'INACTIVE_USER'],
    ['letters of another case', `Basic ${btoa(`Ana@Moradix.TEST:${PASSWORD}`)}`, 200, ''],
  ])('with %s', async (_name, header, status, code) => {
    const answer = await service.with(header).get('users/me');
    expect(answer.status).toBe(status);
    if (code) expect(answer.body.error.split(':')[0]).toBe(code);
    expect(answer.headers.get('www-authenticate')).toBeNull();
  });

  it('reads passwords beyond ASCII as UTF-8, and older ones by byte', async () => {
    expect((await basic('ze@moradix.test:çã€ção').get('users/me')).status).toBe(200);
    await basic('ze@moradix.test:çã€ção').put('users/me/password', {
      oldPassword: 'çã€ção',
      newPassword: 'coração',
      confirmPassword: 'coração',
    });
    expect((await basic('ze@moradix.test:coração', 'latin1').get('users/me')).status).toBe(200);
  });

  it('gives a token that lasts until the password changes', async () => {
    const { token, password } = (await as('carla').get('users/me')).body;
    expect(password).toBeUndefined();
    const bearer = service.with(`Bearer ${token}`);
    await service.restart();
    expect((await bearer.get('users/me')).body).toMatchObject({ _id: 'carla', token, email: 'carla@moradix.test' });
    expect(
      (await bearer.put('users/me/password', { oldPassword: 'no', newPassword: 'nova1', confirmPassword: 'nova1' })).body.error,
    ).toMatch(/^INVALID_PASSWORD:/);
    const changed = await bearer.put('users/me/password', { oldPassword: PASSWORD, newPassword: 'nova1', confirmPassword: 'nova1' });
    expect((await bearer.get('users/me')).status).toBe(401);
    expect((await as('carla').get('users/me')).status).toBe(401);
    expect((await service.with(`Bearer ${changed.body.token}`).get('users/me')).status).toBe(200);
  });

  it('ends on every device when the password changes, older links included', async () => {
    const authorization = `Basic ${btoa(`davi@moradix.test:${PASSWORD}`)}`;
    const stream = (await fetch(`${service.url}/push/stream`, { headers: { authorization } })).text();
    await service.with().get('users/davi@moradix.test/reset');
    const older = `users/activate?activationKey=${keyOf(await lastMail())}`;
    const change = { oldPassword: PASSWORD, newPassword: 'nova1', confirmPassword: 'nova1' };
    expect((await as('davi').put('users/me/password', change)).status).toBe(200);
    expect(await stream).toContain('connected');
    expect((await service.with().put(older, { password: 'ladrão' })).status).toBe(400);
  });

  it('slows down for an account whose password somebody guesses', async () => {
    const statuses: number[] = [];
    const guesses = Array.from({ length: 30 }, async (_, guess) => {
      statuses.push((await as('caio', `guess ${guess}`).get('users/me')).status);
    });
    const count = (wanted: number) => statuses.filter((status) => status === wanted).length;
    await vi.waitFor(() => expect([count(401), count(429)]).toEqual([10, 17]), 30_000);
    pauses.end();
    await Promise.all(guesses);
    expect(count(401)).toBe(13);

    const signIn = async (name: string, password: string) => {
      const before = pauses.count;
      const { status } = await as(name, password).get('users/me');
      return [status, pauses.count > before ? 'slow' : 'at once'];
    };
    expect(await signIn('gil', PASSWORD)).toEqual([200, 'at once']);
    expect(await signIn('caio', PASSWORD)).toEqual([200, 'slow']);
    expect(await signIn('caio', PASSWORD)).toEqual([200, 'at once']);
    // One try is one, however its header is written.
    await Promise.all(Array.from({ length: 30 }, (_, n) => basic(`${' '.repeat(n)}gil@moradix.test:errada`).get('users/me')));
    expect(await signIn('gil', 'outra')).toEqual([401, 'at once']);
  });
});

describe('an account', () => {
  it('is made, used at once, and activated by a link that works once', async () => {
    const body = {
      email: 'Nova@Moradix.test',
      login: 'nova@moradix.test',
      password: 'abcd',
      signupStep: 1,
      isSystemAdmin: true,
      condosOwner: [HOME],
    };
    expect((await service.with('Basic ').post('users/', { ...body, firstName: 'x'.repeat(10_000) })).status, 'far too long').toBe(413);
    expect((await service.with('Basic ').post('users/', body)).body._id).toBeTruthy();
    expect((await service.with('Basic ').post('users/', body)).body.error).toMatch(/^E11000 duplicate key error collection:/);
    const nova = as('nova', 'abcd');
    expect((await nova.get('users/me')).body).toMatchObject({
      email: 'nova@moradix.test',
      activated: false,
      isSystemAdmin: false,
      condosOwner: [],
    });
    const { link } = await lastMail();
    // Mail programs look at links before anybody taps them.
    for (const method of ['HEAD', 'GET']) expect((await fetch(link, { method })).status).toBe(200);
    expect((await nova.get('users/me')).body.activated).toBe(false);
    expect(await (await fetch(link, { method: 'POST' })).text()).toContain('Conta ativada');
    expect((await service.with().put(`users/activate?activationKey=${keyOf({ link })}`)).status).toBe(400);
    expect((await nova.get('users/me')).body.activated).toBe(true);
  });

  it('can be taken from whoever has made it with the address of somebody else', async () => {
    await service.with().post('users', { email: 'dora@moradix.test', password: 'alheia' });
    const { link } = await lastMail();
    expect(await (await fetch(link)).text()).toContain(`href="/?activationKey=${keyOf({ link })}"`);
    await service.with().put(`users/activate?activationKey=${keyOf({ link })}`, { password: 'minha' });
    expect([(await as('dora', 'alheia').get('users/me')).status, (await as('dora', 'minha').get('users/me')).status]).toEqual([401, 200]);
  });

  it('begins with an invitation that names condo and sender, works for weeks, and leads on once it is used or too old', async () => {
    const leadsTo = async (link: string) => (await fetch(link, { redirect: 'manual' })).headers.get('location');
    await as('ana').post(`condos/${HOME}/users`, { email: 'rui@moradix.test', firstName: 'Rui', lastName: 'Paz' });
    const late = await lastMail();
    expect(late.subject).toBe('Ana Lima convidou você para Aurora');
    vi.setSystemTime(Date.now() + 31 * 24 * 3600_000);
    expect(await (await fetch(late.link)).text()).toContain('Receber novo link');
    const pages: string[] = [];
    while (pages.length < 6) pages.push(await (await fetch(late.link, { method: 'POST' })).text());
    expect([pages[4], pages[5]]).toEqual([expect.stringContaining('<h1>E-mail enviado'), expect.stringContaining('<h1>E-mail já enviado')]);
    const { subject, link } = await lastMail();
    expect(subject).toBe(late.subject);
    vi.setSystemTime(Date.now() + 29 * 24 * 3600_000);

    expect(await leadsTo(link)).toBe(`/?invitation=${keyOf({ link })}`);
    const invitation = `users/invitation?activationKey=${keyOf({ link })}`;
    expect((await service.with().get(invitation)).body).toEqual({
      email: 'rui@moradix.test',
      firstName: 'Rui',
      condo: 'Aurora',
      sender: 'Ana Lima',
    });
    await service.with().put(`users/activate?activationKey=${keyOf({ link })}`, { password: 'abcd' });
    expect((await as('rui', 'abcd').get('users/me')).status).toBe(200);
    vi.useRealTimers();
    for (const used of [late.link, link]) expect(await leadsTo(used)).toBe('/');
    expect((await service.with().get(invitation)).status).toBe(400);
  });

  it('gets a new password by e-mail', async () => {
    expect((await service.with().get('users/nobody@x.yy/reset/')).body.error).toContain('not found');
    await service.with().get('users/gil@moradix.test/reset/');
    const path = `users/activate?activationKey=${keyOf(await lastMail())}`;
    expect((await service.with('Basic ').put(path, { password: 'abc' })).status).toBe(400);
    expect((await service.with('Basic ').put(path, { password: 'outra' })).status).toBe(200);
    expect((await service.with('Basic ').put(path, { password: 'mais' })).status).toBe(400);
    expect((await as('gil', 'outra').get('users/me')).status).toBe(200);
    expect((await as('gil').get('users/me')).status).toBe(401);
  });

  it('gets only so many mails a day that anybody can ask for, and the links in them work', async () => {
    const mailsOf = async (kind: string) => {
      const statuses: number[] = [];
      while (statuses.length < 7) statuses.push((await service.with().get(`users/olga@moradix.test/${kind}`)).status);
      expect(statuses).toEqual([200, 200, 200, 200, 200, 429, 429]);
      return (await service.with().get('/outbox.json')).body.filter(({ to }: { to: string }) => to === 'olga@moradix.test');
    };
    expect(await mailsOf('reactivate')).toHaveLength(5);
    const mails = (await mailsOf('reset')).slice(0, 5);
    expect(mails.map(({ subject }: { subject: string }) => subject)).toEqual(Array(5).fill('Redefina sua senha'));
    const path = `users/activate?activationKey=${keyOf(mails[4])}`;
    expect((await service.with().put(path, { password: 'nova' })).status).toBe(200);
    const invite = async (name: string) => {
      const { _id } = (await as(name).post('condos', { name: 'Novo' })).body;
      return (await as(name).post(`condos/${_id}/users`, { email: 'longe@moradix.test', firstName: 'Zoé' })).status;
    };
    const invited: number[] = [];
    while (invited.length < 6) invited.push(await invite('nina'));
    expect([...invited, await invite('ana')], 'from one person, however many condos').toEqual([200, 200, 200, 200, 200, 429, 200]);
  });

  it('is changed by its owner alone, who sets nothing but the own data', async () => {
    expect((await as('ana').put('users/bruno', { firstName: 'X' })).status).toBe(403);
    expect((await as('bruno').put('users/bruno', { lastName: 'x'.repeat(101) })).status).toBe(400);
    await as('bruno').put('users/bruno', {
      occupation: 'Professor',
      params: { notifications: { 'COMMENT-NEW': { push: false, email: false } } },
    });
    await as('bruno').put('users/bruno', {
      condosAdmin: [HOME],
      isSystemAdmin: true,
      email: 'x@y.zz',
      params: { notifications: { 'PET-NEW': { push: true, email: true } } },
    });
    const { body } = await as('bruno').get('users/me');
    expect(body).toMatchObject({ occupation: 'Professor', condosAdmin: [], isSystemAdmin: false, email: 'bruno@moradix.test' });
    expect(Object.keys(body.params.notifications)).toEqual(['COMMENT-NEW', 'PET-NEW']);
  });

  it('leaves no trace but the name’s place when it is deleted', async () => {
    const form = new FormData();
    form.append('file', new Blob(['face'], { type: 'image/png' }), 'face.png');
    const [portrait] = (await as('bruno').post('files/upload', form)).body;
    const [friend] = (await as('bruno').post('files/upload', form)).body;
    await as('bruno').put('users/bruno', { picture: portrait._id });
    await as('bruno').post('users/bruno/contacts', { firstName: 'Lia', picture: friend._id });
    expect((await fetch(portrait.url)).status).toBe(200);
    await as('bruno').delete('users/me');
    for (const { url } of [portrait, friend]) await expect.poll(async () => (await fetch(url)).status).toBe(404);
    expect((await as('bruno').get('users/me')).body.error).toMatch(/^UNREGISTERED_USER/);
    expect((await as('ana').get(`condos/${HOME}/residences/u101`)).body).toMatchObject({ users: [] });
    expect((await as('ana').get(`condos/${HOME}/residences/u101`)).body.voter).toBeUndefined();
    expect((await service.with().post('users/', { email: 'bruno@moradix.test', password: 'abcd' })).status).toBe(200);
  });
});
