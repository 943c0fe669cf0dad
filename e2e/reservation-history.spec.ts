/*
 * Follows bookings of the party room from the request to approval, cancellation, check-in,
 * check-out, search and report. `book` makes a booking through the service, `openNews` opens the
 * history by way of its badge, and `choose` picks an action on that booking. The observation
 * "Bodas" ties the three together, as the cards are found by it. Most steps are taken by staff,
 * while bookings are made in Bruno's name. The tests count on a single new booking when they open
 * the history.
 */
import { readFile } from 'node:fs/promises';
import { Page } from '@playwright/test';
import { AURORA, DAY, drawSignature, expect, loseAnswer, onTop, press, Service, tap, test, today, unitNamed } from './kit';

const LOCALS = `condos/${AURORA}/reservation-locals`;

interface Booking {
  _id: string;
  startDate: string;
}
interface Area {
  _id: string;
  periods: { _id: string; weekDay: number }[];
}

/**
 * Looks the room up by name and takes the first one found. It's asked for as Bruno, who also makes
 * the bookings.
 */
const partyRoom = async (service: Service): Promise<Area> =>
  ((await service.as('bruno', 'GET', `${LOCALS}?name=${encodeURIComponent('Salão de Festas')}`)) as [Area])[0];

/** Bruno asks for the party room on the next day on which it's free. */
async function book(service: Service, soonest = 3): Promise<Booking> {
  const { _id, periods } = await partyRoom(service);
  // `unitNamed` gives a path, and the booking needs just the id at its end.
  const residence = (await unitNamed(service, '101A')).split('/').at(-1);
  // Without an upper limit, the loop ends when a booking succeeds.
  for (let days = soonest; ; days++) {
    // 03:00 UTC is midnight at UTC-3. The weekday is read in UTC as well, so it belongs to the
    // same date that is sent.
    const date = new Date(today().setUTCHours(3, 0, 0, 0) + days * DAY);
    const period = periods.find(({ weekDay }) => weekDay === date.getUTCDay())?._id;
    const body = { date, period, residence, observation: 'Bodas' };
    // A weekday without a period is skipped without a request, and a refused request becomes
    // undefined. In both cases the next day is tried: if day 3 is taken, day 4 follows.
    const booking = period && (await service.as('bruno', 'POST', `${LOCALS}/${_id}/reservations/`, body).catch(() => undefined));
    if (booking) return booking as Booking;
  }
}

const cards = (page: Page) => onTop(page).locator('reservation-card');

/** Opens the history as who sees that there is a new booking: it begins with the days until that one. */
async function openNews(page: Page): Promise<void> {
  const tile = page.locator('page-dashboard').getByRole('button', { name: 'Controle de Reservas' }).first();
  // Waits for the badge before the click, since the history opens on the days up to the new
  // booking only when there is news of one.
  await expect(tile).toContainText('1');
  await tile.click();
  await expect(cards(page).filter({ hasText: 'Bodas' })).toBeVisible();
}

async function choose(page: Page, action: string): Promise<void> {
  // A click needs exactly one match, so this can't be used while two cards with "Bodas" are
  // listed.
  await cards(page).filter({ hasText: 'Bodas' }).click();
  await press(page, action);
}

test('a janitor approves a booking, and the resident knows', async ({ service, signIn }) => {
  // Both sign in before the booking is made, so the badge and the notification have to reach pages
  // that are already open.
  const [janitor, resident] = await Promise.all([signIn('davi'), signIn('bruno')]);
  await book(service);
  await openNews(janitor);
  const card = cards(janitor).filter({ hasText: 'Bodas' });
  await expect(card).toContainText('NOVA');
  await expect(card).toContainText('Status: Pendente');

  await choose(janitor, 'Aprovar reserva');
  await expect(
    onTop(janitor).filter({ hasText: 'Deseja realmente aprovar a reserva de Salão de Festas, realizada por Bruno - 101A?' }),
  ).toBeVisible();
  await press(janitor, 'Sim');
  await expect(card).toContainText('Status: Aprovada');
  await expect(card).not.toContainText('NOVA');

  await resident.getByRole('button', { name: /Notificações/ }).click();
  await expect(onTop(resident).getByText('Reserva aprovada')).toBeVisible();

  await choose(janitor, 'Cancelar reserva');
  await press(janitor, 'Sim');
  await expect(card).toContainText('Cancelada por: Davi');
  await book(service);
  // The cancelled booking stays in the list beside the new one, which makes two.
  await expect(card, 'a new one comes into the open list').toHaveCount(2);
});

