/*
 * Drives the reservation screens in browser pages and compares them with bookings and areas that
 * are set up, changed or read back through the service. The person under test acts by taps, while
 * whatever others do meanwhile mostly goes through service.as, so a page has to learn of it while
 * it stands open. Tests that need a bookable place make an area of their own first and then open
 * it by its id. Dates hang on one shared day in the next month, which is why the calendar is moved
 * one month ahead before a day is tapped.
 */
import { Page } from '@playwright/test';
import {
  AURORA,
  choose,
  DAY,
  expect,
  fillIn,
  loseAnswer,
  onTop,
  open,
  Person,
  press,
  Service,
  tap,
  test,
  tile,
  today,
  wakeAfter,
} from './kit';

const AREAS = `condos/${AURORA}/reservation-locals`;
/**
 * Goes through onTop because Ionic keeps earlier pages in the DOM, where their cards would match
 * as well.
 */
const cards = (page: Page) => onTop(page).locator('reservation-card');

/**
 * Just the part of the service's answer that the tests use. The cast in makeArea isn't checked at
 * run time, so a changed answer shows up only where a field is read.
 */
interface Area {
  _id: string;
  periods: { _id: string; weekDay: number; startHour: string }[];
}

/** An area of the test's own, with a period in the morning and one at night on every day. */
const makeArea = (service: Service, params: object = {}) =>
  service.as('ana', 'POST', AREAS, {
    name: 'Terraço',
    rules: 'Não jogue nada da sacada.',
    value: 120,
    capacity: 15,
    status: 'AVAILABLE',
    periods: [0, 1, 2, 3, 4, 5, 6].flatMap((weekDay) => [
      { weekDay, startHour: '09:00', endHour: '12:00' },
      { weekDay, startHour: '19:00', endHour: '23:00' },
    ]),
    penalties: [{ time: 90 * DAY, value: 40 }],
    params: { minTimeToReserve: 0, maxTimeToReserve: 90 * DAY, residentCanReserve: true, ...params },
  }) as Promise<Area>;

/** The 15th of the next month, which is never far. */
const day = new Date(today().getFullYear(), today().getMonth() + 1, 15);
/**
 * Both texts follow from day, which is at most 45 days ahead (from the first of a 31-day month)
 * and so stays inside the 90 days that makeArea allows. In December the month index 12 rolls over
 * to January of the next year.
 */
const month = day.toLocaleDateString('pt-BR', { month: 'long' });
const written = day.toLocaleDateString('pt-BR');
/**
 * Playwright matches names by substring unless exact is set, so a search for day 5 would also hit
 * 15 and 25.
 */
const dayButton = (page: Page, number: number) => onTop(page).getByRole('button', { name: `${number} de ${month}`, exact: true });

/**
 * Books without the screen, for the first home of the person, who therefore needs at least one. It
 * is meant for filling periods before a page looks at them.
 */
async function book(service: Service, person: Person, { _id, periods }: Area, number: number, startHour: string): Promise<{ _id: string }> {
  // 03:00 UTC is midnight at UTC−3 and still the same date in UTC. For the 14th, getUTCDay below
  // thus gives the weekday of the 14th whatever the time zone of the machine that runs the tests.
  const date = new Date(Date.UTC(day.getFullYear(), day.getMonth(), number, 3));
  const { residencesUser } = (await service.as(person, 'GET', 'users/me')) as { residencesUser: string[] };
  // The assertion holds for 09:00 and 19:00, as makeArea creates both on all seven weekdays.
  // Another hour finds nothing and throws here.
  const period = periods.find((one) => one.weekDay === date.getUTCDay() && one.startHour === startHour)!._id;
  const body = { date, period, residence: residencesUser[0] };
  return (await service.as(person, 'POST', `${AREAS}/${_id}/reservations/`, body)) as { _id: string };
}

/**
 * Has to come before choosePeriod: the 15th that is meant lies in the next month, and the button's
 * name contains that month.
 */
