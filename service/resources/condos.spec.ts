/*
 * Runs the condo endpoints against a service that is started once for all the tests, with requests
 * sent in the name of different people. It follows a condo from search and creation through its
 * settings and switched-off features to its shared documents. Most tests first change something as
 * one person and then read it back or try it as another, so the order of the calls within a test
 * matters.
 */
import { expect, it } from 'vitest';
import { HOME, start } from '../testing';

/**
 * Its name fits the pattern of the first test as well, so a count of 1 there shows that the brand
 * keeps it out.
 */
const { as } = await start({ condos: [{ _id: 'foreign', name: 'Aurora de outra marca', whiteLabel: 'other' }] });

it('is found by name within the brand, by people without any condo', async () => {
  // The query asks for documents, yet name and params come back: the search puts its own $select
  // over the one that was sent.
  const { body, count } = await as('nina').get('condos/?name[$regex]=[aáâ]ur[oó]r[aá]&name[$options]=i&$select=documents');
  expect(count).toBe(1);
  expect(body[0]).toMatchObject({ _id: HOME, name: 'Aurora', params: { newUsers: 'NEED_REQUEST', virtualKey: 'DISABLED' } });
  // Nina finds the condo by searching but isn't a member, and reading it whole answers 404.
  expect((await as('nina').get(`condos/${HOME}`)).status).toBe(404);
});

it('belongs to whoever creates it, with every switch set', async () => {
  const { body } = await as('nina').post('condos/', {
    name: 'Novo',
    type: 'HOUSE',
    city: 'Curitiba',
    cnpj: 11222333000181,
    phones: ['41999990000'],
    whiteLabel: 'other',
    selfConfig: 'DISABLED',
    state: 'AM',
  });
  // Values that a client may not choose are replaced: selfConfig was sent as DISABLED, and
  // whiteLabel, checked below, comes from the request and not from the body. The time zone follows
  // from the state AM, and the numeric cnpj comes back as a string.
  expect(body).toMatchObject({
    cnpj: '11222333000181',
    selfConfig: 'ENABLED',
    timeZone: 'America/Manaus',
    params: { newUsers: 'NEED_REQUEST', pets: 'ENABLED', gateChat: 'DISABLED' },
  });
  const me = (await as('nina').get('users/me?$populate[0]=condosOwner&$populate[1]=defaultCondo')).body;
  expect(me).toMatchObject({
    condosOwner: [{ name: 'Novo', whiteLabel: expect.stringMatching(/^5f8d/) }],
    condosAdmin: [body._id],
    defaultCondo: { name: 'Novo' },
  });
  const found = async (name: string, city: string) => (await as('olga').post('condos/', { name, type: 'HOUSE', city })).status;
  // A zero-width space and a small letter don't make another name, so the first is refused within
  // Curitiba. The same name in Recife is free.
  expect([await found('novo\u200b', 'Curitiba'), await found('Novo', 'Recife')]).toEqual([409, 200]);

  // Nobody waits for people who have all left, nor does the name.
  await as('eva').put(`condos/${body._id}/users/eva`);
  expect((await as('nina').delete(`condos/${body._id}/users/nina`)).status).toBe(200);
  // Eva had asked to join just before Nina, its only member, left. That request is gone with the
  // condo's last member, and only the one for HOME remains.
  expect((await as('eva').get('users/me')).body.condosRequester).toEqual([HOME]);
  expect((await as('eva').get('condos?name=Novo&city=Curitiba')).count).toBe(0);
  expect((await as('eva').put(`condos/${body._id}/users/eva`)).status, 'from a search that is older').toBe(404);
  await as('nina').post('condos/', { name: 'Novo', type: 'HOUSE', city: 'Curitiba' });
  // Deleting the account must free the name just as leaving the condo did, which the next line
  // shows by taking it again.
  await as('nina').delete('users/me');
  expect(await found('Novo', 'Curitiba')).toBe(200);
});

it('changes only what the administration sends', async () => {
  expect((await as('caio').put(`condos/${HOME}`, { name: 'x' })).status).toBe(403);
  await as('gil').put(`condos/${HOME}`, { params: { pets: 'DISABLED' }, customLabels: { resident: { singular: 'morador' } } });
  // Sent labels replace the stored ones as a whole, so resident from the line before is gone
  // below. Switches behave otherwise: pets was sent alone, and ads still reads ENABLED.
  await as('gil').put(`condos/${HOME}`, { customLabels: { condo: { singular: 'vila' } } });
  expect((await as('gil').put(`condos/${HOME}`, { customLabels: { condo: { singular: 'v'.repeat(41) } } })).status).toBe(400);
  const { body } = await as('bruno').get(`condos/${HOME}`);
  expect(body).toMatchObject({
    name: 'Aurora',
    params: { pets: 'DISABLED', ads: 'ENABLED' },
    customLabels: { condo: { singular: 'vila' } },
  });
  expect(body.customLabels.resident).toBeUndefined();
  expect((await as('gil').put(`condos/${HOME}`, { params: { pets: 'MAYBE' } })).status).toBe(400);
  expect((await as('gil').put(`condos/${HOME}`, { name: null })).status).toBe(400);
  // Null for params is accepted and leaves the switches readable, whereas null for the name is
  // refused.
  expect((await as('gil').put(`condos/${HOME}`, { params: null })).body.params).toMatchObject({ newUsers: 'NEED_REQUEST' });
});

