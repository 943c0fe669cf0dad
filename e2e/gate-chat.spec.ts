/*
 * Plays conversations between residents and the gate in real pages, through lost answers, a dead
 * connection and a network without WebSockets. One side types in its page, and where a second
 * phone isn't needed, the other writes straight through the service. Most checks compare the whole
 * list of messages in order, so one that is missing, doubled or out of place fails. Counts and
 * lists build on the steps before them, so the order within a test matters.
 */
import { Page } from '@playwright/test';
import { AURORA, expect, goHome, idOf, loseAnswer, onTop, Person, press, Service, tap, test, tile, unitNamed } from './kit';

const bubbles = (page: Page) => page.locator('gate-chat-room-page chat-bubble');
/**
 * Direct children only: the quoted text inside a reply must not count as a message.
 */
const texts = (page: Page) => bubbles(page).locator('> p');

async function send(page: Page, text: string): Promise<void> {
  await onTop(page).getByRole('textbox', { name: 'Mensagem' }).fill(text);
  await press(page, 'Enviar');
}

/** What the person writes from another device, in the room of Bruno in 101A. */
async function say(service: Service, person: Person, ...messages: string[]): Promise<void> {
  const chats = `condos/${AURORA}/chats`;
  const unit = (await unitNamed(service, '101A')).split('/').pop();
  // The room belongs to condo, unit and resident, so it's fetched as Bruno whoever writes. Asking
  // again gives the same room.
  const { _id } = (await service.as('bruno', 'GET', `${chats}/get-or-create/${AURORA}-${unit}-${await idOf(service, 'bruno')}`)) as {
    _id: string;
  };
  // Each message waits for the one before, which keeps their order.
  for (const messageBody of messages) await service.as(person, 'POST', `${chats}/${_id}/new-message`, { messageBody });
}

test('a resident and the gate write to each other, and see what the other has read', async ({ signIn }) => {
  // Two phones on one machine.
  const [bruno, caio] = await Promise.all([signIn('bruno'), signIn('caio')]);
  // Carla's message already waits here. The count goes to 2 with Bruno's, back to 1 once his is
  // read, and to 2 again with his last one.
  await expect(tile(caio, 'Mensagens à portaria')).toContainText('1');
  await tap(bruno, 'Mensagens à portaria');
  await expect(onTop(bruno).getByText('Não há mensagens ainda')).toBeVisible();
  // The tags must show as plain text; rendered as HTML, they would vanish from the text compared
  // below.
  const markup = '<img src=x onerror="document.title = 1"> Chegou algo?';
  await send(bruno, markup);
  await expect(texts(bruno)).toHaveText([markup]);
  await expect(bubbles(bruno).getByLabel('Enviada')).toBeVisible();

  await expect(tile(caio, 'Mensagens à portaria')).toContainText('2');
  await tile(caio, 'Mensagens à portaria').click();
  await expect(onTop(caio).locator('record-row')).toHaveText([/Bruno Carvalho 1\s*101A/, /Carla Menezes 1\s*202B/]);
  await onTop(caio).getByRole('button', { name: 'Bruno Carvalho' }).click();
  await expect(onTop(caio).getByRole('heading', { name: 'Bruno Carvalho Unidade: 101A' })).toBeVisible();
  // Opening the room on one phone has to show on the other without a reload.
  await expect(bubbles(bruno).getByLabel('Visualizada por')).toBeVisible();

  await texts(caio).click();
  await press(caio, 'Responder à Bruno Carvalho');
  await send(caio, 'Uma caixa');
  // The quoted author and text come before the writer and the reply; the s flag lets the dots run
  // across line breaks.
  await expect(bubbles(bruno).last()).toContainText(/Você.*Chegou algo\?.*Caio Mendes.*Uma caixa/s);
  await expect(bubbles(caio).last().getByLabel('Visualizada por')).toBeVisible();
  await expect(onTop(bruno).getByRole('button', { name: 'Ir para as novas mensagens' })).toBeHidden();
  await texts(caio).last().click();
  await press(caio, 'Dados da mensagem');
  await expect(onTop(caio).locator('app-group').last()).toHaveText(/Visualizada por\s*Bruno Carvalho/);
  await press(caio, 'Fechar');

  await press(caio, 'Voltar');
  // A list of patterns also fixes the number of rows, so Bruno's conversation must have left once
  // it was read.
  await expect(onTop(caio).locator('record-row')).toHaveText([/Carla Menezes/]);
  await press(caio, 'Voltar');
  await expect(tile(caio, 'Mensagens à portaria')).toContainText('1');

  const box = onTop(bruno).getByRole('textbox', { name: 'Mensagem' });
  await box.fill('Pode deixar na');
  // A double tap must send the quick answer once, and the half-written draft must survive it.
  await onTop(bruno).getByRole('button', { name: 'Obrigado' }).dblclick();
  await expect(texts(bruno)).toHaveText([markup, 'Uma caixa', 'Obrigado']);
  // The gate has left the room: it's told of the message, which waits there unread.
  await expect(onTop(caio).getByText('Bruno Carvalho: Obrigado')).toBeVisible();
  await expect(tile(caio, 'Mensagens à portaria')).toContainText('2');
  await expect(box).toHaveValue('Pode deixar na');
});

