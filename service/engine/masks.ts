export type Mask = 'phone' | 'document' | 'email' | 'birth';

/** A day in the middle of the year, so that no time zone moves it into another one. */
const HIDDEN_DAY = '3000-06-15';

/** Stars for the letters and digits at the positions that `hides` names; punctuation and length stay. */
function stars(value: string, hides: (position: number) => boolean): string {
  let position = 0;
  return value.replace(/[\p{L}\p{N}]/gu, (sign) => (hides(position++) ? '*' : sign));
}

export function maskValue(mask: Mask, value: unknown): unknown {
  if (typeof value !== 'string' || value === '') return value;
  if (mask === 'birth') return HIDDEN_DAY;
  if (mask === 'email') return value.replace(/^(.?)[^@]*/, '$1***');
  const length = value.replace(/[^\p{L}\p{N}]/gu, '').length;
  // A phone keeps its area and its last four digits, a document its middle.
  if (mask === 'phone') return stars(value, (at) => at >= (length > 9 ? 3 : 0) && at < length - (length > 7 ? 4 : 2));
  return stars(value, (at) => length < 6 || at < 3 || at >= length - 2);
}

export const isMasked = (value: unknown): boolean => typeof value === 'string' && (value.includes('*') || value.startsWith('3000-'));

const bare = (value: unknown): string => String(value).replace(/[^\p{L}\p{N}*@]/gu, '');

/** What the mask leaves to see, without the punctuation: forms punctuate masked values anew. */
export const shownOf = (mask: Mask, value: unknown): string => bare(maskValue(mask, value));

export const maskedAs = (mask: Mask, stored: unknown, sent: unknown): boolean =>
  typeof stored === 'string' && (mask === 'birth' || shownOf(mask, stored) === bare(sent));
