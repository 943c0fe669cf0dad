import type { FastifyInstance } from 'fastify';
import { badRequest, forbidden, notFound, stillWaits } from '../engine/failure';
import { refs } from '../engine/fields';
import { including, without } from '../engine/lists';
import { fullName } from '../engine/text';
import { wordsOf } from '../records/condos';
import { files } from '../records/files';
import type { News } from '../records/notifications';
import { asking, type User, wishesOf, wishIn } from '../records/person';
import { ownUnitsOf, peopleIn, type Residence, residences, unitsOf } from '../records/residences';
import { belongs, has, MANAGERS, MEMBERS, WORKERS } from '../records/roles';
import { peopleOf, users } from '../records/users';
import type { Context } from '../serving/context';
import { announceChange, notify } from '../serving/notify';
import { serve } from '../serving/resource';
import { isAllowed, type Right, type Rights } from '../serving/rights';
import { doorsOf } from './household';
import { emptyUnit, joinUnit, leaveUnit, requestUnit, setVoter } from './links';
import { forgetRequest, tellOfRequest } from './member-news';
import { approve } from './members';

const voter: Right<Residence> = ({ user }, { _id }) => ownUnitsOf(user).includes(_id);
const inhabitant: Right<Residence> = ({ user }, { _id }) => unitsOf(user).includes(_id);
/** Where new people need the administration's leave, an owner can't let them in alone. */
const freeVoter: Right<Residence> = (ctx, residence) => voter(ctx, residence) && ctx.condo.params?.newUsers !== 'NEED_REQUEST';
const letsIn: Rights<Residence> = [...MANAGERS, freeVoter];
/** Saying it again does no harm, and owners do so right after they have given the unit to the same person. */
const isIn: Right<Residence> = (ctx, residence) => ctx.is(...MEMBERS) && residence.users.includes(ctx.params['user']!);
const keepsHouse: Rights<Residence> = [...MANAGERS, inhabitant];
/** Whoever registers their own home may correct the form, where its answer got lost. */
const isMaker: Right<Residence> = ({ request, user }, { _id, createdBy }) =>
  request.method === 'POST' && createdBy === user._id && unitsOf(user).includes(_id);
const themself: Right = ({ user, params }) => params['user'] === user._id;

/** They come one by one, so that no body shows how many there are. */
const MOST_DOCUMENTS = 200;

/** The person of the path. `accepted`: whoever asks may let them in, and does so into the condo as well. */
function person(ctx: Context, accepted = ctx.is(...MANAGERS)): User {
  const condo = ctx.condo._id;
  const user = users.get(ctx.params['user']);
  if (!user || user.removedAt) throw notFound('User');
  // Somebody else of the management may have refused them a moment ago.
  if (!belongs(user, condo)) throw forbidden('The person belongs to another condo');
  if (accepted && !has(user, condo, ...MEMBERS)) approve(ctx, user);
  return users.get(user._id)!;
}

/** The text must end with the residence in quotes: the app finds it there. */
function tell(ctx: Context, type: News, heading: string, unit: Residence, who: User, what: string): void {
  notify(type, unit.condo!, [...peopleOf(unit.condo!, ...MANAGERS), ...(unit.voter ? [unit.voter] : []), who._id], {
    heading,
    message: `${fullName(who)} ${what} "${unit.identification}"`,
    residence: unit._id,
    createdBy: ctx.user._id,
  });
  // Nobody is notified of what they do themself, but their phone needs to know of the unit.
  if (who._id === ctx.user._id) void announceChange([who._id]);
}

function admit(ctx: Context, unit: Residence): void {
  const who = person(ctx, true);
  if (unit.users.includes(who._id)) return;
  joinUnit(unit._id, who._id);
  forgetRequest(ctx.condo._id, who._id, unit._id);
  const { resident, residence } = wordsOf(ctx.condo);
  tell(ctx, 'USER-NEW-RESIDENCE-USER', `Novo ${resident} na(o) ${residence}`, unit, who, `agora faz parte da(o) ${residence}`);
}

function giveTo(ctx: Context, unit: Residence, who: User): void {
  forgetRequest(unit.condo!, who._id, unit._id);
  setVoter(unit._id, who._id);
  tell(ctx, 'USER-NEW-RESIDENCE-VOTER', 'Novo proprietário', unit, who, `agora é proprietário(a) da(o) ${wordsOf(ctx.condo).residence}`);
}

