/*
 * Covers what belongs to a unit: dependents, pets, vehicles, documents and emergency contacts, as
 * seen by the household, the gate, the management and a neighbour. Forms are filled in through the
 * browser, while `service.as` plays the colleague who changes the same data meanwhile or checks
 * what the server holds. Routes make uploads and downloads hang or fail at a chosen moment; one
 * without `times` stays in force until it is removed, so later steps depend on that clean-up.
 * `list`, `add` and `openForm` build on each other to reach the right list among several alike.
 */
import { Page } from '@playwright/test';
import sharp from 'sharp';
import { attach, choose, expect, fillIn, loseAnswer, onTop, press, tap, test, tile, unitNamed } from './kit';

/**
 * The lists share one element name and differ by heading only. The heading is looked for inside
 * each of them.
 */
const list = (page: Page, name: string) => page.locator('household-list').filter({ has: page.getByRole('heading', { name }) });
const add = (page: Page, name: string) => list(page, name).getByRole('button', { name: 'Adicionar' }).click();

/**
 * Waiting for the form keeps the next step from acting on the list below, which has an "Adicionar"
 * button too.
 */
async function openForm(page: Page, name: string): Promise<void> {
  await add(page, name);
  await expect(page.locator('household-form')).toBeVisible();
}

/**
 * Three times as high as wide, so a square on screen can't come from the picture's own
 * proportions.
 */
const portrait = () =>
  sharp({ create: { width: 300, height: 900, channels: 3, background: '#b36' } })
    .jpeg()
    .toBuffer();

test('a household registers a daughter, a dog and a car', async ({ signIn }) => {
  const bruno = await signIn('bruno');
  await tile(bruno, 'Minhas unidades').click();

  await openForm(bruno, 'Dependentes');
  await press(bruno, 'Adicionar');
  await expect(bruno.getByText('Preencha os campos obrigatórios.')).toBeVisible();
  // A locator is evaluated anew at each use, so this one can be declared now and follows the
  // button as it is enabled and disabled.
  const save = onTop(bruno).getByRole('button', { name: 'Adicionar' });
  const picture = { name: 'lia.jpg', mimeType: 'image/jpeg', buffer: await portrait() };
  // A handler that neither continues nor aborts leaves the request hanging, which gives time to
  // press cancel. With `times: 1` the next upload goes to the handler below.
  await bruno.route(/files\/upload/, () => undefined, { times: 1 });
  await attach(bruno, 'Alterar imagem', picture);
  await press(bruno, 'Cancelar envio');
  await expect(save, 'without the picture that hangs').toBeEnabled();
  // The check runs while the request is held, the one moment at which the button is sure to have
  // to wait. The upload goes on only after it has passed.
  await bruno.route(/files\/upload/, async (route) => {
    await expect(save, 'the form waits for the picture').toBeDisabled();
    await route.continue();
  });
  await attach(bruno, 'Alterar imagem', picture);
  await fillIn(bruno, 'Nome:', 'Lia Carvalho');
  // The picker is confirmed with the date it suggests. The age therefore isn't fixed, and the row
  // is only expected to contain "anos".
  await tap(bruno, 'Data de nascimento');
  await press(bruno, 'Selecionar');
  await fillIn(bruno, 'Telefone', '41987651234');
  const face = onTop(bruno).getByRole('button', { name: 'Escolher imagem' }).locator('img');
  await expect(face).toHaveAttribute('src', /files/);
  // The 300 by 900 picture has to fill a square of 128, not shrink to a strip or stretch the form.
  expect(await face.boundingBox(), 'an upright portrait').toMatchObject({ width: 128, height: 128 });
  await press(bruno, 'Adicionar');
  // The list may have been read anew by then, which masks it.
  await expect(list(bruno, 'Dependentes').locator('record-row').first()).toContainText(/Lia Carvalho.*\(41\) 9\S+1234.* anos/s);

  await openForm(bruno, 'Pets');
  await fillIn(bruno, 'Nome:', 'Bidu');
  await choose(bruno, 'Espécie', 'Cão');
  await press(bruno, 'Adicionar');
  await expect(list(bruno, 'Pets').locator('record-row').first()).toContainText('Bidu - Cão');

  await openForm(bruno, 'Veículos');
  await press(bruno, 'Adicionar');
  // Brand, plate, chassis and model are asked for in the order of the form. The colour isn't among
  // them, so it may stay empty.
  await expect(onTop(bruno).getByRole('alert').filter({ hasText: '*' })).toHaveText([
    '* Marca é obrigatória',
    '* Placa é obrigatório',
    '* Chassi é obrigatório',
    '* Modelo é obrigatório',
  ]);
  await choose(bruno, 'Marca', 'FIAT');
  // Typed in small letters with a hyphen, it has to end up as BRX4E56 in the row. A plate also
  // makes the chassis number optional, so that message disappears.
  await fillIn(bruno, 'Placa:', 'brx-4e56');
  await expect(bruno.getByText('* Chassi é obrigatório')).toHaveCount(0);
  await fillIn(bruno, 'Modelo:', 'Mobi');
  await choose(bruno, 'Cor:', 'Azul');
  await press(bruno, 'Adicionar');
  await expect(list(bruno, 'Veículos').locator('record-row').first()).toContainText('BRX4E56FIAT - Mobi - AZUL');
});

