import type { FastifyInstance } from 'fastify';
import { badRequest } from '../engine/failure';
import { ref, text } from '../engine/fields';
import { serve } from '../engine/resource';
import { MANAGERS, MEMBERS } from '../engine/rights';
import { Collection } from '../engine/store';

/** What the people of a condo often ask, with the answers of its management. */
export const faqs = new Collection(
  'faqs',
  { condo: ref('condos', { fixed: true }), question: text(), answer: text({ max: 3000 }) },
  { index: ['condo'] },
);

export function serveFaqs(app: FastifyInstance): void {
  serve(app, {
    collection: faqs,
    paths: 'condos/:condo/faqs',
    feature: 'condoFaq',
    rights: { list: MEMBERS, create: MANAGERS, update: MANAGERS, remove: MANAGERS },
    order: 'createdAt',
    check: (_ctx, values, faq) => {
      const { question = '', answer = '' } = { ...faq, ...values };
      if (question.length < 3 || answer.length < 3) throw badRequest('"question" and "answer" need three signs at least');
    },
  });
}
