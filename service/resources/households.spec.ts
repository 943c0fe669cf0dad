/*
 * Follows homes through the API while their vehicles, pets and dependents are registered and their
 * people move in, out and back, and counts what each household and the gate still see. One server
 * is started for the whole file, so every test finds what the earlier ones left behind. This
 * matters most at the end: `davi` gets `u101` in one test, writes to it as its resident in the
 * next, and only then is the unit deleted. A move that is undone at once must lose nothing, which
 * is why `later` lets two hours pass where a move must not look like a mistake.
 */
import { expect, it, vi } from 'vitest';
import { HOME, start } from '../testing';

const { as } = await start({
  residences: [
    { _id: 'alone', condo: HOME, identification: '1', voter: 'bruno' },
    { _id: 'let', condo: HOME, identification: '2', voter: 'bruno', users: ['gil'] },
    { _id: 'lived', condo: HOME, identification: '3', users: ['bruno'] },
    { _id: 'lived2', condo: HOME, identification: '4', users: ['bruno'] },
  ],
  vehicles: [
    { _id: 'gol', condo: HOME, residence: 'u101', plate: 'ABC1D23' },
    { _id: 'van', condo: HOME, plate: 'VAN0001' },
  ],
  pets: [{ _id: 'rex', condo: HOME, residence: 'u101', name: 'Rex', specie: 'DOG' }],
  dependents: [
    { _id: 'clara', condo: HOME, residence: 'u101', name: 'Clara', phone: '41991234567', cpf: '39053344705', birthDate: '2014-06-09' },
  ],
  files: [
    { _id: 'rules', condo: HOME, key: 'a', createdBy: 'ana' },
    { _id: 'letter', condo: HOME, key: 'b', createdBy: 'carla' },
  ],
  contacts: [{ _id: 'guest', condo: HOME, firstName: 'Rui', condoVehicles: ['van'] }],
});
const home = `condos/${HOME}`;
const unit = `${home}/residences/u101`;
/** Long enough for nobody to take a move for a mistake. The clock stands still from then on. */
const later = () => vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 7_200_000 });

it.each(['vehicles', 'pets', 'dependents'])('keeps new %s in the residence of the path, and tells the managers', async (name) => {
  // The body names another unit than the path, and the path has to win.
  const { body } = await as('bruno').post(`${unit}/${name}`, { residence: 'u202', specie: 'CAT' });
  expect(body.residence).toBe('u101');
  const news = (await as('ana').get('users/ana/notifications')).body;
  // The type is made from the path's name without its last letter: `vehicles` gives `VEHICLE-NEW`.
  expect(news).toContainEqual(expect.objectContaining({ type: `${name.slice(0, -1).toUpperCase()}-NEW`, residence: 'u101' }));
});

it.each(['vehicles', 'pets', 'dependents'])('holds %s in one unit, where the form is sent again for another one', async (name) => {
  const send = (residence: string, marks: string) =>
    as('gil').post(`${home}/residences/${residence}/${name}?once=${marks}`, { residence, specie: 'CAT' });
  // The form goes out for `u202`, then as `b` for `u101` in place of `a`. When `a` turns up once
  // more, it must neither add a second entry nor move the one that is there back to `u202`.
  await send('u202', 'a');
  await send('u101', 'b&instead=a');
  // It was only slow.
  await send('u202', 'a');
  expect((await as('ana').get(`${home}/${name}?createdBy=gil`)).body).toMatchObject([{ residence: 'u101' }]);
});

it('keeps the personal values that come back masked, and shows them in clear to the household and the managers', async () => {
  const clara = `${unit}/dependents/clara`;
  const [{ phone, cpf, birthDate }] = (await as('bruno').get(`${unit}/dependents?name=Clara`)).body;
  // A masked phone or CPF carries asterisks, but a masked birth date is still a date, in the year
  // 3000.
  expect([phone, cpf, birthDate]).toEqual([expect.stringContaining('*'), expect.stringContaining('*'), '3000-06-15']);
  // A form may punctuate the CPF while it is masked. This puts a dot after the first three digits
  // in a row that another digit follows, and the value must still be recognised as the masked one.
  const punctuated = cpf.replace(/(\d{3})(?=\d)/, '$1.');
  // Only the name is really new here. The masked values must not overwrite the stored ones, and
  // the birth date in the year 3000 must not be refused as one that lies in the future.
  const { status } = await as('bruno').put(clara, { name: 'Clara Lima', phone, cpf: punctuated, birthDate, rg: '' });
  expect(status).toBe(200);
  const reveal = async (who: string, field: string) => (await as(who).get(`${home}/dependents/clara/lgpd/${field}?$select=${field}`)).body;
  expect(await reveal('bruno', 'phone')).toEqual({ phone: '41991234567' });
  expect(await reveal('gil', 'cpf')).toEqual({ cpf: '39053344705' });
  expect(await reveal('caio', 'phone')).toEqual({ phone: '41991234567' });
  expect(await reveal('ana', 'birthDate')).toEqual({ birthDate: '2014-06-09' });
  // Each of these answers must lack the field altogether. Even `ana`, who may see the birth date,
  // gets no `name` this way.
  for (const [who, field] of [
    ['caio', 'cpf'],
    ['carla', 'phone'],
    ['ana', 'name'],
  ] as const) {
    expect(await reveal(who, field)).not.toHaveProperty(field);
  }
});

