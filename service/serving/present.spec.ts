/*
 * Starts the service with seed records and queries it as different people, to pin down what an
 * answer may tell each of them and how large it may grow. The tests share these records, so an id
 * in a query, such as `secret` or `u404`, refers to the seed. The first tests compare answers with
 * what the reader may know; the last two push against the limits of present.ts on length,
 * references and depth.
 */
import { expect, it } from 'vitest';
import { WHITE_LABEL } from '../app';
import { HOME, start } from '../testing';

/**
 * The sizes matter: 5000 comments of 10,000 characters come to 50,000,000, the whole length of one
 * answer, and the 5000 viewers are references that count again each time their occurrence is
 * filled in. Values such as `panicWord` are set so that a leak would have something to show.
 */
const { as } = await start({
  contacts: [
    {
      _id: 'plumber',
      condo: HOME,
      firstName: 'Rui',
      createdBy: 'caio',
      obs: 'Tem a chave',
      phones: ['41988887777'],
      ids: [{ type: 'CPF', number: '52998224725', pictures: ['scan'] }],
    },
  ],
  files: [{ _id: 'scan', name: 'cpf.jpg', key: 'x' }],
  condos: [
    {
      _id: 'third',
      name: 'Terceiro',
      whiteLabel: WHITE_LABEL,
      cnpj: '11222333000181',
      phones: ['4133224455'],
      linear: { licence: 'secret' },
    },
  ],
  users: [
    {
      _id: 'ivo',
      firstName: 'Ivo',
      email: 'ivo@moradix.test',
      condos: [HOME, 'third'],
      residencesVoter: ['u303'],
      phones: ['41911112222'],
    },
    {
      _id: 'ida',
      condos: [HOME],
      ids: [{ type: 'CPF', number: '52998224725', pictures: ['scan'] }],
      panicWord: 'girassol',
      specialNeedsDetails: 'Insulina',
    },
  ],
  residences: [
    { _id: 'u303', condo: 'third', identification: '303', users: ['ivo'] },
    {
      _id: 'u404',
      condo: HOME,
      identification: '404',
      defaulter: true,
      documents: ['scan'],
      emergencyContacts: [{ name: 'Lia', phone: '41911112222' }],
      obs: 'Chave com a vizinha',
    },
  ],
  occurrences: [
    { _id: 'secret', condo: HOME, type: 'PRIVATE', createdBy: 'bruno', viewers: { residences: Array(5000).fill('u101') } },
    { _id: 'visit', condo: HOME, type: 'GATE', subType: 'ACCESS', createdBy: 'carla', residence: 'u202', condoContacts: ['plumber'] },
  ],
  comments: [
    { _id: 'whisper', condo: HOME, occurrence: 'secret', description: 'x', createdBy: 'bruno' },
    ...Array.from({ length: 5000 }, (_, index) => ({
      _id: `rant${index}`,
      condo: HOME,
      occurrence: 'secret',
      description: 'x'.repeat(10_000),
    })),
  ],
  notifications: [{ _id: 'leak', user: 'carla', condo: HOME, occurrence: 'secret' }],
});

// Each row holds what stays untold, the reader, the path and the body expected. A filter could
// give a value away by the mere presence of a hit, so it must look at no more than the reader
// knows. The number 52998224725 shows how: `^529` finds nothing, while all eleven digits find the
// contact, even with dots and a dash. Where the number itself is selected, it arrives as
// ***982247**.
it.each([
  ['who lives in a unit, to those who wait for it', 'eva', `condos/${HOME}/residences/identification?users=bruno`, []],
  ['who owns a unit, by its order', 'eva', `condos/${HOME}/residences/identification?voter[$exists]=true`, []],
  ['a number of a condo that one searches', 'nina', 'condos?cnpj[$regex]=1122', []],
  ['a number of a condo that one searches', 'nina', 'condos?phones[$regex]=4133', []],
  ['the other homes of a neighbour', 'carla', `condos/${HOME}/users?condos=third`, []],
  ['the other homes of a neighbour', 'carla', `condos/${HOME}/users?residencesVoter=u303`, []],
  [
    'the other homes of a neighbour',
    'carla',
    `condos/${HOME}/users?firstName=Ivo&$select=condos residencesVoter`,
    [{ _id: 'ivo', condos: [HOME], residencesVoter: [] }],
  ],
  ['news of a record that is not theirs to see', 'carla', 'users/me/notifications?$select=occurrence&$populate=occurrence', []],
  ['a number sign by sign', 'carla', `condos/${HOME}/contacts/search?phones[$regex]=4198888`, []],
  ['a number sign by sign', 'carla', `condos/${HOME}/contacts/search?ids[$elemMatch][number][$regex]=^529`, []],
  [
    'a number but to those who know it',
    'carla',
    `condos/${HOME}/contacts/search?ids[$elemMatch][number][$regex]=529.982.247-25&$select=firstName`,
    [{ _id: 'plumber', firstName: 'Rui' }],
  ],
  [
    'notes and documents of a guest',
    'carla',
    `condos/${HOME}/contacts/search?firstName=Rui&$select=obs ids&$populate=ids.pictures`,
    [{ _id: 'plumber', ids: [{ type: 'CPF', number: '***982247**' }] }],
  ],
  [
    'what a household keeps to itself',
    'carla',
    `condos/${HOME}/residences/u404`,
    { _id: 'u404', createdAt: expect.anything(), condo: HOME, identification: '404', users: [], requesters: [], params: expect.anything() },
  ],
  [
    'what a neighbour keeps private',
    'carla',
    `condos/${HOME}/users/ida?$select=ids panicWord specialNeedsDetails&$populate=ids.pictures`,
    { _id: 'ida', ids: [{ type: 'CPF', number: '***982247**' }] },
  ],
])('never tells %s (%s)', async (_what, name, path, expected) => {
  // The body is compared as a whole, so a field too many fails the case just as a wrong value
  // does.
  expect((await as(name).get(path)).body).toEqual(expected);
});

