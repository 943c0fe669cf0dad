/*
 * Founds condos through the form and checks in the service what came of it. The helpers follow the
 * order of the screens: search and open the form, fill it in, then describe blocks, floors and
 * apartments; the unit steps can be reached after the condo is founded. Several tests hold back or
 * cut off requests, to see that a repeated attempt changes what exists instead of adding to it,
 * and that a late answer doesn't win. The last test carries a new building on until invited people
 * can enter it.
 */
import { Page } from '@playwright/test';
import { expect, fillIn, idOf, loseAnswer, mailedLink, onTop, PASSWORD, Person, press, Service, tap, test } from './kit';

/**
 * Ionic keeps the pages beneath in the document, where buttons of the same name may stand. The
 * last match belongs to the page opened last.
 */
const button = (page: Page, name: string) => page.getByRole('button', { name }).last();

/**
 * The text searched for becomes the proposed name of the condo: "solar das FLORES" arrives in the
 * form as "Solar Das Flores".
 */
async function openForm(page: Page, name: string): Promise<void> {
  await page.getByRole('searchbox').fill(name);
  await page.getByText('Cadastrar novo condomínio').click();
  await expect(page.getByRole('textbox', { name: 'Nome do condomínio' })).toBeVisible();
}

async function choose(page: Page, field: string, choice: string): Promise<void> {
  await page.locator('ion-select').filter({ hasText: field }).click();
  await page.getByRole('radio', { name: choice, exact: true }).click();
  await page.getByRole('button', { name: 'Selecionar' }).click();
  // The closing dialog would still cover the form, so the next step waits until it is gone.
  await expect(page.locator('ion-alert')).toHaveCount(0);
}

async function fillForm(page: Page, type: string): Promise<void> {
  await page.getByRole('textbox', { name: 'Telefone' }).fill('41999998888');
  await page.getByRole('textbox', { name: 'CEP' }).fill('80240000');
  // The form moves the focus here by itself after the postal code. Going on sooner could let that
  // jump interrupt the typing.
  await expect(page.getByRole('textbox', { name: 'Número' })).toBeFocused();
  await page.getByRole('textbox', { name: 'Número' }).fill('1200');
  await choose(page, 'Tipo', type);
}

/**
 * The number of blocks decides how many name fields the next step has, and these count from 1. If
 * two names clash, the last "Avançar" stays on the step, and the caller has to correct it.
 */
async function describeBuilding(page: Page, blocks: string[], floors: string, apartments: string): Promise<void> {
  await fillIn(page, 'Quantos blocos', String(blocks.length));
  await fillIn(page, 'Quantos andares', floors);
  await fillIn(page, 'Quantos apartamentos', apartments);
  await button(page, 'Avançar').click();
  for (const [index, name] of blocks.entries()) {
    await fillIn(page, `Nome do bloco ${index + 1}`, name);
  }
  await button(page, 'Avançar').click();
}

interface Unit {
  identification: string;
  block: string;
}

/**
 * Returns whatever condos Nina owns, with their units, so a condo founded twice shows as a second
 * entry.
 */
async function condoOf(service: Service): Promise<{ _id: string; name: string; units: Unit[] }[]> {
  const { condosOwner } = (await service.as('nina', 'GET', 'users/me?$populate=condosOwner')) as {
    condosOwner: { _id: string; name: string }[];
  };
  return Promise.all(
    condosOwner.map(async ({ _id, name }) => ({
      _id,
      name,
      units: (await service.as('nina', 'GET', `condos/${_id}/residences`)) as Unit[],
    })),
  );
}

test('a newcomer founds a condo and creates its 640 apartments in one request', async ({ signIn, service }) => {
  const page = await signIn('nina');
  await openForm(page, 'solar das FLORES');
  await expect(page.getByRole('textbox', { name: 'Nome do condomínio' })).toHaveValue('Solar Das Flores');
  // Sent with nothing but the name, to see the complaints about the other fields. Address and
  // state are not typed later either: they come with the postal code.
  await button(page, 'Finalizar').click();
  for (const line of [
    '* Telefone inválido',
    '* CEP inválido',
    '* Endereço é obrigatório',
    '* Estado é obrigatório',
    '* Selecione o tipo do condomínio',
  ]) {
    await expect(page.getByText(line)).toBeVisible();
  }
  await fillForm(page, 'Apartamentos');
  await expect(page.getByRole('textbox', { name: 'Endereço' })).toHaveValue('Avenida Sete de Setembro, Água Verde');
  await button(page, 'Finalizar').click();

  await button(page, 'SIM').click();
  // "a" and "A" clash because the names are compared without regard to case. Four blocks of 20
  // floors with 8 apartments make 4 × 160 = 640.
  await describeBuilding(page, ['a', 'A', 'c', 'torre 1'], '20', '8');
  await expect(page.getByText('* Bloco já adicionado')).toBeVisible();
  await fillIn(page, 'Nome do bloco 1', 'b');
  await button(page, 'Avançar').click();
  await page.getByText('Bloco torre 1 - 160 apartamentos').click();
  // With twenty floors the floor takes two digits: 011 is floor 01, apartment 1, and 208 is floor
  // 20, apartment 8.
  await expect(page.getByText('Apartamento: 011TORRE 1')).toBeVisible();
  await expect(page.getByText('Apartamento: 208TORRE 1')).toBeAttached();

  const requests: string[] = [];
  // Listening starts after the condo was founded, so that request isn't counted, just those that
  // "Concluir" sets off.
  page.on('request', (request) => request.method() === 'POST' && requests.push(request.url()));
  await button(page, 'Concluir').click();
  await expect(page.getByText('Apartamentos criados com sucesso!')).toBeVisible();
  await expect(page.locator('page-dashboard')).toBeVisible();
  // This check doesn't retry, so it has to stand after the waits for the message and the
  // dashboard.
  expect(requests).toHaveLength(1);
  const [{ name, units }] = await condoOf(service);
  expect([name, units.length, units.filter(({ block }) => block === 'TORRE 1').length]).toEqual(['Solar Das Flores', 640, 160]);
  await tap(page, 'Meus condomínios');
  await expect(page.locator('condo-list-page record-row')).toHaveText([/Solar Das Flores.*Síndico, Administrador/s]);
});

