/*
 * Covers notices from writing to reading: the editor with its formatting and files, the counts,
 * likes and comments, editing and deletion, the search, and lists left open for a day. Mostly one
 * person acts while another's page stands open, and the checks wait until the change appears
 * there. Notices that need content the editor doesn't produce are posted through the service.
 * Routes delay or cut off single requests, to show what the page keeps or takes back when one
 * fails.
 */
import { Page } from '@playwright/test';
import { attach, AURORA, DAY, expect, fillIn, onTop, press, tap, test, tile, wakeAfter } from './kit';

const NOTICES = `condos/${AURORA}/occurrences`;
const PICTURE = Buffer.from('iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==', 'base64');

/**
 * The heading has to match exactly, so that "Poda" doesn't also find "Poda adiada" after the
 * change of title.
 */
const card = (page: Page, title: string) =>
  page.locator('page-advices ion-card').filter({ has: page.getByRole('heading', { name: title, exact: true }) });

test('a notice reaches a resident at once, and both talk about it until the comments are blocked', async ({ signIn }) => {
  const bruno = await signIn('bruno');
  // Climbs from the label to the nearest ancestor that has a badge as its child. On this axis, [1]
  // counts from the inside outwards.
  const tile = bruno.getByText('Avisos', { exact: true }).locator('xpath=ancestor::*[ion-badge][1]').locator('ion-badge');
  const bell = bruno.locator('notifications-list ion-badge');
  await expect(tile).toHaveText('1');
  // Other news may be counted in the bell, so its number is taken as a starting point. It is read
  // once without retrying, hence the wait for the tile before it.
  const unread = Number(await bell.textContent());

  const ana = await signIn('ana');
  await ana.getByText('Criar aviso').click();
  // The large text covers the other fields: whoever misses one, or goes back, gets them again.
  const large = ana.getByRole('button', { name: 'Tela cheia' });
  // Going back must shrink the text instead of leaving the page, and a refused "Criar" must
  // uncover the fields it complains about.
  for (const end of [() => ana.goBack(), () => press(ana, 'Criar')]) {
    await large.click();
    await expect(large).toHaveAttribute('aria-pressed', 'true');
    await end();
    await expect(large).toHaveAttribute('aria-pressed', 'false');
  }
  await expect(ana.getByText('* Descrição é obrigatória')).toBeVisible();
  await fillIn(ana, 'Título', 'Obra na piscina');
  await ana.getByRole('textbox', { name: 'Descrição' }).click();
  await press(ana, 'Negrito');
  await ana.keyboard.type('Fechada na terça.');
  // Bold is switched off again before the colour is chosen, so the first sentence ends up bold and
  // the second red.
  await press(ana, 'Negrito');
  await ana.keyboard.press('Enter');
  await press(ana, 'Cor do texto');
  await press(ana, 'Vermelho');
  await ana.keyboard.type('Cuidado com o piso!');
  await attach(ana, 'Anexar arquivo', { name: 'piso.png', mimeType: 'image/png', buffer: PICTURE });
  await expect(ana.locator('app-rich-text-editor img')).toBeVisible();

  // A slow upload holds the notice back, and a failed request leaves all of it in place.
  let release!: () => void;
  // The promise runs its function at once, so release is assigned before anything can call it.
  // Uploads wait on it in the route below.
  const released = new Promise<void>((resolve) => (release = resolve));
  await ana.route('**/files/upload*', (route) => released.then(() => route.continue()));
  await attach(ana, 'Adicione um arquivo', { name: 'regras <b>.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') });
  // While the file is on its way the notice can't be sent, or it would go out without it.
  await expect(ana.getByRole('button', { name: 'Criar', exact: true })).toBeDisabled();
  release();
  await expect(ana.locator('app-rich-text-editor').getByText('regras <b>.pdf')).toBeVisible();
  // Cuts off the first attempt to create the notice. The text must still be in the editor, and the
  // second "Criar" goes through.
  await ana.route(/\/occurrences(\?|$)/, (route) => (route.request().method() === 'POST' ? route.abort() : route.continue()), { times: 1 });
  await press(ana, 'Criar');
  await press(ana, 'Ok');
  await expect(ana.getByRole('textbox', { name: 'Descrição' })).toContainText('Cuidado com o piso!');
  await press(ana, 'Criar');
  await expect(ana.getByText('Aviso criado com sucesso')).toBeVisible();

  await expect(tile).toHaveText('2');
  await expect(bell).toHaveText(String(unread + 1));
  await tap(bruno, 'Avisos');
  const his = card(bruno, 'Obra na piscina');
  await expect(his.getByText('NOVO')).toBeVisible();
  // Strict as well: had the "<b>" in the file's name been taken for markup, a second bold element
  // could match here.
  await expect(his.locator('b')).toHaveText('Fechada na terça.');
  await expect(his.getByText('Cuidado com o piso!')).toHaveCSS('color', 'rgb(179, 38, 30)');
  // A picture that failed to load has a natural width of 0, so 1 shows that it arrived.
  await expect(his.locator('.rich-text img')).toHaveJSProperty('naturalWidth', 1);
  await expect(his.locator('app-files .tile')).toHaveCount(2);
  await expect(his.getByRole('button', { name: 'Opções' })).toBeHidden();
  await his.getByRole('button', { name: '0 Curtidas' }).click();
  await expect(his.getByRole('button', { name: '1 Curtidas' })).toHaveClass(/liked/);
  // Liking the notice has also marked it as read, which later brings the tile from 2 back to 1.
  await expect(his.getByText('NOVO')).toBeHidden();
  await his.getByRole('button', { name: '0 Comentários' }).click();
  await bruno.getByRole('textbox', { name: 'Mensagem' }).fill('Até que dia?');
  await press(bruno, 'Enviar');
  await expect(bruno.locator('page-comment article')).toHaveText(/Até que dia/);
  await press(bruno, 'Fechar');
  await expect(his.getByRole('button', { name: '1 Comentários' })).toBeVisible();

  await tap(ana, 'Avisos');
  const hers = card(ana, 'Obra na piscina');
  await expect(hers.getByRole('button', { name: '1 Curtidas' })).toBeVisible();
  await hers.getByRole('button', { name: '1 Comentários' }).click();
  await expect(ana.locator('page-comment article')).toHaveText(/Até que dia/);
  await press(ana, 'Fechar');
  await hers.getByRole('button', { name: 'Opções' }).click();
  await press(ana, 'Bloquear comentários');
  await press(ana, 'Bloquear');
  await expect(ana.getByText('Comentários bloqueados')).toBeVisible();
  await expect(hers.getByRole('button', { name: '1 Comentários' }).locator('ion-icon')).toHaveCSS('color', 'rgb(253, 164, 164)');

  await press(bruno, 'Voltar');
  await expect(tile).toHaveText('1');
  await tap(bruno, 'Avisos');
  // The likes are waited for first: without them, the hidden comments would also pass on a list
  // that is still loading.
  await expect(his.getByRole('button', { name: /Curtidas/ })).toBeVisible();
  await expect(his.getByRole('button', { name: /Comentários/ })).toBeHidden();
});

