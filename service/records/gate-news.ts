import { markRead } from '../engine/notify';
import { peopleOf, WORKERS } from '../engine/rights';
import type { Occurrence } from './occurrences';
import { peopleIn } from './residences';

/** The people on both sides of the counter who see the records. */
function peopleAround(...records: Occurrence[]): string[] {
  const units = records.flatMap(({ residence, viewers }) => [...(viewers?.residences ?? []), ...(residence ? [residence] : [])]);
  return [...peopleOf(records[0]!.condo!, ...WORKERS), ...units.flatMap(peopleIn)];
}

/** Nobody has to look for what has ended: the lists show what is open. */
export function forgetRecord(one: Occurrence, people = peopleAround(one)): void {
  markRead(people, ({ occurrence }) => occurrence === one._id);
}
