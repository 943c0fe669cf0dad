import type { FastifyInstance } from 'fastify';
import { serve } from '../engine/resource';
import type { Rights } from '../engine/rights';
import { userContacts } from '../records/user-contacts';

const owner: Rights = [({ user, params }) => params['user'] === user._id];

export function serveUserContacts(app: FastifyInstance): void {
  serve(app, {
    collection: userContacts,
    paths: 'users/:user/contacts',
    rights: { list: owner, create: owner, update: owner, remove: owner },
    order: 'firstName lastName',
  });
}
