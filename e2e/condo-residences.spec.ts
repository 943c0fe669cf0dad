/*
 * Tests how the management handles units: answering requests, searching the register, emptying and
 * removing units, moving people between roles and setting rights. The service prepares a unit and
 * also plays the colleague who interferes, while one or two signed-in managers work in the
 * browser. Many steps depend on who owns a unit and who lives in it at that moment, so their order
 * matters. Lost or refused requests are simulated with routes, and the result is checked in the
 * page as well as in the service.
 */
import { Page, Route } from '@playwright/test';
import { AURORA, expect, idOf, loseAnswer, open as openPage, PASSWORD, press, test, tile, unitNamed } from './kit';

const asked = (page: Page) => page.locator('residence-section').first().getByRole('button', { name: /Ramal/ });
const others = (page: Page) => page.locator('residence-section').last().getByRole('button', { name: /Ramal/ });
const search = (page: Page, text: string) => page.getByPlaceholder('Busque por unidade').fill(text);

/**
 * Opens a unit from the lower section, so it suits units nobody is asking for. One with a pending
 * request stands in the upper section and is opened through asked.
 */
async function open(page: Page, unit: string): Promise<void> {
  await tile(page, 'Unidades').click();
  await others(page).filter({ hasText: unit }).click();
  await expect(page.locator('condo-residence-details-page')).toBeVisible();
}

async function more(page: Page, entry: string): Promise<void> {
  await press(page, 'Mais opções');
  await page.locator('ion-popover').getByText(entry).click();
}

test('who asks for a unit stands first, and stays news until the answer', async ({ signIn, service }) => {
  const ana = await signIn('ana');
  const unit = await unitNamed(service, '103A');
  // The unit must have no owner, because then the first person accepted becomes the owner, as the
  // question further down says.
  await service.as('ana', 'DELETE', `${unit}/voter`);
  await tile(ana, 'Unidades').click();
  await expect(others(ana)).toHaveCount(24);
  const carla = `${unit}/users/${await idOf(service, 'carla')}`;
  // Carla puts herself on the unit, which counts as a request. The same call made by the
  // management adds the person at once, as later tests do.
  await service.as('carla', 'PUT', carla, {});
  await expect(asked(ana)).toHaveCount(1);
  await service.as('gil', 'PUT', `${carla}/reject`, {});
  await expect(asked(ana), 'after the answer of a colleague').toHaveCount(0);
  await expect(others(ana)).toHaveCount(24);
  await service.as('carla', 'PUT', carla, {});
  await expect(asked(ana), 'in the open register').toHaveText(['103A Condôminos: 1 | Solicitações: 1 Bloco: A | Número: 103 Ramal: 103']);
  await expect(ana.getByText('Unidades (24)')).toBeVisible();
  // The unit has moved up and not been copied: 1 above and 23 below still make the 24 of the
  // heading.
  await expect(others(ana)).toHaveCount(23);
  await press(ana, 'Voltar');
  await expect(tile(ana, 'Unidades')).toContainText('1');

  await tile(ana, 'Unidades').click();
  await asked(ana).click();
  const changes: string[] = [];
  // Notes the last part of the address of each PUT, starting before the click so that nothing is
  // missed.
  ana.on('request', (request) => request.method() === 'PUT' && changes.push(request.url().split('/').at(-1)!));
  // A double click must not answer twice.
  await ana.getByRole('button', { name: 'Aceitar' }).dblclick();
  await expect(ana.locator('ion-alert')).toContainText(
    'Carla Menezes será o proprietário. Você realmente deseja adicionar o condômino Carla Menezes na(o) unidade 103A?',
  );
  await press(ana, 'Sim');
  await expect(ana.getByText('Condômino adicionado com sucesso.')).toBeVisible();
  await expect(ana.locator('condo-residence-details-page').getByText('Solicitações:')).toHaveCount(0);
  await expect(ana.getByRole('button', { name: 'Carla Menezes Proprietário' })).toBeVisible();
  // One change did it all: setting the owner also settled the request, with no separate acceptance
  // sent.
  expect(changes).toEqual(['voter']);

  await press(ana, 'Voltar');
  await expect(ana.getByText('Nenhum(a) unidade com solicitação de acesso encontrada')).toBeVisible();
  await expect(others(ana)).toHaveCount(24);
  await press(ana, 'Voltar');
  await expect(tile(ana, 'Unidades')).not.toContainText('1');
});

