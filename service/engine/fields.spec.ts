/*
 * Runs request bodies through castFields to pin down how lists treat masked entries, repeated ids
 * and excess length.
 */
import { expect, it } from 'vitest';
import { castFields, list, refs, text } from './fields';
import { Table } from './store';

// Both stored numbers fit 119****4321, so the entry at the same index wins over the first match.
it('keeps the right one of two numbers that look alike under their masks', () => {
  const sent = { phones: ['11900001111', '119****4321'] };
  const stored = { phones: ['11987654321', '11912344321'] };
  expect(castFields({ phones: list(text({ mask: 'phone' })) }, sent, stored)).toEqual({ phones: ['11900001111', '11912344321'] });
});

// Length is checked before duplicates are dropped, so 201 copies of one id fail.
it('holds a reference once, and only so many files', () => {
  new Table('files', {}).load('one', { _id: 'one' });
  const cast = (count: number) => castFields({ pictures: refs('files') }, { pictures: Array(count).fill('one') });
  expect(cast(200)).toEqual({ pictures: ['one'] });
  expect(() => cast(201)).toThrow('too long');
});
