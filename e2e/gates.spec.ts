/*
 * Tests the virtual keys and the cameras from the press on the phone to the actuator. Each test
 * performs its presses on the page and then asks the service, through fired, what was really
 * triggered, so a success message alone is never enough. The counts grow through a test, and each
 * expectation rests on the commands before it. Position, vibration, network and touch are replaced
 * or steered in the browser, which lets the tests reach refusals, late answers and lost ones. The
 * last test has a manager and a resident working on the same key at once.
 */
import { Page } from '@playwright/test';
import { AURORA, choose, expect, fillIn, loseAnswer, onTop, press, Service, tap, test, tile } from './kit';

const keys = (page: Page) => page.locator('virtual-key-list-page hold-button');
/**
 * The press lasts 700 ms, because a short click doesn't trigger a key. It serves both the list of
 * keys and the button on an opened key, as it looks at whatever is on top.
 */
const hold = (page: Page, name: string) => onTop(page).locator('hold-button', { hasText: name }).click({ delay: 700 });
const fired = async ({ url }: Service): Promise<string[]> =>
  ((await (await fetch(`${url}/actuators.json`)).json()) as { key: string }[]).map(({ key }) => key);
/**
 * The first match is enough, since a text found twice would otherwise make the locator fail.
 */
const says = (page: Page, text: string) => expect(onTop(page).getByText(text).first()).toBeVisible();
const PLACE = { latitude: -25.4472, longitude: -49.2871 };

/** From now on the phone looks for its position until the test lets it find one. */
async function delayPosition(page: Page): Promise<() => Promise<void>> {
  // The handle keeps the list inside the page, so later calls see the requests collected since.
  // Requests for a position are only stored; the page gets neither a place nor an error until find
  // runs.
  const phone = await page.evaluateHandle((coords) => {
    const waiting: PositionCallback[] = [];
    navigator.geolocation.getCurrentPosition = (tell) => void waiting.push(tell);
    return { waiting, find: () => waiting.forEach((tell) => tell({ coords } as GeolocationPosition)) };
  }, PLACE);
  return async () => {
    // Exactly one request must be waiting. It is polled because the page may ask a little after
    // the press; a second request would fail the check as well.
    await expect.poll(() => phone.evaluate(({ waiting }) => waiting.length)).toBe(1);
    await phone.evaluate(({ find }) => find());
  };
}

test('a resident opens gates by holding them, with a finger too, and sees who stands there', async ({ service, signIn }) => {
  const bruno = await signIn('bruno');
  // Stands in for the phone's vibration and records each pattern. push returns the new length, so
  // the double negation gives true, as a browser does when it accepts the pattern.
  const vibrations = await bruno.evaluateHandle(() => {
    const heard: unknown[] = [];
    navigator.vibrate = (pattern) => !!heard.push(pattern);
    return heard;
  });
  await tap(bruno, 'Chave virtual');
  await expect(keys(bruno)).toHaveText(['Portão da garagem', 'Entrada social', 'Entrada de serviço', 'Salão de festas']);
  await keys(bruno).nth(2).click();
  expect(await fired(service)).toEqual([]);

  // Touches are sent through the devtools protocol, as click works with the mouse. The finger goes
  // down 60 pixels inside the button and is lifted only after the success message, so the command
  // must go out during the hold and not on release.
  const devtools = await bruno.context().newCDPSession(bruno);
  const { x, y } = (await keys(bruno).nth(2).boundingBox())!;
  await devtools.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: [{ x: x + 60, y: y + 60 }] });
  await says(bruno, 'Comando enviado com sucesso');
  await devtools.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
  expect(await fired(service)).toEqual(['Entrada de serviço']);
  // One command, one vibration of 500 ms; the short click before it left no trace.
  expect(await vibrations.jsonValue()).toEqual([500]);

  // This key has a camera: holding it opens a page with the live picture instead of triggering.
  // Only the second hold, on that page, takes the count from 1 to 2.
  await hold(bruno, 'Portão da garagem');
  const badge = onTop(bruno).locator('ion-badge');
  await expect(badge).toHaveText('Fechada');
  await expect(onTop(bruno).getByRole('img', { name: 'Imagem ao vivo: Portão da garagem' })).toBeVisible();
  await hold(bruno, 'Aperte e segure para abrir');
  await expect(badge).toHaveText('Aberta');
  expect(await fired(service)).toHaveLength(2);
  await bruno.context().setOffline(true);
  await hold(bruno, 'Aperte e segure para abrir');
  await says(bruno, 'Não foi possível enviar o comando para Portão da garagem, verifique sua conexão');
  await press(bruno, 'Ok');
  // The state shown falls back after the failure, and the count stays at 2 because nothing got
  // through.
  await expect(badge).toHaveText('Fechada');
  await bruno.context().setOffline(false);
  expect(await fired(service)).toHaveLength(2);
  // The gate opens, but the answer gets lost: pressing again must not turn it back.
  await bruno.route('**/trigger?*', loseAnswer, { times: 1 });
  await hold(bruno, 'Aperte e segure para abrir');
  await press(bruno, 'Ok');
  await hold(bruno, 'Aperte e segure para abrir');
  await expect(badge).toHaveText('Aberta');
  // Two holds make one command: the first raised the count from 2 to 3 although its answer was
  // lost, and the repeat added none.
  expect(await fired(service)).toHaveLength(3);

  // Its unit loses the right to the keys while the page stands open.
  await press(bruno, 'Fechar');
  const units = `condos/${AURORA}/residences`;
  const [unit] = (await service.as('ana', 'GET', `${units}?identification=101A`)) as { _id: string }[];
  await service.as('ana', 'PUT', `${units}/${unit!._id}`, { params: { residentCanUseVirtualKey: false } });
  // The list still shows the key, so the refusal has to come when it is held; the count stays at
  // 3.
  await hold(bruno, 'Entrada de serviço');
  await says(bruno, 'Sem permissão: sua conta não está liberada para usar chaves virtuais.');
  expect(await fired(service)).toHaveLength(3);
});