export function serveResidences(app: FastifyInstance): void {
  serve(app, {
    collection: residences,
    paths: 'condos/:condo/residences',
    rights: {
      list: MEMBERS,
      create: [...MANAGERS, (ctx) => ctx.is(...MEMBERS) && ctx.condo.params?.residenceCreation === 'PERMITTED'],
      update: [...MANAGERS, isMaker],
      remove: MANAGERS,
    },
    order: 'identification',
    check: (ctx, values, residence) => {
      if (!residence) values.type ??= ctx.condo.type;
      if (!ctx.is(...MANAGERS)) values.params = { ...values.params, ...doorsOf(ctx.user, ctx.condo._id) };
      const { params } = values;
      const panic = params?.residentCanUsePanicEvent;
      if (panic !== undefined && panic !== residence?.params?.residentCanUsePanicEvent)
        values.params = { ...params, lastPanicEventUpdatedBy: ctx.user._id };
    },
    // Who registers their own home becomes its owner, and lives there: otherwise its household would end with the first who leaves it.
    created: (ctx, unit) => {
      if (ctx.is(...MANAGERS)) return;
      giveTo(ctx, unit, ctx.user);
      joinUnit(unit._id, ctx.user._id);
    },
    // The home page shows what the unit may do.
    updated: (_ctx, { _id }) => void announceChange(peopleIn(_id)),
    removing: (ctx, { _id }) => emptyUnit(_id, ctx.user._id),
    actions: {
      // Open to those who still wait at the door: they choose the residence they ask for.
      'GET identification': {
        rights: [...MEMBERS, 'REQUESTER'],
        run: (ctx) =>
          ctx.list(residences, residences.by('condo', ctx.condo._id), {
            query: { ...ctx.query, $select: 'identification', $populate: '' },
            order: 'identification',
            open: true,
          }),
      },
      'GET :id/users': {
        rights: [...WORKERS, inhabitant],
        run: (ctx, { _id }) =>
          ctx.list(
            users,
            peopleIn(_id).flatMap((id) => users.get(id) ?? []),
          ),
      },
      'PUT :id/users/:user': {
        rights: [...MANAGERS, voter, themself],
        run: (ctx, unit) => {
          if (isAllowed(ctx, letsIn, unit)) return admit(ctx, unit);
          const who = person(ctx);
          if (unit.users.includes(who._id) || unit.requesters.includes(who._id)) return;
          requestUnit(unit._id, who._id);
          // Who waits for the condo as well is let into both at once, and into the unit that they have asked for themself.
          if (!has(who, unit.condo, ...MEMBERS) && !wishIn(unit.condo, who))
            users.set(who._id, asking([...wishesOf(who), { residence: unit._id, role: 'RESIDENT_ONLY', condo: unit.condo }]));
          tellOfRequest(unit._id, who, ctx.user._id);
        },
      },
      'PUT :id/users/:user/approve': { rights: [...letsIn, isIn], run: admit },
      'PUT :id/users/:user/reject': {
        rights: [...MANAGERS, voter],
        run: (ctx, unit) => {
          const id = ctx.params['user']!;
          if (!unit.requesters.includes(id)) return;
          leaveUnit(unit._id, id, false);
          forgetRequest(ctx.condo._id, id, unit._id);
        },
      },
      'PUT :id/users/:user/voter': {
        rights: [...MANAGERS, voter],
        run: (ctx, unit) => {
          const who = person(ctx, isAllowed(ctx, letsIn, unit));
          if (!has(who, unit.condo, ...MEMBERS)) throw stillWaits();
          if (unit.voter !== who._id) giveTo(ctx, unit, who);
        },
      },
      'DELETE :id/users/:user': {
        rights: [...MANAGERS, voter, themself],
        run: ({ params }, unit) => {
          const id = params['user']!;
          // Sent again because its answer got lost, it mustn't take the ownership as well.
          if (users.get(id)) leaveUnit(unit._id, id, false);
        },
      },
      'DELETE :id/voter': { rights: [...MANAGERS, voter], run: (_ctx, { _id }) => setVoter(_id, undefined) },
      'PUT :id/documents': {
        rights: keepsHouse,
        run: (ctx, unit) => {
          const { documents: added = [] } = ctx.cast({ documents: refs('files') }, unit);
          const documents = added.reduce(including, unit.documents);
          if (documents.length > MOST_DOCUMENTS) throw badRequest(`A residence has ${MOST_DOCUMENTS} documents at most`);
          residences.set(unit._id, { documents });
        },
      },
      'DELETE :id/documents/:file': {
        rights: keepsHouse,
        run: ({ params }, { _id, documents }) =>
          void residences.set(_id, { documents: without(documents, files.get(params['file'])?._id ?? '') }),
      },
      'PUT :id/emergency-contacts': {
        rights: keepsHouse,
        run: (ctx, unit) => {
          ctx.needsUnchanged(unit);
          const changes = ctx.cast({ emergencyContacts: residences.fields.emergencyContacts });
          residences.set(unit._id, { ...changes, updatedAt: new Date().toISOString() });
        },
      },
      'PUT :id/panic-events': {
        rights: keepsHouse,
        run: (ctx, { _id, params }) => {
          const residentCanUsePanicEvent = ctx.body['residentCanUsePanicEvent'] === true;
          residences.set(_id, { params: { ...params, residentCanUsePanicEvent, lastPanicEventUpdatedBy: ctx.user._id } });
          void announceChange(peopleIn(_id));
        },
      },
    },
  });
}
