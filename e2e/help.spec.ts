/*
 * Walks through the places where people look for help: the frequent questions, the manual, the
 * about page and the partners. The first test writes questions as the management and then reads
 * them as a resident, so its second half depends on what the first half left behind. The others
 * each sign in once and check what is shown, and when pictures or contact details appear.
 */
import { Page } from '@playwright/test';
import { expect, fillIn, loseAnswer, onTop, press, tap, test } from './kit';

const questions = (page: Page) => page.locator('condo-faq-page record-row');
/**
 * On the management's page a long press brings up the actions to edit or delete; on a resident's
 * page the same press opens the answer.
 */
const hold = (page: Page, text: string) => questions(page).getByText(text).click({ delay: 700 });

test('the management answers frequent questions, which residents search and read', async ({ signIn }) => {
  const ana = await signIn('ana');
  await tap(ana, 'Perguntas frequentes');
  await expect(questions(ana)).toHaveCount(4);
  await press(ana, 'Criar pergunta frequente');
  await press(ana, 'Criar');
  await expect(onTop(ana).getByRole('alert')).toHaveText(['* Pergunta é obrigatória', '* Resposta é obrigatória']);
  await fillIn(ana, 'Digite a pergunta...', 'Onde fica o <b>bicicletário</b>?');
  // The answer is still to be filled in, so Enter must not close the form.
  await onTop(ana).getByPlaceholder('Digite a pergunta...').press('Enter');
  await fillIn(ana, 'Resposta', 'No subsolo.\nMapa: www.moradix.test/mapa. <script>document.title = "x"</script>');
  // The first attempt loses its answer and Criar is pressed again. The new question must end up
  // last as number 5 after the four existing ones; a duplicate would be number 6.
  await ana.route('**/faqs?once=*', loseAnswer, { times: 1 });
  await press(ana, 'Criar');
  await press(ana, 'Ok');
  await press(ana, 'Criar');
  await expect(questions(ana).last()).toHaveText('5. Onde fica o <b>bicicletário</b>?');
  await hold(ana, 'piscina');
  await press(ana, 'Apagar pergunta');
  await press(ana, 'Sim');
  await expect(questions(ana)).toHaveCount(4);
  await hold(ana, 'salão');
  await press(ana, 'Editar pergunta');
  await fillIn(ana, 'Digite a pergunta...', 'Como reservo a churrasqueira?');
  await press(ana, 'Salvar');
  await expect(questions(ana).first()).toHaveText('1. Como reservo a churrasqueira?');

  const bruno = await signIn('bruno');
  await tap(bruno, 'Perguntas frequentes');
  // Numbers follow the position in the list: with one question deleted, the new one moves from 5
  // to 4, and in the search result below it becomes 1.
  await expect(questions(bruno)).toHaveText([/1. Como reservo a churrasqueira/, /2. Onde descarto/, /3. Posso fazer/, /4. Onde fica/]);
  await expect(onTop(bruno).getByRole('button', { name: 'Criar pergunta frequente' })).toHaveCount(0);
  await press(bruno, 'Pesquisar');
  await onTop(bruno).getByRole('searchbox').fill('BICI');
  await expect(questions(bruno)).toHaveText(['1. Onde fica o <b>bicicletário</b>?']);
  await press(bruno, 'Cancelar');
  await hold(bruno, 'Onde fica');
  const answer = onTop(bruno).locator('.rich-text');
  // Unlike the question, the answer is treated as rich text: the script is gone without a trace.
  // Reading the inner text makes a rendered line break count as white space between the two
  // sentences.
  await expect(answer).toHaveText('No subsolo.\nMapa: www.moradix.test/mapa. ', { useInnerText: true });
  // The address typed without a scheme gets https, and the full stop after it stays outside the
  // link.
  await expect(answer.getByRole('link')).toHaveAttribute('href', 'https://www.moradix.test/mapa');
});

