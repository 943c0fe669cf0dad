/*
 * Checks the visitors' register from each side: the gate searches and corrects, the manager
 * registers, and residents pick guests. The pages show phone numbers masked, so stored reads the
 * clear values from the service, and tests compare them before and after a save. Pickers are
 * opened through the kit's open, whose result is polled for what the page hands over. The counts
 * follow on from a register of 53 visitors: 52 after one is deleted, 54 after one is added.
 */
import { Page } from '@playwright/test';
import { attach, AURORA, choose, expect, fillIn, loseAnswer, onTop, open, press, Service, tap, test } from './kit';

const REGISTER = `condos/${AURORA}/contacts`;
/**
 * Limited to the page on top, because rows of a page underneath would otherwise be counted too.
 */
const rows = (page: Page) => onTop(page).locator('button[contactRow]');
const search = (page: Page, text: string) => onTop(page).getByRole('searchbox').fill(text);

/** What the service keeps of a contact, in clear. */
async function stored(service: Service, id: string): Promise<Record<string, unknown>> {
  const [contact, phones, ids] = await Promise.all(
    ['', '/lgpd/phones?$select=phones', '/lgpd/ids?$select=ids'].map((path) => service.as('ana', 'GET', `${REGISTER}/${id}${path}`)),
  );
  // Later objects win, so the clear phones and documents replace whatever the contact itself
  // carries under these names.
  return Object.assign({}, contact, phones, ids);
}

test('the gate finds people by name, document and phone', async ({ signIn }) => {
  const page = await signIn('caio');
  await tap(page, 'Visitantes');
  await expect(onTop(page).getByText('Visitantes (53)')).toBeVisible();
  await expect(rows(page)).toHaveCount(20);
  // Scrolling to the last row is what fetches the next 20, so the list grows from 20 to 40 of the
  // 53.
  await rows(page).last().scrollIntoViewIfNeeded();
  await expect(rows(page)).toHaveCount(40);

  await press(page, 'Pesquisar');
  // Each text must lead to exactly one person: a part of a name with the last name first, the
  // beginning of a document number, or numbers written with their punctuation. "(41) 3322-1100",
  // for one, is kept as 4133221100.
  for (const text of ['claudia', 'peixoto joaq', '845123', '390.533.447-05', '(41) 3322-1100']) {
    await search(page, text);
    await expect(rows(page)).toHaveCount(1);
  }
  await expect(rows(page)).toContainText('Observação: Atende aos sábados.');
  await press(page, 'Cancelar');
  await expect(rows(page)).toHaveCount(20);
});

test('whatever the gate corrects, the rest of a contact stays', async ({ service, signIn }) => {
  const page = await signIn('caio');
  await tap(page, 'Visitantes');
  await press(page, 'Pesquisar');
  await search(page, 'joaquim');
  await expect(rows(page)).toHaveCount(1);
  const [{ _id }] = (await service.as('ana', 'GET', `${REGISTER}?firstName=Joaquim`)) as { _id: string }[];
  // Taken before any correction, as the measure for everything the form doesn't show or the gate
  // doesn't touch.
  const before = await stored(service, _id!);
  expect(before).toMatchObject({ phones: ['41988112233', '4133221100'], ids: [{}, {}], condoVehicles: [expect.any(String)] });
  await rows(page).click();
  await press(page, 'Editar visitante');
  await fillIn(page, 'Nome completo: *', 'Joaquim Peixoto Filho');
  await press(page, 'Salvar');
  await expect(rows(page)).toContainText('Joaquim Peixoto Filho - Prestador');
  // The save sets these two anew, so they are taken out and checked by themselves. All the rest
  // must equal the former contact but for the last name: the first word stays the first name, and
  // "Peixoto Filho" becomes the last.
  const { updatedAt, updatedBy, ...after } = await stored(service, _id!);
  expect(after).toEqual({ ...before, lastName: 'Peixoto Filho' });
  expect([updatedAt, updatedBy]).toEqual([expect.any(String), expect.any(String)]);

  await rows(page).click();
  await press(page, 'Editar visitante');
  await press(page, 'Editar telefone');
  // To be corrected, the number must appear in clear: 41988112233 reads (41) 98811-2233 here,
  // though the list masks it.
  await expect(onTop(page).getByRole('textbox', { name: 'Telefone:' })).toHaveValue('(41) 98811-2233');
  await fillIn(page, 'Telefone:', '41999990000');
  await onTop(page).getByRole('button', { name: 'Remover documento' }).first().click();
  await press(page, 'Adicionar');
  // With the first document removed, the RG moves up to first place and the new, empty one comes
  // last. That is why the fields are addressed by first and last below.
  await expect(onTop(page).getByRole('textbox', { name: 'Número' }).first()).toHaveValue('84512307');
  await choose(page, 'Tipo do documento', 'CNH');
  await onTop(page).getByRole('textbox', { name: 'Número' }).last().fill('01234567890');
  await press(page, 'Salvar');
  await expect(rows(page)).toContainText('(41) 9****0000');
  // The second phone, the RG and the vehicles weren't touched and must have survived the save
  // beside the new values.
  expect(await stored(service, _id!)).toMatchObject({
    phones: ['41999990000', '4133221100'],
    ids: [
      { type: 'RG', number: '84512307' },
      { type: 'DRIVER_LICENCE', number: '01234567890' },
    ],
    condoVehicles: before['condoVehicles'],
  });

  await rows(page).click();
  await press(page, 'Excluir visitante');
  await press(page, 'Sim');
  await expect(page.getByText('Visitante excluído com sucesso')).toBeVisible();
  // The search for Joaquim is still on, so an empty list means that he is gone; the full count is
  // checked after the search is closed.
  await expect(rows(page)).toHaveCount(0);
  await press(page, 'Cancelar');
  await expect(onTop(page).getByText('Visitantes (52)')).toBeVisible();
});

