/*
 * Keeps one record for each pair of occurrence and person, written when a member reports having
 * opened it and listed for managers alone. The first report inserts the record, and later ones
 * only move `updatedAt`, so `createdAt` goes on telling the first time.
 */
import type { FastifyInstance } from 'fastify';
import { code, ref } from '../engine/fields';
import { Collection } from '../records/collection';
import { occurrences } from '../records/occurrences';
import { MANAGERS, MEMBERS } from '../records/roles';
import { serve } from '../serving/resource';

/** Who has seen a record: `createdAt` is the first time, `updatedAt` the last one. */
const views = new Collection(
  'views',
  {
    condo: ref('condos', { fixed: true }),
    model: code(['occurrence']),
    documentId: ref('occurrences'),
    user: ref('users', { fixed: true }),
  },
  { index: ['condo'], unique: [{ fields: ['documentId', 'user'] }] },
);

export function serveViews(app: FastifyInstance): void {
  serve(app, {
    collection: views,
    paths: 'condos/:condo/log-viewed-data',
    rights: { list: MANAGERS },
    order: '-createdAt',
    actions: {
      POST: {
        rights: MEMBERS,
        isReading: true,
        run: (ctx) => {
          const documentId = ctx.find(occurrences, ctx.text('documentId'))._id;
          // Looking first keeps a repeated report from running into the unique pair of
          // `documentId` and `user`. Nothing is awaited before the write, so no other request gets
          // in between.
          const seen = views.one({ documentId, user: ctx.user._id });
          if (seen) views.set(seen._id, { updatedAt: new Date().toISOString() });
          else views.insert({ condo: ctx.condo._id, model: 'occurrence', documentId, user: ctx.user._id });
        },
      },
    },
  });
}
