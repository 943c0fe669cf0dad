/*
 * Serves the comments under an occurrence: members list and like them, whoever sees the occurrence
 * may write, and authors correct or remove their own. Reading, checking and announcing go through
 * place(), so the occurrence decides who gets in and what applies. A new comment passes the
 * feature switch and the moderation rule before it is stored; afterwards the right people are
 * notified and the occurrence is touched.
 */
import type { FastifyInstance } from 'fastify';
import { Failure } from '../engine/failure';
import { including, without } from '../engine/lists';
import { fullName } from '../engine/text';
import { comments } from '../records/comments';
import { type Occurrence, occurrences } from '../records/occurrences';
import { peopleIn } from '../records/residences';
import { MANAGERS, MEMBERS, STAFF } from '../records/roles';
import { peopleOf } from '../records/users';
import type { Context } from '../serving/context';
import { notify } from '../serving/notify';
import { serve } from '../serving/resource';
import { author, type Right } from '../serving/rights';
import { checkSwitch } from './occurrence-rights';
import { concerned } from './occurrences';

/** What the comments belong to; for those who may not see it, it doesn't exist. */
const place = (ctx: Context): Occurrence => ctx.find(occurrences, ctx.params['occurrence']);

const sees: Right = (ctx) => !!place(ctx);

/** Blocked comments are left to the administration. The condo's switch is for what everybody reads, not for messages between a few. */
function isBlocked(ctx: Context): boolean {
  const { type, params } = place(ctx);
  const own = params?.commentsModeration ?? 'CONDO_DEFAULT';
  // For PRIVATE and GATE the condo's setting counts as NONE, so only the occurrence's own value
  // can block. With own CONDO_DEFAULT and the condo at REQUIRED, an ADVICE is blocked and a GATE
  // message isn't; with own REQUIRED both are.
  const fromCondo = type === 'PRIVATE' || type === 'GATE' ? 'NONE' : ctx.condo.params?.commentsModeration;
  return !ctx.is(...MANAGERS) && (own === 'CONDO_DEFAULT' ? fromCondo : own) === 'REQUIRED';
}

/** At the gate, messages go to the other side of the counter. */
function listeners(ctx: Context, one: Occurrence): string[] {
  if (one.type !== 'GATE') return concerned(one);
  const units = [one.residence, ...(one.viewers?.residences ?? [])];
  const people = [...(one.viewers?.users ?? []), ...units.flatMap((unit) => peopleIn(unit))];
  // A writer who belongs to the units or viewers is on the residents' side, so the staff hears of
  // it; from anybody else it goes to those people. Staff who live in the unit therefore count as
  // residents here.
  return people.includes(ctx.user._id) ? peopleOf(ctx.condo._id, ...STAFF) : people;
}

export function serveComments(app: FastifyInstance): void {
  serve(app, {
    collection: comments,
    paths: 'condos/:condo/occurrences/:occurrence/comments',
    rights: { list: MEMBERS, create: [sees], update: [author], remove: [author] },
    within: (ctx) => {
      // Called for its refusal alone: without it the list would answer for an occurrence that the
      // person may not see.
      place(ctx);
      return ({ visible, createdBy }) => visible || createdBy === ctx.user._id || ctx.is(...MANAGERS);
    },
    order: '-createdAt',
    check: (ctx, values, stored) => {
      checkSwitch(ctx, place(ctx));
      // Only new comments are blocked. One that is already stored can still be corrected by its
      // author after moderation was switched on.
      if (!stored && isBlocked(ctx)) throw new Failure(403, 'COMMENTS_BLOCKED: Only the administration comments here');
      if (ctx.body['pictures'] === null) delete values.pictures;
    },
    // People have read it, at least in their notifications.
    correcting: (ctx, { description }) => ctx.cast(comments.fields).description === description,
    created: (ctx, comment) => {
      const one = place(ctx);
      notify('COMMENT-NEW', ctx.condo._id, listeners(ctx, one), {
        heading: one.type === 'GATE' || one.type === 'PRIVATE' ? 'Nova mensagem' : 'Novo comentário',
        message: `${fullName(ctx.user)}: ${comment.description}`,
        occurrence: one._id,
        comment: { _id: comment._id },
        createdBy: ctx.user._id,
      });
      // Creating, correcting and removing a comment all touch the occurrence; likes change the
      // comment alone.
      occurrences.touch(one._id);
    },
    updated: (ctx) => occurrences.touch(place(ctx)._id),
    removing: (ctx) => occurrences.touch(place(ctx)._id),
    actions: {
      'PUT :id/like': {
        rights: MEMBERS,
        run: ({ user }, { _id, likers }) => void comments.set(_id, { likers: including(likers, user._id) }),
      },
      'DELETE :id/like': {
        rights: MEMBERS,
        run: ({ user }, { _id, likers }) => void comments.set(_id, { likers: without(likers, user._id) }),
      },
    },
  });
}
