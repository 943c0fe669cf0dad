/*
 * Takes one report between neighbours through its whole life, then searches, edits and deletes in
 * the list. Each signed-in person gets a separate window, while `service.as` reads or writes the
 * same records directly, to check what the pages don't show. In the first test the order matters:
 * Bruno creates the report, Carla views it, and Ana then finds Carla in the record of views before
 * closing it.
 */
import { Page, Route } from '@playwright/test';
import { attach, AURORA, expect, fillIn, loseAnswer, Person, press, tap, test } from './kit';

const OCCURRENCES = `condos/${AURORA}/occurrences`;

/**
 * A locator is resolved anew at each use, so `cards(page).first()` means whatever card is on top
 * at that moment, not the one that was there when it was built.
 */
const cards = (page: Page) => page.locator('private-card');

async function openList(page: Page): Promise<void> {
  await tap(page, 'Ocorrências');
  await expect(page.locator('page-privates')).toBeVisible();
}

test('a resident reports something to chosen neighbours, and the management closes it for good', async ({ signIn, service }) => {
  // The title has a dot and an unclosed parenthesis, which mean something else in a search
  // pattern, and a tag that has to appear on the card as plain characters.
  const title = 'Portão a.c( <b>aberto</b>';
  // If the description were rendered as markup, the image tag would vanish from the text and the
  // comparison on Carla's card would fail.
  const description = '<img src=x onerror="document.title = 1">\nFicou aberto a noite toda.';
  const bruno = await signIn('bruno');
  await openList(bruno);
  await press(bruno, 'Criar ocorrência');
  // Two characters count as no title: the same message appears as for a missing one.
  await fillIn(bruno, 'Título', 'ab');
  await press(bruno, 'Criar');
  await expect(bruno.getByText('* Título é obrigatório')).toBeVisible();
  await expect(bruno.getByText('* Descrição é obrigatória')).toBeVisible();
  await fillIn(bruno, 'Título', title);
  await fillIn(bruno, 'Descrição', description);

  await expect(bruno.getByText('Apenas Síndico e Administradores')).toBeVisible();
  await press(bruno, 'Unidade');
  await expect(bruno.getByText('101B', { exact: true })).toBeVisible();
  // 101A is Bruno's own unit and isn't offered to him. The wait for 101B comes first, because a
  // count of zero would also hold for a list not yet loaded.
  await expect(bruno.getByText('101A', { exact: true })).toHaveCount(0);
  await tap(bruno, '202B');
  await press(bruno, 'Selecionar');
  await press(bruno, 'Condômino');
  await bruno.locator('modal-resident-picker').getByRole('searchbox').fill('davi sou');
  await bruno.getByText('Davi Souza').click();
  await press(bruno, 'Selecionar');
  await expect(bruno.getByRole('button', { name: 'Remover Davi Souza' })).toBeVisible();
  await expect(bruno.getByText('Apenas')).toHaveCount(0);

  // The handler is just `resolve`, so the upload is caught and held until the test continues it.
  // That leaves time to see that "Criar" stays disabled. The route has to be in place before the
  // file is attached.
  const upload = new Promise<Route>((resolve) => void bruno.route('**/files/upload*', resolve));
  await attach(bruno, 'Adicione um arquivo', 'src/assets/img/logo.png');
  const create = bruno.getByRole('button', { name: 'Criar', exact: true });
  await expect(create).toBeDisabled();
  await (await upload).continue();
  await expect(create).toBeEnabled();

  // Only the POST goes to `loseAnswer`; other requests to the same address pass. The form must
  // keep its text for a second press, and the empty `twins` below demands that both presses leave
  // one record.
  await bruno.route(/\/occurrences(\?|$)/, (route) => (route.request().method() === 'POST' ? loseAnswer(route) : route.continue()));
  await create.click();
  await press(bruno, 'Ok');
  await expect(bruno.getByRole('textbox', { name: 'Descrição' })).toHaveValue(description);
  await bruno.unrouteAll();
  await create.click();
  await expect(bruno.getByText('Ocorrência criada com sucesso')).toBeVisible();
  await expect(cards(bruno).first()).toContainText(title);

  const carla = await signIn('carla');
  await openList(carla);
  const received = cards(carla).first();
  await expect(received.getByRole('heading')).toHaveText(title);
  await expect(received.locator('.description')).toHaveText(description);
  await expect(received).toContainText(/Bruno Carvalho - 101A.*Residência\(s\):202BCondômino:Davi Souza/s);
  await expect(received.getByRole('button', { name: /^Abrir/ })).toBeVisible();
  await expect(received.getByRole('button', { name: /Opções|Encerrar/ })).toHaveCount(0);
  // Encoding is needed because the title contains spaces, angle brackets and a slash.
  const find = async (person: Person) =>
    (await service.as(person, 'GET', `${OCCURRENCES}?type=PRIVATE&title=${encodeURIComponent(title)}`)) as { _id: string }[];
  // Someone who wasn't chosen gets an empty list, not an error. Davi, who was picked by name, gets
  // exactly one record.
  expect(await find('morador3')).toEqual([]);
  const [{ _id }, ...twins] = await find('davi');
  expect(twins).toEqual([]);

  const ana = await signIn('ana');
  await openList(ana);
  const card = cards(ana).first();
  await expect(card.getByText('NOVA')).toBeVisible();
  await card.getByRole('button', { name: 'Opções' }).click();
  // Opening the options is enough to take the "NOVA" mark off the card.
  await expect(card.getByText('NOVA')).toHaveCount(0);
  await expect(ana.getByRole('button', { name: 'Editar' })).toHaveCount(0);
  await press(ana, 'Visualizações');
  await expect(ana.locator('show-data-views')).toContainText(/Bruno Carvalho.*Carla MenezesPrimeira vez: [\d: /]+Última vez: \d/);
  await press(ana, 'Fechar');
  await card.getByRole('button', { name: 'Encerrar' }).click();
  await fillIn(ana, 'Insira os detalhes do fechamento', 'Portão consertado.');
  await press(ana, 'Salvar');
  await expect(card).toContainText(/Encerrada.*Detalhes do fechamento:Portão consertado\.Encerrado em:[\d/ :]+Encerrado por:Ana Lima/s);
  await expect(card.getByRole('button', { name: /Opções|Encerrar/ })).toHaveCount(0);

  await press(bruno, 'Voltar');
  await openList(bruno);
  await expect(cards(bruno).first()).toContainText('Portão consertado.');
  await expect(
    cards(bruno)
      .first()
      .getByRole('button', { name: /Opções|Encerrar/ }),
  ).toHaveCount(0);
  // Hiding the buttons isn't the whole rule: a direct PUT from the author is refused as well once
  // the record is closed.
  await expect(service.as('bruno', 'PUT', `${OCCURRENCES}/${_id}`, { title: 'x' })).rejects.toThrow('RECORD_CLOSED');
});

