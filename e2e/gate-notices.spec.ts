/*
 * Follows gate occurrences between accounts whose pages are open at the same time. In the first
 * test a notice is created, read and answered by the resident, then closed, and each step has to
 * show up on the other side. In the second an occurrence is posted through the service while a
 * page has its filter open, and the unread state is followed until the record is opened. Numbers
 * are compared with what was there before, so the starting values must be read before anything is
 * created.
 */
import { Page } from '@playwright/test';
import { attach, AURORA, choose, expect, fillIn, idOf, onTop, press, test, unitNamed } from './kit';

const OCCURRENCES = `condos/${AURORA}/occurrences`;
const PICTURE = 'src/assets/img/empty-user-picture.png';
const records = (page: Page) => page.locator('gate-occurrence-list-page article');
const record = (page: Page, title: string) => records(page).filter({ hasText: title }).first();

test('a noise notice reaches the unit at once, and is closed with a picture', async ({ signIn }) => {
  const [caio, carla] = await Promise.all([signIn('caio'), signIn('carla')]);
  const bell = carla.locator('notifications-list ion-badge');
  // Taken before the notice exists, as later checks are relative to it: with 3 unread, the badge
  // must turn to 4 and the button's name must say 4 too. An empty badge counts as 0.
  const unread = Number(await bell.textContent());

  await press(caio, 'Portaria');
  await expect(records(caio)).toHaveCount(10);
  // Each name is clicked, which flips its box rather than setting it, so the result depends on
  // what is ticked when the filter opens.
  const filterBy = async (...statuses: string[]) => {
    await press(caio, 'Filtrar');
    for (const name of statuses) await onTop(caio).getByRole('checkbox', { name }).click();
    // The button that opens the filter has the same name, so the one that applies it is looked up
    // inside app-feed.
    await onTop(caio).locator('app-feed').getByRole('button', { name: 'Filtrar' }).click();
  };
  // Among what is closed, the new notice wouldn't be found.
  await filterBy('Aberta', 'Fechada');
  await expect(records(caio).first()).toContainText('Status: Fechada');
  await press(caio, 'Novo aviso');
  await expect(onTop(caio).getByRole('button', { name: 'Criar' })).toBeDisabled();
  await choose(caio, 'Tipo*', 'Recebimento de encomenda');
  const description = onTop(caio).getByRole('textbox', { name: 'Descrição' });
  // The difference is the height hidden by scrolling: 120 pixels of text in an 80 pixel area would
  // give 40. It is polled because the area may grow only after the text is set.
  await expect.poll(() => description.evaluate((area) => area.scrollHeight - area.clientHeight), 'the preset text is cut off').toBe(0);
  await choose(caio, 'Tipo*', 'Excesso de barulho após às 22h');
  await expect(onTop(caio).getByRole('textbox', { name: 'Título' })).toBeDisabled();
  await press(caio, 'Criar');
  await expect(onTop(caio).getByText('* Selecione ao menos uma residência')).toBeVisible();
  // The first press opens the list of units, the second confirms the row chosen there.
  await press(caio, 'Selecionar');
  await onTop(caio).locator('choice-row').filter({ hasText: '202B' }).click();
  await press(caio, 'Selecionar');
  await attach(caio, 'Adicione fotos', PICTURE);
  // Waiting for the thumbnail keeps the form from being sent before the picture is attached.
  await expect(onTop(caio).locator('app-files .face')).toHaveCount(1);
  await press(caio, 'Criar');
  await expect(records(caio).first()).toContainText('Enviado para: 202B');

  await expect(bell).toHaveText(String(unread + 1));
  await press(carla, `Notificações, ${unread + 1} não lidas`);
  const text = 'Lembrando que não é permitido fazer barulho após as 22h.';
  // The banner says the same.
  await carla.locator('ion-modal').getByText(text).click();
  await expect(carla.locator('page-comment').getByText(text)).toBeVisible();
  await expect(onTop(carla).locator('app-files .face')).toHaveCount(1);
  await fillIn(carla, 'Escreva uma mensagem...', 'Já baixamos o som.');
  await press(carla, 'Enviar');
  await expect(onTop(carla).locator('article')).toContainText('Já baixamos o som.');
  // The resident's one reply counts as one piece of news on the record, without a reload on this
  // side.
  await expect(records(caio).first().locator('.news')).toHaveText('1');

  await records(caio).first().click();
  await press(caio, 'Fechar');
  // Two letters are treated like an empty field, and the form stays open for a longer text.
  await fillIn(caio, 'Detalhes', 'ok');
  await press(caio, 'Confirmar');
  await expect(onTop(caio).getByText('* Detalhes é obrigatório')).toBeVisible();
  await fillIn(caio, 'Detalhes', 'Som desligado.');
  await attach(caio, 'Anexos', PICTURE);
  await expect(onTop(caio).locator('app-files .face')).toHaveCount(1);
  await press(caio, 'Confirmar');
  // Closing takes the notice out of the list as it is filtered now, so another record moves to the
  // top.
  await expect(records(caio).first()).not.toContainText('202B');

  await filterBy('Fechada');
  await expect(records(caio).first()).toContainText('Status: Fechada');
  await records(caio).first().click();
  await press(caio, 'Detalhes da ocorrência');
  await expect(onTop(caio).getByRole('textbox', { name: 'Detalhes' })).toHaveValue('Som desligado.');
  await expect(onTop(caio).locator('app-files .face')).toHaveCount(1);
  // The same details are shown again for reading only, so there is nothing to confirm.
  await expect(onTop(caio).getByRole('button', { name: 'Confirmar' })).toBeHidden();
});

