import { describe, expect, it, vi } from 'vitest';
import { User } from './user';
import { VotingOccurrence } from './voting-occurrence';

const poll = (field: 'users' | 'residences', ...votes: string[][]) =>
  new VotingOccurrence({
    type: 'VOTING',
    voteType: field === 'users' ? 'USER' : undefined,
    votes: votes.map((ids, index) => ({ _id: 'abc'[index], [field]: ids })),
  });
const here = (id: string) => ({ _id: id, condo: 'c' });
const voter = new User({ _id: 'voter', condos: ['c'], residencesVoter: [here('r1'), here('r2')], residencesUser: [here('r3')] });
const tenant = new User({ _id: 'tenant', condos: ['c'], residencesUser: [here('r3')] });
const stranger = new User({ _id: 'stranger', condos: ['c'] });

describe('VotingOccurrence', () => {
  it.each([
    [[5, 3], 0],
    [[3, 5, 5], -1],
    [[0, 0], -1],
    [[0], 0],
    [[], -1],
  ])('with %j votes is won by %i', (totals, winner) => {
    const votes = totals.map((total) => Array.from({ length: total }, (_, index) => `${index}`));
    for (const field of ['users', 'residences'] as const) {
      const one = poll(field, ...votes);
      expect([one.winner(), one.totalOfVotes]).toEqual([winner, totals.reduce((sum, total) => sum + total, 0)]);
    }
  });

  it('has no winner while an alternative is broken', () => {
    const log = vi.spyOn(console, 'log').mockReturnValue();
    const one = poll('users', ['a'], []);
    one.votes[1].users = undefined as never;
    expect([one.winner(), one.totalOfVotesFromChoice(0), one.totalOfVotesFromChoice(1), one.totalOfVotesFromChoice(7)]).toEqual([
      -1, 1, 0, 0,
    ]);
    expect(log).toHaveBeenCalledWith('Catch error finding voting winner', expect.any(TypeError));
  });

  it('is for everybody, or for those who vote for a residence', () => {
    const may = (field: 'users' | 'residences') => [voter, tenant, undefined].map((user) => poll(field).canVote(user));
    expect([may('users'), may('residences')]).toEqual([
      [true, true, true],
      [true, false, false],
    ]);
  });

  it('finds the choice of a person, or that of their residence', () => {
    const personal = poll('users', ['tenant'], ['voter']);
    expect([voter, 'tenant', stranger, undefined].map((user) => personal.findUserSelectedChoice(user))).toEqual([1, 0, -1, -1]);
    const ofResidences = poll('residences', ['r3'], ['r2']);
    expect([voter, tenant, stranger].map((user) => ofResidences.findUserSelectedChoice(user))).toEqual([1, 0, -1]);
  });

  it('moves the vote of whoever votes again, with all residences of a voter', () => {
    const votes = (one: VotingOccurrence) => one.votes.map(({ users, residences }) => [...users, ...residences].sort().join(' '));
    const personal = poll('users', ['tenant'], []);
    for (const index of [0, 1, 1]) personal.vote(personal.votes[index], voter);
    expect(votes(personal)).toEqual(['tenant', 'voter']);
    const ofResidences = poll('residences', ['r1', 'r9'], ['r2']);
    ofResidences.vote(ofResidences.votes[1], voter);
    expect(votes(ofResidences)).toEqual(['r9', 'r1 r2']);
  });

  it('lets defaulters vote unless it says otherwise, and ends at once without an end', () => {
    const allowed = [undefined, null, false].map((defaulterCanVote) => new VotingOccurrence({ defaulterCanVote }).defaulterCanVote);
    expect(allowed).toEqual([true, true, false]);
    expect(Date.now() - Date.parse(new VotingOccurrence({}).votingUntil)).toBeLessThan(60_000);
  });
});
