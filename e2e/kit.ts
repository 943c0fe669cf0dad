import type {} from '@ionic/core'; // the elements' types, for code that runs in the page
import { Browser, BrowserContextOptions, expect, FileChooser, Locator, Page, selectors, test as base } from '@playwright/test';
import { spawn } from 'node:child_process';
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { watchAccessibility } from './accessibility';

export { expect };

/** The people of the demonstration data, by the part of their address before the @. */
export type Person = 'ana' | 'gil' | 'caio' | 'davi' | 'bruno' | 'carla' | 'eva' | 'nina' | 'morador1' | 'morador3';
export const PASSWORD = 'moradix123';
/** The condos of the demonstration data. Everybody with a choice begins in Aurora. */
export const AURORA = '65a1f00000000000000000a1';
export const VILA = '65a1f00000000000000000a2';

export interface Service {
  url: string;
  /** A call to the REST service as one of the people, for what another window would do meanwhile. */
  as(person: Person, method: string, path: string, body?: unknown): Promise<unknown>;
  stop(): Promise<void>;
}

interface Kit {
  /** The kind of phone whose style the app shows. */
  phone: 'ios' | 'md';
  /** The folder of the built app. */
  app: string;
  /** A service of the test's own with the demonstration data. */
  service: Service;
  /** A phone of its own that opens the app for the first time. */
  newPhone(options?: BrowserContextOptions): Promise<Page>;
  /** A phone on which that person has signed in and stands on the first page. */
  signIn(person: Person | { email: string; password: string }): Promise<Page>;
}

async function startService(app: string): Promise<Service> {
  const dataDir = await mkdtemp(join(tmpdir(), 'quintrel-e2e-'));
  const child = spawn(process.execPath, ['dist/service/main.js'], {
    env: { ...process.env, PORT: '0', DATA_DIR: dataDir, APP_DIR: app },
    stdio: ['ignore', 'pipe', 'inherit'],
  });
  const url = await new Promise<string>((resolve, reject) => {
    child.stdout.on('data', (text) => {
      const address = /http:\/\/\S+/.exec(String(text))?.[0];
      if (address) resolve(address.replace(/\/$/, ''));
    });
    child.on('exit', (code) => reject(new Error(`The service ended with ${code} before it was ready.`)));
  });
  return {
    url,
    as: async (person, method, path, body) => {
      const answer = await fetch(`${url}/api/v1/${path}`, {
        method,
        headers: {
          Authorization: `Basic ${Buffer.from(`${person}@moradix.test:${PASSWORD}`).toString('base64')}`,
          'x-white-label': '5f8d0d55b54764421b7156c1',
          ...(body === undefined ? {} : { 'Content-Type': 'application/json' }),
        },
        body: body === undefined ? undefined : JSON.stringify(body),
      });
      const text = await answer.text();
      if (!answer.ok) throw new Error(`${method} ${path}: ${answer.status} ${text}`);
      return text && JSON.parse(text);
    },
    stop: async () => {
      const ended = new Promise((resolve) => child.once('exit', resolve));
      if (child.exitCode === null && child.kill()) await ended;
      await rm(dataDir, { recursive: true, force: true });
    },
  };
}

/** The app's own files. */
const PARTS = /\.(js|css|woff2)$|\/(assets|svg)\//;

/**
 * Every error on the console fails the test, and so does a part of the app that isn't there. The browser's own lines
 * about refused requests are no errors of the app.
 */
function watch(page: Page, errors: string[]): void {
  page.on('pageerror', (error) => errors.push(String(error.stack ?? error)));
  page.on('console', (message) => {
    if (message.type() === 'error' && !/^(Failed to load resource|WebSocket connection)/.test(message.text())) errors.push(message.text());
  });
  page.on('response', (response) => {
    if (response.status() >= 400 && PARTS.test(response.url())) errors.push(`${response.status()} ${response.url()}`);
  });
}

async function openPhone(browser: Browser, url: string, errors: string[], options?: BrowserContextOptions): Promise<Page> {
  const context = await browser.newContext(options);
  const page = await context.newPage();
  watch(page, errors);
  await watchAccessibility(page);
  await page.goto(url);
  return page;
}

export const test = base.extend<Kit>({
  phone: ['md', { option: true }],
  app: [process.env['APP_DIR'] ?? 'dist/checked/browser', { option: true }],
  service: async ({ app }, use) => {
    const service = await startService(app);
    await use(service);
    await service.stop();
  },
  newPhone: async ({ browser, service, phone, viewport, hasTouch, locale, timezoneId }, use) => {
    const errors: string[] = [];
    const pages: Page[] = [];
    await use(async (options) => {
      const page = await openPhone(browser, `${service.url}/?ionic:animated=false&ionic:mode=${phone}`, errors, {
        viewport,
        hasTouch,
        locale,
        timezoneId,
        ...options,
      });
      pages.push(page);
      return page;
    });
    await Promise.all(pages.map((page) => page.context().close()));
    expect(errors, 'errors of the app').toEqual([]);
  },
  signIn: async ({ newPhone }, use) => {
    await use(async (person) => {
      const { email, password } = typeof person === 'string' ? { email: `${person}@moradix.test`, password: PASSWORD } : person;
      const page = await newPhone();
      await skipWelcome(page);
      await logIn(page, email, password);
      await expect(page.locator('page-login')).toBeHidden();
      return page;
    });
  },
});

