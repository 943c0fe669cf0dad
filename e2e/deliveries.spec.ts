/*
 * Follows parcels from the gate to the resident, with several phones open on the same condo. Tests
 * put parcels in with register, or create one through the form, act on the pages, and read the
 * stored state with parcels, because a page alone can't show who is on record as the receiver or
 * whether a failed attempt left the parcel open. Lost answers and failing uploads are staged with
 * page.route. The helpers cards and close work on what is on top, so openParcels has to come
 * before them.
 */
import { Page } from '@playwright/test';
import { renderSVG } from 'uqr';
import { attach, AURORA, drawSignature, expect, fillIn, loseAnswer, onTop, press, Service, tap, test, tile } from './kit';

const PARCELS = `condos/${AURORA}/occurrences`;
/**
 * DOT is declared further down, which works because function declarations are hoisted; as a const
 * arrow function it would throw here.
 */
const PHOTO = { name: 'caixa.png', mimeType: 'image/png', buffer: Buffer.from(DOT(), 'base64') };
/**
 * Resolved anew at each use, so cards(page).first() means whatever heads the list at that moment.
 */
const cards = (page: Page) => onTop(page).locator('app-post-card');

/** A label's "BR1" in Code 39, held upright: the widths of its bars and gaps in turn. */
function barcode(): string {
  // Narrow is 3 units and wide is 9. The 49 digits add up to 79, so the code is 237 units long and
  // ends at 257, inside the picture's 320.
  const widths = [...'1311313111113113113131111133113113111131131131311'].map((width) => 3 * Number(width));
  const bars = widths.map((width, index) => {
    // Each stripe starts where the ones before it end, after a margin of 20: the first bar covers
    // 20 to 23, the gap 23 to 32, and the next bar starts at 32. Gaps have odd indexes and draw
    // nothing, but their width still counts here.
    const start = widths.slice(0, index).reduce((sum, one) => sum + one, 20);
    return index % 2 ? '' : `<path d="M60 ${start}h200v${width}h-200z"/>`;
  });
  return `<svg xmlns="http://www.w3.org/2000/svg" width="320" height="320"><path fill="#fff" d="M0 0h320v320H0z"/>${bars.join('')}</svg>`;
}

/**
 * Names just the fields that the tests read. The casts to it aren't checked at run time; register
 * even reads a residence through it, for the _id alone.
 */
interface Parcel {
  _id: string;
  status: string;
  receivedBy?: string;
  closingDetails?: string;
  signature?: string;
  viewers: { residences: string[] };
}

function DOT(): string {
  return 'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==';
}

/**
 * Gives open and closed parcels alike, in the order of their creation, so callers who want one
 * state filter for it. The title is encoded because some contain spaces.
 */
const parcels = (service: Service, title: string) =>
  service.as('caio', 'GET', `${PARCELS}?subType=DELIVERY&title=${encodeURIComponent(title)}&$sort=createdAt`) as Promise<Parcel[]>;

/**
 * The unit's id is looked up by its identification first, as a parcel names its residences by id.
 * An unknown unit gives an empty list, and the destructuring throws.
 */
async function register(service: Service, unit: string, title: string): Promise<Parcel> {
  const [{ _id }] = (await service.as('ana', 'GET', `condos/${AURORA}/residences?identification=${unit}`)) as Parcel[];
  const body = { type: 'GATE', subType: 'DELIVERY', title, viewers: { residences: [_id] } };
  return (await service.as('caio', 'POST', PARCELS, body)) as Parcel;
}

/**
 * Waits for a card, so the person must have at least one open parcel before this is called.
 */
async function openParcels(page: Page): Promise<void> {
  await tap(page, 'Encomendas');
  await expect(cards(page).first()).toBeVisible();
}

async function tapTwice(page: Page, name: string): Promise<void> {
  // The place is measured once and both taps go there, without looking for the button again. The
  // second one therefore hits whatever has come to stand in that spot, as an impatient finger
  // would.
  const { x, y } = (await onTop(page).getByRole('button', { name, exact: true }).boundingBox())!;
  await page.touchscreen.tap(x + 20, y + 20);
  await page.touchscreen.tap(x + 20, y + 20);
}

async function sign(page: Page): Promise<void> {
  await press(page, 'Assinar');
  await drawSignature(page);
}