test('a search takes every sign as typed, and a long list comes in whole', async ({ signIn, service }) => {
  // Creates Loja (0) to Loja (119), more than fit on one page of the list.
  const many = Array.from({ length: 120 }, (_, index) => ({ identification: `Loja (${index})`, number: `${index}` }));
  await service.as('ana', 'POST', `condos/${AURORA}/residences`, many);
  const ana = await signIn('ana');
  await tile(ana, 'Unidades').click();
  // The open bracket would be an invalid regular expression, and the lower case must not matter.
  // Matching are 11 and 110 to 119, eleven units.
  await search(ana, 'loja (11');
  await expect(others(ana).locator('strong')).toHaveText([
    'Loja (11)',
    'Loja (110)',
    'Loja (111)',
    'Loja (112)',
    'Loja (113)',
    'Loja (114)',
    'Loja (115)',
    'Loja (116)',
    'Loja (117)',
    'Loja (118)',
    'Loja (119)',
  ]);
  // Read as a pattern this would find every unit. Taken literally it finds none.
  await search(ana, '.*');
  await expect(ana.getByText('Nenhum(a) unidade encontrada(o)')).toBeVisible();

  // Blocks the second page, counted from 0, in either spelling of the parameter. The first 50
  // units still load.
  await ana.route(/page%5D=1|page=1/, (route) => route.abort());
  await search(ana, '(');
  await expect(others(ana)).toHaveCount(50);
  await others(ana).last().scrollIntoViewIfNeeded();
  await expect(ana.getByRole('button', { name: 'Tentar novamente' })).toBeVisible();
  await ana.unrouteAll();
  await press(ana, 'Tentar novamente');
  // Each scroll to the end fetches a further page, from 50 to 100 to 120. The short inner timeout
  // lets the scroll be repeated until the list is complete.
  await expect(async () => {
    await others(ana).last().scrollIntoViewIfNeeded();
    await expect(others(ana)).toHaveCount(120, { timeout: 500 });
  }).toPass();
  // Equal names collapse in the set, so 120 also rules out that a page was added twice and another
  // left out.
  expect(new Set(await others(ana).locator('strong').allTextContents()).size).toBe(120);
});

