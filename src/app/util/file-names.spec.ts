/*
 * Checks that `fileNameOf` drops paths and control characters, and falls back to `documento` when
 * nothing remains.
 */
import { expect, it } from 'vitest';
import { fileNameOf } from './file-names';

it.each([
  ['contrato.pdf', 'contrato.pdf'],
  ['../../etc/passwd', 'passwd'],
  ['C:\\docs\\a\u0000b.pdf', 'ab.pdf'],
  ['..', 'documento'],
  ['', 'documento'],
])('makes of "%s" the name "%s"', (name, safe) => {
  expect(fileNameOf(name)).toBe(safe);
});
