/*
 * Times three jobs in one visit to the finance pages: opening a month of transactions, making its
 * PDF and drawing a report. Their order matters, as `openingTime` leaves the transactions open
 * after its last run, and the PDF is made from there.
 */
import { figure, goBack, newPhone, openingTime, signIn, tile, timeFrom } from './kit.mjs';
import { MANAGER } from './large-condo.mjs';

/** On a phone whose processor is four times slower than this one. */
export async function measure({ url }) {
  const { page, close } = await newPhone(url, { slower: 4 });
  const button = (name) => page.getByRole('button', { name }).last();
  await signIn(page, MANAGER);
  await tile(page, 'Financeiro').click();
  await page.waitForTimeout(1000);

  const month = await openingTime(page, button('Transações'), 'page-finance-transactions record-row', 'Categoria');
  figure('Month of 1,000 transactions', month, 'ms');
  await page.getByRole('button', { name: 'Opções' }).click();
  await page.waitForTimeout(1000);
  const print = () => button('Gerar PDF').click();
  figure('PDF of 1,000 transactions', await timeFrom('click', page, print, 'ion-action-sheet', 'Abrir'), 'ms');
  await page.getByRole('button', { name: 'Cancelar' }).click();
  await goBack(page);

  await page.getByRole('button', { name: 'Relatórios' }).click();
  await page.getByRole('button', { name: 'Data inicial:' }).click();
  // Moves the first day back two years, so that the report spans more than the current one: in
  // 2025 the picker's last column is set to 2023.
  const year = String(new Date().getFullYear() - 2);
  await page.locator('ion-picker-column').last().getByText(year, { exact: true }).click();
  await page.getByRole('button', { name: 'Selecionar' }).click();
  const report = await openingTime(page, button('Gerar relatório'), 'page-finance-reports-chart .total', 'R$');
  figure('Report over 20,000 transactions', report, 'ms');
  await close();
}