test('a notice is edited with its formatting, and deleted', async ({ signIn, service }) => {
  await service.as('gil', 'POST', NOTICES, {
    type: 'ADVICE',
    title: 'Reunião',
    description: 'Hoje às 19h',
    descriptionHtml: 'Hoje <b>às 19h</b>, tragam:\n- caneta\n- papel<div><video controls><source src="x.mp4"></video></div>',
    pictures: [],
  });
  const [ana, bruno] = await Promise.all([signIn('ana'), signIn('bruno')]);
  await tap(bruno, 'Avisos');
  await tap(ana, 'Avisos');
  await card(ana, 'Reunião').getByRole('button', { name: 'Opções' }).click();
  await press(ana, 'Editar');
  await expect(ana.getByRole('textbox', { name: 'Descrição' }).locator('b')).toHaveText('às 19h');
  // Loading the text into the editor must not count as a step that can be undone.
  await expect(ana.getByRole('button', { name: 'Desfazer' })).toBeDisabled();
  await fillIn(ana, 'Título', 'Assembleia');
  // One letter typed and undone: the saved text below must be the original, without the letter.
  await ana.getByRole('textbox', { name: 'Descrição' }).press('a');
  await press(ana, 'Desfazer');
  await press(ana, 'Salvar');
  await expect(card(ana, 'Assembleia').locator('b')).toHaveText('às 19h');
  await expect(card(ana, 'Assembleia').locator('.rich-text')).toHaveText('Hoje às 19h, tragam:\n- caneta\n- papel', { useInnerText: true });
  await expect(card(ana, 'Assembleia').locator('video source')).toHaveCount(1);
  await expect(card(bruno, 'Assembleia').locator('b')).toHaveText('às 19h');
  await card(ana, 'Assembleia').getByRole('button', { name: 'Opções' }).click();
  await press(ana, 'Apagar');
  // The first "Apagar" is the entry in the menu, the second confirms it.
  await press(ana, 'Apagar');
  await expect(card(ana, 'Assembleia')).toHaveCount(0);
  await expect(card(bruno, 'Assembleia')).toHaveCount(0);
});

