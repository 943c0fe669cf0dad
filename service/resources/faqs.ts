/*
 * Keeps the questions and answers of each condo and serves them under the condo's path, sorted by
 * creation. Members read them, managers alone write them, and the condo of an entry is a fixed
 * reference.
 */
import type { FastifyInstance } from 'fastify';
import { ref, text } from '../engine/fields';
import { Collection } from '../records/collection';
import { MANAGERS, MEMBERS } from '../records/roles';
import { serve } from '../serving/resource';

/** What the people of a condo often ask, with the answers of its management. */
export const faqs = new Collection(
  'faqs',
  { condo: ref('condos', { fixed: true }), question: text({ min: 3 }), answer: text({ min: 3, max: 3000 }) },
  { index: ['condo'], followed: 'FAQS-CHANGED' },
);

export function serveFaqs(app: FastifyInstance): void {
  serve(app, {
    collection: faqs,
    paths: 'condos/:condo/faqs',
    feature: 'condoFaq',
    rights: { list: MEMBERS, create: MANAGERS, update: MANAGERS, remove: MANAGERS },
    order: 'createdAt',
  });
}
