/*
 * Opens the pickers for units and residents, and the form that creates a unit, and checks what
 * each hands back to its opener. The handle from open is polled for that result, since it arrives
 * only after the picker has been confirmed or closed. On the way the tests provoke empty searches,
 * duplicates, failed loads and lost answers, to see that a second try neither loses input nor
 * registers anything twice. Where a test needs another condo than the person's usual one, it is
 * switched on the service before signing in.
 */
import { Page } from '@playwright/test';
import { AURORA, expect, fillIn, idOf, loseAnswer, mailedLink, open, PASSWORD, press, Service, test, VILA } from './kit';

const IPE = '65a1f00000000000000000a3';

const rows = (page: Page) => page.locator('choice-row');
/** In the picker itself: until it stands, another page's search field is on top. */
const search = (page: Page, text: string) =>
  page.locator('residence-picker-modal, modal-resident-picker').getByRole('searchbox').last().fill(text);
const confirm = (page: Page) => press(page, 'Selecionar');

/**
 * Changes the person's default condo on the service, not on an open page; the tests here call it
 * before signIn.
 */
async function workIn(service: Service, person: 'ana' | 'gil', condo: string): Promise<void> {
  await service.as(person, 'PUT', `users/${await idOf(service, person)}/defaultCondo/${condo}`, {});
}

test('the gate finds a unit among many and hands it back, as a modal and as a page', async ({ service, signIn }) => {
  await workIn(service, 'gil', IPE);
  // Makes 71 units: five names that are awkward to sort and Sala 300 to Sala 365. That is more
  // than the picker shows at first, so loading on scroll can be seen.
  const names = ['12', '3', '1A', '101', '2', ...Array.from({ length: 66 }, (_, index) => `Sala ${300 + index}`)];
  await service.as(
    'gil',
    'POST',
    `condos/${IPE}/residences`,
    names.map((identification) => ({ identification, number: '1', type: 'BUSINESS' })),
  );
  const page = await signIn('gil');

  const modal = await open(page, 'ResidencePickerModal');
  await expect(rows(page)).toHaveCount(30);
  // Shorter names come first and equal lengths go by character: 2, 3, then 12, 1A, then 101. Plain
  // text order would start with 101.
  expect((await rows(page).allInnerTexts()).slice(0, 5)).toEqual(['2', '3', '12', '1A', '101'].map((name) => `${name} - Nenhum condômino`));
  // A duration of 0 jumps without animation. The method belongs to ion-content and is missing from
  // the Element type, hence the optional call; were it absent, nothing would scroll and the count
  // of 50 would fail.
  await page
    .locator('residence-picker-modal ion-content')
    .evaluate((content: Element & { scrollToBottom?(duration: number): void }) => content.scrollToBottom?.(0));
  await expect(rows(page)).toHaveCount(50);

  await confirm(page);
  await expect(page.getByText('Selecione uma residência')).toBeVisible();
  // As a regular expression this text would be invalid, for its bracket never closes. The search
  // has to take it literally and simply find nothing.
  await search(page, '[30.*');
  await expect(page.getByText('Filtrando...')).toBeVisible();
  await expect(page.getByText('Nenhum(a) unidade foi encontrada(o) por esta busca')).toBeVisible();
  // Matches without regard to case: Sala 300 to Sala 309 make ten.
  await search(page, 'SALA 30');
  await expect(rows(page)).toHaveCount(10);
  await rows(page).getByText('Sala 304').click();
  await search(page, 'SALA 31');
  await expect(rows(page).first()).toContainText('Sala 310');
  // What the search hides isn't chosen.
  await confirm(page);
  // Shows everything again, the 71 units made above and 4 others. Sala 304 is still chosen
  // although two searches came in between, so confirming now returns it.
  await search(page, '*');
  await expect(rows(page)).toHaveCount(75);
  await confirm(page);
  await expect.poll(modal.result).toMatchObject([{ identification: 'Sala 304', users: [] }]);

  const pushed = await open(page, 'ResidencePickerModal', { isMultipleSelection: true }, 'ask');
  for (const name of ['101', '12', '2']) {
    await rows(page).getByText(name, { exact: true }).click();
  }
  // A second tap takes 101 out again. What remains comes back in the order of tapping, 12 before
  // 2, and not in that of the list.
  await rows(page).getByText('101', { exact: true }).click();
  await confirm(page);
  await expect.poll(pushed.result).toMatchObject([{ identification: '12' }, { identification: '2' }]);
  await expect(page.locator('residence-picker-modal')).toHaveCount(0);
});