/** Closes the parcel whose form is open, with a note and the signed receipt. */
async function close(page: Page, note: string): Promise<void> {
  await attach(page, 'Anexar', PHOTO);
  // The photo of the receipt stands in for a drawn signature. Confirming before it has been taken
  // up would leave the form without one.
  await expect(onTop(page).getByRole('button', { name: 'Ver assinatura' })).toBeVisible();
  // The name is fixed, and tests that read receivedBy after a call of this helper count on
  // "Carla".
  await fillIn(page, 'Retirado por:', 'Carla');
  await fillIn(page, 'Detalhes do encerramento:', note);
  await press(page, 'Confirmar');
}

/** Holds a picture in front of the phone's camera, in place of what it saw before. */
async function pointCamera(page: Page, type: string, picture: Buffer): Promise<void> {
  // The function runs inside the page and can't reach the test's variables, so the picture travels
  // as a data address in its argument.
  await page.evaluate(
    async (address) => {
      const seen = window as unknown as { seen?: HTMLImageElement };
      const isNew = !seen.seen;
      // Kept on window because separate evaluate calls share no other variables. A later call
      // finds the image there and merely swaps its source.
      const image = (seen.seen ??= new Image());
      image.src = address;
      await image.decode();
      // From the second call on, canvas, timer and camera are in place already; setting them up
      // again would draw the same image from two timers.
      if (!isNew) return;
      const canvas = document.createElement('canvas');
      canvas.width = canvas.height = 640;
      const draw = () => {
        const context = canvas.getContext('2d')!;
        context.fillStyle = '#ddd';
        context.fillRect(0, 0, 640, 640);
        // The picture fills the middle 320 of 640 pixels, which leaves a plain border of 160 on
        // each side.
        context.drawImage(image, 160, 160, 320, 320);
      };
      // A captured canvas sends a frame when it is painted, so a still picture has to be drawn
      // over and over to keep the stream going.
      setInterval(draw, 100);
      // Has to be replaced before the app opens the camera. Each opening gets a new stream from
      // the same canvas, so one that the app has stopped doesn't spoil the next.
      navigator.mediaDevices.getUserMedia = () => Promise.resolve(canvas.captureStream());
    },
    `data:${type};base64,${picture.toString('base64')}`,
  );
}

test('a parcel goes from the gate to its resident, who reads the code of the gate', async ({ service, signIn }) => {
  const [caio, bruno] = await Promise.all([signIn('caio'), signIn('bruno')]);
  // Bruno starts with one parcel. The count of exactly 2 further down shows that the repeated
  // request of the gate made one parcel, not two.
  await expect(tile(bruno, 'Encomendas')).toHaveText(/^Encomendas\s*1$/);

  await openParcels(caio);
  await press(caio, 'Nova encomenda');
  await press(caio, 'Criar');
  await expect(onTop(caio).getByText('* Selecione uma residência')).toBeVisible();
  await press(caio, 'Selecionar');
  await onTop(caio).getByRole('searchbox').fill('101a');
  await onTop(caio).getByText('101A').click();
  // "Criar" stands where "Selecionar" was.
  await tapTwice(caio, 'Selecionar');
  await pointCamera(caio, 'image/svg+xml', Buffer.from(barcode()));
  await press(caio, 'Ler código de barras');
  await expect(onTop(caio).getByText('BR1')).toBeVisible();
  // Two ways to enter a code: "br55x" is added with the Enter key, while "left" is still in the
  // field when the form is sent. Both are stored, in capitals.
  await fillIn(caio, 'Código de rastreio', 'br55x');
  await onTop(caio).getByRole('textbox', { name: 'Código de rastreio' }).press('Enter');
  await fillIn(caio, 'Código de rastreio', 'left');
  // Split at the comma and trimmed, which gives the two tags "Caixa grande" and "frágil" checked
  // at the end.
  await fillIn(caio, 'Palavras-chave', 'Caixa grande, frágil');
  await attach(caio, 'Adicione fotos', PHOTO);
  await expect(onTop(caio).locator('app-files img')).toBeVisible();
  await caio.route('**/occurrences?once=*', loseAnswer, { times: 1 });
  await press(caio, 'Criar');
  await press(caio, 'Ok');
  await press(caio, 'Criar');
  await expect(cards(caio).first()).toContainText('Enviado para:101A');

  await expect(tile(bruno, 'Encomendas')).toHaveText(/^Encomendas\s*2$/);
  // Carla lives in another unit and must not find the parcel, even when she asks the service
  // directly.
  expect(await service.as('carla', 'GET', `${PARCELS}?title=Recebimento%20de%20encomenda`)).toEqual([]);
  await openParcels(bruno);
  const parcel = cards(bruno).first();
  await expect(parcel).toContainText('NOVA');
  await expect(parcel).toContainText('Chegou encomenda para sua(seu) unidade, compareça a portaria para retirá-la.');
  await expect(parcel).toContainText('- BR55X- LEFT');
  await expect(parcel.locator('app-files img')).toBeVisible();

  await cards(caio).first().getByRole('button', { name: 'QR Code' }).click();
  // A readable QR code with foreign content, so that the refusal comes from what it says and not
  // from a failed reading.
  await pointCamera(bruno, 'image/svg+xml', Buffer.from(renderSVG('CR-77120', { pixelSize: 10 })));
  await press(bruno, 'Retirar encomenda com QR Code');
  await expect(onTop(bruno).getByText('QR Code Inválido')).toBeVisible();
  // Takes the code from the screen of the gate's phone. The picture is swapped while the message
  // is still open, since "Ok" lets the reader look again.
  await pointCamera(bruno, 'image/png', await onTop(caio).locator('app-qr-code svg').screenshot());
  await press(bruno, 'Ok');
  await expect(bruno.getByText('Encomenda retirada com sucesso')).toBeInViewport();
  await expect(cards(bruno)).toHaveCount(1);
  await press(caio, 'Voltar');
  await expect(cards(caio).first()).toContainText('Encomenda na portaria');
  const [taken] = await parcels(service, 'Recebimento de encomenda').then((all) => all.filter(({ status }) => status === 'CLOSED'));
  expect(taken).toMatchObject({
    receivedBy: 'Bruno Carvalho',
    trackingNumbers: ['BR1', 'BR55X', 'LEFT'],
    tags: ['Caixa grande', 'frágil'],
  });
});

