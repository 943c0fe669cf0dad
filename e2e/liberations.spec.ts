/*
 * Plays visitor liberations through in the browser, from the phones of residents, the gate and the
 * management. The kit gives each test its own service with the demonstration data, so exact counts
 * of cards change only by what the test itself does. Where a change has to show at once, the other
 * phone opens its list before the change is made and isn't reloaded afterwards. Expected dates
 * come from the real clock in the condo's time zone, whatever the phone's clock says.
 */
import { Page } from '@playwright/test';
import { AURORA, DAY, expect, onTop, PASSWORD, press, tap, test, VILA, wakeAfter } from './kit';

/** The day so many days from now, as it is written in the condo. */
const day = (offset: number, year: '2-digit' | 'numeric' = '2-digit') =>
  new Date(Date.now() + offset * DAY).toLocaleDateString('pt-BR', {
    timeZone: 'America/Sao_Paulo',
    day: '2-digit',
    month: '2-digit',
    year,
  });

/**
 * Looks only at what stands on top, so the cards aren't found while a form or menu covers the
 * list. Each use searches anew: the first card is whichever is first by then.
 */
const cards = (page: Page) => onTop(page).locator('app-post-card');

/**
 * Clicks once for each day, so the result depends on the date that the form shows already.
 */
async function step(page: Page, field: string, way: 'anterior' | 'seguinte', days = 1): Promise<void> {
  const button = onTop(page)
    .locator('app-day-steps', { hasText: field })
    .getByRole('button', { name: `Dia ${way}` });
  for (let day = 0; day < days; day++) await button.click();
}

/**
 * The position in the tuple is the number of the wheel: with '18' and '00' the first column gets
 * 18 and the second 00.
 */
async function setTime(page: Page, field: string, ...time: [hour: string, minute: string]): Promise<void> {
  await onTop(page).locator('app-date-field', { hasText: field }).click();
  for (const [wheel, value] of time.entries()) {
    await onTop(page).locator('ion-picker-column').nth(wheel).getByText(value, { exact: true }).click();
  }
  await press(page, 'Selecionar');
}

/** With the impatient taps of somebody in a hurry: one page opens, and it alone closes. */
async function addGuest(page: Page, name: string): Promise<void> {
  // The second click mustn't open another picker, because the steps below expect the form on top
  // again as soon as one picker has closed.
  await onTop(page).getByRole('button', { name: 'Adicionar' }).dblclick();
  await onTop(page).getByRole('searchbox').fill(name);
  await onTop(page).locator('button[contactRow]', { hasText: name }).click();
  await onTop(page).getByRole('button', { name: 'Selecionar' }).dblclick();
}

const hours = (page: Page) => onTop(page).locator('ion-picker-column').first().locator('ion-picker-column-option');