test('an answer that never came leads to no second condo and no second apartment', async ({ signIn, service }) => {
  const page = await signIn('nina');
  await openForm(page, 'Residencial Aurora');
  await fillForm(page, 'Apartamentos');
  await button(page, 'Finalizar').click();
  await expect(page.getByText('Verifique se não existe um condomínio com este nome')).toBeVisible();
  await button(page, 'Ok').click();

  // The name changes between the attempts, so the service can't recognise the repetition by the
  // name. In the end there must be one condo, with the last name given.
  for (const name of ['Aurora Boreal', 'Aurora Polar']) {
    await page.route(/condos\/\?once/, loseAnswer, { times: 1 });
    await fillIn(page, 'Nome do condomínio', name);
    await button(page, 'Finalizar').click();
    await expect(page.getByText('Conexão não encontrada')).toBeVisible();
    await button(page, 'Ok').click();
  }
  // Leaving the form and opening it anew must not lead to a second condo either.
  await button(page, 'Voltar').click();
  await openForm(page, 'Aurora Austral');
  await fillForm(page, 'Apartamentos');
  // This time the founding itself gets through and the reading of the user afterwards fails, which
  // looks the same to the person.
  await page.route('**/users/me?**', (route) => route.abort());
  await button(page, 'Finalizar').click();
  await expect(page.getByText('Conexão não encontrada')).toBeVisible();
  await button(page, 'Ok').click();
  await page.unroute('**/users/me?**');
  // It is founded: a service that knows no marks would refuse its name from now on.
  await page.route(/condos\/\?once/, (route) => route.abort());
  // Founding requests are cut off from here on, so getting as far as "SIM" shows that the new name
  // went to the condo that exists already.
  await fillIn(page, 'Nome do condomínio', 'Aurora Matinal');
  await button(page, 'Finalizar').click();
  await button(page, 'SIM').click();

  await describeBuilding(page, ['a'], '2', '2');
  // Matches the collection with or without a query, but not the path of a single unit.
  const units = /\/residences\/?(\?|$)/;
  await page.route(units, async (route) => {
    if (route.request().method() !== 'POST') return route.continue();
    // The first handler steps aside before the next is set, and that one has to be in place before
    // the answer is lost, as the page may ask again at once.
    await page.unroute(units);
    // Nor does the line last until it has been looked up.
    await page.route(units, (next) => next.abort(), { times: 1 });
    await loseAnswer(route);
  });
  await button(page, 'Concluir').click();
  await expect(page.getByText('Falha ao criar apartamentos')).toBeVisible();
  await button(page, 'Fechar').click();
  // Pressed again after the failure, it must find the units of the first attempt: one block with 2
  // floors of 2 apartments gives 4, where a repetition would give 8.
  await button(page, 'Concluir').click();
  await expect(page.getByText('Apartamentos criados com sucesso!')).toBeVisible();
  expect((await condoOf(service)).map(({ name, units }) => [name, units.length])).toEqual([['Aurora Matinal', 4]]);
});

test('the address follows the last postal code, however late an earlier one answers', async ({ signIn }) => {
  const page = await signIn('nina');
  await openForm(page, 'Solar');
  const cep = page.getByRole('textbox', { name: 'CEP' });
  const address = page.getByRole('textbox', { name: 'Endereço' });
  // Assigned inside the handler, once the request for the first postal code arrives; until then
  // there is nothing to call.
  let answerLate!: () => void;
  await page.route('**/ws/01310100/**', async (route) => {
    await new Promise<void>((resolve) => (answerLate = resolve));
    // The page may have given up this request by the time it is let go, and continuing it would
    // then throw.
    await route.continue().catch(() => undefined);
  });
  await cep.fill('01310100');
  await expect(page.getByLabel('Buscando endereço')).toBeVisible();
  // The mask comes a moment after the text, and would undo the selection that "fill" types over.
  await expect(cep).toHaveValue('01310-100');
  await cep.fill('01001000');
  await expect(address).toHaveValue('Praça da Sé, Sé');
  await expect(cep).toHaveValue('01001-000');
  // Let go after the second address has arrived. The unknown code that follows must leave the
  // field empty, so an address from the first answer would show up as a failure.
  answerLate();
  await cep.fill('99999999');
  await expect(page.getByText('Endereço não encontrado para este CEP.')).toBeVisible();
  await expect(address).toHaveValue('');
  // The late answer must not leave the sign of a running search behind either.
  await expect(page.getByLabel('Buscando endereço')).toBeHidden();
});