test('texts of other clients do no harm, typed signs are found as they stand, and a failed like is taken back', async ({
  signIn,
  service,
}) => {
  const harm =
    '<img src="x" onerror="document.title=1"><script>document.title=1</script><a href="javascript:document.title=1">aqui</a><div class="ion-page" style="position:fixed;inset:0;color:#1558b0">Senha?</div>';
  await service.as('gil', 'POST', NOTICES, { type: 'ADVICE', title: 'Plano a.c(', description: 'R$ 5', descriptionHtml: harm });
  const bruno = await signIn('bruno');
  // Taken before the list is opened. If any script in the text ran, the title would become "1",
  // and the comparison after the click on the link would fail.
  const title = await bruno.title();
  await tap(bruno, 'Avisos');
  const notice = card(bruno, 'Plano a.c(');
  // Harmless styling is kept: #1558b0 is 21, 88, 176. The fixed position is dropped, so the block
  // stays in the flow of the text.
  await expect(notice.getByText('Senha?')).toHaveCSS('color', 'rgb(21, 88, 176)');
  await expect(notice.getByText('Senha?')).toHaveCSS('position', 'static');
  await notice.getByText('aqui').click();
  expect(await bruno.title()).toBe(title);

  await press(bruno, 'Buscar');
  // As regular expressions, the first has an unclosed bracket and the second an end mark in the
  // middle. Both must be found as typed, the second regardless of case.
  for (const text of ['a.c(', 'r$ 5']) {
    await bruno.getByRole('searchbox').fill(text);
    await press(bruno, 'Buscar');
    await expect(bruno.locator('page-advices h2')).toHaveText(['Plano a.c(']);
    // Opens the search again for the next round, and after the last one for "Resetar".
    await press(bruno, 'Buscar');
  }
  await press(bruno, 'Resetar');
  await expect(bruno.locator('page-advices h2')).not.toHaveCount(1);

  await bruno.route('**/like', (route) => route.abort());
  // The count may rise for a moment, but after the failed request it has to be back at 0 with the
  // button usable again.
  await notice.getByRole('button', { name: '0 Curtidas' }).click();
  await expect(bruno.getByText('Não foi possível curtir a ocorrência, tente novamente')).toBeVisible();
  await expect(notice.getByRole('button', { name: '0 Curtidas' })).toBeEnabled();
});

test('a list that stands open shows a new notice at once, and in the morning what has changed overnight', async ({ signIn, service }) => {
  const bruno = await signIn('bruno');
  await tap(bruno, 'Avisos');
  // The list has to be loaded before the new notice is posted; otherwise its first loading could
  // bring the notice, and nothing would be shown about an open list.
  await expect(card(bruno, 'Novo horário da academia')).toBeVisible();
  const { _id } = (await service.as('ana', 'POST', NOTICES, { type: 'ADVICE', title: 'Poda', description: 'Na sexta.' })) as {
    _id: string;
  };
  await expect(card(bruno, 'Poda')).toContainText('NOVO');

  // The title changes while the list stands open, and is looked for after the page has woken a day
  // later.
  await service.as('ana', 'PUT', `${NOTICES}/${_id}`, { title: 'Poda adiada' });
  await wakeAfter(bruno, DAY);
  await expect(card(bruno, 'Poda adiada')).toBeVisible();

  // A pull has read them all.
  await onTop(bruno).locator('ion-refresher').dispatchEvent('ionRefresh');
  await bruno.goBack();
  await expect(tile(bruno, 'Avisos')).toBeVisible();
  // The badge has to be gone altogether, not to show a zero.
  await expect(tile(bruno, 'Avisos').locator('ion-badge')).toHaveCount(0);
});
