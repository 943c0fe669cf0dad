/*
 * Tests the condo's books: accounts, transactions, categories, suppliers and reports. Amounts are
 * typed in various forms and must agree to the cent in the list, the summary and the accounts. The
 * summary tells paid from planned sums, and the balance rests on paid ones alone. The helpers
 * turnTo, expectBooks and addCategory and the functions in steps each start from a certain page
 * and leave the browser on one from which the next can go on, so they can't be called in just any
 * place. Other tests let a second person change the same data meanwhile, through the service.
 */
import { readFile } from 'node:fs/promises';
import { Page, Route } from '@playwright/test';
import { attach, AURORA, choose, DAY, expect, fillIn, loseAnswer, onTop, press, tap, test, today, VILA } from './kit';

const rows = (page: Page) => onTop(page).locator('record-row');

test('a new condo opens its first account, and sees its money at a glance', async ({ signIn, service }) => {
  const page = await signIn('morador1');
  await press(page, 'Financeiro');
  await press(page, 'Resumo financeiro');
  await expect(rows(page)).toHaveText(/Saldo atual\s*R\$ 0,00\s*Nenhuma conta/);
  await tap(page, 'Saldo atual');
  await expect(onTop(page).filter({ hasText: 'Parece que seu(sua) vila não ainda possui nenhuma conta financeira' })).toBeVisible();
  await press(page, 'Ok');
  await press(page, 'Voltar');

  await press(page, 'Contas do(a) vila');
  await press(page, 'Cadastre a primeira clicando aqui');
  await press(page, 'Criar');
  await expect(onTop(page).getByRole('alert')).toHaveText([
    '* Nome é obrigatório',
    '* Tipo é obrigatório',
    '* Saldo inicial é obrigatório',
  ]);
  await fillIn(page, 'Nome*', 'Caixa');
  await choose(page, 'Tipo:', 'Caixa');
  // Read with a point for thousands and a comma for cents, and with currency sign and spaces
  // ignored. The button in the next step then turns it into a debt.
  await fillIn(page, 'R$ 0,00', ' R$ 1.234,56 ');
  await press(page, 'Saldo positivo');
  await expect(onTop(page).getByLabel('Saldo inicial*')).toHaveValue('R$ -1.234,56');
  // The answer to the first try is lost. After the second there must still be one account, as a
  // single row is expected below.
  await page.route('**/checking-accounts?once=*', loseAnswer, { times: 1 });
  await press(page, 'Criar');
  await press(page, 'Ok');
  await press(page, 'Criar');
  await expect(rows(page)).toHaveText(/Caixa\s*Tipo: Caixa\s*Saldo:\s*R\$ -1.234,56/);
  await tap(page, 'Caixa');
  await press(page, 'Editar');
  await press(page, 'Saldo negativo');
  await press(page, 'Salvar');
  await expect(rows(page)).toContainText('R$ 1.234,56');

  const accounts = `condos/${VILA}/checking-accounts`;
  const [{ _id: checkingAccount }] = (await service.as('morador1', 'GET', accounts)) as { _id: string }[];
  // The category is made of direction and value, such as "OUT 50", so a row can be told by its
  // text.
  const record = (direction: string, value: number, paid: boolean, daysAgo = 0) =>
    service.as('morador1', 'POST', `condos/${VILA}/finance-transactions`, {
      ...{ checkingAccount, direction, value, paid, category: `${direction} ${value}` },
      date: new Date(Date.now() - daysAgo * DAY).toISOString(),
    });
  // Together with the next one this shows sums in cents, as 0.1 + 0.2 isn't exactly 0.3 in
  // floating point. The balance becomes 1234.56 + 0.30 - 100.05 = 1134.81.
  await record('IN', 0.1, true);
  await record('IN', 0.2, true);
  await record('OUT', 100.05, true);
  // Not paid, so it is missing from the balance and from what was spent by now, but it raises the
  // planned expenses from 100.05 to 150.05.
  await record('OUT', 50, false);
  // Forty days back is outside the current month on any day of it. The amount is listed as still
  // to be paid but doesn't count among the planned expenses.
  await record('OUT', 30, false, 40);
  await press(page, 'Voltar');
  await press(page, 'Resumo financeiro');
  await expect(rows(page)).toHaveText([
    /Saldo atual\s*R\$ 1.134,81\s*Todas as contas/,
    /OUT 50.*Conta: Caixa\s*R\$ 50,00/,
    /OUT 30.*Conta: Caixa\s*R\$ 30,00/,
  ]);
  await expect(onTop(page).locator('section')).toHaveText([
    /Recebimentos\s*Atual: R\$ 0,30\s*Previsto: R\$ 0,30/,
    /Despesas\s*Atual: R\$ 100,05\s*Previsto: R\$ 150,05/,
  ]);
  await tap(page, 'Saldo atual');
  // The account was chosen already, so the click takes it away and the balance of no account is
  // zero.
  await onTop(page).getByRole('checkbox', { name: 'Caixa' }).click();
  await press(page, 'Selecionar');
  await expect(rows(page).first()).toHaveText(/R\$ 0,00\s*Nenhuma conta selecionada/);

  await press(page, 'Voltar');
  await press(page, 'Contas do(a) vila');
  await tap(page, 'Caixa');
  await press(page, 'Excluir');
  await press(page, 'Sim');
  await expect(onTop(page).first()).toContainText('Parece que não há nenhuma conta cadastrada em seu(sua) vila.');
});

