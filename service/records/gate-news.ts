import { announceChange, markRead } from '../engine/notify';
import { peopleOf, WORKERS } from '../engine/rights';
import type { Occurrence } from './occurrences';
import { peopleIn } from './residences';

/** The people on both sides of the counter who see the records. */
function peopleAround(...records: Occurrence[]): string[] {
  const units = records.flatMap(({ residence, viewers }) => [...(viewers?.residences ?? []), ...(residence ? [residence] : [])]);
  return [...peopleOf(records[0]!.condo!, ...WORKERS), ...units.flatMap(peopleIn)];
}

/** Lists of the gate's records stand open on both sides of the counter, and on several phones: what one makes, changes or removes follows on all at once. */
export function announceRecord(one: Occurrence, before = one): void {
  void announceChange(peopleAround(one, before), { type: 'GATE-RECORD-CHANGED', record: one._id });
}

/** Nobody has to look for what has ended: the lists show what is open. */
export function forgetRecord(one: Occurrence, people = peopleAround(one)): void {
  markRead(people, ({ occurrence }) => occurrence === one._id);
}
