/*
 * Compares the patterns built for a name search as texts, without running them. Only plain small
 * letters are widened: "Ação" keeps its "Açã", whereas `searchWords` first lowers the case and
 * strips the accents.
 */
import { expect, it } from 'vitest';
import { ignoreAccentsQuery, nameConditions, searchWords } from './name-search';

it.each([
  ['pao', 'p[a,á,à,ä,ã,â][o,ó,ö,ò,õ]'],
  ['Ação', 'Açã[o,ó,ö,ò,õ]'],
  ['(u*)', '\\([u,ü,ú,ù]\\*\\)'],
])('looks for "%s" as %s', (text, pattern) => expect(ignoreAccentsQuery(text)).toBe(pattern));

it('looks for each word in both names, whatever its accents, and takes pattern characters as typed', () => {
  const either = ($regex: string) => ({ $or: [{ firstName: { $regex, $options: 'i' } }, { lastName: { $regex, $options: 'i' } }] });
  expect(nameConditions(searchWords(' José S.* '))).toEqual([either('j[o,ó,ö,ò,õ]s[e,é,ë,ê]'), either(String.raw`s\.\*`)]);
});
