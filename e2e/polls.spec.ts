/*
 * Takes polls through their life in the browser: creating, voting, refusals, results, search,
 * blocking of comments and deletion. Several people are signed in at once, each with a page of
 * their own, and share the data of one service. What one of them does must therefore show up on
 * the pages of the others. Calls made straight to the service set up what the pages can't easily
 * bring about, such as a poll that has already ended, and check what is sent to whom.
 */
import { Page } from '@playwright/test';
import { attach, AURORA, choose, DAY, expect, fillIn, idOf, loseAnswer, onTop, press, tap, test, unitNamed } from './kit';

const POLLS = `condos/${AURORA}/occurrences`;
const PICTURE = Buffer.from('iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==', 'base64');

interface Poll {
  _id: string;
  title: string;
  isVoting: boolean;
  votes: { users: string[]; residences: string[] }[];
}

/**
 * The title must match in full, and the card is found by its heading, so a title quoted in another
 * card's text doesn't count.
 */
const card = (page: Page, title: string) =>
  page.locator('app-voting-card').filter({ has: page.getByRole('heading', { name: title, exact: true }) });
const choice = (page: Page, title: string, text: string) => card(page, title).getByRole('radio', { name: text, exact: true });

test('each residence has a vote: its voter casts it, all see it, and defaulters are sent to the administration', async ({
  signIn,
  service,
}) => {
  // Carla votes for two residences, Ana for the one in which Bruno lives.
  const second = await unitNamed(service, '304B');
  await service.as('ana', 'PUT', `${second}/users/${await idOf(service, 'carla')}/voter`, {});
  const carla = await signIn('carla');
  // Climbs from the label to the nearest ancestor that has a badge as a direct child. A locator is
  // looked up when it's used, so it can be made here, before the poll that the badge counts
  // exists.
  const tile = carla.getByText('Enquetes', { exact: true }).locator('xpath=ancestor::*[ion-badge][1]').locator('ion-badge');

  const gil = await signIn('gil');
  await tap(gil, 'Criar enquete');
  await press(gil, 'Criar');
  await expect(gil.getByText('* Tipo da votação é obrigatório')).toBeVisible();
  await fillIn(gil, 'Título', 'Nova horta');
  // The description holds an anchor as plain text and a bare address. Carla must later find
  // exactly one link, the bare address, so typed markup may not turn into a link.
  await fillIn(gil, 'Descrição', 'Veja <a href="javascript:alert(1)">o plano</a> em www.horta.com.br.\nVale a pena?');
  await choose(gil, 'Votos contabilizados por:', 'Unidade');
  // With this switched, the vote of a residence marked as a defaulter is refused further down.
  await gil.getByText('Inadimplentes podem votar').click();
  await fillIn(gil, 'Adicione uma alternativa', 'Sim');
  // "Sim" is still in the field and counts as one alternative, which is below the minimum of two.
  // It stays in the form after the refusal.
  await press(gil, 'Criar');
  await expect(gil.getByText('Adicione ao menos 2 alternativas')).toBeVisible();
  await fillIn(gil, 'Adicione uma alternativa', 'Talvez');
  await gil.keyboard.press('Enter');
  // Of "Sim" and "Talvez" this leaves "Sim"; with "Não" typed last the poll gets two choices, in
  // the order Sim, Não.
  await press(gil, 'Remover Talvez');
  await attach(gil, 'Adicione um arquivo', { name: 'horta.png', mimeType: 'image/png', buffer: PICTURE });
  // A text that was typed but not added counts too.
  await fillIn(gil, 'Adicione uma alternativa', 'Não');
  await press(gil, 'Criar');
  await expect(gil.getByText('Enquete criada com sucesso')).toBeVisible();

  await expect(tile).toHaveText('1');
  await tap(carla, 'Enquetes');
  const hers = card(carla, 'Nova horta');
  await expect(hers.getByText('NOVA', { exact: true })).toBeVisible();
  await expect(hers.getByRole('link')).toHaveText(['www.horta.com.br']);
  await expect(hers.locator('app-files .tile')).toHaveCount(1);
  // Just the first vote passes through `loseAnswer`. The message of success must come all the
  // same, without a second click.
  await carla.route('**/vote', loseAnswer, { times: 1 });
  await choice(carla, 'Nova horta', 'Sim').click();
  await expect(carla.getByText('Voto computado com sucesso')).toBeVisible();
  await expect(hers.getByText('NOVA', { exact: true })).toBeHidden();
  // A second choice replaces the first: "Não" becomes checked and "Sim" loses its mark.
  await choice(carla, 'Nova horta', 'Não').click();
  await expect(choice(carla, 'Nova horta', 'Não')).toBeChecked();
  await expect(choice(carla, 'Nova horta', 'Sim')).not.toBeChecked();

  const ana = await signIn('ana');
  // Ana is marked after she signed in, so the refusal has to come for a page that was opened
  // beforehand.
  await service.as('ana', 'PUT', await unitNamed(service, '101A'), { defaulter: true });
  await tap(ana, 'Enquetes');
  await choice(ana, 'Nova horta', 'Sim').click();
  await expect(
    onTop(ana).filter({ hasText: 'Procure a administração do seu(sua) condomínio para maiores esclarecimentos.' }),
  ).toBeVisible();
  await press(ana, 'Ok');
  // A refused vote must not leave its mark on the page. Once the residence is no defaulter, the
  // same click counts.
  await expect(choice(ana, 'Nova horta', 'Sim')).not.toBeChecked();
  await service.as('ana', 'PUT', await unitNamed(service, '101A'), { defaulter: false });
  await choice(ana, 'Nova horta', 'Sim').click();
  await expect(choice(ana, 'Nova horta', 'Sim')).toBeChecked();

  const bruno = await signIn('bruno');
  await tap(bruno, 'Enquetes');
  await expect(card(bruno, 'Nova horta')).toContainText('Nesta enquete apenas os titulares de um(a) unidade podem votar');
  // Bruno lives in 101A, whose vote is Ana's. His click changes nothing, and he sees her "Sim"
  // checked.
  await choice(bruno, 'Nova horta', 'Não').click();
  await expect(choice(bruno, 'Nova horta', 'Sim')).toBeChecked();

  // Nobody is sent how it stands, not even those who opened the poll.
  const votes = async (person: 'gil' | 'carla') =>
    ((await service.as(person, 'GET', `${POLLS}?title=Nova horta`)) as Poll[])[0].votes.map(({ residences }) => residences.length);
  // The numbers stand for Sim and Não. By now 101A has voted Sim, and Carla's two residences Não.
  // Gil gets zeros, and Carla gets her own two but not the one for Sim.
  expect([await votes('gil'), await votes('carla')]).toEqual([
    [0, 0],
    [0, 2],
  ]);
});

