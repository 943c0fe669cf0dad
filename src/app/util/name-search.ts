import { stripAccents } from './texts';
import { containing, escapePattern, Query } from './query';

/**
 * What a plain letter stands for in a search: people type without accents. Letters that are missing here, as the ô of
 * "Antônio", are found all the same: the service also looks at names without their accents.
 */
export const VOWELS: Readonly<Record<string, string>> = {
  a: '[a,á,à,ä,ã,â]',
  e: '[e,é,ë,ê]',
  i: '[i,í,ï]',
  o: '[o,ó,ö,ò,õ]',
  u: '[u,ü,ú,ù]',
};

/** A pattern that also finds the accented forms of letters that were typed plainly. */
export function ignoreAccentsQuery(text: string, letters = VOWELS): string {
  return escapePattern(text).replace(/[a-z]/g, (letter) => letters[letter] ?? letter);
}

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
    const named = containing(word, (text) => ignoreAccentsQuery(text, letters));
    const fields = ['firstName', 'lastName', ...(word.includes('@') ? ['email'] : [])];
    return { $or: fields.map((field) => ({ [field]: named })) };
  });
}
