/*
 * Drives the app through its address bar and the browser's history, and checks that the hash, the
 * visible page and the back button agree. Each test signs a person in through the kit, changes the
 * address by a button, a notification, the history or a direct write to location.hash, and then
 * looks at both the URL and the page element. What an address opens depends on the person, so the
 * tests differ mainly in who signs in.
 */
import { expect, press, tap, test, VILA } from './kit';

test('the address follows the pages, and leads back to them after a reload and by the browser’s own buttons', async ({ signIn }) => {
  const page = await signIn('ana');
  const home = page.locator('page-dashboard');
  const settings = page.locator('settings-page');
  await expect(page).toHaveURL(/#\/dashboard$/);

  await page.getByRole('button', { name: 'Configurações' }).click();
  await expect(page).toHaveURL(/#\/settings$/);
  // The reload comes before the step back on purpose: the earlier dashboard entry has to work in a
  // freshly started app that holds no memory of the first visit.
  await page.reload();
  await expect(settings).toBeVisible();
  await page.goBack();
  await expect(settings).toHaveCount(0);
  await expect(page).toHaveURL(/#\/dashboard$/);

  await page.goForward();
  await expect(settings).toBeVisible();
  await settings.getByRole('button', { name: 'Voltar' }).click();
  await expect(home).toBeVisible();
  await expect(page).toHaveURL(/#\/dashboard$/);

  await page.evaluate(() => (location.hash = '/advices'));
  await expect(page.locator('page-advices')).toBeVisible();
});

test('whoever follows a link to a page of the management reads why it stays closed', async ({ signIn }) => {
  const page = await signIn('bruno');
  await page.evaluate(() => (location.hash = '/residences'));
  await expect(page.getByText('Esta página não está disponível para você.')).toBeVisible();
  await expect(page.locator('page-dashboard')).toBeVisible();
});

test('a reloaded page shows the same condo again, also where the service names another as the default', async ({ signIn, service }) => {
  // The notice is written in the other condo, so opening it from the notifications switches Ana
  // there. The reload below must then keep that choice.
  await service.as('morador1', 'POST', `condos/${VILA}/occurrences`, { type: 'ADVICE', title: 'Festa na vila', description: 'Sábado' });
  const page = await signIn('ana');
  await page.getByRole('button', { name: /^Notificações/ }).click();
  await tap(page, 'Festa na vila');
  await expect(page.locator('page-advices').getByText('Festa na vila')).toBeVisible();
  await page.reload();
  await expect(page.locator('page-advices').getByText('Festa na vila')).toBeVisible();
  await press(page, 'Voltar');
  await expect(page.locator('page-dashboard')).toContainText('Vila São João');
});

test('two presses of Back count both, also while the phone is busy', async ({ signIn }) => {
  const page = await signIn('ana');
  await press(page, 'Configurações');
  await tap(page, 'Meus dados');
  await expect(page.locator('user-page')).toBeVisible();
  // Both steps run in a single call inside the page, so the second is asked for before the app has
  // finished with the first. From the user page through the settings, two steps must end at the
  // dashboard.
  await page.evaluate(() => {
    history.back();
    history.back();
  });
  await expect(page.locator('user-page, settings-page')).toHaveCount(0);
  await expect(page).toHaveURL(/#\/dashboard$/);
  // At the dashboard a further step back stays in the app and shows the hint instead of leaving.
  await page.goBack();
  await expect(page.getByText('Pressione novamente para sair')).toBeVisible();
});

test('an address leads only those to its page whom the home page leads there', async ({ signIn }) => {
  const page = await signIn('davi');
  await page.evaluate(() => (location.hash = '/residences'));
  await expect(page).toHaveURL(/#\/dashboard$/);
  await expect(page.locator('page-dashboard')).toBeVisible();
});

test('the address of a page without a tile opens it on the page that leads there', async ({ signIn }) => {
  const page = await signIn('caio');
  await page.evaluate(() => (location.hash = '/gate.new.delivery'));
  await expect(page.locator('gate-new-delivery-page')).toBeVisible();
  // The person never visited the page below, yet the way back leads to it, so the app must have
  // put it underneath by itself.
  await press(page, 'Voltar');
  await expect(page).toHaveURL(/#\/gate\.delivery$/);
});

test('the address of a new booking leads residents there by their bookings, and the gate by its tile', async ({ signIn }) => {
  // The same address is opened for both people, and the way back differs: bruno lands on
  // my.reservations, caio on the dashboard.
  for (const [person, below] of [
    ['bruno', 'my.reservations'],
    ['caio', 'dashboard'],
  ] as const) {
    const page = await signIn(person);
    await page.evaluate(() => (location.hash = '/reserve.local'));
    await expect(page.locator('reserve-local-page')).toBeVisible();
    await press(page, 'Voltar');
    await expect(page).toHaveURL(new RegExp(`#/${below}$`));
  }
});
