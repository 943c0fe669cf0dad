/*
 * Drives the condo's administration pages in a browser and checks that what one person saves
 * reaches other phones that are already open. In each test two people sign in before the change,
 * so the second page has to follow without a reload. What the service holds is then read, or set
 * off, through service.as, apart from what the pages show.
 */
import { Page } from '@playwright/test';
import { AURORA, expect, press, test, tile, unitNamed } from './kit';

/**
 * The search stays inside the admin page, since the home page has a "Configurações" too; exact
 * leaves out longer texts that merely contain the entry.
 */
const openSettings = (page: Page, entry: string) => page.locator('condo-admin-page').getByText(entry, { exact: true }).click();

test('a feature that the condo switches off leaves every open home page', async ({ signIn, service }) => {
  const [ana, bruno] = [await signIn('ana'), await signIn('bruno')];
  // Seen before the change, so that its absence later can't come from a page that hadn't loaded
  // yet.
  await expect(tile(bruno, 'Encomendas')).toBeVisible();
  await tile(ana, 'Condomínio').click();
  await openSettings(ana, 'Configurações');
  const switches = ana.locator('condo-config-page').getByRole('switch');
  await expect(switches).toHaveCount(29);
  await ana.getByText('Habilita ou desabilita o módulo de recebimento de encomendas.').click();
  await press(ana, 'Salvar');
  await expect(ana.getByText('Configurações atualizadas com sucesso!')).toBeVisible();
  await expect(tile(bruno, 'Encomendas')).toHaveCount(0);
  await expect(tile(bruno, 'Mensagens à portaria')).toBeVisible();
  // What isn't on the page stays as well.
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
  // A blank word must not go through: the page has to stay open after this save, or the loop below
  // would find no fields to fill.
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
  // Typed as "Sala" but kept in lower case, which is also how it stands inside the notification
  // below. The locator is resolved anew, so it reads the reopened page.
  await expect(words.nth(2)).toHaveValue('sala');
  await press(ana, 'Fechar');
  await press(ana, 'Voltar');
  await expect(tile(ana, 'Colegas')).toBeVisible();
  await expect(tile(ana, 'Prédio')).toBeVisible();

  // The pet comes in through the service, so no page of Bruno's has a part in the wording that Ana
  // reads.
  await service.as('bruno', 'POST', `${await unitNamed(service, '101A')}/pets`, { name: 'Rex', specie: 'DOG' });
  await ana.getByRole('button', { name: /^Notificações/ }).click();
  await expect(ana.getByText('Bruno Carvalho cadastrou o pet Rex na(o) sala "101A"')).toBeVisible();
});

test('two administrators change the record at once, and neither undoes the other', async ({ signIn, service }) => {
  const [ana, gil] = [await signIn('ana'), await signIn('gil')];
  const field = (page: Page, label: string) => page.locator('condo-admin-page').getByRole('textbox', { name: label, exact: true });
  for (const page of [ana, gil]) await tile(page, 'Condomínio').click();
  // Typed but not saved: Ana's save arrives while Gil's form holds a change of its own, which has
  // to survive it.
  await field(gil, 'Telefone').fill('41999998888');

  // The answer for the first code comes last.
  await ana.route('**/13076000/**', async (route) => {
    // Holds the answer for 13076-000 until the city of the second code is shown. If the late
    // answer were still applied, the address checked at the end would be that of the first code.
    await expect(field(ana, 'Cidade')).toHaveValue('São Paulo');
    // The page may have dropped the request by now, and continuing it would then throw.
    await route.continue().catch(() => undefined);
  });
  await field(ana, 'CEP').fill('13076000');
  await expect(ana.getByLabel('Buscando endereço')).toBeVisible();
  // The mask comes a moment after the text, and would undo the selection that "fill" types over.
  await expect(field(ana, 'CEP')).toHaveValue('13076-000');
  await field(ana, 'CEP').fill('01310100');
  await expect(field(ana, 'Endereço')).toHaveValue('Avenida Paulista, Bela Vista');
  await field(ana, 'Nome').fill('Aurora Paulista');
  await press(ana, 'Salvar');
  await expect(ana.getByText('Dados atualizados com suceesso')).toBeVisible();

  await expect(field(gil, 'Nome')).toHaveValue('Aurora Paulista');
  await expect(field(gil, 'Telefone')).toHaveValue('(41) 99999-8888');
  await press(gil, 'Salvar');
  await expect(gil.getByText('Dados atualizados com suceesso')).toBeVisible();
  expect(await service.as('ana', 'GET', `condos/${AURORA}`)).toMatchObject({
    name: 'Aurora Paulista',
    phones: ['41999998888'],
    address: 'Avenida Paulista, Bela Vista',
    zipCode: '01310-100',
  });
});
