/*
 * Compares the picture folder with the names found in the manual. The lists must be equal, so a
 * picture shown twice fails too.
 */
import { readdirSync, statSync } from 'node:fs';
import { join } from 'node:path';
import { expect, it } from 'vitest';
import { PICTURES, shownPictures } from './lib/manual-pictures.mjs';

it('has a picture for each that the manual shows, and no heavy load', () => {
  const files = shownPictures.map((name) => `${name}.webp`);
  expect(readdirSync(PICTURES).sort()).toEqual(files.sort());
  expect(files.reduce((sum, file) => sum + statSync(join(PICTURES, file)).size, 0)).toBeLessThan(3_000_000);
});
