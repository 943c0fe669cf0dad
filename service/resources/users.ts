/*
 * Serves accounts from sign-up and activation through password and profile changes to removal. In
 * routes that set a password, the before step validates and hashes it, and run receives the hash
 * as its last argument. Activation, invitation and reset work through mailed links, while profile
 * updates pass through a check and then pass on a changed residence request to the residences
 * concerned. A new password and the removal of an account both end the sessions that exist by
 * then.
 */
import type { FastifyInstance } from 'fastify';
import { badRequest, Failure, forbidden } from '../engine/failure';
import { fullName } from '../engine/text';
import { condos } from '../records/condos';
import { files } from '../records/files';
import { notifications } from '../records/notifications';
import { asking, isNewTo, type User, wishesOf, wishIn } from '../records/person';
import { residences } from '../records/residences';
import { belongs, has, MEMBERS } from '../records/roles';
import { userContacts } from '../records/user-contacts';
import { enter, goTo, users } from '../records/users';
import { hashed, isPassword, tokenOf } from '../serving/accounts';
import { cutOff } from '../serving/channel';
import type { Context } from '../serving/context';
import { forget } from '../serving/notify';
import { forgetAnswers } from '../serving/once';
import { hangUp } from '../serving/push';
import { route, serve } from '../serving/resource';
import { anyone, themself } from '../serving/rights';
import { discard } from '../serving/uploads';
import { condosOf, leaveCondo, leaveUnit, requestUnit } from './links';
import { forgetKeys, needsPassword, openLink, redeem, sendActivation, sendReset } from './mailed-links';
import { tellOfRequest } from './member-news';
import { owesPost, tellOfOpenRequests } from './posts';

/**
 * Counted on the text as typed, spaces included: "abc" is refused, "abcd" passes.
 */
const SHORTEST_PASSWORD = 4;
const EMAIL = /^[^\s@]+@[^\s@]+\.[^\s@]+$/;

export function email(ctx: Context): string {
  const address = ctx.text('email').trim().toLowerCase();
  if (!EMAIL.test(address)) throw badRequest('"email" is no e-mail address');
  return address;
}

/**
 * Resolves to the hash, never the text itself. The length is checked first, so a short password
 * costs no hashing, and the name tells the caller which field was refused.
 */
function password(ctx: Context, name = 'password'): Promise<string> {
  const value = ctx.text(name);
  if (value.length < SHORTEST_PASSWORD) throw badRequest(`"${name}" is too short`);
  return hashed(value);
}

function byEmail(ctx: Context): User {
  const user = users.one({ email: ctx.params['email']!.trim().toLowerCase() });
  // The app knows this text.
  if (!user) throw new Failure(404, 'User not found');
  return user;
}

/** Whoever got in with the former password, or may still have a link for a new one, is out. */
function endSessions({ _id }: User): void {
  forgetKeys(_id);
  hangUp(_id);
  cutOff(_id);
}

/** Portrait and documents of somebody who goes, or of their contacts, as far as they or whoever made the account have brought them. */
function discardPictures({ _id, createdBy }: User, { picture, ids }: Pick<User, 'picture' | 'ids'>): void {
  // An entry in ids may lack pictures, which then counts as an empty list.
  for (const id of [picture, ...ids.flatMap(({ pictures = [] }) => pictures)]) {
    const file = files.get(id);
    // A file with no known creator stays, as does one brought by somebody other than the person or
    // the account's creator.
    if (file?.createdBy && [_id, createdBy].includes(file.createdBy)) discard(file);
  }
}

/** The residence that the person asks for on the way into a condo. */
function fileRequest(ctx: Context, user: User, before: User): void {
  const wanted = user.residenceRequester;
  // An update that leaves the wanted residence as it was ends here, so saving other profile fields
  // neither files the request again nor tells anybody twice.
  if (before.residenceRequester?.residence === wanted?.residence) return;
  // Whoever asks for one in another condo as well still waits for this.
  const former = wanted ? wishIn(wanted.condo, before) : before.residenceRequester;
  // With a new wish, only the earlier one in the same condo is replaced; with the wish cleared, it
  // is the current one that goes. The unit is left only if it still lists the person as a
  // requester.
  const unit = former?.residence;
  if (unit && unit !== wanted?.residence && residences.get(unit)?.requesters.includes(user._id)) leaveUnit(unit, user._id, false);
  // Compares by identity, so former must be the very object in the list. With wishes A in condo 1
  // and B in condo 2, a new wish C in condo 1 replaces A and gives B, C.
  const others = wishesOf(before).filter((wish) => wish !== former);
  users.set(user._id, asking(wanted ? [...others, wanted] : others));
  const residence = residences.get(wanted?.residence);
  if (!residence) return;
  requestUnit(residence._id, user._id);
  // Somebody who already lives in the residence files the request without news of it going out.
  if (!residence.users.includes(user._id)) tellOfRequest(residence._id, user, ctx.user._id);
}

