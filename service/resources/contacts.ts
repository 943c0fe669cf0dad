import type { FastifyInstance } from 'fastify';
import { forbidden } from '../engine/failure';
import { serve } from '../engine/resource';
import { author, isAllowed, MEMBERS, type Right, STAFF } from '../engine/rights';
import { type Contact, contacts } from '../records/contacts';

/** A condo may want the document of every guest: whoever lets one in adds it where it's missing. */
const lacksDocument: Right<Contact> = (ctx, { ids }) => ctx.is(...MEMBERS) && !ids.some(({ number }) => number);

export function serveContacts(app: FastifyInstance): void {
  serve(app, {
    collection: contacts,
    paths: 'condos/:condo/contacts',
    // Residents find and add the guests they let in; only the gate sees and keeps the whole register.
    rights: { list: STAFF, create: MEMBERS, update: [...STAFF, author, lacksDocument], remove: STAFF },
    check: (ctx, values, contact) => {
      // Those whom the condo pays stand in its books.
      if (values.type === 'SUPPLIER' && contact?.type !== 'SUPPLIER' && !ctx.is(...STAFF)) throw forbidden();
      if (!contact || isAllowed(ctx, [...STAFF, author], contact)) return;
      for (const name in values) if (name !== 'ids') delete values[name as keyof typeof values];
    },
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
