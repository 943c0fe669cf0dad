/*
 * Follows units through their changes of residents and owners on the residence page, often with a
 * second phone that must show the change untouched. A person's rows there tell the roles: one for
 * an owner or a resident, two for somebody who is both, which is what many of the counts rest on.
 * Whether owners may let people in by themselves is a setting of the condo, so tests that need it
 * call openCondo before anybody signs in. Failures are staged by aborting requests just before the
 * tap that sends them.
 */
import { Page } from '@playwright/test';
import { AURORA, expect, fillIn, idOf, onTop, press, Service, test, tile, unitNamed } from './kit';

/**
 * Searches the whole page, owner and residents alike, so a name can match twice. Checks that need
 * a single element have to narrow it, as with first below.
 */
const row = (page: Page, name: string) => page.locator('residence-page person-row').filter({ hasText: name });

async function menu(page: Page, entry: string | RegExp): Promise<void> {
  await press(page, 'Opções');
  await page.locator('ion-popover').getByText(entry).click();
}

/**
 * Ends with the picker's own confirmation. Any question that follows, such as the one about
 * replacing the owner, is left to the caller.
 */
async function choose(page: Page, name: string): Promise<void> {
  await page.getByPlaceholder('Busque o condômino').fill(name);
  await page.locator('modal-resident-picker').getByText(name).click();
  await press(page, 'Selecionar');
}

/** From now on owners let people in by themselves. */
async function openCondo(service: Service): Promise<void> {
  // Without this setting a new resident is a request to the administration, as the test without
  // openCondo shows.
  await service.as('ana', 'PUT', `condos/${AURORA}`, { params: { newUsers: 'NO_NEED_REQUEST' } });
}

test('an owner lets somebody in, hands the unit over, and both phones know it at once', async ({ signIn, service }) => {
  await openCondo(service);
  const [bruno, carla] = await Promise.all([signIn('bruno'), signIn('carla')]);

  await tile(bruno, 'Minhas unidades').click();
  await menu(bruno, 'Adicionar unidade');
  await bruno.locator('residence-picker-modal').getByText('202B').click();
  await press(bruno, 'Selecionar');
  await expect(bruno.getByText('Aguardando aprovação de algum administrador ou do proprietário da(o) unidade.')).toBeVisible();
  await press(bruno, 'Opções');
  // A list must match completely: while the request is pending, adding a unit is the one entry in
  // the menu.
  await expect(bruno.locator('ion-popover ion-item')).toHaveText(['Adicionar unidade']);
  await expect(bruno.locator('ion-popover')).toBeVisible();
  await bruno.keyboard.press('Escape');

  await expect(tile(carla, 'Minhas unidades')).toContainText('1');
  await tile(carla, 'Minhas unidades').click();
  await expect(row(carla, 'Bruno Carvalho')).toBeVisible();
  const approvals: string[] = [];
  // Listens before the double tap, so that no request is missed. The count is read only after the
  // question and the list of requests are gone, and must then be 1.
  carla.on('request', (request) => request.url().endsWith('/approve') && approvals.push(request.url()));
  await row(carla, 'Bruno Carvalho').getByRole('button', { name: 'Aceitar' }).dblclick();
  await expect(carla.locator('ion-alert')).toContainText('Você realmente deseja adicionar o condômino Bruno Carvalho na(o) unidade 202B?');
  await press(carla, 'Sim');
  await expect(carla.getByText('Solicitações:')).toHaveCount(0);
  await expect(carla.locator('ion-alert')).toHaveCount(0);
  expect(approvals).toHaveLength(1);
  await expect(row(bruno, 'Bruno Carvalho')).toBeVisible();

  await press(carla, 'Alterar');
  await choose(carla, 'Bruno Carvalho');
  await expect(carla.locator('ion-alert')).toContainText('Carla Menezes deixará de ser o proprietário.');
  await press(carla, 'Sim');
  await expect(carla.getByRole('button', { name: 'Alterar' })).toHaveCount(0);
  // Bruno is now owner as well as resident, hence two rows. Carla's button for changing the owner
  // goes, and the same button appears on his phone.
  await expect(row(carla, 'Bruno Carvalho')).toHaveCount(2);
  await expect(bruno.getByRole('button', { name: 'Alterar' })).toBeVisible();

  // This route stays for the rest of the test, so switching off the panic events can't succeed;
  // only the message about it is checked.
  await carla.route('**/panic-events', (route) => route.abort());
  await menu(carla, 'Desativar eventos de pânico');
  await press(carla, 'Sim');
  await expect(carla.getByText('Não foi possível desativar eventos de pânico')).toBeVisible();
  await row(bruno, 'Carla Menezes').getByRole('button', { name: 'Carla Menezes' }).click();
  await press(bruno, 'Remover');
  await press(bruno, 'Sim');
  await expect(row(bruno, 'Carla Menezes')).toHaveCount(0);
  // Her own page was still open on the unit when the new owner removed her, and it has to empty
  // itself.
  await expect(carla.getByText('Você ainda não possui um(a) unidade')).toBeVisible();

  await press(carla, 'Voltar');
  await expect(tile(carla, 'Minhas unidades').locator('ion-badge')).toHaveCount(0);
  await expect(carla.getByText('Avisos', { exact: true })).toBeVisible();
});

