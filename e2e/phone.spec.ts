import { join } from 'node:path';
import { expect, logIn, onTop, PASSWORD, press, skipWelcome, tap, test } from './kit';

// The pages come from no server, which browsers take for one on the internet.
test.use({ permissions: ['local-network-access'] });

test('the installed app brings its pages along, and shows a paper with the means of the phone', async ({ app, page, service }) => {
  await page.route('https://localhost/**', (route) => {
    const { pathname } = new URL(route.request().url());
    return route.fulfill({ path: join(app, pathname === '/' ? 'index.html' : pathname) });
  });
  // The script runs in the page before its own scripts do, so the app already finds Capacitor and
  // the API origin when it starts. The origin is passed as an argument because the function can't
  // see variables of the test.
  await page.addInitScript((origin) => {
    const asked: unknown[] = [];
    // As the shell's plugins answer. Nobody here takes the paper: the person closes the list of programs.
    const answers: Record<string, (options: { path: string }) => unknown> = {
      'Filesystem.writeFile': ({ path }) => ({ uri: `file:///cache/${path}` }),
      'FileViewer.openDocumentFromLocalPath': () => Promise.reject(new Error('There is no app to open this document.')),
      'Share.share': () => Promise.reject(new Error('Share canceled')),
    };
    // Whatever method the app calls exists here: the call is noted, and one without an entry in
    // `answers` resolves to undefined.
    const plugin = (name: string) =>
      new Proxy(
        {},
        {
          get: (_, method: string) => async (options: { path: string }) => {
            asked.push([`${name}.${method}`, options]);
            return answers[`${name}.${method}`]?.(options);
          },
        },
      );
    const names = ['App', 'Filesystem', 'FileViewer', 'Keyboard', 'Share', 'SplashScreen', 'StatusBar'];
    const Plugins = Object.fromEntries(names.map((name) => [name, plugin(name)]));
    Object.assign(window, { API_ORIGIN: origin, asked, Capacitor: { isNativePlatform: () => true, Plugins } });
  }, service.url);
  await page.goto('https://localhost/?ionic:animated=false');
  await skipWelcome(page);
  await logIn(page, 'bruno@moradix.test', PASSWORD);
  await tap(page, 'Minhas unidades');
  // The wait starts before the click, since an event that has already fired would be missed.
  const chooser = page.waitForEvent('filechooser');
  await page.locator('household-list', { hasText: 'Documentos' }).getByRole('button', { name: 'Adicionar' }).click();
  await press(page, 'Do arquivo');
  await (await chooser).setFiles({ name: 'ata.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') });
  await page.getByPlaceholder('Digite aqui').fill('Ata');
  await press(page, 'Confirmar');
  await press(page, 'Abrir Ata');
  await expect(page.getByText('Deseja abrir o arquivo?')).toBeVisible();
  await press(page, 'Abrir');
  // Reads the last two calls, so what the app asked of other plugins earlier doesn't matter. Their
  // order shows that sharing is tried after opening has failed.
  const asked = () => page.evaluate(() => (window as unknown as { asked: unknown[] }).asked.slice(-2));
  await expect.poll(asked).toEqual([
    ['FileViewer.openDocumentFromLocalPath', { path: 'file:///cache/ata.pdf' }],
    ['Share.share', { files: ['file:///cache/ata.pdf'] }],
  ]);
  await expect(onTop(page).getByRole('button', { name: 'Abrir Ata' })).toBeVisible();
});
