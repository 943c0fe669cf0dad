/*
 * Times the gate's register of visitors: first its opening, then five searches by name, document
 * and phone, of which the median is reported.
 */
import { figure, median, newPhone, searchTime, signIn, tile, timeFrom } from './kit.mjs';
import { MANAGER } from './large-condo.mjs';

const ROWS = 'gate-visitor-list-page button[contactRow]';
/** Pause in typing before a search is sent (ms). */
const PAUSE = 700;

export async function measure({ url }) {
  const phone = await newPhone(url);
  const { page } = phone;
  await signIn(page, MANAGER);
  figure('Register of 5,000 visitors opens', await timeFrom('click', page, () => tile(page, 'Visitantes').click(), ROWS, 'Ana'), 'ms');

  await page.getByRole('button', { name: 'Pesquisar' }).last().click();
  const box = page.getByRole('searchbox').last();
  const searches = [];
  // Each pair is what is typed and what the row must show. Names are typed without accents.
  // Numbers lead to a contact's note: 11980052000 ends in 80,000,000 + 4000 × 13, so it belongs to
  // Ficha 4000.
  for (const [text, found] of [
    ['icaro queiros', 'Ícaro'],
    ['20314187000', 'Ficha 3000'],
    ['gil conceicao', 'Gil Conceição'],
    ['11980052000', 'Ficha 4000'],
    ['20104729000', 'Ficha 1000'],
  ]) {
    await box.fill('');
    await page.locator(ROWS, { hasText: 'Ana' }).first().waitFor();
    searches.push(await searchTime(page, box, text, PAUSE, ROWS, found));
  }
  figure('Its search after the last key and the pause', median(searches), 'ms');
  await phone.close();
}
