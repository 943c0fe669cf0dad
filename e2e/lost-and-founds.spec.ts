/*
 * Follows found objects from their registration to the hand-over or removal, on the phones of the
 * gate, a resident and the management. The phones share one service within a test, so what one
 * does has to appear in the lists that stand open on the others. Requests are cut off before or
 * after the service has acted, to show that a repeated tap neither doubles nor loses anything.
 */
import { Page } from '@playwright/test';
import sharp from 'sharp';
import { attach, AURORA, choose, DAY, expect, fillIn, loseAnswer, onTop, press, tap, test, today, wakeAfter } from './kit';

/**
 * Searches the whole page, also below a dialog. The titles come in the order of the list, so a
 * comparison with an array checks order and number together.
 */
const names = (page: Page) => page.locator('found-object-card h2');
const card = (page: Page, name: string) => page.locator('found-object-card').filter({ hasText: name });

test('the gate registers an umbrella and hands it over; residents see it, and never who has collected something', async ({
  signIn,
  service,
}) => {
  const [caio, bruno] = await Promise.all([signIn('caio'), signIn('bruno')]);
  for (const page of [caio, bruno]) await tap(page, 'Achados e perdidos');
  // The form stands open past midnight.
  await wakeAfter(caio, -DAY);
  await press(caio, 'Adicionar objeto perdido');
  await expect(onTop(caio).getByRole('button', { name: 'Adicionar', exact: true })).toBeVisible();
  // Back to the real clock: the form was opened yesterday and is sent today, and the card has to
  // say "hoje" further down.
  await wakeAfter(caio, 0);
  await press(caio, 'Adicionar');
  await expect(onTop(caio).getByRole('alert')).toHaveText(['* Título é obrigatório', '* Local de identificação é obrigatório']);
  await fillIn(caio, 'Título', 'Guarda-chuva verde');
  await fillIn(caio, 'Local de identificação', 'Bicicletário');
  // Nothing can have been found in a year to come.
  await tap(caio, 'Data de identificação');
  // The third wheel holds the years, and its last one has to be the current year in the condo.
  const years = onTop(caio).locator('ion-picker-column').nth(2).locator('ion-picker-column-option');
  await expect(years.last()).toHaveText(String(today().getFullYear()));
  await press(caio, 'Selecionar');
  // The width of 900 is checked again on the resident's phone, which shows that the picture itself
  // has arrived there.
  const buffer = await sharp({ create: { width: 900, height: 600, channels: 3, background: 'green' } })
    .jpeg()
    .toBuffer();
  await attach(caio, 'Adicionar arquivo', { name: 'verde.jpg', mimeType: 'image/jpeg', buffer });
  // The service registers the umbrella, but the app hears only of a failure and the gate sends it
  // again. The list then has six entries, the green one, the blue one and four more; a double
  // would make seven.
  await caio.route('**/lost-and-founds?once=*', loseAnswer, { times: 1 });
  await press(caio, 'Adicionar');
  await press(caio, 'Ok');
  await press(caio, 'Adicionar');
  await expect(names(caio)).toHaveText([/verde/, /azul/, ...Array(4).fill(/./)]);

  await expect(names(bruno).first(), 'in the open list').toHaveText('Guarda-chuva verde');
  await expect(card(bruno, 'verde')).toContainText('hoje');
  // The resident has the list open, so the news mustn't remain as an unread notification.
  await expect.poll(() => service.as('bruno', 'GET', 'users/me/notifications?read=false&type=LOST-AND-FOUND-NEW')).toEqual([]);
  await expect(card(bruno, 'verde').locator('img')).toHaveJSProperty('naturalWidth', 900);
  await expect(onTop(bruno).getByRole('button', { name: /Encerrar|Adicionar/ })).toHaveCount(0);

  await card(caio, 'verde').getByRole('button', { name: 'Encerrar' }).click();
  // Two letters between spaces aren't enough: the field has to be there still for the full name.
  await fillIn(caio, 'Nome da pessoa que retirou...', ' Br ');
  await press(caio, 'Confirmar');
  await fillIn(caio, 'Nome da pessoa que retirou...', 'Bruno Carvalho');
  // This request never reaches the service, so the object stays open and the typed name has to be
  // kept for the next try.
  await caio.route('**/withdraw', (route) => route.abort(), { times: 1 });
  await press(caio, 'Confirmar');
  await press(caio, 'OK');
  await card(caio, 'verde').getByRole('button', { name: 'Encerrar' }).click();
  await expect(onTop(caio).getByPlaceholder('Nome da pessoa que retirou...')).toHaveValue('Bruno Carvalho');
  // Now the service does close the entry and only its answer is lost. The card has to leave the
  // list without another tap.
  await caio.route('**/withdraw', loseAnswer, { times: 1 });
  await press(caio, 'Confirmar');
  await expect(names(caio).first()).toHaveText('Guarda-chuva azul');

  await expect(names(bruno).first()).toHaveText('Guarda-chuva azul');
  // Looks through the service's whole answer, as hiding the name on the screen alone wouldn't be
  // enough.
  expect(JSON.stringify(await service.as('bruno', 'GET', `condos/${AURORA}/lost-and-founds`))).not.toContain('Carvalho');

  await press(caio, 'Filtrar');
  await choose(caio, 'Status', 'Encerrados');
  await onTop(caio).getByPlaceholder('Título do objeto').fill('VERDE');
  await press(caio, 'Buscar');
  await expect(card(caio, 'verde')).toContainText('Bruno Carvalho');
  await expect(names(caio)).toHaveCount(1);
  // A pull takes back what was searched for.
  await onTop(caio).locator('ion-refresher').dispatchEvent('ionRefresh');
  // The green umbrella is closed and still listed, so the pull drops the searched title but keeps
  // the chosen status.
  await expect(names(caio)).toHaveText([/verde/, /./, /./]);
});

