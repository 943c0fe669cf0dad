/*
 * Times the picker of units in the form for a new occurrence, on one phone. Each of five rounds
 * opens the picker, searches in it and closes it again, so every opening is a fresh one; the
 * medians are reported.
 */
import { figure, median, newPhone, searchTime, signIn, tile, timeFrom } from './kit.mjs';
import { MANAGER } from './large-condo.mjs';

const ROWS = 'residence-picker-modal choice-row strong';
/** Pause in typing before the filter runs (ms). */
const PAUSE = 700;

export async function measure({ url }) {
  const phone = await newPhone(url);
  const { page } = phone;
  await signIn(page, MANAGER);
  await tile(page, 'Criar ocorrência').click();

  const openings = [];
  const searches = [];
  // Narrow and wide searches are mixed: 102B is a single unit, while 250 stands for the ten from
  // 250A to 250J.
  for (const text of ['250', '102B', '33', '199J', '12']) {
    await page.waitForTimeout(1000);
    openings.push(await timeFrom('click', page, () => page.getByRole('button', { name: 'Unidade', exact: true }).click(), ROWS, '101B'));
    await page.waitForTimeout(500);
    searches.push(await searchTime(page, page.getByRole('searchbox').last(), text, PAUSE, ROWS, text));
    await page.getByRole('button', { name: 'Fechar' }).last().click();
  }
  figure('Picker of 3,000 units open', median(openings), 'ms');
  figure('Its search after the last key and the pause', median(searches), 'ms');
  await phone.close();
}
