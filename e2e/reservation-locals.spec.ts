/*
 * Covers the areas that can be booked, from the side of the management and of a resident. Managers
 * fill in the form, whose refusals are provoked one after the other, and then edit, disable,
 * search and delete. What the service has stored is read back and compared with what was typed,
 * since amounts and periods change their form on the way. The helpers find cards and groups by
 * their headings on whichever page is in front. A list of four areas is where the management's
 * tests begin.
 */
import { Page } from '@playwright/test';
import sharp from 'sharp';
import { attach, AURORA, DAY, expect, fillIn, loseAnswer, onTop, press, tap, test } from './kit';

const LOCALS = `condos/${AURORA}/reservation-locals`;

/** Opens the list of areas, and waits for what is in it. */
async function openLocals(page: Page): Promise<void> {
  await page.locator('page-dashboard').getByRole('button', { name: 'Locais de Reserva' }).last().click();
  await expect(page.locator('local-card')).toHaveCount(4);
}
/**
 * The name may be part of the heading: "Sauna" also finds "Sauna seca".
 */
const card = (page: Page, name: string) => page.locator('local-card').filter({ has: page.getByRole('heading', { name }) });
const group = (page: Page, name: string) =>
  onTop(page)
    .locator('app-group')
    .filter({ has: page.getByRole('heading', { name, exact: true }) });
const addTo = (page: Page, name: string) => group(page, name).getByRole('button', { name: 'Adicionar' }).click();
/**
 * Several toasts may be on screen at once, and the first with the text will do.
 */
const says = (page: Page, text: string) => expect(page.locator('ion-toast').getByText(text).first()).toBeVisible();

