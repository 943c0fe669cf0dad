import { figure, median, newPhone, signIn, tile, timeFrom } from './kit.mjs';
import { MANAGER } from './large-condo.mjs';

const RUNS = 5;

/** On a phone whose processor is four times slower than this one. */
export async function measure({ url }) {
  const { page, close } = await newPhone(url, { slower: 4 });
  const opens = (name, ...element) => timeFrom('click', page, () => page.getByRole('button', { name }).last().click(), ...element);
  const back = async () => {
    await page.getByRole('button', { name: 'Voltar' }).last().click();
    await page.waitForTimeout(1000);
  };
  await signIn(page, MANAGER);
  await tile(page, 'Financeiro').click();
  await page.waitForTimeout(1000);

  const months = [];
  for (let run = 0; run < RUNS; run++) {
    if (run) await back();
    months.push(await opens('Transações', 'page-finance-transactions record-row', 'Categoria'));
  }
  figure('Month of 1,000 transactions', median(months), 'ms');
  await page.getByRole('button', { name: 'Opções' }).click();
  await page.waitForTimeout(1000);
  figure('PDF of 1,000 transactions', await opens('Gerar PDF', 'ion-action-sheet', 'Abrir'), 'ms');
  await page.getByRole('button', { name: 'Cancelar' }).click();
  await back();

  await page.getByRole('button', { name: 'Relatórios' }).click();
  await page.getByRole('button', { name: 'Data inicial:' }).click();
  const year = String(new Date().getFullYear() - 2);
  await page.locator('ion-picker-column').last().getByText(year, { exact: true }).click();
  await page.getByRole('button', { name: 'Selecionar' }).click();
  const reports = [];
  for (let run = 0; run < RUNS; run++) {
    if (run) await back();
    reports.push(await opens('Gerar relatório', 'page-finance-reports-chart .total', 'R$'));
  }
  figure('Report over 20,000 transactions', median(reports), 'ms');
  await close();
}