test('whoever is registered already goes back to where the condo was looked for', async ({ signIn }) => {
  const page = await signIn('eva');
  await button(page, 'Adicionar condomínio').click();
  await openForm(page, 'Vila Eva');
  await fillForm(page, 'Casas');
  await button(page, 'Finalizar').click();
  // Its own "Finalizar" would still be the last match while the form is in the document, and the
  // next check would look at the wrong button.
  await expect(page.locator('add-new-condo-page')).toHaveCount(0);
  // The new condo is chosen there: one tap leads into it.
  await expect(button(page, 'Finalizar')).toBeEnabled();
  await button(page, 'Voltar').click();
  await expect(page.locator('page-dashboard')).toBeVisible();
});

test('the gatekeeper and the first resident of a new building come in by their mails, and are still in the next day', async ({
  signIn,
  newPhone,
  service,
}) => {
  // Triples the time limit, as three people go through the app one after another.
  test.slow();
  const nina = await signIn('nina');
  await openForm(nina, 'Solar');
  await fillForm(nina, 'Apartamentos');
  await button(nina, 'Finalizar').click();
  await button(nina, 'SIM').click();
  await describeBuilding(nina, ['a'], '2', '2');
  await button(nina, 'Concluir').click();

  const tile = (page: Page, name: string) => page.locator('page-dashboard').getByRole('button', { name, exact: true }).first();
  await tile(nina, 'Condomínio').click();
  await tap(nina, 'Colaboradores');
  await onTop(nina).locator('app-group', { hasText: 'Porteiros:' }).getByRole('button', { name: 'Adicionar' }).click();
  await fillIn(nina, 'Busque o condômino', 'José Lima');
  await press(nina, 'Convidar condômino');
  // The name that was searched for without success is carried over into the invitation.
  await expect(onTop(nina).getByRole('textbox', { name: 'Nome completo *' })).toHaveValue('José Lima');
  await fillIn(nina, 'E-mail *', 'jose@moradix.test');
  await press(nina, 'Salvar');
  await expect(nina.getByText('Convite enviado para jose@moradix.test')).toBeVisible();
  await press(nina, 'Sim');
  await expect(nina.locator('staff-groups')).toContainText(/Porteiros:.*José Lima/);
  await press(nina, 'Fechar');
  await press(nina, 'Voltar');
  await tile(nina, 'Condôminos').click();
  await press(nina, 'Adicionar');
  await fillIn(nina, 'Nome completo *', 'Rui Paz');
  await fillIn(nina, 'E-mail *', 'rui@moradix.test');
  await tap(nina, 'Selecionar unidade...');
  // With two floors there is no leading zero: floor 1, apartment 1 of block A is 11A, not 011A.
  await tap(nina, '11A');
  await press(nina, 'Selecionar');
  await press(nina, 'Salvar');
  await expect(onTop(nina).getByText('Rui Paz')).toBeVisible();

  // The heading tells the roles apart: a gatekeeper lands at "Portaria", a resident at "Menu". The
  // first word is at once the mailbox and the person the service acts as.
  for (const [name, section] of [
    ['jose', 'Portaria'],
    ['rui', 'Menu'],
  ]) {
    const page = await newPhone();
    const home = page.locator('page-dashboard h2').first();
    const link = await mailedLink(service, `${name}@moradix.test`);
    // The link already has a query, so the setting that turns off Ionic's animations is added with
    // "&".
    await page.goto(`${link}&ionic:animated=false`);
    await expect(page.getByText('Nina Castro convidou você.')).toBeVisible();
    // The invitation has to outlast a reload before the password is entered.
    await page.reload();
    await fillIn(page, 'Senha', PASSWORD);
    await press(page, 'Entrar');
    await expect(page.getByText('Dados pessoais')).toBeVisible();
    // Completes the personal data through the service instead of the form, so that the visits
    // below lead home.
    await service.as(name as Person, 'PUT', `users/${await idOf(service, name as Person)}`, {
      phones: ['41987654321'],
      birthDate: '1980-05-17',
      ids: [{ type: 'CPF', number: '52998224725' }],
    });
    // The last one is what the browser restores where the invitation still stood open.
    for (const address of [service.url, link, link.replace('activate?activationKey', '?invitation')]) {
      // The third address turns "activate?activationKey=K" into "?invitation=K". The used link is
      // opened again as well and must not ask for anything.
      await page.goto(address);
      await expect(home).toHaveText(section!);
    }
  }
});
