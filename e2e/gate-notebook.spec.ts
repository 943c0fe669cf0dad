/*
 * Drives the gate notebook through real browser pages and checks what they show against the
 * service. The first test lets two pages receive and write entries side by side and compares both
 * with the service's order; the second leads one page through its filter, a failed search, a lost
 * answer and its unread notifications. Entries come either from write, through the page, or from
 * service.as, which plays somebody else. The steps build on each other: counts such as 10 and 4
 * hold only at their place in the sequence.
 */
import { Page } from '@playwright/test';
import { AURORA, choose, expect, fillIn, loseAnswer, onTop, press, tap, test } from './kit';

const NOTEBOOK = `condos/${AURORA}/gate-notebook`;
const texts = (page: Page) => page.locator('gate-notebook-page article p');

/**
 * Returns once the choice is confirmed, not once the entry is stored, so callers wait for the text
 * to appear in the list.
 */
async function write(page: Page, text: string, priority: string): Promise<void> {
  await fillIn(page, 'Mensagem', text);
  await press(page, 'Enviar');
  await onTop(page).getByRole('radio', { name: priority }).click();
  await press(page, 'Confirmar');
}

test('two shifts write at once, and neither misses an entry on the way up', async ({ service, signIn }) => {
  const [caio, ana] = await Promise.all([signIn('caio'), signIn('ana')]);
  await Promise.all([caio, ana].map((page) => tap(page, 'Livro')));
  await expect(texts(caio)).toHaveCount(10);
  await expect(texts(caio).last()).toBeInViewport();
  // Each post is awaited, so Recado 3 is the newest; seeing it in view shows that the list
  // followed without a tap.
  for (let n = 1; n <= 3; n++) await service.as('gil', 'POST', NOTEBOOK, { description: `Recado ${n}`, type: 'MESSAGE', priority: 'LOW' });
  // Nobody has touched the phones.
  for (const page of [caio, ana]) await expect(texts(page).filter({ hasText: 'Recado 3' })).toBeInViewport();
  await expect.poll(() => service.as('caio', 'GET', 'users/me/notifications?read=false&type=GATE-NOTEBOOK-MESSAGE-NEW')).toEqual([]);
  await Promise.all([write(caio, 'Saiu o <b>carro azul</b>', 'Alta'), write(ana, 'Bombeiros avisados', 'Rotina')]);
  // The tags must be shown as typed: rendered as markup, they would vanish from the text and
  // nothing would match. A count of 1 also rules out a second copy of the page's own entry.
  await expect(texts(caio).filter({ hasText: 'Saiu o <b>carro azul</b>' })).toHaveCount(1);
  await expect(texts(ana).filter({ hasText: 'Bombeiros avisados' })).toHaveCount(1);
  await expect(onTop(caio).getByRole('textbox', { name: 'Mensagem' })).toHaveValue('');

  // Both may have been written in the same millisecond: the page's own order counts.
  const all = (await service.as('gil', 'GET', `${NOTEBOOK}?$limit=100&$sort=-createdAt`)) as { description: string }[];
  // The service gives the newest first, the page shows it at the bottom, hence the reversal.
  const expected = all.map(({ description }) => description).reverse();
  for (const page of [caio, ana]) {
    await press(page, 'Atualizar');
    await expect(texts(page).last()).toHaveText(expected.at(-1)!);
    // Scrolling to the top may bring in only one more batch of older entries, so the scroll is
    // repeated until the whole list matches. The short inner timeout ends each round quickly;
    // toPass itself is bounded only by the test's timeout.
    await expect(async () => {
      await page.locator('gate-notebook-page ion-content').evaluate((content: HTMLIonContentElement) => content.scrollToTop());
      await expect(texts(page)).toHaveText(expected, { timeout: 500 });
    }).toPass();
  }
});

test('the notebook is searched by day and priority, and keeps what could not be sent', async ({ service, signIn }) => {
  const page = await signIn('gil');
  await tap(page, 'Livro');
  await expect(texts(page)).toHaveCount(10);
  await press(page, 'Filtrar');
  await choose(page, 'Prioridade', 'Alta');
  // Only one request is cut off, so the same search can succeed when repeated below.
  await page.route('**/gate-notebook?*', (route) => route.abort(), { times: 1 });
  await press(page, 'Buscar');
  await expect(onTop(page).getByText('Não foi possível obter os registros...')).toBeInViewport();
  // The priority isn't chosen again: getting 4 entries instead of 10 shows that the filter kept it
  // through the failure.
  await press(page, 'Filtrar');
  await press(page, 'Buscar');
  await expect(texts(page)).toHaveCount(4);
  await press(page, 'Filtrar');
  await onTop(page).getByText('Selecione uma data').click();
  await press(page, 'Selecionar');
  await press(page, 'Buscar');
  await expect(onTop(page).getByText('Nenhum registro encontrado')).toBeVisible();
  await press(page, 'Filtrar');
  await press(page, 'Dia anterior');
  await press(page, 'Buscar');
  await expect(texts(page)).toHaveText([/caixa d’água/]);

  await page.route('**/gate-notebook?once=*', loseAnswer, { times: 1 });
  await fillIn(page, 'Mensagem', 'ok');
  await expect(onTop(page).getByRole('button', { name: 'Enviar' })).toBeDisabled();
  await fillIn(page, 'Mensagem', 'Chave do salão devolvida');
  await press(page, 'Enviar');
  await press(page, 'Confirmar');
  await expect(page.getByText('Selecione a prioridade do ocorrido e tente novamente!')).toBeVisible();
  await onTop(page).getByRole('radio', { name: 'Baixa' }).click();
  await press(page, 'Confirmar');
  await expect(page.getByText('Não foi possível registrar sua mensagem, verifique sua conexão e tente novamente')).toBeVisible();
  await write(page, 'Chave do salão devolvida', 'Baixa');
  // The search is over: the entry stands among the others.
  await expect(texts(page)).toHaveCount(10);
  await expect(texts(page).last()).toHaveText('Chave do salão devolvida');
  // Two attempts, one notification: matching an array also compares its length, so a duplicate
  // from the lost first attempt would fail here.
  expect(await service.as('caio', 'GET', 'users/me/notifications?type=GATE-NOTEBOOK-MESSAGE-NEW')).toMatchObject([
    { message: 'Gil Teixeira: Chave do salão devolvida' },
  ]);

  // What a filter hides is still to be read.
  await press(page, 'Filtrar');
  await choose(page, 'Prioridade', 'Alta');
  await press(page, 'Buscar');
  await expect(texts(page)).toHaveCount(4);
  // The wait is set up before the post, or the page's refetch could be over before anyone listens.
  // Once it has come, the hidden entry must still count as unread.
  const followed = page.waitForResponse('**/gate-notebook?*');
  await service.as('caio', 'POST', NOTEBOOK, { description: 'Portão 2 emperrado', type: 'MESSAGE', priority: 'LOW' });
  await followed;
  const unread = () => service.as('gil', 'GET', 'users/me/notifications?read=false&type=GATE-NOTEBOOK-MESSAGE-NEW');
  expect(await unread()).toHaveLength(1);
  await press(page, 'Limpar filtro');
  await expect(texts(page).last()).toHaveText('Portão 2 emperrado');
  await expect.poll(unread).toEqual([]);
});