test('a conversation goes on where the connection broke, with every message once', async ({ signIn, service }) => {
  // It takes the app a while to notice that the line is dead.
  const written = Array.from({ length: 20 }, (_, n) => `Mensagem ${n + 1}`);
  await say(service, 'caio', ...written);
  const page = await signIn('bruno');
  await expect(tile(page, 'Mensagens à portaria')).toContainText('20');
  await tap(page, 'Mensagens à portaria');
  // The room opens with the latest 15 of the 20, from "Mensagem 6" on.
  await expect(texts(page)).toHaveText(written.slice(5));
  await expect(texts(page).last()).toBeInViewport();

  // The message arrives, but its answer gets lost.
  await page.route('**/new-message?*', loseAnswer);
  await send(page, 'Chegou?');
  await press(page, 'Ok');
  await page.unroute('**/new-message?*');
  // The text is still in the box, so this sends the same message again; the list below expects
  // "Chegou?" just once.
  await press(page, 'Enviar');
  await expect(onTop(page).getByRole('textbox', { name: 'Mensagem' })).toHaveValue('');
  // What has shown up all the same isn't sent again: the same words mean another message.
  await page.route('**/new-message?*', loseAnswer, { times: 1 });
  await press(page, 'Tá certo!');
  await press(page, 'Ok');
  await expect(texts(page).last()).toHaveText('Tá certo!');
  await press(page, 'Tá certo!');
  // The first "Tá certo!" arrived despite its lost answer and the second was meant as a new
  // message, so both count.
  written.push('Chegou?', 'Tá certo!', 'Tá certo!');
  await expect(texts(page)).toHaveText(written.slice(5));

  await page.context().setOffline(true);
  // More than the 15 that opening a room shows, so fetching one such page wouldn't fill the gap.
  const missed = Array.from({ length: 18 }, (_, n) => `Sem conexão ${n + 1}`);
  // This goes through the service rather than the page, so being offline doesn't stop it.
  await say(service, 'caio', ...missed);
  await press(page, 'Obrigado');
  await press(page, 'Ok');
  await expect(page.getByText('Clique aqui para reconectar.')).toBeVisible();
  await page.context().setOffline(false);
  // Nobody taps the offer to reconnect: the page has to catch up by itself. The "Obrigado" pressed
  // offline must not turn up.
  await expect(texts(page)).toHaveText([...written.slice(5), ...missed]);
  await say(service, 'caio', 'De volta');
  await expect(texts(page).last()).toHaveText('De volta');
  await expect(texts(page).last()).toBeInViewport();

  const first = texts(page).first();
  await first.scrollIntoViewIfNeeded();
  await press(page, 'Mensagens mais antigas');
  await expect(texts(page)).toHaveText([...written, ...missed, 'De volta']);
  // Five older messages were added above, so index 5 is "Mensagem 6", which was first before. It
  // must stay in view instead of being pushed away.
  await expect(texts(page).nth(5)).toBeInViewport();
  await expect(onTop(page).getByRole('button', { name: 'Mensagens mais antigas' })).toBeHidden();
});

test('a message shows where a network lets no channel through', async ({ signIn }) => {
  const page = await signIn('bruno');
  // The route only catches channels opened after it, hence the reload that follows.
  await page.routeWebSocket(/./, (channel) => channel.close());
  await page.reload();
  await tap(page, 'Mensagens à portaria');
  await send(page, 'Chegou algo?');
  await expect(texts(page)).toHaveText('Chegou algo?');
});

for (const [reader, writer] of [
  ['bruno', 'caio'],
  ['caio', 'bruno'],
] as [Person, Person][]) {
  test(`a message leads ${reader} into its conversation, from the banner and from the bell`, async ({ signIn, service }) => {
    const page = await signIn(reader);
    // Written after signing in, so that the message reaches an open page and raises the banner.
    await say(service, writer, 'Chegou uma caixa');
    await press(page, 'Ver');
    await expect(texts(page)).toHaveText(['Chegou uma caixa']);
    // Leaves the conversation, so that the bell has to lead back into it.
    await goHome(page);
    await page.getByRole('button', { name: /^Notificações/ }).click();
    await onTop(page).getByText('Chegou uma caixa').click();
    await expect(texts(page)).toHaveText(['Chegou uma caixa']);
  });
}