test('an owner who lives elsewhere loses the unit with the ownership, and a failure changes nothing', async ({ signIn, service }) => {
  await openCondo(service);
  const unit = await unitNamed(service, '104B');
  // Makes Bruno the owner of a unit he doesn't live in; his home is 101A. Ownership is thus his
  // only tie to 104B.
  await service.as('ana', 'PUT', `${unit}/users/${await idOf(service, 'bruno')}/voter`, {});

  const page = await signIn('bruno');
  await tile(page, 'Minhas unidades').click();
  const selector = page.locator('residence-page ion-select');
  await expect(selector, 'the unit that the notification is about').toContainText('104B');
  // The order matters: the loop ends on 104B, and the change of owner below acts on the unit that
  // is selected then.
  for (const [identification, owner] of Object.entries({ '101A': 'Ana Lima', '104B': 'Bruno Carvalho' })) {
    await selector.click();
    await page.getByRole('radio', { name: identification }).click();
    await expect(row(page, owner).first()).toBeVisible();
  }

  // Fails the first change only. The loop then repeats the same steps, so the second pass also
  // shows that the failure left Bruno as owner and the page usable.
  await page.route('**/voter', (route) => route.abort(), { times: 1 });
  for (const attempt of ['fails', 'works']) {
    await press(page, 'Alterar');
    await choose(page, 'Carla Menezes');
    await press(page, 'Sim');
    if (attempt === 'fails') {
      await expect(page.getByText('Não foi possível alterar o proprietário, tente novamente.')).toBeVisible();
      await press(page, 'OK');
      await expect(row(page, 'Bruno Carvalho')).toBeVisible();
    }
  }
  // With the ownership the last tie to 104B is gone, so the selection falls back to the home,
  // which is also the only choice left.
  await expect(selector).toContainText('101A');
  await selector.click();
  await expect(page.locator('ion-action-sheet').getByRole('radio')).toHaveText(['101A']);
});

