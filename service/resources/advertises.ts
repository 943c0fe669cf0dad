/*
 * Serves the ads of a condo by two routes over one collection: under the condo, where members list
 * them and those with a unit there add new ones, and across condos, as a mere list of public ads
 * for anyone.
 */
import type { FastifyInstance } from 'fastify';
import { badRequest, leftUnit } from '../engine/failure';
import { advertises } from '../records/advertises';
import { condos } from '../records/condos';
import { MANAGERS, MEMBERS, RESIDENTS } from '../records/roles';
import { peopleOf } from '../records/users';
import { notify } from '../serving/notify';
import { serve } from '../serving/resource';
import { anyone, author, type Right } from '../serving/rights';
import { unitsIn } from './household';

const hasUnit: Right = ({ condo, user }) => {
  // Their form may have stood open until after they left their home.
  if (!unitsIn(condo._id, user).length) throw leftUnit();
  return true;
};

export function serveAdvertises(app: FastifyInstance): void {
  serve(app, {
    collection: advertises,
    paths: 'condos/:condo/advertises',
    feature: 'ads',
    rights: { list: MEMBERS, create: [hasUnit], update: [author, ...MANAGERS], remove: [author, ...MANAGERS] },
    order: '-createdAt',
    check: (ctx, values, ad) => {
      // An ad is sent whole, without what is empty.
      if ((values.price ?? 0) < 0) throw badRequest('"price" is less than nothing');
      // What an update leaves out is filled in first, and what was sent wins: { title: 'Sofa' }
      // becomes { price: undefined, pictures: [], title: 'Sofa' }. Only a new ad has its residence
      // compared with the units of its author.
      if (ad) Object.assign(values, { price: undefined, pictures: [], ...values });
      else if (!unitsIn(ctx.condo._id, ctx.user).some(({ _id }) => _id === values.residence)) throw badRequest('"residence" is not yours');
    },
    created: (ctx, { _id, title = '' }) =>
      notify('ADVERTISE-NEW', ctx.condo._id, peopleOf(ctx.condo._id, ...RESIDENTS), {
        heading: 'Novo classificado',
        message: title,
        subject: _id,
        createdBy: ctx.user._id,
      }),
  });

  serve(app, {
    collection: advertises,
    paths: 'advertises',
    rights: { list: [anyone] },
    order: '-createdAt',
    // No condo is named in this path, so the switch is looked up for the condo of each ad. Where
    // it isn't set the ad is shown, since undefined is not 'DISABLED'.
    within: () => (ad) => ad.public && condos.get(ad.condo)?.params?.ads !== 'DISABLED',
    fill: [
      { path: 'pictures', select: 'url thumbnail type format name' },
      { path: 'createdBy', select: 'firstName lastName' },
    ],
  });
}