test('the management sets up an area, changes it, closes and opens it, and deletes it', async ({ signIn, service }) => {
  const ana = await signIn('ana');
  await openLocals(ana);
  await press(ana, 'Criar local');
  const create = onTop(ana).getByRole('button', { name: 'Criar', exact: true });
  // Creating is blocked as long as there is no period; the other gaps are reported after the
  // press.
  await expect(create).toBeDisabled();
  await addTo(ana, 'Segunda-feira');
  await addTo(ana, 'Segunda-feira');
  // The second period begins at 22:00, where the first one ends, and fills the day up to 23:59.
  await expect(group(ana, 'Segunda-feira')).toContainText(/08:00.*22:00.*22:00.*23:59/s);
  await create.click();
  await expect(onTop(ana).getByRole('alert').filter({ hasText: '*' })).toHaveText([
    '* Nome do local é obrigatório',
    '* Descrição do local é obrigatória',
    '* Valor da locação é obrigatório',
    '* Lotação máxima é obrigatória',
    '* O termo de locação é obrigatório',
  ]);

  await fillIn(ana, 'Nome do local', 'Sauna');
  await fillIn(ana, 'Descrição do local', 'Seca, para seis pessoas');
  // The field takes the last two digits as cents: 123456 becomes R$ 1.234,56 on the card and
  // 1234.56 in the service.
  await fillIn(ana, 'Valor da locação', '123456');
  await fillIn(ana, 'Ex: 50', '180');
  await onTop(ana).getByLabel('Lotação máxima (número de pessoas)').fill('6');
  await fillIn(ana, 'Termo de locação do local', 'Desligar ao sair');

  await addTo(ana, 'Itens para checklist');
  // An empty item is refused and the dialog stays open, so the text can be filled in straight
  // away.
  await press(ana, 'Adicionar');
  await says(ana, 'Preenha o item...');
  await ana.getByPlaceholder('Digite aqui...').fill('Porta fechada');
  await press(ana, 'Adicionar');
  await expect(group(ana, 'Itens para checklist')).toContainText('1. Porta fechada');

  // An empty refusal means that the date is accepted. April has no 31st, and the second 25/12 is a
  // duplicate, so one date remains. The dialog stays open after a refusal and has to be cancelled
  // before the next round.
  for (const [day, refusal] of [
    ['25/12', ''],
    ['31/04', 'Data inválida'],
    ['25/12', 'Esta data já foi inserida'],
  ]) {
    await addTo(ana, 'Dias bloqueados');
    await ana.getByPlaceholder('Ex: 25/12').fill(day!);
    await press(ana, 'Adicionar');
    if (refusal) {
      await says(ana, refusal);
      await press(ana, 'Cancelar');
    }
  }
  await expect(group(ana, 'Dias bloqueados').locator('.days button')).toHaveText([/25\/12/]);

  // A fine needs a positive number of days. The last row has another value but the same two days,
  // and there may be one fine for each number of days.
  for (const [time, value, refusal] of [
    ['2', '50,5', ''],
    ['0', '50', 'Preencha o prazo e o valor'],
    ['dois', '50', 'Preencha o prazo e o valor'],
    ['2', '70', 'Já existe uma multa para este prazo'],
  ]) {
    await addTo(ana, 'Multas');
    await ana.getByPlaceholder('Número de dias para cancelar').fill(time!);
    await ana.getByPlaceholder('Valor da multa').fill(value!);
    await press(ana, 'Adicionar');
    if (refusal) {
      await says(ana, refusal);
      await press(ana, 'Cancelar');
    }
  }
  await expect(group(ana, 'Multas')).toContainText(/Até 2 dias R\$ 50,50/);

  // The picture is made on the spot: a plain JPEG of 300 by 200 pixels.
  const buffer = await sharp({ create: { width: 300, height: 200, channels: 3, background: '#b63' } })
    .jpeg()
    .toBuffer();
  await attach(ana, 'Adicione fotos', { name: 'sauna.jpg', mimeType: 'image/jpeg', buffer });
  // A lost answer must not make a second area.
  await ana.route('**/reservation-locals?once=*', loseAnswer, { times: 1 });
  await create.click();
  await press(ana, 'Ok');
  await create.click();
  // The check needs a single matching card, so it would also fail if the repeated request had made
  // a second sauna.
  await expect(card(ana, 'Sauna')).toContainText('Disponível - R$ 1.234,56');
  const [sauna] = (await service.as('ana', 'GET', `${LOCALS}?name=Sauna`)) as Record<string, unknown>[];
  // Spans of days are stored in milliseconds: 2 days for the fine and 180 for how far ahead one
  // may book. Approval is required although the form's switch wasn't touched.
  expect(sauna).toMatchObject({
    value: 1234.56,
    capacity: 6,
    checklist: ['Porta fechada'],
    penalties: [{ time: 2 * DAY, value: 50.5 }],
    params: { blockedDays: ['25/12'], maxTimeToReserve: 180 * DAY, needApproval: true },
    pictures: [expect.any(String)],
  });

  // A period that ends before it starts is pointed out and goes nowhere.
  await card(ana, 'Sauna').click();
  await tap(ana, 'Editar');
  await group(ana, 'Segunda-feira').getByText('De:').first().click();
  // Moves the start from 08:00 to 23:00, past the end at 22:00.
  await onTop(ana).locator('ion-picker-column').first().getByText('23', { exact: true }).click();
  await press(ana, 'Selecionar');
  await press(ana, 'Salvar');
  await expect(onTop(ana).getByText('* O período deve terminar depois de começar')).toBeVisible();
  // Removing the wrong period leaves the one from 22:00 to 23:59, so the area still has a period
  // and can be saved. Changed periods bring a warning that has to be confirmed.
  await group(ana, 'Segunda-feira').getByRole('button', { name: 'Remover período' }).first().click();
  await fillIn(ana, 'Nome do local', 'Sauna seca');
  await press(ana, 'Salvar');
  await expect(ana.getByText('Antes de alterar horarios de reserva')).toBeVisible();
  await press(ana, 'Prosseguir');

  await card(ana, 'Sauna seca').click();
  await tap(ana, 'Desabilitar');
  await press(ana, 'Desabilitar');
  await expect(card(ana, 'Sauna seca')).toContainText('Desabilitado');
  await card(ana, 'Sauna seca').click();
  await tap(ana, 'Habilitar');
  await press(ana, 'Habilitar');
  await expect(card(ana, 'Sauna seca')).toContainText('Disponível');
  await card(ana, 'Sauna seca').click();
  await tap(ana, 'Apagar');
  await expect(ana.getByText('Deseja apagar Sauna seca?')).toBeVisible();
  await press(ana, 'Apagar');
  // Another area is awaited first, so that the zero below means a deletion and not a list that is
  // still loading.
  await expect(card(ana, 'Quadra')).toBeVisible();
  await expect(card(ana, 'Sauna seca')).toHaveCount(0);
});

test('a search finds areas by words of their name and description', async ({ signIn }) => {
  const gil = await signIn('gil');
  await openLocals(gil);
  const names = gil.locator('local-card h2');
  // Order, case and accents don't matter, but each word must occur. "aode" is found in "Salão de"
  // because blanks are dropped as well. "jardim" isn't in the name, so it comes from the
  // description. Signs such as "-" and "*" are ignored, and a search with nothing else lists all
  // four areas.
  for (const [text, found] of [
    ['festas SALAO', ['Salão de Festas']],
    ['aode', ['Salão de Festas']],
    ['salao piscina', []],
    ['jardim -', ['Churrasqueira']],
    [' * ', ['Churrasqueira', 'Quadra', 'Sala de reuniões', 'Salão de Festas']],
  ] as const) {
    await onTop(gil).getByRole('searchbox').fill(text);
    await expect(names).toHaveText([...found]);
  }
});