test('a key with a place opens only near it', async ({ service, signIn }) => {
  const carla = await signIn('carla', { permissions: ['geolocation'], geolocation: PLACE });
  const context = carla.context();
  await tap(carla, 'Chave virtual');
  await hold(carla, 'Salão de festas');
  await says(carla, 'Comando enviado com sucesso');
  expect(await fired(service)).toHaveLength(1);
  // 0.0134 degrees of latitude are about 1.49 km, well beyond the 200 metres allowed, and the
  // message tells it as 1Km.
  await context.setGeolocation({ ...PLACE, latitude: PLACE.latitude + 0.0134 });
  await hold(carla, 'Salão de festas');
  await says(carla, 'Distancia máxima: 200 metros\nDistância atual: 1Km');
  await press(carla, 'Ok');
  // No position although permission is still given, which has a message of its own; the refusal of
  // permission follows separately.
  await context.setGeolocation(null);
  await hold(carla, 'Salão de festas');
  await says(carla, 'Não foi possivel obter sua localização atual, verifique sua conexão e tente novamente.');
  await context.clearPermissions();
  await hold(carla, 'Salão de festas');
  await says(carla, 'Você precisa permitir acesso a sua localização para utilizar esta chave.');
  await press(carla, 'Ok');
  await says(carla, 'Localização não autorizada');
  await press(carla, 'Ok');
  await says(carla, 'Pressione e segure o local que deseja abrir');

  // The phone takes its time, and the person has gone by then.
  const findPosition = await delayPosition(carla);
  await hold(carla, 'Salão de festas');
  await press(carla, 'Ok');
  await press(carla, 'Voltar');
  await expect(tile(carla, 'Chave virtual')).toBeVisible();
  await findPosition();
  await tap(carla, 'Chave virtual');
  await hold(carla, 'Entrada de serviço');
  // Another key is triggered after the late position has arrived. The count must go from 1 to 2
  // with this key in it; a late command for the party room would take its place or make it 3.
  await expect.poll(() => fired(service)).toHaveLength(2);
  expect(await fired(service)).toContain('Entrada de serviço');
});

test('each kind of camera shows what it sees now, and one that fails says so', async ({ service, signIn }) => {
  const bruno = await signIn('bruno');
  const cameras = (await service.as('bruno', 'GET', `condos/${AURORA}/cameras`)) as { password?: string }[];
  // Cameras without a password drop out here. That two remain is checked at the end, so the search
  // for leaks has something to look for.
  const passwords = cameras.flatMap(({ password }) => password ?? []);
  const told: string[] = [];
  bruno.on('console', (message) => told.push(message.text()));
  bruno.on('request', (request) => told.push(request.url()));

  await tap(bruno, 'Cameras');
  for (const name of ['Portão da garagem', 'Entrada social', 'Piscina']) {
    await tap(bruno, name);
    const picture = onTop(bruno).getByRole('img', { name: `Imagem ao vivo: ${name}` });
    // The canvas is compared as encoded image data: a picture that differs from the first look
    // proves that frames keep coming.
    const look = () => picture.evaluate((canvas: HTMLCanvasElement) => canvas.toDataURL());
    const first = await look();
    await expect.poll(look).not.toBe(first);
    await press(bruno, 'Voltar');
  }
  // Whoever has left asks nothing more.
  await expect(onTop(bruno).locator('record-row')).toHaveCount(5);
  // Emptied in place, because the listeners go on writing to this same array. A fixed second of
  // waiting follows, since there is no event to wait for when nothing should happen.
  told.length = 0;
  await bruno.waitForTimeout(1000);
  expect(told.join()).not.toContain('/cameras/');

  await tap(bruno, 'Quadra (em manutenção)');
  await says(bruno, 'Não foi possível obter a imagem da câmera...');
  await press(bruno, 'Tentar novamente');
  await expect(onTop(bruno).locator('ion-skeleton-text')).toBeVisible();
  await press(bruno, 'Voltar');
  await tap(bruno, 'Subsolo (sem sinal)');
  await says(bruno, 'Não foi possível obter a imagem da câmera...');

  // Gathers what the page leaves behind in both storages, the history state and the address, where
  // no camera password may turn up.
  const kept = await bruno.evaluate(() => JSON.stringify([{ ...localStorage }, { ...sessionStorage }, history.state, location.href]));
  expect(passwords).toHaveLength(2);
  for (const password of passwords) expect([...told, kept].join('\n')).not.toContain(password);
});

