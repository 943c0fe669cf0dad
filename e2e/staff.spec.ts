/*
 * Plays out how posts in a condo change hands and how people leave one, with several people signed
 * in at once. Each test drives one page through the kit's helpers and then looks at the others
 * without reloading them, so a change has to arrive there by itself. leaveCondo stops before the
 * confirming "Sim", which leaves the answer to the test. Routes that lose or hold answers are set
 * before the first change, since a route only catches requests made after it was added.
 */
import { Page, Route } from '@playwright/test';
import { expect, fillIn, idOf, loseAnswer, onTop, press, test, tile } from './kit';

const section = (page: Page) => page.locator('page-dashboard h2').first();

/** Whatever becomes of somebody in the condo is done, and nobody hears of it. */
const loseChanges = (page: Page) =>
  page.route(/\/condos\/\w+\/users\/\w+(\/\w+)?$/, (route) => (route.request().method() === 'GET' ? route.fallback() : loseAnswer(route)));

/**
 * Starts from the dashboard and ends with the press on the leave button. What comes up then, the
 * question or the refusal a síndico gets, is left open for the caller.
 */
async function leaveCondo(page: Page, name: string): Promise<void> {
  await tile(page, 'Meus condomínios').click();
  await page.locator('condo-list-page record-row', { hasText: name }).getByRole('button', { name: 'Ver detalhes' }).click();
  await press(page, 'Deixar condomínio');
}

test('an administrator gives a post, gives up the own one, and leaves the condo, though every answer gets lost', async ({ signIn }) => {
  const [gil, carla] = [await signIn('gil'), await signIn('carla')];
  // Reads still get through, as the helper passes each GET on, so Gil's page can learn what became
  // of a change only by asking again or by being told.
  await loseChanges(gil);
  await tile(gil, 'Condomínio').click();
  await gil.getByText('Colaboradores').click();
  await onTop(gil).locator('app-group', { hasText: 'Porteiros:' }).getByRole('button', { name: 'Adicionar' }).click();
  await gil.getByPlaceholder('Busque o condômino').fill('carla');
  await gil.locator('modal-resident-picker choice-row').click();
  await press(gil, 'Selecionar');
  await expect(gil.locator('ion-alert')).toContainText('definir Carla Menezes como o porteiro deste(a) condomínio?');
  await press(gil, 'Sim');
  await expect(section(carla)).toHaveText('Portaria');
  await expect(gil.locator('staff-groups')).toContainText(/Porteiros:.*Carla Menezes/);

  await press(gil, 'Remover Gil Teixeira');
  await press(gil, 'Sim');
  await expect(section(gil)).toHaveText('Menu');
  await leaveCondo(gil, 'Residencial Aurora');
  await press(gil, 'Sim');
  await expect(gil.locator('page-login')).toBeVisible();
});

test('whoever goes back while they leave a condo goes on writing in their other one', async ({ signIn }) => {
  const ana = await signIn('ana');
  // The handler is the promise's own resolve, so the request to leave is neither answered nor sent
  // on until the test continues the route it receives.
  const leaving = new Promise<Route>((resolve) => void ana.route(/\/users\/\w+$/, resolve));
  await leaveCondo(ana, 'Vila São João');
  await press(ana, 'Sim');
  const request = await leaving;
  // One step back per page. Waiting for each to go keeps the second step from being taken while
  // the first is still under way.
  for (const left of ['condo-user-page', 'condo-list-page']) {
    await ana.goBack();
    await expect(ana.locator(left)).toHaveCount(0);
  }
  await tile(ana, 'Pets').click();
  await press(ana, 'Adicionar');
  await fillIn(ana, 'Nome:', 'Trovão');
  // Let through only now, with the form half filled, so that the answer comes in while Ana is busy
  // in her other condo.
  await request.continue();
  await expect(ana.getByText('Vila deixado com sucesso!')).toBeVisible();
  await expect(onTop(ana).getByRole('textbox', { name: 'Nome:' })).toHaveValue('Trovão');
});

test('a síndico leaves a condo where nobody else is, and no other', async ({ signIn, service }) => {
  const founded = { name: 'Engano', type: 'HOUSE', city: 'Curitiba' };
  const { _id } = (await service.as('nina', 'POST', 'condos/', founded)) as { _id: string };
  // Carla is there only to cause the refusal below; once she is removed, the same button brings up
  // the question instead.
  await service.as('nina', 'POST', `condos/${_id}/users`, { email: 'carla@moradix.test' });
  const nina = await signIn('nina');
  await leaveCondo(nina, 'Engano');
  await expect(nina.getByText('Você não pode deixar este(a) condomínio enquanto for síndico.')).toBeVisible();
  await service.as('nina', 'DELETE', `condos/${_id}/users/${await idOf(service, 'carla')}`);
  await press(nina, 'Deixar condomínio');
  await press(nina, 'Sim');
  await expect(nina.getByText('Condomínio deixado com sucesso!')).toBeVisible();
});

test('the síndica hands over, and has lost her rights in every window by then', async ({ signIn }) => {
  test.slow();
  const [ana, another, carla] = [await signIn('ana'), await signIn('ana'), await signIn('carla')];
  await tile(another, 'Condomínio').click();
  // Waits until the form is filled, so that this window really shows the admin page before the
  // handover. Otherwise the later check that the page is gone could pass without it ever having
  // been open.
  await expect(another.getByRole('textbox', { name: 'Nome' })).toHaveValue('Residencial Aurora');
  await loseChanges(ana);
  await tile(ana, 'Condomínio').click();
  await ana.getByText('Colaboradores').click();
  await press(ana, 'Alterar');
  await ana.getByPlaceholder('Busque o condômino').fill('carla');
  await ana.locator('modal-resident-picker choice-row').click();
  await press(ana, 'Selecionar');
  await expect(ana.locator('ion-alert')).toContainText('Você perderá os privilégios e seu perfil será redefinido para condômino.');
  await press(ana, 'Sim');
  for (const window of [ana, another]) {
    await expect(section(window)).toHaveText('Menu');
    await expect(window.locator('condo-admin-page')).toHaveCount(0);
  }
  await expect(section(carla)).toHaveText('Administração');
  await expect(tile(carla, 'Condôminos'), 'Eva still waits to be let in').toContainText('1');
});
