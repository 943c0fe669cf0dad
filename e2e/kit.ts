import type {} from '@ionic/core'; // the elements' types, for code that runs in the page
import {
  BrowserContext,
  BrowserContextOptions,
  expect,
  FileChooser,
  Locator,
  Page,
  Route,
  selectors,
  test as base,
} from '@playwright/test';
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { startService as start, WHITE_LABEL } from '../service/app';
import { watchAccessibility } from './accessibility';

export { expect };

/** The people of the demonstration data, by the part of their address before the @. */
export type Person = 'ana' | 'gil' | 'caio' | 'davi' | 'bruno' | 'carla' | 'eva' | 'nina' | 'morador1' | 'morador3';
export const PASSWORD = 'moradix123';
/** In milliseconds. */
export const DAY = 86_400_000;
/** The condos of the demonstration data. Everybody with a choice begins in Aurora. */
export const AURORA = '65a1f00000000000000000a1';
export const VILA = '65a1f00000000000000000a2';

export interface Service {
  url: string;
  /** A call to the REST service as one of the people, for what another window would do meanwhile. */
  as(person: Person, method: string, path: string, body?: unknown): Promise<unknown>;
  stop(): Promise<void>;
}

interface Account {
  email: string;
  password: string;
}

interface Kit {
  openPhone(account?: Account, options?: BrowserContextOptions): Promise<Page>;
  /** The kind of phone whose style the app shows. */
  phone: 'ios' | 'md';
  /** The folder of the built app. */
  app: string;
  /** A service of the test's own with the demonstration data. */
  service: Service;
  /** A phone of its own that opens the app for the first time. */
  newPhone(options?: BrowserContextOptions): Promise<Page>;
  /** A phone of its own on which that person has signed in before; it stands on the first page. */
  signIn(person: Person | Account, options?: BrowserContextOptions): Promise<Page>;
}

/** The service runs in the test's own process: another process would take seconds to load the same code for each test. */
async function startService(appDir: string): Promise<Service> {
  const dataDir = await mkdtemp(join(tmpdir(), 'quintrel-e2e-'));
  const { url, close } = await start({ port: 0, dataDir, appDir });
  let stopped: Promise<void> | undefined;
  return {
    url,
    as: async (person, method, path, body) => {
      const answer = await fetch(`${url}/api/v1/${path}`, {
        method,
        headers: {
          Authorization: `Basic ${Buffer.from(`${person}@moradix.test:${PASSWORD}`).toString('base64')}`,
          'x-white-label': WHITE_LABEL,
          ...(body === undefined ? {} : { 'Content-Type': 'application/json' }),
        },
        body: body === undefined ? undefined : JSON.stringify(body),
      });
      const text = await answer.text();
      if (!answer.ok) throw new Error(`${method} ${path}: ${answer.status} ${text}`);
      return text && JSON.parse(text);
    },
    stop: () => (stopped ??= close().then(() => rm(dataDir, { recursive: true, force: true }))),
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
    if (message.type() === 'error' && !/^(Failed to load resource|WebSocket connection|TypeError: Failed to fetch)/.test(message.text()))
      errors.push(message.text());
  });
  page.on('response', (response) => {
    if (response.status() >= 400 && PARTS.test(response.url())) errors.push(`${response.status()} ${response.url()}`);
  });
}

/**
 * A toast is gone after seconds in which a busy machine may not look. Here it stays until the next touch after its time,
 * or some seconds more, and lets touches through also where it has a button or announces news.
 */
function keepToasts(): void {
  const standing = new Map<HTMLIonToastElement, number>();
  document.addEventListener('ionToastWillPresent', ({ target }) => {
    const toast = target as HTMLIonToastElement;
    if (!toast.duration) return;
    standing.set(toast, Date.now() + toast.duration);
    toast.duration += 8000;
    if (toast.classList.contains('passing')) return;
    const wrapper = toast.shadowRoot!.querySelector<HTMLElement>('.toast-wrapper')!;
    wrapper.style.pointerEvents = 'none';
    wrapper.querySelectorAll('button').forEach((button) => (button.style.pointerEvents = 'auto'));
  });
  const touch = (event: Event) => {
    for (const [toast, end] of standing) {
      if (Date.now() > end && !event.composedPath().includes(toast)) {
        standing.delete(toast);
        void toast.dismiss();
      }
    }
  };
  for (const kind of ['pointerdown', 'keydown', 'popstate']) addEventListener(kind, touch, { capture: true });
}

/** Stores the sign-in as the app does, so that the test skips the login page, which has a test of its own. */
async function storeSignIn(page: Page, url: string, { email, password }: Account): Promise<void> {
  // A page of the service that doesn't start the app.
  await page.goto(`${url}/outbox.json`);
  const values = { notFirstAccess: true, authorizationHeader: Buffer.from(`${email}:${password}`).toString('base64') };
  await page.evaluate(async (values) => {
    const key = await crypto.subtle.generateKey({ name: 'AES-GCM', length: 256 }, false, ['encrypt', 'decrypt']);
    const seal = async (value: unknown) => {
      const iv = crypto.getRandomValues(new Uint8Array(12));
      return { iv, data: await crypto.subtle.encrypt({ name: 'AES-GCM', iv }, key, new TextEncoder().encode(JSON.stringify(value))) };
    };
    const sealed = await Promise.all(Object.entries(values).map(async ([name, value]) => [name, await seal(value)] as const));
    await new Promise((stored) => {
      const opening = indexedDB.open('secure-store', 1);
      opening.onupgradeneeded = () => {
        opening.result.createObjectStore('keys').put(key, 'main');
        const store = opening.result.createObjectStore('values');
        for (const [name, value] of sealed) store.put(value, name);
      };
      opening.onsuccess = () => stored(opening.result.close());
    });
  }, values);
}

