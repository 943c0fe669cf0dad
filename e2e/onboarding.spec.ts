/*
 * Follows newcomers from the opening slides through sign-up and the choice of a condo to the
 * moment they are let in. The page plays the newcomer, while `service.as` plays the other side,
 * which approves, refuses or hands out a post; the page has to notice this by itself. Several
 * tests hold, fail or drop a request on its way and then repeat the step, checking that no account
 * or membership is doubled. Such routes have to be set before the press that triggers the request.
 */
import { Page, Route } from '@playwright/test';
import { attach, AURORA, choose, expect, fillIn, idOf, loseAnswer, open, PASSWORD, Person, press, Service, test, tile, VILA } from './kit';

/**
 * Returns the ids of all members with exactly this first name, so the length of the result shows
 * whether somebody joined twice. Ana does the asking, so it works for condos whose members she may
 * list.
 */
const membersNamed = async (service: Service, condo: string, firstName: string): Promise<string[]> => {
  const members = (await service.as('ana', 'GET', `condos/${condo}/users/`)) as { _id: string; firstName: string }[];
  return members.filter((member) => member.firstName === firstName).map(({ _id }) => _id);
};

/**
 * `hasText` accepts part of the text in any case, so a fragment such as "Tempo máximo" is enough.
 * Waiting until the alert is gone keeps it from covering whatever the test presses next.
 */
const closeAlert = async (page: Page, title: string) => {
  const alert = page.locator('ion-alert', { hasText: title });
  await alert.getByRole('button', { name: 'Ok' }).click();
  await expect(alert).toHaveCount(0);
};

/**
 * Returns right after the press on "Finalizar" without waiting for an outcome, which lets callers
 * hold the join request or expect it to fail.
 */
const chooseCondo = async (page: Page, search: string, name: string) => {
  await page.getByRole('searchbox').fill(search);
  await page.getByText(name).click();
  await page.getByText('Finalizar').click();
};

test('the slides follow a finger both ways', async ({ newPhone }) => {
  const page = await newPhone();
  // The splash has to be gone first, or the touches would land on it instead of the slides.
  await expect(page.locator('#splash')).toHaveCount(0);
  // Playwright's own touchscreen offers a tap but no drag, so the touches are sent through the
  // Chromium debugging protocol.
  const finger = await page.context().newCDPSession(page);
  const swipe = async (from: number, to: number) => {
    const touch = (type: 'touchStart' | 'touchMove', x: number) =>
      finger.send('Input.dispatchTouchEvent', { type, touchPoints: [{ x, y: 400 }] });
    await touch('touchStart', from);
    // The finger moves in three steps so that the slider sees a drag, not a jump: from 300 to 100
    // it passes 260 and 180 and ends at 100.
    for (const part of [0.2, 0.6, 1]) {
      await touch('touchMove', from + (to - from) * part);
    }
    // The protocol wants an empty list of points at the end of a touch, since no finger is left on
    // the screen.
    await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
  };
  await swipe(300, 100);
  await expect(page.getByRole('heading', { name: 'Comunicação 24 horas' })).toBeInViewport();
  await page.getByText('Pular').click();
  await expect(page.getByText('Pular')).toHaveCount(0);
  await swipe(100, 300);
  await expect(page.getByText('Pular')).toBeVisible();
});

