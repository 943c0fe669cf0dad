import type { FastifyInstance } from 'fastify';
import { Failure, forbidden, notFound } from '../engine/failure';
import { object, ref, text } from '../engine/fields';
import { including } from '../engine/lists';
import { fullName } from '../engine/text';
import { type Condo, wordsOf } from '../records/condos';
import { hasEntered, isInvited, type User, wishIn } from '../records/person';
import { ownUnitsOf, residences } from '../records/residences';
import { belongs, has, MANAGERS, MEMBERS, STAFF } from '../records/roles';
import { enter, peopleOf, users } from '../records/users';
import type { Context } from '../serving/context';
import { madeBefore } from '../serving/once';
import { route, serve } from '../serving/resource';
import { anyone, type Right, themself } from '../serving/rights';
import { leaveCondo, placeIn } from './links';
import { sendActivation, sendInvitation } from './mailed-links';
import { forgetRequest, forgetRequests, tellOfLeaving, tellOfMember, tellOfWish } from './member-news';
import { ADMIN, GATEKEEPER, give, handOver, JANITOR, owesPost, take } from './posts';
import { email } from './users';

const PATH = 'condos/:condo/users';
/** Residents who own a residence invite people to it. */
const unitOwner: Right = ({ user, params }) => ownUnitsOf(user).some((unit) => residences.get(unit)?.condo === params['condo']);

const managers = ({ condo }: Context): string[] => peopleOf(condo._id, ...MANAGERS);

/** What the administration writes down of somebody new. */
const { firstName, lastName, phones, ids, birthDate, picture, occupation, maritalStatus } = users.fields;
const PROFILE = { firstName, lastName, phones, ids, birthDate, picture, occupation, maritalStatus };

/** Before its activation an account holds what its maker writes. */
const isOwnDraft = ({ user }: Context, { activated, createdBy }: User): boolean => !activated && createdBy === user._id;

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
    : isOwnDraft(ctx, known)
      ? users.set(known._id, profile)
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
  // Everybody has left it while it still stood in somebody's search.
  if (!condo.whiteLabel) throw notFound('Condo');
  const name = fullName(person);
  // Whom others bring along keeps everything but the name to themself. Before its activation an account holds what its maker wrote.
  if (!isOwnWish && (person.activated || person.createdBy !== ctx.user._id))
    users.set(person._id, {
      condosUnentered: including(person.condosUnentered, condo._id),
      condosUnseen: including(person.condosUnseen, condo._id),
    });
  if (approved || condo.params?.newUsers === 'NO_NEED_REQUEST') {
    placeIn(condo._id, person._id, 'condos');
    tellOfMember(
      ctx,
      'USER-NEW-CONDO-USER',
      person,
      `Novo ${wordsOf(condo).resident}`,
      `${name} agora faz parte de ${condo.name}`,
      managers(ctx),
    );
    // Whoever has an account gets no invitation by mail: they would learn of it from a neighbour.
    if (!isOwnWish)
      tellOfMember(ctx, 'USER-APPROVED', person, 'Boas-vindas!', `${fullName(ctx.user)} adicionou você a ${condo.name}`, [person._id]);
  } else {
    placeIn(condo._id, person._id, 'condosRequester');
    tellOfWish(condo, person, ctx.user._id);
  }
}

export function approve(ctx: Context, person: User): void {
  const { _id, name } = ctx.condo;
  if (!person.condosRequester.includes(_id)) return;
  placeIn(_id, person._id, 'condos');
  forgetRequest(_id, person._id);
  tellOfMember(ctx, 'USER-APPROVED', person, 'Acesso aprovado', `Seu acesso a ${name} foi aprovado. Boas-vindas!`, [person._id]);
}

/** Whoever has made an account that no mail has confirmed may be somebody else: its reader comes in by the invitation. */
function letIn(ctx: Context, person: User): void {
  if (!person.activated) users.set(person._id, { condosUnentered: including(person.condosUnentered, ctx.condo._id) });
  approve(ctx, users.get(person._id)!);
}

/** Asked of everybody whom the service knows: most are found in the first list. */
const isOf =
  ({ _id }: Condo) =>
  (user: User): boolean =>
    user.condos.includes(_id) || belongs(user, _id) || wishIn(_id, user) !== undefined;

const ATTRIBUTES = { condoResidenceAttributes: object({ residence: ref('residences'), userLabel: text() }) };

export function serveMembers(app: FastifyInstance): void {
  route(app, 'POST', PATH, {
    rights: [...MANAGERS, unitOwner],
    run: (ctx) => {
      const address = email(ctx);
      const known = users.one({ email: address });
      const before = madeBefore(ctx);
      // Whom a manager adds is let in, also where they have asked for it themself.
      const isWaiting = ctx.is(...MANAGERS) && !!known?.condosRequester.includes(ctx.condo._id);
      if (known && belongs(known, ctx.condo._id) && !isWaiting && !before.includes(known._id))
        throw new Failure(409, 'User already is condo user');
      // The form was corrected, as no answer came: whoever has the mistyped address goes.
      for (const id of before) {
        const mistyped = users.get(id);
        if (mistyped && id !== known?._id && isOwnDraft(ctx, mistyped)) leaveCondo(ctx.condo._id, id);
      }
      const { _id } = accountFor(ctx, address);
      ctx.form.made = _id;
      if (isWaiting) letIn(ctx, users.get(_id)!);
      else join(ctx, users.get(_id)!, ctx.is(...MANAGERS));
      return ctx.show(users, users.get(_id)!);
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
    reveal: {
      fields: ['email', 'phones', 'ids', 'birthDate'],
      rights: [(ctx, person) => ctx.is(...STAFF) && hasEntered(person, ctx.condo._id)],
    },
    actions: {
      'PUT :id/approve': { rights: MANAGERS, run: approve },
      'PUT :id/owners': { rights: MANAGERS, run: handOver },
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
          const isOwnWish = person._id === ctx.user._id;
          // Who has made the account needn't be who was invited: neither accepts nor refuses before the mail has been read.
          if (isOwnWish && isInvited(person, _id)) return sendActivation(person);
          const isBound = isOwnWish ? has(person, _id, 'OWNER', 'ADMIN') && owesPost(person, _id) : has(person, _id, 'OWNER');
          if (isBound) throw forbidden('Hand over the post first');
          const wasMember = has(person, _id, ...MEMBERS);
          leaveCondo(_id, person._id);
          if (!isOwnWish) forgetRequests(_id, person._id);
          if (wasMember) return tellOfLeaving(ctx, person, managers(ctx));
          const message = `A administração de ${name} não aceitou sua solicitação de acesso`;
          tellOfMember(ctx, 'USER-REMOVED', person, 'Solicitação não aceita', message, [person._id]);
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
