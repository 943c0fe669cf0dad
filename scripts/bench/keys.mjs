/*
 * Times how the panel of keys opens for a gatekeeper, then five searches in it, each without the
 * pause.
 */
import { figure, median, newPhone, openingTime, searchTime, signIn, tile } from './kit.mjs';
import { GATE } from './large-condo.mjs';

const CARDS = 'page-condo-keys .panel button';
/** Pause in typing before the filter runs (ms). */
const PAUSE = 400;

export async function measure({ url }) {
  const phone = await newPhone(url);
  const { page } = phone;
  await signIn(page, GATE[0]);

  figure('Panel of 500 keys opens', await openingTime(page, tile(page, 'Controle de chaves'), CARDS, '001 - '), 'ms');

  const box = page.getByPlaceholder('Pesquisar chave');
  const searches = [];
  for (const text of ['250', 'Sala 102', '33', 'sala 499', '12']) {
    // The first card has to show the hit. `sala 499` is typed in lower case but awaited as `Sala
    // 499`.
    searches.push(await searchTime(page, box, text, PAUSE, `${CARDS}:first-child`, text.replace('s', 'S')));
    await box.fill('');
    // The first key is back, so the next search starts from the unfiltered panel.
    await page.locator(CARDS, { hasText: '001 - ' }).waitFor();
  }
  figure('Its search after the last key and the pause', median(searches), 'ms');
  await phone.close();
}
