import { figure, median, newPhone, scrollFigure, signIn, tile, timeFrom } from './kit.mjs';
import { RESIDENT } from './large-condo.mjs';

/** The slower processor counts for the opening alone: it would take longer to count frames than to draw them. */
export async function measure({ url }) {
  const phone = await newPhone(url);
  const { page, devtools } = phone;
  await signIn(page, RESIDENT);

  const openings = [];
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 });
  for (let run = 0; run < 5; run++) {
    if (run) {
      await page.getByRole('button', { name: 'Voltar' }).last().click();
      await page.waitForTimeout(1000);
    }
    openings.push(await timeFrom('click', page, () => tile(page, 'Classificados').click(), 'ad-row strong', 'Anúncio 1'));
    await page.waitForTimeout(1000);
  }
  figure('List of 1,000 ads opens, processor 4x slower', median(openings), 'ms');
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 1 });

  await scrollFigure('Frames dropped while its next pages come', phone, 6000);
  await page.waitForTimeout(1000);
  await scrollFigure('Frames dropped on the way back', phone, -6000);
  await phone.close();
}
