import type { FastifyInstance } from 'fastify';
import type { Context } from '../engine/context';
import { Failure, forbidden, notFound } from '../engine/failure';
import { notify } from '../engine/notify';
import { object, ref, text } from '../engine/fields';
import { once } from '../engine/once';
import { type Action, route, serve } from '../engine/resource';
import { anyone, belongs, has, MANAGERS, MEMBERS, ownUnitsOf, peopleOf, type Right, STAFF, themself } from '../engine/rights';
import { fullName } from '../engine/text';
import { type Condo, wordsOf } from '../records/condos';
import { enter, including, leaveCondo, placeIn, without } from '../records/links';
import { residences } from '../records/residences';
import { isInvited, type User, users } from '../records/users';
import { sendActivation, sendInvitation } from './mailed-links';
import { cardOf, email } from './users';

const PATH = 'condos/:condo/users';
/** Residents who own a residence invite people to it. */
const unitOwner: Right = ({ user, params }) => ownUnitsOf(user).some((unit) => residences.get(unit)?.condo === params['condo']);

/** Tells the condo's people of a change among them. */
function tell(ctx: Context, type: string, person: User, heading: string, message: string, recipients: string[]): void {
  notify(type, ctx.condo._id, recipients, {
    heading,
    message,
    createdBy: ctx.user._id,
    condoUser: cardOf(person),
  });
}

const managers = ({ condo }: Context): string[] => peopleOf(condo._id, ...MANAGERS);

/** What the administration writes down of somebody new. */
const { firstName, lastName, phones, ids, birthDate, picture, occupation, maritalStatus } = users.fields;
const PROFILE = { firstName, lastName, phones, ids, birthDate, picture, occupation, maritalStatus };

/**
 * The account of the address. Where nobody has confirmed it yet, a mail asks its reader in: until then an account that
 * somebody has made with it goes on as it is, and stays outside.
 */
function accountFor(ctx: Context, address: string): User {
  const known = users.one({ email: address });
  const profile = ctx.cast(PROFILE);
  const { firstName, lastName } = profile;
  const person = !known
    ? users.insert({ ...profile, email: address, mustActivate: true, signupStep: 0, createdBy: ctx.user._id })
    : known.firstName
      ? known
      : users.set(known._id, { firstName, lastName, namedByOthers: true });
  if (!person.activated) sendInvitation(person, ctx.condo._id, ctx.user._id);
  return person;
}

/** Joins at once or files a request, as the condo wants it. Repeating it changes nothing. */
export function join(ctx: Context, person: User, approved: boolean): void {
  const { condo } = ctx;
  const isOwnWish = person._id === ctx.user._id;
  if (isOwnWish && isInvited(person, condo._id)) return sendActivation(person);
  if (isOwnWish) enter(condo._id, person);
  if (belongs(person, condo._id)) return;
  const name = fullName(person);
  // Whom others bring along keeps everything but the name to themself. Before its activation an account holds what its maker wrote.
  if (!isOwnWish && (person.activated || person.createdBy !== ctx.user._id))
    users.set(person._id, { condosUnentered: including(person.condosUnentered, condo._id) });
  if (approved || condo.params?.newUsers === 'NO_NEED_REQUEST') {
    placeIn(condo._id, person._id, 'condos');
    tell(ctx, 'USER-NEW-CONDO-USER', person, `Novo ${wordsOf(condo).resident}`, `${name} agora faz parte de ${condo.name}`, managers(ctx));
    // Whoever has an account gets no invitation by mail: they would learn of it from a neighbour.
    if (!isOwnWish)
      tell(ctx, 'USER-APPROVED', person, 'Boas-vindas!', `${fullName(ctx.user)} adicionou você a ${condo.name}`, [person._id]);
  } else {
    placeIn(condo._id, person._id, 'condosRequester');
    tell(
      ctx,
      'USER-NEW-CONDO-REQUESTER',
      person,
      'Nova solicitação de acesso',
      `${name} está solicitando acesso a ${condo.name}`,
      managers(ctx),
    );
  }
}

