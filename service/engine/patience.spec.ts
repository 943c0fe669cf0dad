/*
 * Checks the order in which two people's requests are answered.
 */
import { expect, it } from 'vitest';
import { inTurn } from './patience';

it('lets everybody else come between the long requests of one person', async () => {
  const answered: string[] = [];
  const long = async (): Promise<void> => {
    // Blocks the thread for 60 ms, above the limit of 50; an awaited pause wouldn't count as long.
    for (const end = performance.now() + 60; performance.now() < end;);
    answered.push('long');
  };
  const short = async (): Promise<void> => void answered.push('short');
  await Promise.all([inTurn('a', long), inTurn('a', long), inTurn('a', short), inTurn('b', short)]);
  expect(answered).toEqual(['long', 'short', 'long', 'short']);
});