test('the list is searched by text, status and unit, and its cards can be edited and deleted', async ({ signIn, service }) => {
  const { residencesUser } = (await service.as('bruno', 'GET', 'users/me')) as { residencesUser: string[] };
  const { _id: carla } = (await service.as('carla', 'GET', 'users/me')) as { _id: string };
  // These fields serve twice: they fill both posts, and after the edit they are the expected
  // result, so changing the title must leave description, unit and viewers as they were.
  const details = { description: 'No corredor', residence: residencesUser[0], viewers: { users: [carla], residences: [] } };
  const post = (title: string) => service.as('bruno', 'POST', OCCURRENCES, { type: 'PRIVATE', title, ...details });
  // The titles differ in one character. If the dot in "a.c(" matched any character, the search
  // below would find two cards instead of one.
  await post('Lâmpada a.c(');
  await post('Lâmpada abc(');

  const ana = await signIn('ana');
  await openList(ana);
  // Five are the two posted above plus three that were there before.
  await expect(cards(ana)).toHaveCount(5);
  await press(ana, 'Buscar ocorrências');
  // Capitals and the missing accent must not matter, while the dot and the parenthesis are taken
  // literally.
  await ana.getByRole('searchbox').fill('LAMPADA a.c(');
  await ana.getByText('Selecionar unidade...').click();
  await tap(ana, '101A');
  await press(ana, 'Selecionar');
  await expect(ana.locator('page-privates ion-item').getByText('101A')).toBeVisible();
  await press(ana, 'Buscar');
  await expect(cards(ana)).toHaveCount(1);
  await press(ana, 'Buscar ocorrências');
  await ana.locator('ion-select').click();
  await ana.getByRole('radio', { name: 'Fechadas' }).click();
  await press(ana, 'Selecionar');
  await press(ana, 'Buscar');
  await expect(ana.getByText('Não existe nenhuma ocorrência criada')).toBeVisible();
  await press(ana, 'Buscar ocorrências');
  await press(ana, 'Resetar');
  await expect(cards(ana)).toHaveCount(5);

  const bruno = await signIn('bruno');
  await openList(bruno);
  // "Lâmpada abc(" was posted last and is on top. Once it's renamed and deleted, this same locator
  // points at "Lâmpada a.c(", which the last line expects.
  const first = cards(bruno).first();
  await first.getByRole('button', { name: 'Opções' }).click();
  await press(bruno, 'Editar');
  await fillIn(bruno, 'Título', 'Lâmpada queimada');
  await press(bruno, 'Salvar');
  await expect(first).toContainText('Lâmpada queimada');
  // `toMatchObject` with an array also compares its length, so exactly one record may carry the
  // new title.
  expect(await service.as('ana', 'GET', `${OCCURRENCES}?title=Lâmpada queimada`)).toMatchObject([details]);
  await first.getByRole('button', { name: 'Opções' }).click();
  await press(bruno, 'Apagar');
  await press(bruno, 'Apagar');
  await expect(first).toContainText('Lâmpada a.c(');
});
