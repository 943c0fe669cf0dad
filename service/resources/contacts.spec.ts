/*
 * Checks how the register of contacts hides personal data and still lets people work with it.
 * Residents post and correct guests in masked form, while the clear values are read back through
 * the gate's account. The later tests turn to the search: which queries are precise enough to show
 * a resident the guests of others, and how wrong guesses at a number are counted.
 */
import { expect, it } from 'vitest';
import { contacts } from '../records/contacts';
import { HOME, start } from '../testing';

/**
 * The whole service is kept, not just its people, because the last test restarts it.
 */
const service = await start();
const { as } = service;
const list = `condos/${HOME}/contacts`;
/**
 * Reads one masked field in clear, as staff, to see what is really stored behind the mask.
 */
const clear = async (id: string, field: string) => (await as('caio').get(`${list}/${id}/lgpd/${field}?$select=${field}`)).body[field];

it('keeps what a form sends back masked', async () => {
  const guest = {
    firstName: 'Emma',
    birthDate: '1990-02-03',
    phones: ['11987654321', '1133221100'],
    emails: ['emma@visita.test'],
    ids: [
      { type: 'CPF', number: '529.982.247-25' },
      { type: 'PASSPORT', number: 'C4X7Y91K' },
    ],
  };
  const { body: shown } = await as('bruno').post(list, guest);
  // A phone keeps its first three and last four digits: 11987654321 gives 119****4321. A CPF keeps
  // its middle six.
  expect(shown).toMatchObject({ phones: ['119****4321', '113***1100'], ids: [{ number: '***.982.247-**' }, { number: '***7Y9**' }] });

  // The first phone and the first document were taken off the form, the rest came back with other punctuation.
  const sent = { ...shown, phones: ['(11) 3***-1100', '11900001111'], ids: [{ type: 'PASSPORT', number: '***7Y9**' }], company: 'Visitas' };
  // (11) 3***-1100 is matched with the stored 1133221100 despite its punctuation and keeps the
  // clear digits; 11900001111 is new and stored as sent. Whatever is no longer on the list is
  // removed, and the untouched masks of emails and birthDate change nothing.
  expect((await as('bruno').put(`${list}/${shown._id}`, sent)).status).toBe(200);
  expect(await clear(shown._id, 'phones')).toEqual(['1133221100', '11900001111']);
  expect(await clear(shown._id, 'ids')).toMatchObject([{ type: 'PASSPORT', number: 'C4X7Y91K' }]);
  expect(await clear(shown._id, 'emails')).toEqual(['emma@visita.test']);
  expect(await clear(shown._id, 'birthDate')).toBe('1990-02-03');
  // This mask fits neither of the stored phones, so there is no clear number to put in its place.
  expect((await as('bruno').put(`${list}/${shown._id}`, { phones: ['*******9999'] })).status).toBe(400);
});

it('finds by clear numbers, and leaves removed people out of the search only', async () => {
  const { body } = await as('caio').post(list, { firstName: 'Rui', phones: ['4188887777'], type: 'SUPPLIER' });
  expect((await as('bruno').get(`${list}/search?phones[$in][3]=4188887777`)).body).toMatchObject([{ firstName: 'Rui' }]);
  expect((await as('bruno').delete(`${list}/${body._id}`)).status).toBe(403);
  // A resident may add the document that the condo wants of a guest, and change nothing else.
  const ids = [{ type: 'RG', number: '123456' }];
  // The request succeeds, but its phones are dropped without an error, as the next line shows.
  // Once the contact has a document, this way in is closed, so Carla gets 403 below.
  expect((await as('bruno').put(`${list}/${body._id}`, { ids, phones: ['11900000000'] })).status).toBe(200);
  expect(await clear(body._id, 'phones')).toEqual(['4188887777']);
  expect((await as('carla').put(`${list}/${body._id}`, { ids: [] })).status).toBe(403);
  await as('caio').delete(`${list}/${body._id}`);
  expect((await as('bruno').get(`${list}/search?firstName=Rui`)).count).toBe(0);
  // Removing only marks the contact. Staff still find it in the register, unless they ask for
  // deleted=false.
  expect((await as('caio').get(`${list}?firstName=Rui`)).body).toMatchObject([{ deleted: true }]);
  expect((await as('caio').get(`${list}?firstName=Rui&deleted=false`)).count).toBe(0);
});

it('takes suppliers of the condo from its staff alone', async () => {
  const send = async (who: string) => (await as(who).post(list, { firstName: 'Energia', type: 'SUPPLIER' })).status;
  expect([await send('caio'), await send('bruno')]).toEqual([200, 403]);
});

it('lets residents correct the guests whom they have registered', async () => {
  const { body: guest } = await as('bruno').post(list, { firstName: 'Lia', ids: [{ type: 'RG', number: '84512307' }] });
  const found = async (name: string, text: string) =>
    (await as(name).get(`${list}/search?firstName[$regex]=${text}&firstName[$options]=i&_id=${guest._id}`)).count;
  // A single letter shows Bruno his own guest and hides it from Carla. The last pattern counts as
  // a typed word of three letters, which is enough to open the search to her.
  expect([await found('bruno', 'l'), await found('carla', 'l'), await found('carla', 'l[i, í][a, á]')]).toEqual([1, 0, 1]);
  expect((await as('bruno').put(`${list}/${guest._id}`, { firstName: 'Lía' })).body.firstName).toBe('Lía');
  expect((await as('carla').put(`${list}/${guest._id}`, { firstName: 'Rui' })).status).toBe(403);
});