test.describe('with phones on the other side of the world', () => {
  // Tokyo is twelve hours ahead of São Paulo, so from noon in the condo these phones have
  // tomorrow's date already. The form and the cards still have to go by the condo's days.
  test.use({ timezoneId: 'Asia/Tokyo' });

  test('a resident lets two guests in, the gate sees it at once, and a guest gets a key', async ({ service, signIn }) => {
    const [gate, page] = [await signIn('caio'), await signIn('carla')];
    await tap(gate, 'Liberação de visitantes');
    // The one of weeks ago has ended.
    await expect(cards(gate)).toHaveCount(2);
    await tap(page, 'Liberação de visitantes');
    // The test sets times nowhere else. The card further down shows 18:00 - 23:30 because the new
    // liberation takes over these hours.
    await press(page, 'Horários padrões');
    await setTime(page, 'Horário Inicial', '18', '00');
    await setTime(page, 'Horário Final', '23', '30');
    await press(page, 'Salvar');
    await press(page, 'Fechar');

    await press(page, 'Criar liberação');
    // Both dates begin on today. Moving the start to tomorrow takes the end along, and six more
    // steps bring it to day 7. Days 1 to 7 hold each weekday once, so Saturday and Sunday can be
    // unticked on whatever day the test runs.
    await step(page, 'Data inicial', 'seguinte');
    await step(page, 'Data final', 'seguinte', 6);
    for (const name of ['Sábado', 'Domingo']) await onTop(page).getByRole('checkbox', { name }).click();
    await addGuest(page, 'Lucas Pereira');
    await addGuest(page, 'Mariana Alves');
    await press(page, 'Criar');

    const card = cards(page).first();
    await expect(card).toContainText(new RegExp(`De:\\s*${day(1)}\\s*Até:\\s*${day(7)}`));
    await expect(card).toContainText(/Segunda-feira - 18:00 - 23:30.*Sexta-feira - 18:00 - 23:30/);
    await expect(card).not.toContainText('Sábado');
    const atGate = cards(gate).first();
    await expect(atGate).toContainText(new RegExp(`NOVA.*${day(1, 'numeric')} até ${day(7, 'numeric')}.*Lucas Pereira.*Mariana Alves`));
    await expect(cards(gate)).toHaveCount(3);

    // The phone's own share dialog is out of a test's reach. Here share puts what it gets on the
    // window, where the poll below reads it.
    await page.evaluate(() =>
      Object.assign(navigator, { canShare: () => true, share: (shared: object) => Object.assign(window, { shared }) }),
    );
    const send = card.getByRole('button', { name: 'Enviar chave de acesso' }).first();
    // Only the first request for a key fails. Then the route is used up, and the second tap
    // reaches the service.
    await page.route('**/accesses/**', (route) => route.abort(), { times: 1 });
    await send.click();
    await expect(onTop(page).getByText('Não foi possível criar a chave de acesso. Verifique sua internet')).toBeVisible();
    await press(page, 'Ok');
    await send.click();
    const shared = () => page.evaluate(() => (window as unknown as { shared?: { text: string; url: string } }).shared);
    await expect.poll(shared).toMatchObject({ text: expect.stringMatching(/^Olá Lucas Pereira, .* de Carla para o\(a\) condomínio/) });
    const { url } = (await shared())!;
    const visitor = await page.context().newPage();
    await visitor.goto(url);
    await expect(visitor.locator('svg')).toBeVisible();
    await expect(visitor.getByText('Segunda-feira, das 18:00 às 23:30')).toBeVisible();
    await expect(visitor.getByText(`Vale de ${day(1, 'numeric')} a ${day(7, 'numeric')}.`)).toBeVisible();
    await visitor.close();

    await card.getByRole('button', { name: 'Opções' }).click();
    // It begins tomorrow, so the menu offers to delete it and not to call it off.
    await expect(onTop(page).getByText('Cancelar liberação de visitante')).toBeHidden();
    await press(page, 'Apagar');
    await press(page, 'Apagar');
    await expect(cards(page)).toHaveCount(1);
    await expect(cards(gate)).toHaveCount(2);
    // The link was handed out before the deletion. It still opens, but has to say that the key is
    // no longer valid.
    expect(await (await fetch(url)).text()).toContain('Esta chave não vale mais');
    expect(await service.as('carla', 'GET', `condos/${AURORA}/occurrences?subType=ACCESS`)).toHaveLength(1);
  });
});

test('a liberation can be changed until it begins, and called off while it lasts', async ({ service, signIn }) => {
  await service.as('ana', 'POST', `condos/${VILA}/contacts`, { firstName: 'Rui', lastName: 'Prado', type: 'VISITOR' });
  // This resident isn't among the kit's people, so the whole account is given.
  const page = await signIn({ email: 'morador16@moradix.test', password: PASSWORD });
  await tap(page, 'Liberação de visitantes');
  await press(page, 'Criar liberação');
  await addGuest(page, 'Rui Prado');
  await step(page, 'Data inicial', 'seguinte');
  await press(page, 'Criar');
  await press(page, 'Opções');
  await press(page, 'Editar');
  // There is one checkbox for each day of the range: from tomorrow to tomorrow makes one, and two
  // once the start goes back to today.
  await expect(onTop(page).getByRole('checkbox')).toHaveCount(1);
  await setTime(page, 'Das', '15', '30');
  await onTop(page).locator('app-date-field', { hasText: 'Às' }).click();
  // With a start at 15:30 the end can't lie in an earlier hour, so the wheel begins at 15.
  await expect(hours(page)).toHaveText(['15', '16', '17', '18', '19', '20', '21', '22', '23']);
  await press(page, 'Fechar');
  await step(page, 'Data inicial', 'anterior');
  await expect(onTop(page).getByRole('checkbox')).toHaveCount(2);
  await press(page, 'Salvar');
  await expect(cards(page)).toContainText(new RegExp(`De:\\s*${day(0)}\\s*Até:\\s*${day(1)}.*Rui Prado`));

  await press(page, 'Opções');
  // The liberation starts today now, so changing and deleting are no longer on offer.
  await expect(onTop(page).getByRole('button')).toHaveText(['Cancelar liberação de visitante', 'Cancelar']);
  await press(page, 'Cancelar liberação de visitante');
  await press(page, 'Sim');
  await expect(cards(page)).toContainText('Cancelada');
  await expect(onTop(page).getByRole('button', { name: 'Opções' })).toBeHidden();
});

