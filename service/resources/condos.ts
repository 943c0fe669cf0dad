/*
 * Lets anyone search the condos of their brand and create one, members read theirs, and managers
 * change it. Values are checked and completed before they are stored; afterwards the members' apps
 * are told, or the creator is placed as owner and administrator.
 */
import type { FastifyInstance } from 'fastify';
import { ZONE } from '../engine/days';
import { forbidden, switchedOff } from '../engine/failure';
import { type Condo, condos } from '../records/condos';
import { has, MANAGERS, MEMBERS } from '../records/roles';
import { peopleOf } from '../records/users';
import type { Context } from '../serving/context';
import { announceChange } from '../serving/notify';
import { route, serve } from '../serving/resource';
import { anyone, type Right } from '../serving/rights';
import { placeIn } from './links';

/** What a person who looks for a condo gets to see of it. */
const CARD = 'name type address number city state pictures params';
/**
 * A $limit in the query takes the place of this one, as it is spread later; CARD comes after the
 * query and stays.
 */
const MOST_FOUND = '50';
/** Where the clocks go otherwise than in Brasília. */
const ZONES: Record<string, string | undefined> = {
  AC: 'America/Rio_Branco',
  AM: 'America/Manaus',
  MS: 'America/Campo_Grande',
  MT: 'America/Cuiaba',
  RO: 'America/Porto_Velho',
  RR: 'America/Boa_Vista',
};

const manager: Right<Condo> = ({ user }, { _id }) => has(user, _id, ...MANAGERS);
const member: Right<Condo> = ({ user }, { _id }) => has(user, _id, ...MEMBERS);
/** Every build of the app has its own condos. */
const whiteLabel = ({ request }: Context): string => String(request.headers['x-white-label'] ?? '').slice(0, 24);

export function serveCondos(app: FastifyInstance): void {
  route(app, 'GET', 'condos', {
    rights: [anyone],
    run: (ctx) =>
      ctx.list(condos, condos.all(), {
        where: (condo) => condo.whiteLabel === whiteLabel(ctx) && condo.params?.searchable !== 'DISABLED',
        query: { $limit: MOST_FOUND, ...ctx.query, $select: CARD },
        order: 'name',
        open: true,
      }),
  });

  serve(app, {
    collection: condos,
    paths: 'condos',
    rights: { read: [member], create: [anyone], update: [manager] },
    check: (_ctx, values, condo) => {
      const { params, documents, state } = values;
      // Only a changed state moves the time zone. AM gives America/Manaus; a state that isn't in
      // the table gives ZONE.
      if (state && state !== condo?.state) values.timeZone = ZONES[state] ?? ZONE;
      // While a condo is being created there is no stored one, so its first switches may be sent
      // along.
      if (params && condo && condo.selfConfig !== 'ENABLED') throw forbidden("The condo's switches are set by the maker");
      if (documents && condo?.params?.condoDocuments === 'DISABLED') throw switchedOff();
    },
    updated: ({ body }, { _id }) => {
      // Its features and words stand on the home page of everybody, its documents don't.
      const type = Object.keys(body).join() === 'documents' ? 'DOCUMENTS-CHANGED' : 'USER-CHANGED';
      void announceChange(peopleOf(_id, ...MEMBERS), { type });
    },
    created: (ctx, { _id }) => {
      // Set after storing, so that the header decides and not a brand in the body.
      condos.set(_id, { whiteLabel: whiteLabel(ctx) });
      placeIn(_id, ctx.user._id, 'condosOwner');
      placeIn(_id, ctx.user._id, 'condosAdmin');
    },
  });
}