export function serveUsers(app: FastifyInstance): void {
  route(app, 'GET', 'users/me', { rights: [anyone], run: (ctx) => ({ ...ctx.show(users, ctx.user), token: tokenOf(ctx.user) }) });

  route(app, 'DELETE', 'users/me', {
    rights: [anyone],
    run: ({ user }) => {
      // Comes before any change, so a refusal leaves the account whole. Owing the post in a single
      // condo is enough to be refused.
      if (user.condosOwner.some((condo) => owesPost(user, condo))) throw new Failure(403, 'CONDO_OWNER: hand over the post first');
      for (const condo of condosOf(users.get(user._id)!)) leaveCondo(condo, user._id);
      for (const { _id } of notifications.by('user', user._id)) notifications.remove(_id);
      void forget(user._id);
      forgetAnswers(user._id);
      // What the person wrote keeps an author; everything personal goes.
      const personal = Object.entries(users.fields).filter(([name]) => name !== '_id' && name !== 'createdAt');
      // Every field but _id and createdAt falls back to its default, e-mail and password included.
      // A field added to the collection is therefore wiped too, unless the filter above names it.
      const blank = Object.fromEntries(personal.map(([name, field]) => [name, field.default]));
      users.set(user._id, { ...blank, firstName: 'Usuário', lastName: 'removido', removedAt: new Date().toISOString() });
      endSessions(user);
      discardPictures(user, user);
      for (const contact of userContacts.by('user', user._id)) {
        userContacts.remove(contact._id);
        discardPictures(user, contact);
      }
    },
  });

  route(app, 'PUT', 'users/me/password', {
    rights: [anyone],
    before: async (ctx) => {
      if (!(await isPassword(ctx.user, ctx.text('oldPassword')))) throw new Failure(400, 'INVALID_PASSWORD: wrong old password');
      if (ctx.text('newPassword') !== ctx.text('confirmPassword')) throw badRequest('The passwords differ');
      return password(ctx, 'newPassword');
    },
    run: (ctx, _record, hash: string) => {
      const user = users.set(ctx.user._id, { password: hash, tempPass: false });
      // The caller's own session ends as well, so the answer carries a token made from the updated
      // record.
      endSessions(user);
      return { token: tokenOf(user) };
    },
  });

  route(app, 'POST', 'users', {
    rights: 'public',
    before: (ctx) => {
      // Before the password is hashed, which takes a while and holds up others.
      if (users.one({ email: email(ctx) })) throw new Failure(409, 'E11000 duplicate key error collection: users index: email_1 dup key');
      return password(ctx);
    },
    run: (ctx, _record, hash: string) => {
      const user = users.insert({ email: email(ctx), password: hash, signupStep: 1 });
      sendActivation(user);
      return { _id: user._id };
    },
  });

  route(app, 'PUT', 'users/activate', {
    rights: 'public',
    before: async (ctx) => {
      // The link is opened before the hashing and redeemed only in run, once the hash is there.
      openLink(ctx.query['activationKey']);
      // The password is optional here; activate decides whether this account can do without one.
      return 'password' in ctx.body ? password(ctx) : undefined;
    },
    run: (ctx, _record, hash: string | undefined) => activate(ctx.query['activationKey'], hash),
  });
  /** Greets whoever comes by an invitation, and tells them the address that they sign in with. */
  route(app, 'GET', 'users/invitation', {
    rights: 'public',
    // Opens the link without redeeming it, so that the greeting leaves activation to the later
    // request.
    run: (ctx) => {
      const { user, condo, createdBy } = openLink(ctx.query['activationKey']);
      const { email, firstName } = users.get(user)!;
      return { email, firstName, condo: condos.get(condo)?.name, sender: fullName(users.get(createdBy)) };
    },
  });
  route(app, 'GET', 'users/:email/reactivate', { rights: 'public', run: (ctx) => sendActivation(byEmail(ctx)) });
  route(app, 'GET', 'users/:email/reset', { rights: 'public', run: (ctx) => sendReset(byEmail(ctx)) });

  serve(app, {
    collection: users,
    paths: 'users',
    rights: { update: [themself] },
    check: ({ user }, values) => {
      const { residenceRequester: wanted } = values;
      // Sending a first name, even an unchanged one, makes the name the person's own.
      if ('firstName' in values) values.namedByOthers = false;
      if (!wanted) return;
      const { condo } = residences.get(wanted.residence) ?? {};
      // The condo is taken from the residence's record, not from the request: a residence of condo
      // 1 sent with condo 2 is refused, as is an unknown residence.
      if (!condo || condo !== wanted.condo) throw badRequest('"residenceRequester" names no residence of the condo');
      if (!belongs(user, condo)) throw forbidden();
    },
    updated: fileRequest,
    actions: {
      'PUT :id/defaultCondo/:default': {
        rights: [themself],
        run: (ctx, user) => {
          const condo = ctx.params['default']!;
          if (!has(user, condo, ...MEMBERS, 'REQUESTER')) throw forbidden();
          goTo(condo, user);
          if (isNewTo(user, condo)) tellOfOpenRequests(condo, user._id);
        },
      },
    },
  });
}

/**
 * The password is stored as it comes, so callers must pass a hash. Without one, the account keeps
 * its password, provided needsPassword allows that.
 */
export function activate(key: unknown, password?: string): void {
  const { user: id, condo } = redeem(key);
  const user = users.get(id)!;
  if (!password && needsPassword(user)) throw badRequest('"password" is missing');
  // Others have made the account: the person takes part where they let themself be asked in, and in no other condo that has added them.
  const added = condosOf(user);
  // The update is evaluated first, so enter receives the activated record. For an account that
  // must activate, all its condos are first marked unentered and unseen; the other spreads add
  // nothing when their condition is false.
  enter(
    condo,
    users.set(user._id, {
      activated: true,
      ...(user.mustActivate && { mustActivate: false, condosUnentered: added, condosUnseen: added }),
      ...(password && { password, tempPass: false }),
    }),
  );
  if (condo) tellOfOpenRequests(condo, id!);
  // Activation without a new password leaves existing sessions alone.
  if (password) endSessions(user);
}
