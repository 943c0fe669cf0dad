/*
 * Covers how the app starts, goes back, updates and reacts to a tapped notification, mostly when
 * something it relies on fails. Failures are made from outside: routes answer with errors or
 * abort, the context goes offline, and init scripts replace browser features before the app's own
 * code runs. Such a script only takes effect with the next load, which is why a reload follows
 * each of them. Tests that need the service worker ask for it at sign-in and wait with filesKept
 * before they cut the line or change files.
 */
import { Page } from '@playwright/test';
import { cp, mkdtemp, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { AURORA, expect, idOf, logIn, onTop, PASSWORD, press, skipWelcome, tap, test } from './kit';

/**
 * Matches on any text within the alert, so an alert about something else doesn't satisfy the
 * check.
 */
const alertWith = (page: Page, title: string) => page.locator('ion-alert').filter({ hasText: title });
/** The worker fetches hundreds of files first. */
const filesKept = (page: Page) => page.waitForFunction(() => navigator.serviceWorker.controller, undefined, { timeout: 60_000 });

test('the back button closes what lies on top, then the page, and leaves on a second press', async ({ signIn }) => {
  const page = await signIn('ana');
  const exit = page.locator('ion-toast').filter({ hasText: 'Pressione novamente para sair' });
  await page.getByRole('button', { name: 'Configurações' }).click();
  await page.locator('settings-page').waitFor();
  await page.goBack();
  await expect(page.locator('settings-page')).toHaveCount(0);

  await page.getByRole('main').getByRole('button', { name: 'Meus dados' }).click();
  const name = page.locator('user-page').getByRole('textbox', { name: 'Nome', exact: true });
  await name.fill('Aninha');
  await page.locator('user-page ion-select').click();
  await page.locator('ion-alert').waitFor();
  // The first Escape may close only the select's alert. The name still being there shows that the
  // form below was left alone; the second Escape then closes the form.
  await page.keyboard.press('Escape');
  await expect(page.locator('ion-alert')).toHaveCount(0);
  await expect(name).toHaveValue('Aninha');
  await page.keyboard.press('Escape');
  await expect(page.locator('ion-modal')).toHaveCount(0);

  await page.goBack();
  await expect(exit).toBeVisible();
  // Waits until the hint has gone again, so that the step back above no longer counts as a first
  // press for what follows.
  await expect(exit).toHaveCount(0);
  // The second press only counts for two seconds.
  await page.evaluate(() => {
    // Both events are sent within one call in the page, so a slow connection between test and
    // browser can't stretch the gap between them.
    dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' }));
    dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' }));
  });
  await expect(page.getByText('Você saiu do aplicativo.')).toBeVisible();
});

test('a start without the service keeps the sign-in for the next one', async ({ signIn }) => {
  const page = await signIn('ana');
  // Here the service answers, but with an error. The alert is dismissed and the login page shows,
  // yet the next reload gets in without a password, so the stored sign-in must have survived.
  await page.route('**/users/me?**', (route) => route.fulfill({ status: 503, json: { error: 'down' } }));
  await page.reload();
  await alertWith(page, 'Falha na recuperação de seus dados').getByRole('button', { name: 'Ok' }).click();
  await expect(page.getByRole('button', { name: 'Entrar' })).toBeVisible();

  await page.unroute('**/users/me?**');
  await page.reload();
  await expect(page.getByText('Residencial Aurora').first()).toBeVisible();
});

test('who starts the app without a line is in once it is back, and hears of a password changed meanwhile', async ({ signIn, service }) => {
  const page = await signIn('bruno');
  // Unlike an error status, an abort gives the app no answer at all, as when the phone has no
  // line.
  await page.route('**/users/me?**', (route) => route.abort());
  await page.reload();
  await expect(alertWith(page, 'Falha na recuperação de seus dados')).toBeVisible();
  // Neither a reload nor a press follows: the app has to try again by itself and take its alert
  // away.
  await page.unroute('**/users/me?**');
  await expect(page.locator('page-dashboard')).toBeVisible();
  await expect(page.locator('ion-alert')).toHaveCount(0);

  // Leaving for a blank page ends the running app, so that the password changes while nobody
  // listens. The session is then refused at the next start.
  await page.goto('about:blank');
  const newPassword = 'another1';
  await service.as('bruno', 'PUT', 'users/me/password', { oldPassword: PASSWORD, newPassword, confirmPassword: newPassword });
  await page.goto(service.url);
  await expect(alertWith(page, 'Sessão encerrada')).toBeVisible();
  await press(page, 'Ok');
  await expect(page.getByRole('button', { name: 'Entrar' })).toBeVisible();
});

test('once the app has been open for a moment, its pages open without a line, and it starts', async ({ signIn }) => {
  const page = await signIn('bruno', { serviceWorkers: 'allow' });
  await filesKept(page);
  await page.context().setOffline(true);
  // This page hasn't been opened before in the test, so its code has to come from the files the
  // worker kept.
  await tap(page, 'Classificados');
  await expect(page.locator('classificados-page')).toBeVisible();
  await page.reload();
  // The alert itself proves the start: the reload happened offline, so the app ran from kept files
  // and only failed to get the data.
  await expect(alertWith(page, 'Falha na recuperação de seus dados')).toBeVisible();
  await page.context().setOffline(false);
  // The page that was open may come back above it.
  await expect(page.locator('page-dashboard')).toBeAttached();
});

test('a browser that keeps nothing lets people in all the same, and opens the forms that remember something', async ({ newPhone }) => {
  const page = await newPhone();
  // Init scripts run before the page's scripts on each later load. The page that newPhone returned
  // is already loaded, hence the reload below.
  await page.addInitScript(() => {
    const refuse = () => {
      throw new DOMException('The operation is insecure.', 'SecurityError');
    };
    // A getter that throws makes the mere reading of localStorage fail, before any key is asked
    // for.
    Object.defineProperty(window, 'localStorage', { get: refuse });
    Object.defineProperty(window, 'BroadcastChannel', { value: refuse });
    IDBFactory.prototype.open = refuse;
  });
  await page.reload();
  await alertWith(page, 'Falha na leitura de seus dados no dispositivo').getByRole('button', { name: 'Ok' }).click();
  await logIn(page, 'bruno@moradix.test', PASSWORD);
  await tap(page, 'Liberação de visitantes');
  await press(page, 'Criar liberação');
  await expect(onTop(page).getByText('Dias e horários permitidos')).toBeVisible();
});

// The two cases differ in the start page the service hands out. If it names another main script,
// the app speaks of a new version; if it is unchanged, the app only says that the page couldn't be
// opened.
for (const [title, isNewer] of [
  ['Nova versão disponível', true],
  ['Não foi possível abrir a página', false],
] as const) {
  test(`a page that can't be loaded any more opens after a new start: ${title}`, async ({ signIn, service }) => {
    const page = await signIn('ana');
    // What asks is there before.
    await press(page, 'Sair');
    await press(page, 'Não');
    // Hits only chunks requested from here on. The ones already loaded keep working, so the app
    // can still put up its question when the code for Dependentes fails to arrive.
    await page.route(/chunk-.*\.js$/, (route) => route.abort());
    if (isNewer) {
      await page.route(`${service.url}/`, (route) =>
        route.fulfill({ contentType: 'text/html', body: '<script src="main-NEXT.js" type="module"></script>' }),
      );
    }
    await press(page, 'Dependentes');
    await expect(alertWith(page, title)).toBeVisible();

    // Has to come before the reload, which would otherwise get the replaced start page or the
    // aborted chunks again.
    await page.unrouteAll();
    await press(page, 'Recarregar');
    await press(page, 'Dependentes');
    await expect(page.locator('condo-dependents-page')).toBeVisible();
  });
}

test.describe('an update', () => {
  test.use({
    // The test rewrites files of the app, so it gets a copy of its own and other tests keep the
    // original. What stands after use runs when the test is over and removes the copy. Source maps
    // are left out, as the test doesn't need them.
    app: async ({ app }, use) => {
      const copy = await mkdtemp(join(tmpdir(), 'quintrel-app-'));
      await cp(app, copy, { recursive: true, filter: (file) => !file.endsWith('.map') });
      await use(copy);
      await rm(copy, { recursive: true });
    },
  });

  test('leaves no former start page behind, whose files are gone', async ({ app, signIn, service }) => {
    const page = await signIn('bruno', { serviceWorkers: 'allow' });
    await filesKept(page);
    // An address with a query, as the links of e-mails have it.
    await page.reload();

    // Replaces the first match only. A pattern that matches nothing writes the file back as it
    // was, and the test would then fail further down, where it waits for a new worker.
    const change = async (name: string, from: RegExp, to: string) =>
      writeFile(join(app, name), (await readFile(join(app, name), 'utf8')).replace(from, to));
    await change('index.html', /<title>.*?</, '<title>Next<');
    // The start page's revision in the worker's list becomes "next", while $1 keeps the text
    // before it. That change also makes the worker script differ from the installed one, which is
    // how the browser notices an update.
    await change('worker.js', /("index\.html",\s*revision:\s*")\w+/, '$1next');
    // True while a new worker is installed but the former one still serves the open page.
    const isWaiting = () => page.evaluate(async () => !!(await navigator.serviceWorker.ready).waiting);
    await page.goto(service.url);
    await expect.poll(isWaiting).toBe(true);
    // A waiting worker takes over once no page uses the former one, so the app is left for a blank
    // page and opened again. That may take more than one round, hence the retry of the whole
    // block.
    await expect(async () => {
      await page.goto('about:blank');
      await page.goto(service.url);
      expect(await isWaiting()).toBe(false);
    }).toPass();

    // Without a line the title can only come from the kept start page, which must by now be the
    // new one.
    await page.context().setOffline(true);
    await page.goto(service.url);
    await expect(page).toHaveTitle('Next');
  });
});

test('a tapped notification leads into its condo, also when the tap starts the app', async ({ newPhone, service }) => {
  const bruno = await idOf(service, 'bruno');
  const { _id: condo } = (await service.as('nina', 'POST', 'condos/', { name: 'Edifício Horizonte', type: 'APARTMENT' })) as {
    _id: string;
  };
  // Bruno only asks to be let in here. Nina approves him further down, while his app is already
  // running.
  await service.as('bruno', 'PUT', `condos/${condo}/users/${bruno}`, {});

  const page = await newPhone();
  // The phone's push service, which hands over a tap that started the app as soon as the app listens.
  await page.addInitScript(() => {
    const done = () => Promise.resolve();
    const OneSignalCapacitor = {
      ...{ initialize: done, requestPermission: done, addTags: done, removeTags: done },
      addListener: async (event: string, listener: (event: unknown) => void) => {
        if (event !== 'notificationClick') return;
        const tap = (condo: string) => listener({ notification: { additionalData: { type: 'OCCURRENCE-NEW', condo } } });
        // Session storage outlives a reload of the tab, unlike the page's variables, so it can
        // carry a tap into the next start. It is removed once read, so that a later reload doesn't
        // tap again.
        const first = sessionStorage.getItem('tapped');
        sessionStorage.removeItem('tapped');
        Object.assign(window, { tap });
        if (first) tap(first);
      },
    };
    Object.assign(window, { Capacitor: { isPluginAvailable: () => false, Plugins: { OneSignalCapacitor } } });
  });
  await page.reload();
  await skipWelcome(page);
  await logIn(page, 'bruno@moradix.test', PASSWORD);
  await expect(page.getByText('Residencial Aurora').first()).toBeVisible();
  const tapNotification = (id: string) => page.evaluate((tapped) => (window as unknown as { tap(id: string): void }).tap(tapped), id);

  // The first tap meets a service that can't change the condo: the app must say so and stay in
  // Residencial Aurora.
  await page.route('**/defaultCondo/**', (route) => route.fulfill({ status: 500, json: {} }));
  await service.as('nina', 'PUT', `condos/${condo}/users/${bruno}/approve`, {});
  await tapNotification(condo);
  await alertWith(page, 'Não foi possível alterar de condomínio, tente novamente.').getByRole('button', { name: 'Ok' }).click();
  await expect(page.getByText('Residencial Aurora').first()).toBeVisible();
  await page.unroute('**/defaultCondo/**');
  await page.getByRole('button', { name: 'Avisos' }).first().click();
  await page
    .getByRole('button', { name: /Comentários/ })
    .first()
    .click();
  // Opens a page on top of another one of the old condo, so that the next tap has both to clear
  // away.
  await page.locator('page-comment').waitFor();
  await tapNotification(condo);
  await expect(page.getByText('Edifício Horizonte').first()).toBeVisible();
  await expect(page.locator('page-advices, page-comment'), 'pages of the condo that was left').toHaveCount(0);

  // The id is stored before the reload, because the faked plugin reads it at the moment the app
  // registers its listener.
  const startByTap = async (id: string) => {
    await page.evaluate((tapped) => sessionStorage.setItem('tapped', tapped), id);
    await page.reload();
  };
  // The last tap left the app in Edifício Horizonte, so seeing Residencial Aurora means that the
  // tap at the start was followed.
  await startByTap(AURORA);
  await expect(page.getByText('Residencial Aurora').first()).toBeVisible();
  // An id of no condo of Bruno's: the app has to explain itself instead of switching.
  await startByTap('5f8d0d55b54764421b7150ff');
  await expect(alertWith(page, 'Você não pertence ao condomínio desta notificação.')).toBeVisible();
});