test('what the management decides holds at once for a resident who has the app open', async ({ signIn }) => {
  const [page, ana] = [await signIn('carla'), await signIn('ana')];
  await tap(page, 'Liberação de visitantes');
  await tap(ana, 'Liberação de visitantes');
  await press(ana, 'Configurar liberações');
  await onTop(ana).getByRole('spinbutton').fill('-1');
  await onTop(ana).getByRole('spinbutton').blur();
  await expect(onTop(ana).getByText('Prazo máximo é inválido. Valor mínimo de 0 dias')).toBeVisible();
  await expect(onTop(ana).getByRole('button', { name: 'Salvar' })).toBeDisabled();
  await onTop(ana).getByRole('spinbutton').fill('2');
  // A click flips a switch, so the outcome depends on the demonstration data: documents become
  // required and Interfonar goes away, as the resident's form shows below.
  await onTop(ana).getByRole('switch', { name: 'Cadastro de documento do visitante' }).click();
  await onTop(ana).getByRole('switch', { name: 'Interfonar na liberação de visitante' }).click();
  await press(ana, 'Salvar');
  await expect(ana.getByText('Dados atualizados com sucesso')).toBeVisible();

  await press(page, 'Criar liberação');
  await expect(onTop(page).getByText('Interfonar')).toBeHidden();
  await step(page, 'Data final', 'seguinte', 2);
  // With a limit of 2 the end can be moved two days on from today, and the step to a third is
  // barred.
  await expect(onTop(page).locator('app-day-steps').last().getByRole('button', { name: 'Dia seguinte' })).toBeDisabled();
  await press(page, 'Adicionar');
  await onTop(page).getByRole('searchbox').fill('Wagner');
  await onTop(page).locator('button[contactRow]', { hasText: 'Wagner Leal' }).click();
  // Wagner has no document, so this tap asks for one and the picker stays. After the update the
  // same button accepts him.
  await press(page, 'Selecionar');
  await expect(page.getByText('Você selecionou um visitante sem documento cadastrado')).toBeVisible();
  await onTop(page).getByRole('textbox', { name: 'Digite o RG' }).fill('123456789');
  await press(page, 'Atualizar');
  await press(page, 'Selecionar');
  await expect(page.locator('contacts-picker-page')).toHaveCount(0);
});

test('visits that end while the list stands open at the gate leave it', async ({ signIn }) => {
  const gate = await signIn('caio');
  await tap(gate, 'Liberação de visitantes');
  await expect(cards(gate)).toHaveCount(2);
  // On the clock of the service nothing has ended yet: it would bring the visits back with all that was missed meanwhile.
  await gate.route('**/push/stream', (route) => route.abort());
  await gate.route(/occurrences\?/, (route) => route.fulfill({ json: [] }));
  // Only the page's clock moves. Both routes have to be in place before, as waking can make the
  // page ask the service at once.
  await wakeAfter(gate, 60 * DAY);
  await expect(cards(gate)).toHaveCount(0);
});

test('a form that stands open past midnight goes on with the new day', async ({ signIn }) => {
  const page = await signIn('carla');
  await wakeAfter(page, -DAY);
  await tap(page, 'Liberação de visitantes');
  await press(page, 'Criar liberação');
  const days = onTop(page).locator('app-day-steps');
  await expect(days).toHaveText([`Data inicial${day(-1, 'numeric')}`, `Data final${day(-1, 'numeric')}`]);
  // A shift counts from the real clock, not from the last shift. Zero therefore takes the page
  // from yesterday to today, past the midnight in question.
  await wakeAfter(page, 0);
  await expect(days).toHaveText([`Data inicial${day(0, 'numeric')}`, `Data final${day(0, 'numeric')}`]);
});