test('a check-in is signed and recorded once and for good, not days ahead', async ({ service, signIn }) => {
  // The search begins three days ahead, so this booking is too far off for a check-in, which is
  // possible from the day before.
  const early = await book(service);
  const page = await signIn('davi');
  await openNews(page);
  await choose(page, 'Check-in');
  await expect(page.getByText('só pode ser registrado a partir da véspera da reserva')).toBeVisible();
  const { _id } = await partyRoom(service);
  await service.as('bruno', 'PUT', `${LOCALS}/${_id}/reservations/${early._id}/cancel`);
  const periods = [0, 1, 2, 3, 4, 5, 6].map((weekDay) => ({ weekDay, startHour: '04:00', endHour: '23:59' }));
  // Opens the room on every weekday until 23:59, with no notice and no approval needed. A booking
  // for today can then be made and is ready for check-in.
  await service.as('gil', 'PUT', `${LOCALS}/${_id}`, { periods, params: { minTimeToReserve: 0, needApproval: false } });
  await book(service, 0);
  await press(page, 'Pesquisar');
  await press(page, 'Hoje');
  await press(page, 'Filtrar');
  // The filter shows today alone, so this also proves that the new booking didn't slip to a later
  // day.
  await expect(cards(page)).toHaveCount(1);
  await choose(page, 'Check-in');
  await onTop(page).getByRole('checkbox', { name: 'Cozinha limpa' }).click();
  await onTop(page).getByPlaceholder('Observação').nth(1).fill('Fogão engordurado');

  // The promise hands out its resolver, with which the test decides when the upload may go on. The
  // exclamation mark tells the compiler that it's set, as the executor runs at once.
  let letThrough!: () => void;
  const isHeld = new Promise<void>((resolve) => (letThrough = resolve));
  await page.route('**/files/upload', async (route) => {
    await isHeld;
    await route.continue();
  });
  await press(page, 'Assinatura');
  await drawSignature(page);
  await expect(onTop(page).getByText('Assinatura ou foto do locatário:')).toBeVisible();
  const save = onTop(page).getByRole('button', { name: 'Salvar' });
  // While the signature is still being uploaded, the form can't be saved. Without the hold, the
  // upload might be over before this could be seen.
  await expect(save).toBeDisabled();
  letThrough();
  // The check-in is recorded although its answer gets lost: the second try finds it.
  await page.route('**/check-in', loseAnswer, { times: 1 });
  await save.click();
  await press(page, 'Sim');
  await press(page, 'Ok');
  await save.click();
  await press(page, 'Sim');
  await expect(page.getByText('Check-in salvo com sucesso')).toBeVisible();

  await choose(page, 'Check-in');
  await expect(onTop(page).getByText('Obs: Fogão engordurado')).toBeVisible();
  await expect(onTop(page).getByText('Davi')).toBeVisible();
  await expect(onTop(page).locator('app-files img')).toBeVisible();
  // A recorded check-in opens for reading, with no way to save it again.
  await expect(save).toBeHidden();
  await press(page, 'Fechar');
  await choose(page, 'Check-out');
  // The check-out starts from the items that were ticked at check-in.
  await expect(onTop(page).getByRole('checkbox', { name: 'Cozinha limpa' })).toBeChecked();
  await page.route('**/check-out', loseAnswer, { times: 1 });
  await save.click();
  await press(page, 'Sim');
  await press(page, 'Ok');
  // The first try was recorded without this text. The second try meets that record, which wins:
  // the person is told that later changes were not saved, and the form shows "Nada consta"
  // instead.
  await onTop(page).getByPlaceholder('Observação').first().fill('Vidro quebrado');
  await save.click();
  await press(page, 'Sim');
  await expect(onTop(page).getByText('O que você mudou depois não foi salvo.')).toBeVisible();
  await press(page, 'Ok');
  await expect(onTop(page).getByText('Obs: Nada consta').first()).toBeVisible();
  await expect(save).toBeHidden();
});

