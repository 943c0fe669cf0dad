/*
 * Checks that `readable` darkens only the light colour, writing lower-case digits.
 */
import { readable } from './colours';

it.each([
  ['#3F51B5', '#3f51b5'],
  ['#000000', '#000000'],
  ['#FFEB3B', '#7e741a'],
])('darkens %s for a text on white to %s', (colour, text) => expect(readable(colour)).toBe(text));
