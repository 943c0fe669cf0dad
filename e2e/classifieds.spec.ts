/*
 * Walks classified ads through their life in the browser: creating, finding, reading, correcting
 * and removing them, with several people signed in at once. The tests act on one person's page
 * while the service, called directly under another account, changes the same ad, so that open
 * lists and forms have to cope with news. Titles tie the two sides together, since an ad is looked
 * up by its title to get its id and stored fields. The steps within a test build on each other and
 * can't be reordered freely.
 */
import { Page } from '@playwright/test';
import sharp from 'sharp';
import { attach, AURORA, choose, expect, fillIn, loseAnswer, onTop, press, Service, tap, test } from './kit';

const ADS = `condos/${AURORA}/advertises`;
type Ad = Record<string, unknown> & { _id: string };

const rows = (page: Page) => page.locator('ad-row strong');
/**
 * Makes a plain JPEG of 900 by 600 pixels in memory, in the name, mimeType and buffer form that
 * Playwright takes for a file, so no image needs to lie on disk.
 */
const picture = async (name: string, background: string) => {
  const buffer = await sharp({ create: { width: 900, height: 600, channels: 3, background } })
    .jpeg()
    .toBuffer();
  return { name, mimeType: 'image/jpeg', buffer };
};
/**
 * Returns the whole list of matches instead of the first, which lets a test prove that a title
 * exists once.
 */
const adNamed = async (service: Service, title: string): Promise<Ad[]> => (await service.as('ana', 'GET', `${ADS}?title=${title}`)) as Ad[];

/** Chooses in the list's filter. */
async function filter(page: Page, ...choices: string[]): Promise<void> {
  await press(page, 'Qual produto você procura?');
  for (const choice of choices) await tap(page, choice);
  await press(page, 'Filtrar');
}

