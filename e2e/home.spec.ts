/*
 * Checks the home page in a browser: which sections a role gets, how the bell and the tiles count
 * news, how features are searched for, and how the panic button and its alarm behave. The tests
 * sign people in with `signIn`, and where the page has to react to somebody else, that person acts
 * through `service.as` without a browser. The order of these two matters: what is posted before
 * signing in is found on arrival, what is posted afterwards has to reach an open page. Counts
 * build on each other within a test, so a notice added in the middle shifts the numbers below it.
 */
import { Page } from '@playwright/test';
import { AURORA, DAY, expect, fillIn, onTop, Person, press, Service, shiftClock, test, tile, unitNamed, VILA } from './kit';

/**
 * Ionic keeps earlier pages in the document, so headings and headers are looked up inside the
 * dashboard alone.
 */
const home = (page: Page) => page.locator('page-dashboard');
/**
 * A name given as a string matches a part of the accessible name, so this still finds the bell
 * when it reads "Notificações, 2 não lidas".
 */
const bell = (page: Page) => home(page).getByRole('button', { name: 'Notificações' });
const search = (page: Page) => page.getByPlaceholder('Acesso rápido...');
/**
 * The title doubles as the description, so one notice can show the same text twice on a page. The
 * promise resolves to the server's answer, from which a test can take the `_id`.
 */
const notice = (service: Service, author: Person, condo: string, title: string) =>
  service.as(author, 'POST', `condos/${condo}/occurrences`, { type: 'ADVICE', title, description: title });

for (const [person, role, titles] of [
  ['ana', 'Síndico', ['Administração', 'Portaria', 'Zeladoria', 'Condômino', 'Configurações']],
  ['caio', 'Porteiro', ['Portaria', 'Configurações']],
  ['davi', 'Zelador', ['Zeladoria', 'Configurações']],
  ['bruno', 'Condômino', ['Menu', 'Configurações']],
] as [Person, string, string[]][]) {
  // One test is registered for each row of the table while the file loads, so a failure names the
  // person concerned.
  test(`${person} finds the sections of a ${role}`, async ({ signIn }) => {
    const page = await signIn(person);
    await expect(home(page).locator('ion-header')).toContainText(role);
    // A list of texts has to match in number and order: Caio passes with exactly two headings,
    // "Portaria" before "Configurações".
    await expect(home(page).getByRole('heading', { level: 2 })).toHaveText(titles);
    await expect(search(page)).toHaveCount(['ana', 'bruno'].includes(person) ? 1 : 0);
  });
}

// The bell goes from 2 to 3 with the first notice, stays there for the one sent while the kind is
// switched off, and reaches 4 with the last.
test('a new notice shows on the home page at once, unless its kind is switched off', async ({ signIn, service }) => {
  const page = await signIn('bruno');
  // The anchors matter: without them a count of 11 would pass for 1. The bell starts one higher
  // than this tile because it counts more than notices.
  await expect(tile(page, 'Avisos')).toHaveText(/^Avisos\s*1$/);
  await expect(bell(page)).toHaveAccessibleName('Notificações, 2 não lidas');

  await notice(service, 'ana', AURORA, 'Portão novo');
  await expect(tile(page, 'Avisos')).toHaveText(/^Avisos\s*2$/);
  await expect(bell(page)).toHaveAccessibleName('Notificações, 3 não lidas');

  const { _id } = (await service.as('bruno', 'GET', 'users/me')) as { _id: string };
  const off = { push: false, email: false };
  // Bruno changes his settings through the service while his page stays open, so what follows also
  // shows that no reload is needed.
  await service.as('bruno', 'PUT', `users/${_id}`, { params: { notifications: { 'NEW-ADVICE-OCCURRENCE': off } } });
  // Nothing can be awaited for a notice that must not show. The next one proves it instead: had
  // this one counted, the bell would read 5 rather than 4.
  await notice(service, 'ana', AURORA, 'Sem barulho');
  // The spread keeps `email` off and the later `push` overrides the one in `off`, so only push
  // comes back.
  await service.as('bruno', 'PUT', `users/${_id}`, { params: { notifications: { 'NEW-ADVICE-OCCURRENCE': { ...off, push: true } } } });
  await notice(service, 'ana', AURORA, 'Com barulho');
  await expect(bell(page)).toHaveAccessibleName('Notificações, 4 não lidas');

  await bell(page).click();
  const list = page.locator('notifications-popover');
  await expect(list.getByText('Notificações (4)')).toBeVisible();
  // The newest entry stands first, and this was the last one sent.
  await expect(list.getByRole('listitem').first()).toContainText('Com barulho');
  await list.getByRole('button', { name: 'Ler todas notificações' }).click();
  await page.getByRole('button', { name: 'Sim' }).click();
  // Here the whole name has to match, so this passes only once the count is gone from it.
  await expect(bell(page)).toHaveAccessibleName('Notificações');
  await expect(tile(page, 'Avisos')).toHaveText('Avisos');
});

