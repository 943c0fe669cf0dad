/*
 * Lets a user list their own notifications and mark a described part of them as read. Both
 * requests pass the same right, and both work on the signed-in user's id rather than the one in
 * the path.
 */
import type { FastifyInstance } from 'fastify';
import { badRequest } from '../engine/failure';
import { filter } from '../engine/query';
import { notifications } from '../records/notifications';
import { markRead, mayReadAgain } from '../serving/notify';
import { serve } from '../serving/resource';
import type { Right } from '../serving/rights';

const own: Right = ({ user, params }) => params['person'] === 'me' || params['person'] === user._id;
const MARKED_BY = ['_id', 'type', 'condo', 'chatRoom', 'read'];

export function serveNotifications(app: FastifyInstance): void {
  serve(app, {
    collection: notifications,
    paths: 'users/:person/notifications',
    rights: { list: [own] },
    from: ({ user }) => notifications.by('user', user._id),
    within:
      ({ user }) =>
      (one) =>
        mayReadAgain(user, one),
    actions: {
      // Marks as read what the body describes; an empty one means everything.
      PUT: {
        rights: [own],
        run: ({ user, body }) => {
          const unknown = Object.keys(body).find((name) => !MARKED_BY.includes(name));
          // A name outside the list, such as `chatroom` for `chatRoom`, ends the request here,
          // before anything is marked. The answer repeats at most 40 characters of it.
          if (unknown) throw badRequest(`Notifications can't be chosen by "${unknown.slice(0, 40)}"`);
          const matches = filter(notifications.fields, body);
          markRead([user._id], (one) => matches(one as never));
        },
      },
    },
  });
}
