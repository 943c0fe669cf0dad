import type { FastifyInstance } from 'fastify';
import { announceChange, notify } from '../engine/notify';
import { serve } from '../engine/resource';
import { peopleOf, STAFF } from '../engine/rights';
import { fullName } from '../engine/text';
import { gateNotebook } from '../records/gate-notebook';

/** Entries stay as they were written: nobody changes or removes them. */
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
    created: (ctx, { description }) => {
      const staff = peopleOf(ctx.condo._id, ...STAFF);
      notify('GATE-NOTEBOOK-MESSAGE-NEW', ctx.condo._id, staff, {
        heading: 'Livro da portaria',
        message: `${fullName(ctx.user)}: ${description}`,
        createdBy: ctx.user._id,
      });
      void announceChange(staff, { type: 'GATE-NOTEBOOK-CHANGED' });
    },
  });
}
