import { Page } from '@playwright/test';
import { choose, expect, fillIn, press, test } from './kit';

const tile = (page: Page, name: string | RegExp) => page.locator('page-dashboard').getByRole('button', { name }).last();

test('a resident registers a car, and the management changes it', async ({ signIn }) => {
  const [bruno, ana] = await Promise.all([signIn('bruno'), signIn('ana')]);
  await tile(bruno, 'Minhas unidades').click();
  const list = bruno.locator('app-vehicle-list');
  await list.getByRole('button', { name: 'Adicionar' }).click();
  const save = bruno.locator('page-create-vehicle').getByRole('button', { name: 'Adicionar', exact: true });
  await save.click();
  await expect(bruno.getByText('Preencha os campos obrigatórios.')).toBeVisible();
  await expect(bruno.getByRole('alert')).toHaveText([
    '* Marca é obrigatória',
    '* Placa é obrigatório',
    '* Chassi é obrigatório',
    '* Modelo é obrigatório',
  ]);
  await choose(bruno, 'Marca', 'FIAT');
  await fillIn(bruno, 'Placa:', 'brx-4e56');
  await expect(bruno.getByText('* Chassi é obrigatório')).toHaveCount(0);
  await fillIn(bruno, 'Modelo:', 'Mobi');
  await choose(bruno, 'Cor:', 'Azul');
  await save.click();
  await expect(bruno.getByText('Veículo cadastrado com sucesso.')).toBeVisible();
  await expect(list.locator('record-row').first()).toContainText('BRX4E56FIAT - Mobi - AZUL');
  await list.getByText('BRX4E56').click();
  await expect(bruno.locator('ion-action-sheet button')).toHaveText(['Remover veículo']);

  await tile(ana, 'Minhas unidades').click();
  await ana.locator('app-vehicle-list').getByText('BRX4E56').click();
  await press(ana, 'Editar veículo');
  await expect(ana.locator('ion-select').filter({ hasText: 'FIAT' })).toBeVisible();
  await fillIn(ana, 'Modelo:', 'Mobi Like');
  await press(ana, 'Atualizar');
  await expect(ana.locator('app-vehicle-list')).toContainText('FIAT - Mobi Like - AZUL');
});
