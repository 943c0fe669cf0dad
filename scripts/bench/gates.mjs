import { execFileSync } from 'node:child_process';
import { figure, median, newPhone, signIn, startService, tile } from './kit.mjs';

const PRESSES = 9;
/** Milliseconds that a key has to be held. */
const HOLD = 500;
/** Pictures of a camera in ten minutes: it is asked every 300 ms. */
const TEN_MINUTES = 2000;

/** Milliseconds from the end of a press until the gate's motor runs. */
async function opening(url, page) {
  const button = page.locator('virtual-key-list-page hold-button', { hasText: 'Entrada de serviço' });
  const log = async () => (await fetch(`${url}/actuators.json`)).json();
  const times = [];
  for (let press = 1; press <= PRESSES; press++) {
    const pressed = button.evaluate(
      (element) => new Promise((resolve) => element.addEventListener('pointerdown', () => resolve(Date.now()))),
    );
    await button.click({ delay: HOLD + 200 });
    let fired = await log();
    while (fired.length < press) fired = await log();
    times.push(Date.parse(fired[0].createdAt) - (await pressed) - HOLD);
  }
  return median(times);
}

/** Megabytes that the browser's pages take. */
async function memory(browser, devtools) {
  await devtools.send('HeapProfiler.collectGarbage');
  const { processInfo } = await browser.send('SystemInfo.getProcessInfo');
  const pages = processInfo.filter(({ type }) => type === 'renderer').map(({ id }) => id);
  const sizes = execFileSync('ps', ['-o', 'rss=', '-p', pages.join()], { encoding: 'utf8' }).trim().split('\n');
  return sizes.reduce((sum, size) => sum + Number(size), 0) / 1000;
}

export async function measure() {
  const { url, stop } = await startService('gates');
  // Otherwise the browser takes in the app's files in between.
  const { page, devtools, close } = await newPhone(url, { forgets: true });
  await signIn(page, 'bruno@moradix.test');
  await tile(page, 'Chave virtual').click();
  figure('A gate opens after the end of the press', await opening(url, page), 'ms');

  await page.getByRole('button', { name: 'Voltar' }).last().click();
  await tile(page, 'Cameras').click();
  // As many pictures as ten minutes bring, in less time.
  await page.evaluate(() => {
    const start = window.setInterval;
    window.setInterval = (task, time, ...more) => start(task, time === 300 ? 5 : time, ...more);
  });
  let pictures = 0;
  page.on('response', () => pictures++);
  const watch = async (count) => {
    for (pictures = 0; pictures < count;) await page.waitForTimeout(100);
  };
  await page.getByText('Piscina').click();
  await watch(300);
  const browser = await page.context().browser().newBrowserCDPSession();
  const before = await memory(browser, devtools);
  await watch(TEN_MINUTES);
  figure('Memory that ten minutes of a camera add', (await memory(browser, devtools)) - before, 'MB');
  await close();
  await stop();
}
