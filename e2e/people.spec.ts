/*
 * Checks how a condo's management admits, refuses, finds and promotes people, and how those
 * changes reach windows that are already open. Most tests sign in several people side by side: one
 * acts, and the others are watched without being reloaded. Requests for a unit come from
 * `askForUnit`, which writes them through the service and not through a page. Where a request is
 * made to fail, the same presses are repeated and the second round has to succeed.
 */
import { Page } from '@playwright/test';
import { AURORA, expect, fillIn, idOf, onTop, press, Service, test, tile, unitNamed } from './kit';

/**
 * Only people who are members stand in these rows. Requests to come in use `record-row`, so the
 * two can be checked apart.
 */
const people = (page: Page) => page.locator('condo-residents-page person-row');
const sections = (page: Page) => page.locator('page-dashboard h2');

async function openPerson(page: Page, name: string): Promise<void> {
  await tile(page, 'Condôminos').click();
  await people(page).getByRole('button', { name, exact: true }).click();
}

/**
 * Needs the person's card to be open. Some roles raise a question afterwards; it's left unanswered
 * here, so the caller decides between "Sim" and "Não".
 */
async function giveRole(page: Page, role: string): Promise<void> {
  await page.locator('condo-resident-detail-page ion-select').click();
  await onTop(page).getByRole('radio', { name: role }).click();
  await press(page, 'Ok');
}

async function askForUnit(service: Service): Promise<void> {
  // `unitNamed` gives the unit's address in the service, while the request wants the bare id,
  // which is its last segment.
  const residence = (await unitNamed(service, '101A')).split('/').at(-1);
  await service.as('eva', 'PUT', `users/${await idOf(service, 'eva')}`, {
    residenceRequester: { residence, role: 'RESIDENT_ONLY', condo: AURORA },
  });
}

test('who asks to come in stands first, and is inside as soon as the síndica accepts', async ({ signIn, service }) => {
  await askForUnit(service);
  const [ana, gil, eva] = [await signIn('ana'), await signIn('gil'), await signIn('eva')];
  await tile(gil, 'Condôminos').click();
  await expect(gil.getByRole('button', { name: 'Analisar solicitação' })).toBeVisible();
  await expect(tile(ana, 'Condôminos')).toContainText('1');
  await tile(ana, 'Condôminos').click();
  await expect(ana.locator('condo-residents-page record-row').first()).toContainText(/Eva Martins\s*101A\s*Condômino somente/);
  await press(ana, 'Analisar solicitação');
  // Keeps the last four segments of each PUT address, so an approval of a membership reads as
  // condo id, "users", user id, "approve". Listening has to begin before "Aceitar" is pressed.
  const sent: string[] = [];
  ana.on('request', (request) => request.method() === 'PUT' && sent.push(request.url().split('/').slice(-4).join('/')));
  await press(ana, 'Aceitar');
  await expect(ana.locator('ion-alert')).toContainText(
    'Deseja realmente aceitar Eva Martins como usuário deste(a) condomínio e "Condômino somente" da(o) unidade 101A?',
  );
  await press(ana, 'Sim');
  // Gil has had this list open since before the answer and presses nothing, so the request must
  // leave it and the new neighbour must appear by themselves.
  await expect(gil.getByText('Nenhuma solicitação de acesso encontrada'), "in a colleague's open list").toBeVisible();
  await expect(people(gil).filter({ hasText: 'Eva Martins' })).toBeVisible();
  await expect(eva.locator('page-dashboard')).toBeVisible();
  // Eva already has a unit when she gets in, so she lands on the dashboard and isn't sent to the
  // page of units.
  await expect(eva.locator('residence-page')).toHaveCount(0);
  await tile(eva, 'Minhas unidades').click();
  await expect(eva.locator('residence-page')).toContainText('101A');

  const card = ana.locator('condo-resident-detail-page');
  await expect(card).toContainText(/Unidades\s*101A\s*Condômino/);
  await expect(card.getByText('Aguardando aceitação')).toHaveCount(0);
  // Two approvals are expected, since the one question covered both entry to the condo and the
  // unit. A third would mean that something was sent twice.
  expect(sent.filter((path) => path.endsWith('approve'))).toHaveLength(2);
  await press(ana, 'Voltar');
  await expect(ana.getByText('Nenhuma solicitação de acesso encontrada')).toBeVisible();
  await press(ana, 'Voltar');
  await expect(tile(ana, 'Condôminos')).not.toContainText('1');
});

