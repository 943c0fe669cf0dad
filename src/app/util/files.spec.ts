/*
 * Checks that file names lose their path but never end up empty, and that blobs become data
 * addresses.
 */
import { expect, it } from 'vitest';
import { fileNameOf, readAsDataUrl } from './files';

it.each([
  ['contrato.pdf', 'contrato.pdf'],
  ['../../etc/passwd', 'passwd'],
  ['C:\\docs\\a\u0000b.pdf', 'ab.pdf'],
  ['..', 'documento'],
  ['', 'documento'],
])('makes of "%s" the name "%s"', (name, safe) => {
  expect(fileNameOf(name)).toBe(safe);
});

it('reads files as data addresses', async () => {
  expect(await readAsDataUrl(new Blob(['x'], { type: 'text/plain' }))).toBe('data:text/plain;base64,eA==');
  // A missing blob shows as a rejected promise.
  await expect(readAsDataUrl()).rejects.toThrow('No data detected');
});
