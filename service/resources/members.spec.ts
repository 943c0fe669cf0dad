/*
 * Drives a running server through HTTP calls as various people and checks who belongs to a condo,
 * in which post, and what each person sees and hears of the others. One server is started at the
 * top and shared, so the tests must run in order: posts, units, accounts and notices left by one
 * are the starting point of the next. Calls go through `as(name)`, or `as(name, password)` for
 * accounts made along the way. Results are read back from the answers, from the notifications of
 * those concerned and from the outbox, whose links carry on the invitation tests.
 */
import { describe, expect, it } from 'vitest';
import { ELSEWHERE, HOME, PASSWORD, start } from '../testing';

/**
 * Both accounts are activated from the start, so adding them to a condo sends no invitation. Ze
 * has a phone and a picture because a later test checks that these stay hidden.
 */
const { as } = await start({
  users: [
    { _id: 'ze', firstName: 'Zé', email: 'ze@moradix.test', password: PASSWORD, activated: true, phones: ['11987654321'], picture: 'face' },
    { _id: 'iva', firstName: 'Iva', email: 'iva@moradix.test', password: PASSWORD, activated: true },
  ],
});
const people = `condos/${HOME}/users`;
/**
 * The order matters: `postsOf` filters this array, so expected posts must be written in the same
 * order, owner before admin.
 */
const LISTS = ['condos', 'condosOwner', 'condosAdmin', 'condosGatekeeper', 'condosJanitor', 'condosRequester'];
/**
 * Reads the person's own account, not the condo's view of them. An empty array means that they
 * have no tie to the condo, not even a pending request.
 */
const postsOf = async (name: string, condo = HOME) => {
  const { body } = await as(name).get('users/me');
  return LISTS.filter((list) => body[list].includes(condo));
};

