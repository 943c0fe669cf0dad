import { readdirSync, readFileSync, statSync } from 'node:fs';
import { join } from 'node:path';
import { expect, it } from 'vitest';
import { root } from './lib/run.mjs';

it('has a picture for each that the manual shows, and no heavy load', () => {
  const folder = join(root, 'src/assets/img/manual');
  const pages = readdirSync(join(root, 'src/app/pages/faq/manual')).map((name) =>
    readFileSync(join(root, 'src/app/pages/faq/manual', name), 'utf8'),
  );
  const shown = pages.flatMap((page) => [...page.matchAll(/picture\('([^']+)'\)/g)].map(([, name]) => `${name}.webp`));
  expect(readdirSync(folder).sort()).toEqual(shown.sort());
  expect(shown.reduce((sum, name) => sum + statSync(join(folder, name)).size, 0)).toBeLessThan(3_000_000);
});
