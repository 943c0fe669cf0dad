import { Page } from '@playwright/test';
import { AURORA, expect, press, test, unitNamed } from './kit';

const tile = (page: Page, name: string) => page.locator('page-dashboard').getByRole('button', { name: new RegExp(`^${name}`) });

const openSettings = (page: Page, entry: string) => page.locator('condo-admin-page').getByText(entry, { exact: true }).click();

test('a feature that the condo switches off leaves every open home page', async ({ signIn, service }) => {
  const [ana, bruno] = [await signIn('ana'), await signIn('bruno')];
  await expect(tile(bruno, 'Encomendas')).toBeVisible();
  await tile(ana, 'Condomínio').click();
  await openSettings(ana, 'Configurações');
  const switches = ana.locator('condo-config-page').getByRole('switch');
  await expect(switches).toHaveCount(28);
  await ana.getByText('Habilita ou desabilita o módulo de recebimento de encomendas.').click();
  await press(ana, 'Salvar');
  await expect(ana.getByText('Configurações atualizadas com sucesso!')).toBeVisible();
  await expect(tile(bruno, 'Encomendas')).toHaveCount(0);
  // Not on the page, and on in this condo.
  await expect(tile(bruno, 'Mensagens à portaria')).toBeVisible();
  expect(await service.as('bruno', 'GET', `condos/${AURORA}`)).toMatchObject({
    params: { deliveries: 'DISABLED', pets: 'ENABLED', gateChat: 'ENABLED', publicOccurrencesCreation: 'ANYONE' },
  });
  await openSettings(ana, 'Configurações');
  await expect(ana.getByRole('switch', { name: 'Recebimento de encomendas' })).not.toBeChecked();
  await press(ana, 'Fechar');
  await press(ana, 'Voltar');
  await expect(tile(ana, 'Encomendas')).toHaveCount(0);
  await expect(tile(ana, 'Livro')).toBeVisible();
});

test("the condo's own words stand everywhere, in messages of the service too", async ({ signIn, service }) => {
  const [ana, bruno] = [await signIn('ana'), await signIn('bruno')];
  await tile(ana, 'Condomínio').click();
  await openSettings(ana, 'Rótulos do(a) condomínio');
  const words = ana.locator('condo-custom-labels-page input');
  await expect(words).toHaveCount(6);
  await words.nth(2).fill('');
  await press(ana, 'Salvar');
  for (const [index, word] of ['Colega', 'Colegas', 'Sala', 'Salas', 'Prédio', 'Prédios'].entries()) {
    await words.nth(index).fill(word);
  }
  await press(ana, 'Salvar');
  await expect(ana.getByText('Configurações atualizadas com sucesso!')).toBeVisible();
  await expect(tile(bruno, 'Minhas salas')).toBeVisible();
  await expect(tile(bruno, 'Meus prédios')).toBeVisible();

  await openSettings(ana, 'Rótulos do(a) condomínio');
  await expect(words.nth(2)).toHaveValue('sala');
  await press(ana, 'Fechar');
  await press(ana, 'Voltar');
  await expect(tile(ana, 'Colegas')).toBeVisible();
  await expect(tile(ana, 'Prédio')).toBeVisible();

  await service.as('bruno', 'POST', `${await unitNamed(service, '101A')}/pets`, { name: 'Rex', specie: 'DOG' });
  await ana.getByRole('button', { name: /^Notificações/ }).click();
  await expect(ana.getByText('Bruno Carvalho cadastrou o pet Rex na(o) sala "101A"')).toBeVisible();
});