test('a form that could not be filled in saves nothing, and can be tried again', async ({ signIn }) => {
  const ana = await signIn('ana');
  await openLocals(ana);
  // Stops the requests for one area by its id. The list is loaded by now, so its menu still works.
  await ana.route(/reservation-locals\?.*_id=/, (route) => route.abort());
  await card(ana, 'Quadra').click();
  await tap(ana, 'Editar');
  await expect(onTop(ana).getByText('Não foi possível carregar os dados deste local.')).toBeVisible();
  await expect(onTop(ana).getByRole('button', { name: 'Salvar' })).toBeDisabled();
  // The way has to be free again before the retry, which then fills the form without it being
  // reopened.
  await ana.unrouteAll();
  await press(ana, 'Tentar novamente');
  await expect(onTop(ana).getByRole('textbox', { name: 'Nome do local' })).toHaveValue('Quadra');
});

test('the management limits how much a unit may book at once', async ({ signIn, service }) => {
  // Clears the limits before Ana signs in, so that the form opens empty.
  await service.as('ana', 'PUT', `condos/${AURORA}`, { reservationParams: null });
  const ana = await signIn('ana');
  await openLocals(ana);
  const open = () => press(ana, 'Configurações');
  const number = (name: string) => onTop(ana).getByLabel(name);
  await open();
  await press(ana, 'Salvar');
  // Both numbers are missing, and each message names the lowest value, 1.
  await expect(onTop(ana).getByRole('alert').filter({ hasText: '1' })).toHaveCount(2);
  await number('Número máximo de reservas simultâneas').fill('3');
  await number('Período das reservas simultâneas (em meses)').fill('13');
  await expect(onTop(ana).getByText('O valor deve ser maior ou igual a 1 e menor ou igual a 12.')).toBeVisible();
  await number('Período das reservas simultâneas (em meses)').fill('7');
  await press(ana, 'Salvar');
  // The switch starts as neither on nor off, and a choice is demanded. One tap turns it on, which
  // is stored as true.
  await says(ana, 'Ligue ou desligue o período fixo');
  await tap(ana, 'Período de reservas simultâneas é fixo?');
  await press(ana, 'Salvar');
  await says(ana, 'Dados atualizados com sucesso');
  await open();
  // The form is opened anew, so the 7 comes from what was saved.
  await expect(number('Período das reservas simultâneas (em meses)')).toHaveValue('7');
  const { reservationParams } = (await service.as('ana', 'GET', `condos/${AURORA}`)) as Record<string, unknown>;
  expect(reservationParams).toMatchObject({ numberOfSimultaneousReservations: 3, simultaneousReservationsPeriodIsFixed: true });
});

test('a resident chooses among the areas that residents may book, and comes back with a booking', async ({ signIn }) => {
  const bruno = await signIn('bruno');
  await bruno.locator('page-dashboard').getByRole('button', { name: 'Reservas' }).last().click();
  await press(bruno, 'Nova reserva');
  // One of the four areas, "Sala de reuniões", is kept from residents. "Quadra" is listed but
  // can't be booked.
  await expect(bruno.locator('local-card h2')).toHaveText(['Churrasqueira', 'Quadra', 'Salão de Festas']);
  await expect(card(bruno, 'Quadra')).toContainText('Indisponível');
  await expect(card(bruno, 'Quadra').getByRole('button', { name: 'Reservar' })).toHaveCount(0);

  // Past the last picture comes the first one again.
  const pictures = card(bruno, 'Churrasqueira').locator('app-carousel');
  // Gives the position of the marked dot, or -1 while none is marked.
  const shown = () => pictures.locator('.dots span').evaluateAll((dots) => dots.findIndex((dot) => dot.matches('.current')));
  // With two pictures, a move by one width goes to the second, then around to the first, then to
  // the second again.
  for (const place of [1, 0, 1]) {
    await pictures
      .getByRole('group', { name: 'Fotos' })
      .evaluate((strip) => strip.scrollBy({ left: strip.clientWidth, behavior: 'smooth' }));
    // The scrolling is smooth and takes a while, so the dot is asked for until it fits.
    await expect.poll(shown).toBe(place);
  }
  await card(bruno, 'Churrasqueira').getByRole('button', { name: 'Reservar' }).click();
  await expect(onTop(bruno).getByText('Selecione a data abaixo:')).toBeVisible();
  await press(bruno, 'Fechar');
  // The dialog is opened a second time to show that closing it leaves the area bookable.
  await card(bruno, 'Churrasqueira').getByRole('button', { name: 'Reservar' }).click();
  // A month ahead there are free days whatever the day of the test, even at the end of a month.
  await press(bruno, 'Próximo mês');
  await onTop(bruno).locator('.available').first().click();
  await tap(bruno, '16:00 às 22:00');
  await onTop(bruno).getByRole('checkbox', { name: 'Li e concordo' }).click();
  await press(bruno, 'Reservar');
  await expect(onTop(bruno).getByRole('heading', { name: 'Minhas reservas' })).toBeVisible();
});