async function openMonth(page: Page, { _id }: Area): Promise<void> {
  await open(page, 'CreateReservationPage', { local: _id });
  await press(page, 'Próximo mês');
}

/**
 * Leaves the form complete but unsent, with the terms agreed to last. Callers can change something
 * on the service in between and then press Reservar themselves.
 */
async function choosePeriod(page: Page, hours: string): Promise<void> {
  await dayButton(page, 15).click();
  await tap(page, hours);
  await onTop(page).getByRole('checkbox', { name: 'Li e concordo' }).click();
}

test('a resident books, hears at once that it is approved, and pays for a late cancellation', async ({ service, signIn }) => {
  const area = await makeArea(service, { needApproval: true });
  // Takes both periods of the 14th, so that day has nothing left and its button must be disabled
  // further down.
  await book(service, 'carla', area, 14, '09:00');
  await book(service, 'carla', area, 14, '19:00');
  const [gil, bruno] = await Promise.all([signIn('gil'), signIn('bruno')]);

  await tile(bruno, 'Reservas').click();
  await press(bruno, 'Filtrar reservas');
  // The list is narrowed to another area on purpose: the new booking for Terraço must show up in
  // it afterwards all the same.
  await choose(bruno, 'Local', 'Churrasqueira');
  await press(bruno, 'Filtrar');
  await press(bruno, 'Nova reserva');
  await onTop(bruno).locator('local-card').filter({ hasText: 'Terraço' }).getByRole('button', { name: 'Reservar' }).click();
  await press(bruno, 'Próximo mês');
  await expect(dayButton(bruno, 14)).toBeDisabled();
  await press(bruno, 'Reservar');
  await expect(onTop(bruno).getByText('Selecione uma data', { exact: true })).toBeVisible();
  await dayButton(bruno, 15).click();
  await tap(bruno, '19:00 às 23:00');
  await expect(onTop(bruno).getByText('Não jogue nada da sacada.')).toBeAttached();
  await press(bruno, 'Reservar');
  await expect(onTop(bruno).getByText('Você tem de concordar com os termos de locação.')).toBeVisible();
  await press(bruno, 'Ok');
  await onTop(bruno).getByRole('checkbox', { name: 'Li e concordo' }).click();
  await press(bruno, 'Reservar');
  await expect(bruno.getByText('Reserva solicitada com sucesso')).toBeVisible();

  // A locator is looked up anew at each use, so this one card is followed from Pendente to
  // Aprovada to Cancelada without being fetched again.
  const card = cards(bruno).filter({ hasText: 'Terraço' });
  await expect(card).toContainText(`${written} - 19:00 até 23:00`);
  await expect(card).toContainText('Pendente');

  const control = gil.locator('page-dashboard').getByRole('button', { name: 'Controle de Reservas' }).first();
  await expect(control).toContainText(/\d/);
  await control.click();
  await cards(gil).filter({ hasText: 'Terraço' }).filter({ hasText: 'Bruno Carvalho' }).click();
  await press(gil, 'Aprovar reserva');
  await press(gil, 'Sim');
  // Nothing was tapped on this phone since the booking; the approval given on the other one has to
  // arrive by itself.
  await expect(card).toContainText('Aprovada');
  await expect(card.getByRole('img', { name: 'Mudou' })).toBeVisible();

  await press(bruno, 'Opções: Terraço');
  await expect(card.getByRole('img', { name: 'Mudou' })).toBeHidden();
  await press(bruno, 'Cancelar reserva');
  await expect(onTop(bruno).getByText('sujeito as multas de seu(sua) condomínio!')).toBeVisible();
  // Must be in place before the confirmation is tapped. It handles the first cancel request alone,
  // and the card still has to end up as cancelled.
  await bruno.route('**/cancel?*', loseAnswer, { times: 1 });
  await press(bruno, 'Sim');
  await expect(card).toContainText('Cancelada com multa');
  // The 40 is the penalty from makeArea, which covers cancellations up to 90 days ahead; the
  // booking is 45 days away at most.
  await expect(card).toContainText('R$ 40,00');
  await expect(card).toContainText('Cancelada por: Bruno Carvalho');
  await expect(onTop(bruno).getByRole('button', { name: 'Opções: Terraço' })).toBeHidden();
});

