import type { FastifyInstance } from 'fastify';
import { forbidden } from '../engine/failure';
import { isObject } from '../engine/fields';
import { serve } from '../engine/resource';
import { author, isAllowed, MEMBERS, type Right, STAFF } from '../engine/rights';
import { type Contact, contacts } from '../records/contacts';
import { peopleIn } from '../records/residences';
import { unitsIn } from './household';

/** A condo may want the document of every guest: whoever lets one in adds it where it's missing. */
const lacksDocument: Right<Contact> = (ctx, { ids }) => ctx.is(...MEMBERS) && !ids.some(({ number }) => number);

/** By these people look for somebody. */
const SOUGHT_BY = ['firstName', 'lastName', 'phones', 'ids'];
const FEWEST_LETTERS = 3;

/** Whether a query looks for somebody in particular. The app writes a letter with all its accents, as in "[aáà]". */
function isPrecise(query: unknown, isSought = false): boolean {
  if (!isObject(query)) return isSought && String(query).replace(/\[[^\]]*\]/g, 'a').length >= FEWEST_LETTERS;
  return Object.entries(query).some(([name, value]) => isPrecise(value, isSought || SOUGHT_BY.includes(name.split('.')[0]!)));
}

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
        run: (ctx) => {
          // The visitors of others are no list to leaf through.
          const isOpen = ctx.is(...STAFF) || isPrecise(ctx.query);
          const household = new Set([ctx.user._id, ...unitsIn(ctx.condo._id, ctx.user).flatMap(({ _id }) => peopleIn(_id))]);
          return ctx.list(contacts, contacts.by('condo', ctx.condo._id), {
            where: ({ deleted, createdBy }) => !deleted && (isOpen || household.has(createdBy!)),
            order: 'firstName lastName',
          });
        },
      },
    },
  });
}
