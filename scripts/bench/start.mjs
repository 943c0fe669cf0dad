/*
 * Measures how soon the app is usable after a start on a slowed processor. The login page is timed
 * on a small demo service, with and without a phone line and a kept app; the home page is timed
 * there and on the large condo. Each figure is the median of several restarts on the same phone.
 */
import { figure, median, newPhone, restart, signIn, startService } from './kit.mjs';
import { MANAGER } from './large-condo.mjs';

const RUNS = 5;
const SLOW = { slower: 4 };
/** Milliseconds after which the app has loaded what it keeps at hand for later. */
const PAUSE = 2000;

/** How much was asked for by then, in requests and bytes. */
const received = (page, time) =>
  page.evaluate((time) => {
    // The page itself is listed under navigation and not among the resources, so both types are
    // needed. An answer from the cache has a transfer size of 0: it counts as a request but adds
    // no bytes.
    const answers = ['navigation', 'resource']
      .flatMap((type) => performance.getEntriesByType(type))
      .filter(({ startTime }) => startTime < time);
    return { requests: answers.length, bytes: answers.reduce((sum, { transferSize }) => sum + transferSize, 0) };
  }, time);

async function loginFigures(url, phone) {
  const { page, devtools, close } = await newPhone(url, phone);
  if (!phone.forgets) {
    // The app is kept by the service worker, so the runs must not begin before it is active.
    // `void` leaves nothing to send back from the page.
    await page.evaluate(async () => void (await navigator.serviceWorker.ready));
  }
  const times = [];
  let load;
  for (let run = 0; run < RUNS; run++) {
    await page.waitForTimeout(PAUSE);
    // This empties the browser's HTTP cache only; what a service worker has stored stays.
    await devtools.send('Network.clearBrowserCache');
    const [time] = await restart(page, ['ion-button', 'Entrar']);
    times.push(time);
    // Requests and bytes are those of the last run, while the time is the median of all.
    load = await received(page, time);
  }
  await close();
  return { time: median(times), ...load };
}

async function homeTimes(url, email, unread) {
  const { page, close } = await newPhone(url, SLOW);
  await signIn(page, email);
  const times = [];
  for (let run = 0; run < RUNS; run++) {
    await page.waitForTimeout(PAUSE);
    times.push(await restart(page, ['page-dashboard h2', 'Configurações'], ['notifications-list ion-badge', unread]));
  }
  await close();
  // Each run gives two times, for the page and for the badge, and each gets its own median: [900,
  // 1400], [800, 1500] and [1000, 1300] make [900, 1400].
  return [0, 1].map((part) => median(times.map((time) => time[part])));
}

export async function measure({ url }) {
  const demo = await startService('demo');
  const first = { ...SLOW, forgets: true };
  const { time, requests, bytes } = await loginFigures(demo.url, first);
  figure('Bytes until the login page is usable', bytes / 1000, 'kB');
  figure('Requests until then', requests, '');
  figure('Login page usable, processor 4x slower', time, 'ms');
  figure('The same on a phone line', (await loginFigures(demo.url, { ...first, onPhoneLine: true })).time, 'ms');
  figure('Once the phone keeps the app', (await loginFigures(demo.url, { ...SLOW, onPhoneLine: true })).time, 'ms');
  const [small] = await homeTimes(demo.url, 'ana@moradix.test', '');
  // Stopped before the large condo is timed, so that it takes no processor time from it.
  await demo.stop();
  figure('Home page usable after a restart, processor 4x slower', small, 'ms');
  const [large, counted] = await homeTimes(url, MANAGER, '500');
  figure('The same with every feature and 500 unread notifications', large, 'ms');
  figure('Until these are counted', counted, 'ms');
}