test('of two residents who tap the same period, one has it and the other chooses again', async ({ service, signIn }) => {
  const area = await makeArea(service);
  const phones = await Promise.all([signIn('bruno'), signIn('carla')]);
  // Brings both phones to the last step one after the other, so that the two taps on Reservar are
  // all that runs at once.
  for (const page of phones) {
    await openMonth(page, area);
    await choosePeriod(page, '09:00 às 12:00');
  }
  await Promise.all(phones.map((page) => press(page, 'Reservar')));
  const refusal = (page: Page) => page.getByText('Alguém acabou de reservar este período. Escolha outro.');
  // Either phone may win, so the answers are sorted: false, true means exactly one refusal,
  // whichever page shows it. Polling gives the slower answer time to arrive.
  await expect.poll(async () => (await Promise.all(phones.map((page) => refusal(page).isVisible()))).sort()).toEqual([false, true]);
  const loser = (await refusal(phones[0]!).isVisible()) ? phones[0]! : phones[1]!;

  await press(loser, 'Ok');
  await expect(onTop(loser).getByText('Selecione o período:')).toBeVisible();
  await tap(loser, '19:00 às 23:00');
  // Closes the area after the evening period was picked, so the refusal has to come on sending,
  // from a form that was valid a moment ago.
  await service.as('ana', 'PUT', `${AREAS}/${area._id}/disable`, {});
  await press(loser, 'Reservar');
  await expect(onTop(loser).getByText('Este local não está recebendo reservas no momento.')).toBeVisible();
});

test('the gate books for a unit, once, also when the answer gets lost', async ({ service, signIn }) => {
  const area = await makeArea(service);
  const caio = await signIn('caio');
  await openMonth(caio, area);
  await choosePeriod(caio, '09:00 às 12:00');
  await tap(caio, 'Clique aqui para selecionar');
  await tap(caio, '202B');
  await press(caio, 'Selecionar');
  await expect(onTop(caio).locator('app-pick-field')).toContainText('202B');
  // Two things go wrong once each: the first sending passes through loseAnswer, and the first
  // request with createdBy is aborted. The page then reports the missing connection, and later
  // requests go through.
  await caio.route('**/reservations/?once=*', loseAnswer, { times: 1 });
  await caio.route('**/reservations?*createdBy*', (route) => route.abort(), { times: 1 });
  await press(caio, 'Reservar');
  await expect(onTop(caio).getByText('Conexão não encontrada')).toBeVisible();
  await press(caio, 'Ok');
  await fillIn(caio, 'Observ', 'Com mesas');
  // Counting starts at 0, so this is the second Alterar button, the one that brings back the
  // choice of period.
  await onTop(caio).getByRole('button', { name: 'Alterar' }).nth(1).click();
  await tap(caio, '19:00 às 23:00');
  await press(caio, 'Reservar');
  await expect(caio.getByText('Reserva solicitada com sucesso')).toBeVisible();
  const booked = await service.as('carla', 'GET', `condos/${AURORA}/reservations?value=120`);
  // An array in toMatchObject must also agree in length. One entry with 19:00 and the new remark
  // proves that no morning booking from the first attempt is left beside it.
  expect(booked).toMatchObject([{ observation: 'Com mesas', startDate: expect.stringContaining('T19:00') }]);
});

