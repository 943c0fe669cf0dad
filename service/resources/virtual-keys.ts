/*
 * Keeps the keys with which people open gates and doors from their phones, and serves them for
 * each condo. Managers create, change and remove them, subject to a check of the values; residents
 * list and trigger them. A trigger tests the person's right, then their place, then looks up the
 * actuator and fires it, passing on who opened it, for which unit and with which key.
 */
import type { FastifyInstance } from 'fastify';
import { distanceInMeters } from '../../src/app/util/distance';
import { badRequest, Failure, forbidden } from '../engine/failure';
import { code, flag, number, ref, text } from '../engine/fields';
import type { RecordOf } from '../engine/store';
import { Collection } from '../records/collection';
import type { User } from '../records/person';
import type { Residence } from '../records/residences';
import { MANAGERS, RESIDENTS } from '../records/roles';
import type { Context } from '../serving/context';
import { serve } from '../serving/resource';
import { actuators, fire } from './actuators';
import { needsDoors, unitsIn } from './household';

const fields = {
  condo: ref('condos', { fixed: true }),
  name: text(),
  actuator: ref('actuators'),
  camera: ref('cameras'),
  icon: code(['male', 'user', 'users', 'car', 'motorcycle', 'truck', 'bicycle', 'shopping-cart']),
  /** Whether it only works within `maxDistance` metres of its place. */
  geoLocation: flag(),
  maxDistance: number(),
  latitude: number(),
  longitude: number(),
};
type VirtualKey = RecordOf<typeof fields>;

/** What opens a gate or a door from the phone. */
export const virtualKeys = new Collection('virtual-keys', fields, { index: ['condo'], followed: 'VIRTUAL-KEYS-CHANGED' });

const isWithin = (value: number | undefined, least: number, most: number): boolean =>
  value !== undefined && value >= least && value <= most;

/**
 * Judges the key as it would stand after the change, with the new values laid over the stored
 * ones; a new key has none stored. So a change that sends only geoLocation as true is refused when
 * the stored key has no coordinates.
 */
function check(_ctx: Context, values: Partial<VirtualKey>, key: VirtualKey | undefined): void {
  const { name, actuator, icon, geoLocation, maxDistance, latitude, longitude } = { ...key, ...values };
  if (!name || !actuator || !icon) throw badRequest('A key needs "name", "actuator" and "icon"');
  // The bounds count as inside: latitude 90 passes, 90.5 doesn't. A missing value fails, which
  // matters only while geoLocation is on.
  const hasPlace = isWithin(maxDistance, 0, Infinity) && isWithin(latitude, -90, 90) && isWithin(longitude, -180, 180);
  if (geoLocation && !hasPlace) throw badRequest('A key with a place needs "maxDistance", "latitude" and "longitude"');
}

/** The phone has measured as well, but anybody can send a request. */
function checkPlace(ctx: Context, { geoLocation, maxDistance, ...place }: VirtualKey): void {
  if (!geoLocation) return;
  const { latitude, longitude } = ctx.cast({ latitude: number(), longitude: number() });
  // A missing coordinate goes in as undefined in spite of the assertions. The condition below
  // negates "at most" because a comparison with NaN is false: asking whether the distance is
  // greater would let such a request through.
  const distance = distanceInMeters([place.latitude!, place.longitude!], [latitude!, longitude!]);
  // Without a position the distance is no number.
  if (!(distance <= maxDistance!)) throw forbidden('Fora de alcance: aproxime-se do local para usar esta chave.');
}

/** The units by which a resident uses the keys. */
const unitsWithKeys = (user: User, condo: string | undefined): Residence[] =>
  unitsIn(condo, user).filter(({ params }) => params?.residentCanUseVirtualKey);

export function serveVirtualKeys(app: FastifyInstance): void {
  serve(app, {
    collection: virtualKeys,
    paths: 'condos/:condo/virtual-keys',
    feature: 'virtualKey',
    rights: { list: RESIDENTS, create: MANAGERS, update: MANAGERS, remove: MANAGERS },
    order: 'createdAt',
    check,
    actions: {
      // People read its refusals as they are, and they stand at the gate.
      'PUT :id/trigger': {
        rights: RESIDENTS,
        urgent: true,
        run: (ctx, key) => {
          const { user, condo } = ctx;
          needsDoors(user, condo._id, 'residentCanUseVirtualKey');
          checkPlace(ctx, key);
          // A key can outlive its actuator, so this lookup may find nothing.
          const actuator = actuators.get(key.actuator);
          if (!actuator) throw new Failure(409, 'Chave sem acionador: ela não abre mais nada. Procure a administração.');
          // Names the first unit that allows the keys; for people who open without one the
          // residence stays undefined.
          const cause = { residence: unitsWithKeys(user, condo._id)[0]?._id, user: user._id, local: key.name };
          fire(actuator, cause);
        },
      },
    },
  });
}
