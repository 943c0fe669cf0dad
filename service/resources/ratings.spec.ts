/*
 * Runs the rating routes against a started service, with people of different standing sending the
 * requests. A test first makes its own place through newPlace, then posts ratings under the path
 * it got back, so no place's totals depend on another test. The checks cover three things: the
 * figures worked out from stored ratings, the refusal of bad marks, units and condos, and the
 * replay of a request that carries the same mark. The order of ratings within a test matters,
 * because lists are read newest first.
 */
import { expect, it } from 'vitest';
import { ELSEWHERE, HOME, start } from '../testing';

const { as } = await start();
const places = `condos/${HOME}/rating-local`;
const GATE = { title: 'Portaria', description: 'Atendimento', items: ['Cordialidade', 'Rapidez', 'Limpeza'] };
/**
 * Gives back the path of the new place rather than its id, so that a test can read it, change it
 * or add "/rating" to it.
 */
const newPlace = async (values: object = {}): Promise<string> =>
  `${places}/${(await as('gil').post(places, { ...GATE, ...values })).body._id}`;
/**
 * Pairs marks with the items of GATE by position: marks(5, 4, 2) gives Cordialidade 5, Rapidez 4
 * and Limpeza 2. Fewer arguments give fewer items.
 */
const marks = (...given: unknown[]) => ({ description: '', ratings: given.map((rating, index) => ({ item: GATE.items[index], rating })) });
const rate = (who: string, place: string, body: object) => as(who).post(`${place}/rating`, body);

it('keeps the mean of all ratings, and tells only the management who rated', async () => {
  // Both figures are computed, so what the manager sends for them has to vanish: the place starts
  // at 0 and 0.
  const place = await newPlace({ rating: 5, totalOfRatings: 9 });
  expect((await as('bruno').get(place)).body).toMatchObject({ ...GATE, rating: 0, totalOfRatings: 0 });

  // The phone sends its whole copy of the unit. The id alone is kept, and the list further down
  // shows the unit's own "101" instead of this text.
  const unit = { _id: 'u101', identification: 'as the phone knew it' };
  const { body } = await rate('bruno', place, { ...marks(5, 4, 2), residence: unit, finalRating: 5 });
  // The three marks make (5 + 4 + 2) / 3, whatever "finalRating" the body claims.
  expect(body.stored).toMatchObject({ finalRating: 11 / 3, residence: 'u101', createdBy: 'bruno' });
  await rate('caio', place, marks(5, 5, 5));
  // Said without a mark, it counts as a rating and leaves the mean alone.
  await rate('bruno', place, { description: 'Obrigado!', ratings: [] });
  // This is a mean of the ratings' means, (3.67 + 5) / 2, or about 4.33. The third rating raises
  // the total but has no mean to add.
  expect((await as('carla').get(places)).body[0]).toMatchObject({ rating: (11 / 3 + 5) / 2, totalOfRatings: 3 });

  // Newest come first, so the first of the three ratings is list[2].
  const asked = '$populate[0][path]=createdBy&$populate[1][path]=residence&$populate[1][populate][path]=residence&$limit=10&$page=0';
  const { body: list } = await as('ana').get(`${place}/rating?${asked}&$sort=-createdAt`);
  expect(list[2]).toMatchObject({
    createdBy: { firstName: 'Bruno' },
    residence: { identification: '101' },
    ratings: marks(5, 4, 2).ratings,
  });
  expect((await as('bruno').get(`${place}/rating`)).status).toBe(403);

  // A rating holds the text of the items it was given for, so new items of the place leave its
  // marks as they were.
  await as('ana').put(place, { items: ['Outra coisa'] });
  expect((await as('ana').get(`${place}/rating`)).body[2]).toMatchObject(marks(5, 4, 2));
  await as('ana').delete(place);
  expect((await as('ana').get(`${place}/rating`)).status).toBe(404);
});

it('counts a rating once that is sent again because its answer got lost', async () => {
  const place = await newPlace();
  // Both calls carry the mark "a", and the second is sent after the first has been answered.
  const send = () => as('bruno').post(`${place}/rating?once=a`, marks(4, 4, 4));
  expect((await send()).body).toEqual((await send()).body);
  // The new rating takes the place of the one marked "a": the total stays 1 and the mean goes from
  // 4 to 2.
  await as('bruno').post(`${place}/rating?once=b&instead=a`, marks(2, 2, 2));
  expect((await as('bruno').get(place)).body).toMatchObject({ totalOfRatings: 1, rating: 2 });
});

it.each([
  ['six stars', marks(6, 5, 5)],
  ['half a star', marks(0.5, 5, 5)],
  ['an item without a mark', marks(undefined)],
  ['the unit of a neighbour', { ...marks(5, 5, 5), residence: { _id: 'u202' } }],
])('refuses %s', async (_what, body) => {
  expect((await rate('bruno', await newPlace(), body)).status).toBe(400);
});

it('rates nothing by way of another condo', async () => {
  // The place exists, but in HOME. Under the path of the other condo it must count as not found.
  const place = (await newPlace()).replace(HOME, ELSEWHERE);
  expect((await rate('olga', place, marks(1, 1, 1))).status).toBe(404);
});
