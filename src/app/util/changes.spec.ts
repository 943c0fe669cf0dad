import { describe, expect, it } from 'vitest';
import { changesOf, wholeWithChanges } from './changes';

describe('what a form sends of an existing record', () => {
  it('names only what was changed, also inside the switches', () => {
    const opened = { name: 'Salão', pictures: ['p1'], capacity: 8, params: { needApproval: true, blockedDays: ['25/12'] } };
    const edited = { name: 'Salão', pictures: ['p1', 'p2'], capacity: 0, params: { needApproval: false, blockedDays: ['25/12'] } };
    expect(changesOf(opened, edited)).toEqual({ pictures: ['p1', 'p2'], capacity: 0, params: { needApproval: false } });
    expect(changesOf(opened, structuredClone(opened))).toEqual({});
  });

  it('keeps what others changed in values that go together', () => {
    const opened = { max: 2, months: 1, isFixed: true };
    expect(wholeWithChanges({ max: 5, months: 1 }, opened, { ...opened, months: 3 })).toEqual({ max: 5, months: 3, isFixed: true });
  });
});
