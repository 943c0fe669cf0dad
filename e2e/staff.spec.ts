import { Page } from '@playwright/test';
import { expect, onTop, press, test, tile } from './kit';

const section = (page: Page) => page.locator('page-dashboard h2').first();

test('an administrator gives a post, gives up the own one, and leaves the condo', async ({ signIn }) => {
  const [gil, carla] = [await signIn('gil'), await signIn('carla')];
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
  await tile(gil, 'Meus condomínios').click();
  await gil.locator('condo-list-page record-row', { hasText: 'Residencial Aurora' }).getByRole('button', { name: 'Ver detalhes' }).click();
  await press(gil, 'Deixar condomínio');
  await press(gil, 'Sim');
  await expect(gil.locator('page-login')).toBeVisible();
});

test('the síndica hands over, and has lost her rights in every window by then', async ({ signIn }) => {
  test.slow();
  const [ana, another, carla] = [await signIn('ana'), await signIn('ana'), await signIn('carla')];
  await tile(another, 'Condomínio').click();
  await expect(another.getByRole('textbox', { name: 'Nome' })).toHaveValue('Residencial Aurora');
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
});
