/*
 * Plays the gate and the visited unit side by side to check how the comings and goings of visitors
 * are written down. Guests are announced on the server by expectGuests, then the gate's page makes
 * entries from that liberation or by hand, and the unit's history is read on another page. The
 * form for an access goes on from one visitor to the next, so what it keeps and what it drops
 * depends on the order of the steps. The second test changes records on the server while a page is
 * open, to see whether the page follows.
 */
import { Page } from '@playwright/test';
import { AURORA, choose, expect, fillIn, loseAnswer, onTop, press, Service, tap, test, today, unitNamed, wakeAfter } from './kit';

/**
 * Limited to the page on top, so that rows of a list beneath it don't count.
 */
const rows = (page: Page) => onTop(page).locator('access-row');

/** Finds the contact in the picker. */
async function pickVisitor(page: Page, name: string): Promise<void> {
  await onTop(page).getByRole('searchbox').fill(name);
  // A click needs exactly one match, so the name must lead to a single contact.
  await onTop(page).locator('button[contactRow]', { hasText: name }).click();
  await press(page, 'Selecionar');
}

const unitField = (page: Page) => onTop(page).locator('app-pick-field', { hasText: 'Unidade' });

async function pickUnit(page: Page, name: string): Promise<void> {
  await unitField(page).click();
  await onTop(page).getByRole('searchbox').fill(name);
  // Tapping the row is enough here, while pickVisitor has to confirm with "Selecionar".
  await onTop(page).locator('choice-row', { hasText: name }).click();
}

async function openHistory(page: Page): Promise<void> {
  await tap(page, 'Minhas unidades');
  await press(page, 'Opções');
  await tap(page, 'Acessos de visitantes');
}

/** Lets two guests in today, on behalf of 202B. */
async function expectGuests(service: Service, unit: string): Promise<void> {
  // Cuts the time off and leaves year, month and day. Start and end are the same day, so the
  // liberation covers just that one.
  const day = today().toISOString().slice(0, 10);
  const find = async (name: string) =>
    ((await service.as('caio', 'GET', `condos/${AURORA}/contacts?firstName=${name}`)) as { _id: string }[])[0]!._id;
  // Posted as Carla, because the gate later names the person who made the liberation under
  // "Liberado por".
  await service.as('carla', 'POST', `condos/${AURORA}/occurrences`, {
    title: 'Liberação de visitante',
    type: 'GATE',
    subType: 'ACCESS',
    residence: unit,
    startDate: day,
    endDate: day,
    condoContacts: [await find('Lucas'), await find('Mariana')],
    daysAllowed: [{ day: 'MONDAY', startTime: '08:00', endTime: '17:00' }],
  });
}

