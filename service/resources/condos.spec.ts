import { expect, it } from 'vitest';
import { HOME, start } from '../testing';

const { as } = await start({ condos: [{ _id: 'foreign', name: 'Aurora de outra marca', whiteLabel: 'other' }] });

it('is found by name within the brand, by people without any condo', async () => {
  const { body, count } = await as('nina').get('condos/?name[$regex]=[aáâ]ur[oó]r[aá]&name[$options]=i&$select=documents');
  expect(count).toBe(1);
  expect(body[0]).toMatchObject({ _id: HOME, name: 'Aurora', params: { newUsers: 'NEED_REQUEST', virtualKey: 'DISABLED' } });
  expect((await as('nina').get(`condos/${HOME}`)).status).toBe(404);
});

it('belongs to whoever creates it, with every switch set', async () => {
  const { body } = await as('nina').post('condos/', {
    name: 'Novo',
    type: 'HOUSE',
    cnpj: 11222333000181,
    phones: ['41999990000'],
    whiteLabel: 'other',
    selfConfig: 'DISABLED',
  });
  expect(body).toMatchObject({
    cnpj: '11222333000181',
    selfConfig: 'ENABLED',
    params: { newUsers: 'NEED_REQUEST', pets: 'ENABLED', gateChat: 'DISABLED' },
  });
  const me = (await as('nina').get('users/me?$populate[0]=condosOwner&$populate[1]=defaultCondo')).body;
  expect(me).toMatchObject({
    condosOwner: [{ name: 'Novo', whiteLabel: expect.stringMatching(/^5f8d/) }],
    condosAdmin: [body._id],
    defaultCondo: { name: 'Novo' },
  });
  expect((await as('nina').post('condos/', { name: 'Novo', type: 'HOUSE' })).status).toBe(409);
});

it('changes only what the administration sends', async () => {
  expect((await as('caio').put(`condos/${HOME}`, { name: 'x' })).status).toBe(403);
  await as('gil').put(`condos/${HOME}`, { params: { pets: 'DISABLED' }, customLabels: { resident: { singular: 'morador' } } });
  await as('gil').put(`condos/${HOME}`, { customLabels: { condo: { singular: 'vila' } } });
  const { body } = await as('bruno').get(`condos/${HOME}`);
  expect(body).toMatchObject({
    name: 'Aurora',
    params: { pets: 'DISABLED', ads: 'ENABLED' },
    customLabels: { condo: { singular: 'vila' } },
  });
  expect(body.customLabels.resident).toBeUndefined();
  expect((await as('gil').put(`condos/${HOME}`, { params: { pets: 'MAYBE' } })).status).toBe(400);
  expect((await as('gil').put(`condos/${HOME}`, { name: null })).status).toBe(400);
  expect((await as('gil').put(`condos/${HOME}`, { params: null })).body.params).toMatchObject({ newUsers: 'NEED_REQUEST' });
});
