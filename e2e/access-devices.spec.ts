/*
 * Checks in the browser how access devices are requested and decided, and how a QR code opens the
 * gate. Residents and staff work on pages of their own from signIn, so what is done on one is
 * awaited on the other, while service.as changes records on the server without a page. The steps
 * of a test build on the records and filters left by the steps before them, so their order
 * matters. Network failures are staged by routes that are set just before the press they are meant
 * for.
 */
import { Page } from '@playwright/test';
import { attach, AURORA, choose, expect, fillIn, idOf, loseAnswer, onTop, press, tap, test, unitNamed } from './kit';

const FACE = 'src/assets/img/empty-user-picture.png';
/**
 * A locator searches anew at each use, so first() and the counts follow the list as it changes. It
 * isn't narrowed to the page on top.
 */
const cards = (page: Page) => page.locator('device-request-card');

const chooseLoaded = async (page: Page, field: string, choice: string) => {
  await onTop(page).locator('app-loaded-select-field').filter({ hasText: field }).click();
  await tap(page, choice);
  await press(page, 'Selecionar');
};

/** Begins a request of Bruno's for himself. */
async function fill(page: Page, type: string): Promise<void> {
  await press(page, 'Solicitar dispositivo');
  await chooseLoaded(page, 'Condômino', 'Bruno Carvalho');
  await choose(page, 'Tipo', type);
}

/** What to do with the newest request of that kind. */
async function decide(page: Page, type: string, decision: string, reason = ''): Promise<void> {
  // New requests stand at the top of the list, so the first card with this text is the newest. The
  // text may be a part: "Tag passivo" finds "Tag passivo (veícular)".
  await cards(page).filter({ hasText: type }).first().getByRole('button', { name: 'Opções' }).click();
  await press(page, decision);
  // Filled even when no reason is given. An approval goes through with the empty text, a refusal
  // does not.
  await fillIn(page, 'informe o motivo', reason);
  await press(page, 'Continuar');
}

test('a resident asks for tags and a face, and hears at once what the staff decide', async ({ signIn }) => {
  const [bruno, ana] = await Promise.all([signIn('bruno'), signIn('ana')]);
  await tap(bruno, 'Dispositivos de acesso');
  await press(bruno, 'Filtrar');
  // This filter would hide a pending request. The new one is awaited as the first card all the
  // same, so creating it has to lift the filter.
  await choose(bruno, 'Status', 'Recusadas');
  await press(bruno, 'Buscar');
  await fill(bruno, 'Tag passivo (veícular)');
  await chooseLoaded(bruno, 'Veiculo', 'Fit - AYB4C21');
  // Found anew at each use, so it also serves the second form, for the face.
  const create = onTop(bruno).getByRole('button', { name: 'Criar' });
  // One value below and one above the range from 1 to 100. Both have to name their own limit and
  // keep the button disabled.
  for (const [quantity, error] of [
    ['0', '* É necessário informar pelo menos 1 dispositivo'],
    ['1000', '* É possível solicitar no máximo 100 dispositivos'],
  ]) {
    await fillIn(bruno, 'Informe a quantidade de dispositivos', quantity!);
    await onTop(bruno).getByPlaceholder('Informe a quantidade de dispositivos').blur();
    await expect(onTop(bruno).getByRole('alert')).toHaveText(error!);
    await expect(create).toBeDisabled();
  }
  await fillIn(bruno, 'Informe a quantidade de dispositivos', '2');
  await bruno.route('**/device-requests/?once=*', loseAnswer, { times: 1 });
  await press(bruno, 'Criar');
  await expect(onTop(bruno).getByText('Não foi possível criar a solicitação')).toBeVisible();
  await press(bruno, 'Ok');
  // Sent again after the error. The later count of 4 leaves no room for a copy: 2 requests that
  // Bruno has from the start, 1 for tags, 1 for the face.
  await press(bruno, 'Criar');
  // The s flag lets .* run across line breaks, and the parts have to come in this order.
  await expect(cards(bruno).first()).toHaveText(/Pendente.*101A.*Bruno Carvalho.*Fit - AYB4C21.*Tag passivo.*Quantidade: 2/s);

  await fill(bruno, 'Reconhecimento facial');
  await attach(bruno, 'Alterar imagem', FACE);
  await expect(create).toBeEnabled();
  // Waited for before the press, or a quick request would be missed. The list is read from a
  // similar address, so the method is checked too.
  const sent = bruno.waitForRequest((request) => request.method() === 'POST' && request.url().includes('/device-requests/'));
  await press(bruno, 'Criar');
  expect((await sent).postDataJSON()).toMatchObject({ type: 'FACIAL', picture: { _id: expect.any(String) } });
  await expect(cards(bruno)).toHaveCount(4);

  await tap(ana, 'Dispositivos de acesso');
  await ana.route('**/approve', loseAnswer, { times: 1 });
  await decide(ana, 'Tag passivo', 'Aprovar solicitação');
  // Nothing is done on Bruno's page from here on: the message and the changed card have to arrive
  // by themselves.
  await expect(bruno.getByText('2 × Tag passivo (veícular) (101A)')).toBeVisible();
  await expect(cards(bruno).filter({ hasText: 'Tag passivo' })).toHaveText(/Aprovado/);
  // The decision has led back to the home page.
  await tap(ana, 'Dispositivos de acesso');
  await expect(cards(ana).filter({ hasText: 'Reconhecimento facial' }).first().locator('app-files img')).toBeVisible();
  // A single space must count as no reason at all.
  await decide(ana, 'Reconhecimento facial', 'Recusar solicitação', ' ');
  await expect(onTop(ana).getByText('Para Recusar, uma observação é obrigatoria!')).toBeVisible();
  await press(ana, 'Ok');
  await ana.route('**/reject', (route) => route.abort(), { times: 1 });
  await decide(ana, 'Reconhecimento facial', 'Recusar solicitação', 'Foto escura');
  await press(ana, 'Ok');
  // Goes without decide, which would type the reason anew. "Foto escura" has to survive the failed
  // attempt, since it is awaited on Bruno's card.
  await cards(ana).filter({ hasText: 'Reconhecimento facial' }).first().getByRole('button', { name: 'Opções' }).click();
  await press(ana, 'Recusar solicitação');
  await press(ana, 'Continuar');
  await expect(cards(bruno).filter({ hasText: 'Reconhecimento facial' })).toHaveText(/Rejeitado.*Conclusão:.*Foto escura/s);
});

