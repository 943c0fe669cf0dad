/*
 * Serves the register of objects found in a condo, from the entry made by a worker to the
 * handover. An object starts as `PENDING`, and `withdraw` closes it for good: the rights below
 * then refuse changes, removal and a second handover. The same status decides who can read it.
 * Registering notifies the condo's people, and the handover takes that notice back.
 */
import type { FastifyInstance } from 'fastify';
import { checkPast } from '../engine/days';
import { code, date, ref, text } from '../engine/fields';
import type { RecordOf } from '../engine/store';
import { Collection } from '../records/collection';
import { has, MANAGERS, MEMBERS, type Role, STAFF, WORKERS } from '../records/roles';
import { peopleOf } from '../records/users';
import { forget, notify } from '../serving/notify';
import { serve } from '../serving/resource';
import type { Right } from '../serving/rights';

const fields = {
  condo: ref('condos', { fixed: true }),
  title: text({ min: 1 }),
  /** Where it was found. */
  local: text({ min: 1 }),
  foundAt: date({ min: 1 }),
  picture: ref('files'),
  status: code(['PENDING', 'CLOSED'], { default: 'PENDING', fixed: true }),
  /** Who has collected it. */
  withdrawBy: text({ fixed: true }),
  withdrawAt: date({ fixed: true }),
};
type LostAndFound = RecordOf<typeof fields>;

/** What was found in a condo, and waits at its gate. Only those who work there learn who has collected something. */
export const lostAndFounds = new Collection('lost-and-founds', fields, {
  index: ['condo'],
  followed: 'LOST-AND-FOUNDS-CHANGED',
  // Closing an object narrows its readers from the members to the workers, which keeps
  // `withdrawBy` from residents.
  readable: ({ user }, { condo, status }) => has(user, condo, ...(status === 'PENDING' ? MEMBERS : WORKERS)),
});

/**
 * The three fields are written together, so a closed object has both a collector and a time. The
 * present moment is the default.
 */
export function withdraw({ _id }: LostAndFound, withdrawBy: string, withdrawAt = new Date().toISOString()): LostAndFound {
  return lostAndFounds.set(_id, { status: 'CLOSED', withdrawBy, withdrawAt });
}

const isClosed = ({ status }: LostAndFound): boolean => status === 'CLOSED';
/**
 * Builds a right that fails for a closed object whatever the person's role.
 */
const whileItWaits =
  (roles: readonly Role[]): Right<LostAndFound> =>
  (ctx, object) =>
    !isClosed(object) && ctx.is(...roles);

export function serveLostAndFounds(app: FastifyInstance): void {
  serve(app, {
    collection: lostAndFounds,
    paths: 'condos/:condo/lost-and-founds',
    feature: 'lostAndFounds',
    isClosed,
    rights: { list: MEMBERS, create: WORKERS, update: [whileItWaits(WORKERS)], remove: [whileItWaits(MANAGERS)] },
    order: '-status -createdAt',
    // The time zone of the condo goes into the check. A find dated tomorrow is refused.
    check: ({ condo }, { foundAt }) => checkPast('foundAt', foundAt, condo.timeZone),
    created: (ctx, { _id, title, local }) =>
      notify('LOST-AND-FOUND-NEW', ctx.condo._id, peopleOf(ctx.condo._id, ...STAFF, 'USER'), {
        heading: 'Novo achado e perdido',
        message: `${title}: ${local}`,
        subject: _id,
        createdBy: ctx.user._id,
      }),
    actions: {
      'PUT :id/withdraw': {
        rights: [whileItWaits(WORKERS)],
        // The id is the `subject` under which the notice was sent. Forgetting it isn't awaited, so
        // the answer doesn't wait for it.
        run: (ctx, object) => {
          void forget(object._id);
          return ctx.show(lostAndFounds, withdraw(object, ctx.text('withdrawBy')));
        },
      },
    },
  });
}
