export type Mask = 'phone' | 'document' | 'email' | 'birth';

/** Far from the turn of the year, so that no time zone moves it into another one. */
const HIDDEN_DAY = '3000-06-15';

/** Stars for the letters and digits from `from` up to `to` (counted without punctuation); the length stays. */
function stars(value: string, from: number, to: number): string {
  let position = 0;
  return value.replace(/[\p{L}\p{N}]/gu, (sign) => (position++, position > from && position <= to ? '*' : sign));
}

export function maskValue(mask: Mask, value: unknown): unknown {
  if (typeof value !== 'string' || value === '') return value;
  if (mask === 'birth') return HIDDEN_DAY;
  if (mask === 'email') return value.replace(/^(.?)[^@]*/, '$1***');
  const length = value.replace(/[^\p{L}\p{N}]/gu, '').length;
  if (mask === 'phone') return length < 8 ? stars(value, 0, length - 2) : stars(value, length > 9 ? 3 : 0, length - 4);
  return length < 6 ? stars(value, 0, length) : stars(stars(value, 0, 3), length - 2, length);
}

export const isMasked = (value: unknown): boolean => typeof value === 'string' && (value.includes('*') || value.startsWith('3000-'));

const bare = (value: unknown): string => String(value).replace(/[^\p{L}\p{N}*@]/gu, '');

/** Forms punctuate masked values anew, so only letters, digits and stars count. */
export function maskedAs(mask: Mask, stored: unknown, sent: unknown): boolean {
  if (typeof stored !== 'string') return false;
  return mask === 'birth' || bare(maskValue(mask, stored)) === bare(sent);
}