test('the gate looks for bookings by their status', async ({ service, signIn }) => {
  await book(service);
  const page = await signIn('caio');
  await openNews(page);
  // What fails for want of a line leaves the list as it is, with its filter.
  await page.route('**/reservations**', (route) => route.abort());
  await choose(page, 'Cancelar reserva');
  await press(page, 'Sim');
  await expect(page.getByText('Verifique se você está conectado')).toBeVisible();
  await page.unrouteAll();
  const others = ['Aprovadas', 'Canceladas', 'Concluídas', 'Canceladas com multa'];
  await press(page, 'Pesquisar');
  // Exact names are needed because "Canceladas" is also part of "Canceladas com multa". The five
  // clicks leave no status ticked, and without one there is nothing to filter by.
  for (const status of [...others, 'Pendentes']) await onTop(page).getByRole('checkbox', { name: status, exact: true }).click();
  await expect(onTop(page).getByRole('button', { name: 'Filtrar' })).toBeDisabled();
  await onTop(page).getByRole('checkbox', { name: 'Pendentes' }).click();
  await press(page, 'Filtrar');
  await expect(cards(page).filter({ hasText: 'Bodas' })).toBeVisible();
  // Comes after the booking is visible, so the zero can't stem from a list that is still empty.
  await expect(cards(page).filter({ hasNotText: 'Status: Pendente' })).toHaveCount(0);
});

test('the bookings of a month are opened and shared as a PDF', async ({ service, signIn }) => {
  await book(service);
  const page = await signIn('gil');
  await openNews(page);
  await expect(cards(page).filter({ hasText: 'Bodas' })).toBeVisible();
  await press(page, 'Opções');
  await tap(page, 'Gerar relatório');
  // Both waits, for the window and for the download, start before the press that causes them.
  const opened = page.waitForEvent('popup');
  await press(page, 'Abrir');
  expect((await opened).url()).toMatch(/^blob:/);

  await press(page, 'Opções');
  await tap(page, 'Gerar relatório');
  const download = page.waitForEvent('download');
  await press(page, 'Compartilhar');
  expect((await download).suggestedFilename()).toMatch(/^Reservas_\d\d-\d\d-\d{4}_\d\dh\d\dm\d\ds\.pdf$/);
  // Latin-1 turns each byte into one character, so the length below is the size of the file in
  // bytes.
  const file = await readFile(await (await download).path(), 'latin1');
  expect(file).toMatch(/^%PDF-/);
  expect(file.length, 'rows and the typeface for them').toBeGreaterThan(10_000);
});

test('news about a booking leads to its day, and a request stays new until it is answered', async ({ service, signIn }) => {
  const booking = await book(service);
  const page = await signIn('caio');
  await page.getByRole('button', { name: /Notificações/ }).click();
  await tap(page, 'Nova reserva');
  // Characters 8 and 9 of an ISO date are the day of the month.
  await expect(cards(page).filter({ hasText: 'Bodas' })).toContainText(booking.startDate.slice(8, 10));
  await choose(page, 'Fechar');
  await press(page, 'Voltar');
  await page.getByRole('button', { name: /Notificações/ }).click();
  await press(page, 'Ler todas notificações');
  await press(page, 'Sim');
  // All notifications have been read, yet the badge must still show 1, because the booking has had
  // no answer. Cancelling it is one, and the mark then goes.
  await openNews(page);
  await choose(page, 'Cancelar reserva');
  await press(page, 'Sim');
  await expect(cards(page).filter({ hasText: 'Bodas' })).not.toContainText('NOVA');
});