test('an acceptance that got lost half-way is completed by the next try', async ({ signIn, service }) => {
  await askForUnit(service);
  const ana = await signIn('ana');
  await tile(ana, 'Condôminos').click();
  await press(ana, 'Analisar solicitação');
  // Playwright asks the route added last first, so an approval of the membership meets the pattern
  // below before this broader one. Each of them aborts a single request and then stops
  // interfering.
  await ana.route('**/users/*/approve', (route) => route.abort(), { times: 1 });
  await ana.route(/condos\/\w+\/users\/\w+\/approve/, (route) => route.abort(), { times: 1 });
  // The same two presses are made twice. The first round has to end in the error message, the
  // second with the unit on the card; the combined locator finds either.
  for (const outcome of [/Não foi possível aceitar o usuário/, /Unidades\s*101A/]) {
    await press(ana, 'Aceitar');
    await press(ana, 'Sim');
    await expect(ana.locator('condo-resident-detail-page, ion-toast').filter({ hasText: outcome })).toBeVisible();
  }
});

test('who asks for another unit than they get waits for neither, and the open card follows them', async ({ signIn, service }) => {
  const ana = await signIn('ana');
  await tile(ana, 'Condôminos').click();
  await press(ana, 'Analisar solicitação');
  const card = ana.locator('condo-resident-detail-page');
  await expect(card).toContainText('Eva Martins');
  // The request is changed while Ana already has the card open, and the card has to show the unit
  // without being opened again.
  await askForUnit(service);
  await expect(card).toContainText(/101A.*Condômino somente/);
  await press(ana, 'Alterar');
  await ana.locator('residence-picker-modal').getByText('102A').click();
  await press(ana, 'Selecionar');
  await press(ana, 'Aceitar');
  await press(ana, 'Sim');
  await expect(card).toContainText(/Unidades\s*102A\s*Condômino/);
  // Eva got 102A, so her request must also be gone from 101A, the unit she had named.
  expect(await service.as('ana', 'GET', await unitNamed(service, '101A'))).toMatchObject({ requesters: [] });

  // Only the first save is aborted. The loop opens the editor and fills it in again for the
  // second.
  await ana.route('**/condoResidenceAttributes', (route) => route.abort(), { times: 1 });
  for (const outcome of [/Não foi possível salvar o tipo de usuário/, /102A\s*Locatária/]) {
    await press(ana, 'Editar tipo de usuário em 102A');
    await ana.getByPlaceholder('Funcionário, locatário, etc').fill('Locatária');
    await press(ana, 'Salvar');
    await expect(ana.locator('condo-resident-detail-page, ion-toast').filter({ hasText: outcome })).toBeVisible();
  }
});

test('who is refused hears of it, and a second answer to the same request does nothing', async ({ signIn }) => {
  const [ana, gil, eva] = [await signIn('ana'), await signIn('gil'), await signIn('eva')];
  // Both managers have the request open before either answers, so Gil later acts on a card that is
  // out of date.
  for (const manager of [ana, gil]) {
    await tile(manager, 'Condôminos').click();
    await press(manager, 'Analisar solicitação');
  }
  await press(ana, 'Rejeitar');
  await press(ana, 'Sim');
  await expect(eva.locator('ion-alert')).toContainText('não aceitou sua solicitação');
  await press(eva, 'Ok');
  await expect(eva.getByText('Fale com a administração do(a) condomínio ou adicione outro(a).')).toBeVisible();
  await press(eva, 'Adicionar condomínio');
  await expect(eva.getByText('Quase lá')).toBeVisible();
  // Ana has already refused. The late acceptance must be answered with a message, and the count at
  // the end shows that it let nobody in.
  await press(gil, 'Aceitar');
  await press(gil, 'Sim');
  await expect(gil.getByText('Esta solicitação já foi respondida.')).toBeVisible();
  await expect(gil.getByText('Nenhuma solicitação de acesso encontrada')).toBeVisible();
  await expect(people(gil).filter({ hasText: 'Eva' })).toHaveCount(0);
});

test('an administrator is asked before they lose their post or another síndico takes over, and is offered no way to remove themself', async ({
  signIn,
}) => {
  const gil = await signIn('gil');
  await openPerson(gil, 'Gil Teixeira');
  await expect(gil.locator('condo-resident-detail-page').getByText('Perfil')).toBeVisible();
  // Gil is looking at his own card. The wait for "Perfil" comes first because a missing button
  // proves nothing while the card is still loading.
  await expect(gil.getByRole('button', { name: 'Remover' })).toHaveCount(0);
  await giveRole(gil, 'Zelador');
  await expect(onTop(gil)).toContainText('terá o perfil redefinido para zelador.');
  await press(gil, 'Não');
  // Answering "Não" has to put the old role back into the field, not just close the question.
  await expect(gil.locator('condo-resident-detail-page ion-select')).toContainText('Administrador');
  await press(gil, 'Voltar');
  await people(gil).getByRole('button', { name: 'Carla Menezes', exact: true }).click();
  await giveRole(gil, 'Síndico');
  await expect(onTop(gil)).toContainText('definir Carla Menezes como o síndico deste(a) condomínio?');
  // Gil isn't the síndico, so handing that post to Carla costs him nothing and the warning about
  // lost privileges must be absent. Ana, who does hold it, gets that warning in the next test.
  await expect(onTop(gil)).not.toContainText('Você perderá');
  await press(gil, 'Não');
  await expect(gil.locator('condo-resident-detail-page ion-select')).toContainText('Condômino');
});

