import type { FastifyInstance } from 'fastify';
import { notify } from '../engine/notify';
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
    created: (ctx, { description }) =>
      notify('GATE-NOTEBOOK-MESSAGE-NEW', ctx.condo._id, peopleOf(ctx.condo._id, ...STAFF), {
        heading: 'Livro da portaria',
        message: `${fullName(ctx.user)}: ${description}`,
        createdBy: ctx.user._id,
      }),
  });
}
