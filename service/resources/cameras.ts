import type { FastifyInstance } from 'fastify';
import { badRequest } from '../engine/failure';
import { ref, text } from '../engine/fields';
import { Collection, type Reader } from '../records/collection';
import { condos } from '../records/condos';
import { has, MANAGERS } from '../records/roles';
import { serve } from '../serving/resource';
import type { Right } from '../serving/rights';
import { opensDoors } from './household';

/** One without a host is served by this service, wherever that stands. */
const addressOf = (url: string, base: string): string | undefined => (URL.canParse(url, base) ? new URL(url, base).href : undefined);

/** Residents see the cameras that the condo lists, and also where it doesn't, those behind the keys that they use. */
function isWatching({ user }: Reader, condo: string | undefined): boolean {
  const { cameras: list, virtualKey } = condos.get(condo)?.params ?? {};
  const isShown = list !== 'DISABLED' || (virtualKey !== 'DISABLED' && opensDoors(user, condo, 'residentCanUseVirtualKey'));
  return has(user, condo, ...MANAGERS) || (has(user, condo, 'USER') && isShown);
}

/** The cameras of a condo. Phones fetch the pictures themselves, so who may watch gets the camera's own sign-in too. */
export const cameras = new Collection(
  'cameras',
  {
    condo: ref('condos', { fixed: true }),
    name: text({ min: 1 }),
    /** Where the camera answers with a still picture. */
    snapshotUrl: text({ shown: (url, base) => url && addressOf(url, base) }),
    /** Decides how a phone signs in to the camera. */
    manufacturer: text(),
    user: text(),
    password: text(),
  },
  { index: ['condo'], readable: (reader, { condo }) => isWatching(reader, condo) },
);

const residentWatching: Right = (ctx) => ctx.is('USER') && ctx.condo.params?.cameras !== 'DISABLED';

export function serveCameras(app: FastifyInstance): void {
  serve(app, {
    collection: cameras,
    paths: 'condos/:condo/cameras',
    rights: { list: [...MANAGERS, residentWatching], create: MANAGERS, update: MANAGERS, remove: MANAGERS },
    order: 'name',
    check: ({ base }, { snapshotUrl }) => {
      if (snapshotUrl && !addressOf(snapshotUrl, base)?.startsWith('http')) throw badRequest('"snapshotUrl" is no address of a picture');
    },
  });
}
