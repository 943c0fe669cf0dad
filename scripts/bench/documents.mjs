/*
 * Walks five times from the dashboard to the folders and on into one of them, and prints the
 * median of each step.
 */
import { figure, goBack, median, newPhone, signIn, tile, timeFrom } from './kit.mjs';
import { MANAGER } from './large-condo.mjs';

export async function measure({ url }) {
  const { page, close } = await newPhone(url);
  await signIn(page, MANAGER);
  const [folders, openings] = [[], []];
  for (let run = 0; run < 5; run++) {
    folders.push(await timeFrom('click', page, () => tile(page, 'Documentos').click(), 'documents-page record-row', 'Ata'));
    await page.waitForTimeout(500);
    const open = () => page.locator('documents-page').getByText('Ata', { exact: true }).click();
    openings.push(await timeFrom('click', page, open, 'documents-details-page record-row strong', 'Ata 0001'));
    // Once to the folders and once to the dashboard, where the next run looks for its tile.
    await goBack(page);
    await goBack(page);
  }
  figure('Folders of a condo with 1,000 documents', median(folders), 'ms');
  figure('Folder of 1,000 documents', median(openings), 'ms');
  await close();
}