it('shows a person’s requested unit and condo as everybody may know them', async () => {
  await as('eva').put('users/eva', { residenceRequester: { residence: 'u101', role: 'RESIDENT_ONLY', condo: HOME } });
  const { residencesRequester, condosRequester } = (
    await as('eva').get('users/me?$populate[0]=residencesRequester&$populate[1]=residencesRequester.users&$populate[2]=condosRequester')
  ).body;
  // `users` is asked for in `$populate` and still missing: references are filled in from what
  // knownOf leaves of a record, so a query can't bring a field back.
  expect(Object.keys(residencesRequester[0])).toEqual(['_id', 'createdAt', 'condo', 'identification']);
  expect(condosRequester[0]).toMatchObject({ name: 'Aurora' });
  expect(condosRequester[0].linear).toBeUndefined();
});

it('sends a heavy record in part, and the list with it whole', async () => {
  // Sorting by `_id` puts `secret` before `visit`, so the heavy record spends first. presentAll
  // lends it a hundredth of the length, 500,000 characters. A long comment takes about 10,500 of
  // them, 500 for the record and 10,000 for its text, so fewer than fifty fit.
  const { status, body } = await as('ana').get(`condos/${HOME}/occurrences?$sort=_id&$populate[0]=_comments&$populate[1]=condoContacts`);
  expect(status).toBe(200);
  // 5001 is `whisper` and the 5000 long ones: the total doesn't shrink with what is left out.
  expect(body[0]).toMatchObject({ _id: 'secret', commentsTotal: 5001 });
  expect(body[0]._comments[0]).toMatchObject({ _id: 'whisper', description: 'x' });
  // Without shares, the comments before it would use up the whole length, and filledIn would drop
  // this contact.
  expect(body[1]).toMatchObject({ _id: 'visit', condoContacts: [{ _id: 'plumber' }] });
  expect(JSON.stringify(body).length).toBeLessThan(1_000_000);
});

it('looks names up among the fields alone, and gives up on endless queries', async () => {
  // `__proto__` must be a name like any other here. If it led to a shared prototype, `compute`
  // would appear on every field and break later answers, which is why the proof is the plain
  // request that follows.
  await as('ana').get('users/me?$populate[0]=createdBy&$populate[1]=createdBy&$populate[2]=createdBy.__proto__.compute');
  expect((await as('ana').get('users/me')).status).toBe(200);
  const back = Array.from({ length: 9 }, () => '_comments.occurrence').join('.');
  // Nine times two names make 18 steps, more than the 10 that one path may have.
  expect((await as('ana').get(`condos/${HOME}/occurrences?$populate=${back}`)).status).toBe(400);
  // Two steps are few enough, but each of 5001 comments would bring the occurrence back with its
  // 5000 viewers. That passes the 1,000,000 references of an answer after some 200 comments.
  expect((await as('ana').get(`condos/${HOME}/occurrences/secret?$populate=_comments.occurrence`)).status).toBe(400);
  // selection and choose call each other once per name, so the 5001 names must be refused before
  // the descent begins.
  expect((await as('ana').get(`users/me?$select=${'a.'.repeat(5000)}a`)).status).toBe(400);
});
