import { announceChange } from '../engine/notify';
import { peopleOf, WORKERS } from '../engine/rights';
import type { Occurrence } from './occurrences';
import { peopleIn } from './residences';

/** Lists of the gate's records stand open on both sides of the counter, and on several phones: what one makes, changes or removes follows on all at once. */
export function announceRecord(one: Occurrence, before = one): void {
  const { _id, condo } = one;
  const units = [one, before].flatMap(({ residence, viewers }) => [...(viewers?.residences ?? []), ...(residence ? [residence] : [])]);
  const people = [...peopleOf(condo!, ...WORKERS), ...units.flatMap(peopleIn)];
  void announceChange(people, { type: 'GATE-RECORD-CHANGED', occurrence: _id });
}