test('a failed load is tried again, and who may not know the people sees names alone', async ({ signIn }) => {
  const page = await signIn('davi');
  // Has no limit on times, so every attempt fails until unroute; a repeat by the page itself
  // couldn't hide the error message.
  await page.route('**/residences/identification*', (route) => route.abort());
  const picker = await open(page, 'ResidencePickerModal', { canGetResidencesWithoutCondoUser: true, condoIdParam: AURORA });
  await expect(page.getByText('Não foi possível recuperar as(os) unidades')).toBeVisible();
  await page.unroute('**/residences/identification*');
  await page.getByRole('button', { name: 'Tentar novamente' }).click();
  // toHaveText compares the whole text, so a row that also named people, or said that there are
  // none, would fail here.
  await expect(rows(page).first()).toHaveText('101A');
  await page.getByRole('button', { name: 'Fechar' }).click();
  await expect.poll(picker.result).toBeNull();
});

// Registers one test per kind of condo. The keys of values are the labels of the form's fields and
// are filled in the order given, so another kind needs just another entry.
for (const { kind, who, condo, values } of [
  { kind: 'apartments', who: 'ana', condo: AURORA, values: { 'Número*': '901', 'Bloco*': 'C', 'Identificação*': '901C' } },
  { kind: 'houses', who: 'morador1', condo: VILA, values: { 'CEP*': '80240000', 'Número*': '9', 'Identificação*': 'Casa 9' } },
  {
    kind: 'offices',
    who: 'gil',
    condo: IPE,
    values: { 'Número*': '9', 'Identificação*': 'Sala 9', 'Telefone 1': '11987654321', 'Email 1': 'Sala@Nove.com' },
  },
]) {
  test(`a manager of ${kind} creates one, once`, async ({ service, signIn }) => {
    // Only this person has to be moved to another condo. The comparison also narrows who to a name
    // that workIn accepts.
    if (who === 'gil') {
      await workIn(service, who, condo);
    }
    const page = await signIn({ email: `${who}@moradix.test`, password: PASSWORD });
    const create = page.getByRole('button', { name: 'Criar', exact: true });
    // Serves both rounds, with the same values. It checks that Criar is disabled on the empty
    // form, which shows that the form starts afresh each time.
    const openFilled = async () => {
      const modal = await open(page, 'CreateResidenceModal');
      await expect(create).toBeDisabled();
      for (const [label, value] of Object.entries(values)) {
        await fillIn(page, label, value);
      }
      return modal;
    };
    const modal = await openFilled();
    if (kind === 'houses') {
      // The test never types the street for a house. It has to fill itself in from the CEP, and
      // the wait keeps the form from being sent without it.
      await expect(page.getByRole('textbox', { name: 'Rua*' })).not.toHaveValue('');
    }
    // The second tap meets a form that is being sent.
    await create.dblclick();
    await expect.poll(modal.result).toMatchObject({ _id: expect.any(String), identification: values['Identificação*'] });

    // The same identification a second time must be refused, and the form has to keep what was
    // typed so that it can be corrected.
    await openFilled();
    await create.click();
    await expect(page.getByText(/^Já existe um\(a\) .* com essa identificação/)).toBeVisible();
    await expect(page.getByRole('textbox', { name: 'Identificação*' })).toHaveValue(values['Identificação*']);
  });
}

