/*
 * Plays the life of a maintenance ticket in several signed-in browsers at once: the resident's
 * form, the status changes by the staff, the history, and the management's filters. The first test
 * is one long story in which later steps rely on the state that earlier ones left in the pages and
 * in the service. Some changes go in through the service instead of a page, to see whether windows
 * that stand open follow. The card locators are looked up anew whenever they are used, so the same
 * helpers serve residents, staff and management.
 */
import { Page } from '@playwright/test';
import { attach, AURORA, choose, expect, fillIn, loseAnswer, onTop, press, tap, test, tile, unitNamed } from './kit';

const TILE = 'Chamados de manutenção';
const cards = (page: Page) => page.locator('page-maintenance-ticket app-post-card');
/**
 * A string in hasText matches any part of the text, whatever its case, so a title used here has to
 * be found in one card wherever a single element is expected.
 */
const card = (page: Page, title: string) => cards(page).filter({ hasText: title });
const PICTURE = 'src/assets/img/logo.png';

test('a resident follows what becomes of a broken thing, and neighbours only where the condo shows it to them', async ({
  signIn,
  service,
}) => {
  const [bruno, davi, carla] = await Promise.all([signIn('bruno'), signIn('davi'), signIn('carla')]);
  await tap(bruno, TILE);
  await press(bruno, 'Criar chamado de manutenção');
  await press(bruno, 'Criar');
  await expect(onTop(bruno).getByRole('alert')).toHaveText(['Tipo é obrigatório', 'Título é obrigatório', 'Descrição é obrigatória']);
  await choose(bruno, 'Tipo*', 'Elétrico');
  await fillIn(bruno, 'Título*', 'Campainha muda');
  await fillIn(bruno, 'Descrição*', 'Não toca');
  await attach(bruno, 'Adicione um arquivo', PICTURE);
  await expect(onTop(bruno).getByRole('button', { name: 'Abrir logo.jpg' })).toBeVisible();
  // Must be set before the first "Criar". It serves one request, so that attempt ends in the
  // dialog closed with "Ok" and the second one goes through.
  await bruno.route('**/maintenance-ticket?once=*', loseAnswer, { times: 1 });
  await press(bruno, 'Criar');
  await press(bruno, 'Ok');
  await fillIn(bruno, 'Descrição*', 'Não toca desde ontem');
  await press(bruno, 'Criar');
  // The locator is strict: a second ticket from the repeated request would make two cards match
  // and fail the check. The text is the one typed between the attempts.
  await expect(card(bruno, 'Campainha muda'), 'one, though it was changed in between').toHaveText(
    /Bruno Carvalho - 101A.*Não toca desde ontem.*Pendente.*Elétrico/s,
  );
  await expect(card(bruno, 'Campainha muda').getByRole('button', { name: 'Abrir logo.jpg' })).toBeVisible();
  // A count of zero would also hold without the card, which is why the card's file is looked for
  // first.
  await expect(card(bruno, 'Campainha muda').getByRole('button', { name: 'Alterar status' })).toHaveCount(0);

  await expect(tile(davi, TILE)).toHaveText(/1/);
  await tap(davi, TILE);
  // Saves the empty form to see both messages, then fills it in, but leaves the last "Salvar" to
  // the caller, so that the second call can still add a file.
  const move = async (status: string, comments: string) => {
    await card(davi, 'Campainha muda').getByRole('button', { name: 'Alterar status' }).click();
    await press(davi, 'Salvar');
    await expect(onTop(davi).getByRole('alert')).toHaveText(['Novo status é obrigatório', 'Comentários é obrigatório']);
    await choose(davi, 'Novo status', status);
    await fillIn(davi, 'Comentários*', comments);
  };
  await move('Em andamento', 'Vou comprar outra');
  await press(davi, 'Salvar');
  await expect(card(bruno, 'Campainha muda'), 'in the open list').toContainText('Em andamento');

  // Bruno saw the first change in his open list. He leaves it before the second one, which can
  // then be counted on his tile.
  await press(bruno, 'Voltar');
  await move('Concluído', 'Trocada');
  await attach(davi, 'Adicionar arquivo', PICTURE);
  await expect(onTop(davi).getByRole('button', { name: 'Abrir logo.jpg' })).toBeVisible();
  await press(davi, 'Salvar');
  await expect(card(davi, 'Campainha muda')).toContainText('Concluído');

  await expect(tile(bruno, TILE)).toHaveText(/1/);
  await bruno.getByRole('button', { name: /^Notificações/ }).click();
  await expect(onTop(bruno).getByText('Campainha muda: Vou comprar outra')).toBeVisible();
  await tap(bruno, 'Campainha muda: Trocada');
  await card(bruno, 'Campainha muda').getByRole('button', { name: 'Ver histórico' }).click();
  // An array asks for exactly these articles in this order: the closed ticket first, then the
  // changes from newest to oldest. The duration may be told in seconds or minutes, depending on
  // the pace of the run.
  await expect(onTop(bruno).locator('article')).toHaveText([
    /Campainha muda.*Fechado por:.*Davi Souza.*Fechado em: \d\d\/\d\d\/\d\d \d\d:\d\d.*Duração: .*(segundos|minuto)/s,
    /Davi Souza.*Em andamento.*Concluído.*Trocada/s,
    /Davi Souza.*Pendente.*Em andamento.*Vou comprar outra/s,
  ]);
  await onTop(bruno).getByRole('button', { name: 'Abrir logo.jpg' }).click();
  await expect(onTop(bruno).getByRole('img', { name: 'Imagem' })).toBeVisible();
  await press(bruno, 'Fechar');
  // What goes on is followed in every open window.
  await card(davi, 'Campainha muda').getByRole('button', { name: 'Alterar status' }).click();
  const path = `condos/${AURORA}/maintenance-ticket`;
  const [{ _id }] = (await service.as('gil', 'GET', `${path}?title=Campainha muda`)) as [{ _id: string }];
  // Written past both pages while Davi's status form and Bruno's history stand open; neither is
  // touched before the new status is expected in them.
  await service.as('gil', 'POST', `${path}/${_id}/maintenanceTicketStatus`, { type: 'WAITING', comments: 'Ainda falha' });
  await expect(onTop(davi).locator('ticket-status')).toHaveText('Aguardando');
  // The first pattern is tied to the end of the text: with the ticket open again, nothing about
  // its closing may follow the title.
  await expect(onTop(bruno).locator('article')).toHaveText([
    /muda\s*$/,
    /Concluído.*Aguardando.*Ainda falha/s,
    /Trocada/,
    /Vou comprar outra/,
  ]);
  await press(bruno, 'Fechar');
  await press(bruno, 'Voltar');
  // A plain string has to equal the whole text, so the tile may no longer carry a number.
  await expect(tile(bruno, TILE)).toHaveText(TILE);

  await tap(carla, TILE);
  await expect(cards(carla)).toHaveText([/Vazamento embaixo da pia/]);
  // Carla saw one ticket so far. After the change she leaves the list and enters it again to see
  // her neighbour's, though without its options.
  await service.as('ana', 'PUT', `condos/${AURORA}`, { params: { maintenanceTicketsVisibility: 'ANYONE' } });
  await press(carla, 'Voltar');
  await tap(carla, TILE);
  await expect(cards(carla).first()).toContainText('Campainha muda');
  await expect(card(carla, 'Campainha muda').getByRole('button', { name: 'Opções' })).toHaveCount(0);
});