test('a newcomer signs up, waits for a condo and moves in once it approves', async ({ newPhone, service }) => {
  const page = await newPhone();
  // Six presses lead from the first slide to the seventh, where "Pular" is no longer offered.
  for (let slide = 1; slide < 7; slide++) {
    await page.getByText('Próximo').click();
  }
  await expect(page.getByText('Pular')).toHaveCount(0);
  await page.getByText('Sou novo usuário e desejo me cadastrar').click();
  await fillIn(page, 'Insira sua senha', PASSWORD);
  await fillIn(page, 'Confirmar senha', PASSWORD);
  await page.getByRole('checkbox').click();
  await fillIn(page, 'E-mail', 'ana@moradix.test');
  await page.getByText('Avançar').click();
  await expect(page.getByText('Este e-mail já está cadastrado')).toBeVisible();
  await closeAlert(page, 'Este e-mail já está cadastrado');
  // A mistyped address on purpose: the test goes back to correct it and expects the next step to
  // show the new address and still hold the name typed there.
  await fillIn(page, 'E-mail', 'ritta@moradix.test');
  await page.getByText('Avançar').click();

  const personalData = page.locator('signup-step-one-page');
  await expect(personalData.getByText('ritta@moradix.test')).toBeVisible();
  await fillIn(page, 'Nome completo:', 'Rita');
  await press(page, 'Voltar');
  await fillIn(page, 'E-mail', 'rita@moradix.test');
  await press(page, 'Avançar');
  await expect(personalData.getByText('rita@moradix.test')).toBeVisible();
  await expect(page.getByRole('textbox', { name: 'Nome completo:' })).toHaveValue('Rita');
  await personalData.getByText('Avançar').click();
  await closeAlert(page, 'Imagem obrigatória');
  // All the messages must appear after a single press. The name is among them although "Rita" is
  // filled in, because a first name alone isn't enough.
  for (const line of [
    '* Imagem é obrigatória',
    '* Nome e sobrenome são obrigatórios',
    '* CPF obrigatório',
    '* Data de nascimento é obrigatória',
    '* Número de telefone é obrigatório',
  ]) {
    await expect(page.getByText(line)).toBeVisible();
  }
  await fillIn(page, 'Nome completo:', 'Rita');
  // Eleven equal digits pass the plain CPF arithmetic: the weights 10 to 2 add up to 54, 54 mod 11
  // is 10, and 11 - 10 gives the check digit 1. They need a rejection of their own. The phone
  // number below has nine digits where eleven are needed.
  await fillIn(page, 'CPF:', '11111111111');
  await fillIn(page, 'Celular:', '419876543');
  for (const line of ['* Nome e sobrenome são obrigatórios', '* CPF inválido', '* Preencha o número completo']) {
    await expect(page.getByText(line)).toBeVisible();
  }
  // The stray spaces must not reach the account: `membersNamed` later looks for a first name equal
  // to "Rita".
  await fillIn(page, 'Nome completo:', ' Rita  de Cássia   Prado ');
  await fillIn(page, 'CPF:', '52998224725');
  await fillIn(page, 'Celular:', '41987654321');
  await expect(page.getByRole('textbox', { name: 'CPF:' })).toHaveValue('529.982.247-25');
  await expect(page.getByRole('textbox', { name: 'Celular:' })).toHaveValue('(41) 98765-4321');
  await page.getByText('Selecione sua data de nascimento').click();
  // The wheels are day, month and year, counted from 0. An exact match is needed because a short
  // text could also be found inside a longer one.
  const turn = (wheel: number, to: string) => page.locator('ion-picker-column').nth(wheel).getByText(to, { exact: true }).click();
  // The last day of a year shows any shift in the date: one day more would change day, month and
  // year. The account is later expected to hold 1990-12-31.
  await turn(0, '31');
  await turn(1, 'dez');
  await turn(2, '1990');
  await press(page, 'Selecionar');
  await expect(page.getByText('31/12/1990')).toBeVisible();

  // A failed upload must not count as a picture, so the message that one is required stays. The
  // route has to be removed before the second attempt, which would otherwise fail too.
  await page.route('**/files/upload*', (route) => route.fulfill({ status: 500, json: {} }));
  await attach(page, 'Alterar imagem', 'src/assets/img/condo.png');
  await page.locator('ion-alert').getByRole('button').first().click();
  await expect(page.getByText('* Imagem é obrigatória')).toBeVisible();
  await page.unroute('**/files/upload*');
  await attach(page, 'Alterar imagem', 'src/assets/img/condo.png');
  await expect(page.getByText('* Imagem é obrigatória')).toHaveCount(0);
  await personalData.getByText('Avançar').click();

  // The search has to cope with swapped words, a double space, capitals and an accent the name
  // doesn't have.
  await chooseCondo(page, 'Condomínio  AURÓRA residencial', 'Residencial Aurora');
  await expect(page.getByText('Cadastro realizado com sucesso!')).toBeVisible();

  const [rita] = await membersNamed(service, AURORA, 'Rita');
  // The cast is there because this account was created during the test and isn't one of the people
  // the type knows.
  expect(await service.as('rita' as Person, 'GET', 'users/me')).toMatchObject({ birthDate: '1990-12-31' });
  // Nothing is pressed on the page after this: the approval alone has to move it on, and a reload
  // must not bring the waiting page back.
  await service.as('ana', 'PUT', `condos/${AURORA}/users/${rita}/approve`);
  await expect(page.locator('residence-page')).toBeVisible();
  await page.reload();
  await expect(page.locator('residence-page')).toBeVisible();
});

