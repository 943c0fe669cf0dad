import { Page } from '@playwright/test';
import { AURORA, choose, expect, fillIn, onTop, press, tap, test, unitNamed } from './kit';

const ACCESSES = `condos/${AURORA}/accesses`;
const rows = (page: Page) => onTop(page).locator('access-row');

/** Finds the contact in the picker. */
async function pickVisitor(page: Page, name: string): Promise<void> {
  await onTop(page).getByRole('searchbox').fill(name);
  await onTop(page).locator('button[contactRow]', { hasText: name }).click();
  await press(page, 'Selecionar');
}

async function pickUnit(page: Page, name: string): Promise<void> {
  await onTop(page).locator('app-pick-field', { hasText: 'Unidade' }).click();
  await onTop(page).getByRole('searchbox').fill(name);
  await onTop(page).locator('choice-row', { hasText: name }).click();
  await press(page, 'Selecionar');
}

async function openHistory(page: Page): Promise<void> {
  await tap(page, 'Minhas unidades');
  await press(page, 'Opções');
  await tap(page, 'Acessos de visitantes');
}

test('the gate writes down a guest who comes by car and leaves, and only the visited unit reads of it', async ({ service, signIn }) => {
  // Two phones on one machine.
  test.slow();
  const [caio, carla] = [await signIn('caio'), await signIn('carla')];
  await tap(caio, 'Acessos');
  await press(caio, 'Novo acesso');
  await press(caio, 'Entrada');
  await expect(onTop(caio).getByRole('alert')).toHaveText(['* Selecione um visitante', '* Tipo é obrigatório']);
  await tap(caio, 'Selecionar visitante');
  await pickVisitor(caio, 'Lucas Pereira');

  await press(caio, 'Adicionar');
  await choose(caio, 'Marca', 'FIAT');
  await fillIn(caio, 'Placa:', 'BRA2E19');
  await fillIn(caio, 'Modelo:', 'Uno');
  await press(caio, 'Adicionar');
  await onTop(caio).getByRole('radio', { name: 'BRA2E19 - FIAT Uno' }).click();
  await pickUnit(caio, '202B');
  await press(caio, 'Entrada');
  await expect(onTop(caio).getByRole('alert')).toHaveText('* Liberado por é obrigatório');
  await choose(caio, 'Liberado por', 'Carla Menezes');
  await press(caio, 'Entrada');
  await expect(rows(caio).first()).toContainText(
    /Lucas Pereira.*Tipo: Entrada de visitante.*Residência: 202B.*Veículo: FIAT Uno - BRA2E19.*Liberado por: Carla Menezes/,
  );

  await openHistory(carla);
  await expect(rows(carla).first()).toContainText('Tipo: Entrada de visitante');

  await press(caio, 'Novo acesso');
  await tap(caio, 'Selecionar visitante');
  await pickVisitor(caio, 'Lucas Pereira');
  await expect(onTop(caio).getByRole('radio', { name: 'BRA2E19 - FIAT Uno' })).toBeVisible();
  await pickUnit(caio, '202B');
  await choose(caio, 'Liberado por', 'Carla Menezes');
  await press(caio, 'Saída');
  await expect(rows(caio).first()).toContainText('Tipo: Saída de visitante');

  await carla.goBack();
  await press(carla, 'Opções');
  await tap(carla, 'Acessos de visitantes');
  await expect(rows(carla).filter({ hasText: 'Lucas Pereira' })).toHaveText([/Entrada de visitante/, /Saída de visitante/]);
  const unit = (await unitNamed(service, '202B')).split('/').at(-1);
  expect(await service.as('carla', 'GET', `${ACCESSES}?residence=${unit}`)).not.toEqual([]);
  expect(await service.as('bruno', 'GET', `${ACCESSES}?residence=${unit}`)).toEqual([]);
});