test('the gate finds in the registers what a household has, the neighbour does not', async ({ signIn, service }) => {
  const caio = await signIn('caio');
  // Each search term is a part of what it should find, in small letters: "ayb" for the plate
  // AYB4C21, for example.
  for (const [register, typed, row] of [
    ['Dependentes', 'cla', /Clara Lima.*101A/s],
    ['Pets', 'ming', /Gato - Mingau.*101A/s],
    ['Veículos', 'ayb', /AYB4C21 - Fit.*101A/s],
  ] as const) {
    await tile(caio, register).click();
    // A fourth row proves that the full list has arrived. Without this wait, a single row after
    // typing might be a list still loading.
    await expect(onTop(caio).locator('record-row').nth(3)).toBeVisible();
    await onTop(caio).getByRole('searchbox').fill(typed);
    await expect(onTop(caio).locator('record-row')).toHaveText([row]);
    // `force` skips Playwright's checks that the element can be clicked, because the row need not
    // react here. No menu may open for the gate.
    await onTop(caio).locator('record-row .record').click({ force: true });
    await expect(caio.locator('ion-action-sheet')).toHaveCount(0);
    await expect(onTop(caio).getByRole('button', { name: 'Adicionar' })).toHaveCount(0);
    if (register === 'Dependentes') {
      await press(caio, 'Ver detalhes do dependente');
      await press(caio, 'Mostrar Telefone');
      await expect(onTop(caio).getByText('41991234567')).toBeVisible();
      // Once the phone is shown there is nothing left to reveal: the CPF, which the management can
      // uncover, isn't offered to the gate.
      await expect(onTop(caio).getByRole('button', { name: /Editar|Remover|Mostrar/ })).toHaveCount(0);
      await press(caio, 'Voltar');
    }
    await press(caio, 'Voltar');
  }
  // The server itself has to refuse Carla, since hiding the registers in the app wouldn't keep her
  // from asking for them. The status is looked for in the error's message.
  for (const register of ['dependents', 'pets', 'vehicles']) {
    await expect(service.as('carla', 'GET', `${await unitNamed(service, '101A')}/${register}`)).rejects.toThrow('403');
  }
});