test('a newcomer goes on with the account whose answer got lost, and an older one is still called taken', async ({ newPhone }) => {
  const page = await newPhone();
  await press(page, 'Pular');
  await page.getByText('Sou novo usuário e desejo me cadastrar').click();
  await fillIn(page, 'Insira sua senha', 'segredo1');
  await fillIn(page, 'Confirmar senha', 'segredo1');
  await page.getByRole('checkbox').click();
  for (const email of ['ana@moradix.test', 'nova@moradix.test']) {
    await fillIn(page, 'E-mail', email);
    // Spoils only the first attempt for each address; the second press on "Avançar" gets a normal
    // answer.
    await page.route(/\/users\/?$/, loseAnswer, { times: 1 });
    await press(page, 'Avançar');
    await closeAlert(page, 'Conexão não encontrada');
    await press(page, 'Avançar');
    // Ana's account is older than this attempt, so the repeated press must still call it taken.
    // For the new address the same repetition has to lead on to the next step.
    if (email.startsWith('ana')) await closeAlert(page, 'Este e-mail já está cadastrado');
  }
  await expect(page.locator('signup-step-one-page').getByText('nova@moradix.test')).toBeVisible();
});

test('an open condo lets a person in at once, and a join that seemed to fail is not repeated', async ({ signIn, service }) => {
  const page = await signIn('nina');
  // `route.fetch()` carries the request out on the server, but the page is never given the
  // response and runs into its own time limit. The person has thus joined while the page believes
  // the opposite, and pressing "Finalizar" again must still leave one membership.
  await page.route('**/condos/*/users/*', async (route) => void (await route.fetch()), { times: 1 });
  await chooseCondo(page, 'sao jo', 'Vila São João');
  await expect(page.getByText('Tempo máximo de requisição excedido')).toBeVisible();
  await closeAlert(page, 'Tempo máximo');

  await page.getByText('Finalizar').click();
  await expect(page.locator('residence-page').getByText('Minhas casas')).toBeVisible();
  expect(await membersNamed(service, VILA, 'Nina')).toHaveLength(1);
});

test('a newcomer sees whom "Finalizar" asks, also where a later search leaves that condo out', async ({ signIn }) => {
  const page = await signIn('nina');
  await page.getByRole('searchbox').fill('sao jo');
  await page.getByText('Vila São João').click();
  await page.getByRole('searchbox').fill('aurora');
  // The chosen condo isn't among the results for "aurora", so the page has to name it separately.
  // Once a condo from the visible list is picked, that line goes away.
  await expect(page.getByText('Selecionado: Vila São João')).toBeVisible();
  await page.getByText('Residencial Aurora').click();
  await expect(page.getByText('Selecionado:')).toHaveCount(0);
});

test('whoever goes back while they join another condo goes on writing in their own', async ({ signIn, service }) => {
  const page = await signIn('bruno');
  await tile(page, 'Meus condomínios').click();
  await press(page, 'Adicionar');
  // Holds the join request until the test releases it. The pattern ends at the id, so addresses
  // with a query, such as the `users/me?` awaited below, don't match.
  const joining = new Promise<Route>((resolve) => void page.route(/\/users\/\w+$/, resolve));
  await chooseCondo(page, 'sao jo', 'Vila São João');
  const request = await joining;
  await expect(page.locator('ion-loading')).toBeVisible();
  // Each step back removes exactly one layer: the loading overlay, the search for a condo, then
  // the list of condos. The join is still under way all the while.
  for (const left of ['ion-loading', 'signup-step-one-two', 'condo-list-page']) {
    await page.goBack();
    await expect(page.locator(left)).toHaveCount(0);
  }
  await open(page, 'CreatePetPage');
  await fillIn(page, 'Nome:', 'Trovão');
  // The wait is set up before the held request is released, because a response that arrived
  // earlier would be missed.
  const renewed = page.waitForResponse(/users\/me\?/);
  await request.continue();
  await renewed;
  // The pet form must still be open here: the finished join may not pull the person out of what
  // they were writing.
  await press(page, 'Fechar');
  await tile(page, 'Meus condomínios').click();
  await expect(page.locator('condo-list-page')).toContainText('Vila São João');
  expect(await membersNamed(service, VILA, 'Bruno')).toHaveLength(1);
});

