/*
 * Has residents and managers rate places by stars, and checks the averages and who may read the
 * single ratings. The first test creates a place and rates it twice, with each mark feeding the
 * averages expected later. The second keeps a rating form open on one page while the place behind
 * it is changed and removed on another. Both rely on separate signed-in pages that share one
 * service.
 */
import { Locator, Page } from '@playwright/test';
import { expect, fillIn, idOf, loseAnswer, onTop, press, tap, test, unitNamed } from './kit';

const cards = (page: Page) => page.locator('condo-rating-local-card');
/**
 * Matches any part of the card's text, so "Piscina" also finds "Piscina e sauna".
 */
const card = (page: Page, title: string) => cards(page).filter({ hasText: title });
const star = (page: Page, item: string, count: string): Locator =>
  onTop(page).getByRole('radiogroup', { name: item, exact: true }).getByRole('radio', { name: count, exact: true });
const finalMark = (page: Page) => onTop(page).locator('ion-footer').getByRole('img');

test('people rate a place by stars, and only the management learns who gave which', async ({ service, signIn }) => {
  // Gives Bruno a second residence, so that he has a unit to choose when he rates.
  await service.as('ana', 'PUT', `${await unitNamed(service, '304B')}/users/${await idOf(service, 'bruno')}`);
  const gil = await signIn('gil');
  await tap(gil, 'Avaliações');
  await press(gil, 'Adicionar local de avaliação');
  await press(gil, 'Adicionar');
  await expect(onTop(gil).getByRole('alert')).toHaveText(['* Nome é obrigatório.', '* Descrição é obrigatória.']);
  await fillIn(gil, 'Nome', 'Churrasqueira');
  await fillIn(gil, 'Descrição', 'A grelha <e> o que está em volta');
  const item = onTop(gil).getByRole('textbox', { name: 'Ex: Limpeza, organização, etc.' });
  for (const text of ['Limpeza', 'Grelha', 'Mesas', 'Iluminação']) {
    await item.fill(text);
    await item.press('Enter');
  }
  // The last text counts without a press on the key.
  await item.fill('Barulho');
  // The first request passes through `loseAnswer` and ends in a message that Ok closes. The form
  // keeps its contents, so a second press is enough.
  await gil.route('**/rating-local?once=*', loseAnswer, { times: 1 });
  await press(gil, 'Adicionar');
  await press(gil, 'Ok');
  await press(gil, 'Adicionar');
  await expect(cards(gil).first()).toHaveText(/Churrasqueira.*A grelha <e> o que.*Novo!/s);

  const bruno = await signIn('bruno');
  await tap(bruno, 'Avaliações');
  // No menu, and no way to what others think.
  await expect(card(bruno, 'Churrasqueira').getByRole('button')).toHaveCount(2);
  await expect(card(bruno, 'Churrasqueira').getByRole('button', { name: 'Novo!' })).toBeDisabled();
  await card(bruno, 'Churrasqueira').getByRole('button', { name: 'Avaliar' }).click();
  await press(bruno, 'Salvar');
  // Five are for the items without stars, and one more is for the rest of the form.
  await expect(onTop(bruno).getByRole('alert')).toHaveCount(6);
  // By finger, with a change of mind; by the arrow keys; as a screen reader chooses.
  await star(bruno, 'Limpeza', '2 estrelas').tap();
  await star(bruno, 'Limpeza', '5 estrelas').tap();
  // Space chooses the focused star, and each press of the right arrow then moves the choice up by
  // one, to end at four.
  await star(bruno, 'Grelha', '1 estrela').focus();
  await bruno.keyboard.press('Space');
  for (const count of ['2', '3', '4']) {
    await bruno.keyboard.press('ArrowRight');
    await expect(star(bruno, 'Grelha', `${count} estrelas`)).toBeChecked();
  }
  for (const text of ['Mesas', 'Iluminação', 'Barulho']) await star(bruno, text, '3 estrelas').check();
  // The marks are 5, 4, 3, 3 and 3, which make 18 / 5 = 3.6. The name read aloud has a decimal
  // comma, whereas the card shows a point.
  await expect(finalMark(bruno)).toHaveAccessibleName('3,6 de 5 estrelas');
  // Two letters are refused with the same message as a missing opinion.
  await fillIn(bruno, 'Escreva aqui sua opinião', 'Só');
  await press(bruno, 'Salvar');
  await expect(onTop(bruno).getByRole('alert')).toHaveText(['* Opinião é obrigatória.']);
  await fillIn(bruno, 'Escreva aqui sua opinião', 'Falta luz.\nE silêncio.');
  await onTop(bruno).locator('app-select-field').filter({ hasText: 'Unidade' }).click();
  await tap(bruno, '304B');
  await press(bruno, 'Selecionar');
  await bruno.route('**/rating?once=*', loseAnswer, { times: 1 });
  await press(bruno, 'Salvar');
  await press(bruno, 'Ok');
  await press(bruno, 'Salvar');
  await expect(bruno.getByText('Item registrado com sucesso')).toBeVisible();
  await expect(card(bruno, 'Churrasqueira')).toContainText('3.6 (1)');

  // Good marks need no words.
  await card(gil, 'Churrasqueira').getByRole('button', { name: 'Avaliar' }).click();
  for (const text of ['Limpeza', 'Grelha', 'Mesas', 'Iluminação', 'Barulho']) await star(gil, text, '4 estrelas').check();
  await press(gil, 'Salvar');
  // Gil gives 4 throughout, so the place stands at (3.6 + 4) / 2 = 3.8 from two ratings. For him
  // the figure is a button that leads to them.
  await card(gil, 'Churrasqueira').getByRole('button', { name: '3.8 (2)' }).click();
  await expect(onTop(gil).getByText('2 avaliações')).toBeVisible();
  const ratings = onTop(gil).locator('ion-card');
  // Gil's rating comes first although he gave it last. Bruno's carries the unit he chose and keeps
  // the line break in his text.
  await expect(ratings).toHaveText([
    /^\s*Gil Teixeira\s*4\s*1 - Limpeza/,
    /Bruno Carvalho - 304B.*3\.6.*Falta luz\.\s*E silêncio\..*2 - Grelha/s,
  ]);
  // The second item is "Grelha", which Bruno took up to four stars by keyboard.
  await expect(ratings.last().getByRole('listitem').nth(1).getByRole('img')).toHaveAccessibleName('4 de 5 estrelas');
  await expect(onTop(gil).getByText('Não existem mais avaliações')).toBeVisible();
});