export const test = base.extend<Kit>({
  phone: ['md', { option: true }],
  app: [process.env['APP_DIR'] ?? 'dist/checked/browser', { option: true }],
  service: async ({ app }, use) => {
    const service = await startService(app);
    await use(service);
    await service.stop();
  },
  openPhone: async ({ browser, service, phone, viewport, hasTouch, locale, timezoneId }, use) => {
    const errors: string[] = [];
    const contexts: BrowserContext[] = [];
    await use(async (account, options) => {
      const context = await browser.newContext({ viewport, hasTouch, locale, timezoneId, serviceWorkers: 'block', ...options });
      contexts.push(context);
      const page = await context.newPage();
      if (account) await storeSignIn(page, service.url, account);
      watch(page, errors);
      await watchAccessibility(page);
      await page.addInitScript(keepToasts);
      await page.goto(`${service.url}/?ionic:animated=false&ionic:mode=${phone}`);
      return page;
    });
    await Promise.all(contexts.map((context) => context.close()));
    expect(errors, 'errors of the app').toEqual([]);
  },
  newPhone: ({ openPhone }, use) => use((options) => openPhone(undefined, options)),
  signIn: ({ openPhone }, use) =>
    use(async (person, options) => {
      const account = typeof person === 'string' ? { email: `${person}@moradix.test`, password: PASSWORD } : person;
      const page = await openPhone(account, options);
      // Those who haven't finished their registration come by the login page.
      await expect(onTop(page).and(page.locator(':not(page-login)')).first()).toBeVisible();
      return page;
    }),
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
 * Finds the page or overlay on top, and the toasts above it. While one comes or goes it finds nothing: then Playwright
 * waits, instead of touching what lies below.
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

/** The page or overlay on top. The page below it may hold the same texts. */
export const onTop = (page: Page): Locator => page.locator('top=');

/** The home page's first tile whose name begins so, also while another page stands over it. How much is new follows the name. */
export const tile = (page: Page, name: string): Locator =>
  page
    .locator('page-dashboard')
    .getByRole('button', { name: new RegExp(`^${name}`) })
    .first();

/** Closes whatever stands over the home page. */
export function goHome(page: Page): Promise<void> {
  return page.evaluate(async () => {
    await document.querySelector('ion-modal')?.dismiss();
    await document.querySelector('ion-nav')!.popToRoot();
  });
}

/** The field with that label or placeholder on top. */
export function fillIn(page: Page, name: string, text: string): Promise<void> {
  const field = onTop(page).getByRole('textbox', { name }).or(onTop(page).getByPlaceholder(name)).last();
  return expect(() => field.fill(text, { timeout: 9000 })).toPass();
}

/**
 * Taps an element once. Playwright holds on to an element that it has found, even when another page covers it by then:
 * after a time-out the element is looked for again.
 */
export const touch = (thing: Locator, options?: Parameters<Locator['click']>[0]): Promise<void> =>
  expect(async () => {
    try {
      await thing.click({ timeout: 9000, ...options });
    } catch (error) {
      if (!(error as Error).message.includes('performing click action')) throw error;
    }
  }).toPass();

/** Taps the button with exactly that name on top. */
export function press(page: Page, name: string): Promise<void> {
  return touch(onTop(page).getByRole('button', { name, exact: true }).last());
}

/** Taps the first thing on top with exactly that text. */
export function tap(page: Page, text: string): Promise<void> {
  return touch(onTop(page).getByText(text, { exact: true }).first());
}

/** Chooses out of the list of the last field with that label. */
export async function choose(page: Page, field: string, choice: string): Promise<void> {
  await page.locator(`:is(app-select-field, app-loaded-select-field)[label="${field}"]`).last().click();
  await onTop(page).getByRole('radio', { name: choice, exact: true }).click();
  await press(page, 'Selecionar');
}

/** For `page.route`: the service does what was asked, and nobody hears of it. */
export async function loseAnswer(route: Route): Promise<void> {
  await route.fetch();
  await route.abort();
}

/** Adds a file by that button. */
export async function attach(page: Page, button: string, file: Parameters<FileChooser['setFiles']>[0]): Promise<void> {
  const chooser = page.waitForEvent('filechooser');
  await press(page, button);
  await press(page, 'Do arquivo');
  await (await chooser).setFiles(file);
}

/**
 * Sets the phone's clock that far from the real one; it goes on from there. Playwright's own clock is for pages that open
 * after it: it replaces the timers too, and an open page could no longer stop those that run already.
 */
export function shiftClock(page: Page, milliseconds: number): Promise<void> {
  return page.evaluate((shift) => {
    const clock = window as unknown as { realDate?: DateConstructor };
    const RealDate = (clock.realDate ??= Date);
    const now = () => RealDate.now() + shift;
    window.Date = new Proxy(RealDate, {
      construct: (_, values, target) => Reflect.construct(RealDate, values.length ? values : [now()], target) as Date,
      get: (_, name) => (name === 'now' ? now : (Reflect.get(RealDate, name) as unknown)),
    });
  }, milliseconds);
}

/** Somebody looks at the phone again after that time. */
export async function wakeAfter(page: Page, milliseconds: number): Promise<void> {
  await shiftClock(page, milliseconds);
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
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

/** Noon of today in the condo. The machine may be in another time zone, where it's tomorrow or next month already. */
export const today = (): Date => new Date(`${new Date().toLocaleDateString('sv-SE', { timeZone: 'America/Sao_Paulo' })}T12:00:00Z`);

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