// The details come masked. Saving must send what was really changed, and must never store
// asterisks over the values that stayed hidden.
test('the management changes one revealed value of a dependent and leaves the masked ones alone', async ({ signIn, service }) => {
  const ana = await signIn('ana');
  await tile(ana, 'Dependentes').click();
  await onTop(ana).getByText('Clara Lima').click();
  await press(ana, 'Ver detalhes do dependente');
  await press(ana, 'Mostrar Telefone');
  await expect(onTop(ana).getByText('41991234567')).toBeVisible();
  await press(ana, 'Editar');
  await fillIn(ana, 'Nome:', 'Clara Lima Prado');
  // A number that still has asterisks in it counts as incomplete and is turned down, so a
  // half-edited mask can't be saved.
  await fillIn(ana, 'Telefone', '(41) 9****-0000');
  await press(ana, 'Atualizar');
  await expect(onTop(ana).getByText('* Preencha o número completo')).toBeVisible();
  // This brings the real number into the field, formatted: 41991234567 becomes (41) 99123-4567.
  await press(ana, 'Editar telefone');
  await expect(onTop(ana).getByRole('textbox', { name: 'Telefone' })).toHaveValue('(41) 99123-4567');
  await fillIn(ana, 'Telefone', '41900001111');
  await press(ana, 'Atualizar');
  await expect(onTop(ana).getByRole('heading', { name: 'Clara Lima Prado' })).toBeVisible();
  // The CPF was masked throughout the edit, so finding all its digits shows that saving left it
  // alone.
  await press(ana, 'Mostrar CPF');
  await expect(onTop(ana).getByText('39053344705')).toBeVisible();
  const [{ _id }] = (await service.as('ana', 'GET', `${await unitNamed(service, '101A')}/dependents`)) as { _id: string }[];
  // Dependents are read below the condo, not below the unit: `…/residences/<id>` becomes
  // `…/dependents`, followed by the dependent's own id.
  const path = `${(await unitNamed(service, '101A')).replace(/residences.*/, 'dependents')}/${_id}/lgpd`;
  expect(await service.as('ana', 'GET', `${path}/phone`)).toEqual({ phone: '41900001111' });
  expect(await service.as('ana', 'GET', `${path}/birthDate`)).toEqual({ birthDate: '2014-06-09' });

  await press(ana, 'Remover');
  await press(ana, 'Sim');
  // Waiting for another dependent shows that the list is back and filled. On an empty page the
  // check below would pass without proving anything.
  await expect(onTop(ana).getByText('Dona Iracema Menezes')).toBeVisible();
  await expect(onTop(ana).getByText('Clara Lima Prado')).toHaveCount(0);
});

test('a contract goes up and comes down, and either can be stopped', async ({ signIn }) => {
  const bruno = await signIn('bruno');
  await tile(bruno, 'Minhas unidades').click();
  const documents = list(bruno, 'Documentos');
  const upload = async (name: string) => {
    // A PDF header of 9 bytes followed by 300,000 spaces gives the upload some size; nothing here
    // needs a readable document.
    const buffer = Buffer.concat([Buffer.from('%PDF-1.4\n'), Buffer.alloc(300_000, 32)]);
    // The wait has to start before the click, or the event could fire with nobody listening. It is
    // awaited only once the dialog has been asked for.
    const chooser = bruno.waitForEvent('filechooser');
    await add(bruno, 'Documentos');
    await press(bruno, 'Do arquivo');
    await (await chooser).setFiles({ name: 'contrato.pdf', mimeType: 'application/pdf', buffer });
    // Confirming without a name has to be refused first, so each upload passes through this check
    // before the name is typed.
    await press(bruno, 'Confirmar');
    await expect(bruno.getByText('Preencha o nome do arquivo').first()).toBeVisible();
    await bruno.getByPlaceholder('Digite aqui').fill(name);
    await press(bruno, 'Confirmar');
  };

  // Starts as an empty function and is replaced by the route's `resolve` as soon as an upload
  // arrives, so calling it lets the held request go on.
  let proceed = () => undefined as void;
  await bruno.route('**/files/upload', async (route) => {
    await new Promise<void>((resolve) => (proceed = resolve));
    // By the time it is released, the browser has given up this request. Continuing it may then
    // fail, which mustn't fail the test.
    await route.continue().catch(() => undefined);
  });
  await upload('Engano');
  await expect(documents.getByText('Engano')).toBeVisible();
  await documents.getByRole('button', { name: 'Cancelar envio' }).click();
  await expect(documents).toContainText('Esta(e) unidade não possui documentos');
  // The route goes first, so the next upload isn't held as well. Only then is the waiting handler
  // released.
  await bruno.unrouteAll({ behavior: 'ignoreErrors' });
  proceed();
  await bruno.route('**/residences/*/documents', loseAnswer, { times: 1 });
  await upload('Contrato de locação');
  // A list with one text demands exactly one row, so the trouble on the way mustn't leave the
  // document there twice.
  await expect(documents.locator('record-row')).toHaveText(['Contrato de locação']);

  // The download never gets an answer, which keeps it running long enough to try a second one and
  // to cancel it.
  await bruno.route(/\/files\/\w+\.pdf/, () => undefined);
  await press(bruno, 'Abrir Contrato de locação');
  await expect(bruno.getByText('Baixando arquivo...')).toBeVisible();
  await press(bruno, 'Abrir Contrato de locação');
  await expect(bruno.getByText('Aguarde o término do download atual')).toBeVisible();
  await bruno.locator('ion-toast').getByRole('button', { name: 'Cancelar' }).click();
  await expect(bruno.getByText('Baixando arquivo...')).toHaveCount(0);
  await bruno.unrouteAll({ behavior: 'ignoreErrors' });
  await press(bruno, 'Abrir Contrato de locação');
  await expect(bruno.getByText('Deseja abrir o arquivo?')).toBeVisible();
  // Listening begins before the press, for the same reason as with the file chooser.
  const opened = bruno.context().waitForEvent('page');
  await press(bruno, 'Abrir');
  // A `blob:` address means that the page opens the bytes it has downloaded instead of sending the
  // new tab to the server.
  expect((await opened).url()).toMatch(/^blob:/);
});