test('a unit is emptied in two attempts, then removed', async ({ signIn, service }) => {
  const unit = await unitNamed(service, '101A');
  const upload = new FormData();
  upload.append('file', new Blob(['%PDF-1.4'], { type: 'application/pdf' }), 'contrato.pdf');
  // The file goes up as a multipart form. No Content-Type is given, since fetch has to set it
  // itself together with the boundary.
  const answer = await fetch(`${service.url}/api/v1/files/upload`, {
    method: 'POST',
    body: upload,
    headers: { Authorization: `Basic ${btoa(`ana@moradix.test:${PASSWORD}`)}` },
  });
  const [file] = (await answer.json()) as { _id: string }[];
  // Gives the unit a document, and the next line a pending request, so that emptying it has more
  // to clear than people. The request also puts the unit in the upper section.
  await service.as('ana', 'PUT', `${unit}/documents`, { documents: [file._id] });
  await service.as('carla', 'PUT', `${unit}/users/${await idOf(service, 'carla')}`, {});
  const ana = await signIn('ana');
  await tile(ana, 'Unidades').click();
  const refuse = (route: Route) => route.abort();
  // Records that the page couldn't read are removed too.
  await ana.route('**/dependents?*', refuse);
  await asked(ana).click();
  await expect(ana.getByRole('button', { name: 'Tentar novamente' })).toBeVisible();
  await ana.unrouteAll();

  const bruno = await idOf(service, 'bruno');
  // Refuses the removal of Bruno alone. The rest of the emptying goes on, so the first attempt
  // ends halfway: the owner's role and the documents are gone, and he is left.
  await ana.route(`**/users/${bruno}`, refuse);
  await more(ana, 'Esvaziar unidade');
  await press(ana, 'Sim');
  await expect(ana.getByText('Não foi possível esvaziar a(o) unidade. Tente novamente!')).toBeVisible();
  await expect(ana.getByText('Esta(e) unidade não possui proprietário')).toBeVisible();
  await expect(ana.locator('person-row')).toHaveText([/Bruno Carvalho/]);
  expect(await service.as('ana', 'GET', unit)).toMatchObject({ documents: [] });
  await ana.unrouteAll();
  // The second attempt starts from what the first left behind and must finish the job without
  // stumbling over what is already removed.
  await more(ana, 'Esvaziar unidade');
  await press(ana, 'Sim');
  await expect(ana.getByText('Unidade 101A esvaziada(o) com sucesso!')).toBeVisible();
  await press(ana, 'Não');
  await expect(ana.locator('person-row')).toHaveCount(0);
  expect(await service.as('ana', 'GET', unit)).toMatchObject({ users: [], requesters: [], documents: [] });
  for (const register of ['vehicles', 'pets', 'dependents']) {
    // The second argument names the register in the report, as the loop would otherwise not tell
    // which one failed.
    expect(await service.as('ana', 'GET', `${unit}/${register}`), register).toEqual([]);
  }
  await more(ana, 'Esvaziar unidade');
  await press(ana, 'Sim');
  await expect(ana.getByText('Não existem dados a serem removidos da(o) unidade')).toBeVisible();

  await more(ana, 'Excluir unidade');
  await press(ana, 'Sim');
  await expect(ana.getByText('Unidades (23)')).toBeVisible();
  await expect(others(ana).filter({ hasText: '101A' })).toHaveCount(0);
});

test('who loses their only home with a whole unit may leave the condo too, all by one answer', async ({ signIn, service }) => {
  const unit = await unitNamed(service, '202B');
  // Takes Bruno out of his other unit first, so that 202B becomes his only home and its emptying
  // leaves him without one.
  await service.as('bruno', 'DELETE', `${await unitNamed(service, '101A')}/users/${await idOf(service, 'bruno')}`);
  for (const person of ['bruno', 'davi', 'morador3'] as const) {
    await service.as('ana', 'PUT', `${unit}/users/${await idOf(service, person)}`, {});
  }
  const ana = await signIn('ana');
  await open(ana, '202B');
  // Without a limit this loses the answer to each matching change, not just the first. The page
  // has to find out in another way that the changes took effect.
  await ana.route(/residences\/\w+\/(users|voter)/, loseAnswer);
  await more(ana, 'Esvaziar unidade');
  await press(ana, 'Sim');
  // Neither the janitor nor whoever has another unit is named.
  const question = 'Bruno Carvalho e Carla Menezes não têm mais unidade, mas continuam lendo os avisos do(a) condomínio.';
  await expect(ana.locator('ion-alert').getByText(question, { exact: true })).toBeVisible();
  await press(ana, 'Sim');
  await expect(ana.getByText('Bruno Carvalho e Carla Menezes não fazem mais parte do(a) condomínio')).toBeVisible();

  // Nobody is left here to be asked about.
  await more(ana, 'Excluir unidade');
  await press(ana, 'Sim');
  // A second unit whose removal does leave someone without a home, as a contrast: here the
  // question must come.
  await others(ana).filter({ hasText: '103A' }).click();
  await more(ana, 'Excluir unidade');
  await press(ana, 'Sim');
  await expect(ana.locator('ion-alert')).toContainText('não tem mais unidade');
});