test('residents look on where the condo opens its books, and the gate has no way there', async ({ signIn }) => {
  const bruno = await signIn('bruno');
  await press(bruno, 'Financeiro');
  await expect(onTop(bruno)).not.toContainText('Fornecedores');
  await press(bruno, 'Contas do(a) condomínio');
  await expect(rows(bruno)).toHaveCount(3);
  // Counted first, because all() doesn't wait: on a list that is still empty the loop below would
  // check nothing and pass.
  await expect(rows(bruno).getByRole('button')).toHaveCount(3);
  for (const row of await rows(bruno).getByRole('button').all()) await expect(row).toBeDisabled();
  await expect(onTop(bruno).getByRole('button', { name: 'Criar conta' })).toHaveCount(0);

  const caio = await signIn('caio');
  // Waits until the page of the gate is there; otherwise the missing entry could just not have
  // loaded yet.
  await expect(onTop(caio).filter({ hasText: 'Encomendas' })).toBeVisible();
  await expect(onTop(caio)).not.toContainText('Financeiro');
});

test('a supplier keeps all phones, through changes of the first and of the name', async ({ signIn, service }) => {
  const page = await signIn('ana');
  await press(page, 'Financeiro');
  await press(page, 'Fornecedores');
  await press(page, 'Novo fornecedor');
  await fillIn(page, 'Digite o nome', 'Al');
  await fillIn(page, 'Digite o sobrenome', 'Andaimes');
  await press(page, 'Criar');
  await expect(onTop(page).filter({ hasText: 'Fornecedores (8)' })).toBeVisible();

  // Capitals and the space at the end must not matter, and the company is searched as well as the
  // person's name.
  await onTop(page).getByPlaceholder('Fornecedor').fill('HORIZONTE ');
  await expect(rows(page)).toHaveText(['Sônia KaminskiAdministradora Horizonte']);
  // The phones are read from an address of their own, and the person is found by last name, which
  // the test leaves unchanged.
  const saved = async () => {
    const [{ _id }] = (await service.as('ana', 'GET', `condos/${AURORA}/contacts?lastName=Kaminski`)) as { _id: string }[];
    return service.as('ana', 'GET', `condos/${AURORA}/contacts/${_id}/lgpd/phones`);
  };
  await tap(page, 'Sônia Kaminski');
  await press(page, 'Editar');
  await fillIn(page, 'Digite o nome', 'Sonia');
  await attach(page, 'Alterar imagem', 'src/assets/img/logo.png');
  await press(page, 'Salvar');
  await expect(rows(page)).toHaveText(['Sonia KaminskiAdministradora Horizonte']);
  await expect(rows(page).locator('img')).toHaveAttribute('src', /\/files\//);
  // The form changed a name and a picture here. The three numbers have to come through, though
  // they weren't touched.
  expect(await saved()).toEqual({ phones: ['4130225566', '41992345678', '08007001234'] });
  await tap(page, 'Sonia Kaminski');
  await press(page, 'Editar');
  await press(page, 'Editar telefone');
  await expect(onTop(page).getByLabel('Telefone: *')).toHaveValue('(41) 3022-5566');
  // Replaces the first number; the other two must keep their place behind it.
  await fillIn(page, 'Telefone: *', '4130225577');
  await press(page, 'Salvar');
  await expect(rows(page)).toHaveCount(1);
  expect(await saved()).toEqual({ phones: ['4130225577', '41992345678', '08007001234'] });

  // Holding for 700 ms makes it a long press, which brings up the choice to delete instead of the
  // supplier's page.
  await rows(page).getByText('Sonia').click({ delay: 700 });
  await press(page, 'Excluir fornecedor');
  await press(page, 'Sim');
  // The search text still stands, so the empty result speaks of this supplier and not of the other
  // ones.
  await expect(onTop(page).first()).toContainText('Nenhum fornecedor encontrado');
});

/** Opens one of the pages of the books from another one. */
async function turnTo(page: Page, name: string): Promise<void> {
  await press(page, 'Voltar');
  await press(page, name);
}

/** What the summary shows: the balance, then what the month brings and takes, by now and in all. */
async function expectBooks(page: Page, balance: string, incomes: [string, string], expenses: [string, string]): Promise<void> {
  await turnTo(page, 'Resumo financeiro');
  await expect(rows(page).first()).toContainText(`R$ ${balance}`);
  // The currency sign is escaped because a bare dollar would mean the end of the text. The points
  // in the amounts aren't, and match any character.
  const part = ([now, all]: [string, string]) => new RegExp(`Atual: R\\$ ${now}\\s*Previsto: R\\$ ${all}`);
  await expect(onTop(page).locator('section')).toHaveText([part(incomes), part(expenses)]);
  await turnTo(page, 'Transações');
}

/**
 * Meant for the form of a new transaction: it ends by waiting for that form's title, so that what
 * follows isn't typed into the page of categories.
 */
async function addCategory(page: Page, name: string): Promise<void> {
  await tap(page, 'Categoria');
  await fillIn(page, 'Pesquisar ou cadastrar', name);
  await press(page, 'Cadastrar');
  await expect(onTop(page).filter({ hasText: 'Criar transação' })).toBeVisible();
}

/**
 * Kept by name so that the tests below can run them in different orders. Each begins and ends on
 * the list of transactions; payment needs series before it, as it opens the row that series
 * creates.
 */
const steps = {
  income: async (page: Page) => {
    await press(page, 'Criar transação');
    await tap(page, 'Recebimento');
    await fillIn(page, 'R$ 0,00', ' R$ 500,10 ');
    await addCategory(page, 'Aluguéis');
    await fillIn(page, 'Descrição', 'Aluguel da antena');
    await press(page, 'Criar');
    await expect(rows(page).filter({ hasText: 'Aluguéis' })).toHaveText(/Recebimentos.*Conta: Caixa.*R\$ 500,10\s*Pago/);
  },
  series: async (page: Page) => {
    await press(page, 'Criar transação');
    await tap(page, 'Não paga');
    // Digits without a comma count as cents, so this is R$ 100,05.
    await fillIn(page, 'R$ 0,00', '10005');
    await addCategory(page, 'Seguro');
    await fillIn(page, 'Descrição', 'Seguro do prédio');
    await press(page, 'Mais detalhes');
    await choose(page, 'Se repete?', 'Mensal');
    // The field for the number of instalments is folded away here. The failed attempt has to bring
    // its message into view, and the field must be there to be filled.
    await press(page, 'Menos detalhes');
    await press(page, 'Criar');
    await expect(onTop(page).getByRole('alert')).toContainText('* Número de parcelas é obrigatório');
    await fillIn(page, 'Número de parcelas?', '12');
    await attach(page, 'Adicione um arquivo', 'src/assets/img/logo.png');
    await expect(onTop(page).locator('app-files img')).toBeVisible();
    await page.route('**/recurrent?once=*', loseAnswer, { times: 1 });
    await press(page, 'Criar');
    await press(page, 'Ok');
    await press(page, 'Criar');
    // One row is expected, although the first request was stored and then repeated. The further
    // instalments belong to later months.
    await expect(rows(page).filter({ hasText: 'Seguro' })).toHaveText(/Despesas.*R\$ 100,05\s*Não pago/);
  },
  payment: async (page: Page) => {
    await tap(page, 'Seguro');
    await press(page, 'Marcar como paga');
    await expect(rows(page).filter({ hasText: 'Seguro' })).toHaveText(/R\$ 100,05\s*Pago/);
  },
};

// Payment comes after series both times. What changes is whether the income is recorded before or
// after them, and the sums must be the same.
for (const order of [
  ['income', 'series', 'payment'],
  ['series', 'payment', 'income'],
] as const) {
  test(`the books agree to the cent: ${order.join(', ')}, then an edit, another account and a deletion`, async ({ signIn, service }) => {
    const accounts = `condos/${VILA}/checking-accounts`;
    await service.as('morador1', 'POST', accounts, { name: 'Caixa', type: 'CHECKOUT', initialBalance: 1234.56 });
    const page = await signIn('morador1');
    await press(page, 'Financeiro');
    await press(page, 'Transações');
    await expect(onTop(page).first()).toContainText('Não há registros de transações para este mês.');
    for (const step of order) await steps[step](page);
    // 1234.56 + 500.10 - 100.05 = 1634.61. The expense was paid in either order, so current and
    // planned sums are equal.
    await expectBooks(page, '1.634,61', ['500,10', '500,10'], ['100,05', '100,05']);

    await press(page, 'Próximo mês');
    // Paying this month's instalment must leave the next one unpaid. The file attached to the
    // series is there as well.
    await expect(rows(page)).toHaveText([/Seguro.*R\$ 100,05\s*Não pago/]);
    await tap(page, 'Seguro');
    await press(page, 'Ver detalhes');
    await expect(onTop(page).locator('app-files img')).toBeVisible();
    await press(page, 'Voltar');
    await press(page, 'Mês anterior');

    await service.as('morador1', 'POST', accounts, { name: 'Poupança', type: 'SAVING', initialBalance: 0 });
    await tap(page, 'Seguro');
    await press(page, 'Editar transação');
    await fillIn(page, 'Valor*', '8000');
    await choose(page, 'Conta:', 'Poupança');
    await press(page, 'Salvar');
    await expect(rows(page).filter({ hasText: 'Seguro' })).toHaveText(/Conta: Poupança.*R\$ 80,00\s*Pago/);
    // The expense fell from 100.05 to 80.00, so the balance is 1234.56 + 500.10 - 80.00 = 1654.66.
    await expectBooks(page, '1.654,66', ['500,10', '500,10'], ['80,00', '80,00']);
    await turnTo(page, 'Contas do(a) vila');
    // The paid expense has moved along with its account: Caixa is back at 1734.66 and Poupança
    // stands at -80.00, which makes the same total as the summary.
    await expect(rows(page)).toHaveText([/Caixa.*R\$ 1.734,66/, /Poupança.*R\$ -80,00/]);
    await turnTo(page, 'Transações');

    await tap(page, 'Seguro');
    await press(page, 'Excluir transação');
    await press(page, 'Sim');
    await expect(rows(page)).toHaveText([/Aluguéis/]);
    // Without the expense, 1234.56 + 500.10 = 1734.66 remains.
    await expectBooks(page, '1.734,66', ['500,10', '500,10'], ['0,00', '0,00']);
  });
}

test('the list turns to what was just recorded: a refund of last year, under a new category', async ({ signIn, service }) => {
  const path = `condos/${VILA}`;
  const type = 'FINANCE_TRANSACTION_CATEGORY_OUT';
  // Contains the word "Água", which the test adds later as a category of its own; a partial match
  // must not stand in its way.
  await service.as('morador1', 'POST', `${path}/custom-params`, { type, values: ['Água e esgoto'] });
  for (const name of ['Banco', 'Caixa']) await service.as('morador1', 'POST', `${path}/checking-accounts`, { name });
  const page = await signIn('morador1');
  await press(page, 'Financeiro');
  await press(page, 'Transações');
  await press(page, 'Selecionar conta');
  // Narrows the list to Banco, while the transaction goes to Caixa and into last year. The list
  // has to give up both month and account to show it.
  await onTop(page).getByRole('radio', { name: 'Banco' }).click();
  await press(page, 'Selecionar');
  await press(page, 'Criar transação');
  // A negative expense of 50.00. The app asks whether to record it as income of that amount.
  await fillIn(page, 'Valor*', '-5000');
  await addCategory(page, 'Água');
  await choose(page, 'Conta:', 'Caixa');
  await tap(page, 'Data de pagamento:');
  const lastYear = String(today().getFullYear() - 1);
  // The year is the third wheel of the date picker.
  await onTop(page).locator('ion-picker-column').nth(2).getByText(lastYear, { exact: true }).click();
  await press(page, 'Selecionar');
  await fillIn(page, 'Descrição', 'Estorno da conta');
  await press(page, 'Mais detalhes');
  await choose(page, 'Forma de pagamento:', 'Boleto');
  // A choice that was taken back must leave no trace, so the stored record is checked for having
  // no payment type at all.
  await press(page, 'Limpar Forma de pagamento');
  await press(page, 'Criar');
  await expect(onTop(page).filter({ hasText: 'Registrar R$ 50,00 como recebimento?' })).toBeVisible();
  await press(page, 'Sim');
  await expect(rows(page)).toHaveText([/Água.*Recebimentos.*Conta: Caixa.*R\$ 50,00/]);
  await expect(onTop(page).filter({ hasText: `/${lastYear}` })).toContainText('Todas as contas');
  const [stored] = (await service.as('morador1', 'GET', `${path}/finance-transactions`)) as object[];
  expect(stored).not.toHaveProperty('paymentType');

  // The month and its reports agree also on what went over an account that was deleted since.
  await service.as('morador1', 'POST', `${path}/finance-transactions`, {
    ...stored,
    date: new Date().toISOString(),
  });
  await turnTo(page, 'Contas do(a) vila');
  await tap(page, 'Caixa');
  await press(page, 'Excluir');
  await press(page, 'Sim');
  await expect(rows(page)).toHaveText([/Banco/]);
  // With Caixa gone, Banco's empty account gives the balance of 0.00, while the month still counts
  // the 50.00 that went over Caixa.
  await expectBooks(page, '0,00', ['50,00', '50,00'], ['0,00', '0,00']);
});

test('two people keep the same books: neither undoes what the other does', async ({ signIn, service }) => {
  const path = `condos/${AURORA}`;
  const page = await signIn('ana');
  await press(page, 'Financeiro');
  await press(page, 'Transações');
  await tap(page, 'Luz do Sul - Energia elétrica');
  await press(page, 'Editar transação');
  const query = 'description=Conta%20de%20luz&$sort=-date&$limit=1&date[$lte]=';
  // The first moment of the next month; in December the month number 12 rolls over into January.
  // Sorted from the latest down, the query gives the newest bill up to then, leaving out later
  // ones.
  const endOfMonth = new Date(today().getFullYear(), today().getMonth() + 1, 1).toISOString();
  const [{ _id }] = (await service.as('gil', 'GET', `${path}/finance-transactions?${query}${endOfMonth}`)) as { _id: string }[];
  const stored = () => service.as('gil', 'GET', `${path}/finance-transactions/${_id}`);
  // Ana's form was opened before this and still holds the old value. Her save must send what she
  // changed, or it would undo both of these.
  await service.as('gil', 'PUT', `${path}/finance-transactions/${_id}`, { value: 777.7, obs: 'Conferida' });

  await tap(page, 'Categoria');
  const type = 'FINANCE_TRANSACTION_CATEGORY_OUT';
  // Gil saves first: her change is still on its way, with the list as she has read it.
  const addPool = async (route: Route) => {
    await service.as('gil', 'POST', `${path}/custom-params`, { type, values: ['Piscina'] });
    await route.continue();
  };
  // Applies to one request: when the app tries again with the fresh list, it gets through without
  // another change in between.
  await page.route('**/custom-params/*', addPool, { times: 1 });
  await onTop(page).getByText('Jardinagem').click({ delay: 700 });
  await press(page, 'Excluir Jardinagem');
  await press(page, 'Sim');
  await expect(onTop(page)).toContainText(['Piscina', 'Item removido com sucesso']);
  await fillIn(page, 'Pesquisar ou cadastrar', 'Iluminação');
  await press(page, 'Cadastrar');
  const categories = async () =>
    ((await service.as('gil', 'GET', `${path}/custom-params?type=${type}`)) as { values: string[] }[])[0]!.values;
  // Gil's addition, Ana's removal and then her own new category must be in the list together.
  await expect.poll(async () => (await categories()).slice(-2)).toEqual(['Piscina', 'Iluminação']);
  expect(await categories()).not.toContain('Jardinagem');

  await press(page, 'Remover contato');
  await press(page, 'Salvar');
  await expect(rows(page).filter({ hasText: 'Iluminação' })).toContainText('R$ 777,70');
  // Category from Ana, value and note from Gil, and the attached file that neither of them
  // touched.
  expect(await stored()).toMatchObject({ category: 'Iluminação', value: 777.7, obs: 'Conferida', files: [expect.any(String)] });
  expect(await stored()).not.toHaveProperty('condoContact');
  await service.as('gil', 'PUT', `${path}/finance-transactions/${_id}`, { value: 6200 });
  await expect(rows(page).filter({ hasText: 'Iluminação' })).toContainText('R$ 6.200,00');
});

test('an account that is deleted meanwhile is no longer on offer, but keeps its transactions', async ({ signIn, service }) => {
  const accounts = `condos/${AURORA}/checking-accounts`;
  const page = await signIn('ana');
  // Nothing tells her phone of it.
  await page.route('**/push/stream', (route) => route.abort());
  await page.reload();
  await press(page, 'Financeiro');
  await press(page, 'Transações');
  await press(page, 'Criar transação');
  await choose(page, 'Conta:', 'Conta principal');
  const [{ _id }] = (await service.as('gil', 'GET', `${accounts}?name=Conta%20principal`)) as { _id: string }[];
  await service.as('gil', 'DELETE', `${accounts}/${_id}`);
  await fillIn(page, 'Valor*', '500');
  await tap(page, 'Categoria');
  await tap(page, 'Limpeza');
  await fillIn(page, 'Descrição', 'Limpeza da garagem');
  await press(page, 'Criar');
  await press(page, 'Ok');
  // The refused choice has been cleared, so the form asks for an account again instead of sending
  // the deleted one once more.
  await expect(onTop(page).getByRole('alert')).toHaveText('* Conta é obrigatória');
  await press(page, 'Voltar');

  await tap(page, 'Luz do Sul - Energia elétrica');
  await press(page, 'Editar transação');
  // An existing transaction still names its deleted account, and can be saved without choosing
  // another.
  await expect(onTop(page).locator('app-select-field')).toContainText('Conta principal');
  // The keyboard's key sends the form before the field has formatted its text.
  await fillIn(page, 'Valor*', '10005');
  await page.keyboard.press('Enter');
  await expect(rows(page).filter({ hasText: 'Energia elétrica' })).toHaveText(/Conta: Conta principal.*R\$ 100,05/);
});

test('a report shows the same sums by category and by contact, and on paper', async ({ signIn }) => {
  const page = await signIn('bruno');
  await press(page, 'Financeiro');
  await press(page, 'Relatórios');
  await press(page, 'Gerar relatório');
  // Looked up anew at each use, so the same locator serves both reports.
  const lines = onTop(page).locator('li');
  await expect(lines.filter({ hasText: 'Limpeza' })).toHaveText(/Limpeza\s*R\$ 895,00 - \d\.\d\d%/);
  const total = (await lines.last().textContent())!;
  await press(page, 'Voltar');
  await tap(page, 'Pago a');
  await press(page, 'Gerar relatório');
  // Appears when payments are grouped by contact, for those without one. Waiting for it makes sure
  // that the total below belongs to the second report.
  await expect(lines.filter({ hasText: 'Não definidos' })).toBeVisible();
  await expect(lines.last()).toHaveText(total);

  await press(page, 'Compartilhar');
  await expect(onTop(page).filter({ hasText: /Relatorio_financeiro_\d\d-\d\d-\d{4}_\d\dh\d\dm\d\ds\.pdf/ })).toBeVisible();
  const download = page.waitForEvent('download');
  await press(page, 'Compartilhar');
  // Latin-1 turns each byte into one character, so the binary file can be searched as text.
  const file = await readFile(await (await download).path(), 'latin1');
  // The class [^] also matches line breaks, which a plain dot would stop at.
  expect(file, 'with the chart').toMatch(/^%PDF-[^]*\/Subtype \/Image/);
});
