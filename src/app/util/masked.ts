import { ValidatorFn } from '@angular/forms';

/** The service hides parts of what is personal behind asterisks, and knows a value that comes back so. */
export const isMasked = (value: string): boolean => value.includes('*');

/** A rule for masked values: one that was typed over in part is wrong, because nobody can tell what the other asterisks stand for. */
export const wholeValue =
  (isKept: (value: string) => boolean): ValidatorFn =>
  ({ value }) =>
    isMasked(value) && !isKept(value) ? { partly: true } : null;

/** Whether the clear value may take the place of what stands in the field: somebody may have typed another meanwhile. */
export const isReplaceable = (value: string, known: string | undefined): boolean => !value || isMasked(value) || value === known;