test('people are moved within a unit by the administrator, although no change gets its answer', async ({ signIn, service }) => {
  const unit = await unitNamed(service, '202B');
  // Changes the owner under ana's account, behind the back of gil's open page.
  const giveTo = async (person: 'bruno' | 'carla') => service.as('ana', 'PUT', `${unit}/users/${await idOf(service, person)}/voter`, {});
  const gil = await signIn('gil');
  await gil.route(/residences\/\w+\/(users|voter)/, loseAnswer);
  await open(gil, '202B');
  await gil.locator('residence-people').getByRole('button', { name: 'Adicionar' }).click();
  await gil.getByPlaceholder('Busque o condômino').fill('davi');
  await gil.locator('modal-resident-picker').getByText('Davi Souza').click();
  await press(gil, 'Selecionar');
  await gil.getByRole('button', { name: 'Davi Souza Condômino' }).click();
  await press(gil, 'Definir como proprietário');
  await expect(gil.locator('ion-alert')).toContainText('Carla Menezes deixará de ser o proprietário.');
  // The owner changes after the question was put and before it is confirmed. Gil agreed to replace
  // Carla, not Bruno, so his change must be dropped and Bruno stay the owner.
  await giveTo('bruno');
  await press(gil, 'Sim');
  await expect(gil.getByText('Outra pessoa acabou de alterar o proprietário.')).toBeVisible();
  await expect(gil.getByRole('button', { name: 'Bruno Carvalho Proprietário' })).toBeVisible();

  await giveTo('carla');
  // The page still lists Carla as a plain resident although she has just become the owner. A
  // removal confirmed on that old view must not go through: she stays and appears in her new role.
  await gil.getByRole('button', { name: 'Carla Menezes Condômino' }).click();
  await press(gil, 'Excluir condômino');
  await press(gil, 'Sim');
  await expect(gil.getByRole('button', { name: 'Carla Menezes' })).toHaveText([/Proprietário/]);
  await gil.getByRole('button', { name: 'Davi Souza Condômino' }).click();
  await press(gil, 'Definir como proprietário');
  await press(gil, 'Sim');
  // The change of owner has left Carla without a unit, so the question about leaving the condo
  // follows even though the answer to the change was lost.
  await expect(gil.locator('ion-alert')).toContainText('Carla Menezes não tem mais unidade');
  await press(gil, 'Não');
  await gil.getByRole('button', { name: 'Davi Souza Proprietário' }).click();
  // Removing an owner takes away the role first and leaves the person as a resident. Getting Davi
  // out of the unit therefore needs a second removal.
  await press(gil, 'Excluir proprietário');
  await press(gil, 'Sim');
  await expect(gil.getByText('Esta(e) unidade não possui proprietário')).toBeVisible();
  await gil.getByRole('button', { name: 'Davi Souza Condômino' }).click();
  await press(gil, 'Excluir condômino');
  await press(gil, 'Sim');
  await expect(gil.getByRole('button', { name: 'Davi Souza' })).toHaveCount(0);
});

