import type { FastifyInstance } from 'fastify';
import { forbidden } from '../engine/failure';
import { isObject } from '../engine/fields';
import { typedIn } from '../engine/patterns';
import { asList } from '../engine/query';
import { folded } from '../engine/text';
import { type Contact, contacts } from '../records/contacts';
import { peopleIn } from '../records/residences';
import { MEMBERS, STAFF } from '../records/roles';
import { serve } from '../serving/resource';
import { author, isAllowed, type Right } from '../serving/rights';
import { unitsIn } from './household';

/** A condo may want the document of every guest: whoever lets one in adds it where it's missing. */
const lacksDocument: Right<Contact> = (ctx, { ids }) => ctx.is(...MEMBERS) && !ids.some(({ number }) => number);

/** By these people look for somebody. The numbers are masked: they are found whole, and each wrong guess counts. */
const NUMBERS = ['phones', 'ids.number'];
const SOUGHT_BY = ['firstName', 'lastName', ...NUMBERS];
const FEWEST_SIGNS = 3;
/** A word stands in the first name or in the last one, a number in a document or a phone. */
const MOST_PLACES = 2;

const signsOf = (words: string[]): number => [...new Set(words)].join('').length;

/**
 * The words and numbers that everybody whom a query finds must have: of a choice, those of the part that asks for least.
 * That a name is there, or is another one, holds for nearly everybody, and so does a single letter.
 */
function soughtBy(query: unknown, path = '', isChoice = false): string[] {
  if (typeof query === 'string') {
    const word = folded(typedIn(query)).replace(/[^\p{L}\p{N}]/gu, '');
    return SOUGHT_BY.includes(path) && query !== 'null' && word.length > 1 ? [word] : [];
  }
  // A parameter that is sent twice is a list: either value will do.
  if (!isObject(query)) return [];
  return Object.entries(query).flatMap(([name, value]) => {
    const parts = asList(value);
    if (name === '$and') return parts.flatMap((part) => soughtBy(part, path, isChoice));
    // Long lists of common names would find nearly everybody, too.
    if (name === '$or' ? !isChoice && parts.length <= MOST_PLACES : name === '$in' && NUMBERS.includes(path))
      return parts.map((part) => soughtBy(part, path, true)).sort((a, b) => signsOf(a) - signsOf(b))[0] ?? [];
    if (name === '$regex' || name === '$elemMatch') return soughtBy(value, path, isChoice);
    return name.startsWith('$') ? [] : soughtBy(value, path ? `${path}.${name}` : name, isChoice);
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
          const isOpen = ctx.is(...STAFF) || signsOf(soughtBy(ctx.query)) >= FEWEST_SIGNS;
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
