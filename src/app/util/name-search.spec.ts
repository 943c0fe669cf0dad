import { expect, it } from 'vitest';
import { nameConditions, searchWords } from './name-search';

it('looks for each word in both names, whatever its accents, and takes pattern characters as typed', () => {
  const either = ($regex: string) => ({ $or: [{ firstName: { $regex, $options: 'i' } }, { lastName: { $regex, $options: 'i' } }] });
  expect(nameConditions(searchWords(' José S.* '))).toEqual([either('j[o,ó,ö,ò,õ]s[e,é,ë,ê]'), either(String.raw`s\.\*`)]);
});
