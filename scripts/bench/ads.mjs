import { figure, newPhone, openingTime, scrollFigure, signIn, tile } from './kit.mjs';
import { RESIDENT } from './large-condo.mjs';

/** The slower processor counts for the opening alone: it would take longer to count frames than to draw them. */
export async function measure({ url }) {
  const phone = await newPhone(url);
  const { page, devtools } = phone;
  await signIn(page, RESIDENT);

  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 });
  const time = await openingTime(page, tile(page, 'Classificados'), 'ad-row strong', 'Anúncio 1');
  figure('List of 1,000 ads opens, processor 4x slower', time, 'ms');
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 1 });
  await page.waitForTimeout(1000);

  await scrollFigure('Frames dropped while its next pages come', phone, 6000);
  await page.waitForTimeout(1000);
  await scrollFigure('Frames dropped on the way back', phone, -6000);
  await phone.close();
}
