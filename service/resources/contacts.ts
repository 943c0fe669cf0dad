import type { FastifyInstance } from 'fastify';
import { forbidden } from '../engine/failure';
import { isObject } from '../engine/fields';
import { typedIn } from '../engine/patterns';
import { asList } from '../engine/query';
import { serve } from '../engine/resource';
import { author, isAllowed, MEMBERS, type Right, STAFF } from '../engine/rights';
import { type Contact, contacts } from '../records/contacts';
import { peopleIn } from '../records/residences';
import { unitsIn } from './household';

/** A condo may want the document of every guest: whoever lets one in adds it where it's missing. */
const lacksDocument: Right<Contact> = (ctx, { ids }) => ctx.is(...MEMBERS) && !ids.some(({ number }) => number);

/** By these people look for somebody. */
const SOUGHT_BY = ['firstName', 'lastName', 'phones', 'ids.number'];
const FEWEST_SIGNS = 3;

/** Whether a query looks for somebody in particular. That a name is there, or is another one, holds for nearly everybody. */
function isPrecise(query: unknown, path = ''): boolean {
  if (!isObject(query)) {
    const signs = typedIn(String(query)).replace(/[^\p{L}\p{N}]/gu, '');
    return SOUGHT_BY.includes(path) && query !== 'null' && signs.length >= FEWEST_SIGNS;
  }
  return Object.entries(query).some(([name, value]) => {
    const parts = asList(value);
    if (name === '$or' || name === '$in') return parts.length > 0 && parts.every((part) => isPrecise(part, path));
    if (name === '$and') return parts.some((part) => isPrecise(part, path));
    if (name === '$regex' || name === '$elemMatch') return isPrecise(value, path);
    return !name.startsWith('$') && isPrecise(value, path ? `${path}.${name}` : name);
  });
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
