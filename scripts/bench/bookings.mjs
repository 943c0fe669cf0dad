/*
 * Opens the booking page once, then opens and closes its calendar five times and prints the median
 * time from the tap.
 */
import { figure, median, newPhone, signIn, tile, timeFrom } from './kit.mjs';
import { MANAGER } from './large-condo.mjs';

export async function measure({ url }) {
  const { page, close } = await newPhone(url);
  await signIn(page, MANAGER);
  await tile(page, 'Criar reserva').click();
  const openings = [];
  for (let run = 0; run < 5; run++) {
    await page.waitForTimeout(1000);
    const book = page.getByRole('button', { name: 'Reservar' }).last();
    // The empty text fits every element, so the first visible free day stops the clock.
    openings.push(await timeFrom('click', page, () => book.click(), 'moradix-calendar .available', ''));
    await page.getByRole('button', { name: 'Fechar' }).last().click();
  }
  figure('Booking calendar of an area with 2,000 bookings', median(openings), 'ms');
  await close();
}