it('takes of a vehicle what belongs to it, and forgets it where a visitor came with it', async () => {
  // A form may send the whole person back. Only the `_id` counts: the vehicle refers to `bruno`,
  // and the plate and the unit, which the form leaves out, stay.
  const user = { _id: 'bruno', firstName: 'Outro' };
  const { body } = await as('ana').put(`${home}/vehicles/gol`, { user, model: 'Gol' });
  expect(body).toMatchObject({ user: 'bruno', plate: 'ABC1D23', residence: 'u101' });
  expect((await as('ana').put(`${home}/vehicles/gol`, { user: null })).body).not.toHaveProperty('user');
  expect((await as('ana').put(`${home}/vehicles/gol`, { user: 'olga' })).status).toBe(400);
  // The vehicle is taken, but the unit that `caio` names for it is dropped.
  expect((await as('caio').post(`${home}/vehicles`, { plate: 'VIS1A23', residence: 'u101' })).body).not.toHaveProperty('residence');
  // `guest` lists `van` among its vehicles, so deleting the van has to empty that list too.
  await as('ana').delete(`${home}/vehicles/van`);
  expect((await as('ana').get(`${home}/contacts/guest`)).body.condoVehicles).toEqual([]);
});

// The last column holds the requests that `ana` makes, separated by commas, each a verb and a path
// below the unit. In `lived2`, `bruno` is back before `carla` has gone, so for a while both live
// there.
it.each([
  ['alone', 'the owner, who does not stand among the users', 'PUT users/carla/voter, PUT users/bruno/voter'],
  ['let', 'the owner of a home in which others live', 'PUT users/carla/voter, DELETE voter, PUT users/bruno/voter'],
  ['lived', 'the only resident', 'DELETE users/bruno, PUT users/carla, DELETE users/carla, PUT users/bruno'],
  [
    'lived2',
    'the only resident, back before the wrong one has left',
    'DELETE users/bruno, PUT users/carla, PUT users/bruno, DELETE users/carla',
  ],
])("keeps what is a family's while a mistake is corrected: %s, %s", async (id, _who, mistake) => {
  const own = `${home}/residences/${id}`;
  await as('ana').post(`${own}/vehicles`, { plate: 'FAM1L1A' });
  await as('caio').post(`${home}/occurrences`, { type: 'GATE', subType: 'DELIVERY', viewers: { residences: [id] } });
  await as('bruno').put(`${own}/emergency-contacts`, { emergencyContacts: [{ name: 'Mãe' }] });
  // Counts in turn the vehicles as the resident sees them, the vehicles as the gate sees them, the
  // occurrences, and the emergency contacts.
  const known = async () => [
    (await as('bruno').get(`${own}/vehicles`)).count,
    (await as('caio').get(`${own}/vehicles`)).count,
    (await as('bruno').get(`${home}/occurrences?viewers.residences=${id}`)).count,
    (await as('bruno').get(own)).body.emergencyContacts.length,
  ];
  expect(await known()).toEqual([1, 1, 1, 1]);
  // No `later` comes between the steps, so the whole detour has to pass for a correction, and all
  // four counts are the same after it.
  for (const step of mistake.split(', ')) {
    const [verb, path] = step.split(' ');
    expect((await as('ana')[verb === 'PUT' ? 'put' : 'delete'](`${own}/${path}`)).status).toBe(200);
  }
  expect(await known()).toEqual([1, 1, 1, 1]);
});