it('takes nothing new for a feature that it has switched off; what is there can be closed', async () => {
  const path = `condos/${HOME}/occurrences`;
  const parcel = { type: 'GATE', subType: 'DELIVERY', viewers: { residences: ['u101'] } };
  // The parcel and the notice have to be made before the features are switched off, or there would
  // be nothing to edit, like or close afterwards.
  const made = (await as('caio').post(path, parcel)).body._id;
  const notice = (await as('gil').post(path, { type: 'ADVICE', title: 'Água' })).body._id;
  const off = ['deliveries', 'advices', 'occurrences', 'accessLiberation', 'gateNotebook', 'pets', 'accessControl'];
  await as('gil').put(`condos/${HOME}`, { params: Object.fromEntries(off.map((name) => [name, 'DISABLED'])) });

  const calls = [
    as('caio').post(path, parcel),
    as('gil').post(path, { type: 'ADVICE', title: 'Luz' }),
    as('bruno').post(path, { type: 'PRIVATE', residence: 'u101', title: 'Barulho' }),
    as('bruno').post(path, { type: 'GATE', subType: 'ACCESS', residence: 'u101' }),
    as('gil').put(`${path}/${notice}`, { title: 'Gás' }),
    as('bruno').put(`${path}/${notice}/like`),
    as('bruno').post(`${path}/${notice}/comments`, { description: 'Até quando?' }),
    as('caio').post(`condos/${HOME}/gate-notebook`, { description: 'Ronda feita' }),
    as('bruno').post(`condos/${HOME}/residences/u101/pets`, { name: 'Rex' }),
    as('caio').post(`condos/${HOME}/accesses`),
  ];
  // The expected list is built from the calls, so another call can be added without touching this
  // line. Editing, liking and commenting on the old notice count as new, too.
  expect((await Promise.all(calls)).map(({ status }) => status)).toEqual(calls.map(() => 403));
  // Closing what was open before still works, so that no parcel is stuck at the gate.
  expect((await as('caio').put(`${path}/${made}`, { status: 'CLOSED' })).status).toBe(200);
});

it('keeps one list of documents, from which nobody drops what others have added meanwhile', async () => {
  const path = `condos/${HOME}`;
  const read = async (name = 'bruno') => (await as(name).get(`${path}?$populate[0]=documents&$select=documents updatedAt`)).body;
  const upload = async (name: string) => {
    const form = new FormData();
    form.append('file', new Blob(['x']), name);
    return (await as('gil').post(`${path}/files/upload`, form)).body[0];
  };
  const [minutes, rules, policy] = [await upload('ata.pdf'), await upload('regimento.pdf'), await upload('seguro.pdf')];
  expect((await as('bruno').put(path, { documents: [] })).status).toBe(403);
  const { updatedAt } = (await as('gil').put(path, { documents: [minutes._id, rules._id] })).body;
  expect((await read()).documents).toMatchObject([{ name: 'ata.pdf' }, { name: 'regimento.pdf', url: rules.url }]);

  // Both of the next requests carry the stamp of the two-document list. Ana's comes first and
  // changes the list, so Gil's is out of date: it would drop two documents, one of which he can't
  // have seen there, and gets 409.
  const late = `${path}?updatedAt=${updatedAt}`;
  expect((await as('ana').put(late, { documents: [minutes, rules, policy] })).status).toBe(200);
  expect((await as('gil').put(late, { documents: [rules] })).status).toBe(409);
  expect((await read()).documents).toHaveLength(3);

  await as('ana').put(path, { params: { condoDocuments: 'DISABLED' } });
  // Even emptying the list counts as a change to a feature that is off, since an empty array is
  // still a value. The switch has to go back on first.
  expect((await as('gil').put(path, { documents: [] })).body.error).toMatch(/^FEATURE_OFF:/);
  await as('ana').put(path, { params: { condoDocuments: 'ENABLED' } });
  await as('gil').put(path, { documents: [] });
  expect((await read()).documents).toEqual([]);
});