/** Leads from the first slide to the login page. */
export async function skipWelcome(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'Pular' }).click();
  await page.getByText('Já sou usuário e quero fazer login').click();
}

export async function logIn(page: Page, email: string, password: string): Promise<void> {
  await fillIn(page, 'E-mail', email);
  await fillIn(page, 'Insira sua senha', password);
  await page.getByRole('button', { name: 'Entrar' }).click();
}

/**
 * Finds the page or overlay on top, with the toasts above it. There is none while one comes or goes: then Playwright
 * waits, in place of taking hold of what lies below.
 */
await selectors.register('top', () => {
  type Overlay = HTMLElement & { presented?: boolean };
  const queryAll = (): Element[] => {
    const overlays = [
      ...document.querySelectorAll<Overlay>('ion-modal, ion-alert, ion-action-sheet, ion-popover, ion-loading, ion-picker-legacy'),
    ];
    const pages = [...document.querySelectorAll('ion-nav > .ion-page:not(.ion-page-hidden)')];
    const stand = overlays.length
      ? overlays.every(({ presented }) => presented)
      : pages.length === 1 && !pages[0]!.matches('.ion-page-invisible');
    const toasts = [...document.querySelectorAll<Overlay>('ion-toast')].filter(({ presented }) => presented);
    return stand ? [(overlays.length ? overlays : pages).at(-1)!, ...toasts] : toasts;
  };
  return { queryAll, query: () => queryAll()[0] };
});

/** What lies on top: look there for whatever the page below may hold as well. */
export const onTop = (page: Page): Locator => page.locator('top=');

/** The field with that label or placeholder on top. */
export function fillIn(page: Page, name: string, text: string): Promise<void> {
  return onTop(page).getByRole('textbox', { name }).or(onTop(page).getByPlaceholder(name)).last().fill(text);
}

/** Taps the button with exactly that name on top. */
export function press(page: Page, name: string): Promise<void> {
  return onTop(page).getByRole('button', { name, exact: true }).last().click();
}

/** Taps the first thing on top with exactly that text. */
export function tap(page: Page, text: string): Promise<void> {
  return onTop(page).getByText(text, { exact: true }).first().click();
}

/** Chooses out of the list of the last field with that label. */
export async function choose(page: Page, field: string, choice: string): Promise<void> {
  await page.locator(`app-select-field[label="${field}"]`).last().click();
  await onTop(page).getByRole('radio', { name: choice, exact: true }).click();
  await press(page, 'Selecionar');
}

/** Adds a file by that button. */
export async function attach(page: Page, button: string, file: Parameters<FileChooser['setFiles']>[0]): Promise<void> {
  const chooser = page.waitForEvent('filechooser');
  await press(page, button);
  await press(page, 'Do arquivo');
  await (await chooser).setFiles(file);
}

/** Draws a line with the finger on the signature pad, and saves it. */
export async function drawSignature(page: Page): Promise<void> {
  const { x, y } = (await onTop(page).locator('canvas').boundingBox())!;
  await page.mouse.move(x + 60, y + 60);
  await page.mouse.down();
  await page.mouse.move(x + 200, y + 120, { steps: 5 });
  await page.mouse.up();
  await press(page, 'Salvar');
}

export async function idOf(service: Service, person: Person): Promise<string> {
  const { _id } = (await service.as(person, 'GET', 'users/me')) as { _id: string };
  return _id;
}

/** The path of a unit of Aurora. */
export async function unitNamed(service: Service, identification: string): Promise<string> {
  const units = `condos/${AURORA}/residences`;
  const [{ _id }] = (await service.as('ana', 'GET', `${units}?identification=${identification}`)) as { _id: string }[];
  return `${units}/${_id}`;
}

/** The link of the newest mail to that address. */
export async function mailedLink(service: Service, to: string): Promise<string> {
  const mails: { to: string; link: string }[] = await (await fetch(`${service.url}/outbox.json`)).json();
  return mails.find((mail) => mail.to === to)!.link;
}

interface Opened {
  /** What the page closed with; null when it closed without a choice, nothing while it is open. */
  result(): Promise<unknown>;
}

/** Opens a page the way that other pages do, through the app's own navigation. */
export async function open(page: Page, name: string, params: object = {}, way: 'openModal' | 'ask' = 'openModal'): Promise<Opened> {
  await page.evaluate(
    ([name, params, way]) => {
      const { ng } = window as unknown as {
        ng: { getComponent(element: Element | null): { navigation: Record<string, (...values: unknown[]) => Promise<unknown>> } };
      };
      const { navigation } = ng.getComponent(document.querySelector('app-root'));
      const keep = (result: unknown) => Object.assign(window, { handedBack: JSON.parse(JSON.stringify(result ?? null)) });
      Object.assign(window, { handedBack: undefined });
      void navigation[way](name, params).then(keep);
    },
    [name, params, way] as const,
  );
  return { result: () => page.evaluate(() => (window as unknown as { handedBack: unknown }).handedBack) };
}
