/*
 * Runs the app as on a narrow iPhone and checks layout, text entry, page transitions and pulling
 * to refresh. The first test walks through many pages in one session, so the order of its table is
 * part of the test. The others replace a piece of the browser, such as the platform or an
 * element's `animate`, or send raw touches where Playwright's usual actions can't show the effect.
 */
import { isLookedAt } from './accessibility';
import { expect, fillIn, goHome, onTop, press, tap, test } from './kit';

test.use({ phone: 'ios', viewport: { width: 360, height: 740 } });

test('on a narrow iPhone, everything fits and can be used by everybody', async ({ signIn }) => {
  const page = await signIn('ana');
  // Going home first makes each of these roads independent of the page the last one ended on.
  const tile = async (name: string) => {
    await goHome(page);
    await press(page, name);
  };
  // String keys keep the order in which they are written, and some roads start where the one
  // before ended: "page-comment" needs the notices to be open, and the unit picker the form for a
  // new occurrence.
  const roads: Record<string, () => Promise<void>> = {
    'page-dashboard': async () => undefined,
    'page-advices': () => tile('Avisos'),
    'page-comment': () => onTop(page).getByText('Comentários').first().click(),
    'advice-occurrence-page': () => tile('Criar aviso'),
    'page-privates': () => tile('Ocorrências'),
    'private-occurrence-page': () => tile('Criar ocorrência'),
    'residence-picker-modal': () => press(page, 'Unidade'),
    'page-condo-residences': () => tile('Unidades'),
    'condo-residence-details-page': () => onTop(page).getByRole('button', { name: /Ramal/ }).first().click(),
    'modal-residence-config': () => press(page, 'Configuração'),
    'residence-page': () => tile('Minhas unidades'),
    'settings-page': () => tile('Configurações'),
    'notification-config-page': () => tap(page, 'Celular'),
  };
  for (const [name, open] of Object.entries(roads)) {
    await open();
    await expect(page.locator(name)).toBeVisible();
    await expect.poll(() => isLookedAt(`ios ${name}`), name).toBe(true);
    // Whatever is wider than the screen shows as a difference: content of 372 pixels on a screen
    // of 360 would give 12. The name tells which page failed.
    expect(await onTop(page).evaluate((top) => top.scrollWidth - top.clientWidth), name).toBe(0);
  }
});

test('a notice written on an iPhone reads as it was typed, and is edited so', async ({ signIn }) => {
  const page = await signIn('ana');
  // Such a script runs before the page's own, but only from the next load on, hence the reload.
  await page.addInitScript(() => Object.defineProperty(navigator, 'platform', { value: 'iPhone' }));
  await page.reload();
  // The angle brackets, the ampersand and the line break would each be lost or changed if the text
  // were taken for markup.
  const text = 'Tragam <documento> & foto\n1 < 2';
  await press(page, 'Criar aviso');
  await fillIn(page, 'Título', 'Recadastramento');
  await fillIn(page, 'Descrição', text);
  await press(page, 'Criar');
  await expect(page.getByText('Aviso criado com sucesso')).toBeVisible();

  await tap(page, 'Avisos');
  const card = page.locator('page-advices ion-card').filter({ hasText: 'Recadastramento' });
  // The inner text counts a rendered line break as white space. The plain text content could run
  // "foto" and "1" together.
  await expect(card.locator('.rich-text')).toHaveText(text, { useInnerText: true });
  await card.getByRole('button', { name: 'Opções' }).click();
  await press(page, 'Editar');
  await expect(onTop(page).getByLabel('Descrição')).toHaveValue(text);
  // Typed out, `&amp;` has to stay these five characters and not turn into a single ampersand.
  await fillIn(page, 'Descrição', `${text} &amp;`);
  await press(page, 'Salvar');
  await expect(card.locator('.rich-text')).toHaveText(`${text} &amp;`);
});

test('the bar of a page that is left makes room for the next one while that slides in', async ({ signIn }) => {
  const page = await signIn('davi');
  // The address switches animations off, and without them there would be no fade to observe.
  await page.goto(page.url().replace('animated=false', 'animated=true'));
  await press(page, 'Sobre');
  await expect(onTop(page).getByText('Manual de uso')).toBeVisible();
  // It fades for less than a busy phone needs for a frame.
  await page.locator('about-page > app-header').evaluate((bar) => {
    const { animate } = bar;
    // The replacement leaves a lasting mark in the document and then runs the real animation, with
    // `bar` as its `this`.
    bar.animate = (...fade) => {
      document.body.append('It fades.');
      return animate.apply(bar, fade);
    };
  });
  await page.goBack();
  await expect(page.getByText('It fades.')).toBeAttached();
});

test('a pull says above the list what it does', async ({ signIn }) => {
  const page = await signIn('davi');
  await press(page, 'Avisos');
  const first = page.locator('page-advices ion-card').first();
  await expect(first).toBeVisible();
  const finger = await page.context().newCDPSession(page);
  // Raw touches go through the DevTools protocol. An end carries no points, so `y` is left out for
  // it.
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', y?: number) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints: y ? [{ x: 200, y }] : [] });
  // Ten moves of 10 pixels pull the list down by 100. Both boxes are measured before the finger
  // lifts, as the hint may be gone afterwards.
  const above = async () => {
    await touch('touchStart', 200);
    for (let y = 210; y <= 300; y += 10) await touch('touchMove', y);
    const [text, card] = await Promise.all([page.getByText('Arraste para atualizar').boundingBox(), first.boundingBox()]);
    await touch('touchEnd');
    // The hint has to end where the first card begins or higher. One that isn't visible has no box
    // and counts as a failed try, after which the pull is repeated.
    return !!text && text.y + text.height <= card!.y;
  };
  // A list that has only just come doesn't feel the finger yet.
  await expect.poll(above).toBe(true);
});