test('an approval counts though the first answers after it get lost', async ({ signIn, service }) => {
  const page = await signIn('eva');
  await expect(page.getByText('Cadastro realizado com sucesso!')).toBeVisible();
  // Set only once the waiting page is shown, so that the two failures hit requests made after that
  // and not the first load. The page has to ask again until an answer gets through.
  await page.route('**/users/me?**', (route) => route.abort(), { times: 2 });
  await service.as('ana', 'PUT', `condos/${AURORA}/users/${await idOf(service, 'eva')}/approve`);
  await expect(page.locator('residence-page')).toBeVisible();
});

test('whoever waits asks for a unit, and an approval behind another page is not missed', async ({ signIn, service }) => {
  const page = await signIn('eva');
  await page.getByText('Selecionar minha(meu) unidade').click();
  await page.getByText('101A').click();
  // Without `exact` the name would also match longer ones that contain "Selecionar", such as the
  // text pressed first.
  await page.getByRole('button', { name: 'Selecionar', exact: true }).click();
  await page.getByText('Solicitar unidade').click();
  await expect(page.getByText('* Função é obrigatória')).toBeVisible();
  await choose(page, 'Função', 'Somente condômino');
  await page.getByText('Solicitar unidade').click();
  await closeAlert(page, 'Solicitação realizada');
  await expect(page.getByText('Cadastro e solicitação da(e) unidade realizados com sucesso!')).toBeVisible();
  // After a reload the page can't rely on what it had in memory, yet it still has to know that a
  // unit was asked for.
  await page.reload();
  await expect(page.getByText('Cadastro e solicitação da(e) unidade realizados com sucesso!')).toBeVisible();

  await page.getByRole('button', { name: 'Adicionar condomínio' }).click();
  await expect(page.getByText('Quase lá')).toBeVisible();
  // The approval arrives while another page lies over the waiting one. Going back has to lead
  // inside, not to the old waiting text.
  await service.as('ana', 'PUT', `condos/${AURORA}/users/${await idOf(service, 'eva')}/approve`);
  await page.getByRole('button', { name: 'Voltar' }).click();
  await expect(page.locator('residence-page')).toBeVisible();
});

test('whoever is given a post while waiting is inside at once', async ({ signIn, service }) => {
  const page = await signIn('eva');
  await expect(page.getByText('Cadastro realizado com sucesso!')).toBeVisible();
  // No approval is sent: being given the post is enough to end the wait, and the dashboard opens
  // with the section for that post.
  await service.as('ana', 'PUT', `condos/${AURORA}/users/${await idOf(service, 'eva')}/gatekeeper`);
  await expect(page.locator('page-dashboard h2').first()).toHaveText('Portaria');
});

test('who is refused by one condo goes on waiting for the other', async ({ signIn, service }) => {
  // Nina creates this condo and can therefore answer requests to it. Eva is already waiting for
  // Residencial Aurora, so she now has two requests open.
  const { _id } = (await service.as('nina', 'POST', 'condos/', { name: 'Solar' })) as { _id: string };
  const request = `condos/${_id}/users/${await idOf(service, 'eva')}`;
  await service.as('eva', 'PUT', request);
  const page = await signIn('eva');
  // The page shows the condo asked last. When that one refuses, it has to switch to the other and
  // go on waiting there.
  await expect(page.locator('ion-header').getByText('Solar')).toBeVisible();
  await service.as('nina', 'DELETE', request);
  await closeAlert(page, 'Você ainda aguarda a resposta de Residencial Aurora.');
  await expect(page.locator('ion-header').getByText('Residencial Aurora')).toBeVisible();
  await expect(page.getByText('Cadastro realizado com sucesso!')).toBeVisible();
});

test('who waits for one condo and got into another begins there', async ({ signIn, service }) => {
  const eva = await idOf(service, 'eva');
  // This condo lets people in at once, so Eva is a member here while Residencial Aurora still
  // hasn't answered, and signing in must not stop at the waiting page.
  await service.as('eva', 'PUT', `condos/${VILA}/users/${eva}`);
  const page = await signIn('eva');
  await page.locator('residence-page').getByRole('button', { name: 'Voltar' }).click();
  await expect(page.locator('page-dashboard ion-header')).toContainText('Vila São João');
});
