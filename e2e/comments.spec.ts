/*
 * Exercises the comment thread of notices and occurrences, and the closing of an occurrence,
 * against a connection that loses answers, fails or stalls. A test first finds the occurrence
 * through the service and prepares its thread, then opens it from its card in the browser.
 * Playwright routes stand between page and service to spoil chosen requests, and the tests check
 * that typed text survives and that a repeated send counts once. Counts of comments carry over
 * from step to step, so an added or removed comment shifts the numbers after it.
 */
import { Page, Route } from '@playwright/test';
import { attach, AURORA, expect, loseAnswer, press, Service, tap, test } from './kit';

const comments = (page: Page) => page.locator('page-comment article');
/**
 * Several boxes can share a name when one view lies over another. Taking the last picks the one
 * that comes latest in the document.
 */
const text = (page: Page, name = 'Mensagem') => page.getByRole('textbox', { name }).last();

/**
 * Looks the occurrence up as ana and takes the first match. The title is encoded because it holds
 * spaces and accents, and a title without a match makes the destructuring throw.
 */
async function pathOf(service: Service, title: string): Promise<string> {
  const list = `condos/${AURORA}/occurrences`;
  const [{ _id }] = (await service.as('ana', 'GET', `${list}?title=${encodeURIComponent(title)}`)) as { _id: string }[];
  return `${list}/${_id}`;
}

/** Taps the button on the card with that title, in the list behind that tile. */
async function openFromCard(page: Page, tile: string, title: string, button: RegExp): Promise<void> {
  await tap(page, tile);
  await page.locator('ion-card').filter({ hasText: title }).getByRole('button', { name: button }).click();
}

async function hold(page: Page, comment: string): Promise<void> {
  // A press of 700 ms between button down and button up stands for a long touch, which opens the
  // menu of a comment.
  await comments(page).filter({ hasText: comment }).locator('p').click({ delay: 700 });
}

test('comments are written, corrected and deleted, and nothing that was typed is lost', async ({ signIn, service }) => {
  const path = await pathOf(service, 'Novo horário da academia');
  // If the page rendered this as HTML, the tags would vanish from the text and the comparison
  // below would fail. The line break is part of what must be kept.
  const markup = '<img src=x onerror="document.title = 1">\n<b>Ótimo</b>';
  await service.as('carla', 'PUT', `${path}/like`, {});
  await service.as('carla', 'POST', `${path}/comments`, { description: markup });

  const page = await signIn('bruno');
  await openFromCard(page, 'Avisos', 'Novo horário da academia', /^1 Comentários/);
  await expect(comments(page).locator('p')).toHaveText(markup);
  await expect(comments(page)).toContainText('Carla Menezes - 202B');
  await page.locator('page-comment').getByText('3 curtidas').click();
  await expect(page.locator('likers-modal article')).toHaveText([/Bruno Carvalho/, /./, /Carla Menezes/]);
  await press(page, 'Fechar');

  // The comment arrives, but its answer gets lost.
  await page.route('**/comments?once=*', loseAnswer);
  // Measured while the box is still empty. The text below spans four lines, and after sending the
  // box must be back at this height.
  const { height } = (await text(page).boundingBox())!;
  await text(page).fill('Até que enfim\n\n\nObrigado');
  await press(page, 'Enviar');
  await expect(page.getByText('Não foi possível enviar seu comentário, verifique sua conexão...')).toBeVisible();
  await expect(text(page)).toHaveValue(/^Até que enfim/);
  await page.unroute('**/comments?once=*');
  await press(page, 'Enviar');
  // Carla's comment and one from Bruno make 2. The first attempt had already been stored, so a
  // third article would mean that the repeat was taken as new.
  await expect(comments(page)).toHaveCount(2);
  await expect(text(page)).toHaveValue('');
  expect((await text(page).boundingBox())!.height).toBe(height);

  // Someone else's comment offers no menu, whereas a long press on Bruno's own does.
  await hold(page, 'Ótimo');
  await expect(page.locator('ion-action-sheet')).toHaveCount(0);
  await hold(page, 'Até que enfim');
  await press(page, 'Editar');
  await text(page, 'Comentário').fill('');
  await press(page, 'Atualizar');
  await expect(page.getByText('* Comentário é obrigatório')).toBeVisible();
  await text(page, 'Comentário').fill('Finalmente!');
  await press(page, 'Atualizar');
  await expect(comments(page).last()).toContainText('Finalmente!');

  // Written and corrected through the service while the thread stands open: both changes must
  // reach the page without a reload.
  const { _id } = (await service.as('ana', 'POST', `${path}/comments`, { description: 'Bom treino!' })) as { _id: string };
  await expect(comments(page).locator('p')).toHaveText([markup, 'Finalmente!', 'Bom treino!']);
  await service.as('ana', 'PUT', `${path}/comments/${_id}`, { description: 'Bom treino a todos!' });
  await expect(comments(page).locator('p')).toHaveText([markup, 'Finalmente!', 'Bom treino a todos!']);
  await press(page, 'Atualizar');
  await hold(page, 'Finalmente!');
  await press(page, 'Apagar');
  await press(page, 'Apagar');
  // Three comments less the deleted one leave 2, and the next one brings the count to 3, which the
  // card must show after the thread is closed.
  await expect(comments(page)).toHaveCount(2);
  await text(page).fill('Até amanhã');
  await press(page, 'Enviar');
  await expect(comments(page)).toHaveCount(3);
  await press(page, 'Fechar');
  const card = page.locator('ion-card').filter({ hasText: 'Novo horário da academia' });
  await expect(card.getByRole('button', { name: '3 Comentários' })).toBeVisible();
});