test('each person has a vote until the poll ends, and then sees the result', async ({ signIn, service }) => {
  const title = 'Cores da nova pintura da fachada';
  const [ana, bruno] = await Promise.all([signIn('ana'), signIn('bruno')]);
  await Promise.all([tap(ana, 'Enquetes'), tap(bruno, 'Enquetes')]);
  // In a poll by person, Ana and Bruno share a residence and still keep different choices.
  await Promise.all([choice(ana, title, 'Verde e cinza').click(), choice(bruno, title, 'Manter o laranja').click()]);
  await expect(choice(ana, title, 'Verde e cinza')).toBeChecked();
  await expect(choice(bruno, title, 'Manter o laranja')).toBeChecked();

  // A page that was loaded before the end still offers the choices.
  const day = (offset: number) => new Date(Date.now() + offset * DAY).toISOString();
  const votes = [{ text: 'Azul' }, { text: 'Verde' }];
  // Made through the service with an end one day ago, so that nobody has to wait for a poll to run
  // out.
  await service.as('gil', 'POST', POLLS, {
    type: 'VOTING',
    title: 'Portão',
    votingFrom: day(-2),
    votingUntil: day(-1),
    votes,
    voteType: 'USER',
  });
  // Marks the ended poll as open in the list that Bruno loads and leaves the others as they are.
  // The service itself still knows that it's over.
  await bruno.route('**/occurrences?*', async (route) => {
    const response = await route.fetch();
    const polls = (await response.json()) as Poll[];
    await route.fulfill({ response, json: polls.map((poll) => ({ ...poll, isVoting: poll.isVoting || poll.title === 'Portão' })) });
  });
  await press(bruno, 'Voltar');
  await tap(bruno, 'Enquetes');
  // Waits until the altered list has arrived. If the route were removed earlier, the poll might
  // come without its choices.
  await expect(choice(bruno, title, 'Manter o laranja')).toBeChecked();
  // From here answers arrive unaltered, so what is loaded after the refusal can show the result.
  await bruno.unrouteAll();
  await choice(bruno, 'Portão', 'Azul').click();
  await expect(onTop(bruno).getByText('Registro encerrado')).toBeVisible();
  await press(bruno, 'Ok');
  await expect(card(bruno, 'Portão')).toContainText('Enquete encerrada! Confira abaixo o resultado');
  // The late vote for "Azul" was not counted.
  await expect(card(bruno, 'Portão')).toContainText('Azul - 0 voto(s)');

  await press(bruno, 'Buscar');
  await fillIn(bruno, 'Título ou descrição', 'custo de R$ 180,00');
  // Ten clicks at once move the first date back ten days, to take in older polls. The text looked
  // for must then leave a single card.
  await onTop(bruno).locator('app-day-steps').first().getByRole('button', { name: 'Dia anterior' }).click({ clickCount: 10 });
  await press(bruno, 'Buscar');
  await expect(bruno.locator('app-voting-card')).toHaveCount(1);
});

