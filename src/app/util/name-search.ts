import { stripAccents } from './common-helpers';
import { escapePattern, Query } from './query';

/** What a plain letter stands for in a search: people type names without their accents. */
export const VOWELS: Readonly<Record<string, string>> = {
  a: '[a,á,à,ä,ã,â]',
  e: '[e,é,ë,ê]',
  i: '[i,í,ï]',
  o: '[o,ó,ö,ò,õ]',
  u: '[u,ü,ú,ù]',
};

/** The words of a search for people, without accents. */
export function searchWords(text: string, withoutAccents = stripAccents): string[] {
  return text
    .trim()
    .toLowerCase()
    .split(' ')
    .map((word) => withoutAccents(word));
}

/** One condition for each word: it stands in the first or the last name, with or without accents. An address is looked for as such. */
export function nameConditions(words: readonly string[], letters = VOWELS): Query[] {
  return words.map((word) => {
    const $regex = escapePattern(word).replace(/[a-z]/g, (letter) => letters[letter] ?? letter);
    const fields = ['firstName', 'lastName', ...(word.includes('@') ? ['email'] : [])];
    return { $or: fields.map((field) => ({ [field]: { $regex, $options: 'i' } })) };
  });
}