test('who asks for a unit becomes what they ask to be, and colleagues answer once', async ({ signIn, service }) => {
  const unit = await unitNamed(service, '103A');
  await service.as('ana', 'DELETE', `${unit}/voter`);
  // This request travels in the person's own record and names the wanted role. The last part of
  // the unit's path is its id.
  await service.as('eva', 'PUT', `users/${await idOf(service, 'eva')}`, {
    residenceRequester: { residence: unit.split('/').at(-1), role: 'RESIDENT_ONLY', condo: AURORA },
  });
  const [ana, gil] = [await signIn('ana'), await signIn('gil')];
  // Both managers have the same request open before either answers, which sets up the clash below.
  for (const manager of [ana, gil]) {
    await tile(manager, 'Unidades').click();
    await asked(manager).click();
    await expect(manager.locator('person-row').first()).toContainText(/Eva Martins\s*Condômino somente/);
  }
  // Gil's question is left unanswered while Ana accepts. His later Sim then meets a request that
  // is already settled, and must neither reject Eva nor undo her acceptance.
  await press(gil, 'Rejeitar');
  await press(ana, 'Aceitar');
  await press(ana, 'Sim');
  // The unit has no owner, and Eva still doesn't become one, because she asked to be a resident
  // only. In the first test Carla did become the owner of the same unit.
  await expect(ana.getByText('Esta(e) unidade não possui proprietário')).toBeVisible();
  await expect(ana.getByRole('button', { name: 'Eva Martins Condômino' })).toBeVisible();
  await press(gil, 'Sim');
  await expect(gil.getByText('Esta solicitação já foi respondida.')).toBeVisible();
  await expect(gil.getByRole('button', { name: 'Eva Martins Condômino' })).toBeVisible();

  // Out of the last unit, and out of the condo.
  await gil.getByRole('button', { name: 'Eva Martins Condômino' }).click();
  await press(gil, 'Excluir condômino');
  await press(gil, 'Sim');
  await expect(gil.locator('ion-alert')).toContainText('Remover também do(a) condomínio?');
  await press(gil, 'Sim');
  await expect(gil.getByText('Eva Martins não faz mais parte do(a) condomínio')).toBeVisible();
  await expect(ana.locator('person-row').filter({ hasText: 'Eva' }), 'in the open page of a colleague').toHaveCount(0);
});

test('a right once taken stays off, whatever becomes of the load', async ({ signIn, service }) => {
  const unit = await unitNamed(service, '202B');
  // Stores two rights as off under Gil's account, which is also why the form names him as the last
  // to change them.
  await service.as('gil', 'PUT', unit, { params: { residentCanUseVirtualKey: false, residentCanUsePanicEvent: false } });
  const ana = await signIn('ana');
  await open(ana, '202B');
  const key = ana.getByRole('switch', { name: /Chave virtual/ });

  await press(ana, 'Configuração');
  await expect(ana.getByText('Ultima alteração por: Gil Teixeira')).toBeVisible();
  await press(ana, 'Fechar');

  // From here on the form can't load the stored rights. It must still show the virtual key as off
  // and not fall back to a default.
  await ana.route('**/residences/*select*', (route) => route.abort());
  await press(ana, 'Configuração');
  await expect(ana.getByText('Não foi possível carregar os dados')).toBeVisible();
  await expect(key).not.toBeChecked();
  await ana.getByRole('switch', { name: /QRCode de acesso/ }).click();
  const saves: unknown[] = [];
  ana.on('request', (request) => request.method() === 'PUT' && saves.push(request.postDataJSON()));
  await ana.getByRole('button', { name: 'Salvar' }).dblclick();
  await expect(ana.getByText('Configurações salvas com sucesso')).toBeVisible();
  // The double click led to one save, and it holds just the right that was touched. Sending the
  // others as well could overwrite stored values that the form failed to load.
  expect(saves).toEqual([{ params: { residentCanUseQRCode: false } }]);
  await press(ana, 'Configuração');
  await expect(key).not.toBeChecked();
  await press(ana, 'Fechar');

  // What was never stored counts as off elsewhere: it's stored as it is shown.
  await openPage(ana, 'ModalResidenceConfig', { residence: { _id: unit.split('/').at(-1), params: { residentCanUseQRCode: false } } });
  await press(ana, 'Salvar');
  // The listener from above is still attached, so this save becomes the second entry.
  await expect.poll(() => saves.length).toBe(2);
  // The unit was handed over with one right, and nothing was switched before saving. The save
  // still carries four, so the three others were added as they stood in the form.
  expect(Object.keys((saves[1] as { params: object }).params)).toHaveLength(4);
});
