import { escapePattern, Query } from '@app/util/query';
import { stripAccents } from '@app/util/common-helpers';

const VOWELS: Readonly<Record<string, string>> = {
  a: '[a,á,à,ä,ã,â]',
  e: '[e,é,ë,ê]',
  i: '[i,í,ï]',
  o: '[o,ó,ö,ò,õ]',
  u: '[u,ü,ú,ù]',
};

/** The words of a search for people, without accents. */
export function searchWords(text: string): string[] {
  return text.trim().toLowerCase().split(' ').map(stripAccents);
}

/** One condition for each word: it stands in the first or the last name, with or without accents. */
export function nameConditions(words: readonly string[]): Query[] {
  return words.map((word) => {
    const $regex = escapePattern(word).replace(/[aeiou]/g, (vowel) => VOWELS[vowel]);
    return { $or: ['firstName', 'lastName'].map((field) => ({ [field]: { $regex, $options: 'i' } })) };
  });
}
