/*
 * Serves the places of a condo that can be rated, and the ratings given to them. A rating is
 * checked in rate and stored on its own; the place stores no sum, but works out its mean and total
 * from the ratings that point to it. Removing a place therefore has to remove its ratings, and a
 * new rating has to touch its place, since nothing else in that request writes to the place.
 */
import type { FastifyInstance } from 'fastify';
import { badRequest } from '../engine/failure';
import { computed, list, number, object, ref, text, texts } from '../engine/fields';
import type { Row } from '../engine/store';
import { Collection } from '../records/collection';
import { has, MANAGERS, MEMBERS } from '../records/roles';
import type { Context } from '../serving/context';
import { madeBy } from '../serving/once';
import { serve } from '../serving/resource';
import { unitsIn } from './household';

/**
 * An empty list gives undefined instead of 0 / 0, which would be NaN. The caller decides what that
 * means: a rating stays without a final mark, a place shows 0.
 */
const meanOf = (values: number[]): number | undefined =>
  values.length > 0 ? values.reduce((sum, value) => sum + value, 0) / values.length : undefined;
/**
 * Marks 5, 4 and 2 give 11 / 3, unrounded. An item without a mark would count as 0 here, but rate
 * refuses one before it is stored.
 */
const finalRatingOf = ({ ratings: marks }: { ratings: { rating?: number }[] }): number | undefined =>
  meanOf(marks.map(({ rating = 0 }) => rating));

/**
 * The same fields describe the stored rows and cast the body in rate, so both read a rating alike.
 */
const ratingFields = {
  condo: ref('condos', { fixed: true }),
  ratingLocal: ref('rating-locals', { fixed: true }),
  residence: ref('residences'),
  description: text(),
  /** A mark for every item that the place had then. */
  ratings: list(object({ item: text(), rating: number() })),
  finalRating: computed(number(), finalRatingOf),
};

/** What people think of the places. Who thinks what is for the managers alone. */
export const ratings = new Collection('ratings', ratingFields, {
  index: ['ratingLocal'],
  readable: ({ user }, { condo }) => has(user, condo, ...MANAGERS),
});

/** The places of a condo that its people rate, item by item. */
export const ratingLocals = new Collection(
  'rating-locals',
  {
    condo: ref('condos', { fixed: true }),
    title: text(),
    description: text(),
    items: texts(),
    /** With all its digits. A place without items has ratings without marks. */
    rating: computed(number(), ({ _id }) => meanOf(ratings.by('ratingLocal', _id).flatMap((rating) => finalRatingOf(rating) ?? [])) ?? 0),
    totalOfRatings: computed(number(), ({ _id }) => ratings.idsBy('ratingLocal', _id).length),
  },
  { index: ['condo'], followed: 'RATINGS-CHANGED' },
);

/**
 * Every check comes before the touch and the insert, so a refused rating changes nothing.
 */
function rate(ctx: Context): Row {
  const { condo, user, params } = ctx;
  const values = ctx.cast(ratingFields);
  // A body without marks passes, as there is nothing to loop over. An item without its mark does
  // not: undefined is no integer, and neither is 0.5.
  for (const { rating } of values.ratings ?? [])
    if (!Number.isInteger(rating) || rating! < 1 || rating! > 5) throw badRequest('A "rating" goes from 1 to 5');
  // The unit may be left out. If it is given, it must be among those that the person has in this
  // condo, so a neighbour's is refused.
  if (values.residence && !unitsIn(condo._id, user).some(({ _id }) => _id === values.residence))
    throw badRequest('"residence" is not yours');
  ratingLocals.touch(params['ratingLocal']!);
  // The body is spread first, so the condo, the place and the author come from the path and the
  // session even if the body names others.
  return ratings.insert({ ...values, condo: condo._id, ratingLocal: params['ratingLocal'], createdBy: user._id });
}

export function serveRatings(app: FastifyInstance): void {
  serve(app, {
    collection: ratingLocals,
    paths: 'condos/:condo/rating-local',
    feature: 'condoRating',
    rights: { list: MEMBERS, create: MANAGERS, update: MANAGERS, remove: MANAGERS },
    order: '-createdAt',
    // Judges the place as it will be after the change: an update that sends just "items" passes on
    // the stored title and description, while one that empties the title is refused. For a new
    // place there is nothing stored to fall back on.
    check: (_ctx, values, place) => {
      const { title, description } = { ...place, ...values };
      if (!title || !description) throw badRequest('A place needs its "title" and "description"');
    },
    removing: (_ctx, { _id }) => {
      // Ratings are found through the id of their place, so they have to go with it.
      for (const rating of ratings.idsBy('ratingLocal', _id)) ratings.remove(rating);
    },
  });

  serve(app, {
    collection: ratings,
    paths: 'condos/:condo/rating-local/:ratingLocal/rating',
    feature: 'condoRating',
    rights: { list: MANAGERS },
    order: '-createdAt',
    actions: {
      POST: {
        rights: MEMBERS,
        // rate runs inside madeBy, so a request repeated with the same "once" gets the first
        // answer instead of a second rating.
        run: (ctx) => ({
          stored: ctx.show(
            ratings,
            madeBy(
              ctx,
              ratings,
              () => rate(ctx),
              ({ _id }) => {
                // Takes away the rating that a newer request stands in for; without this, both
                // would count in the mean.
                ratings.remove(_id);
                return false;
              },
            ),
          ),
        }),
      },
    },
  });
}
