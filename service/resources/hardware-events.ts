import type { FastifyInstance } from 'fastify';
import { hardwareEvents } from '../records/hardware-events';
import { STAFF } from '../records/roles';
import { serve } from '../serving/resource';
import { resident } from '../serving/rights';

/** Who went through the condo's doors and gates: the gate knows of everybody, a household of its own. */
export function serveHardwareEvents(app: FastifyInstance): void {
  serve(app, {
    collection: hardwareEvents,
    paths: ['condos/:condo/hardware-events', 'condos/:condo/residences/:residence/hardware-events'],
    rights: { list: [...STAFF, resident] },
    order: '-createdAt',
    fill: [
      { path: 'user createdBy', select: 'firstName lastName', populate: { path: 'picture', select: 'thumbnail' } },
      { path: 'residence', select: 'identification' },
      { path: 'vehicle', select: 'brand plate' },
    ],
  });
}