test('an owner registers a tenant into the own home, and gives it away only when asked', async ({ signIn, service }) => {
  await openCondo(service);
  const page = await signIn('carla');
  await tile(page, 'Minhas unidades').click();
  // Without a role the form is saved as it stands, and the new person must land in the owner's
  // home. With a role it also checks that 202B is the only unit on offer and that plain resident
  // is preselected.
  const register = async (name: string, email: string, role?: string) => {
    await page.locator('residence-people').getByRole('button', { name: 'Adicionar' }).click();
    await page.getByPlaceholder('Busque o condômino').fill(name);
    await press(page, 'Convidar condômino');
    await fillIn(page, 'Nome completo *', name);
    await fillIn(page, 'E-mail *', email);
    if (role) {
      await page.getByText('Selecionar unidade...').click();
      await expect(page.locator('residence-picker-modal choice-row')).toHaveText([/202B/]);
      await page.locator('residence-picker-modal').getByText('202B').click();
      await press(page, 'Selecionar');
      await expect(page.getByRole('radio', { name: 'Condômino apenas' })).toBeChecked();
      await onTop(page).getByRole('radio', { name: role }).click();
    }
    await press(page, 'Salvar');
  };

  await register('Tadeu Reis', 'tadeu@moradix.test');
  // One row means resident only; Carla keeps her two rows as owner and resident.
  await expect(row(page, 'Tadeu Reis'), 'without a further choice').toHaveCount(1);
  await expect(row(page, 'Carla Menezes')).toHaveCount(2);

  await register('Zélia Prates', 'zelia@moradix.test', 'Proprietário e condômino');
  await expect(page.locator('ion-alert')).toContainText(
    'Carla Menezes deixará de ser o proprietário. Você realmente deseja definir Zélia Prates como proprietário da(o) unidade 202B?',
  );
  await press(page, 'Sim');
  // Zélia still has to be picked after the registration. The ownership was confirmed already, so
  // no second question may follow.
  await page.locator('modal-resident-picker').getByText('Zélia Prates').click();
  await press(page, 'Selecionar');
  await expect(row(page, 'Zélia Prates')).toHaveCount(2);
  await expect(page.locator('ion-alert')).toHaveCount(0);
});

test('where the administration decides, owners only ask for a new resident, be it themselves', async ({ signIn, service }) => {
  const unit = await unitNamed(service, '202B');
  // Carla stays the owner but no longer lives there, so she can ask for herself as well.
  await service.as('ana', 'DELETE', `${unit}/users/${await idOf(service, 'carla')}`);
  const page = await signIn('carla');
  await tile(page, 'Minhas unidades').click();
  for (const name of ['Carla Menezes', 'Bruno Carvalho']) {
    await press(page, 'Convidar');
    await choose(page, name);
    await expect(page.getByText('Solicitação foi enviada para a administração do seu condominio')).toBeVisible();
    await press(page, 'OK');
  }
  // Her single row is the ownership: neither request has made anybody a resident. That Bruno's
  // request exists is read from the service, as the page doesn't list him.
  await expect(row(page, 'Carla Menezes')).toHaveCount(1);
  await expect(row(page, 'Bruno Carvalho')).toHaveCount(0);
  const { residencesRequester } = (await service.as('bruno', 'GET', 'users/me')) as { residencesRequester: string[] };
  expect(residencesRequester).toHaveLength(1);
});

test('whoever has no unit creates a home of their own', async ({ signIn }) => {
  const page = await signIn('nina');
  await page.getByRole('searchbox').fill('Vila');
  await page.getByText('Vila São João').click();
  await press(page, 'Finalizar');
  await press(page, 'Selecionar casa');
  // Matches no home, which brings up the offer to register one.
  await page.getByRole('searchbox').fill('nenhuma');
  await press(page, 'Cadastrar casa');
  const form = page.locator('create-residence-modal');
  for (const [name, text] of Object.entries({
    'CEP*': '13076-000',
    'Rua*': 'Rua das Palmeiras',
    'Número*': '99',
    'Identificação*': 'Casa 99',
  })) {
    await form.getByRole('textbox', { name }).fill(text);
  }
  await press(page, 'Criar');
  // Creating the home makes her both owner and resident, so two rows.
  await expect(row(page, 'Nina Castro'), 'as its owner and resident').toHaveCount(2);
  await expect(page.locator('residence-page ion-select')).toContainText('Casa 99');
});
