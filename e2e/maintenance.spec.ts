/*
 * Follows maintenance work from plan to action to execution, in the pages of the management and of
 * the janitor, with the service used to prepare records or to change them behind an open form. The
 * tests sign in on their own and don't build on each other's pages. Where the outcome depends on
 * time, they move the browser's clock or call the service's alert function directly instead of
 * waiting. What one person saves is then expected in another's open window, in the agenda or in a
 * count.
 */
import { Page } from '@playwright/test';
import { alertOfDueActions } from '../service/resources/maintenance';
import { attach, AURORA, choose, DAY, expect, fillIn, idOf, loseAnswer, onTop, press, shiftClock, tap, test, VILA, wakeAfter } from './kit';

/**
 * Looks in whatever page lies on top, so the same locator means plans, actions or the agenda,
 * depending on where the person stands.
 */
const rows = (page: Page) => onTop(page).locator('record-row');
const executions = (page: Page) => page.locator('page-maintenance-task article');

test('what the management plans comes due, is executed with its checklist, and shows in every open window', async ({ signIn }) => {
  const ana = await signIn('ana');
  await tap(ana, 'Manutenção');
  await press(ana, 'Criar plano de manutenção');
  await press(ana, 'Criar');
  await expect(onTop(ana).getByRole('alert')).toHaveText(['Nome é obrigatório', 'Descrição é obrigatória']);
  await fillIn(ana, 'Nome*', 'Para-raios');
  await fillIn(ana, 'Descrição*', 'Do bloco A');
  await press(ana, 'Criar');
  await tap(ana, 'Para-raios');
  await expect(onTop(ana).getByText('Nenhuma ação de manutenção cadastrada para este plano')).toBeVisible();
  // The first date is the hour of the creation. What is due at midnight sharp comes into the agenda a day later.
  await shiftClock(ana, -DAY);
  await press(ana, 'Criar ação de manutenção');
  await fillIn(ana, 'Nome', 'Medir aterramento');
  await fillIn(ana, 'Descrição', 'Com o aparelho da sala 2');
  await fillIn(ana, 'Item do checklist', 'Cabo');
  await press(ana, 'Adicionar');
  // "Haste" is left in the field without "Adicionar", yet the row below lists "Cabo, Haste": text
  // still standing there counts as an item when the form is sent.
  await fillIn(ana, 'Item do checklist', 'Haste');
  await ana.route('**/maintenance-action?once=*', loseAnswer, { times: 1 });
  await press(ana, 'Criar');
  await press(ana, 'Ok');
  await press(ana, 'Criar');
  // The single pattern also rules out a second action from the repeated request. The month is what
  // the form proposes, as no frequency was chosen.
  await expect(rows(ana)).toHaveText([/Medir aterramento.*Não executada.*Cabo, Haste.*1 mês/s]);
  await tap(ana, 'Medir aterramento');
  await expect(onTop(ana).getByText('Nenhuma execução para esta ação de manutenção')).toBeVisible();

  const davi = await signIn('davi');
  await tap(davi, 'Lista de ações');
  await tap(davi, 'Medir aterramento');
  await press(davi, 'Ver checklist');
  await onTop(davi).getByRole('checkbox', { name: 'Cabo' }).click();
  // The last observation belongs to "Haste", the second of the two items, which stays unticked.
  await onTop(davi).getByPlaceholder('Descreva a observação').last().fill('Solta');
  // The keyboard's key ends the text and doesn't send the form.
  await davi.keyboard.press('Enter');
  await fillIn(davi, 'Adicionar item', 'Caixa');
  await davi.keyboard.press('Enter');
  await expect(onTop(davi).getByRole('checkbox')).toHaveCount(3);
  // Typed but not confirmed with the key, so there are still three checkboxes; the saved checklist
  // must nevertheless hold "Tampa" as its fourth item.
  await fillIn(davi, 'Adicionar item', 'Tampa');
  await attach(davi, 'Adicionar arquivo', 'src/assets/img/logo.png');
  await expect(onTop(davi).getByRole('button', { name: 'Abrir logo.jpg' })).toBeVisible();
  await press(davi, 'Salvar');
  await press(davi, 'Continuar');
  // Once executed, the action has left the agenda.
  await expect(rows(davi).getByText('Medir aterramento')).toHaveCount(0);

  // Ana has had this page open since before the execution, when it said there was none, and does
  // nothing to refresh it.
  await expect(executions(ana)).toHaveText([/Executada por: Davi Souza.*Não conformidade/s]);
  await press(ana, 'Ver checklist');
  await expect(onTop(ana).locator('article')).toHaveText([/Cabo/, /Haste.*Observações: Solta/s, /Caixa/, /Tampa/]);
  await press(ana, 'Fechar');
  await press(ana, 'Voltar');

  // Holding for 700 ms opens the options of the row, while a short tap, as used above, opens the
  // action itself.
  const hold = () => rows(ana).getByText('Medir aterramento').click({ delay: 700 });
  await hold();
  await press(ana, 'Editar');
  await choose(ana, 'Frequência', 'Hora(s)');
  // The hours already chosen have to go first, or they would stand beside 08 and 14 in the row.
  await press(ana, 'Limpar Horas');
  await onTop(ana).locator('app-select-field[label="Horas"]').click();
  for (const hour of ['08', '14']) await onTop(ana).getByRole('checkbox', { name: hour, exact: true }).click();
  await press(ana, 'Selecionar');
  await press(ana, 'Salvar');
  await expect(rows(ana)).toContainText('Horários: 08h, 14h');
  await hold();
  await press(ana, 'Deletar');
  await press(ana, 'Apagar');
  await expect(onTop(ana).getByText('Ação removida com sucesso.')).toBeVisible();
  await expect(rows(ana)).toHaveCount(0);
});