test('a request that was decided meanwhile stays so, and the list is searched', async ({ service, signIn }) => {
  const bruno = await signIn('bruno');
  await tap(bruno, 'Dispositivos de acesso');
  await expect(cards(bruno)).toHaveCount(2);
  // The id is looked up through the service because the cards don't give it away. If nothing
  // matched, taking it out of the empty list would throw here.
  const [{ _id }] = (await service.as('ana', 'GET', `condos/${AURORA}/device-requests?requestDescription[$regex]=babá`)) as {
    _id: string;
  }[];
  await cards(bruno).first().getByRole('button', { name: 'Opções' }).click();
  await press(bruno, 'Editar solicitação');
  // The form has to stand with its record before the approval is sent. Otherwise it might open
  // with the decided request, and the late refusal would go untested.
  await expect(onTop(bruno).locator('app-loaded-select-field').first()).toContainText('Bruno Carvalho');
  await service.as('ana', 'PUT', `condos/${AURORA}/device-requests/${_id}/approve`, { requestStatusDescription: 'Pode retirar' });
  await press(bruno, 'Editar');
  await expect(onTop(bruno).getByText('Este registro já foi encerrado e não pode mais ser alterado.')).toBeVisible();
  await press(bruno, 'Ok');
  await press(bruno, 'Voltar');
  await expect(cards(bruno).first()).toHaveText(/Aprovado.*Pode retirar/s);

  const caio = await signIn('caio');
  await tap(caio, 'Dispositivos de acesso');
  await expect(cards(caio)).toHaveCount(7);
  const [pending] = (await service.as('ana', 'GET', `condos/${AURORA}/device-requests?requestStatus=PENDING`)) as { _id: string }[];
  await service.as('ana', 'PUT', `condos/${AURORA}/device-requests/${pending!._id}/reject`, { requestStatusDescription: 'Sem estoque' });
  // Caio's page stays untouched after the rejection, so the card has to change without a new
  // search.
  await expect(cards(caio).filter({ hasText: 'Sem estoque' })).toContainText('Rejeitado');
  await press(caio, 'Filtrar');
  // Typed in capitals to show that case doesn't matter: "BABÁ." has to find "babá.".
  await fillIn(caio, 'Descrição', 'BABÁ.');
  await caio.route('**/device-requests/?*', (route) => route.abort(), { times: 1 });
  await press(caio, 'Buscar');
  await expect(caio.getByText('Erro ao sincronizar com o servidor')).toBeVisible();
  // The description isn't typed again: the filter has to keep it after the failed search.
  await press(caio, 'Filtrar');
  await press(caio, 'Buscar');
  // A list of one pattern demands exactly one card, so the other six have to be gone.
  await expect(cards(caio)).toHaveText([/babá\./]);
});

