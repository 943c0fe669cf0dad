/*
 * Measures what notices cost, first in the service and then in the app. While the manager posts
 * notices to everybody, one reader and one writer at the gate keep sending requests, and the
 * longest wait counts. After that a phone opens the list of notices, scrolls through it and loads
 * more of them, with the memory compared after every hundred.
 */
import { setTimeout as pause } from 'node:timers/promises';
import { figure, newPhone, PASSWORD, scrollFigure, signIn, tile } from './kit.mjs';
import { CONDO, GATE, MANAGER } from './large-condo.mjs';

/** The longest that the gate waits for an answer while notices go out to everybody. */
async function longestWait(url) {
  const call = async (email, path, body) => {
    const headers = { Authorization: `Basic ${btoa(`${email}:${PASSWORD}`)}`, 'content-type': 'application/json' };
    const started = performance.now();
    const answer = await fetch(`${url}/api/v1/condos/${CONDO}/${path}`, {
      headers,
      method: body ? 'POST' : 'GET',
      body: body && JSON.stringify(body),
    });
    // The body is read to its end, so the time covers the whole answer and not just its headers.
    await answer.text();
    if (!answer.ok) throw new Error(`The service answered ${answer.status}.`);
    return performance.now() - started;
  };
  const read = () => call(GATE[0], 'gate-notebook?$limit=1');
  const write = () => call(GATE[0], 'contacts?$select=_id', { firstName: 'Visita' });
  // One request of each kind goes ahead untimed, so that the cost of a first call does not pass
  // for a wait.
  await Promise.all([read(), write(), call(MANAGER, 'occurrences?$limit=1')]);

  let isOver = false;
  // Sends the next request only when the last is answered. The one under way when `isOver` turns
  // true is still awaited and counted.
  const watch = async (send) => {
    let longest = 0;
    while (!isOver) longest = Math.max(longest, await send());
    return longest;
  };
  const waits = [watch(read), watch(write)];
  for (let count = 0; count < 3; count++) {
    await call(MANAGER, 'occurrences', { type: 'ADVICE', title: 'Falta de água', description: 'Hoje à tarde.' });
    // The copies go out little by little.
    await pause(2000);
  }
  isOver = true;
  return Math.max(...(await Promise.all(waits)));
}

/**
 * Each scroll to the end makes the list fetch more. The condo must hold at least `count` notices,
 * or the loop does not end.
 */
async function load(page, count) {
  const cards = page.locator('page-advices app-while-near');
  while ((await cards.count()) < count) {
    await page.locator('page-advices ion-content').evaluate((content) => content.scrollToBottom(0));
    await page.waitForTimeout(30);
  }
}

async function memory(devtools) {
  // Garbage goes first, so that only what the page still holds is counted.
  await devtools.send('HeapProfiler.collectGarbage');
  const { usedSize, embedderHeapUsedSize, backingStorageSize } = await devtools.send('Runtime.getHeapUsage');
  return usedSize + embedderHeapUsedSize + backingStorageSize;
}

export async function measure({ url }) {
  figure('A notice to 20,000 people holds up others', await longestWait(url), 'ms');

  const phone = await newPhone(url);
  const { page, devtools } = phone;
  await signIn(page, MANAGER);
  await tile(page, 'Avisos').click();
  await load(page, 200);
  await page.waitForTimeout(500);
  // Loading has left the list at its end, so it scrolls upwards.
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
