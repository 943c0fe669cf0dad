/*
 * Lets two things happen at once and checks that neither is lost: a step back during a save, a
 * deletion by somebody else, or two people saving the same record. One side acts through the page,
 * the other straight through the service, and the order matters: a form must have loaded its
 * values before the other side changes them. Push streams are cut or left hanging where the page
 * must not hear of the change. The saved records are then read back from the service, so that the
 * result doesn't depend on what a page shows.
 */
import { Locator } from '@playwright/test';
import { AURORA, choose, expect, fillIn, idOf, onTop, press, tap, test } from './kit';

test('whoever goes back while a save is on its way finds the record in the list', async ({ signIn }) => {
  const ana = await signIn('ana');
  // Only a placeholder: the promise's executor runs at once and puts the real resolve here before
  // anything can call it.
  let answer = (): void => undefined;
  const held = new Promise<void>((resolve) => (answer = resolve));
  await ana.route('**/pets?once=*', async (route) => {
    await held;
    await route.continue();
  });
  await ana.locator('page-dashboard').getByRole('button', { name: 'Pets' }).last().click();
  await press(ana, 'Adicionar');
  await fillIn(ana, 'Nome:', 'Trovão');
  await choose(ana, 'Espécie', 'Cão');
  await tap(ana, 'Selecionar residência...');
  await tap(ana, '101A');
  await press(ana, 'Selecionar');
  await press(ana, 'Adicionar');
  await expect(ana.locator('ion-loading')).toBeVisible();
  // The first step back takes away the loading overlay, the second the form. The save is still
  // held at that point.
  await ana.goBack();
  await expect(ana.locator('ion-loading')).toHaveCount(0);
  await ana.goBack();
  await expect(ana.locator('page-create-pet')).toHaveCount(0);
  // Only now does the save reach the service, and the list, already on screen, has to take up the
  // new record.
  answer();
  await expect(onTop(ana).locator('record-row', { hasText: 'Trovão' })).toBeVisible();
});

test('whoever acts on what others have taken away hears it, and sees what is left', async ({ signIn, service }) => {
  const bruno = await signIn('bruno');
  // Nothing tells his phone of it.
  await bruno.route('**/push/stream', (route) => route.abort());
  await bruno.reload();
  await tap(bruno, 'Avisos');
  const notices = bruno.locator('page-advices ion-card');
  const like = (notice: Locator) => notice.getByRole('button', { name: /Curtidas/ }).click();
  // Remembered before the deletion, to tell later that the top card is another one.
  const first = (await notices.first().getByRole('heading').textContent())!;
  // Takes the first advice the service lists to be the card on top of Bruno's page. The check on
  // the heading below relies on both having the same order.
  const [{ _id }] = (await service.as('ana', 'GET', `condos/${AURORA}/occurrences?type=ADVICE`)) as { _id: string }[];
  await service.as('ana', 'DELETE', `condos/${AURORA}/occurrences/${_id}`);
  const gone = onTop(bruno).getByText('Este registro foi apagado ou não está mais disponível para você.');
  await notices
    .first()
    .getByRole('button', { name: /Comentários/ })
    .click();
  await expect(gone).toBeVisible();
  // Trying again can't bring back a deleted record, so the page must not offer it.
  await expect(onTop(bruno).getByRole('button', { name: 'Tentar novamente' })).toHaveCount(0);
  await press(bruno, 'Fechar');
  await like(notices.first());
  await expect(gone).toBeVisible();
  await expect(notices.first()).not.toContainText(first);
  // The notices still exist but the whole function is switched off, so the same press has to bring
  // another message than a deleted notice does.
  await service.as('ana', 'PUT', `condos/${AURORA}`, { params: { advices: 'DISABLED' } });
  await like(notices.filter({ hasText: '0 Curtidas' }).first());
  await expect(onTop(bruno).getByText('A administração desativou esta função.')).toBeVisible();
});

