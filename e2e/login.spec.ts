/*
 * Takes the login page through success, refusal, time-out and loss of connection, and checks that
 * a sign-in outlasts a reload until the person signs out. All tests but the one with cleared data
 * start on a new phone, where the welcome slides come before the login form. Failures are produced
 * by answering the request for users/me in the service's place, or by stopping the service.
 */
import { expect, fillIn, logIn, PASSWORD, press, skipWelcome, tap, test } from './kit';

test('a person signs in, stays signed in over a restart and signs out', async ({ newPhone }) => {
  const page = await newPhone();
  await skipWelcome(page);
  // The capitals are deliberate: the address has to be accepted in either spelling.
  await logIn(page, 'Ana@Moradix.test', PASSWORD);
  await expect(page.getByText('Residencial Aurora').first()).toBeVisible();

  await page.reload();
  await expect(page.getByText('Residencial Aurora').first()).toBeVisible();
  await expect(page.locator('#splash')).toHaveCount(0);

  // The wait begins before the tap, or the end of the stream could pass unnoticed. Signing out has
  // to break off the open push request, which the browser reports as failed.
  const hungUp = page.waitForEvent('requestfailed', {
    predicate: (request) => request.url().endsWith('/push/stream'),
    timeout: 40_000,
  });
  await tap(page, 'Sair');
  await page.getByRole('button', { name: 'Sim' }).click();
  await expect(page.getByRole('button', { name: 'Entrar' })).toBeVisible();
  await hungUp;
  await page.reload();
  await expect(page.getByRole('button', { name: 'Entrar' })).toBeVisible();

  await logIn(page, 'ana@moradix.test', PASSWORD);
  await press(page, 'Configurações');
  await expect(page.locator('settings-page')).toBeVisible();
  await expect(page.locator('ion-toast'), 'the page of the sign-in is none that is asked for').toHaveCount(0);
});

test('who signs in after the phone has cleared its data stays signed in as well', async ({ signIn, service }) => {
  const page = await signIn('bruno');
  const phone = await page.context().newCDPSession(page);
  // This deletes the stored sign-in and its key under the running app. The next sign-in has to set
  // up the store again, which the reload at the end proves.
  await phone.send('Storage.clearDataForOrigin', { origin: service.url, storageTypes: 'all' });
  await press(page, 'Sair');
  await press(page, 'Sim');
  await logIn(page, 'bruno@moradix.test', PASSWORD);
  await expect(page.locator('page-dashboard')).toBeVisible();
  await page.reload();
  await expect(page.locator('page-dashboard')).toBeVisible();
});

test('what goes wrong is said in words, and nothing typed is lost', async ({ newPhone, service }) => {
  const page = await newPhone();
  await skipWelcome(page);
  await page.getByRole('button', { name: 'Entrar' }).click();
  await expect(page.getByText('* Email inválido.')).toBeVisible();
  await expect(page.getByText('* Senha inválida.')).toBeVisible();

  const refused = async (email: string, password: string, title: string, text: string) => {
    await logIn(page, email, password);
    // Both locators can match for the same alert, so the texts below take the first hit.
    const alert = page.getByRole('alertdialog').or(page.locator('ion-alert'));
    await expect(alert.getByText(title).first()).toBeVisible();
    await expect(alert.getByText(text).first()).toBeVisible();
    await alert.getByRole('button', { name: 'Ok' }).click();
    await expect(page.locator('ion-alert')).toHaveCount(0);
    await expect(page.getByPlaceholder('E-mail')).toHaveValue(email);
  };
  await refused(
    'ana@moradix.test',
    'errada',
    'Email e/ou senha inválidos',
    'Verifique se você digitou corretamente seu email e sua senha.',
  );
  await refused(
    'ninguem@moradix.test',
    'errada',
    'Email e/ou senha inválidos',
    'Verifique se você digitou corretamente seus dados de acesso.',
  );

  // An answer in HTML with an error status, as a proxy gives it. The kit doesn't count it as an
  // error of the app, since the address is none of the app's own files.
  await page.route('**/users/me?**', (route) => route.fulfill({ status: 502, contentType: 'text/html', body: '<h1>Bad gateway</h1>' }));
  await refused('ana@moradix.test', PASSWORD, 'Problema ao logar', 'Não foi possível comunicar com o servidor.');
  await page.unroute('**/users/me?**');

  // This comes last because nothing answers afterwards. The kit stops the service again after the
  // test, which merely returns the same promise.
  await service.stop();
  await refused('ana@moradix.test', PASSWORD, 'Conexão não encontrada', 'Verifique se você está conectado á internet e tente novamente.');
});

test('a slow service ends in the time-out texts', async ({ newPhone }) => {
  const page = await newPhone();
  await skipWelcome(page);
  // The handler neither answers nor passes the request on, so it hangs until the app itself gives
  // up.
  await page.route('**/users/me?**', () => undefined);
  await logIn(page, 'ana@moradix.test', PASSWORD);
  await expect(page.getByText('Tempo máximo de requisição excedido')).toBeVisible();
});

test('two hurried taps sign in once', async ({ newPhone }) => {
  const page = await newPhone();
  await skipWelcome(page);
  let asked = 0;
  await page.route('**/users/me?**', (route) => {
    asked++;
    return route.continue();
  });
  await fillIn(page, 'E-mail', 'ana@moradix.test');
  await fillIn(page, 'Insira sua senha', PASSWORD);
  await page.getByRole('button', { name: 'Entrar' }).dblclick();
  await expect(page.getByText('Residencial Aurora').first()).toBeVisible();
  // Counted only once the home page shows, when both taps have had their effect.
  expect(asked).toBe(1);
});