test('whoever is taken out of the unit while they book for it hears why it fails', async ({ service, signIn }) => {
  const area = await makeArea(service);
  const bruno = await signIn('bruno');
  await openMonth(bruno, area);
  await choosePeriod(bruno, '09:00 às 12:00');
  const { _id, residencesUser } = (await service.as('bruno', 'GET', 'users/me')) as { _id: string; residencesUser: string[] };
  await service.as('ana', 'DELETE', `condos/${AURORA}/residences/${residencesUser[0]}/users/${_id}`);
  // Waits until the page has heard of the removal, so the tap below is made by somebody who is
  // already out of the unit.
  await expect(bruno.getByText('Você não faz mais parte da(o) unidade 101A.')).toBeVisible();
  await press(bruno, 'Reservar');
  await expect(onTop(bruno).getByText('Você não faz mais parte desta unidade.')).toBeVisible();
});

test('the bookings of a former home leave the screen with it', async ({ service, signIn }) => {
  const bruno = await signIn('bruno');
  await tile(bruno, 'Reservas').click();
  // Without a card seen first, the count of 0 at the end would also pass on a list that hasn't
  // loaded yet.
  await expect(cards(bruno).first()).toBeVisible();
  const { _id, residencesUser } = (await service.as('bruno', 'GET', 'users/me')) as { _id: string; residencesUser: string[] };
  await service.as('ana', 'DELETE', `condos/${AURORA}/residences/${residencesUser[0]}/users/${_id}`);
  await expect(cards(bruno)).toHaveCount(0);
});

test('a calendar that stands open past midnight goes on with the new day', async ({ service, signIn }) => {
  const area = await makeArea(service);
  const page = await signIn('bruno');
  await wakeAfter(page, -DAY);
  await open(page, 'CreateReservationPage', { local: area._id });
  // The page was opened a day back. If today is the 10th, the first pass expects the 9th and the
  // second the 10th, with no reopening in between.
  for (const shift of [-DAY, 0]) {
    await wakeAfter(page, shift);
    const first = new Date(today().getTime() + shift).toLocaleDateString('pt-BR', { day: '2-digit', month: '2-digit', year: '2-digit' });
    await expect(onTop(page).getByText(`Reservas de ${first}`)).toBeVisible();
  }
});

test('whoever books agrees to the price and the terms that hold by now', async ({ service, signIn }) => {
  const area = await makeArea(service);
  const bruno = await signIn('bruno');
  await openMonth(bruno, area);
  await choosePeriod(bruno, '09:00 às 12:00');
  // The terms were ticked at a price of 120. Once 150 is on the screen that consent no longer
  // counts, and Reservar has to ask for it again.
  await service.as('ana', 'PUT', `${AREAS}/${area._id}`, { value: 150 });
  await expect(onTop(bruno).getByText('R$ 150,00')).toBeVisible();
  await press(bruno, 'Reservar');
  await expect(onTop(bruno).getByText('Você tem de concordar com os termos de locação.')).toBeVisible();
});

test('a booking has the hours of the condo on phones in other time zones', async ({ service, signIn }) => {
  const area = await makeArea(service);
  for (const [timezoneId, hours] of [
    ['America/Manaus', '09:00 às 12:00'],
    ['Europe/Lisbon', '19:00 às 23:00'],
  ] as const) {
    // Each zone takes another period, as both bookings fall on the same area and day. A conversion
    // to the phone's own zone would shift the hours: 09:00 in a condo at UTC−3 would read 08:00 in
    // Manaus.
    const page = await signIn('bruno', { timezoneId });
    await expect(tile(page, 'Reservas')).toBeVisible();
    await openMonth(page, area);
    await choosePeriod(page, hours);
    await press(page, 'Reservar');
    await expect(page.getByText('Reserva solicitada com sucesso')).toBeVisible();
    await tile(page, 'Reservas').click();
    // The calendar and the card word the hours differently: 09:00 às 12:00 becomes 09:00 até
    // 12:00.
    await expect(cards(page).filter({ hasText: `${written} - ${hours.replace('às', 'até')}` })).toHaveCount(1);
  }
});
