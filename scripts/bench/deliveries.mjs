import { figure, median, newPhone, signIn, startService, tile, timeFrom } from './kit.mjs';

/** The two taps of a gatekeeper with a parcel in one hand. */
export async function measure() {
  const gate = await startService('gate');
  const times = [];
  // A phone that has opened the form before has its code at hand.
  for (let run = 0; run < 3; run++) {
    const { page, close } = await newPhone(gate.url, { slower: 4 });
    await signIn(page, 'caio@moradix.test');
    const list = await timeFrom('click', page, () => tile(page, 'Encomendas').click(), 'gate-delivery-page app-add-button', '');
    await page.waitForTimeout(500);
    const add = page.getByRole('button', { name: 'Nova encomenda' });
    times.push(list + (await timeFrom('click', page, () => add.click(), 'gate-new-delivery-page ion-button', 'Criar')));
    await close();
  }
  figure('From the tile to the delivery form, processor 4x slower', median(times), 'ms');
  await gate.stop();
}