test('a form that stood open keeps what somebody else changed in the same record', async ({ signIn, service }) => {
  const ana = await signIn('ana');
  const locals = `condos/${AURORA}/reservation-locals`;
  const [area] = (await service.as('gil', 'GET', `${locals}?$sort=name`)) as { _id: string; name: string }[];
  await ana.locator('page-dashboard').getByRole('button', { name: 'Locais de Reserva' }).last().click();
  await ana.locator('local-card', { hasText: area!.name }).click();
  await tap(ana, 'Editar');
  // Waits until the form holds the old values; only then is it out of date once Gil saves.
  await expect(onTop(ana).getByLabel('Valor da locação')).toHaveValue(/R\$/);
  await service.as('gil', 'PUT', `${locals}/${area!._id}`, { value: 999, params: { maxActiveReservations: 7, blockedDays: ['01/05'] } });
  await service.as('gil', 'PUT', `${locals}/${area!._id}/disable`);
  await onTop(ana).getByRole('spinbutton', { name: 'Lotação máxima' }).fill('33');
  await onTop(ana).locator('app-group', { hasText: 'Dias bloqueados' }).getByRole('button', { name: 'Adicionar' }).click();
  await ana.getByPlaceholder('Ex: 25/12').fill('12/06');
  await press(ana, 'Adicionar');
  await press(ana, 'Salvar');
  await expect(onTop(ana).locator('local-card').first()).toBeVisible();
  // Ana changed the capacity and added 12/06, Gil set the rest. Both sides must be found, even
  // within the list of blocked days, which holds her 12/06 and his 01/05.
  expect(await service.as('gil', 'GET', `${locals}/${area!._id}`)).toMatchObject({
    capacity: 33,
    value: 999,
    status: 'DISABLED',
    params: { maxActiveReservations: 7, blockedDays: ['12/06', '01/05'] },
  });
});

test('who hears nothing of what others save undoes none of it', async ({ signIn, service }) => {
  const [ana, bruno] = [await signIn('ana'), await signIn('bruno')];
  for (const page of [ana, bruno]) {
    // A handler that does nothing leaves the request pending. The stream then neither delivers nor
    // fails, so the app gets no sign that it is missing something.
    await page.route('**/push/stream', () => undefined);
    await page.reload();
  }
  await ana
    .locator('page-dashboard')
    .getByRole('button', { name: /^Condomínio/ })
    .last()
    .click();
  await tap(ana, 'Rótulos do(a) condomínio');
  const words = onTop(ana).getByRole('textbox');
  // All six boxes must be there before Gil saves, so that Ana's form still holds the former words.
  await expect(words).toHaveCount(6);
  const customLabels = { resident: { singular: 'condômino', plural: 'colegas' }, residence: { singular: 'sala', plural: 'salas' } };
  await service.as('gil', 'PUT', `condos/${AURORA}`, { customLabels, city: 'Londrina' });
  await words.first().fill('colega');
  await press(ana, 'Salvar');
  await fillIn(ana, 'Nome', 'Aurora');
  await press(ana, 'Salvar');
  await expect(ana.getByText('Dados atualizados')).toBeVisible();
  // Ana typed only the first word, "colega", which replaces Gil's "condômino". His plural, both
  // words for a residence and the city stay, although her forms were opened before he saved them.
  expect(await service.as('gil', 'GET', `condos/${AURORA}`)).toMatchObject({
    name: 'Aurora',
    city: 'Londrina',
    customLabels: { ...customLabels, resident: { singular: 'colega', plural: 'colegas' } },
  });

  await press(bruno, 'Configurações');
  // Listening starts before the tap, as the answer could otherwise arrive unnoticed. Waiting for
  // it makes sure the form was filled before the other phone changes the profile.
  const profile = bruno.waitForResponse(/users\/me\?/);
  await tap(bruno, 'Meus dados');
  await profile;
  // His other phone.
  await service.as('bruno', 'PUT', `users/${await idOf(service, 'bruno')}`, { panicWord: 'abacaxi', phones: ['41988887777'] });
  await fillIn(bruno, 'Profissão:', 'Marceneiro');
  await press(bruno, 'Salvar');
  await expect(bruno.getByText('Dados atualizados')).toBeVisible();
  const saved = { occupation: 'Marceneiro', panicWord: 'abacaxi', phones: ['41988887777'] };
  expect(await service.as('bruno', 'GET', 'users/me')).toMatchObject(saved);
});
