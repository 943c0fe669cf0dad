/** Prints the figures of speed, one a line. Wants a quiet machine. */
import { spawn } from 'node:child_process';
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { build } from './lib/build.mjs';
import { findChromium } from './lib/chromium.mjs';
import { install, root } from './lib/run.mjs';

install();
await build();
const { chromium } = await import('@playwright/test');

const PASSWORD = 'moradix123';
const folder = mkdtempSync(join(tmpdir(), 'quintrel-bench-'));
const median = (values) => values.sort((a, b) => a - b)[Math.floor(values.length / 2)];
const figure = (name, value, unit) => console.log(`${name}: ${value.toFixed(value < 10 ? 1 : 0)} ${unit}`);

async function startService(name, env = {}) {
  const started = performance.now();
  const child = spawn(process.execPath, ['dist/service/main.js'], {
    cwd: root,
    env: { ...process.env, PORT: '0', DATA_DIR: join(folder, name), ...env },
    stdio: ['ignore', 'pipe', 'inherit'],
  });
  const url = await new Promise((resolve, reject) => {
    child.stdout.once('data', (text) => resolve(/http:\/\/[^\s/]+/.exec(text)[0]));
    child.on('exit', reject);
  });
  const stop = () => new Promise((resolve) => child.once('exit', resolve) && child.kill());
  return { url, stop, took: performance.now() - started };
}

const request = (url, email, path, init) =>
  fetch(`${url}/api/v1/${path}`, {
    ...init,
    headers: { Authorization: `Basic ${btoa(`${email}:${PASSWORD}`)}`, 'x-white-label': '5f8d0d55b54764421b7156c1' },
  });

const newPhone = (browser) => browser.newContext({ viewport: { width: 390, height: 844 }, locale: 'pt-BR', timezoneId: 'America/Sao_Paulo' });

/** The login page of a new phone, past its slides. */
async function toLogin(page, url) {
  await page.goto(url);
  await page.getByRole('button', { name: 'Pular' }).click();
  await page.getByText('Já sou usuário e quero fazer login').click();
  await page.getByRole('button', { name: 'Entrar' }).waitFor();
}

async function signIn(page, email) {
  await page.getByPlaceholder('E-mail').fill(email);
  await page.getByPlaceholder('Insira sua senha').fill(PASSWORD);
  await page.getByRole('button', { name: 'Entrar' }).click();
}

/** The app on a phone whose processor is four times slower than this one. */
async function slowPhone(browser, url) {
  const context = await newPhone(browser);
  const page = await context.newPage();
  const devtools = await context.newCDPSession(page);
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 });
  await devtools.send('Network.enable');
  let bytes = 0;
  devtools.on('Network.loadingFinished', ({ encodedDataLength }) => (bytes += encodedDataLength));
  return { page, context, bytes: () => bytes, address: url };
}

async function appFigures() {
  const { url, stop } = await startService('demo');
  const browser = await chromium.launch({ executablePath: findChromium() || undefined });
  const logins = [];
  const homes = [];
  let bytes = 0;
  for (let run = 0; run < 5; run++) {
    const phone = await slowPhone(browser, url);
    const { page } = phone;
    await toLogin(page, url);
    await page.waitForTimeout(500);

    const fresh = phone.bytes();
    const devtools = await phone.context.newCDPSession(page);
    await devtools.send('Network.clearBrowserCache');
    let started = performance.now();
    await page.reload({ waitUntil: 'commit' });
    await page.getByRole('button', { name: 'Entrar' }).waitFor();
    await page.locator('#splash').waitFor({ state: 'detached' });
    logins.push(performance.now() - started);
    await page.waitForTimeout(300);
    bytes = phone.bytes() - fresh;

    await signIn(page, 'ana@moradix.test');
    await page.getByText('Residencial Aurora').first().waitFor();
    await page.waitForTimeout(1000);
    started = performance.now();
    await page.reload({ waitUntil: 'commit' });
    await page.getByText('Residencial Aurora').first().waitFor();
    await page.locator('#splash').waitFor({ state: 'detached' });
    homes.push(performance.now() - started);
    await phone.context.close();
  }
  await browser.close();
  await stop();
  figure('Bytes until the login page is usable', bytes / 1000, 'kB');
  figure('Login page usable, processor 4x slower', median(logins), 'ms');
  figure('Home page after a restart, processor 4x slower', median(homes), 'ms');
}