test('the manager registers a visitor with a picture of the document and a vehicle', async ({ service, signIn }) => {
  const page = await signIn('ana');
  await tap(page, 'Visitantes');
  await press(page, 'Novo visitante');
  // Pressed with an empty form, to see that both required fields complain before anything is
  // filled in.
  await press(page, 'Criar');
  await expect(onTop(page).getByText('* Nome é obrigatório e deve ter mais de 2 caracteres')).toBeVisible();
  await expect(onTop(page).getByText('* Tipo é obrigatório')).toBeVisible();
  await fillIn(page, 'Nome completo: *', 'Nádia Okada');
  await choose(page, 'Tipo do visitante', 'Visitante');
  await onTop(page).getByRole('button', { name: 'Adicionar', exact: true }).first().click();
  await choose(page, 'Tipo do documento', 'RG');
  await fillIn(page, 'Número', '123456789');
  await attach(page, 'Adicionar arquivo', 'src/assets/img/empty-user-picture.png');
  await expect(onTop(page).getByRole('button', { name: 'Remover arquivo' })).toBeVisible();

  await press(page, 'Adicionar');
  await choose(page, 'Marca', 'FIAT');
  await fillIn(page, 'Placa:', 'BRA2E19');
  await fillIn(page, 'Modelo:', 'Uno');
  await press(page, 'Adicionar');
  await expect(onTop(page).getByText('BRA2E19')).toBeVisible();
  // Only the first attempt loses its answer, after the service has carried it out. The second
  // press sends the same visitor again, and the count of 54 shows that just one was added to the
  // 53.
  await page.route('**/contacts?once=*', loseAnswer, { times: 1 });
  await press(page, 'Criar');
  await press(page, 'OK');
  await press(page, 'Criar');
  await expect(onTop(page).getByText('Visitantes (54)')).toBeVisible();
  const [nadia] = (await service.as('ana', 'GET', `${REGISTER}?firstName=Nádia&$populate=condoVehicles`)) as object[];
  expect(nadia).toMatchObject({ lastName: 'Okada', ids: [{ pictures: [expect.any(String)] }], condoVehicles: [{ plate: 'BRA2E19' }] });
});

test('the picker of one contact hands it over, and corrects or removes whoever is held', async ({ signIn }) => {
  const page = await signIn('caio');
  const picker = await open(page, 'CondoContactsPickerPage', {}, 'ask');
  // A long press: the button stays down until the actions appear, since letting go earlier would
  // be an ordinary click that selects the row.
  const hold = async (name: string) => {
    await rows(page).getByText(name).hover();
    await page.mouse.down();
    await onTop(page).getByRole('button', { name: 'Excluir', exact: true }).waitFor();
    await page.mouse.up();
  };
  const select = onTop(page).getByRole('button', { name: 'Selecionar' });
  await rows(page).getByText('Alice Barbosa').click();
  // The second click takes the choice back, so there is nobody to hand over and the button must be
  // disabled.
  await rows(page).getByText('Alice Barbosa').click();
  await expect(select).toBeDisabled();

  await hold('Alice Azevedo');
  await press(page, 'Excluir');
  await press(page, 'Sim');
  await expect(rows(page).getByText('Alice Azevedo')).toHaveCount(0);
  await hold('Alice Barbosa');
  await press(page, 'Editar');
  // Typed in lower case on purpose: the row and the result below expect capitals.
  await fillIn(page, 'Nome*', 'alice barbosa lima');
  await press(page, 'Atualizar');
  await rows(page).getByText('Alice Barbosa Lima').click();
  await select.click();
  await expect.poll(picker.result).toMatchObject({ firstName: 'Alice', lastName: 'Barbosa Lima', phones: [expect.stringContaining('*')] });
});

