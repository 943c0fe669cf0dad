/*
 * Records a vote by taking the voter's ids out of every alternative and adding them to the chosen
 * one. All checks come first and throw, so a refused vote changes nothing and notifies nobody.
 * Depending on the poll, the ids are those of people or of units, and one call moves all units of
 * a voter together.
 */
import { badRequest, closed, forbidden, notFound } from '../engine/failure';
import { fullName } from '../engine/text';
import { isVoting, type Occurrence, occurrences } from '../records/occurrences';
import { votersOf } from '../records/polls';
import { residences } from '../records/residences';
import { MANAGERS } from '../records/roles';
import { peopleOf } from '../records/users';
import type { Context } from '../serving/context';
import { notify } from '../serving/notify';

/** Takes a vote for one alternative. Whoever votes again has changed their mind. */
export function vote(ctx: Context, poll: Occurrence): void {
  const { user, condo, params } = ctx;
  // Looked up before the other checks, so an unknown choice is answered with 404 even when the
  // poll is closed.
  const chosen = poll.votes.find(({ _id }) => _id === params['choice']);
  if (!chosen) throw notFound('Choice');
  ctx.needs('voting');
  if (!isVoting(poll))
    throw new Date().toISOString() < (poll.votingFrom ?? '') ? badRequest('This voting has not begun') : closed('This voting is closed');

  const field = poll.voteType === 'USER' ? 'users' : 'residences';
  const voters = votersOf(user, poll);
  // The app knows these very texts.
  if (voters.length === 0) throw forbidden('Only voters of residences can vote on this voting');
  // A single unit in default refuses the vote for all units of this voter.
  if (field === 'residences' && !poll.defaulterCanVote && voters.some((unit) => residences.get(unit)?.defaulter))
    throw forbidden('Defaulter residences can not vote on this voting');

  // Taken from the votes as they stood before this one: a voter found under any alternative is
  // changing their mind, and the managers aren't told again.
  const isFirst = !poll.votes.some((choice) => choice[field]?.some((id) => voters.includes(id)));
  occurrences.set(poll._id, {
    votes: poll.votes.map((choice) => {
      // With a holding u101 and u202, b holding u303, and a voter for u101 and u303 choosing a,
      // the result is u202, u101, u303 under a and nothing under b. A repeated vote therefore
      // never doubles an id.
      const others = (choice[field] ?? []).filter((id) => !voters.includes(id));
      return { ...choice, [field]: choice === chosen ? [...others, ...voters] : others };
    }),
  });
  if (isFirst) {
    notify('OCCURRENCE-VOTE', condo._id, peopleOf(condo._id, ...MANAGERS), {
      heading: 'Novo voto',
      message: `${fullName(user)} votou em "${poll.title ?? ''}"`,
      occurrence: poll._id,
      createdBy: user._id,
    });
  }
}
