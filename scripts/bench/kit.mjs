/** What the groups of figures share: services, phones, and clocks that run in the page itself. */
import { chromium } from '@playwright/test';
import { spawn } from 'node:child_process';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { CHROMIUM_ARGS, findChromium } from '../lib/chromium.mjs';
import { root } from '../lib/run.mjs';

export const PASSWORD = 'moradix123';
export const folder = mkdtempSync(join(tmpdir(), 'quintrel-bench-'));
const browser = await chromium.launch({ executablePath: findChromium() || undefined, args: CHROMIUM_ARGS });
const services = new Set();

export const figure = (name, value, unit) => console.log(`${name}: ${Math.round(value)} ${unit}`);
export const median = (values) => [...values].sort((a, b) => a - b)[Math.floor(values.length / 2)];

export async function startService(name, env = {}) {
  const started = performance.now();
  const child = spawn(process.execPath, ['dist/service/main.js'], {
    cwd: root,
    env: { ...process.env, PORT: '0', DATA_DIR: join(folder, name), ...env },
    stdio: ['ignore', 'pipe', 'inherit'],
  });
  const ended = new Promise((resolve) => child.once('exit', resolve));
  const stop = () => {
    services.delete(stop);
    child.kill();
    return ended;
  };
  services.add(stop);
  const url = await new Promise((resolve, reject) => {
    child.stdout.once('data', (text) => resolve(/http:\/\/[^\s/]+/.exec(text)[0]));
    ended.then((code) => reject(new Error(`The service ended with ${code} before it was ready.`)));
  });
  return { url, stop, pid: child.pid, took: performance.now() - started };
}

export async function close() {
  await Promise.all([browser.close(), ...[...services].map((stop) => stop())]);
  rmSync(folder, { recursive: true, force: true });
}

/** 1.6 Mbit/s down, half of that up, and 150 ms for each answer. */
const PHONE_LINE = { offline: false, latency: 150, downloadThroughput: 200_000, uploadThroughput: 100_000 };

/**
 * A new phone on its login page, past the slides. Its processor is `slower` times slower than this one, and it may be
 * on a phone line. Its screen has `fineness` points for each one of the page. With `forgets` it keeps none of the app's files:
 * each start is like the very first.
 */
export async function newPhone(url, { slower = 1, onPhoneLine = false, fineness = 1, forgets = false } = {}) {
  const context = await browser.newContext({
    viewport: { width: 390, height: 844 },
    deviceScaleFactor: fineness,
    hasTouch: true,
    locale: 'pt-BR',
    timezoneId: 'America/Sao_Paulo',
    serviceWorkers: forgets ? 'block' : 'allow',
  });
  const page = await context.newPage();
  const devtools = await context.newCDPSession(page);
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: slower });
  if (onPhoneLine) {
    await devtools.send('Network.emulateNetworkConditions', PHONE_LINE);
  }
  await page.goto(url);
  await page.getByRole('button', { name: 'Pular' }).click();
  await page.getByText('Já sou usuário e quero fazer login').click();
  await page.getByRole('button', { name: 'Entrar' }).waitFor();
  return { page, devtools, close: () => context.close() };
}

export async function signIn(page, email) {
  await page.getByPlaceholder('E-mail').fill(email);
  await page.getByPlaceholder('Insira sua senha').fill(PASSWORD);
  await page.getByRole('button', { name: 'Entrar' }).click();
  await page.locator('page-dashboard').waitFor();
  await page.waitForTimeout(1000);
}

/** Of several tiles of that name the one that counts what is new. */
export const tile = (page, name) => page.locator('page-dashboard .tiles button', { has: page.getByText(name, { exact: true }) }).last();

/** Waits until an element with that text stands still and nothing covers it; the page itself looks at each frame. */
const shown = (page, [selector, text]) =>
  page.waitForFunction(
    ([selector, text]) => {
      const isMoving = (node) =>
        !!node &&
        (node.getAnimations?.().some(({ playState }) => playState === 'running') ||
          isMoving(node.assignedSlot ?? node.parentNode ?? node.host));
      const isThere = (element) =>
        element.textContent.includes(text) && element.checkVisibility({ opacityProperty: true }) && !isMoving(element);
      return window.started !== undefined && !document.getElementById('splash') && [...document.querySelectorAll(selector)].some(isThere);
    },
    [selector, text],
  );

/** Milliseconds since the start of the clock, once everything so far is painted. */
const elapsed = (page) =>
  page.evaluate(() => new Promise((resolve) => requestAnimationFrame(() => resolve(performance.now() - window.started))));

/** Milliseconds from a restart of the app until each of these elements is there to be used, given as [selector, text]. */
export async function restart(page, ...elements) {
  await page.reload({ waitUntil: 'commit' });
  await page.evaluate(() => (window.started = 0));
  const times = [];
  for (const element of elements) {
    await shown(page, element);
    times.push(await elapsed(page));
  }
  return times;
}

/** Milliseconds from the last `event` that `act` causes until an element with that text is on the screen. */
export async function timeFrom(event, page, act, ...element) {
  await page.evaluate((event) => {
    window.started = undefined;
    addEventListener(event, () => (window.started = performance.now()), { capture: true });
  }, event);
  await Promise.all([shown(page, element), act()]);
  return elapsed(page);
}

/** Leaves the page on top, and waits until the one below stands still. */
export async function goBack(page) {
  await page.getByRole('button', { name: 'Voltar' }).last().click();
  await page.waitForTimeout(1000);
}

/** Milliseconds from the tap on `target` until an element of the page behind it stands there, of five times. The last time it stays open. */
export async function openingTime(page, target, ...element) {
  const times = [];
  for (let run = 0; run < 5; run++) {
    if (run) await goBack(page);
    times.push(await timeFrom('click', page, () => target.click(), ...element));
  }
  return median(times);
}

/** Milliseconds from the last letter of a search until an element stands there, without the `pause` that the page leaves for a further letter. */
export const searchTime = async (page, box, text, pause, ...element) =>
  (await timeFrom('input', page, () => box.pressSequentially(text, { delay: 60 }), ...element)) - pause;

/** Scrolls the page by so many pixels like a finger would, and prints how many frames were late. */
export async function scrollFigure(name, { page, devtools }, distance) {
  await page.evaluate(() => {
    const frames = (window.frames = []);
    const count = (time) => frames === window.frames && requestAnimationFrame(count) && frames.push(time);
    requestAnimationFrame(count);
  });
  await devtools.send('Input.synthesizeScrollGesture', {
    x: 200,
    y: 500,
    yDistance: -distance,
    speed: 3000,
    gestureSourceType: 'mouse',
    preventFling: true,
  });
  const frames = await page.evaluate(() => window.frames);
  const gaps = frames.slice(1).map((time, index) => time - frames[index]);
  figure(
    name,
    gaps.reduce((sum, gap) => sum + Math.round((gap * 60) / 1000) - 1, 0),
    `of ${gaps.length}`,
  );
}