// Both entries have to be in the open popover before their subjects go away. That way the click
// follows an entry that is out of date, and the page has to explain what became of it.
test('whoever looks for a notice that was deleted since, or for a parcel that was collected, hears so', async ({ signIn, service }) => {
  const page = await signIn('bruno');
  const posts = `condos/${AURORA}/occurrences`;
  const news = page.locator('notifications-popover');
  const { _id: deleted } = (await notice(service, 'ana', AURORA, 'Engano')) as { _id: string };
  // `unitNamed` gives a path that ends in the unit's id, while `viewers` takes the id alone.
  const unit = (await unitNamed(service, '101A')).split('/').at(-1);
  const parcel = { type: 'GATE', subType: 'DELIVERY', title: 'Panela', viewers: { residences: [unit] } };
  const { _id: collected } = (await service.as('caio', 'POST', posts, parcel)) as { _id: string };
  // Waiting for both texts makes sure that the list was read before the deletion and the
  // collection below.
  await bell(page).click();
  await expect(news.getByText('Engano')).toBeVisible();
  await expect(news.getByText('Panela')).toBeVisible();
  await service.as('ana', 'DELETE', `${posts}/${deleted}`);
  // Closing the parcel leaves it in existence, unlike the deleted notice, which is why the two
  // clicks end in different messages.
  await service.as('caio', 'PUT', `${posts}/${collected}`, { status: 'CLOSED', receivedBy: 'Bruno' });
  await news.getByText('Engano').click();
  await expect(page.getByText('Você não possui acesso ou esta ocorrência não existe')).toBeVisible();
  await press(page, 'Voltar');
  await bell(page).click();
  await news.getByText('Panela').click();
  await expect(page.getByText('Esta encomenda já foi retirada!')).toBeVisible();
});

test('a notification of another condo leads there, with the role that the person has there', async ({ signIn, service }) => {
  // Sent before Ana signs in, so she finds it in the bell and no banner is involved.
  await notice(service, 'morador1', VILA, 'Festa na vila');
  const page = await signIn('ana');
  await bell(page).click();
  await page.locator('notifications-popover').getByText('Festa na vila').click();
  await expect(page.locator('page-advices').getByText('Festa na vila').first()).toBeVisible();

  // Going back leads to the home page of the other condo, not to the one she came from. Her role
  // changes with it: she has the two sections of a "Condômino" here, against five as "Síndico" in
  // her own.
  await page.goBack();
  await expect(home(page).locator('ion-header')).toContainText('Vila São João');
  await expect(home(page).locator('ion-header')).toContainText('Condômino');
  await expect(home(page).getByRole('heading', { level: 2 })).toHaveText(['Menu', 'Configurações']);
  // Opening the notice has marked it as read, so the tile carries no number.
  await expect(tile(page, 'Avisos')).toHaveText('Avisos');

  // The change of condo outlasts the visit to the notice, so she has to choose her own again by
  // hand.
  await tile(page, 'Meus vilas').click();
  await expect(onTop(page).locator('record-row').filter({ hasText: 'Vila São João' })).toContainText('Selecionado');
  await press(page, 'Selecionar');
  await press(page, 'Voltar');
  await expect(home(page).locator('ion-header')).toContainText('Residencial Aurora');
});