test('the management changes a place that is rated, and removes it while somebody rates it', async ({ signIn }) => {
  const [gil, carla] = await Promise.all([signIn('gil'), signIn('carla')]);
  for (const page of [gil, carla]) {
    await tap(page, 'Avaliações');
    // The next page of places may have come before anybody looks.
    await expect(cards(page)).not.toHaveCount(0);
  }
  // Reaching the last card brings the rest of the places. The closing text shows that the list is
  // complete before its cards are counted.
  await cards(carla).last().scrollIntoViewIfNeeded();
  await expect(carla.getByText('Não existem mais locais a serem avaliados')).toBeVisible();
  await expect(cards(carla)).toHaveCount(7);
  await card(carla, 'Piscina').getByRole('button', { name: 'Avaliar' }).click();
  // Carla's form must be loaded with its old items before Gil changes the place; otherwise she
  // would not be rating an outdated one.
  await expect(star(carla, 'Vestiários', '1 estrela')).toBeVisible();

  await press(gil, 'Opções de Piscina');
  await press(gil, 'Editar local de avaliação');
  await press(gil, 'Remover Vestiários');
  await fillIn(gil, 'Nome', 'Piscina e sauna');
  await press(gil, 'Salvar');
  // Neither the new name nor the loss of an item alters the average or the number of ratings.
  await expect(card(gil, 'Piscina e sauna')).toContainText('4 (3)');
  await press(gil, 'Opções de Piscina e sauna');
  await press(gil, 'Remover local de avaliação');
  await press(gil, 'Sim');
  await expect(gil.getByText('Local excluído com sucesso!')).toBeVisible();
  // Covers the old and the new name, since both contain this word.
  await expect(card(gil, 'Piscina')).toHaveCount(0);

  // Her form still offers "Vestiários", which Gil took out before he removed the place. Saving
  // must end in a message that the place is gone, and the list then drops the card.
  for (const text of ['Limpeza da água', 'Vestiários', 'Segurança das crianças']) await star(carla, text, '5 estrelas').tap();
  await press(carla, 'Salvar');
  await expect(onTop(carla).getByText('Este registro foi apagado')).toBeVisible();
  await press(carla, 'Ok');
  await press(carla, 'Fechar');
  await expect(card(carla, 'Piscina')).toHaveCount(0);
});