test('emergency contacts keep their order, and what others of the household add meanwhile', async ({ service, signIn }) => {
  const bruno = await signIn('bruno');
  await tile(bruno, 'Minhas unidades').click();
  const contacts = list(bruno, 'Contatos de emergência').locator('record-row strong');
  await expect(contacts).toHaveText(['Regina Lima', 'Dr. Paulo Nunes']);
  const unit = await unitNamed(service, '101A');
  const { emergencyContacts } = (await service.as('ana', 'GET', unit)) as { emergencyContacts: object[] };
  const added = { name: 'Tio Jorge', phone: '(41) 99123-0000', parentage: 'Tio' };
  // The request replaces the whole list, so the existing contacts go along with the new one.
  // Bruno's page was read before this, and his own save mustn't drop Tio Jorge.
  await service.as('ana', 'PUT', `${unit}/emergency-contacts`, { emergencyContacts: [...emergencyContacts, added] });
  await openForm(bruno, 'Contatos de emergência');
  await fillIn(bruno, 'Nome:', 'Vizinha Carla');
  // Nine digits are too few; the eleven typed below, area code included, are accepted.
  await fillIn(bruno, 'Telefone', '419912345');
  await press(bruno, 'Adicionar');
  await expect(bruno.getByText('* Telefone inválido')).toBeVisible();
  await fillIn(bruno, 'Telefone', '41991234567');
  let sent = 0;
  // `Number` turns the condition into 1 or 0, so only the PUTs for emergency contacts are counted.
  // The listener has to be in place before the double click.
  bruno.on('request', (request) => (sent += Number(request.method() === 'PUT' && request.url().includes('/emergency-contacts'))));
  // Two clicks in a row must lead to one request and one new contact.
  await onTop(bruno).getByRole('button', { name: 'Adicionar' }).dblclick();
  await expect(contacts).toHaveText(['Regina Lima', 'Dr. Paulo Nunes', 'Tio Jorge', 'Vizinha Carla']);
  expect(sent).toBe(1);
  await contacts.nth(1).click();
  await press(bruno, 'Editar contato de emergência');
  await fillIn(bruno, 'Nome:', 'Dra. Paula Nunes');
  // Ana corrects the phones while Bruno has the old ones in his form, and her list leaves out
  // Vizinha Carla.
  const corrected = emergencyContacts.map((one) => ({ ...one, phone: '(41) 99000-1111' }));
  await service.as('ana', 'PUT', `${unit}/emergency-contacts`, { emergencyContacts: [...corrected, added] });
  await press(bruno, 'Atualizar');
  // Both changes survive: the name is Bruno's and the phone Ana's. Vizinha Carla, whom Ana left
  // out, isn't brought back by his save.
  await expect(contacts).toHaveText(['Regina Lima', 'Dra. Paula Nunes', 'Tio Jorge']);
  await expect(list(bruno, 'Contatos de emergência').locator('record-row').nth(1)).toContainText('(41) 99000-1111');
  // Nobody else goes in place of one whom a colleague was faster to remove, though they share a phone.
  await contacts.first().click();
  const paula = { ...corrected[1], name: 'Dra. Paula Nunes' };
  await service.as('ana', 'PUT', `${unit}/emergency-contacts`, { emergencyContacts: [paula, added] });
  // His menu for Regina is still open when she leaves the list. Waiting for that makes sure that
  // the removal is aimed at somebody already gone.
  await expect(bruno.getByText('Regina Lima')).toHaveCount(0);
  await press(bruno, 'Remover contato de emergência');
  await press(bruno, 'Sim');
  await expect(bruno.getByText('Excluindo...')).toBeHidden();
  await expect(contacts).toHaveText(['Dra. Paula Nunes', 'Tio Jorge']);
});
