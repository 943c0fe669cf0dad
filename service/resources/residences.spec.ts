/*
 * Runs the life of two units through calls to one service: people ask for them, are let in, become
 * owners and leave, and the units are changed and removed. The tests share its records and go on
 * from what earlier ones have left, so they have to run in this order and as a whole; `u101` is
 * even deleted halfway. The helpers read a unit as `ana` and a person as themself, so a link can
 * be checked at both ends.
 */
import { describe, expect, it } from 'vitest';
import { ELSEWHERE, HOME, start } from '../testing';

const { as, pushesTo } = await start();
const units = `condos/${HOME}/residences`;
const unit = async (id: string) => (await as('ana').get(`${units}/${id}`)).body;
const me = async (name: string) => (await as(name).get('users/me')).body;

describe('a residence', () => {
  it('is asked for on the way in, and both sides know it', async () => {
    await as('eva').put('users/eva', { residenceRequester: { residence: 'u101', role: 'RESIDENT_ONLY', condo: HOME } });
    expect((await unit('u101')).requesters).toEqual(['eva']);
    expect((await me('eva')).residencesRequester).toEqual(['u101']);
    expect((await as('bruno').get('users/me/notifications')).body[0].message).toMatch(/^Eva Lima está .*"101"$/);
    // `eva` doesn't belong to that condo yet, so she can't ask for a unit there. The next test
    // registers her first, and then the same request goes through.
    expect(
      (await as('eva').put('users/eva', { residenceRequester: { residence: 'casa1', role: 'RESIDENT_ONLY', condo: ELSEWHERE } })).status,
    ).toBe(400);
  });

  it('goes on being asked for when the person asks for one in another condo as well', async () => {
    await as('eva').put(`condos/${ELSEWHERE}/users/eva`);
    await as('eva').put('users/eva', { residenceRequester: { residence: 'casa1', role: 'RESIDENT_ONLY', condo: ELSEWHERE } });
    expect(await me('eva')).toMatchObject({ residencesRequester: ['u101', 'casa1'], residenceRequester: { residence: 'casa1' } });
    const asked = { residence: 'u101', role: 'RESIDENT_ONLY' };
    // Her own record shows the wish for `casa1` at this moment; read through a unit of this condo,
    // it has to show the one for `u101` instead.
    const { body } = await as('ana').get(`${units}/u101?$populate[0][path]=requesters&$populate[0][select]=residenceRequester`);
    expect(body.requesters, 'as what they asked to be here').toMatchObject([{ residenceRequester: asked }]);
    // Leaving the other condo takes its wish along, so the older one for `u101` comes back into
    // view.
    await as('eva').delete(`condos/${ELSEWHERE}/users/eva`);
    expect((await me('eva')).residenceRequester).toMatchObject(asked);
  });

  it('takes in an accepted person whatever order the calls arrive in', async () => {
    // `letsIn` wants a manager or an owner who may admit people alone, and `isIn` helps only once
    // `eva` is among the unit's users, which she isn't yet.
    expect((await as('bruno').put(`${units}/u101/users/eva/approve`)).status).toBe(403);
    // Whichever call comes first makes `eva` a member of the condo, since `person` approves her
    // there when a manager asks. So none has to wait for another, and the voter call can't end in
    // `stillWaits` for having overtaken the rest.
    const calls = [`${units}/u101/users/eva/approve`, `condos/${HOME}/users/eva/approve`, `${units}/u101/users/eva/voter`];
    expect((await Promise.all(calls.map((path) => as('ana').put(path)))).map(({ status }) => status)).toEqual([200, 200, 200]);
    expect(await unit('u101')).toMatchObject({ users: ['bruno', 'eva'], requesters: [], voter: 'eva' });
    expect(await me('eva')).toMatchObject({
      condos: [HOME],
      condosRequester: [],
      residencesUser: ['u101'],
      residencesVoter: ['u101'],
      residencesRequester: [],
    });
    expect(await me('bruno')).toMatchObject({ residencesUser: ['u101'], residencesVoter: [] });
  });

  it('brings whom the administration accepts into the condo, and gives no rights to those who wait', async () => {
    await as('nina').put(`condos/${HOME}/users/nina`);
    await as('nina').put('users/nina', { residenceRequester: { residence: 'u202', role: 'OWNER_ONLY', condo: HOME } });
    // `carla` has the right to make this call, but she can't let anybody into the condo, so
    // `person` leaves `nina` waiting and the action ends in `stillWaits`.
    expect((await as('carla').put(`${units}/u202/users/nina/voter`)).status, 'to somebody who may be refused').toBe(403);
    expect((await unit('u202')).voter).toBe('carla');
    expect((await as('nina').put(`${units}/u202/panic-events`)).status).toBe(403);
    expect((await as('nina').post(`condos/${HOME}/users`, { email: 'x@y.zz' })).status).toBe(403);
    // One call is enough for both: `nina` is approved in the condo and joins the unit. The
    // handover by `carla` passes after that, and brings no second USER-APPROVED.
    await as('ana').put(`${units}/u202/users/nina/approve`);
    await as('carla').put(`${units}/u202/users/nina/voter`);
    expect(await me('nina')).toMatchObject({ condos: [HOME], condosRequester: [], residencesUser: ['u202'] });
    expect((await as('nina').get('users/me/notifications?type=USER-APPROVED')).count).toBe(1);
    // The new owner gives the unit back and moves out, so later tests find `carla` as its voter
    // again.
    expect((await as('nina').put(`${units}/u202/users/carla/voter`)).status).toBe(200);
    await as('nina').delete(`${units}/u202/users/nina`);
  });

  it('stays with an owner who asks to live there, and thinks better of it', async () => {
    await as('gil').put('users/gil', { residenceRequester: { residence: 'u202', role: 'OWNER_ONLY', condo: HOME } });
    const news = 'users/me/notifications?read=false&type=USER-NEW-RESIDENCE-REQUESTER&residence=u202';
    const asked = () => Promise.all(['ana', 'carla'].map(async (name) => (await as(name).get(news)).count));
    expect(await asked()).toEqual([1, 1]);
    // `giveTo` forgets the request, so the news of it vanishes for `carla` too, not just for
    // `ana`, who answered.
    await as('ana').put(`${units}/u202/users/gil/voter`);
    expect(await asked(), 'once it is answered').toEqual([0, 0]);
    await as('gil').put('users/gil', { residenceRequester: { residence: 'u202', role: 'RESIDENT_ONLY', condo: HOME } });
    await as('gil').put('users/gil', { residenceRequester: null });
    expect(await unit('u202')).toMatchObject({ voter: 'gil', requesters: [] });
    await as('gil').put(`${units}/u202/users/carla/voter`);
    await as('carla').put('users/carla', { residenceRequester: { residence: 'u202', role: 'RESIDENT_ONLY', condo: HOME } });
    expect((await me('carla')).residenceRequester).toBeUndefined();
  });

  it('is known at once to the phone of a manager who moves in', async () => {
    const pushes = await pushesTo('gil');
    await as('gil').put(`${units}/u202/users/gil`);
    // The call doesn't wait for `announceChange`, so the push may arrive after the answer; polling
    // gives it time.
    await expect.poll(() => pushes).toContainEqual({ additionalData: { type: 'USER-CHANGED' } });
    await as('gil').delete(`${units}/u202/users/gil`);
  });

  it('keeps the emergency contact that somebody else has added in the same second', async () => {
    const { updatedAt = '' } = await unit('u202');
    // Both calls send the `updatedAt` that was read before either. The first one changes it, so
    // `needsUnchanged` refuses the second, and `Mãe` isn't overwritten by `Pai`.
    const put = (name: string) =>
      as('carla').put(`${units}/u202/emergency-contacts?updatedAt=${updatedAt}`, { emergencyContacts: [{ name }] });
    expect([(await put('Mãe')).status, (await put('Pai')).status]).toEqual([200, 409]);
    expect((await unit('u202')).emergencyContacts).toMatchObject([{ name: 'Mãe' }]);
  });

  it('lets people go', async () => {
    expect((await as('carla').delete(`${units}/u101/users/bruno`)).status).toBe(403);
    await as('bruno').delete(`${units}/u101/users/bruno`);
    expect((await unit('u101')).users).toEqual(['eva']);
    await as('ana').delete(`${units}/u101/users/eva`);
    // `leaveUnit` gets `false` from this action, so leaving ends the place among the users and
    // keeps `voter`; a repeat must not go further. Her ownership ends when the unit itself is
    // removed below.
    await as('ana').delete(`${units}/u101/users/eva`);
    expect(await unit('u101'), 'sent again for want of an answer').toMatchObject({ users: [], voter: 'eva' });
    await as('ana').delete(`${units}/u101`);
    expect(await me('eva')).toMatchObject({ residencesUser: [], residencesVoter: [] });
  });

  it('is registered in groups, all or none', async () => {
    // `202` is taken and `301` is free. The list below still holds `202` alone, so the free one
    // wasn't kept either.
    const twice = await as('ana').post(units, [{ identification: '301' }, { identification: '202' }]);
    expect(twice.status).toBe(409);
    expect((await as('carla').post(`condos/${HOME}/contacts`, [{ firstName: 'A' }, { firstName: 'B' }])).status).toBe(403);
    expect(twice.body.error).toContain('duplicate key error');
    expect((await as('eva').get(`${units}/identification`)).body.map((one: { identification: string }) => one.identification)).toEqual([
      '202',
    ]);
    expect(
      (
        await as('ana').post(
          units,
          Array.from({ length: 3000 }, (_, index) => ({ number: index, identification: `B${index}` })),
        )
      ).body,
    ).toHaveLength(3000);
    expect((await as('carla').post(units, { identification: '999' })).status).toBe(403);
    await as('ana').put(`condos/${HOME}`, { params: { residenceCreation: 'PERMITTED' } });
    const own = await as('carla').post(units, { identification: '999', phone1: '' });
    // `created` gives the unit to a maker who is no manager, and `check` takes the missing type
    // from the condo.
    expect(own.body).toMatchObject({ voter: 'carla', users: ['carla'], type: 'APARTMENT' });
    const { body: told } = await as('ana').get('users/me/notifications?type=USER-NEW-RESIDENCE-VOTER&$sort=-createdAt');
    expect(told[0].message).toMatch(/^Carla .*"999"$/);

    await as('carla').post(`${units}?once=a`, { identification: '77' });
    // `instead=a` names the first call by its `once`, so `77` is replaced by `7` and not joined by
    // it. `isMaker` allows this for a POST alone, which is why the plain PUT after it gets 403.
    const { body } = await as('carla').post(`${units}?once=b&instead=a`, { identification: '7' });
    expect((await as('carla').get(`${units}?identification=77`)).body, 'corrected, as no answer came').toEqual([]);
    expect((await as('carla').put(`${units}/${body._id}`, { identification: '1' })).status).toBe(403);
  });

  it('keeps the switches that an update leaves out', async () => {
    await as('ana').put(`${units}/u202`, { params: { residentCanUseQRCode: false } });
    // Each of the two calls sends a single switch. The exact comparison below shows that neither
    // resets the other's, and that the panic switch records who changed it.
    await as('carla').put(`${units}/u202/panic-events`, { residentCanUsePanicEvent: true });
    const { body } = await as('ana').get(
      `${units}/u202?$select=params&$populate[0][path]=params&$populate[0][select]=lastPanicEventUpdatedBy&$populate[0][populate][path]=lastPanicEventUpdatedBy&$populate[0][populate][select]=firstName`,
    );
    expect(body).toEqual({
      _id: 'u202',
      params: {
        residentCanUseQRCode: false,
        residentCanShareVisitorQRCode: true,
        residentCanUseKeyboardApp: true,
        residentCanUseVirtualKey: false,
        residentCanUsePanicEvent: true,
        lastPanicEventUpdatedBy: { _id: 'carla', firstName: 'Carla' },
      },
    });
  });

  it('is closed to neighbours, and to its people from the moment they leave', async () => {
    const calls = [
      ['put', 'users/bruno/approve'],
      ['put', 'users/bruno/voter'],
      ['delete', 'users/carla'],
      ['delete', 'voter'],
      ['put', 'panic-events'],
      ['put', 'emergency-contacts'],
      ['put', 'documents'],
      ['get', 'users'],
    ] as const;
    for (const [method, path] of calls) expect([path, (await as('bruno')[method](`${units}/u202/${path}`)).status]).toEqual([path, 403]);

    await as('ana').put(`${units}/u202/users/bruno/approve`);
    expect((await as('bruno').put(`${units}/u202/panic-events`)).status).toBe(200);
    // The same call passes before this and fails after it, so the right hangs on living in the
    // unit now, not on an earlier approval.
    await as('carla').delete(`${units}/u202/users/bruno`);
    expect((await as('bruno').put(`${units}/u202/panic-events`)).status).toBe(403);
    expect((await as('bruno').get(`condos/${HOME}/users/bruno/residences`)).body).toEqual([]);
  });
});