it('keeps what a household has left from those who move in after it', async () => {
  const flat = `${home}/residences/u202`;
  await as('carla').post(`${flat}/dependents`, { name: 'Filha' });
  await as('carla').put(`${flat}/emergency-contacts`, { emergencyContacts: [{ name: 'Mãe' }] });
  await as('ana').put(`${flat}/documents`, { documents: ['rules', 'letter'] });
  await as('caio').post(`${home}/accesses`, { user: 'carla', residence: 'u202', inDate: '2026-03-10T12:00:00.000Z' });
  await as('caio').post(`${home}/occurrences`, { type: 'GATE', subType: 'DELIVERY', viewers: { residences: ['u202'] } });
  // The numbers stand for dependents, accesses, occurrences, emergency contacts and documents, in
  // this order.
  const known = async (name: string) => [
    ...(await Promise.all([`${flat}/dependents`, `${home}/accesses`, `${home}/occurrences`].map((path) => as(name).get(path)))).map(
      ({ count }) => count,
    ),
    (await as(name).get(flat)).body.emergencyContacts.length,
    (await as(name).get(flat)).body.documents.length,
  ];
  // Both the user and the voter go, so that nobody stays in whose name the household would go on.
  const move = async (out: string, into: string) => {
    await as('ana').delete(`${flat}/users/${out}`);
    await as('ana').delete(`${flat}/voter`);
    await as('ana').put(`${flat}/users/${into}`);
  };
  // When `carla` follows herself, it is still her household and she finds everything again, both
  // documents included.
  await move('carla', 'carla');
  expect(await known('carla')).toEqual([1, 1, 1, 1, 2]);
  await move('carla', 'davi');
  await as('ana').put(`${home}/users/davi`);
  // `davi` sees nothing of hers, even once he is added to the condo's users. One of the two
  // documents remains; they were created by different people, `ana` and `carla`.
  expect(await known('davi')).toEqual([0, 0, 0, 0, 1]);
  // The gate lets in whose car it is now, not the former household's.
  expect((await as('caio').get(`${flat}/dependents`)).count).toBe(0);
});

it('goes on for an owner who stays while others move in and out', async () => {
  await as('caio').post(`${home}/occurrences`, { type: 'GATE', subType: 'DELIVERY', viewers: { residences: ['u101'] } });
  // `bruno` goes only from the users here, not as the voter, so he still sees the parcel that came
  // before. `davi`, who moves in after it, doesn't.
  await as('ana').delete(`${unit}/users/bruno`);
  await as('ana').put(`${unit}/users/davi`);
  const parcels = async (name: string) => (await as(name).get(`${home}/occurrences?viewers.residences=u101`)).count;
  expect([await parcels('bruno'), await parcels('davi')]).toEqual([1, 0]);
  await as('bruno').put(`${unit}/emergency-contacts`, { emergencyContacts: [{ name: 'Irmã' }] });
  await as('davi').post(`${unit}/pets`, { name: 'Tico', specie: 'BIRD' });
  // With two hours gone, the departure of `davi` is a real one and no mistake that might be taken
  // back.
  later();
  await as('ana').delete(`${unit}/users/davi`);
  await as('ana').put(`${unit}/users/bruno`);
  expect((await as('bruno').get(unit)).body.emergencyContacts).toMatchObject([{ name: 'Irmã' }]);
  expect((await as('caio').get(`${unit}/pets?name=Tico`)).count, 'which the tenant took along').toBe(0);
  expect(await parcels('bruno')).toBe(1);
});

it('begins anew for who has bought a home in which the sellers still lived', async () => {
  await as('bruno').post(`${unit}/dependents`, { name: 'Neto' });
  later();
  // The home changes hands while `bruno` still stands among its users. The new owner must not see
  // the sellers' dependents or parcels even then.
  await as('ana').put(`${unit}/users/davi/voter`);
  const known = async () => [
    (await as('davi').get(`${unit}/dependents`)).count,
    (await as('davi').get(`${home}/occurrences?viewers.residences=u101`)).count,
  ];
  expect(await known()).toEqual([0, 0]);
  await as('ana').delete(`${unit}/users/bruno`);
  await as('ana').put(`${unit}/users/davi`);
  expect([...(await known()), (await as('davi').get(unit)).body.emergencyContacts]).toEqual([0, 0, []]);
  expect((await as('caio').get(`${unit}/dependents`)).count).toBe(0);
  // Somebody who moves in with the others belongs to them, whoever owned the home first.
  await as('davi').post(`${unit}/dependents`, { name: 'Filho' });
  await as('ana').put(`${unit}/users/carla/voter`);
  await as('ana').put(`${unit}/users/carla`);
  // The one dependent is `Filho`, whom `davi` has added since he came. `Neto`, from the household
  // before, stays hidden.
  expect((await as('carla').get(`${unit}/dependents`)).count).toBe(1);
});

it('refuses who is not born yet, and lets a deleted unit take its household along', async () => {
  // Two days ahead of the UTC date is still in the future in whatever time zone the condo has.
  const tomorrow = new Date(Date.now() + 2 * 86_400_000).toISOString().slice(0, 10);
  expect((await as('davi').post(`${unit}/pets`, { specie: 'DOG', birthDate: tomorrow })).status).toBe(400);
  await as('ana').delete(unit);
  for (const name of ['vehicles', 'pets', 'dependents']) {
    // The unit's own paths are gone with it, so this asks the condo's lists for what still refers
    // to it.
    const { body } = await as('ana').get(`${home}/${name}?residence=u101`);
    expect(body).toEqual([]);
  }
});