test('open lists follow what is handed over on the other side of the counter', async ({ service, signIn }) => {
  // The awaits run one after the other, so the vase is older than the book.
  const [vase, book] = [await register(service, '101A', 'Vaso'), await register(service, '101A', 'Livro')];
  const handOver = ({ _id }: Parcel) => service.as('caio', 'PUT', `${PARCELS}/${_id}`, { status: 'CLOSED', receivedBy: 'Bruno' });
  const [bruno, davi] = await Promise.all([signIn('bruno'), signIn('davi')]);
  await Promise.all([openParcels(bruno), openParcels(davi)]);
  await expect(cards(davi).filter({ hasText: 'Vaso' })).toBeVisible();
  const flowers = await register(service, '101A', 'Flores');
  for (const page of [bruno, davi]) await expect(cards(page).first()).toContainText('Flores');
  await expect(cards(bruno).first()).toContainText('NOVA');
  // This parcel serves to get at the viewers of 202B. Given to the flowers, they move that parcel
  // out of Bruno's unit, and it has to leave his open list.
  const { viewers } = await register(service, '202B', 'Quadro');
  await service.as('caio', 'PUT', `${PARCELS}/${flowers._id}`, { viewers });
  await expect(cards(bruno).filter({ hasText: 'Flores' })).toHaveCount(0);
  await handOver(vase);
  for (const page of [bruno, davi]) await expect(cards(page).filter({ hasText: 'Vaso' })).toHaveCount(0);

  await press(bruno, 'Filtrar encomendas');
  // Adds the closed parcels to the open ones. From here on the book stays on the list when it is
  // handed over, and changes its state there.
  await onTop(bruno).getByRole('checkbox', { name: 'Fechada' }).click();
  await press(bruno, 'Filtrar');
  await expect(cards(bruno).filter({ hasText: 'Vaso' })).toContainText('Fechada');
  await handOver(book);
  await expect(cards(bruno).filter({ hasText: 'Livro' })).toContainText(/Fechada.*DETALHES/s);
});