test('a code opens the execution of its action, and what others did meanwhile is said', async ({ signIn, service }) => {
  const actions = `condos/${AURORA}/maintenance-action`;
  // The next execution is kept because Gil's record must carry the same reference date that Davi's
  // form proposes.
  const [{ _id, nextExecution }] = (await service.as('ana', 'GET', actions)) as [{ _id: string; nextExecution: string }];
  const davi = await signIn('davi');
  // Types in what the code would hold: the id and the kind of record, as JSON.
  const scan = async (id: string) => {
    await tap(davi, 'QR Code');
    await fillIn(davi, 'Data', JSON.stringify({ _id: id, feature: 'MAINTENANCE_ACTION' }));
    await press(davi, 'Enviar');
  };
  await scan('elsewhere');
  await expect(onTop(davi).getByText('Este registro foi apagado')).toBeVisible();
  await press(davi, 'Ok');
  await press(davi, 'Voltar');

  await scan(_id);
  await expect(onTop(davi).getByText('Limpeza da casa de máquinas')).toBeVisible();
  const date = onTop(davi).locator('app-select-field[label="Data de referência"]');
  // Waits until the form has its reference date, so that it is open and filled before Gil's
  // execution is written.
  await expect(date).toContainText('09h');
  const executedAt = new Date().toISOString();
  await service.as('gil', 'POST', `condos/${AURORA}/maintenance-task`, {
    maintenanceAction: _id,
    executedAt,
    referenceExecutedAt: nextExecution,
  });
  await press(davi, 'Salvar');
  await press(davi, 'Continuar');
  await expect(onTop(davi).getByText('Já existe uma execução registrada para esta data.')).toBeVisible();
  await press(davi, 'Ok');
  // The form is still open after the refusal, so it can be saved again. The deletion has to come
  // after the first attempt, as the two answers differ.
  await service.as('gil', 'DELETE', `${actions}/${_id}`);
  await press(davi, 'Salvar');
  await press(davi, 'Continuar');
  await expect(onTop(davi).getByText('Este registro foi apagado')).toBeVisible();
  await press(davi, 'Ok');
  await press(davi, 'Voltar');
  await expect(davi.locator('page-dashboard')).toBeVisible();
});