test('the management finds tickets by word, unit, status and kind, and corrects them', async ({ signIn, service }) => {
  const lamp = { title: 'Lâmpada fraca', description: 'No hall', type: 'ELECTRIC' };
  await service.as('bruno', 'POST', `condos/${AURORA}/maintenance-ticket`, {
    ...lamp,
    residence: (await unitNamed(service, '101A')).split('/').at(-1),
  });
  const ana = await signIn('ana');
  await tap(ana, TILE);
  await cards(ana).nth(4).scrollIntoViewIfNeeded();
  await expect(cards(ana)).toHaveCount(8);
  await expect(onTop(ana).getByText('Não existem mais chamados.')).toBeVisible();
  await press(ana, 'Filtrar');
  // Read as a regular expression, the dot would stand for "â" and find "Lâmpada fraca". The empty
  // result shows that it is searched for as a plain dot.
  await fillIn(ana, 'Título ou descrição', 'l.mpada');
  await press(ana, 'Buscar');
  await expect(onTop(ana).getByText('Não existe nenhum chamado criado')).toBeVisible();
  await expect(onTop(ana).getByText('Há um filtro ativo.')).toBeVisible();
  await press(ana, 'Criar chamado de manutenção');
  await choose(ana, 'Tipo*', 'Elétrico');
  await fillIn(ana, 'Título*', 'Tomada solta');
  await fillIn(ana, 'Descrição*', 'Na academia');
  await press(ana, 'Criar');
  await expect(cards(ana).first(), 'whatever the filter').toContainText('Tomada solta');

  await press(ana, 'Filtrar');
  // The text stands in the description as "No hall", so both the case and the field searched
  // matter here.
  await fillIn(ana, 'Título ou descrição', 'NO HALL');
  await choose(ana, 'Tipo', 'Elétrico');
  await tap(ana, 'Selecionar unidade...');
  await tap(ana, '101A');
  await press(ana, 'Selecionar');
  await onTop(ana).locator('app-select-field[label="Status"]').click();
  await onTop(ana).getByRole('checkbox', { name: 'Pendente' }).click();
  await press(ana, 'Selecionar');
  await press(ana, 'Buscar');
  await expect(card(ana, 'Lâmpada fraca')).toBeVisible();
  await expect(card(ana, 'Interfone mudo')).toHaveCount(0);

  await card(ana, 'Lâmpada fraca').getByRole('button', { name: 'Opções' }).click();
  await press(ana, 'Editar');
  // Takes the unit off the ticket, which puts the field back to its prompt.
  await press(ana, 'Remover');
  await expect(onTop(ana).getByText('Clique aqui para selecionar')).toBeVisible();
  await fillIn(ana, 'Título*', 'Lâmpada piscando');
  await press(ana, 'Editar');
  // Of no unit any more, it's none of those that the list was asked for.
  await expect(cards(ana).filter({ hasText: /Lâmpada (fraca|piscando)/ })).toHaveCount(0);
  await press(ana, 'Filtrar');
  await press(ana, 'Resetar');
  // A space right after the name, where the first test has "- 101A", shows that the unit is gone.
  await expect(cards(ana).first()).toHaveText(/^Bruno Carvalho\s.*Lâmpada piscando/s);
});
