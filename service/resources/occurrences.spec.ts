/*
 * Checks over the service's own routes who may see, create, change and close occurrences, and who
 * is notified of it. One started service with one set of records serves the whole run, so what a
 * test changes is still there for the next ones. Tests therefore have to keep their order, and
 * later ones filter by a title such as `Caixa` or `Multa` to find their own records.
 */
import { describe, expect, it } from 'vitest';
import { HOME, start } from '../testing';

const day = (offset: number) => new Date(Date.now() + offset * 86_400_000).toISOString();
const gate = (_id: string, values: object) => ({ _id, condo: HOME, type: 'GATE', title: _id, ...values });
/**
 * The voter of `shared`, gil, isn't among its users, and neither is carla in `let`, though she is
 * a user of another unit. The parcel test needs both cases.
 */
const { as, pushesTo } = await start({
  residences: [
    { _id: 'shared', condo: HOME, identification: '303', users: ['bruno', 'carla'], voter: 'gil' },
    { _id: 'let', condo: HOME, identification: '404', users: ['bruno'], voter: 'carla' },
  ],
  occurrences: [
    { _id: 'private', condo: HOME, type: 'PRIVATE', createdBy: 'bruno', residence: 'shared' },
    { _id: 'notice', condo: HOME, type: 'ADVICE', createdBy: 'ana' },
    gate('parcel', { subType: 'DELIVERY', createdBy: 'caio', viewers: { users: [], residences: ['u101'] } }),
    gate('noise', { subType: 'NOISE', createdBy: 'bruno', residence: 'u101' }),
    gate('other', { subType: 'OTHER', createdBy: 'bruno', residence: 'u101' }),
    gate('ahead', { subType: 'ACCESS', createdBy: 'bruno', residence: 'u101', startDate: day(1), endDate: day(2) }),
    gate('running', { subType: 'ACCESS', createdBy: 'bruno', residence: 'u101', startDate: day(-1), endDate: day(1) }),
  ],
});
const list = `condos/${HOME}/occurrences`;