test('the gate goes on in the midst of a long list after a parcel is handed over', async ({ service, signIn }) => {
  for (let n = 1; n <= 14; n++) await register(service, '101A', `Caixa ${n}`);
  const page = await signIn('caio');
  await openParcels(page);
  // The match is exact because "Caixa 1" is also the beginning of "Caixa 10" to "Caixa 14".
  const box = (n: number) => cards(page).filter({ has: page.getByText(`Caixa ${n}`, { exact: true }) });
  await box(5).scrollIntoViewIfNeeded();
  await box(1).getByRole('button', { name: 'QR Code' }).click();
  await press(page, 'Voltar');
  await expect(box(1)).toBeInViewport();
  await box(1).getByRole('button', { name: 'Encerrar' }).click();
  await close(page, 'Entregue');
  await expect(box(1)).toHaveCount(0);
  // The list must close the gap where it stands. If it started over from its top, the newest boxes
  // would be in view instead of the second.
  await expect(box(2)).toBeInViewport();
});

test('a signature is kept until it gets through, and closes the parcel once', async ({ service, signIn }) => {
  const { _id } = await register(service, '101A', 'Vaso');
  // A function, so that expect.poll can ask the service again until the state has changed.
  const stored = async () => (await parcels(service, 'Vaso'))[0]!;
  const caio = await signIn('caio');
  await openParcels(caio);
  await cards(caio).first().getByRole('button', { name: 'Encerrar' }).click();
  await press(caio, 'Confirmar');
  await expect(onTop(caio).getByText('* Retirado por é obrigatório')).toBeVisible();
  await expect(onTop(caio).getByText('* Necessário colher assinatura do condômino')).toBeVisible();
  await fillIn(caio, 'Retirado por:', 'Bruno');

  // While this route stands no upload succeeds, so confirming must leave the parcel open, the name
  // in its field and the button ready for another try.
  await caio.route('**/files/upload', (route) => route.fulfill({ status: 500 }));
  await sign(caio);
  await expect(caio.getByText('Falha ao enviar a assinatura')).toBeVisible();
  await press(caio, 'Confirmar');
  await expect(onTop(caio).getByRole('button', { name: 'Confirmar' })).toBeEnabled();
  await expect(onTop(caio).getByRole('textbox', { name: 'Retirado por:' })).toHaveValue('Bruno');
  expect(await stored()).toMatchObject({ status: 'OPENED' });

  // Now the signature gets through, though the line breaks off once, and only the answer about the parcel is lost.
  await caio.unroute('**/files/upload');
  await caio.route('**/files/upload', (route) => route.abort(), { times: 1 });
  await caio.route(`**/occurrences/${_id}`, loseAnswer, { times: 1 });
  await press(caio, 'Confirmar');
  await expect.poll(stored).toMatchObject({ status: 'CLOSED' });
  await expect(onTop(caio).getByRole('button', { name: 'Confirmar' })).toBeEnabled();
  await press(caio, 'Confirmar');
  await expect(cards(caio).first()).not.toContainText('Vaso');
  // The second try meets a parcel that the first one has closed already. The form must see its own
  // work in that, and not report that somebody else was faster.
  await expect(caio.getByText('Esta encomenda já foi retirada!')).toHaveCount(0);

  const bruno = await signIn('bruno');
  await openParcels(bruno);
  await press(bruno, 'Filtrar encomendas');
  // Open parcels are shown from the start, so this click takes them away and the next one brings
  // in the closed.
  await onTop(bruno).getByRole('checkbox', { name: 'Aberta' }).click();
  await onTop(bruno).getByRole('checkbox', { name: 'Fechada' }).click();
  await press(bruno, 'Filtrar');
  await expect(cards(bruno)).toHaveCount(1);
  await press(bruno, 'DETALHES');
  await expect(onTop(bruno).getByRole('textbox', { name: 'Retirado por:' })).toHaveValue('Bruno');
  await expect(onTop(bruno).getByRole('button', { name: 'Ver assinatura' })).toBeVisible();
  await expect(onTop(bruno).getByRole('button', { name: 'Confirmar' })).toHaveCount(0);
});

