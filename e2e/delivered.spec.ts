/*
 * Puts limits on what the built app loads for its login page, then logs in through the form and
 * opens a few overlays and pages, to see that they work in this bundle as well.
 */
import { expect, logIn, onTop, PASSWORD, press, skipWelcome, test } from './kit';

// People get an app that is bundled otherwise than the one of the other tests.
test.use({ app: 'dist/app/browser' });

test('the app as it is delivered starts in few trips, and opens pages and overlays', async ({ newPhone }) => {
  const page = await newPhone();
  await skipWelcome(page);
  await page.getByRole('button', { name: 'Entrar' }).waitFor();
  await page.reload({ waitUntil: 'commit' });
  // The counts are taken in the same poll that first finds the button, so what loads afterwards
  // stays out. Until then the value is false and the wait goes on.
  const load = await page.waitForFunction(() => {
    const parts = performance.getEntriesByType('resource') as PerformanceResourceTiming[];
    return (
      [...document.querySelectorAll('page-login ion-button')].some((button) => button.textContent.includes('Entrar')) && {
        requests: parts.length,
        bytes: parts.reduce((sum, { encodedBodySize }) => sum + encodedBodySize, 0),
      }
    );
  });
  const { requests, bytes } = (await load.jsonValue()) as { requests: number; bytes: number };
  expect(requests).toBeLessThanOrEqual(40);
  expect(bytes).toBeLessThanOrEqual(240_000);

  await logIn(page, 'ana@moradix.test', PASSWORD);
  await press(page, 'Meus dados');
  await expect(onTop(page).getByText('Editar dados')).toBeVisible();
  await press(page, 'Fechar');
  await press(page, 'Configurações');
  await expect(page.locator('settings-page')).toBeVisible();
});