export function approve(ctx: Context, person: User): void {
  const { _id, name } = ctx.condo;
  if (!person.condosRequester.includes(_id)) return;
  const asked = person.residenceRequester?.condo === _id;
  placeIn(_id, person._id, 'condos');
  if (asked) users.set(person._id, { residenceRequester: undefined });
  tell(ctx, 'USER-APPROVED', person, 'Acesso aprovado', `Seu acesso a ${name} foi aprovado. Boas-vindas!`, [person._id]);
}

/** A post in the condo: its list, and what the people there hear when somebody gets it or loses it. */
interface Post {
  list: 'condosAdmin' | 'condosGatekeeper' | 'condosJanitor';
  given?: [type: string, heading: string, text: string];
  taken?: [type: string, heading: string, text: string];
}
const ADMIN: Post = {
  list: 'condosAdmin',
  given: ['USER-NEW-CONDO-ADMIN', 'Novo administrador', 'agora é administrador(a)'],
  taken: ['USER-REMOVED-CONDO-ADMIN', 'Administrador removido', 'não é mais administrador(a)'],
};
const GATEKEEPER: Post = {
  list: 'condosGatekeeper',
  given: ['USER-NEW-CONDO-GATEKEEPER', 'Novo porteiro', 'agora é porteiro(a)'],
  taken: ['USER-REMOVED-CONDO-GATEKEEPER', 'Porteiro removido', 'não é mais porteiro(a)'],
};
const JANITOR: Post = { list: 'condosJanitor' };

/** Also whoever has left the condo with the post: their app goes home without another word. */
function tellPost(ctx: Context, person: User, event: Post['given']): void {
  const people = [...peopleOf(ctx.condo._id, ...MEMBERS), person._id];
  if (event) tell(ctx, event[0], person, event[1], `${fullName(person)} ${event[2]} de ${ctx.condo.name}`, people);
}

const give = ({ list, given }: Post): Action<User> => ({
  rights: MANAGERS,
  run: (ctx, person) => {
    if (person[list].includes(ctx.condo._id)) return;
    placeIn(ctx.condo._id, person._id, list);
    tellPost(ctx, person, given);
  },
});

function tellOfLeaving(ctx: Context, person: User, others: string[]): void {
  const message = `${fullName(person)} não faz mais parte de ${ctx.condo.name}`;
  tell(ctx, 'USER-REMOVED', person, 'Usuário removido', message, [...others, person._id]);
}

const take = ({ list, taken }: Post): Action<User> => ({
  rights: MANAGERS,
  run: (ctx, person) => {
    if (!person[list].includes(ctx.condo._id)) return;
    // An administrator goes on as a resident; those who worked here leave, but for the síndico.
    if (list === 'condosAdmin') placeIn(ctx.condo._id, person._id, 'condos');
    else if (person.condosOwner.includes(ctx.condo._id)) users.set(person._id, { [list]: without(person[list], ctx.condo._id) });
    else {
      leaveCondo(ctx.condo._id, person._id);
      // Their app goes home, or to another condo, whatever stood open.
      tellOfLeaving(ctx, person, []);
    }
    tellPost(ctx, person, taken);
  },
});

function changeOwner(ctx: Context, person: User): void {
  const { _id, name } = ctx.condo;
  if (person.condosOwner.includes(_id)) return;
  // Whom the mail hasn't reached yet can't hold the post alone: a mistyped address would leave the condo to nobody.
  const isReached = !person.mustActivate && !isInvited(person, _id);
  for (const former of peopleOf(_id, 'OWNER')) placeIn(_id, former, isReached ? 'condos' : 'condosAdmin', []);
  // Both posts, as whoever founded the condo: that's who may hand over.
  placeIn(_id, person._id, 'condosOwner');
  placeIn(_id, person._id, 'condosAdmin');
  tell(ctx, 'USER-NEW-CONDO-OWNER', person, 'Novo síndico', `${fullName(person)} agora é síndico(a) de ${name}`, peopleOf(_id, ...MEMBERS));
}

/** Asked of everybody whom the service knows: most are found in the first list. */
const isOf =
  ({ _id }: Condo) =>
  (user: User): boolean =>
    user.condos.includes(_id) || belongs(user, _id) || user.residenceRequester?.condo === _id;

