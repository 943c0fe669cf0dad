import type { FastifyInstance } from 'fastify';
import { ref, text } from '../engine/fields';
import { serve } from '../engine/resource';
import { has, MANAGERS, type Right } from '../engine/rights';
import { Collection } from '../engine/store';

/** The cameras of a condo. Phones fetch the pictures themselves, so who may watch gets the camera's own sign-in too. */
export const cameras = new Collection(
  'cameras',
  {
    condo: ref('condos', { fixed: true }),
    name: text({ min: 1 }),
    /** Where the camera answers with a still picture. One without a host is served by this service, wherever that stands. */
    snapshotUrl: text({ shown: (url, base) => url && new URL(url, base).href }),
    /** Decides how a phone signs in to the camera. */
    manufacturer: text(),
    user: text(),
    password: text(),
  },
  // Behind a virtual key, a camera is also seen where the list of cameras is switched off.
  { index: ['condo'], readable: ({ user }, { condo }) => has(user, condo, ...MANAGERS, 'USER') },
);

const residentWatching: Right = (ctx) => ctx.is('USER') && ctx.condo.params?.cameras !== 'DISABLED';

export function serveCameras(app: FastifyInstance): void {
  serve(app, {
    collection: cameras,
    paths: 'condos/:condo/cameras',
    rights: { list: [...MANAGERS, residentWatching], create: MANAGERS, update: MANAGERS, remove: MANAGERS },
    order: 'name',
  });
}