test('the management corrects and removes an entry; what is closed stays as it was', async ({ signIn, service }) => {
  const ana = await signIn('ana');
  await tap(ana, 'Achados e perdidos');
  // The 700 milliseconds between press and release make it a long press, which opens the menu of
  // the entry.
  const hold = (name: string) => names(ana).getByText(name).click({ delay: 700 });
  await hold('Óculos de grau');
  await tap(ana, 'Editar objeto perdido');
  await fillIn(ana, 'Título', 'Óculos de sol');
  await attach(ana, 'Adicionar arquivo', 'src/assets/img/logo.png');
  await press(ana, 'Salvar');
  await expect(card(ana, 'Óculos de sol').locator('img')).toHaveAttribute('src', /\/files\//);
  await hold('Óculos de sol');
  await tap(ana, 'Editar objeto perdido');
  await press(ana, 'Remover arquivo');
  await press(ana, 'Salvar');
  await press(ana, 'Filtrar');
  await press(ana, 'Buscar');
  await expect(card(ana, 'Óculos de sol').locator('img')).not.toHaveAttribute('src', /\/files\//);
  await hold('Óculos de sol');
  await tap(ana, 'Remover objeto perdido');
  await press(ana, 'Sim');
  await expect(ana.getByText('Objeto perdido removido com sucesso!')).toBeVisible();
  await expect(card(ana, 'Óculos')).toHaveCount(0);

  // The gate hands it to somebody else meanwhile.
  const path = `condos/${AURORA}/lost-and-founds`;
  const [bear] = (await service.as('caio', 'GET', `${path}?title=Urso de pelúcia`)) as { _id: string }[];
  await card(ana, 'Urso').getByRole('button', { name: 'Encerrar' }).click();
  // The dialog has to be open before the gate acts, or the card could vanish before it is tapped.
  await expect(onTop(ana).getByPlaceholder('Nome da pessoa que retirou...')).toBeVisible();
  await service.as('caio', 'PUT', `${path}/${bear!._id}/withdraw`, { withdrawBy: 'Clara' });
  await fillIn(ana, 'Nome da pessoa que retirou...', 'Igor');
  await press(ana, 'Confirmar');
  await expect(ana.getByText('Este registro já foi encerrado')).toBeVisible();
  await press(ana, 'Ok');
  await expect(card(ana, 'Urso')).toHaveCount(0);
});