test('the janitor closes a parcel with a note and the signed receipt, unless somebody was faster', async ({ service, signIn }) => {
  await register(service, '202B', 'Livro');
  const quick = await register(service, '101A', 'Flores');
  const davi = await signIn('davi');
  await openParcels(davi);
  await cards(davi).filter({ hasText: 'Flores' }).getByRole('button', { name: 'Encerrar' }).click();
  // Bruno takes the parcel while the janitor's form for it is open, so the janitor's data must be
  // refused and Bruno stays the receiver.
  await service.as('bruno', 'PUT', `condos/${AURORA}/package/${quick._id}/close/qrcode`, {});
  await close(davi, 'Tarde demais');
  await expect(davi.getByText('Esta encomenda já foi retirada!')).toBeVisible();
  await expect(cards(davi).filter({ hasText: 'Flores' })).toHaveCount(0);
  expect(await parcels(service, 'Flores')).toMatchObject([{ receivedBy: 'Bruno Carvalho' }]);

  await cards(davi).filter({ hasText: 'Livro' }).getByRole('button', { name: 'Encerrar' }).click();
  await davi.route('**/occurrences/*', loseAnswer, { times: 1 });
  await close(davi, 'Entregue à vizinha');
  await expect(onTop(davi).getByRole('button', { name: 'Confirmar' })).toBeEnabled();
  // The first try was stored with "Carla" though its answer got lost. Changing the name now comes
  // too late, and the person has to be told which one counts.
  await fillIn(davi, 'Retirado por:', 'Rosa');
  await press(davi, 'Confirmar');
  await expect(onTop(davi).getByText(/O que você mudou depois não foi salvo.\s*Retirado por: Carla/)).toBeVisible();
  await press(davi, 'Ok');
  const given = { status: 'CLOSED', closingDetails: 'Entregue à vizinha', receivedBy: 'Carla' };
  await expect.poll(() => parcels(service, 'Livro')).toMatchObject([given]);
  await expect(cards(davi).first()).toContainText('Encomenda na portaria');
});

test('a code that is foreign, old or broken closes nothing', async ({ service, signIn }) => {
  // Carla belongs to 202B: the first parcel is open but for another unit, the second is for hers
  // but closed just below.
  const [foreign, old] = [await register(service, '101A', 'Livro'), await register(service, '202B', 'Vaso')];
  await service.as('caio', 'PUT', `condos/${AURORA}/occurrences/${old._id}`, { status: 'CLOSED', receivedBy: 'Carla' });
  const page = await signIn('carla');
  await openParcels(page);
  await expect(cards(page).locator('app-qr-code')).toBeVisible();
  for (const [code, answer] of [
    [`{"_id":"${foreign._id}","feature":"DELIVERY"}`, 'Verifique se a encomenda foi enviada para sua(seu) unidade.'],
    [`{"_id":"${old._id}","feature":"DELIVERY"}`, 'Esta encomenda já foi retirada!'],
    ['{"_id":"', 'Confira se você está lendo o QR Code correto em seu(sua) condomínio'],
  ] as const) {
    await press(page, 'Retirar encomenda com QR Code');
    // Types what a reader would have seen, so the three cases need no pictures. The last one
    // breaks off in the middle of its JSON.
    await fillIn(page, 'Data', code);
    await press(page, 'Enviar');
    await expect(onTop(page).getByText(answer)).toBeVisible();
    await press(page, 'Ok');
  }
  await press(page, 'Voltar');
  await expect(cards(page)).toHaveCount(1);
  expect(await parcels(service, 'Livro')).toMatchObject([{ status: 'OPENED' }]);
});

test('the gate corrects a parcel, and gives its phone a text of its own', async ({ service, signIn }) => {
  await register(service, '101A', 'Errada');
  const page = await signIn('caio');
  await openParcels(page);
  await press(page, 'Configurar encomendas');
  // The spaces around the text are there to be dropped: the form for a new parcel offers it
  // without them.
  await fillIn(page, 'Descrição padrão para retirada*', ' Retire até as 22h. ');
  await press(page, 'Salvar');
  await cards(page).filter({ hasText: 'Errada' }).getByRole('button', { name: 'Opções' }).click();
  await press(page, 'Editar');
  await fillIn(page, 'Título*', 'Certa');
  await press(page, 'Selecionar');
  await onTop(page).getByText('202B').click();
  await press(page, 'Selecionar');
  await fillIn(page, 'Descrição*', '');
  await expect(onTop(page).getByRole('button', { name: 'Salvar' })).toBeDisabled();
  await fillIn(page, 'Descrição*', 'Caixa');
  await press(page, 'Salvar');
  await expect(cards(page).first()).toContainText('Enviado para:202B');
  await press(page, 'Nova encomenda');
  await expect(onTop(page).getByRole('textbox', { name: 'Descrição*' })).toHaveValue('Retire até as 22h.');
  // She hears of the parcel just once, though it was registered for 101A first and came to her
  // unit by the correction.
  expect(await service.as('carla', 'GET', 'users/me/notifications?subType=NEW-DELIVERY-OCCURRENCE')).toHaveLength(1);
});
