/*
 * Checks what is sent when a record was edited here while others may have changed it as well. The
 * table merges lists and groups from three sides: what the form opened with, what was edited, and
 * what the record holds by now. The last cases add a first change that got no answer, and a record
 * that can only be sent whole.
 */
import { describe, expect, it } from 'vitest';
import { changesOf, hasWholes, wholeWithChanges } from './changes';

describe('what a form sends of an existing record', () => {
  it('names only what was changed, also inside the switches', () => {
    // `capacity` goes from 8 to 0 to show that a falsy value is still named as a change;
    // `blockedDays` stays equal and must not appear, although its neighbour in `params` does.
    const opened = { name: 'Salão', pictures: ['p1'], capacity: 8, params: { needApproval: true, blockedDays: ['25/12'] } };
    const edited = { name: 'Salão', pictures: ['p1', 'p2'], capacity: 0, params: { needApproval: false, blockedDays: ['25/12'] } };
    expect(changesOf([opened], edited)).toEqual({ pictures: ['p1', 'p2'], capacity: 0, params: { needApproval: false } });
    // The clone shares no object with the original, so this holds only because values are compared
    // by content.
    expect(changesOf([opened], structuredClone(opened))).toEqual({});
  });

  // The columns are the case, then opened, edited, latest and expected. In the second row `a` was
  // removed here and stays away, `b` is known on all sides, and `theirs`, found in neither the
  // opened nor the edited list, is put last: `['b', 'theirs']`.
  it.each<[string, unknown, unknown, unknown, unknown]>([
    ['both add', ['a'], ['a', 'mine'], ['a', 'theirs'], ['a', 'mine', 'theirs']],
    ['one removes, the other adds', ['a', 'b'], ['b'], ['a', 'b', 'theirs'], ['b', 'theirs']],
    ['what others removed is gone', ['a', 'b'], ['b', 'a', 'mine'], ['a'], ['a', 'mine']],
    ['both add the same', [], ['x'], ['x'], ['x']],
    ['files come filled in', ['p1'], ['p1', 'p2'], [{ _id: 'p1' }, { _id: 'p3' }], [{ _id: 'p1' }, 'p2', { _id: 'p3' }]],
    [
      'each changes another entry',
      [
        { _id: '1', hour: 8 },
        { _id: '2', hour: 14 },
      ],
      [{ _id: '1', hour: 9 }, { _id: '2', hour: 14 }, { hour: 20 }],
      [
        { _id: '1', hour: 8 },
        { _id: '2', hour: 15 },
      ],
      [{ _id: '1', hour: 9 }, { _id: '2', hour: 15 }, { hour: 20 }],
    ],
    ['both exchange the only entry', ['101'], ['102'], ['103'], ['102']],
    [
      'a masked entry is known by the signs that are left',
      ['41 3322', '41 1234'],
      ['41 9999', '41 1234'],
      ['41 **22', '41 **34', '41 **88'],
      ['41 9999', '41 **34', '41 **88'],
    ],
    [
      'both add a document',
      [{ type: 'RG', number: '*23*' }],
      [
        { type: 'RG', number: '1234' },
        { type: 'CPF', number: '5678' },
      ],
      [
        { type: 'RG', number: '*23*' },
        { type: 'RA', number: '*66*' },
      ],
      [
        { type: 'RG', number: '1234' },
        { type: 'CPF', number: '5678' },
        { type: 'RA', number: '*66*' },
      ],
    ],
    [
      'both add a fine',
      [{ time: 5, value: 50 }],
      [
        { time: 5, value: 50 },
        { time: 30, value: 222 },
      ],
      [
        { time: 5, value: 60 },
        { time: 20, value: 111 },
      ],
      [
        { time: 5, value: 60 },
        { time: 30, value: 222 },
        { time: 20, value: 111 },
      ],
    ],
    [
      'each changes another weekday',
      [
        { day: 'MONDAY', endTime: '18:00' },
        { day: 'SUNDAY', endTime: '18:00' },
      ],
      [
        { day: 'MONDAY', endTime: '20:00' },
        { day: 'SUNDAY', endTime: '18:00' },
      ],
      [{ day: 'MONDAY', endTime: '18:00' }],
      [{ day: 'MONDAY', endTime: '20:00' }],
    ],
    ['entries that nothing tells apart', [{ days: 1 }], [{ days: 2 }], [{ days: 1 }, { days: 3 }], [{ days: 2 }]],
    [
      'words inside a group',
      { unit: { one: 'casa', many: 'casas' }, condo: { one: 'vila' } },
      { unit: { one: 'lote', many: 'casas' }, condo: { one: 'vila' } },
      { unit: { one: 'casa', many: 'lotes' }, condo: { one: 'rua' } },
      { unit: { one: 'lote', many: 'lotes' }, condo: { one: 'rua' } },
    ],
    ['nothing there yet', { max: 1 }, { max: 2 }, undefined, { max: 2 }],
  ])('makes the same change in what the record holds by now: %s', (_case, opened, edited, latest, expected) => {
    // Each value stands both as a field of its own and inside `params`, so every row runs through
    // the direct merge and through the recursion for `params` at once.
    const [before, after, now, then] = [opened, edited, latest, expected].map((value) => ({ value, params: { value } }));
    // Without a latest record the lists and groups come out as edited; `hasWholes` tells that such
    // values are among them and would overwrite what others did.
    expect(hasWholes(changesOf([before], after))).toBe(true);
    expect(changesOf([before], after, now)).toEqual(then);
  });

  // After a lost answer nobody here knows which of the two states the service holds, so the same
  // edits must give the same result for both.
  it.each([
    ['has arrived', { name: 'Max', viewers: { units: ['102', 'theirs'] } }],
    ['got lost as well', { name: 'Rex', viewers: { units: ['101', 'theirs'] } }],
  ])('names again what got no answer, also where it is taken back: the first change %s', (_case, stored) => {
    const opened = { name: 'Rex', age: 3, viewers: { units: ['101'] } };
    const first = { ...opened, name: 'Max', viewers: { units: ['102'] } };
    // With two formers a field is left out only if it equals both. `age` is 3 throughout and stays
    // unnamed; `name` is back at `Rex` but differs from the `Max` already sent, so it is named
    // again.
    const again = (edited: typeof opened) => changesOf([opened, first], edited, stored);
    expect(again(opened)).toEqual({ name: 'Rex', viewers: { units: ['101', 'theirs'] } });
    // `103` is in neither former, so it counts as added here; `101` and `102` are known from the
    // formers and go, and `theirs` stays.
    expect(again({ ...opened, viewers: { units: ['103'] } })).toEqual({ name: 'Rex', viewers: { units: ['103', 'theirs'] } });
  });

  it('keeps what others changed where the service takes the record whole', () => {
    const opened = { max: 2, months: 1, isFixed: true };
    // `max` wasn't touched here, so the latest 5 wins over the opened 2; `months` was, so 3 wins
    // over 1. The latest record lacks `isFixed`, which is filled in from the opened one.
    expect(wholeWithChanges({ max: 5, months: 1 }, [opened], { ...opened, months: 3 })).toEqual({ max: 5, months: 3, isFixed: true });
  });
});
