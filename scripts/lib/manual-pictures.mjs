import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { root } from './run.mjs';

const MANUAL = join(root, 'src/app/pages/faq/manual');

/** The folder of the pictures, each called by its name and `.webp`. */
export const PICTURES = join(root, 'src/assets/img/manual');

/** The names of the pictures that the manual shows. */
export const shownPictures = readdirSync(MANUAL).flatMap((file) =>
  [...readFileSync(join(MANUAL, file), 'utf8').matchAll(/picture\('([^']+)'\)/g)].map(([, name]) => name),
);
