/*
 * Tests the condo's documents: sending, removing, sorting and saving them, with attention to what
 * happens in the middle of an upload. Sending takes two steps, first the file to files/upload and
 * then a write to the condo's record that lists it. The tests hold, drop or repeat either step
 * with page.route to bring on a collision or a late cancel. The names shown on the folder's page
 * tell the outcome, and in one test the service is asked as well.
 */
import { Page } from '@playwright/test';
import { truncate, writeFile } from 'node:fs/promises';
import { AURORA, expect, loseAnswer, onTop, press, tap, test } from './kit';

const names = (page: Page) => page.locator('documents-details-page record-row strong');

async function openFolder(page: Page, folder: string): Promise<void> {
  await tap(page, 'Documentos');
  await tap(page, folder);
}

async function send(page: Page, name: string, size: number): Promise<void> {
  // The browser takes large files from the disk, not out of the test's process.
  const file = test.info().outputPath(name);
  await writeFile(file, '');
  // Gives the file its size without writing any content, so even 50 MB cost next to nothing.
  await truncate(file, size);
  // Has to listen before the press, or the event could pass unnoticed.
  const chooser = page.waitForEvent('filechooser');
  await press(page, 'Enviar documento');
  await (await chooser).setFiles(file);
}

test('the minutes of an assembly arrive while somebody else removes another document', async ({ signIn }) => {
  const [ana, gil] = await Promise.all([signIn('ana'), signIn('gil')]);
  await openFolder(gil, 'Contratos');
  await openFolder(ana, 'Ata');
  await expect(names(ana)).toHaveText(['Ata da assembleia de eleição.pdf', 'Ata da assembleia extraordinária.pdf']);

  let writes = 0;
  await ana.route(`**/condos/${AURORA}?updatedAt=*`, async (route) => {
    writes++;
    // The first write is held until Gil has removed a document, so it arrives with an outdated
    // state of the record. The app must write a second time, and when that answer is lost it still
    // has to show the document once, without a third write.
    if (writes === 1) {
      await expect(onTop(ana).getByText('Enviando arquivo... 100%')).toBeVisible();
      await press(gil, 'Apagar Manutenção dos elevadores.pdf');
      await press(gil, 'Apagar');
      await expect(gil.getByText('Documento apagado com sucesso')).toBeVisible();
      await expect(onTop(gil).getByText('Não há documentos')).toBeVisible();
      await route.continue();
    } else {
      await loseAnswer(route);
    }
  });
  await send(ana, 'Ata da assembleia de março.pdf', 10);
  await expect(names(ana)).toHaveText([/eleição/, 'Ata da assembleia de março.pdf', /extraordinária/]);
  expect(writes).toBe(2);
  await press(ana, 'Voltar');
  // The second write must not bring back the document that Gil removed.
  await tap(ana, 'Contratos');
  await expect(onTop(ana).getByText('Não há documentos')).toBeVisible();
  await press(gil, 'Voltar');
  await tap(gil, 'Ata');
  await expect(names(gil)).toHaveCount(3);
});

test('an upload goes on while its sender looks elsewhere, and can be called off until its end', async ({ signIn, service }) => {
  const ana = await signIn('ana');
  await openFolder(ana, 'Seguros');
  // One byte above the limit is refused; exactly 50,000,000 bytes, sent below, get through.
  await send(ana, 'Filme.pdf', 50_000_001);
  await expect(onTop(ana).getByText('Arquivo muito grande')).toBeVisible();
  await press(ana, 'Fechar');
  // Before any route: Playwright would read the whole request.
  await send(ana, 'Apólice nova.pdf', 50_000_000);
  await expect(names(ana)).toHaveText(['Apólice do seguro predial.pdf', 'Apólice nova.pdf']);

  let goOn!: () => void;
  // Keeps uploads waiting until goOn is called, which leaves time to cancel one, and to leave the
  // folder and return during the other.
  const held = new Promise<void>((resolve) => (goOn = resolve));
  await ana.route('**/files/upload', async (route) => {
    await held;
    await route.continue();
  });
  await send(ana, 'Engano.pdf', 10);
  await press(ana, 'Cancelar');
  await send(ana, 'Recibo.pdf', 10);
  await press(ana, 'Voltar');
  await tap(ana, 'Seguros');
  await expect(onTop(ana).getByText('Enviando arquivo...')).toBeVisible();
  await expect(onTop(ana).getByRole('button', { name: 'Enviar documento' })).toHaveCount(0);
  goOn();
  await expect(names(ana)).toHaveText([/predial/, /nova/, 'Recibo.pdf']);

  const listed = `**/condos/${AURORA}?updatedAt=*`;
  await ana.route(listed, async (route) => {
    // Fetching lets the service store the document before the person cancels, so the app has to
    // take it off the list again.
    const response = await route.fetch();
    // Comes before the cancel, so that the write which takes the document off isn't caught here
    // too.
    await ana.unroute(listed);
    await press(ana, 'Cancelar');
    await route.fulfill({ response }).catch(() => undefined);
  });
  await send(ana, 'Tarde demais.pdf', 10);
  const all = () => service.as('ana', 'GET', `condos/${AURORA}?$populate[0]=documents&$select=documents`).then(JSON.stringify);
  await expect(onTop(ana).getByRole('button', { name: 'Enviar documento' })).toBeVisible();
  await expect.poll(all).not.toContain('Tarde demais.pdf');

  await ana.route('**/files/upload', (route) => route.abort());
  await send(ana, 'Perdido.pdf', 10);
  await expect(onTop(ana).getByText('Falha de upload')).toBeVisible();
});

test('residents sort documents and save them, whatever they are called', async ({ signIn }) => {
  const bruno = await signIn('bruno');
  await bruno.route(/select=documents$/, async (route) => {
    const response = await route.fetch();
    // The name is changed on its way to the page and not in the service. Saved to disk, just its
    // last part may remain, without the folders.
    const body = (await response.text()).replace('Ata da assembleia de eleição.pdf', '../../eleição.html');
    await route.fulfill({ response, body });
  });
  await openFolder(bruno, 'Ata');
  await expect(names(bruno)).toHaveText(['../../eleição.html', 'Ata da assembleia extraordinária.pdf']);
  await expect(onTop(bruno).getByRole('button', { name: /Apagar|Enviar/ })).toHaveCount(0);
  await onTop(bruno).locator('app-select-field').click();
  await tap(bruno, 'Data decrescente');
  await press(bruno, 'Selecionar');
  await expect(names(bruno)).toHaveText([/extraordinária/, /eleição/]);
  await tap(bruno, '../../eleição.html');
  await expect(onTop(bruno).getByText('Download conclúido')).toBeVisible();
  const saved = bruno.waitForEvent('download');
  await press(bruno, 'Abrir');
  expect((await saved).suggestedFilename()).toBe('eleição.html');

  // With this user agent the page offers a plain link to the file in place of the download.
  const iphone = await signIn('bruno', { userAgent: 'Mozilla/5.0 (iPhone; CPU iPhone OS 18_0 like Mac OS X)' });
  await openFolder(iphone, 'Convenção');
  await expect(iphone.getByRole('link', { name: 'Convenção do condomínio.pdf' })).toHaveAttribute('href', /\/files\/\w{40}\.pdf$/);
});
