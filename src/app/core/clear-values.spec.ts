/*
 * `updatedAt` decides whether revealed values still fit: `add` writes them into the given record
 * itself, and `into` into a later read.
 */
import { expect, it } from 'vitest';
import { ClearValues } from './clear-values';

it('shows clear values until somebody changes the record', () => {
  const read = (updatedAt: string) => ({ phone: '119****1111', updatedAt });
  const revealed = new ClearValues<ReturnType<typeof read>>();
  const shown = read('10:00');
  revealed.add(shown, { phone: '11987651111' });
  expect([shown, revealed.into(read('10:00'))].map(({ phone }) => phone)).toEqual(['11987651111', '11987651111']);
  // Another `updatedAt` leaves the masked number in place.
  expect(revealed.into(read('10:05')).phone).toBe('119****1111');
});
