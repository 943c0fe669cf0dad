/*
 * Checks when a repeated call keeps its mark and when it gets another: first by time and answer,
 * then for a form whose fields change, then for a conversation driven by two signals. Marks are
 * random, so queries are compared with each other and not with fixed values.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Once, OnceInThread } from './once';

it('takes the same again for the same call, until that was answered or its life is over', () => {
  vi.useFakeTimers();
  const once = new Once(30_000);
  const gate = () => once.queryFor({ key: 'gate' });
  const first = gate();
  expect(once.queryFor({ key: 'door' })).not.toBe(first);
  vi.advanceTimersByTime(29_000);
  expect(gate()).toBe(first);
  // Exactly 30,000 ms have passed now: a mark counts only while its end is later than the present.
  vi.advanceTimersByTime(1000);
  const second = gate();
  expect(second).not.toBe(first);
  once.answered({ key: 'gate' });
  expect(gate()).not.toBe(second);
  vi.useRealTimers();
});

it('tells that a form means the record of its first try, until that was answered', () => {
  const once = new Once();
  const markOf = (query: string) => /\?once=([^&]+)/.exec(query)![1];
  const first = once.queryForForm({ title: 'Csno' });
  expect(once.queryForForm({ title: 'Csno' })).toBe(first);
  const corrected = () => once.queryForForm({ title: 'Cano' });
  expect(corrected()).toMatch(new RegExp(`&instead=${markOf(first)}$`));
  expect(corrected(), 'the second try may never have arrived').toMatch(new RegExp(`&instead=${markOf(first)}$`));
  expect(once.withEmptied({ price: 5 }), 'unnamed, the first title would stay').toEqual({ title: null, price: 5 });
  once.arrived();
  expect(once.queryForForm({ title: 'Porta' })).not.toContain('instead');
});

it('takes a message for another one as soon as the former stands in the conversation, and no longer in the text box', () => {
  const entries = signal([{ _id: '1', description: 'Tudo certo' }]);
  const box = signal('');
  const once = TestBed.runInInjectionContext(() => new OnceInThread(entries, box));
  const send = (description: string) => {
    box.set(description);
    TestBed.tick();
    return once.queryForForm({ description });
  };
  const first = send('Tudo certo');
  expect(send('Tudo calmo')).toContain('instead');
  // Entry 1 was listed before the first try, so it is no sign of arrival: the mark stays, and the
  // query only gains an `instead`.
  expect(send('Tudo certo'), 'the same words of yesterday').toContain(first);
  const lost = send('Tudo calmo');
  entries.update((all) => [...all, { _id: '2', description: 'Tudo calmo' }]);
  expect(send('Tudo calmo'), 'a second tap').toBe(lost);
  box.set('');
  // The effect must see the empty box before `send` fills it with the same words, or entry 2
  // wouldn't count as the arrival.
  TestBed.tick();
  const next = send('Tudo calmo');
  expect(next).not.toContain(lost);
  expect(next).not.toContain('instead');
});