test('an expected guest comes by car and leaves, and only the visited unit reads of it', async ({ service, signIn }) => {
  // Two phones on one machine.
  const unit = (await unitNamed(service, '202B')).split('/').at(-1)!;
  await expectGuests(service, unit);
  const [caio, carla] = [await signIn('caio'), await signIn('carla')];

  await tap(caio, 'Liberação de visitantes');
  // The newest liberation stands on top.
  const guest = onTop(caio).getByRole('button', { name: 'Lucas Pereira' }).first();
  await guest.click();
  await press(caio, 'Criar acesso');
  // This press opens the form for a vehicle, and the next one of the same name saves it.
  await press(caio, 'Adicionar');
  await choose(caio, 'Marca', 'FIAT');
  await fillIn(caio, 'Placa:', 'BRA2E19');
  await fillIn(caio, 'Modelo:', 'Uno');
  await press(caio, 'Adicionar');
  await onTop(caio).getByRole('radio', { name: 'BRA2E19 - FIAT Uno' }).click();
  // A lost answer must not make a second entry.
  await caio.route('**/accesses?once=*', loseAnswer, { times: 1 });
  await press(caio, 'Entrada');
  await press(caio, 'Ok');
  await press(caio, 'Entrada');
  // The list of liberations is back on top, so the second attempt went through and Carla's history
  // can be opened.
  await expect(guest).toBeVisible();
  await openHistory(carla);
  await expect(rows(carla).first()).toContainText(/Lucas Pereira.*Tipo: Entrada de visitante/);

  await press(caio, 'Voltar');
  await tap(caio, 'Acessos');
  // Nobody chose Carla at the gate: her name comes with the liberation. For an access made by hand
  // it has to be picked, as further down.
  await expect(rows(caio).first()).toContainText(/Residência: 202B.*Veículo: FIAT Uno - BRA2E19.*Liberado por: Carla Menezes/);
  await press(caio, 'Novo acesso');
  await press(caio, 'Saída');
  // A list of texts demands exactly these two messages, in this order.
  await expect(onTop(caio).getByRole('alert')).toHaveText(['* Selecione um visitante', '* Tipo é obrigatório']);
  // Somebody who comes for the first time, with a queue behind them: the register is asked first.
  await tap(caio, 'Selecionar visitante');
  await onTop(caio).getByRole('searchbox').fill('Pedro Encanador');
  await expect(onTop(caio).locator('button[contactRow]')).toHaveCount(0);
  await expect(onTop(caio).locator('app-page-state')).toBeVisible();
  await press(caio, 'Voltar');
  await press(caio, 'Cadastrar novo visitante');
  // The name searched for in vain is carried over into the form.
  await expect(onTop(caio).getByLabel('Nome completo: *')).toHaveValue('Pedro Encanador');
  await choose(caio, 'Tipo do visitante', 'Prestador');
  await press(caio, 'Criar');
  await expect(onTop(caio).filter({ hasText: /Pedro Encanador.*Prestador/ })).toBeVisible();
  // His entry arrives without an answer, and the gate goes on with the next visitor.
  await caio.route('**/accesses?once=*', loseAnswer, { times: 1 });
  await press(caio, 'Entrada');
  await press(caio, 'Ok');
  // "Entrada" isn't pressed again for Pedro, although his answer was lost. His row has to turn up
  // in the list all the same.
  await press(caio, 'Alterar');
  await pickVisitor(caio, 'Lucas Pereira');
  // The car added at his first entry is offered again.
  await expect(onTop(caio).getByRole('radio', { name: 'BRA2E19 - FIAT Uno' })).toBeVisible();
  // He comes to the same unit again, but somebody there has to be asked.
  await expect(unitField(caio)).toContainText('202B');
  await press(caio, 'Entrada');
  await expect(onTop(caio).getByRole('alert')).toHaveText('* Liberado por é obrigatório');
  await choose(caio, 'Liberado por', 'Carla Menezes');
  await press(caio, 'QRCode');
  await expect(onTop(caio).locator('app-qr-code')).toBeVisible();
  await press(caio, 'Alterar');
  await pickVisitor(caio, 'Mariana Alves');
  await expect(onTop(caio).locator('app-qr-code'), 'the code of the former visitor').toBeHidden();
  // Mariana has not come in before, so the unit of Lucas must not stay in the form: it goes back
  // to the condo as a whole.
  await expect(unitField(caio)).toContainText('Condomínio');
  await pickUnit(caio, '202B');
  await choose(caio, 'Liberado por', 'Carla Menezes');
  await press(caio, 'Entrada');
  // One row each for Pedro and Mariana. A lost entry would leave 1, a doubled one would make 3.
  await expect(rows(caio).filter({ hasText: /Pedro Encanador|Mariana Alves/ })).toHaveCount(2);
  await press(caio, 'Novo acesso');
  await tap(caio, 'Selecionar visitante');
  await pickVisitor(caio, 'Lucas Pereira');
  // Where he came in, he leaves.
  await expect(unitField(caio)).toContainText('202B');
  // Goes through without anybody chosen under "Liberado por", which an entry by hand demands.
  await press(caio, 'Saída');
  await expect(rows(caio).first()).toContainText('Tipo: Saída de visitante');

  await press(carla, 'Voltar');
  await press(carla, 'Opções');
  await tap(carla, 'Acessos de visitantes');
  // The entry comes before the exit here, while the gate's list has the latest on top.
  await expect(rows(carla).filter({ hasText: 'Lucas Pereira' })).toHaveText([/Entrada de visitante/, /Saída de visitante/]);
  await press(carla, 'Pesquisar');
  await onTop(carla).getByRole('searchbox').fill('ninguém');
  await expect(carla.getByText('Nenhum acesso encontrado')).toBeVisible();
  const list = `condos/${AURORA}/accesses?residence=${unit}`;
  // Asked as Carla first, to prove that there is something to see. Otherwise Bruno's empty list
  // from the same address would mean nothing.
  expect(await service.as('carla', 'GET', list)).not.toEqual([]);
  expect(await service.as('bruno', 'GET', list)).toEqual([]);
});

