import type { FastifyInstance } from 'fastify';
import { flag, list, number, text, texts } from '../engine/fields';
import { Collection } from '../records/collection';
import { withFiles } from '../records/files';
import { serve } from '../serving/resource';
import { anyone } from '../serving/rights';

/** Businesses that are recommended to the people of all condos. */
export const partners = new Collection(
  'partners',
  {
    name: text(),
    logo: text({ shown: withFiles }),
    tags: texts(),
    url: text(),
    description: text(),
    order: number(),
    emails: list(text({ mask: 'email' })),
    phones: list(text({ mask: 'phone' })),
    /** The partner shows its e-mails and phones to everybody at once. */
    openContacts: flag({ hidden: true }),
  },
  { clear: (_reader, { openContacts }) => openContacts },
);

export function servePartners(app: FastifyInstance): void {
  serve(app, {
    collection: partners,
    paths: 'partners',
    rights: { list: [anyone] },
    order: 'order name',
    reveal: { fields: ['emails', 'phones'], rights: [anyone] },
  });
}
