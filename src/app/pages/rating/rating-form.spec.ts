/*
 * Checks when a rating form is valid: a mean below 4 calls for an opinion of at least three
 * letters, an item without a mark blocks it, and a place without items still needs some text.
 */
import { expect, it } from 'vitest';
import { RatingForm } from './rating-form';

/**
 * Builds one item per argument. A null leaves that item unmarked, and the opinion starts as 'ok',
 * too short for a poor mean.
 */
const formFor = (...marks: (number | null)[]) => {
  const items = marks.map((_, index) => `Item ${index + 1}`);
  const form = new RatingForm({ _id: 'p1', title: 'Piscina', description: '', items, rating: 0, totalOfRatings: 0 }, undefined);
  form.group.controls.description.setValue('ok');
  marks.forEach((mark, index) => mark && form.group.controls.ratings.at(index).controls.rating.setValue(mark));
  return form;
};

// The first row has a mean of 4 and needs no words. 5, 4 and 2 give about 3.67, so 'ok' fails and
// 'bom' passes.
it.each<[(number | null)[], string, boolean]>([
  [[5, 4, 3], '', true],
  [[5, 4, 2], '', false],
  [[5, 4, 2], 'ok', false],
  [[5, 4, 2], 'bom', true],
  [[5, 5, null], 'bom', false],
  [[], '', false],
  [[], 'ok', true],
])('marks of %j with "%s" pass: %s', (marks, opinion, isValid) => {
  const { group } = formFor(...marks);
  group.controls.description.setValue(opinion);
  expect(group.valid).toBe(isValid);
});

it('asks for more words as soon as the mean gets worse, and lets them be once it is good', () => {
  const { group } = formFor(5, 3);
  expect(group.valid).toBe(true);
  const { rating } = group.controls.ratings.at(1).controls;
  // The mean goes from 4 to 3.5 here, and to 4.5 with the next mark, while the opinion stays 'ok'
  // throughout.
  rating.setValue(2);
  expect(group.valid).toBe(false);
  rating.setValue(4);
  expect(group.valid).toBe(true);
});