test('the gate sees at once whom another phone has let in, and when a guest is no longer expected', async ({ service, signIn }) => {
  // unitNamed gives a path, and its last part is the id that a liberation takes as its residence.
  const unit = (await unitNamed(service, '202B')).split('/').at(-1)!;
  await expectGuests(service, unit);
  const caio = await signIn('caio');
  await tap(caio, 'Acessos');
  // The page has to stand before the other phone makes its entry, or the row could simply come
  // with the first load.
  await expect(onTop(caio).getByRole('button', { name: 'Novo acesso' })).toBeVisible();
  const [visitor] = (await service.as('gil', 'GET', `condos/${AURORA}/contacts?firstName=Mariana`)) as { _id: string }[];
  const access = { condoContact: visitor!._id, inDate: new Date().toISOString(), type: 'VISITOR', status: 'APPROVED' };
  await service.as('gil', 'POST', `condos/${AURORA}/accesses`, access);
  await expect(rows(caio).first()).toContainText('Mariana Alves');

  await press(caio, 'Voltar');
  await tap(caio, 'Liberação de visitantes');
  await onTop(caio).getByRole('button', { name: 'Lucas Pereira' }).first().click();
  await press(caio, 'Criar acesso');
  await expect(onTop(caio).getByRole('button', { name: 'Entrada' })).toBeVisible();
  // Sorts by descending time of creation and takes the first, so the second call meets the
  // liberation made in between and not the one canceled already.
  const cancelNewest = async () => {
    const liberations = `condos/${AURORA}/occurrences`;
    const [newest] = (await service.as('carla', 'GET', `${liberations}?subType=ACCESS&$sort=-createdAt`)) as { _id: string }[];
    await service.as('carla', 'PUT', `${liberations}/${newest!._id}`, { status: 'CANCELED' });
  };
  await cancelNewest();
  const isOver = onTop(caio).getByText('A liberação de Lucas Pereira não vale mais');
  await expect(isOver).toBeVisible();
  await press(caio, 'Ok');
  await press(caio, 'Entrada');
  // The form stays open, but without the liberation nobody vouches for the guest any more, so a
  // person has to be chosen.
  await expect(onTop(caio).getByRole('alert')).toHaveText('* Liberado por é obrigatório');

  // Nobody tells of the end of the next one: the gate asks again before it writes down who has let him in.
  await press(caio, 'Voltar');
  await expectGuests(service, unit);
  await onTop(caio).getByRole('button', { name: 'Lucas Pereira' }).first().click();
  await press(caio, 'Criar acesso');
  // A route catches requests made from now on, not a stream that is already open. The page is
  // therefore woken until a request fails, and only then is the liberation canceled. Otherwise the
  // news could still arrive, and the check made on "Entrada" would go untested.
  await caio.route('**/push/stream', (route) => route.abort());
  const cut = caio.waitForEvent('requestfailed');
  await wakeAfter(caio, 60_000);
  await cut;
  await cancelNewest();
  await press(caio, 'Entrada');
  await expect(isOver).toBeVisible();
  await press(caio, 'Ok');
  // The entry was not sent: the form is still on top.
  await expect(onTop(caio).getByText('Novo acesso')).toBeVisible();
});
