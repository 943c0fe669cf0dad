/*
 * Posts passages to the gate log over HTTP and checks who reads them, what a cancellation changes
 * and which entries are refused. The tests share one running service and its records, so their
 * order matters: the second counts on the three passages made in the first, and later entries use
 * hours that earlier ones left free.
 */
import { describe, expect, it } from 'vitest';
import { ELSEWHERE, HOME, start } from '../testing';

const service = await start({
  contacts: [
    { _id: 'rui', condo: HOME, firstName: 'Rui', lastName: 'Paz', phones: ['11987654321'] },
    { _id: 'lia', condo: HOME, firstName: 'Lia' },
    { _id: 'far', condo: ELSEWHERE, firstName: 'Far' },
  ],
});
const { as } = service;
const list = `condos/${HOME}/accesses`;
/**
 * Takes hours of two digits only, since the number goes unpadded into the ISO string.
 */
const at = (hour: number) => `2026-03-10T${hour}:00:00.000Z`;
const entry = { type: 'VISITOR', source: 'GATE', status: 'APPROVED', condoContact: 'rui', residence: 'u202', inDate: at(12) };
/**
 * Matches a passage when either its entry or its exit lies in the range, both ends included.
 */
const between = (from: number, until: number) =>
  ['inDate', 'outDate']
    .map((field, n) => `$or[${n}][$and][0][${field}][$gte]=${at(from)}&$or[${n}][$and][1][${field}][$lte]=${at(until)}`)
    .join('&');

describe('the passages at the gate', () => {
  it('are read by the gate and by the unit that was visited', async () => {
    const { body: created } = await as('caio').post(list, { ...entry, local: 'Portão social', approvedBy: 'carla', obs: '' });
    expect(created).toMatchObject({ ...entry, place: 'Portão social', createdBy: 'caio' });
    // An exit alone is enough: the check asks for one of the two times. It also marks Rui as gone
    // at 15:00.
    await as('caio').post(list, { ...entry, inDate: undefined, outDate: at(15) });
    // No unit is named here, so the gate's staff see this passage but Carla, who reads for u202,
    // does not: 3 against 2.
    await as('caio').post(list, { ...entry, condoContact: 'lia', residence: undefined, inDate: at(13) });

    const seen = async (name: string, query = '') => (await as(name).get(`${list}?${query}`)).body.length;
    expect(await Promise.all(['ana', 'caio', 'carla', 'bruno', 'davi'].map((name) => seen(name)))).toEqual([3, 3, 2, 0, 0]);
    // A filter narrows what the reader may see and never widens it.
    expect(await seen('bruno', '$and[0][residence]=u202')).toBe(0);
    // From 14 to 15 only the exit matches; from 12 to 13 both entries do, each sitting on a bound.
    expect(await Promise.all([seen('caio', between(14, 15)), seen('caio', between(10, 11)), seen('caio', between(12, 13))])).toEqual([
      1, 0, 2,
    ]);

    const { body } = await as('carla').get(`${list}?$populate[0][path]=condoContact&$populate[0][select]=firstName&$sort=-inDate -outDate`);
    expect(body).toMatchObject([{ condoContact: { _id: 'rui', firstName: 'Rui' }, inDate: at(12) }, { outDate: at(15) }]);
  });

  it('stay listed once they are canceled', async () => {
    const { body } = await as('caio').post(list, { ...entry, inDate: at(20) });
    expect((await as('carla').put(`${list}/${body._id}`, { status: 'CANCELED' })).status).toBe(403);
    await as('caio').put(`${list}/${body._id}`, { status: 'CANCELED' });
    // Canceling keeps the record in the list, but the search for people inside skips it, so Rui's
    // exit at 15:00 still counts as his last passage.
    expect((await as('caio').get(`${list}?${between(20, 21)}`)).body).toMatchObject([{ ...entry, inDate: at(20), status: 'CANCELED' }]);
    // Rui has left by now; his last entry was a mistake.
    expect((await as('caio').get(`${list}/activeAccesses`)).body).toMatchObject([{ condoContact: 'lia' }]);
    const since = async (days: number) => (await as('caio').get(`${list}/activeAccesses?days=${days}`)).body.length;
    // 1e9 is sent as ten digits where the route takes at most four, so an error object without a
    // length comes back.
    expect([await since(1), await since(9999), await since(1e9)]).toEqual([0, 1, undefined]);
    expect((await as('caio').get(`${list}/activeAccesses?days[a]=1`)).status).toBe(400);
  });

  it('stay in their condo, whatever their author may do in another', async () => {
    await as('caio').post(`${list}?once=a`, { ...entry, inDate: at(22) });
    const { _id: own } = (await as('caio').post('condos', { name: 'Brisa' })).body;
    // Naming the key of the entry in HOME from another condo must neither move nor replace that
    // entry.
    await as('caio').post(`condos/${own}/accesses?once=b&instead=a`, {});
    expect((await as('ana').get(`${list}?${between(22, 23)}`)).body).toMatchObject([{ condo: HOME, inDate: at(22) }]);
  });

  it.each([
    { condoContact: undefined },
    { inDate: undefined },
    { condoContact: 'far' },
    { residence: 'casa1' },
    { approvedBy: 'olga' },
    { status: 'GONE' },
  ])('are refused with %j', async (wrong) => {
    expect((await as('caio').post(list, { ...entry, ...wrong })).status).toBe(400);
  });
});