test('a resident registers the home that is missing and gets it back as its owner', async ({ service, signIn }) => {
  await workIn(service, 'ana', VILA);
  const page = await signIn('ana');
  const picker = await open(page, 'ResidencePickerModal', { canCreateResidence: true });
  await search(page, 'Casa 77');
  await page.getByRole('button', { name: 'Cadastrar casa' }).click();
  for (const [label, value] of Object.entries({
    'CEP*': '13076-000',
    'Rua*': 'Rua das Palmeiras',
    'Número*': '77',
    'Identificação*': 'Casa 77',
  })) {
    await fillIn(page, label, value);
  }
  // The first sending goes through loseAnswer, so Criar is pressed twice. The second press must
  // hand back the home instead of reporting its name as taken.
  await page.route('**/residences?once=*', loseAnswer, { times: 1 });
  await page.getByRole('button', { name: 'Criar', exact: true }).click();
  await page.getByRole('button', { name: 'Criar', exact: true }).click();
  await expect.poll(picker.result).toMatchObject([{ identification: 'Casa 77', voter: { firstName: 'Ana' } }]);
  // With $populate the homes come as objects instead of ids, which the comparison by
  // identification needs.
  const { residencesVoter } = (await service.as('ana', 'GET', 'users/me?$populate=residencesVoter')) as { residencesVoter: object[] };
  expect(residencesVoter).toContainEqual(expect.objectContaining({ identification: 'Casa 77' }));
});

test('the manager finds nobody, registers the person with a unit, and the person gets in by the mail', async ({
  service,
  signIn,
  newPhone,
}) => {
  const page = await signIn('ana');
  const picker = await open(page, 'ModalResidentPicker');
  // Two characters, one below the minimum of 3.
  await search(page, 'zé');
  await expect(page.getByText('O nome do condômino deve ter no mínimo 3 caracteres')).toBeVisible();
  // The open parenthesis would break a regular expression; here it has to count as plain text that
  // matches nobody, so that the invitation is offered.
  await search(page, 'zélia (p');
  await page.getByRole('button', { name: 'Convidar condômino' }).click();

  await fillIn(page, 'Nome completo *', '');
  await page.getByRole('button', { name: 'Salvar' }).click();
  await expect(page.getByText('* Nome e sobrenome são obrigatórios.')).toBeVisible();
  // The two spaces are deliberate: the person returned at the end has a clean first and last name.
  await fillIn(page, 'Nome completo *', 'Zélia  Prates');
  await fillIn(page, 'E-mail *', 'carla@moradix.test');
  await page.getByRole('button', { name: 'Salvar' }).click();
  await expect(page.getByText('Este usuário já está cadastrado em seu(sua) condomínio.')).toBeVisible();
  await page.getByRole('button', { name: 'Ok' }).click();

  await fillIn(page, 'E-mail *', 'zelia@moradix.test');
  await page.getByText('Selecionar unidade...').click();
  await rows(page).getByText('303B').click();
  await confirm(page);
  await expect(page.getByText('Condômino apenas')).toBeInViewport();
  await page.getByText('Condômino apenas').click();
  // The first sending goes through loseAnswer and the message is dismissed before saving again.
  // This second try must not be refused like the address of carla above.
  await page.route('**/users/?once=*', loseAnswer, { times: 1 });
  await press(page, 'Salvar');
  await press(page, 'Ok');
  await press(page, 'Salvar');

  await rows(page).getByText('Zélia Prates').click();
  await confirm(page);
  await expect.poll(picker.result).toMatchObject({ firstName: 'Zélia', lastName: 'Prates' });

  const phone = await newPhone();
  // The mailed link already has a query, so the setting is appended with an ampersand. It turns
  // off Ionic's animations on this phone.
  await phone.goto(`${await mailedLink(service, 'zelia@moradix.test')}&ionic:animated=false`);
  await expect(phone.getByText('Boas-vindas, Zélia! Ana')).toBeVisible();
  await fillIn(phone, 'Senha', 'segredo1');
  await press(phone, 'Entrar');
  // What the manager didn't know is asked of the person.
  await expect(phone.getByRole('textbox', { name: 'Nome completo' })).toHaveValue('Zélia Prates');
  const zelia = (await service.as('ana', 'GET', `condos/${AURORA}/residences?identification=303B&$populate=users`)) as {
    users: { firstName: string }[];
  }[];
  expect(zelia[0]!.users).toContainEqual(expect.objectContaining({ firstName: 'Zélia' }));
});
