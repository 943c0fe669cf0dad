import { figure, newPhone, scrollFigure, signIn, tile } from './kit.mjs';
import { MANAGER } from './large-condo.mjs';

async function load(page, count) {
  const cards = page.locator('page-advices app-while-near');
  while ((await cards.count()) < count) {
    await page.locator('page-advices ion-content').evaluate((content) => content.scrollToBottom(0));
    await page.waitForTimeout(30);
  }
}

async function memory(devtools) {
  await devtools.send('HeapProfiler.collectGarbage');
  const { usedSize, embedderHeapUsedSize, backingStorageSize } = await devtools.send('Runtime.getHeapUsage');
  return usedSize + embedderHeapUsedSize + backingStorageSize;
}

export async function measure({ url }) {
  const phone = await newPhone(url);
  const { page, devtools } = phone;
  await signIn(page, MANAGER);
  await tile(page, 'Avisos').click();
  await load(page, 200);
  await page.waitForTimeout(500);
  await scrollFigure('Frames dropped while the notices scroll, 200 loaded', phone, -15_000);

  let before = await memory(devtools);
  for (const count of [300, 400, 500]) {
    await load(page, count);
    await page.waitForTimeout(1000);
    const now = await memory(devtools);
    figure(`Memory that notices ${count - 99} to ${count} add`, (now - before) / 1000, 'kB');
    before = now;
  }
  await phone.close();
}