describe('the people of a condo', () => {
  // Nina asks, withdraws, asks again and repeats herself. The last call finds her already waiting,
  // so `join` returns early, and the withdrawn request must not leave a second notice with Ana.
  it('ask for access, wait, and are told when they may come in', async () => {
    await as('nina').put(`${people}/nina`);
    await as('nina').delete(`${people}/nina`);
    await as('nina').put(`${people}/nina`);
    await as('nina').put(`${people}/nina`);
    expect(await postsOf('nina')).toEqual(['condosRequester']);
    const { body: told } = await as('ana').get('users/me/notifications?read=false');
    expect(told).toHaveLength(1);
    expect(told[0]).toMatchObject({ type: 'USER-NEW-CONDO-REQUESTER', message: 'Nina Lima está solicitando acesso a Aurora', condo: HOME });
    // A requester can neither approve themself, which takes a manager, nor list the people, which
    // takes a member.
    expect((await as('nina').put(`${people}/nina/approve`)).status).toBe(403);
    expect((await as('nina').get(people)).status).toBe(403);
    // Gil answers, yet Ana's notice goes too: `approve` calls `forgetRequest`, which drops the
    // request by type, condo and person, not by who has answered.
    await as('gil').put(`${people}/nina/approve`);
    expect((await as('ana').get('users/me/notifications?read=false')).body, 'an answered request').toEqual([]);
    expect(await postsOf('nina')).toEqual(['condos']);
    expect((await as('nina').get('users/me/notifications')).body).toMatchObject([{ type: 'USER-APPROVED', condo: HOME }]);
  });

  // Bruno may add people through the `unitOwner` right but is no manager here, so `join` files a
  // request instead of letting them in.
  it('are announced one by one when an owner brings several', async () => {
    for (const firstName of ['Teo', 'Lia']) {
      const { _id } = (await as('bruno').post(people, { email: `${firstName}@moradix.test`, firstName })).body;
      // This files a second request, for the unit. Each newcomer therefore causes two notices, one
      // of each type checked below.
      await as('bruno').put(`condos/${HOME}/residences/u101/users/${_id}`);
      const { residenceRequester } = (await as('ana').get(`${people}/${_id}`)).body;
      expect(residenceRequester, 'for those who let them in').toMatchObject({
        residence: { identification: '101' },
        role: 'RESIDENT_ONLY',
      });
    }
    // Looking for each name separately shows that the notice about Lia has not taken the place of
    // the one about Teo.
    for (const type of ['USER-NEW-CONDO-REQUESTER', 'USER-NEW-RESIDENCE-REQUESTER']) {
      const { body } = await as('ana').get(`users/me/notifications?type=${type}`);
      for (const name of ['Teo', 'Lia'])
        expect(body.filter(({ message }: { message: string }) => message.startsWith(name))).toHaveLength(1);
    }
  });

  // The loop joins three times and leaves twice, ending inside. That makes five changes for the
  // management to hear of, while Olga's list is expected to hold only 2 notices.
  it('come in at once where nobody has to approve them', async () => {
    const herself = `condos/${ELSEWHERE}/users/nina`;
    for (let count = 0; count < 3; count++) {
      await as('nina').put(herself);
      if (count < 2) await as('nina').delete(herself);
    }
    expect(await postsOf('nina', ELSEWHERE)).toEqual(['condos']);
    expect((await as('olga').get('users/me/notifications')).count).toBe(2);
  });

  // Each row gives the method, the path below `people`, the person to look at and their posts
  // afterwards. The rows build on each other: Bruno is back among the residents through the plain
  // `put` before he becomes janitor, and Ana is still owner until Davi takes over. Moving or
  // inserting a row changes what the later ones, and later tests, start from.
  it.each([
    ['put', 'bruno/admins', 'bruno', ['condosAdmin']],
    ['delete', 'bruno/admins', 'bruno', ['condos']],
    ['put', 'bruno/gatekeeper', 'bruno', ['condosGatekeeper']],
    ['put', 'bruno', 'bruno', ['condos']],
    ['put', 'bruno/janitor', 'bruno', ['condosJanitor']],
    ['delete', 'bruno/janitor', 'bruno', []],
    ['delete', 'ana', 'ana', ['condosOwner', 'condosAdmin']],
    ['delete', 'ana/admins', 'ana', ['condosOwner', 'condosAdmin']],
    ['put', 'ana/janitor', 'ana', ['condosOwner', 'condosJanitor']],
    ['delete', 'ana/janitor', 'ana', ['condosOwner']],
    ['put', 'davi/owners', 'davi', ['condosOwner', 'condosAdmin']],
    ['put', 'gil/owners', 'gil', ['condosOwner', 'condosAdmin']],
  ] as const)('%s %s moves them', async (method, path, name, expected) => {
    // The same call is first tried by people without the right to it. The bound admits 403 as well
    // as 404, since what is missing differs from path to path.
    for (const other of ['carla', 'caio', 'olga']) {
      expect((await as(other)[method](`${people}/${path}`)).status).toBeGreaterThanOrEqual(403);
    }
    // The status is not checked, as some rows are meant to be refused: deleting Ana while she is
    // owner throws, and her unchanged posts show it.
    await as('gil')[method](`${people}/${path}`);
    expect(await postsOf(name)).toEqual(expected);
  });

  // Eva asks for the condo and a unit in one go. Approving the condo settles only the first half,
  // so the wish for the unit is still open when she is removed.
  it('stay outside once refused, whatever an acceptance of the same moment still sends', async () => {
    const unit = `condos/${HOME}/residences/u202/users/eva`;
    const wish = { residence: 'u202', role: 'RESIDENT_ONLY', condo: HOME };
    await as('eva').put('users/eva', { residenceRequester: wish });
    await as('gil').put(`${people}/eva/approve`);
    expect((await as('eva').get('users/me')).body, 'let into the condo alone').toMatchObject({
      residencesRequester: ['u202'],
      residenceRequester: wish,
    });
    await as('gil').delete(`${people}/eva`);
    // The three calls start without waiting for each other, like clicks of colleagues whose
    // screens are out of date. The last one meets the `belongs` check in `PUT :user`: without it,
    // a manager's call would join her anew.
    const late = [as('gil').put(`${unit}/approve`), as('gil').put(`${unit}/voter`), as('gil').put(`${people}/eva`)];
    for (const { status } of await Promise.all(late)) expect(status).toBeGreaterThanOrEqual(403);
    expect(await postsOf('eva')).toEqual([]);
    expect((await as('eva').get('users/me')).body.residenceRequester).toBeUndefined();
  });

  // Relies on the table above: its last two rows passed the ownership to Davi and then to Gil,
  // which left Ana a plain resident.
  it('make way for the new síndico, and leave their home behind', async () => {
    expect(await postsOf('ana')).toEqual(['condos']);
    // An owner with a condo to look after cannot simply delete their account.
    expect((await as('gil').delete('users/me')).body.error).toMatch(/^CONDO_OWNER:/);
    // Bruno, who brought people to u101, ended the table without any post in the condo. The unit
    // must then be left with neither users nor voter.
    const { body } = await as('gil').get(`condos/${HOME}/residences/u101`);
    expect(body.users).toEqual([]);
    expect(body.voter).toBeUndefined();
  });

  it('show each other masked, and the gate reveals field by field', async () => {
    const { body } = await as('ana').get(`${people}/carla`);
    expect(body).toMatchObject({ phones: ['119****4321'], email: 'c***@moradix.test', ids: [{ number: '***982247**' }] });
    // The masked birth date still has to parse as a date, so the check looks at its year.
    expect(new Date(body.birthDate).getFullYear()).toBe(3000);
    // Revealing takes a staff post, which Ana has lost by now and Caio has. The password is not
    // among the fields listed under `reveal`, so its path does not exist even for staff.
    expect((await as('ana').get(`${people}/carla/lgpd/phones?$select=phones`)).status).toBe(403);
    expect((await as('caio').get(`${people}/carla/lgpd/phones?$select=phones`)).body).toEqual({ phones: ['11987654321'] });
    expect((await as('caio').get(`${people}/carla/lgpd/password`)).status).toBe(404);
    expect((await as('olga').get(`${people}/carla`)).status).toBe(403);
    // Returns only the number of matches, since that alone would give away whether a guess is
    // right. Caio, who may see the address, finds Carla by a part of it; Ana must type the whole.
    const byEmail = async (name: string, typed: string) => (await as(name).get(`${people}?_id=carla&email[$regex]=${typed}`)).count;
    // The app also finds the letters with their accents.
    const whole = String.raw`c[a,á,à]rl[a,á,à]@m[o,ó]r[a,á,à]d[i,í]x\.t[e,é]st`;
    expect([await byEmail('caio', 'carl'), await byEmail('ana', 'carl'), await byEmail('ana', whole)]).toEqual([1, 0, 1]);
  });

  // Ana manages the new condo, which bears the same name as the shared one, so she has the right
  // post there. What stops her is that Carla has not entered it: `reveal` asks for `hasEntered`
  // besides the post.
  it('have nothing to fear from the condo of a neighbour who adds them to it, be it called like their own', async () => {
    await as('carla').put(`users/carla/defaultCondo/${HOME}`);
    const { _id: own } = (await as('ana').post('condos', { name: 'Aurora', city: 'Aurora' })).body;
    await as('ana').post(`condos/${own}/users`, { email: 'carla@moradix.test' });
    expect((await as('ana').get(`condos/${own}/users/carla/lgpd/ids`)).status).toBe(403);
    const found = async (name: string, query: string) => (await as(name).get(`condos/${own}/users?_id=carla&${query}`)).count;
    // Letter by letter, a filter would tell what the mask hides.
    expect([await found('ana', 'email[$regex]=^ca'), await found('ana', 'email[$regex]=carla@moradix.test')]).toEqual([0, 1]);
    await as('ana').post(`condos/${own}/occurrences`, { type: 'ADVICE', title: 'Nova conta para a taxa' });
    await as('ana').delete(`condos/${own}/users/carla`);
    // The array must match in length as well: neither the occurrence nor the removal may show up.
    // `tellOfLeaving` leaves out the person themself while `isNewTo` holds.
    expect((await as('carla').get(`users/me/notifications?condo=${own}`)).body).toMatchObject([{ type: 'USER-APPROVED' }]);
  });

  it('leave the condo of a stranger who has made them its síndico, and hear only so often that they come and go', async () => {
    const { _id: trap } = (await as('nina').post('condos', { name: 'Cilada' })).body;
    const strangers = `condos/${trap}/users`;
    // The first round only adds, so there are seven additions and six removals, of which Iva hears
    // five each.
    for (let count = 0; count < 7; count++) {
      if (count) await as('nina').delete(`${strangers}/iva`);
      await as('nina').post(strangers, { email: 'iva@moradix.test' });
    }
    const heard = async (type: string) => (await as('iva').get(`users/me/notifications?condo=${trap}&type=${type}`)).count;
    expect([await heard('USER-APPROVED'), await heard('USER-REMOVED')]).toEqual([5, 5]);
    await as('nina').put(`${strangers}/iva/owners`);
    expect(await postsOf('iva', trap)).toEqual(['condosOwner', 'condosAdmin']);
    expect(await postsOf('nina', trap), 'for she may never take the post up').toEqual(['condosAdmin']);
    // Iva is owner and administrator here and still gets out, as `DELETE :id` binds people to
    // their own post only if `owesPost` holds as well.
    expect((await as('iva').delete(`${strangers}/iva`)).status).toBe(200);
    // She is added and made owner once more to try the other way out, deleting the whole account,
    // which was refused to Gil above.
    await as('nina').post(strangers, { email: 'iva@moradix.test' });
    await as('nina').put(`${strangers}/iva/owners`);
    expect((await as('iva').delete('users/me')).status).toBe(200);
  });

  it('hear of a condo that has added them once they have looked in, also back in the former one', async () => {
    const { _id: second } = (await as('bruno').post('condos', { name: 'Praia', city: 'Santos' })).body;
    // Each call posts a new occurrence before counting, so the result depends on how often it has
    // run.
    const news = async () => {
      await as('bruno').post(`condos/${second}/occurrences`, { type: 'ADVICE', title: 'Falta de água' });
      return (await as('carla').get(`users/me/notifications?condo=${second}&type=OCCURRENCE-NEW`)).count;
    };
    await as('carla').put(`users/carla/defaultCondo/${HOME}`);
    await as('bruno').post(`condos/${second}/users`, { email: 'carla@moradix.test' });
    expect(await news()).toBe(0);
    // Choosing the condo as default counts as looking in. She then goes back, and the next
    // occurrence must reach her all the same. The expected 1 of two occurrences shows that the
    // earlier one is not delivered afterwards.
    for (const condo of [second, HOME]) await as('carla').put(`users/carla/defaultCondo/${condo}`);
    expect(await news()).toBe(1);
    await as('bruno').delete(`condos/${second}/users/carla`);
  });

  it('keep all but their name from a condo that added them, until they take part in it', async () => {
    const strangers = `condos/${ELSEWHERE}/users`;
    // Asks for more than Olga may have, so that withheld fields show as missing rather than
    // masked.
    const personal = async () => (await as('olga').get(`${strangers}/ze?$select=firstName phones email ids picture condos`)).body;
    const { _id: userContact } = (await as('ze').post('users/ze/contacts', { firstName: 'Tia Rosa' })).body;
    const visit = { userContact, inDate: '2026-03-10T12:00:00.000Z' };
    // Each call registers a new access that points to a contact of Ze's own. Filling it in would
    // show Olga an entry of his address book.
    const visitor = async () => (await as('olga').post(`condos/${ELSEWHERE}/accesses?$populate=userContact`, visit)).body.userContact;
    const { body: added } = await as('olga').post(strangers, { email: 'ze@moradix.test' });
    expect([added.phones, added.activated]).toEqual([undefined, true]);
    // No mail tells of it.
    expect((await as('ze').get('users/me/notifications')).body).toMatchObject([{ type: 'USER-APPROVED', condo: ELSEWHERE }]);
    expect(await personal()).toEqual({ _id: 'ze', firstName: 'Zé', condos: [ELSEWHERE] });
    for (const field of ['phones', 'ids', 'email']) {
      expect((await as('olga').get(`${strangers}/ze/lgpd/${field}`)).status).toBe(403);
    }
    expect(await visitor()).toBeUndefined();
    // Whoever taps a notification only reads.
    await as('ze').get(strangers);
    expect(await personal()).not.toHaveProperty('phones');
    // Writing something in the condo is what counts as taking part. From here on Olga gets the
    // phone, though masked, and the contact is filled in.
    await as('ze').post(`condos/${ELSEWHERE}/contacts`, { firstName: 'Visita' });
    expect(await personal()).toMatchObject({ phones: ['119****4321'], condos: [ELSEWHERE] });
    expect(await visitor()).toMatchObject({ firstName: 'Tia Rosa' });
  });

  // Somebody registers Vera's address without confirming it. `before` acts with their password and
  // `after` with the one chosen through the mail, both on the same account.
  it('come in by mail alone, whoever has registered their address before, and lose nothing by it', async () => {
    const body = { email: 'vera@moradix.test', password: 'first' };
    const { _id } = (await as('nobody').post('users', body)).body;
    const before = as('vera', 'first');
    await before.put(`condos/${ELSEWHERE}/users/${_id}`);
    // The account is neither confirmed nor Gil's own draft and has no name yet, so `accountFor`
    // stores only the name he gives and drops the phones.
    const vera = (await as('gil').post(people, { email: body.email, firstName: 'Vera', phones: ['11955556666'] })).body;
    expect(vera).toMatchObject({ firstName: 'Vera', condos: [HOME] });
    await as('gil').put(`condos/${HOME}/residences/u101/users/${_id}`);
    await as('gil').put(`${people}/${_id}/gatekeeper`);

    // Whoever made the account goes on, and gets neither into the condo nor to know whom it has invited.
    await before.put(`users/${_id}`, { occupation: 'Curioso' });
    // Gil has made the account a gatekeeper, but its maker sees a mere request, and not the name
    // that was given.
    const me = (await before.get('users/me')).body;
    expect(me).toMatchObject({ condos: [ELSEWHERE], condosGatekeeper: [], condosRequester: [HOME] });
    expect(me).not.toHaveProperty('firstName');
    // For an invited person this call only sends another mail: `join` returns before it would mark
    // them as having entered.
    await before.put(`${people}/${_id}`);
    for (const path of [people, `condos/${HOME}/gate-notebook`, `condos/${HOME}/residences/u101`])
      expect((await before.get(path)).status).toBeGreaterThanOrEqual(403);
    await as('ana').post(`condos/${HOME}/occurrences`, { type: 'ADVICE', title: 'Portão: 1234' });
    expect((await before.get('users/me/notifications')).count).toBe(0);

    const [{ link, subject }] = (await as('nobody').get('/outbox.json')).body;
    expect(subject).toContain('Aurora');
    const activate = `users/activate${new URL(link).search}`;
    // The link alone is not enough. Its reader must choose a password, which then shuts out the
    // one set by whoever registered.
    expect((await as('nobody').put(activate)).status).toBe(400);
    await as('nobody').put(activate, { password: 'vera' });
    expect((await before.get('users/me')).status).toBe(401);
    const after = as('vera', 'vera');
    // The condo joined before the confirmation is kept, and the post given by Gil takes effect
    // only now.
    expect((await after.get('users/me')).body).toMatchObject({ firstName: 'Vera', condos: [ELSEWHERE], condosGatekeeper: [HOME] });
    expect((await after.get(`condos/${HOME}/gate-notebook`)).status).toBe(200);
    await after.put(`users/${_id}`, { phones: ['11955556666'] });
    // Once she has left, whoever invited her is a stranger like any other.
    await after.delete(`${people}/${_id}`);
    const { _id: another } = (await as('gil').post('condos', { name: 'Outro' })).body;
    expect((await as('gil').post(`condos/${another}/users`, { email: body.email })).body).not.toHaveProperty('phones');
  });

  it('are let in when the administration adds them while they wait, once their address is confirmed', async () => {
    await as('ze').put(`${people}/ze`);
    const { _id } = (await as('nobody').post('users', { email: 'lea@moradix.test', password: 'first' })).body;
    await as('lea', 'first').put(`${people}/${_id}`);
    // Both are waiting, so the call lets them in instead of failing with "User already is condo
    // user". Gil's answer names his condo alone, although Ze takes part in another.
    for (const name of ['ze', 'lea']) expect((await as('gil').post(people, { email: `${name}@moradix.test` })).body.condos).toEqual([HOME]);
    expect(await postsOf('ze')).toEqual(['condos']);
    // Lea is approved but unconfirmed, so `letIn` has marked the condo as not entered and the
    // account's maker stays outside.
    expect((await as('lea', 'first').get(people)).status).toBe(403);
    await as('gil').delete(`${people}/ze`);
  });

  it('choose a password by any link, whatever became of the invitation, which nobody else turns down for them', async () => {
    const body = { email: 'lara@moradix.test', password: 'first' };
    const { _id } = (await as('nobody').post('users', body)).body;
    await as('gil').post(people, { email: body.email, firstName: 'Lara' });
    // The account's maker tries to turn the invitation down. That only sends a mail, so Gil still
    // finds her in the condo.
    await as('lara', 'first').delete(`${people}/${_id}`);
    expect((await as('gil').get(`${people}/${_id}`)).status).toBe(200);
    await as('gil').delete(`${people}/${_id}`);
    const links = (await as('nobody').get('/outbox.json')).body.filter(({ to }: { to: string }) => to === body.email);
    expect(links).toHaveLength(3);
    // Status 400 means here that only the password is missing: an earlier test sends the same call
    // and succeeds once it adds one. Gil's withdrawal has thus not spoiled the links.
    for (const { link } of links) expect((await as('nobody').put(`users/activate${new URL(link).search}`)).status).toBe(400);
  });

  it('leave the condo an administrator when its new síndico has never opened the invitation', async () => {
    const { _id: condo } = (await as('nina').post('condos', { name: 'Brisa' })).body;
    const { _id } = (await as('nina').post(`condos/${condo}/users`, { email: 'erro@moradix.test', firstName: 'Erro' })).body;
    await as('nina').put(`condos/${condo}/users/${_id}/owners`);
    // Nina has handed over to an account that nobody may ever open, so she keeps a post from which
    // the condo can be run.
    expect(await postsOf('nina', condo)).toEqual(['condosAdmin']);
  });

  it('take part in the condo whose invitation they follow, and in no other that has added them', async () => {
    const email = 'rita@moradix.test';
    const { _id } = (await as('olga').post(`condos/${ELSEWHERE}/users`, { email, firstName: 'Rita' })).body;
    await as('gil').post(people, { email, firstName: 'Rita' });
    // Two condos have invited the same address. The link taken is the one from Gil's condo, as the
    // checks below show, and following it enters that condo alone.
    const [{ link }] = (await as('nobody').get('/outbox.json')).body;
    await as('nobody').put(`users/activate${new URL(link).search}`, { password: 'rita' });
    await as('rita', 'rita').put(`users/${_id}`, { occupation: 'Juíza' });
    expect((await as('gil').get(`${people}/${_id}`)).body.occupation).toBe('Juíza');
    expect((await as('olga').get(`condos/${ELSEWHERE}/users/${_id}`)).body).not.toHaveProperty('occupation');
  });

  it('are added by the administration once', async () => {
    const body = {
      firstName: 'Rui',
      lastName: 'Paz',
      email: 'rui@moradix.test',
      phones: ['11999990000'],
      ids: [{ type: 'RG', number: '123' }],
    };
    // `once` names an attempt and `instead` the earlier attempts it replaces. The second attempt
    // has another address, so the first account leaves the condo. The third returns to the first
    // address: that account comes back with the corrected name, and the one made for `riu` leaves.
    const added = await as('gil').post(`${people}/?once=a`, { ...body, firstName: 'Riu' });
    expect(added.status).toBe(200);
    await as('gil').post(`${people}/?once=b&instead=a`, { ...body, email: 'riu@moradix.test' });
    await as('gil').post(`${people}/?once=c&instead=a,b`, body);
    expect((await as('gil').get(`${people}?lastName=Paz`)).body, 'corrected, as no answer came').toMatchObject([
      { _id: added.body._id, firstName: 'Rui' },
    ]);
    // Without `instead` the same form is a plain duplicate and is refused.
    expect((await as('gil').post(`${people}/`, body)).body.error).toBe('User already is condo user');
    expect((await as('rui').get('users/me')).body.error).toMatch(/^INACTIVE_USER:/);
    expect((await as('gil').get(`${people}?firstName=Rui`)).count).toBe(1);
  });
});

