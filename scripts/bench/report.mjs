import { figure, newPhone, signIn, tile, timeFrom } from './kit.mjs';
import { MANAGER } from './large-condo.mjs';

const BOOKINGS = 1000;

/** The report holds the bookings that were scrolled by. */
export async function measure({ url }) {
  const phone = await newPhone(url);
  const { page } = phone;
  await signIn(page, MANAGER);
  await tile(page, 'Controle de Reservas').click();
  const dayOn = page.getByRole('button', { name: 'Dia seguinte' }).last();
  // Each day has 14; the first may be over here, and not yet by the condo's clock.
  for (let days = 0; days <= BOOKINGS / 14 + 1; days++) {
    await dayOn.click();
  }
  await page.getByRole('button', { name: 'Filtrar' }).click();
  const cards = page.locator('reservation-card');
  while ((await cards.count()) < BOOKINGS) {
    await page.locator('reservation-history-page ion-content').evaluate((content) => content.scrollToBottom(0));
    await page.waitForTimeout(30);
  }
  await page.getByRole('button', { name: 'Opções' }).click();
  const print = () => page.getByText('Gerar relatório').click();
  figure('PDF of 1,000 bookings', await timeFrom('click', page, print, 'ion-action-sheet', 'Abrir'), 'ms');
  await phone.close();
}
