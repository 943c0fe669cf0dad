/*
 * Checks that a control made with Validators.required refuses empty and blank texts, but takes one
 * with blanks around it.
 */
import { Validators } from '@angular/forms';
import { expect, it } from 'vitest';
import { textControl } from './text-control';

it.each([
  ['', false],
  ['  ', false],
  [' Ana ', true],
])('a needed text "%s" passes: %s', (typed, valid) => {
  const name = textControl(Validators.required);
  name.setValue(typed);
  expect(name.valid).toBe(valid);
});
