import type { FastifyInstance } from 'fastify';
import { code, ref, text } from '../engine/fields';
import { fullName } from '../engine/text';
import { Collection } from '../records/collection';
import { has, STAFF } from '../records/roles';
import { peopleOf } from '../records/users';
import { notify } from '../serving/notify';
import { serve } from '../serving/resource';

const fields = {
  condo: ref('condos', { fixed: true }),
  description: text({ min: 3 }),
  type: code(['MESSAGE', 'POST_SHIFT_ENTRANCE', 'POST_SHIFT_EXIT'], { default: 'MESSAGE' }),
  priority: code(['URGENT', 'HIGH', 'MODERATE', 'LOW', 'ROUTINE']),
  /** The author's at the time of writing. */
  role: code(['OWNER', 'ADMIN', 'GATEKEEPER'], { fixed: true }),
};

/** What the people at the gate write down for each other. */
export const gateNotebook = new Collection('gate-notebook', fields, {
  index: ['condo'],
  followed: 'GATE-NOTEBOOK-CHANGED',
  readable: ({ user }, { condo }) => has(user, condo, ...STAFF),
});

/** Entries stay as they were written: nobody changes or removes them. Only the priority may be another at a second try. */
export function serveGateNotebook(app: FastifyInstance): void {
  serve(app, {
    collection: gateNotebook,
    paths: 'condos/:condo/gate-notebook',
    feature: 'gateNotebook',
    rights: { list: STAFF, create: STAFF },
    order: '-createdAt',
    check: (ctx, values) => {
      values.role = (['OWNER', 'ADMIN', 'GATEKEEPER'] as const).find((role) => ctx.is(role));
    },
    correcting: (ctx, { description }) => ctx.cast(fields).description === description,
    givesWay: () => true,
    created: (ctx, { _id, description }) =>
      notify('GATE-NOTEBOOK-MESSAGE-NEW', ctx.condo._id, peopleOf(ctx.condo._id, ...STAFF), {
        heading: 'Livro da portaria',
        message: `${fullName(ctx.user)}: ${description}`,
        subject: _id,
        createdBy: ctx.user._id,
      }),
  });
}
