import type { FastifyInstance } from 'fastify';
import { serve } from '../engine/resource';
import { MEMBERS, STAFF } from '../engine/rights';
import { contacts } from '../records/contacts';

export function serveContacts(app: FastifyInstance): void {
  serve(app, {
    collection: contacts,
    paths: 'condos/:condo/contacts',
    // Residents find, add and complete the guests they let in; only the gate sees the whole register.
    rights: { list: STAFF, create: MEMBERS, update: MEMBERS, remove: STAFF },
    order: 'firstName lastName',
    keepRemoved: true,
    reveal: { fields: ['phones', 'emails', 'ids', 'birthDate'], rights: STAFF },
    actions: {
      'GET search': {
        rights: MEMBERS,
        run: (ctx) =>
          ctx.list(contacts, contacts.by('condo', ctx.condo._id), { where: ({ deleted }) => !deleted, order: 'firstName lastName' }),
      },
    },
  });
}
