import type { FastifyInstance } from 'fastify';
import { serve } from '../engine/resource';
import { pets } from '../records/pets';
import { announce, checkBirth, household } from './household';

/** Served in every condo: whoever empties a residence removes its pets, also where the condo has switched them off by now. */
export function servePets(app: FastifyInstance): void {
  serve(app, {
    ...household('pets'),
    collection: pets,
    check: checkBirth,
    created: (ctx, { name, residence }) => announce(ctx, 'PET-NEW', 'Novo pet', name ? `o pet ${name}` : 'um pet', residence),
  });
}