test('a resident offers a scooter, which neighbours see at once, find, and ask about', async ({ signIn, service }) => {
  // Carla opens her list before the ad exists and doesn't reload it, so its later appearance at
  // the top shows that the list updates itself.
  const carla = await signIn('carla');
  await tap(carla, 'Classificados');
  await expect(rows(carla).first()).toHaveText('Bicicleta aro 29');

  const bruno = await signIn('bruno');
  await tap(bruno, 'Classificados');
  await press(bruno, 'Criar anúncio');
  // Sending the empty form must bring up exactly these four messages in this order, because an
  // array given to toHaveText fixes the number and the sequence.
  await press(bruno, 'Criar');
  await expect(onTop(bruno).getByRole('alert')).toHaveText([
    '* Título é obrigatório',
    '* Descrição é obrigatória',
    '* Categoria é obrigatória',
    '* Número de telefone é obrigatório',
  ]);
  await fillIn(bruno, 'Título', 'Patinete elétrico');
  await fillIn(bruno, 'Descrição', 'Anda 20 km.\nCom capacete.');
  await choose(bruno, 'Condição', 'Usado');
  await choose(bruno, 'Categoria', 'Esportes');
  await fillIn(bruno, 'Valor', 'R$ 1.500,00');
  // This number has eleven digits, as does the one accepted below, so the refusal can't rest on
  // the count of typed digits alone.
  await fillIn(bruno, 'Número de contato', '0800 765 4321');
  await press(bruno, 'Criar');
  await expect(onTop(bruno).getByRole('alert')).toHaveText('* Preencha o número completo');
  await fillIn(bruno, 'Número de contato', '41987654321');
  for (const colour of ['red', 'green', 'blue']) await attach(bruno, 'Adicionar arquivo', await picture(`${colour}.jpg`, colour));
  // One remove button per picture shows that the three have been taken in before the form is sent.
  await expect(onTop(bruno).getByRole('button', { name: 'Remover arquivo' })).toHaveCount(3);
  // A lost answer must not make a second ad.
  await bruno.route('**/advertises?once=*', loseAnswer, { times: 1 });
  await press(bruno, 'Criar');
  await press(bruno, 'Ok');
  await press(bruno, 'Criar');
  // The list has changed to the public ads, of which this is one.
  await expect(rows(bruno).first()).toHaveText('Patinete elétrico');
  // The form was sent twice, the first time with its answer lost. An empty rest proves that both
  // attempts led to one ad.
  const [ad, ...others] = await adNamed(service, 'Patinete elétrico');
  expect([ad, others]).toMatchObject([
    { price: 1500, phone: '41987654321', public: true, pictures: [{}, {}, {}].map(() => expect.any(String)) },
    [],
  ]);

  await expect(rows(carla).first()).toHaveText('Patinete elétrico');
  // The whole ad is sent back with another price. Carla's open list must then show 1400 instead of
  // 1500.
  await service.as('bruno', 'PUT', `${ADS}/${ad!._id}`, { ...ad, price: 1400 });
  await expect(carla.locator('ad-row').first()).toContainText('R$ 1.400,00');
  await filter(carla, 'Menor preço');
  await expect(rows(carla).first()).toHaveText('Caixa de transporte para gatos');
  await press(carla, 'Qual produto você procura?');
  await choose(carla, 'Selecione a categoria', 'Esportes');
  // The word is typed without its accent and must still find the title with "elétrico".
  await fillIn(carla, 'Título ou descrição', 'eletrico');
  await press(carla, 'Filtrar');
  await expect(rows(carla)).toHaveText(['Patinete elétrico']);
  await tap(carla, 'Patinete elétrico');
  const page = onTop(carla);
  await expect(page).toContainText('R$ 1.400,00');
  // A neighbour sees five facts, among them the unit. The stored digits 41987654321 appear as (41)
  // 98765-4321.
  await expect(page.locator('app-fact')).toHaveText([/Esportes/, /Anda 20 km/, /\(41\) 98765-4321/, /Unidade101A/, /Curitiba/]);
  await expect(page.locator('app-carousel img')).toHaveCount(5); // the last one before the first, the first after the last

  // Sold meanwhile, it can still be read, and its seller asked.
  await service.as('bruno', 'DELETE', `${ADS}/${ad!._id}`);
  // The browser's share dialog can't be operated from a test, so share is replaced by a function
  // that keeps its argument on window, where the poll below reads it. This has to happen before
  // the button is pressed.
  await carla.evaluate(() =>
    Object.assign(navigator, { canShare: () => true, share: (shared: object) => Object.assign(window, { shared }) }),
  );
  await press(carla, 'Enviar mensagem');
  await expect
    .poll(() => carla.evaluate(() => (window as unknown as { shared: unknown }).shared))
    .toEqual({ text: 'Olá, meu nome é Carla Menezes, tenho interesse no item Patinete elétrico.' });
  // The wait starts together with the press, as a request sent before anyone listens would be
  // missed.
  await Promise.all([carla.waitForRequest('tel:41987654321'), press(carla, 'Ligar')]);
});

test('people of another condo see public ads alone, and not where their authors live', async ({ signIn }) => {
  const helena = await signIn('morador1');
  await tap(helena, 'Classificados');
  await expect(rows(helena)).toHaveText(['Mudas de plantas']);
  await filter(helena, 'Todos');
  // The list opens with one ad, and the filter widens it to six, which shows that the opening list
  // is already narrowed.
  await expect(rows(helena)).toHaveCount(6);
  await filter(helena, 'Maior preço');
  await expect(rows(helena)).toHaveText([/Carro/, /Bicicleta/, /Sofá/, /Vestido/, /Aulas/, /Mudas/]);
  await press(helena, 'Qual produto você procura?');
  await fillIn(helena, 'Localização', 'campinas');
  await press(helena, 'Filtrar');
  await expect(rows(helena)).toHaveText(['Mudas de plantas']);
  await tap(helena, 'Mudas de plantas');
  // Four facts and no unit: since the array fixes the count, a fifth fact naming the author's home
  // would fail here.
  await expect(onTop(helena).locator('app-fact')).toHaveText([/Categoria/, /Descrição/, /Contato/, /Localização/]);
});

