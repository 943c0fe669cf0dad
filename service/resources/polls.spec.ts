/*
 * Puts polls through a running server: who may vote, who sees which votes, what the managers hear,
 * and what can still be changed. The tests share one set of records and must run in order, since
 * later ones build on votes cast earlier and one of them deletes a poll at its end. Most checks
 * read a poll as a given person gets it; those that need the full count read the stored record
 * instead.
 */
import { describe, expect, it } from 'vitest';
import { occurrences } from '../records/occurrences';
import { HOME, start } from '../testing';

/**
 * Takes fractions of a day too: day(0.01) is 864 seconds from now, so a poll with that end stays
 * open while the tests run.
 */
const day = (offset: number) => new Date(Date.now() + offset * 86_400_000).toISOString();
/**
 * Makes one alternative for each list of votes, with the ids a, b, c in turn. The computed key
 * comes last and replaces the empty list of the same name, so choices('users', [], []) gives two
 * alternatives without votes.
 */
const choices = (field: 'users' | 'residences', ...votes: string[][]) =>
  votes.map((ids, index) => ({ _id: 'abc'[index], text: 'ABC'[index], users: [], residences: [], [field]: ids }));
/**
 * An open poll by person unless the values say otherwise; they are spread last and win.
 */
const poll = (_id: string, values: object) => ({
  _id,
  condo: HOME,
  type: 'VOTING',
  title: _id,
  createdBy: 'ana',
  votingFrom: day(-1),
  votingUntil: day(0.01),
  voteType: 'USER',
  defaulterCanVote: true,
  votes: choices('users', [], []),
  ...values,
});
const list = `condos/${HOME}/occurrences`;
/**
 * Living in a unit and voting for it are separate things: davi lives in u303 but bruno votes for
 * it, and carla votes for u404 without being among its users. That unit is also the defaulter on
 * which the punctual poll turns.
 */
const { as } = await start({
  residences: [
    { _id: 'u303', condo: HOME, identification: '303', users: ['bruno', 'davi'], voter: 'bruno' },
    { _id: 'u404', condo: HOME, identification: '404', users: [], voter: 'carla', defaulter: true },
  ],
  occurrences: [
    poll('people', {}),
    poll('units', { voteType: 'RESIDENCE', votes: choices('residences', ['u101', 'u202'], ['u303']) }),
    poll('punctual', { voteType: 'RESIDENCE', defaulterCanVote: false }),
    poll('over', { votingUntil: day(-0.5), votes: choices('users', ['ana', 'carla'], ['bruno']) }),
    poll('ahead', { votingFrom: day(0.5) }),
  ],
});
const vote = async (name: string, id: string, choice: string) => (await as(name).put(`${list}/${id}/votes/${choice}/vote`)).status;
/** The votes for each alternative, as that person gets to see them. */
const votes = async (name: string, id: string) =>
  (await as(name).get(`${list}/${id}`)).body.votes.map(({ users, residences }: Record<string, string[]>) =>
    [...users!, ...residences!].join(' '),
  );