test('a resident finds out how to book the party room, and sees it in pictures', async ({ signIn }) => {
  const bruno = await signIn('bruno');
  const pictures: string[] = [];
  // Notes each picture of the manual as it is requested. The list must stay empty through browsing
  // and searching and hold two once a question is opened.
  bruno.on('request', (request) => request.url().includes('/manual/') && pictures.push(request.url()));
  await tap(bruno, 'Sobre');
  await press(bruno, 'Manual de uso');
  const questions = onTop(bruno).locator('record-row');
  await expect(questions).toHaveCount(2);
  await press(bruno, 'Reservas');
  await expect(questions).toHaveCount(6);
  await expect(onTop(bruno).getByRole('button', { name: 'Portaria', exact: true })).toHaveCount(0);
  await press(bruno, 'Pesquisar');
  // The search ignores accents and takes the words one by one: the result has another word between
  // them, and each is marked separately.
  await onTop(bruno).getByRole('searchbox').fill('salao festas');
  await expect(questions).toHaveText(['Como reservo o salão de festas ou outro espaço?']);
  await expect(questions.first().locator('mark')).toHaveText(['salão', 'festas']);
  expect(pictures).toEqual([]);
  await press(bruno, 'Cancelar');
  await questions.first().click();
  await expect(onTop(bruno).getByText('1. No menu, toque em RESERVAS')).toBeVisible();
  // The pictures are counted only after the spinners have gone, so that loading is over by then.
  await expect(onTop(bruno).locator('ion-spinner')).toHaveCount(0);
  expect(pictures).toHaveLength(2);
});

test('every line of the about page leads somewhere', async ({ signIn }) => {
  const caio = await signIn('caio');
  // Set on the context, because the store opens in a new page that a route on this page wouldn't
  // cover. The fixed body keeps the test off the network.
  await caio.context().route('https://play.google.com/**', (route) => route.fulfill({ body: 'Loja' }));
  await tap(caio, 'Sobre');
  // Listening starts before the press, or a popup that opens quickly would be missed.
  const opened = async (line: string) => {
    const page = caio.waitForEvent('popup');
    await press(caio, line);
    return page;
  };
  const terms = await opened('Termos de uso e política de privacidade');
  await expect(terms.getByRole('heading', { name: 'Seus dados' })).toBeVisible();
  expect(new URL(terms.url()).pathname).toBe('/privacidade');
  await expect(await opened('Classifique-nos')).toHaveURL(/id=br\.com\.quintrel\.app$/);
  for (const link of await onTop(caio).getByRole('link').all()) expect(await link.getAttribute('href')).toMatch(/^mailto:.+@/);
  await expect(onTop(caio).getByText(/versão \d+\.\d+/)).toBeVisible();
});

test('a partner shows its masked contacts on demand', async ({ signIn }) => {
  const ana = await signIn('ana');
  await ana.getByPlaceholder('Acesso rápido...').fill('parceiros');
  await press(ana, 'Parceiros');
  await expect(ana.locator('partner-page strong')).toHaveText(['Padaria Flor de Trigo', 'Casa Limpa Diaristas', 'Chaveiro Sete Voltas']);
  await tap(ana, 'Chaveiro Sete Voltas');
  await press(ana, 'Mostrar telefones');
  await expect(onTop(ana).getByRole('button', { name: '(41) 3333-4455' })).toBeEnabled();
  // Showing the phone numbers leaves the e-mail masked: its button is there but can't be pressed.
  await expect(onTop(ana).getByRole('button', { name: '@' })).toBeDisabled();
  await press(ana, 'Mostrar e-mails');
  await press(ana, 'Voltar');
  await tap(ana, 'Chaveiro Sete Voltas');
  // Contacts once shown stay shown after leaving the partner and coming back.
  await expect(onTop(ana).getByRole('button', { name: 'atendimento@setevoltas.example' })).toBeEnabled();
  // The last step: the browser's own question about the call lies over the page from here on.
  await Promise.all([ana.waitForRequest('tel:4133334455'), press(ana, '(41) 3333-4455')]);
});
