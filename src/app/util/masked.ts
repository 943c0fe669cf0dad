import { ValidatorFn } from '@angular/forms';

/** The service hides parts of what is personal behind asterisks, and knows a value that comes back so. */
export const isMasked = (value: string): boolean => value.includes('*');

/** Whether both may be the same value, of which either may be masked: that leaves its length and some of its characters. */
export function isAlike(one: string, other: string): boolean {
  const [signs, others] = [one, other].map((text) => [...text.replace(/[^\p{L}\d*]/gu, '')]);
  return signs.length === others.length && signs.every((sign, place) => sign === '*' || others[place] === '*' || sign === others[place]);
}

/** A rule for masked values: one that was typed over in part is wrong, because nobody can tell what the other asterisks stand for. */
export const wholeValue =
  (isKept: (value: string) => boolean): ValidatorFn =>
  ({ value }) =>
    isMasked(value) && !isKept(value) ? { partly: true } : null;

/** Whether the clear value may take the place of what stands in the field: somebody may have typed another meanwhile. */
export const isReplaceable = (value: string, known: string | undefined): boolean => !value || isMasked(value) || value === known;