describe('a poll', () => {
  it('counts each person once, keeps the votes of others to itself, and tells the managers of a new voter', async () => {
    const statuses = await Promise.all(['bruno', 'carla', 'davi', 'gil', 'caio'].map((name) => vote(name, 'people', 'a')));
    expect(statuses, 'of those who have a home there or run the condo').toEqual([200, 200, 200, 200, 403]);
    // Sent twice on purpose: the first moves the vote from a to b, the second must not add it
    // again.
    await vote('bruno', 'people', 'b');
    await vote('bruno', 'people', 'b');
    expect(await votes('bruno', 'people')).toEqual(['', 'bruno']);
    // ana manages the condo and hasn't voted here, so she sees empty lists although four people
    // have.
    expect(await votes('ana', 'people')).toEqual(['', '']);
    // The filter finds only the finished poll. A hit on the open one would tell her that bruno has
    // voted there.
    expect((await as('ana').get(`${list}?votes.users=bruno`)).body.map(({ _id }: { _id: string }) => _id)).toEqual(['over']);
    const heard = async (name: string) => (await as(name).get('users/me/notifications?type=OCCURRENCE-VOTE')).count;
    // Four people voted, and changing one's mind makes no further news. gil hears of three because
    // the fourth vote is his own; carla isn't a manager and hears nothing.
    expect([await heard('ana'), await heard('gil'), await heard('carla')]).toEqual([4, 3, 0]);
    // Reads the record itself, past what any one person is shown, and sorts because the first
    // votes came in side by side.
    const all = () => occurrences.get('people')!.votes.map(({ users }) => [...users!].sort().join(' '));
    expect(all()).toEqual(['carla davi gil', 'bruno']);
    await as('ana').delete(`condos/${HOME}/residences/u303/users/davi`);
    expect(all(), 'after one has moved out').toEqual(['carla gil', 'bruno']);
    await as('ana').put(`condos/${HOME}/residences/u303/users/davi`);
    await as('ana').delete(`condos/${HOME}/users/gil/admins`);
    // davi has moved back in by now, but his vote doesn't return with him.
    expect(all(), 'after one without a home there has lost the post').toEqual(['carla', 'bruno']);
    // gil needs the post again for the tests that follow.
    await as('ana').put(`condos/${HOME}/users/gil/admins`);
  });

  it('gives way to a corrected one whose first answer got lost, until somebody has voted', async () => {
    // The marks go into the query as they are, so 'b&instead=a' sends the poll under the mark b
    // and names a as the one it replaces.
    const send = async (texts: string[], marks: string) => {
      const body = { ...poll('', {}), _id: undefined, title: 'Horário', votes: texts.map((text) => ({ text })) };
      return (await as('ana').post(`${list}?once=${marks}`, body)).body;
    };
    const sent = async () => (await as('ana').get(`${list}?title=Horário`)).count;
    await send(['22h', '23h'], 'a');
    const second = await send(['22h', '23h', '24h'], 'b&instead=a');
    expect(await sent()).toBe(1);
    // From this vote on the second poll can't be replaced, so the third stands beside it and the
    // count becomes two.
    await vote('carla', second._id, second.votes[2]._id);
    await send(['22h'], 'c&instead=a,b');
    expect(await sent()).toBe(2);
  });

  it('moves all units of a voter together, and shows the vote to everybody who lives there', async () => {
    expect(await votes('bruno', 'units')).toEqual(['u101', 'u303']);
    expect(await vote('bruno', 'units', 'a')).toBe(200);
    // One vote by bruno takes u303 away from b and puts it beside u101 under a.
    expect(await votes('bruno', 'units')).toEqual(['u101 u303', '']);
    // davi may not vote for u303, but he lives there and so sees its vote.
    expect(await votes('davi', 'units')).toEqual(['u303', '']);
    expect(await votes('carla', 'units')).toEqual(['u202', '']);
  });

  // Each row breaks one rule and has its own status. A poll that is over answers 409, one that
  // hasn't begun 400.
  it.each([
    ['somebody who votes for no unit', 'davi', 'units', 'a', 403],
    ['a choice that it does not have', 'bruno', 'units', 'c', 404],
    ['a vote after its end', 'bruno', 'over', 'a', 409],
    ['a vote before its beginning', 'bruno', 'ahead', 'a', 400],
  ])('refuses %s', async (_case, name, id, choice, status) => expect(await vote(name, id, choice)).toBe(status));

  it('refuses all votes of a defaulter where it says so', async () => {
    expect(await vote('bruno', 'punctual', 'a')).toBe(200);
    // Only u404 is in default, but carla votes for all her units at once, so u202 is refused with
    // it.
    const { status, body } = await as('carla').put(`${list}/punctual/votes/a/vote`);
    expect([status, body.error]).toEqual([403, 'Defaulter residences can not vote on this voting']);
    expect(await votes('carla', 'punctual')).toEqual(['', '']);
    expect(await vote('carla', 'units', 'b')).toBe(200);
  });

  it('takes no votes for units that people have registered for themselves since, and loses that of a deleted one', async () => {
    await as('ana').put(`condos/${HOME}`, { params: { residenceCreation: 'PERMITTED' } });
    await as('caio').post(`condos/${HOME}/residences`, { identification: '900' });
    // Having registered a unit himself gives caio no vote, neither as a person nor for the unit.
    expect([await vote('caio', 'people', 'a'), await vote('caio', 'units', 'a')]).toEqual([403, 403]);
    for (const identification of ['901', '902']) await as('carla').post(`condos/${HOME}/residences`, { identification });
    await vote('carla', 'units', 'b');
    // Her two new units, 901 and 902, are missing here: only u202 and u404 count.
    expect(await votes('carla', 'units')).toEqual(['', 'u202 u404']);
    await as('ana').delete(`condos/${HOME}/residences/u404`);
    expect(occurrences.get('units')!.votes[1]!.residences).toEqual(['u202']);
  });

  it('shows everybody the result once it is over, and never changes', async () => {
    expect((await as('carla').get(`${list}/over`)).body).toMatchObject({
      isVoting: false,
      votes: choices('users', ['ana', 'carla'], ['bruno']),
    });
    // The last change holds a setting that may be changed by itself, as gil does below; together
    // with a title the whole request is refused.
    for (const change of [
      { title: 'x' },
      { votingUntil: day(9) },
      { votes: [{ text: 'x' }] },
      { params: { commentsModeration: 'NONE' }, title: 'x' },
    ])
      expect((await as('ana').put(`${list}/over`, change)).status).toBe(403);
    expect((await as('gil').put(`${list}/over`, { params: { commentsModeration: 'REQUIRED' } })).status).toBe(200);
    expect((await as('carla').delete(`${list}/over`)).status).toBe(403);
    expect((await as('gil').delete(`${list}/over`)).status).toBe(200);
  });

  it('is opened by managers, with no votes in it, and told to those who have a page for it', async () => {
    // The body claims a vote by gil for the first alternative. The poll that is made must come out
    // with empty lists.
    const body = {
      type: 'VOTING',
      title: 'Cor',
      votingFrom: day(0),
      votingUntil: day(1),
      voteType: 'USER',
      votes: choices('users', ['gil'], []),
    };
    expect((await as('bruno').post(list, body)).status).toBe(403);
    const { body: made } = await as('gil').post(list, body);
    expect(made.votes.map(({ text, users }: { text: string; users: string[] }) => [text, users])).toEqual([
      ['A', []],
      ['B', []],
    ]);
    const heard = async (name: string) => (await as(name).get('users/me/notifications?message=Cor')).count;
    // caio works at the gate and has no page for polls, so he isn't told of the new one.
    expect([await heard('ana'), await heard('carla'), await heard('caio')]).toEqual([1, 1, 0]);
  });
});
