/*
 * Keeps the dependents of residences and leaves the decision on who may read them to
 * `ofPresentHousehold`.
 */
import { day, flag, ref, text } from '../engine/fields';
import type { RecordOf } from '../engine/store';
import { Collection } from './collection';
import { ofPresentHousehold } from './residences';

const fields = {
  condo: ref('condos', { fixed: true }),
  residence: ref('residences'),
  name: text(),
  kinship: text(),
  birthDate: day({ mask: 'birth' }),
  phone: text({ mask: 'phone' }),
  cpf: text({ mask: 'document' }),
  rg: text({ mask: 'document' }),
  specialNeeds: flag(),
  specialNeedsDetails: text(),
  picture: ref('files'),
};

/** One of the family of a residence, or one of its employees. */
export type Dependent = RecordOf<typeof fields>;
/**
 * Unlike `contacts`, this passes no `known`, so no shorter record is defined for some readers:
 * personal numbers and the birth date rely on their masks.
 */
export const dependents = new Collection('dependents', fields, {
  index: ['condo', 'residence'],
  readable: ofPresentHousehold,
  followed: 'DEPENDENTS-CHANGED',
});