test('a long thread with attachments opens at its end and goes back page by page', async ({ signIn, service }) => {
  const path = await pathOf(service, 'Infiltração no teto do banheiro');
  // With the two comments already there this makes 25. The thread shows the newest ten, which are
  // Mensagem 14 to 23.
  for (let n = 1; n <= 23; n++) await service.as('gil', 'POST', `${path}/comments`, { description: `Mensagem ${n}` });
  const page = await signIn('bruno');
  await openFromCard(page, 'Ocorrências', 'Infiltração no teto do banheiro', /Mensagens/);
  await expect(comments(page).last()).toBeInViewport();
  await expect(comments(page)).toHaveCount(10);

  // The promise yields the upload's route without letting the request go on. Until continue is
  // called below, the upload hangs and sending must stay disabled.
  const upload = new Promise<Route>((resolve) => void page.route('**/files/upload*', resolve));
  await attach(page, 'Anexar arquivo', 'src/assets/img/logo.png');
  await text(page).fill('A mancha hoje');
  await expect(page.getByRole('button', { name: 'Enviar', exact: true })).toBeDisabled();
  await (await upload).continue();
  await press(page, 'Enviar');
  // A locator is looked up afresh at each use, so this still means the last comment after its text
  // has been edited, and proves that the attachment outlives the edit.
  const picture = comments(page)
    .last()
    .getByRole('button', { name: /^Abrir/ });
  await expect(picture).toBeInViewport();
  await hold(page, 'A mancha hoje');
  await press(page, 'Editar');
  await page.locator('edit-comment').getByRole('textbox').fill('A mancha cresceu');
  await press(page, 'Atualizar');
  await expect(comments(page).last()).toContainText('A mancha cresceu');
  await expect(picture).toBeVisible();

  // Pages count from 0, so this is the second request for comments. It fails once, and the retry
  // button must then fetch it.
  const isOlder = (url: URL) => url.searchParams.get('$page') === '1';
  await page.route(isOlder, (route) => route.abort(), { times: 1 });
  const first = comments(page).filter({ hasText: 'Mensagem 14' });
  await first.scrollIntoViewIfNeeded();
  await press(page, 'Falha ao carregar. Tentar novamente');
  // The new comment has moved the older ones by one place in the service's paging. Still the
  // thread must show 20 different ones, and in the end 26: the 25 from before and the new one.
  await expect(comments(page)).toHaveCount(20);
  // Older comments are inserted above, and the one being read must not be pushed out of sight.
  await expect(first).toBeInViewport();
  await comments(page).first().scrollIntoViewIfNeeded();
  await expect(comments(page)).toHaveCount(26);
  await expect(comments(page).first()).toContainText('O encanador');
});

test('a closing that fails keeps the details, and one whose answer got lost counts', async ({ signIn }) => {
  const page = await signIn('gil');
  await openFromCard(page, 'Ocorrências', 'Barulho depois das 22h', /Encerrar/);
  const details = text(page, 'Insira os detalhes do fechamento');
  await details.fill('Conversamos com o morador.');
  // This request is answered here and never reaches the service, so the occurrence stays open. In
  // the second attempt below the service does act, and merely the answer is lost.
  await page.route('**/occurrences/*', (route) => route.fulfill({ status: 500, json: { error: 'The service failed' } }), { times: 1 });
  await press(page, 'Salvar');
  await expect(page.getByText('Não foi possível encerrar, verifique sua conexão e tente novmente')).toBeVisible();
  await press(page, 'Ok');
  await expect(details).toHaveValue('Conversamos com o morador.');
  await page.route('**/occurrences/*', loseAnswer, { times: 1 });
  await press(page, 'Salvar');
  await press(page, 'Ok');
  // The occurrence is already closed by the attempt before, so this repeat has to end as a success
  // and not as another error.
  await press(page, 'Salvar');
  await expect(page.locator('private-card').first()).toContainText('Conversamos com o morador.');
});
