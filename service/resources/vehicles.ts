/*
 * Serves vehicles on the household paths, with registration opened to the gate as well and updates
 * kept to managers. A new vehicle is announced, and one being removed is first taken off the
 * condo's contacts.
 */
import type { FastifyInstance } from 'fastify';
import { without } from '../engine/lists';
import { contacts } from '../records/contacts';
import { MANAGERS } from '../records/roles';
import { vehicles } from '../records/vehicles';
import { serve } from '../serving/resource';
import type { Right } from '../serving/rights';
import { announce, household } from './household';

/** The gate registers the vehicles of visitors, which belong to no residence. */
const gate: Right = (ctx) => ctx.is('GATEKEEPER') && !ctx.params['residence'];

export function serveVehicles(app: FastifyInstance): void {
  const { paths, rights } = household('vehicles');
  serve(app, {
    collection: vehicles,
    paths,
    rights: { ...rights, create: [...rights.create, gate], update: MANAGERS },
    check: (ctx, values) => {
      // Everybody else says by the path whose vehicle it is.
      if (!ctx.is(...MANAGERS)) delete values.residence;
    },
    givesWay: () => true,
    // An empty plate counts as missing, so the chassis then names the vehicle in the news.
    created: (ctx, vehicle) => announce(ctx, 'VEHICLE-NEW', 'Novo veículo', `o veículo ${vehicle.plate || vehicle.chassis}`, vehicle),
    // Contacts hold vehicle ids in a list; without this step they would go on naming a vehicle
    // that is gone.
    removing: (ctx, { _id }) => {
      for (const { _id: visitor, condoVehicles } of contacts.by('condo', ctx.condo._id)) {
        if (condoVehicles.includes(_id)) contacts.set(visitor, { condoVehicles: without(condoVehicles, _id) });
      }
    },
  });
}