test('the management corrects an ad, which stays with its author, and removes one', async ({ signIn, service }) => {
  const ana = await signIn('ana');
  await tap(ana, 'Classificados');
  await tap(ana, 'Sofá de três lugares');
  await tap(ana, 'Editar anúncio');
  // Ana lives in 101A herself. Meanwhile its author thinks better of the price.
  const [sofa] = await adNamed(service, 'Sofá de três lugares');
  // Ana's form was opened with the old price, and the author now stores 700. She changes the title
  // alone, so her save must leave 700 in place, along with the ad's unit and author.
  await service.as('gil', 'PUT', `${ADS}/${sofa!._id}`, { ...sofa, price: 700 });
  await fillIn(ana, 'Título', 'Sofá azul');
  await press(ana, 'Salvar');
  await expect(rows(ana).filter({ hasText: 'Sofá azul' })).toBeVisible();
  expect((await adNamed(service, 'Sofá azul'))[0]).toMatchObject({
    price: 700,
    residence: sofa!['residence'],
    createdBy: sofa!['createdBy'],
  });

  await filter(ana, 'Condomínio');
  await tap(ana, 'Aulas de matemática');
  await tap(ana, 'Remover anúncio');
  await press(ana, 'Sim');
  await expect(ana.getByText('Anúncio removido com sucesso')).toBeVisible();
  await expect(rows(ana).filter({ hasText: 'Aulas' })).toHaveCount(0);

  // Another goes while its form stands open.
  const [cake] = await adNamed(service, 'Bolos e tortas por encomenda');
  await tap(ana, 'Bolos e tortas por encomenda');
  await tap(ana, 'Editar anúncio');
  // The ad disappears after the form was filled from it. Saving must report that and not bring the
  // ad back, and the list behind must have dropped it.
  await service.as('gil', 'DELETE', `${ADS}/${cake!._id}`);
  await press(ana, 'Salvar');
  await expect(ana.getByText('Este registro foi apagado')).toBeVisible();
  await press(ana, 'Ok');
  await press(ana, 'Fechar');
  await expect(rows(ana).filter({ hasText: 'Bolos' })).toHaveCount(0);
});

test('an ad waits for ten pictures on a slow line; without a unit there is none', async ({ signIn, service }) => {
  const carla = await signIn('carla');
  await tap(carla, 'Classificados');
  await press(carla, 'Mais opções');
  await tap(carla, 'Meus anúncios');
  await expect(rows(carla)).toHaveText(['Bicicleta aro 29', 'Caixa de transporte para gatos']);
  await tap(carla, 'Caixa de transporte para gatos');
  await tap(carla, 'Editar anúncio');
  let isSlow = true;
  // Each upload is held here until isSlow turns false. The long timeout keeps the poll from giving
  // up while the ten files are being attached.
  await carla.route('**/files/upload', async (route) => {
    await expect.poll(() => isSlow, { timeout: 60_000 }).toBe(false);
    await route.continue();
  });
  const box = await picture('caixa.jpg', 'purple');
  for (let n = 0; n < 10; n++) await attach(carla, 'Adicionar arquivo', box);
  // Saving stays barred while uploads are pending, otherwise the ad could be stored without its
  // pictures.
  await expect(onTop(carla).getByRole('button', { name: 'Salvar' })).toBeDisabled();
  isSlow = false;
  await press(carla, 'Salvar');
  // Reads the ad anew at each call, so the poll can wait for the save to arrive. The ten new
  // pictures join the one already there, which makes 11.
  const pictures = async () => (await adNamed(service, 'Caixa de transporte para gatos'))[0]!['pictures'];
  await expect.poll(pictures).toHaveLength(11);
  // The list has changed to the public ads, although this is none of them.
  await expect(rows(carla).first()).toHaveText('Bicicleta aro 29');
  await expect(rows(carla).filter({ hasText: 'Caixa de transporte' })).toHaveCount(0);

  const gil = await signIn('gil');
  await gil.getByPlaceholder('Acesso rápido...').fill('anuncios');
  await press(gil, 'Classificados');
  await press(gil, 'Criar anúncio');
  await expect(onTop(gil).filter({ hasText: 'Somente condôminos com residência podem criar classificados.' })).toBeVisible();
});