test('managers block the comments on a poll and delete it; results name a winner, or none', async ({ signIn }) => {
  const ana = await signIn('ana');
  await tap(ana, 'Enquetes');
  const bicycles = card(ana, 'Instalar um bicicletário coberto?');
  await bicycles.getByRole('button', { name: 'Opções' }).click();
  await press(ana, 'Bloquear comentários');
  await expect(onTop(ana).filter({ hasText: 'Deseja realmente bloquear os comentários nesta enquete?' })).toBeVisible();
  await press(ana, 'Bloquear');
  await expect(ana.getByText('Comentários bloqueados')).toBeVisible();
  const carla = await signIn('carla');
  await tap(carla, 'Enquetes');
  const hers = card(carla, 'Instalar um bicicletário coberto?');
  await expect(hers.getByRole('button', { name: /Curtidas/ })).toBeVisible();
  // The likes stay in reach while the comments are gone, and Carla has no menu, as she is no
  // manager.
  await expect(hers.getByRole('button', { name: /Comentários/ })).toBeHidden();
  await expect(hers.getByRole('button', { name: 'Opções' })).toBeHidden();

  await bicycles.getByRole('button', { name: 'Opções' }).click();
  await press(ana, 'Apagar');
  // The first press picks the entry in the menu, and this one confirms it in the dialog.
  await press(ana, 'Apagar');
  await expect(bicycles).toBeHidden();

  const won = (title: string) => card(ana, title).locator('.won');
  await won('Nova empresa de portaria').scrollIntoViewIfNeeded();
  await expect(card(ana, 'Nova empresa de portaria')).toContainText('Empresa Sentinela - 7 voto(s)');
  await expect(won('Nova empresa de portaria')).toHaveCount(1);
  // Scrolling fails if the card is missing, so the count of zero that follows means a poll without
  // a winner and not a list that lacks the poll.
  await card(ana, 'Festa junina: sábado ou domingo?').scrollIntoViewIfNeeded();
  await expect(won('Festa junina: sábado ou domingo?')).toHaveCount(0);
});
