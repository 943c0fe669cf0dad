import type { FastifyInstance } from 'fastify';
import { pets } from '../records/pets';
import { serve } from '../serving/resource';
import { announce, checkBirth, household } from './household';

/** Without the switch of the table: whoever empties a residence removes its pets, also where the condo wants none by now. */
export function servePets(app: FastifyInstance): void {
  serve(app, {
    ...household('pets'),
    collection: pets,
    check: (ctx, values) => {
      ctx.needs('pets');
      checkBirth(ctx, values);
    },
    created: (ctx, pet) => announce(ctx, 'PET-NEW', 'Novo pet', pet.name ? `o pet ${pet.name}` : 'um pet', pet),
  });
}
