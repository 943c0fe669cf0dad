import { code, ref, refs, text } from '../engine/fields';
import type { RecordOf } from '../engine/store';
import { Collection } from './collection';
import { ofPresentHousehold } from './residences';
import { has, MEMBERS } from './roles';

const fields = {
  condo: ref('condos', { fixed: true }),
  /** None for the vehicle of a visitor. */
  residence: ref('residences'),
  type: code(['CAR', 'TRUCK', 'MOTORCYCLE', 'BICYCLE'], { default: 'CAR' }),
  brand: text(),
  plate: text(),
  chassis: text(),
  model: text(),
  color: text(),
  pictures: refs('files'),
  user: ref('users'),
  parkingSpot: text(),
};

export type Vehicle = RecordOf<typeof fields>;
export const vehicles = new Collection('vehicles', fields, {
  index: ['condo', 'residence'],
  // Those of visitors stand in no list that is followed.
  followed: ({ residence }) => (residence ? 'VEHICLES-CHANGED' : undefined),
  // Whoever sees a visitor among the contacts sees what the visitor comes with.
  readable: (reader, vehicle) => ofPresentHousehold(reader, vehicle) || (!vehicle.residence && has(reader.user, vehicle.condo, ...MEMBERS)),
});