test('a banner of another condo takes nobody away from what they write unasked', async ({ signIn, service }) => {
  const page = await signIn('ana');
  await tile(page, 'Criar aviso').click();
  await fillIn(page, 'Título', 'Reunião');
  // Each call sends a notice of its own, so the second round has a new banner to press. It ends at
  // the warning, and the caller gives the answer.
  const follow = async () => {
    await notice(service, 'morador1', VILA, 'Festa na vila');
    await press(page, 'Ver');
    await expect(onTop(page).filter({ hasText: 'será perdido' })).toBeVisible();
  };
  await follow();
  await press(page, 'Continuar aqui');
  // Staying must keep the form as it was, including the title typed before the banner came.
  await expect(onTop(page).getByRole('textbox', { name: 'Título' })).toHaveValue('Reunião');
  await follow();
  await press(page, 'Ir');
  await expect(home(page).locator('ion-header')).toContainText('Vila São João');
});

test('news of another condo name it, and wait in the bell and behind its tiles', async ({ signIn, service }) => {
  // Ana is signed in before the notices go out, because a banner shows only to somebody who has
  // the app open.
  const page = await signIn('ana');
  await notice(service, 'morador1', VILA, 'Festa na vila');
  await notice(service, 'morador1', VILA, 'Portão novo');
  await expect(page.locator('ion-toast').first()).toContainText('Novo aviso - Vila São João');
  // The banner lies over the bell for a moment, as a phone's own would.
  await bell(page).press('Enter');
  const news = onTop(page).locator('ion-item').filter({ hasText: 'Vila São João' });
  await expect(news).toHaveCount(2);
  // Reading one of the two leaves one, which is the number expected on the tile at the end.
  await news.filter({ hasText: 'Festa na vila' }).click();
  await press(page, 'Voltar');
  await expect(tile(page, 'Avisos')).toHaveText('Avisos1');
});

test('features are found by words without accents', async ({ signIn }) => {
  const page = await signIn('ana');
  // This word must find nothing, which guards against a search so lenient that it would offer
  // notices for it.
  await search(page).fill('Noticia');
  await expect(page.getByText('Nenhuma opção encontrada!')).toBeVisible();
  // Neither label contains "avisar", even without the accent. Both are found all the same, so the
  // search has to ignore accents and be lenient about endings too.
  await search(page).fill('avísar');
  await expect(page.locator('global-search .results button')).toHaveText(['Avisos', 'Criar aviso']);
  await page.locator('global-search').getByRole('button', { name: 'Criar aviso' }).click();
  await expect(page.locator('advice-occurrence-page')).toBeVisible();
});

test('features are found by voice', async ({ signIn }) => {
  test.skip(process.platform === 'darwin', 'A Mac counts as an iPhone, which offers no voice search.');
  const page = await signIn('bruno');
  await page.evaluate(() => {
    class Listener {
      onresult?: (event: unknown) => void;
      /**
       * The timeout lets `start` return first, as a real recogniser would, and gives the app time
       * to set `onresult`. The nesting follows the browser's event: results, then alternatives,
       * then the transcript.
       */
      start = () => setTimeout(() => this.onresult?.({ results: [[{ transcript: 'Quero ler os avisos' }]] }));
    }
    Object.assign(window, { SpeechRecognition: Listener });
  });
  await page.getByRole('button', { name: 'Falar' }).click();
  // The whole sentence lands in the field, and the feature has to be found by one word of it.
  await expect(search(page)).toHaveValue('Quero ler os avisos');
  await expect(page.locator('global-search').getByRole('button', { name: 'Avisos' })).toBeVisible();
});

// Gil manages the condo but has no unit, so two features turn him away with different messages,
// and the second offers the way to choose one. Eva is led there straight after signing in.
test('people without a unit are led to where they choose one', async ({ signIn, service }) => {
  const manager = await signIn('gil');
  await search(manager).fill('reservas');
  // `exact` is needed because a name otherwise matches other buttons that merely contain the word.
  await manager.locator('global-search').getByRole('button', { name: 'Reservas', exact: true }).click();
  await expect(manager.getByText('Somente condôminos com residência podem executar esta ação.')).toBeVisible();
  await press(manager, 'Ok');
  await tile(manager, 'Criar ocorrência').click();
  await expect(manager.getByText('Somente usuários com unidade podem criar ocorrências.')).toBeVisible();
  await manager.getByRole('button', { name: 'Selecionar' }).click();
  await expect(manager.locator('residence-page')).toBeVisible();

  // Eva's request has to be approved before she signs in, since the page she lands on is what is
  // being checked.
  const requests = (await service.as('ana', 'GET', `condos/${AURORA}/users?firstName=Eva`)) as { _id: string }[];
  await service.as('ana', 'PUT', `condos/${AURORA}/users/${requests[0]._id}/approve`);
  const newcomer = await signIn('eva');
  await expect(newcomer.locator('residence-page')).toBeVisible();
});