test('a resident picks the guests of the last visits, of the register and of the phone', async ({ service, signIn }) => {
  const page = await signIn('bruno');
  const picker = await open(page, 'ContactsPickerPage', {}, 'ask');
  // Pressed before anybody is chosen: the picker must stay open and ask for at least one person.
  await press(page, 'Selecionar');
  await expect(page.getByText('Selecione ao menos uma pessoa')).toBeVisible();
  await expect(onTop(page).getByText('Exibindo os últimos visitantes liberados por você.')).toBeVisible();
  await expect(rows(page)).toHaveCount(7);
  await rows(page).getByText('Emma Fischer').click();

  const importCards = async (...cards: string[]) => {
    // Waiting for the file chooser begins before the press that opens it, or the event could be
    // missed. All cards go into one file, each between its own BEGIN and END.
    const chooser = page.waitForEvent('filechooser');
    await press(page, 'Importar');
    const buffer = Buffer.from(cards.map((card) => `BEGIN:VCARD\n${card}\nEND:VCARD\n`).join(''));
    await (await chooser).setFiles({ name: 'contatos.vcf', mimeType: 'text/vcard', buffer });
  };
  // The plumber's second number: the register knows him under his whole name.
  await importCards('FN:Encanador\nTEL:+55 41 3322-1100');
  // The card says +55 41 3322-1100 and the register keeps 4133221100, so the country code mustn't
  // stand in the way. The person shown is the registered one, not the card's "Encanador".
  await expect(rows(page)).toHaveText([/Joaquim Peixoto/]);
  // His daughter answers the same phone.
  await service.as('caio', 'POST', REGISTER, { firstName: 'Beatriz', lastName: 'Peixoto', type: 'VISITOR', phones: ['4133221100'] });
  await importCards('FN:Beatriz\nTEL:41 3322-1100');
  // Two contacts now share the number, and the name on the card has to decide. Joaquim stays
  // listed from the import before.
  await expect(rows(page)).toHaveText([/Beatriz Peixoto/, /Joaquim Peixoto/]);
  await importCards('FN:Zé da Feira\nTEL:+55 41 98765-0000', 'FN:Rosa Lima\nTEL:41 98765-1111\nEMAIL:rosa@visita.test');
  // The file holds two people whom the register doesn't know, so one is picked first. The form
  // then opens with the number from the card.
  await tap(page, 'Rosa Lima');
  await expect(onTop(page).getByRole('textbox', { name: 'Celular' })).toHaveValue('(41) 98765-1111');
  await press(page, 'Criar');
  await expect(rows(page)).toHaveText([/Rosa Lima/, /Beatriz Peixoto/, /Joaquim Peixoto/]);

  await search(page, 'téo braga');
  await expect(onTop(page).getByText('Nenhum visitante encontrado. Utilize o botão abaixo para cadastrar um novo.')).toBeInViewport();
  await press(page, 'Novo visitante');
  await press(page, 'Cadastrar');
  await expect(onTop(page).getByRole('textbox', { name: 'Nome*' }), 'whom the search did not find').toHaveValue('téo braga');
  // Emptied once to see the complaint, as the form had taken its name from the search and would
  // otherwise have passed.
  await fillIn(page, 'Nome*', '');
  await press(page, 'Criar');
  await expect(onTop(page).getByText('* Nome é obrigatório')).toBeVisible();
  await fillIn(page, 'Nome*', 'téo braga');
  await choose(page, 'Tipo do contato*', 'Visitante');
  await choose(page, 'Documento', 'CPF');
  await onTop(page).getByRole('textbox', { name: 'Digite o CPF' }).fill('52998224725');
  await press(page, 'Criar');
  await expect(rows(page)).toHaveText([/Téo Braga/]);
  await press(page, 'Selecionar');
  // The result keeps the order in which people were picked, whereas the list shows the latest on
  // top. The match also requires exactly five, so nobody may appear twice, not even Joaquim, whose
  // number was imported more than once.
  await expect
    .poll(picker.result)
    .toMatchObject(['Emma', 'Joaquim', 'Beatriz', 'Rosa', 'Téo'].map((firstName) => ({ firstName, _id: expect.any(String) })));
  // Rosa came from a card: her full name must have been split in two and her e-mail kept, although
  // the test never typed either.
  expect(await service.as('caio', 'GET', `${REGISTER}?firstName=Rosa`)).toMatchObject([{ lastName: 'Lima', emails: [expect.any(String)] }]);
});