test('the manager makes a key, changes it and takes it away', async ({ service, signIn }) => {
  const ana = await signIn('ana', { permissions: ['geolocation'], geolocation: PLACE });
  const bruno = await signIn('bruno');
  // It stands open while the manager works.
  await tap(bruno, 'Chave virtual');
  await expect(keys(bruno)).toHaveCount(4);
  await tap(ana, 'Chave virtual');
  await press(ana, 'Criar chave');
  await press(ana, 'Criar');
  // An array must match in number and order, so both missing fields are reported together and
  // nothing else is.
  await expect(onTop(ana).getByRole('alert')).toHaveText(['Nome é obrigatório', 'Acionamento é obrigatório']);
  await fillIn(ana, 'Nome', 'Visitantes');
  await choose(ana, 'Acionamento', 'Cancela dos visitantes');
  await choose(ana, 'Câmera associada', 'Piscina');
  await onTop(ana).getByRole('radio', { name: 'Moto' }).click();
  await onTop(ana).getByRole('switch').click();
  await press(ana, 'Registrar posição atual');
  const latitude = onTop(ana).getByPlaceholder('Digite a latitude');
  await expect(latitude).toHaveValue('-25.4472');
  // The position arrives only after a value has been typed by hand. The two differ in the last
  // digit, -25.4472 found and -25.4471 typed, so the check shows that the late answer doesn't
  // overwrite the typing.
  const findPosition = await delayPosition(ana);
  await press(ana, 'Registrar posição atual');
  await latitude.fill('-25.4471');
  await findPosition();
  await expect(onTop(ana).getByRole('button', { name: 'Registrar posição atual' })).toBeVisible();
  await expect(latitude).toHaveValue('-25.4471');
  // A negative distance is refused with the message for a missing one.
  await fillIn(ana, 'Informe a distância maxíma em metros', '-1');
  await press(ana, 'Criar');
  await expect(onTop(ana).getByRole('alert')).toHaveText(['Distância maxíma é obrigatória']);
  await fillIn(ana, 'Informe a distância maxíma em metros', '50');
  await press(ana, 'Criar');
  for (const list of [keys(ana), keys(bruno)]) await expect(list.last()).toHaveText('Visitantes');

  // The resident keeps the key's page open while it is edited, so the new name has to reach that
  // page as well as the list.
  await hold(bruno, 'Visitantes');
  await hold(ana, 'Visitantes');
  await expect(onTop(ana).getByRole('img', { name: 'Imagem ao vivo: Piscina' })).toBeVisible();
  await press(ana, 'Mais opções');
  await tap(ana, 'Editar chave virtual');
  // Choosing the placeholder takes the camera off again. That is why a hold on the list triggers
  // the key directly further down.
  await choose(ana, 'Câmera associada', 'Selecionar câmera');
  await fillIn(ana, 'Nome', 'Cancela');
  await press(ana, 'Salvar');
  await says(bruno, 'Cancela');
  await press(bruno, 'Fechar');
  for (const list of [keys(ana), keys(bruno)]) await expect(list.last()).toHaveText('Cancela');

  // The key is bound to a place, so the resident's phone now needs a position too.
  await bruno.context().grantPermissions(['geolocation']);
  await bruno.context().setGeolocation(PLACE);
  await hold(bruno, 'Cancela');
  await expect.poll(() => fired(service)).toEqual(['Cancela']);
  await hold(ana, 'Cancela');
  await press(ana, 'Apagar');
  await press(ana, 'Sim');
  // Four keys, one made and one deleted: both lists are back at 4, the resident's without a
  // reload.
  for (const list of [keys(ana), keys(bruno)]) await expect(list).toHaveCount(4);
});