test('the panic button wants to be held', async ({ signIn }) => {
  const page = await signIn('davi');
  // A short click only brings up the instruction and sends nothing.
  await tile(page, 'Botão de Pânico').click();
  await expect(page.getByText('Pressione e segure para registrar o pânico')).toBeVisible();
  const { x, y } = (await tile(page, 'Botão de Pânico').boundingBox())!;
  // Only the first request is cut off, so the second hold further down gets through to the server.
  await page.route('**/panics/*', (route) => route.abort(), { times: 1 });
  await page.mouse.move(x + 40, y + 40);
  await page.mouse.down();
  // Moving 20 pixels while pressed must not cancel the hold, as a frightened person's finger
  // seldom keeps still.
  await page.mouse.move(x + 40, y + 60);
  const failed = page.getByText('Erro ao registrar pânico, tente novamente!');
  await expect(failed, 'though the finger has slipped').toBeVisible();
  // The button stays down for another 3.5 seconds after the failure. The message has to outlast
  // that, or whoever keeps pressing would never see that the call failed.
  await page.waitForTimeout(3500);
  await page.mouse.up();
  await expect(failed).toBeVisible();

  // The pointer still rests on the tile, so pressing again is enough to retry. The success has to
  // replace the old error.
  await page.mouse.down();
  const done = page.getByText('Pânico registrado com sucesso');
  await expect(done).toBeVisible();
  await expect(failed).toHaveCount(0);
  // Who holds on reads it after letting go.
  await page.waitForTimeout(3500);
  await page.mouse.up();
  await expect(done).toBeVisible();
  await expect(done).toHaveCount(0);
  // A press of 700 ms, long enough to raise an alarm on the panic tile, still counts as an
  // ordinary tap on another one.
  await tile(page, 'Configurações').click({ delay: 700 });
  await expect(page.locator('settings-page')).toBeVisible();
});

test('a call for help stands in front of everything at the gate', async ({ signIn, service }) => {
  // Caio signs in twice to stand for two devices of one gate, and all three are needed before the
  // alarm goes off.
  const [gate, second, bruno] = await Promise.all([signIn('caio'), signIn('caio'), signIn('bruno')]);
  // Leaving the home page first shows that the alarm comes up wherever the gate happens to be.
  await tile(gate, 'Livro').click();
  // The computers of gates don't always know the day.
  await shiftClock(gate, DAY);
  await tile(bruno, 'Botão de Pânico').click({ delay: 700 });
  const alarm = gate.locator('ion-alert.alarm');
  await expect(alarm).toContainText('Bruno Carvalho pediu socorro (101A)');
  // A click in the corner lands beside the alert and must not close it: "Ok" still has to be there
  // to press afterwards.
  await gate.mouse.click(5, 5);
  // The gate's other device has the same sign-in, and needs no answer of its own.
  await expect(second.locator('ion-alert.alarm')).toBeVisible();
  await press(gate, 'Ok');
  // One answer closes the alarm on both devices, and the second is told why it vanished.
  for (const device of [gate, second]) await expect(device.locator('ion-alert.alarm')).toBeHidden();
  await expect(second.getByText('Bruno Carvalho pediu socorro (101A). Visto em outro aparelho.')).toBeVisible();

  // Whoever opens the app later hears of it too; the bell keeps it.
  const janitor = await signIn('davi');
  await press(janitor, 'Ok');
  await janitor.getByRole('button', { name: /^Notificações/ }).click();
  await onTop(janitor).getByText('Bruno Carvalho pediu socorro (101A)').click();
  await expect(janitor.locator('ion-alert.alarm')).toContainText('Botão de pânico');
  // Pressing "Ok" also marks the call as read on the server, so no unread one is left for Caio.
  const unread = await service.as('caio', 'GET', 'users/me/notifications?type=PANIC&read=false');
  expect(unread).toEqual([]);
});