test('a new role counts at once in every open window', async ({ signIn }) => {
  // Ana is signed in twice, so that the loss of her post can be checked in the window that didn't
  // cause it.
  const [ana, another, bruno] = [await signIn('ana'), await signIn('ana'), await signIn('bruno')];
  await openPerson(ana, 'Bruno Carvalho');
  // Bruno stays away from the dashboard, so its sections have to follow each new role without him
  // opening it again.
  await tile(bruno, 'Avisos').click();
  for (const [role, section] of [
    ['Porteiro', 'Portaria'],
    ['Zelador', 'Zeladoria'],
    ['Condômino', 'Menu'],
    ['Administrador', 'Administração'],
  ]) {
    // The loop answers no question, so these four roles have to take effect directly. The
    // exclamation marks are for the type checker, which may see an element of such an array as
    // possibly undefined.
    await giveRole(ana, role!);
    await expect(sections(bruno).first()).toHaveText(section!);
  }

  await openPerson(another, 'Carla Menezes');
  // Ana's card still shows Bruno, so he becomes the síndico. The second window has Carla's card
  // open and must fall back to the ordinary menu too.
  await giveRole(ana, 'Síndico');
  await expect(onTop(ana).filter({ hasText: 'Você perderá os privilégios' })).toBeVisible();
  await press(ana, 'Sim');
  for (const window of [ana, another]) {
    await expect(sections(window).first()).toHaveText('Menu');
  }
  await expect(bruno.locator('page-dashboard header, page-dashboard ion-header').first()).toContainText('Síndico');
});

test('people are found by any part of their name and by their address', async ({ signIn, service }) => {
  const person = { firstName: 'Antônio', lastName: 'Celeste Brito', email: 'antonio@moradix.test', phones: ['11999990000'] };
  await service.as('ana', 'POST', `condos/${AURORA}/users`, person);
  const ana = await signIn('ana');
  await tile(ana, 'Condôminos').click();
  // The person just added is one of the 21. Waiting for the full list also makes sure that the
  // searches below have something to narrow.
  await expect(people(ana)).toHaveCount(21);
  // The texts cover a missing accent, a trailing space, parts of names in swapped order with a
  // double space, and the beginning of the e-mail address. The text is also given to `expect` as a
  // message, so a failure names the search it belongs to.
  for (const text of ['antonio', 'Antônio ', 'brito  ant', 'antonio@mor']) {
    await ana.getByPlaceholder('Nome do condômino').fill(text);
    await expect(people(ana), text).toHaveText(['Antônio Celeste Brito']);
  }
});

test('whoever has an account is added by any name, and found by their own', async ({ signIn }) => {
  const [ana, nina] = [await signIn('ana'), await signIn('nina')];
  await tile(ana, 'Condôminos').click();
  await press(ana, 'Adicionar');
  // The typed name is wrong on purpose: the address belongs to Nina's account, whose own name has
  // to win. As that account exists, no invitation may be announced.
  await fillIn(ana, 'Nome completo *', 'Marina Castro');
  await fillIn(ana, 'E-mail *', 'nina@moradix.test');
  await press(ana, 'Salvar');
  // An expected array with one entry also requires a single row, so the list has to be narrowed to
  // the person just added.
  await expect(people(ana)).toHaveText([/Nina Castro/]);
  await expect(ana.getByText('Convite enviado')).toHaveCount(0);
  // Nina has been looking for a condo meanwhile.
  await expect(nina.locator('page-dashboard ion-header')).toContainText('Residencial Aurora');
});

test('whoever gets another role or is taken out of the condo reads so, whatever page they left open', async ({ signIn, service }) => {
  const carla = await signIn('carla');
  const person = `condos/${AURORA}/users/${await idOf(service, 'carla')}`;
  await tile(carla, 'Avisos').click();
  await service.as('ana', 'PUT', `${person}/janitor`);
  await expect(carla.getByText('Seu perfil em Residencial Aurora agora é Zelador.')).toBeVisible();
  await expect(sections(carla).first()).toHaveText('Zeladoria');
  // The bare address ends the membership, while the same address with "/janitor" changed the role.
  // Carla must be told and then brought to the search for a condo.
  await service.as('ana', 'DELETE', person);
  await expect(carla.locator('ion-alert')).toContainText('Você não faz mais parte de Residencial Aurora.');
  await press(carla, 'Ok');
  await expect(carla.getByText('Quase lá')).toBeVisible();
});
