/*
 * Follows the row count of a `GrowingList` through growth, a second reading, a search and an empty
 * spell.
 */
import { signal } from '@angular/core';
import { GrowingList } from './growing-list';

it('draws more of a long list at its end, and keeps that while the list is read again', () => {
  const all = signal(Array.from({ length: 60 }, (_, index) => index));
  const isSearching = signal(false);
  const list = new GrowingList(all, () => (isSearching() ? Infinity : 20));
  const state = () => [list.shown().length, list.hasMore()];
  expect(state()).toEqual([20, true]);
  list.more();
  expect(state()).toEqual([40, true]);
  all.set(all().slice(1));
  expect(state()).toEqual([40, true]);
  isSearching.set(true);
  expect(state()).toEqual([59, false]);

  // The end of the search changes `first` from Infinity to 20, which starts over: the 40 rows from
  // before don't come back.
  isSearching.set(false);
  expect(state()).toEqual([20, true]);
  const others = all();
  all.set([]);
  expect(state()).toEqual([0, false]);
  all.set(others);
  expect(state()).toEqual([20, true]);
});
