/*
 * Serves a user's contacts under that user's path, where one check guards listing and changes
 * alike: the user in the path must be the signed-in one.
 */
import type { FastifyInstance } from 'fastify';
import { userContacts } from '../records/user-contacts';
import { serve } from '../serving/resource';
import type { Rights } from '../serving/rights';

const owner: Rights = [({ user, params }) => params['user'] === user._id];

export function serveUserContacts(app: FastifyInstance): void {
  serve(app, {
    collection: userContacts,
    paths: 'users/:user/contacts',
    rights: { list: owner, create: owner, update: owner, remove: owner },
    order: 'firstName lastName',
  });
}
