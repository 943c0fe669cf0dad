import { figure, median, newPhone, signIn, tile, timeFrom } from './kit.mjs';
import { GATE } from './large-condo.mjs';

const CARDS = 'page-condo-keys .panel button';
/** Without a further letter, before the filter runs. */
const PAUSE = 400;

export async function measure({ url }) {
  const phone = await newPhone(url);
  const { page } = phone;
  await signIn(page, GATE[0]);

  const openings = [];
  for (let run = 0; run < 5; run++) {
    if (run) {
      await page.getByRole('button', { name: 'Voltar' }).last().click();
      await page.waitForTimeout(1000);
    }
    openings.push(await timeFrom('click', page, () => tile(page, 'Controle de chaves').click(), CARDS, '001 - '));
  }
  figure('Panel of 500 keys opens', median(openings), 'ms');

  const box = page.getByPlaceholder('Pesquisar chave');
  const searches = [];
  for (const text of ['250', 'Sala 102', '33', 'sala 499', '12']) {
    searches.push(
      (await timeFrom('input', page, () => box.pressSequentially(text, { delay: 60 }), `${CARDS}:first-child`, text.replace('s', 'S'))) -
        PAUSE,
    );
    await box.fill('');
    await page.locator(CARDS, { hasText: '001 - ' }).waitFor();
  }
  figure('Its search after the last key and the pause', median(searches), 'ms');
  await phone.close();
}
