/*
 * Keeps the animals registered for a unit; a pet is readable by the managers, the gate and the
 * unit's own people, and only while it counts as belonging to the household that lives there now.
 */
import { code, day, ref, text } from '../engine/fields';
import type { RecordOf } from '../engine/store';
import { Collection } from './collection';
import { ofPresentHousehold } from './residences';

const fields = {
  condo: ref('condos', { fixed: true }),
  residence: ref('residences'),
  name: text(),
  specie: code(['DOG', 'CAT', 'BIRD', 'FISH', 'REPTILE', 'RODENT']),
  breed: text(),
  birthDate: day(),
  size: code(['SMALL', 'MEDIUM', 'BIG']),
  sex: code(['MALE', 'FEMALE']),
  picture: ref('files'),
};

export type Pet = RecordOf<typeof fields>;
export const pets = new Collection('pets', fields, {
  index: ['condo', 'residence'],
  readable: ofPresentHousehold,
  followed: 'PETS-CHANGED',
});