describe('an occurrence', () => {
  // Carla is a user of `shared`, the unit of `private`, and still doesn't see it: the unit alone
  // doesn't open a private record to a housemate.
  it.each([
    ['ana', 'ahead noise notice other parcel private running'],
    ['caio', 'ahead noise notice other parcel running'],
    ['davi', 'ahead noise notice other parcel running'],
    ['bruno', 'ahead noise notice other parcel private running'],
    ['carla', 'notice'],
  ])('is shown to those it concerns: %s', async (name, expected) => {
    const { body, count } = await as(name).get(`${list}?$select=title`);
    expect(
      body
        .map(({ _id }: { _id: string }) => _id)
        .sort()
        .join(' '),
    ).toBe(expected);
    expect(count).toBe(body.length);
    // Asked for by id, a hidden record answers 404, not 403, so the answer doesn't confirm that it
    // exists.
    if (!expected.includes('private')) expect((await as(name).get(`${list}/private`)).status).toBe(404);
  });

  const edit = { title: 'x' };
  // Both names belong to `OF_CLOSING`, so this body needs just the right to close. With `title`
  // added it needs the right to edit as well, which is why gil gets 403 for the mix and 200
  // without it.
  const close = { status: 'CLOSED', closingDetails: '' };
  const cancel = { status: 'CANCELED' };
  // The rows build on one another. Once gil has closed `private`, the edit that bruno could make
  // before answers 409. A visit turns on the time: `running` began yesterday and ends tomorrow, so
  // its author may cancel but not edit it, and for `ahead`, which starts tomorrow, it's the other
  // way round.
  it.each([
    ['private', edit, 'ana', 403],
    ['private', edit, 'bruno', 200],
    ['private', { params: { commentsModeration: 'NONE' } }, 'bruno', 403],
    ['private', { ...close, ...edit }, 'gil', 403],
    ['private', close, 'gil', 200],
    ['private', { params: { commentsModeration: 'NONE' } }, 'gil', 409],
    ['private', edit, 'bruno', 409],
    ['notice', edit, 'carla', 403],
    ['notice', edit, 'gil', 200],
    ['parcel', edit, 'bruno', 403],
    ['parcel', edit, 'davi', 200],
    ['parcel', close, 'bruno', 403],
    ['parcel', close, 'davi', 200],
    ['parcel', cancel, 'caio', 409],
    ['noise', edit, 'bruno', 403],
    ['noise', cancel, 'caio', 403],
    ['noise', close, 'caio', 200],
    ['other', edit, 'caio', 403],
    ['other', cancel, 'bruno', 200],
    ['running', edit, 'bruno', 403],
    ['running', close, 'ana', 403],
    ['running', cancel, 'ana', 403],
    ['running', cancel, 'bruno', 200],
    ['ahead', cancel, 'bruno', 403],
    ['ahead', edit, 'bruno', 200],
  ])('%s takes %j from %s: %i', async (id, body, name, status) => expect((await as(name).put(`${list}/${id}`, body)).status).toBe(status));

  it('is numbered, announced, and liked once by each', async () => {
    expect((await as('bruno').post(list, { type: 'ADVICE', title: 'x' })).status).toBe(403);
    const first = await as('ana').post(list, { type: 'ADVICE', title: 'Água', status: 'CLOSED', likers: ['gil'], createdBy: 'gil' });
    const second = await as('ana').post(list, { type: 'ADVICE', title: 'Luz' });
    expect(first.body).toMatchObject({ status: 'OPENED', likers: [], createdBy: 'ana' });
    expect(second.body.protocolSeq).toBe(first.body.protocolSeq + 1);
    expect(
      (await as('carla').get('users/me/notifications?$populate[0][path]=occurrence&$populate[0][select]=type&$sort=-createdAt')).body,
    ).toMatchObject([{ occurrence: { type: 'ADVICE' } }, { occurrence: { type: 'ADVICE' } }]);
    await as('carla').put(`${list}/${first.body._id}/like`);
    await as('carla').put(`${list}/${first.body._id}/like`);
    const { body } = await as('ana').get(`${list}/${first.body._id}?$populate[0][path]=likers&$populate[0][select]=firstName`);
    expect(body.likers).toEqual([{ _id: 'carla', firstName: 'Carla' }]);
    expect(body.updatedAt).toBeUndefined();
    await as('carla').delete(`${list}/${first.body._id}/like`);
    // Liking again after taking it back gets past the check for known likers and notifies once
    // more, yet ana must find a single notification.
    await as('carla').put(`${list}/${first.body._id}/like`);
    expect((await as('ana').get('users/me/notifications?type=OCCURRENCE-LIKE')).count).toBe(1);
  });

  it('of the gate follows on every phone there, also on another one of who has made it', async () => {
    // Listening starts before the post, or the push could be missed. It may arrive after the
    // answer, hence the polling of the array that fills up.
    const pushes = await pushesTo('caio');
    const { body } = await as('caio').post(list, { type: 'GATE', subType: 'DELIVERY', viewers: { residences: ['u101'] } });
    await expect.poll(() => pushes).toEqual([{ additionalData: { type: 'GATE-RECORD-CHANGED', record: body._id } }]);
  });

  it('keeps the formatting of a text and nothing that could run', async () => {
    const sent =
      '<b style="color:red;position:fixed">1 &lt; 2</b><img src="x" onerror="a()"><script>a()</script><a href="javascript:a()">b</a> 3 < 4';
    const { body } = await as('ana').post(list, { type: 'ADVICE', title: 'x', descriptionHtml: sent });
    // Of the style, `color` stays and `position` goes; the script vanishes with its content, the
    // link loses its target, and the loose `<` is escaped.
    expect(body.descriptionHtml).toBe('<b style="color:red">1 &lt; 2</b><img src="x" /><a>b</a> 3 &lt; 4');
    expect((await as('ana').post(list, { type: 'ADVICE', title: 'x', descriptionHtml: '3 < 4' })).body.descriptionHtml).toBe('3 < 4');
    // Four characters times 10,000 make 40,000, four times `LONGEST_REPORT`. Notices are exempt
    // from that limit; for a private record both texts are measured, each by itself.
    const minutes = 'Ata '.repeat(10_000);
    expect((await as('ana').post(list, { type: 'ADVICE', description: minutes, descriptionHtml: minutes })).status).toBe(200);
    expect((await as('ana').post(list, { type: 'PRIVATE', description: minutes })).status).toBe(400);
    expect((await as('ana').post(list, { type: 'PRIVATE', descriptionHtml: minutes })).status).toBe(400);
  });

  // The fifth row gets past `mayCreate`, as carla announces a visit for her own unit, and fails in
  // `mayAddress`: a new record has no stored viewers, so `u101` isn't known. Davi passes for a
  // parcel alone, as a janitor.
  it.each([
    ['carla', { subType: 'NOISE', residence: 'u202', viewers: { residences: ['u101'] } }, 403],
    ['carla', { subType: 'OTHER', residence: 'u202' }, 403],
    ['carla', { subType: 'DELIVERY', residence: 'u202' }, 403],
    ['carla', { subType: 'ACCESS', residence: 'u101' }, 403],
    ['carla', { subType: 'ACCESS', residence: 'u202', viewers: { residences: ['u101'] } }, 403],
    ['davi', { subType: 'DELIVERY', viewers: { residences: ['u101'] } }, 200],
    ['davi', { subType: 'NOISE', viewers: { residences: ['u101'] } }, 403],
    ['caio', { subType: 'NOISE', viewers: { residences: ['u101'] } }, 200],
  ])('of the gate comes from those who stand there: %s, %j, %i', async (name, body, status) =>
    expect((await as(name).post(list, { type: 'GATE', title: 'x', ...body })).status).toBe(status),
  );

  it('sends a parcel to the right unit after all', async () => {
    const news = async (name: string) =>
      (await as(name).get(`users/me/notifications?subType=NEW-DELIVERY-OCCURRENCE&message=Caixa&read=false`)).count;
    const parcel = { type: 'GATE', subType: 'DELIVERY', title: 'Caixa', viewers: { residences: ['u101'] } };
    const { body } = await as('caio').post(list, parcel);
    await as('davi').put(`${list}/${body._id}`, { title: 'Caixa' });
    expect([await news('bruno'), await news('carla')]).toEqual([1, 0]);
    // `updated` compares who was concerned before and after: bruno's notification is withdrawn and
    // carla gets a new one.
    await as('davi').put(`${list}/${body._id}`, { viewers: { residences: ['u202'] } });
    expect([await news('bruno'), await news('carla')]).toEqual([0, 1]);
    expect((await as('bruno').get(`${list}/${body._id}`)).status).toBe(404);
    await as('davi').put(`${list}/${body._id}`, { status: 'CLOSED', receivedBy: 'Carla' });
    expect(await news('carla'), 'once it is handed over').toBe(0);
    await as('caio').post(list, { ...parcel, viewers: { residences: ['shared'] } });
    expect([await news('carla'), await news('gil')], 'also the owner, who may live there').toEqual([1, 1]);
    // Carla is the voter of `let` but lives elsewhere, so her count stays at the one from
    // `shared`, while bruno, a user of both units, reaches two.
    await as('caio').post(list, { ...parcel, viewers: { residences: ['let'] } });
    expect([await news('bruno'), await news('carla')], 'not an owner who lives in another one').toEqual([2, 1]);
  });

  it('of the private kind reaches whom it is addressed to after all, and nobody reads on the bell what was wrong', async () => {
    const news = async (name: string) => (await as(name).get('users/me/notifications?message[$regex]=Multa&read=false')).body;
    const send = (marks: string, title: string, unit: string) =>
      as('ana').post(`${list}?once=${marks}`, { type: 'PRIVATE', title, description: 'x', viewers: { residences: [unit] } });
    await send('a', 'Multa de 10', 'u101');
    // The form sent again with `instead=a` must correct the first record: bruno's notification
    // disappears and carla finds the new amount.
    const { body } = await send('b&instead=a', 'Multa de 20', 'u202');
    expect([await news('bruno'), await news('carla')]).toMatchObject([[], [{ message: 'Multa de 20' }]]);
    await as('ana').put(`${list}/${body._id}`, { title: 'Multa de 30' });
    expect(await news('carla')).toMatchObject([{ message: 'Multa de 30' }]);
    await as('gil').delete(`${list}/${body._id}`);
    expect((await send('b&instead=a', 'Multa de 20', 'u202')).status, 'a colleague has deleted it').toBe(404);
  });

  it('of the gate is one, though its form is sent again as another kind', async () => {
    const send = (marks: string, subType: string) =>
      as('caio').post(`condos/${HOME}/occurrences?once=${marks}`, {
        type: 'GATE',
        subType,
        title: 'Aviso',
        viewers: { residences: ['u202'] },
      });
    await send('a', 'DELIVERY');
    // An update can't change the kind, as `check` drops `subType` from it. The parcel has no
    // comments, accesses or votes, so `givesWay` lets it be replaced and a single record is left.
    await send('b&instead=a', 'OTHER');
    expect((await as('caio').get(`condos/${HOME}/occurrences?title=Aviso`)).body).toMatchObject([{ subType: 'OTHER' }]);
  });

  it('of the private kind goes to the management, and to neighbours only where the condo allows it', async () => {
    const report = { type: 'PRIVATE', title: 'Barulho', residence: 'u202' };
    const toBruno = { ...report, viewers: { users: ['bruno'], residences: [] } };
    const listed = async (name: string) => (await as(name).get(`${list}?title=Barulho`)).count;
    expect((await as('carla').post(list, { ...report, residence: 'u101' })).status).toBe(403);
    expect((await as('caio').post(list, report)).status).toBe(403);
    expect((await as('carla').post(list, toBruno)).status).toBe(403);
    const { body } = await as('carla').post(list, report);
    expect([await listed('ana'), await listed('carla'), await listed('bruno')]).toEqual([1, 1, 0]);
    expect((await as('carla').put(`${list}/${body._id}`, { residence: 'u101' })).status).toBe(403);

    await as('ana').put(`condos/${HOME}`, { params: { privateOccurrencesCreation: 'ANYONE' } });
    expect((await as('carla').put(`${list}/${body._id}`, toBruno)).status).toBe(200);
    // Back under the strict setting, bruno may stay addressed because the stored record names him
    // already; `mayAddress` refuses just those who would be added.
    await as('ana').put(`condos/${HOME}`, { params: { privateOccurrencesCreation: 'ONLY_ADMINS' } });
    expect((await as('carla').put(`${list}/${body._id}`, toBruno)).status).toBe(200);
    expect(await listed('bruno')).toBe(1);
  });

  it('that somebody wrote in a post is left to those who hold it now', async () => {
    // The mark joins name and type, so the record of the gate gets `caioGATE`, which the later
    // request names in `instead`.
    const write = async (name: string, body: { type: string; [field: string]: unknown }) =>
      `${list}/${(await as(name).post(`${list}?once=${name}${body.type}`, { title: 'x', ...body })).body._id}`;
    const notice = await write('gil', { type: 'ADVICE' });
    const poll = await write('gil', { type: 'VOTING', votes: [{ text: 'Sim' }] });
    const found = await write('caio', { type: 'GATE', subType: 'OTHER', viewers: { residences: ['u202'] } });
    const visitor = (await as('caio').post(`condos/${HOME}/contacts`, { firstName: 'Rui' })).body._id;
    // The calls run one after another, and the second deletes the poll when it's allowed. The
    // first round must therefore be the refused one.
    const statuses = async () => [
      (await as('gil').put(notice, { title: 'y' })).status,
      (await as('gil').delete(poll)).status,
      (await as('caio').get(found)).status,
      (await as('caio').put(`condos/${HOME}/contacts/${visitor}`, { obs: 'y' })).body.obs,
    ];
    await as('ana').delete(`condos/${HOME}/users/gil/admins`);
    await as('ana').put(`condos/${HOME}/users/caio`);
    // Having written these records no longer helps: `may` asks for a manager for notices and
    // polls, and the gate record is addressed to `u202`, where caio doesn't live.
    expect(await statuses()).toEqual([403, 403, 404, undefined]);
    await as('ana').put(`condos/${HOME}/residences/u101/users/caio`);
    // Caio no longer works at the gate, so his report must not replace the record made there; the
    // last round still finds it.
    const report = await as('caio').post(`${list}?once=late&instead=caioGATE`, { type: 'PRIVATE', title: 'Barulho', residence: 'u101' });
    expect(report.status, 'beside the one of the gate').toBe(200);
    await as('ana').put(`condos/${HOME}/users/gil/admins`);
    await as('ana').put(`condos/${HOME}/users/caio/gatekeeper`);
    expect(await statuses()).toEqual([200, 200, 200, 'y']);
  });

  it('points only to what exists in its condo', async () => {
    expect((await as('ana').post(list, { type: 'PRIVATE', residence: 'casa1' })).status).toBe(400);
    expect((await as('ana').post(list, { type: 'PRIVATE', pictures: ['nothing'] })).status).toBe(400);
  });
});
