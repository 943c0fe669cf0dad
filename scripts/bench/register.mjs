import { figure, median, newPhone, scrollFigure, signIn, tile, timeFrom } from './kit.mjs';
import { MANAGER } from './large-condo.mjs';

const ROWS = 'page-condo-residences residence-section:last-of-type strong';
/** Without a further letter, before a search goes out. */
const PAUSE = 300;

export async function measure({ url }) {
  const phone = await newPhone(url);
  const { page } = phone;
  await signIn(page, MANAGER);

  const openings = [];
  for (let run = 0; run < 5; run++) {
    if (run) {
      await page.getByRole('button', { name: 'Voltar' }).last().click();
      await page.waitForTimeout(1000);
    }
    openings.push(await timeFrom('click', page, () => tile(page, 'Unidades').click(), ROWS, '101B'));
    await page.waitForTimeout(500);
  }
  figure('Register of 3,000 units open', median(openings), 'ms');
  await scrollFigure('Frames dropped while it scrolls by 150 units', phone, 15_000);

  const searches = [];
  const box = page.getByPlaceholder('Busque por unidade');
  for (const text of ['250', '102B', '33', '199J', '12']) {
    searches.push((await timeFrom('input', page, () => box.pressSequentially(text, { delay: 60 }), ROWS, text)) - PAUSE);
    await box.fill('');
    await page.locator(ROWS, { hasText: '101B' }).waitFor();
  }
  figure('Its search after the last key and the pause', median(searches), 'ms');
  await phone.close();
}