test('a janitor of two condos reads the codes of both, and hears that the work of the day was written down before', async ({
  signIn,
  service,
}) => {
  const person = `condos/${VILA}/users/${await idOf(service, 'davi')}`;
  // Davi enters the second condo himself before morador1 makes him its janitor; the second path
  // extends the first.
  await service.as('davi', 'PUT', person, {});
  await service.as('morador1', 'PUT', `${person}/janitor`, {});
  const plan = await service.as('morador1', 'POST', `condos/${VILA}/maintenance-plan`, { name: 'Jardim', description: 'Canteiros' });
  const { _id } = (await service.as('morador1', 'POST', `condos/${VILA}/maintenance-action`, {
    name: 'Regar',
    maintenancePlan: (plan as { _id: string })._id,
    rrule: { freq: 3 },
  })) as { _id: string };
  const task = { maintenanceAction: _id, executedAt: new Date().toISOString() };
  await service.as('morador1', 'POST', `condos/${VILA}/maintenance-task`, task);
  const davi = await signIn('davi');
  // He starts in Aurora, though the code belongs to the other condo. After saving, the dashboard
  // has changed to Vila São João.
  await expect(davi.locator('page-dashboard')).toContainText('Residencial Aurora');
  await tap(davi, 'QR Code');
  await fillIn(davi, 'Data', JSON.stringify({ _id, feature: 'MAINTENANCE_ACTION' }));
  await press(davi, 'Enviar');
  await expect(onTop(davi).getByText('Regar')).toBeVisible();
  await press(davi, 'Salvar');
  // The earlier execution carried no reference date. Here the form closes with a notice, where the
  // test before was refused and stayed in the form.
  await expect(davi.getByText('Já havia uma execução neste dia')).toBeVisible();
  await expect(davi.locator('page-dashboard')).toContainText('Vila São João');
});

test('the staff hears of what has come due, until the agenda has shown it', async ({ signIn, service }) => {
  // Ends in a hyphen and is completed to the paths of the plans and of the actions.
  const path = `condos/${AURORA}/maintenance-`;
  const [plan] = (await service.as('ana', 'GET', `${path}plan`)) as [{ _id: string }];
  // Starting a minute ago, the action is already due when the alert runs.
  const rrule = { freq: 1, dtstart: new Date(Date.now() - 60_000) };
  await service.as('ana', 'POST', `${path}action`, { name: 'Trocar filtro', maintenancePlan: plan._id, rrule });
  const davi = await signIn('davi');
  const agenda = davi.locator('page-dashboard').getByRole('button', { name: /^Lista de ações/ });
  // Runs after Davi has signed in, so the count has to reach a dashboard that is already open. The
  // next line retries until it does.
  alertOfDueActions();
  await expect(agenda).toHaveText(/1/);
  await davi.getByRole('button', { name: /^Notificações/ }).click();
  // The banner says the same.
  await davi.locator('ion-modal').getByText('Elevadores: Trocar filtro').click();
  await expect(rows(davi).filter({ hasText: 'Trocar filtro' })).toBeVisible();

  // It has stood open overnight.
  await wakeAfter(davi, DAY);
  // The day is taken in São Paulo, not where the test runs: at 01:00 UTC it is still 22:00 of the
  // day before there, and "tomorrow" would otherwise be one day too far.
  const tomorrow = new Date(Date.now() + DAY).toLocaleDateString('pt-BR', { timeZone: 'America/Sao_Paulo' });
  await expect(onTop(davi).locator('app-day-steps')).toContainText(tomorrow);
  await press(davi, 'Voltar');
  // The exact text leaves no room for a count: what the agenda has shown is no longer announced.
  await expect(agenda).toHaveText('Lista de ações');
});