const ATTRIBUTES = { condoResidenceAttributes: object({ residence: ref('residences'), userLabel: text() }) };

export function serveMembers(app: FastifyInstance): void {
  route(app, 'POST', PATH, {
    rights: [...MANAGERS, unitOwner],
    run: (ctx) => {
      const id = once(ctx, users, () => {
        const address = email(ctx);
        const known = users.one({ email: address });
        if (known && belongs(known, ctx.condo._id)) throw new Failure(409, 'User already is condo user');
        const person = accountFor(ctx, address);
        join(ctx, person, ctx.is(...MANAGERS));
        return person._id;
      });
      return ctx.show(users, users.get(id)!);
    },
  });

  route(app, 'PUT', `${PATH}/:user`, {
    rights: [anyone],
    run: (ctx) => {
      const person = users.get(ctx.params['user']);
      if (!person) throw notFound('User');
      const isManager = ctx.is(...MANAGERS);
      if (person._id !== ctx.user._id && !isManager) throw forbidden();
      // Whom somebody else of the management has just removed stays outside.
      if (person._id !== ctx.user._id && !belongs(person, ctx.condo._id)) throw notFound('User');
      if (isManager && has(person, ctx.condo._id, 'ADMIN', 'GATEKEEPER', 'JANITOR') && !has(person, ctx.condo._id, 'OWNER'))
        placeIn(ctx.condo._id, person._id, 'condos');
      else join(ctx, person, isManager);
    },
  });

  serve(app, {
    collection: users,
    paths: PATH,
    rights: { list: MEMBERS },
    within: ({ condo }) => isOf(condo),
    // Leaves out the people of other condos before it is worked out what the reader may know of each.
    from: ({ condo }) => users.find(isOf(condo)),
    fill: [{ path: 'residenceRequester', populate: { path: 'residence', select: 'identification' } }],
    reveal: { fields: ['email', 'phones', 'ids', 'birthDate'], rights: STAFF },
    actions: {
      'PUT :id/approve': { rights: MANAGERS, run: approve },
      'PUT :id/owners': { rights: MANAGERS, run: changeOwner },
      'PUT :id/admins': give(ADMIN),
      'DELETE :id/admins': take(ADMIN),
      'PUT :id/gatekeeper': give(GATEKEEPER),
      'DELETE :id/gatekeeper': take(GATEKEEPER),
      'PUT :id/janitor': give(JANITOR),
      'DELETE :id/janitor': take(JANITOR),
      'DELETE :id': {
        rights: [...MANAGERS, themself],
        run: (ctx, person) => {
          const { _id, name } = ctx.condo;
          // Who has made the account needn't be who was invited: neither accepts nor refuses before the mail has been read.
          if (person._id === ctx.user._id && isInvited(person, _id)) return sendActivation(person);
          if (has(person, _id, 'OWNER') || (person._id === ctx.user._id && has(person, _id, 'ADMIN')))
            throw forbidden('Hand over the post first');
          const wasMember = has(person, _id, ...MEMBERS);
          leaveCondo(_id, person._id);
          if (wasMember) return tellOfLeaving(ctx, person, managers(ctx));
          const message = `A administração de ${name} não aceitou sua solicitação de acesso`;
          tell(ctx, 'USER-REMOVED', person, 'Solicitação não aceita', message, [person._id]);
        },
      },
      'GET :id/residences': {
        rights: MEMBERS,
        run: (ctx, { _id }) =>
          ctx.list(residences, residences.by('condo', ctx.condo._id), {
            where: (one) => one.voter === _id || one.users.includes(_id) || one.requesters.includes(_id),
          }),
      },
      'PUT :id/condoResidenceAttributes': {
        rights: [...MANAGERS, themself],
        run: (ctx, person) => {
          const { residence, userLabel = '' } = ctx.cast(ATTRIBUTES).condoResidenceAttributes ?? {};
          const unit = ctx.find(residences, residence)._id;
          const others = person.condoResidenceAttributes.filter((entry) => entry.residence !== unit);
          users.set(person._id, {
            condoResidenceAttributes: [...others, { condo: ctx.condo._id, residence: unit, userLabel }],
          });
        },
      },
    },
  });
}