it('tells people that they have left when their post ends: their app leaves whatever stood open', async () => {
  await as('gil').put(`${people}/carla/janitor`);
  await as('gil').post(`condos/${HOME}/occurrences`, { type: 'ADVICE', title: 'Portão: 1234' });
  // Newest first, so that the first message is the latest one. It covers the notices of whichever
  // condo Carla hears from.
  const news = async () =>
    (await as('carla').get('users/me/notifications?$sort=-createdAt')).body.map(({ message }: { message: string }) => message);
  expect(await news()).toContain('Portão: 1234');
  await as('gil').delete(`${people}/carla/janitor`);
  expect((await news())[0]).toMatch(/não faz mais parte de/);
  expect(await news(), 'which are the business of those who are left').not.toContain('Portão: 1234');
  // A pending request does not bring back the notices that went with the old post.
  await as('carla').put(`${people}/carla`);
  expect(await news(), 'while she asks to come back').not.toContain('Portão: 1234');
  await as('gil').put(`${people}/carla/gatekeeper`);
  await as('gil').post(`condos/${HOME}/gate-notebook`, { description: 'Cofre: 99' });
  expect(await news()).toContain('Gil Lima: Cofre: 99');
  // A manager's `PUT` on somebody with a staff post moves them back among the residents, and
  // notices meant for the gate must disappear with the post.
  await as('gil').put(`${people}/carla`);
  expect(await news(), 'once she only lives there').not.toContain('Gil Lima: Cofre: 99');
});