// A query opens the search when the words it demands have three different-word letters together.
// "au" and "Sá" make four, so the guest is shown; "au", "Au" and "r" make two, as a repeated word
// counts once and a single letter not at all. Of a choice the weakest part counts: "zzz" or "a"
// demands nothing, "zzz" or "auro" at least three.
it.each([
  ['firstName[$exists]=true', 0],
  ['firstName[$ne]=zzz', 0],
  ['lastName=null', 0],
  ['ids.type=PASSPORT', 0],
  ['firstName[$regex]=...', 0],
  [String.raw`firstName[$regex]=[a-z][\]a-z][a-z]`, 0],
  ['$or[0][firstName][$regex]=zzz&$or[1][firstName][$regex]=a', 0],
  ['$or[0][firstName][$regex]=zzz&$or[1][firstName][$regex]=auro', 1],
  ['firstName[$in][0]=aurora&firstName[$in][1]=maria', 0],
  ['firstName=null&firstName=aurora', 0],
  ['$or[0][firstName]=aurora&$or[1][firstName]=maria&$or[2][firstName]=ana', 0],
  ['$or[0][firstName]=aurora&$or[1][$or][0][firstName]=maria&$or[1][$or][1][firstName]=ana', 0],
  ['$and[0][firstName][$regex]=au&$and[1][lastName][$regex]=Sá', 1],
  ['$and[0][firstName][$regex]=au&$and[1][firstName][$regex]=Au&$and[2][firstName][$regex]=r', 0],
])('shows a resident the visitors of others for "%s": %i', async (query, count) => {
  const id = 'aurora';
  // The cases share one record, so only the first to run inserts it. It has no createdBy, so Carla
  // can't see it as a guest of her own household.
  if (!contacts.get(id))
    contacts.insert({ _id: id, condo: HOME, firstName: 'aurora', lastName: 'Sá', ids: [{ type: 'PASSPORT', number: 'AB123' }] });
  expect((await as('carla').get(`${list}/search?${query}&_id=${id}`)).count).toBe(count);
});

it('keeps own contacts for their owner, and shows them to the gate as guests', async () => {
  const own = 'users/bruno/contacts';
  const { body } = await as('bruno').post(own, { firstName: 'Tia Rosa', phones: ['41988887777'], user: 'ana' });
  // The owner comes from the path and not from the user that was sent, and sees the phone
  // unmasked.
  expect(body).toMatchObject({ user: 'bruno', phones: ['41988887777'] });
  expect((await as('bruno').get(own)).count).toBe(1);
  expect((await as('caio').get(own)).status).toBe(403);
});

it('lets no resident try out the numbers that fit a mask, and everybody look up those they know', async () => {
  const number = '390.533.447-05';
  await as('caio').post(list, { firstName: 'Iara', ids: [{ type: 'CPF', number }] });
  const find = async (name: string, query: string) => {
    const { status, count } = await as(name).get(`${list}/search?${query}`);
    return status === 200 ? count : status;
  };
  const byDocument = (sent: string) => `ids[$elemMatch][number][$regex]=${sent}`;
  // Varies the first three digits, which a mask hides, and keeps the rest of the real number: n =
  // 0 gives 10053344705, n = 20 gives 12053344705.
  const fitting = (n: number) => `${100 + n}53344705`;
  for (let n = 0; n < 20; n++) expect(await find('carla', byDocument(fitting(n)))).toBe(0);
  // The twenty wrong guesses must still count after a restart, otherwise the next ones would be
  // answered.
  await service.restart();
  // Neither answer tells whether the number is the right one.
  for (const sent of [fitting(20), '39053344705']) expect(await find('carla', byDocument(sent))).toBe(429);
  expect(await find('carla', 'firstName=Iara')).toBe(1);

  const many = (numbers: string[]) => numbers.map((sent, n) => `ids.number[$in][${n}]=${sent}`).join('&');
  const guesses = Array.from({ length: 30 }, (_, n) => fitting(n));
  // Each number in a list is a guess of its own, so thirty in one query are too many at once.
  expect(await find('bruno', many(guesses))).toBe(429);
  for (let n = 0; n < 30; n++) {
    expect(await find('bruno', byDocument(number))).toBe(1);
    // These numbers are wrong as well, but don't share the digits that Iara's mask shows, so
    // thirty of them are answered without a 429. The right number can be looked up just as often.
    expect(await find('bruno', byDocument(`${52_998_224_725 + n * 7919}`))).toBe(0);
  }
  // The staff may read the clear numbers anyway, and no limit applies to them.
  expect(await find('caio', many([...guesses, number]))).toBe(1);
  for (const odd of ['phones[$regex][a]=1', 'firstName=1&firstName[a]=b']) expect(await find('bruno', odd)).toBe(400);
});