test('what a resident announces appears in the open list, unread until it is tapped, and its guests can be corrected', async ({
  service,
  signIn,
}) => {
  const ana = await signIn('ana');
  await press(ana, 'Portaria');
  await expect(records(ana)).toHaveCount(10);
  // Whoever is about to choose something else goes on with that.
  await press(ana, 'Filtrar');
  const filter = ana.locator('app-gate-filter');
  // Unticked but not applied: this half-made choice must survive the arrival of the new record
  // below.
  await filter.getByRole('checkbox', { name: 'Aberta' }).click();
  const guests = (await service.as('caio', 'GET', `condos/${AURORA}/contacts?$limit=5`)) as { _id: string; firstName: string }[];
  const { _id: first, firstName } = guests[0]!;
  // A remark that the edit further down doesn't touch. It is read back after the name has changed,
  // to show that saving keeps the contact's other fields.
  await service.as('ana', 'PUT', `condos/${AURORA}/contacts/${first}`, { obs: 'Vem de bicicleta' });
  const days = ['SUNDAY', 'MONDAY', 'TUESDAY', 'WEDNESDAY', 'THURSDAY', 'FRIDAY', 'SATURDAY'];
  // All seven days from 00:00 to 23:59 are allowed, so the access doesn't depend on the hour or
  // weekday of the run. The unit's id is the last part of the path that unitNamed gives.
  await service.as('carla', 'POST', OCCURRENCES, {
    type: 'GATE',
    subType: 'ACCESS',
    title: 'Noite da pizza',
    residence: (await unitNamed(service, '202B')).split('/').at(-1),
    startDate: new Date(),
    endDate: new Date(),
    daysAllowed: days.map((day) => ({ day, startTime: '00:00', endTime: '23:59' })),
    condoContacts: guests.map(({ _id }) => _id),
  });
  const pizza = record(ana, 'Noite da pizza');
  await expect(pizza.locator('ion-badge')).toHaveText('!');
  // The ten records stay and the new one joins them, while the open filter keeps its unticked box.
  await expect(records(ana)).toHaveCount(11);
  await expect(filter.getByRole('checkbox', { name: 'Aberta' })).not.toBeChecked();
  await ana.locator('gate-occurrence-list-page app-header').getByRole('button', { name: 'Filtrar' }).click();
  // Counts by title, after the service has filled in each occurrence; notifications without one
  // drop out through the optional chaining.
  const unread = async () => {
    const list = `users/${await idOf(service, 'ana')}/notifications?read=false&$populate=occurrence`;
    const notifications = (await service.as('ana', 'GET', list)) as { occurrence?: { title?: string } }[];
    return notifications.filter(({ occurrence }) => occurrence?.title === 'Noite da pizza').length;
  };
  // Being shown in the list doesn't make the record read.
  expect(await unread()).toBe(1);

  // Only three of the five guests are listed until the rest are asked for.
  await expect(pizza.locator('.guest')).toHaveCount(3);
  await pizza.getByRole('button', { name: 'Ver mais' }).click();
  await expect(pizza.locator('.guest')).toHaveCount(5);
  await pizza.locator('.guest').first().click();
  await press(ana, 'Criar acesso');
  await expect(ana.locator('gate-new-access-page')).toContainText(new RegExp(`${firstName}.*202B`));
  await press(ana, 'Voltar');
  await pizza.locator('.guest').first().click();
  await press(ana, 'Editar');
  await fillIn(ana, 'Nome completo: *', 'Zuleica Prado');
  await press(ana, 'Salvar');
  await expect(pizza.locator('.guest').first()).toContainText('Zuleica Prado');
  expect(await service.as('ana', 'GET', `condos/${AURORA}/contacts/${first}`)).toMatchObject({ obs: 'Vem de bicicleta' });
  // Working with a guest doesn't count as reading either; only the tap on the title below does.
  expect(await unread()).toBe(1);

  await pizza.locator('.title').click();
  await press(ana, 'Cancelar');
  await expect(pizza.locator('ion-badge')).toBeHidden();
  await expect.poll(unread).toBe(0);
});