test('nobody is led into a form that nobody can send: without hardware in the condo, or without a unit', async ({ service, signIn }) => {
  const owner = await signIn('morador1');
  await tap(owner, 'Dispositivos de acesso');
  await expect(onTop(owner).getByText('Este(a) vila não tem equipamentos')).toBeVisible();
  // A count of 0 would also hold on a page that is still empty, so the message is awaited first.
  await expect(onTop(owner).getByRole('button', { name: 'Solicitar dispositivo' })).toHaveCount(0);

  // Taken out of the unit before signing in, so the app starts without one.
  await service.as('ana', 'DELETE', `${await unitNamed(service, '101A')}/users/${await idOf(service, 'bruno')}`);
  const bruno = await signIn('bruno');
  await expect(onTop(bruno).getByText('Selecionar unidade'), 'where people without a unit begin').toBeVisible();
  await press(bruno, 'Voltar');
  await tap(bruno, 'Dispositivos de acesso');
  await press(bruno, 'Solicitar dispositivo');
  await expect(onTop(bruno).getByText('Residência não encontrada')).toBeVisible();
});

test('an access code shows at once, gives way to the next in time, and opens the gate once', async ({ service, signIn }) => {
  const bruno = await signIn('bruno');
  const address = bruno.url();
  // An open page would keep the timers that it has, and what is on its way to it is lost.
  await bruno.goto('about:blank');
  const codes: string[] = [];
  // Listens before the app is opened, so the first code is caught as well. The codes stand in the
  // order in which their answers were read.
  bruno.on('response', async (answer) => {
    if (answer.url().endsWith('/linear/fastQrCode')) codes.push((await answer.json()).result.qr_code);
  });
  await bruno.clock.install();
  await bruno.goto(address);
  await tap(bruno, 'QR Code de acesso');
  const image = onTop(bruno).getByRole('img', { name: 'QR Code' });
  await expect(image).toBeVisible();
  // Out of reach for a moment, the phone asks for the next one afterwards, in vain: this one still opens the gate.
  let refused = 0;
  await bruno.route('**/fastQrCode', (route) => route.abort().then(() => refused++));
  // Runs the timers due in these 46 seconds. Together with the 21 seconds below that makes 67,
  // within which a second attempt has to follow the first while the image stays.
  await bruno.clock.runFor(46_000);
  await expect.poll(() => refused).toBeGreaterThan(0);
  const first = refused;
  await bruno.clock.runFor(21_000);
  await expect.poll(() => refused).toBeGreaterThan(first);
  await expect(image).toBeVisible();
  await bruno.unroute('**/fastQrCode');
  // Leaps over 285 seconds at once, which puts the page about 352 seconds ahead of the real time.
  await bruno.clock.fastForward('04:45');
  // At least two codes are needed, since the gate is opened with codes[1] further down.
  await expect.poll(() => codes.length).toBeGreaterThan(1);

  // The former ones are good for as long as they were. A phone that was out of reach for a while has asked for one more.
  const gate = await bruno.context().newPage();
  // The reader shows the codes known when it was loaded, and another may come meanwhile. So each
  // round loads it again and compares it with the current number of codes.
  await expect(async () => {
    await gate.goto(`${service.url}/reader`);
    await expect(gate.getByRole('heading', { name: 'Bruno Carvalho' })).toHaveCount(codes.length, { timeout: 1000 });
  }).toPass();
  const { length: shown } = codes;
  // Opens with the second code instead of the newest, so a former one has to work too. The number
  // of codes is noted before the click, as the use itself must bring a new one.
  await gate.locator(`form[action$="${codes[1]}"] button`).click();
  await expect(gate.getByText('Pode entrar, Bruno!')).toBeVisible();
  await expect.poll(() => codes.length, 'its last use is spent').toBeGreaterThan(shown);
  // Reloading tries the spent code once more.
  await gate.reload();
  await expect(gate.getByRole('heading', { name: 'Código recusado' })).toBeVisible();

  // The phone has slept in a pocket, and its timers with it.
  const { length: former } = codes;
  // Moves the time without running timers, so nothing but the event below can make the page ask.
  // The hour counts from the test's own clock, far beyond the 352 seconds that the page is ahead.
  await bruno.clock.setSystemTime(Date.now() + 3600_000);
  await bruno.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  await expect.poll(() => codes.length).toBeGreaterThan(former);

  // A phone whose clock goes by itself.
  const home = await signIn('bruno');
  await tap(home, 'Minhas unidades');
  await press(home, 'Opções');
  await tap(home, 'Acessos de moradores');
  const events = onTop(home).locator('record-row');
  await expect(events.first()).toHaveText(/Bruno Carvalho.*Acesso liberado.*QR Code.*Portão da garagem/s);
  const { length } = (await service.as('bruno', 'GET', `${await unitNamed(service, '101A')}/hardware-events`)) as unknown[];
  // More rows come as the end of the list is scrolled to, so this is repeated until there are as
  // many as the server has.
  await expect(async () => {
    await events.last().scrollIntoViewIfNeeded();
    await expect(events).toHaveCount(length, { timeout: 500 });
  }).toPass();
});