async function serviceFigures() {
  const condo = 'c'.repeat(24);
  const FIRST = ['Ana', 'Bruno', 'Carla', 'Davi', 'Eva', 'Fábio', 'Gil', 'Helena', 'Ícaro', 'Joana'];
  const LAST = ['Souza', 'Conceição', 'Lima', 'Araújo', 'Prado', 'Moura', 'Nunes', 'Okada', 'Pires', 'Queirós'];
  const users = Array.from({ length: 20_000 }, (_, index) => ({
    _id: index.toString(16).padStart(24, '0'),
    firstName: FIRST[index % 10],
    lastName: `${LAST[Math.floor(index / 10) % 10]} ${LAST[Math.floor(index / 100) % 10]}`,
    email: `pessoa${index}@moradix.test`,
    phones: ['11987654321'],
    ids: [{ type: 'CPF', number: '52998224725' }],
    birthDate: '1980-01-01',
    condos: [condo],
    ...(index ? {} : { password: PASSWORD, condosOwner: [condo], defaultCondo: condo }),
  }));
  const residences = Array.from({ length: 3000 }, (_, index) => {
    const people = users.slice(index * 3, index * 3 + 3).map(({ _id }) => _id);
    const unit = { block: 'ABCDEFGHIJ'[index % 10], number: `${101 + Math.floor(index / 10)}` };
    return { condo, type: 'APARTMENT', ...unit, identification: unit.number + unit.block, voter: people[0], users: people.slice(0, 2), requesters: index % 50 ? [] : people.slice(2) };
  });
  const seed = join(folder, 'seed.json');
  writeFileSync(seed, JSON.stringify({ condos: [{ _id: condo, name: 'Residencial Grande', type: 'APARTMENT', whiteLabel: '5f8d0d55b54764421b7156c1' }], users, residences }));
  await (await startService('large', { SEED: seed })).stop();
  const { url, stop, took } = await startService('large');
  figure('Service start with 20,000 people', took, 'ms');

  const word = (index, pattern) =>
    ['firstName', 'lastName'].map((field, place) => `$and[${index}][$or][${place}][${field}][$regex]=${encodeURIComponent(pattern)}&$and[${index}][$or][${place}][${field}][$options]=i`).join('&');
  const query = `${word(0, 'j[oòóôõö][aàáâãäå]n[aàáâãäå]')}&${word(1, 'pr[aàáâãäå]d[oòóôõö]')}&$limit=50&$page=0&$sort=firstName lastName&$populate[0][path]=picture`;
  const times = [];
  for (let run = 0; run < 40; run++) {
    const started = performance.now();
    const answer = await request(url, 'pessoa0@moradix.test', `condos/${condo}/users?${query}`);
    const found = await answer.json();
    times.push(performance.now() - started);
    if (found.length !== 50 || !Number(answer.headers.get('count'))) {
      throw new Error(`The search answered ${answer.status} with ${found.length} people.`);
    }
  }
  figure('Page of 50 by two words among 20,000 people', median(times.slice(5)), 'ms');
  await registerFigures(url);
  await stop();
}

async function registerFigures(url) {
  const browser = await chromium.launch({ executablePath: findChromium() || undefined });
  const page = await (await newPhone(browser)).newPage();
  const rows = page.locator('residence-section').last().locator('strong');
  const painted = () => page.evaluate(() => new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(resolve))));
  const since = async (started) => painted().then(() => performance.now() - started);
  await toLogin(page, url);
  await signIn(page, 'pessoa0@moradix.test');

  const openings = [];
  for (let run = 0; run < 5; run++) {
    const tile = page.locator('page-dashboard').getByRole('button', { name: 'Unidades', exact: true }).first();
    await tile.waitFor();
    await page.waitForTimeout(1000);
    const started = performance.now();
    await tile.click();
    await rows.first().waitFor();
    openings.push(await since(started));
    await page.waitForTimeout(500);
    if (run < 4) {
      await page.getByRole('button', { name: 'Voltar' }).last().click();
    }
  }
  figure('Register of 3,000 units open', median(openings), 'ms');

  const devtools = await page.context().newCDPSession(page);
  await page.evaluate(() => {
    window.frames = [];
    const count = (time) => requestAnimationFrame(count) && window.frames.push(time);
    requestAnimationFrame(count);
  });
  await devtools.send('Input.synthesizeScrollGesture', { x: 200, y: 600, yDistance: -15_000, speed: 3000, gestureSourceType: 'mouse', preventFling: true });
  const frames = await page.evaluate(() => window.frames);
  const gaps = frames.slice(1).map((time, index) => time - frames[index]);
  figure('Frames dropped while it scrolls by 150 units', gaps.reduce((sum, gap) => sum + Math.round((gap * 60) / 1000) - 1, 0), `of ${gaps.length}`);

  const searches = [];
  for (const text of ['250', '102B', '33', '199J', '12']) {
    const box = page.getByPlaceholder('Busque por unidade');
    await box.pressSequentially(text, { delay: 60 });
    const started = performance.now();
    await rows.filter({ hasText: text }).first().waitFor();
    searches.push((await since(started)) - 300);
    await box.fill('');
    await rows.filter({ hasText: '101B' }).waitFor();
  }
  figure('Its search after the last key and the pause', median(searches), 'ms');
  await browser.close();
}

try {
  await serviceFigures();
  await appFigures();
} finally {
  rmSync(folder, { recursive: true, force: true });
}
