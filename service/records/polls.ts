import { without } from '../engine/lists';
import { isVoting, type Occurrence, occurrences } from './occurrences';
import type { User } from './person';
import { type Residence, residences, unitsOf } from './residences';
import { has, MANAGERS } from './roles';
import { users } from './users';

/** Who gives a vote: the person themself, or the units that they own. Nobody for whoever has no say in the poll. */
export function votersOf(
  user: User,
  { condo, voteType, createdAt: asked }: Pick<Occurrence, 'condo' | 'voteType' | 'createdAt'>,
): string[] {
  // Where people may register units of their own, nobody makes themself some more votes.
  const counts = ({ createdBy, createdAs, createdAt }: Residence): boolean => !createdBy || createdAs === 'ADMIN' || createdAt < asked;
  const homes = unitsOf(user).flatMap((id) => residences.get(id) ?? []);
  const here = homes.filter((unit) => unit.condo === condo && counts(unit));
  if (voteType !== 'USER') return here.filter(({ voter }) => voter === user._id).map(({ _id }) => _id);
  return here.length > 0 || has(user, condo, ...MANAGERS) ? [user._id] : [];
}

/** Takes back what was voted in the polls that still run, where `isOut` says so. */
function withdraw(voter: string, condo: string, field: 'users' | 'residences', isOut: (poll: Occurrence) => boolean): void {
  for (const poll of occurrences.by('condo', condo)) {
    if (!isVoting(poll) || !poll.votes.some((choice) => choice[field]?.includes(voter)) || !isOut(poll)) continue;
    occurrences.set(poll._id, { votes: poll.votes.map((choice) => ({ ...choice, [field]: without(choice[field] ?? [], voter) })) });
  }
}

/** After somebody has left a home or lost a post: only those who may still vote have a say in what is being decided. */
export const withdrawVotes = (person: string, condo: string): void =>
  withdraw(person, condo, 'users', (poll) => votersOf(users.get(person)!, poll).length === 0);

/** Before a unit is deleted. */
export const withdrawUnit = ({ _id, condo }: Residence): void => withdraw(_id, condo!, 'residences', () => true);
