/*
 * Checks the two finance documents by their definitions, without drawing a PDF. `linesOf` gathers
 * the texts above and below the tables and `rowsOf` the table cells as plain strings, so the
 * expectations hold what a reader sees and not the styling. The service is made with `new`, as it
 * needs no injected parts.
 */
import type { ContentTable, ContentText, TDocumentDefinitions } from 'pdfmake/interfaces';
import { CheckingAccount } from '@app/models/checking-account';
import { FinanceTransaction } from '@app/models/finance-transaction';
import dayjs from '@app/util/dayjs';
import { FinanceReportData, FinanceReportService } from './finance-report.service';

const service = new FinanceReportService();
/**
 * Boils a cell down to its text: a string stays, columns yield the last one, since the coloured
 * mark comes first, and a text in several parts is joined.
 */
const plain = (cell: unknown): unknown => {
  const { columns, text } = cell as { columns?: unknown[]; text?: unknown };
  return typeof cell === 'string' ? cell : columns ? plain(columns.at(-1)) : [text].flat().map(plain).join('');
};
const rowsOf = ({ content }: TDocumentDefinitions) =>
  (content as ContentTable[]).flatMap(({ table }) => table?.body.map((row) => row.map(plain)) ?? []);
/**
 * Tables and bare line breaks have no `text`, so they drop out here.
 */
const linesOf = ({ content }: TDocumentDefinitions) => (content as ContentText[]).flatMap(({ text }) => text ?? []);

const accounts = ['A', 'B'].map((name) => new CheckingAccount({ _id: name, name }));
const [start, end] = ['2024-03-01', '2024-03-31'].map((day) => dayjs(day).toISOString());
const report = (values: Partial<FinanceReportData>) =>
  service.buildFinanceReport({
    data: [],
    condoName: '',
    checkingAccounts: [],
    environment: 'MOBILE',
    initialDate: start,
    finalDate: end,
    direction: 'OUT',
    status: 'ALL',
    ...values,
  });

it('prints the parts of a sum with their shares', () => {
  // The raw sum is 40.004, of which 30 would be 74,99%; the expected 75,00% needs the total
  // rounded to 40. The last value prints as R$ 0,00 but still has a share, 0.004 / 40 = 0,01%.
  const data = [30, 9.9, 0.1, 0.004].map((value, index) => ({ label: `${index}`, value }));
  const document = report({ data, condoName: 'Aurora', checkingAccounts: accounts });
  expect(linesOf(document).slice(0, 5)).toEqual([
    'Aurora - Relatório financeiro',
    'Tipo: Despesas',
    'Situação: Pagos e não pagos',
    'Período: 01/03/2024 até 31/03/2024',
    'Contas: A,B',
  ]);
  expect(rowsOf(document)).toEqual([
    ['Identificação', 'Valor', 'Percentual'],
    ['0', 'R$ 30,00', '75,00%'],
    ['1', 'R$ 9,90', '24,75%'],
    ['2', 'R$ 0,10', '0,25%'],
    ['3', 'R$ 0,00', '0,01%'],
    ['Total', 'R$ 40,00', '100,00%'],
  ]);
  // With a total of zero no share can be divided out, so the row shows a dash, while the total
  // row's 100,00% is fixed text.
  const nothing = report({ data: [{ label: 'Luz', value: 0 }], direction: 'IN', status: 'NOT_PAID' });
  expect(linesOf(nothing).slice(0, 3)).toEqual(['Relatório financeiro', 'Tipo: Recebimentos', 'Situação: Não pagos']);
  expect(rowsOf(nothing).slice(1)).toEqual([
    ['Luz', 'R$ 0,00', '-'],
    ['Total', 'R$ 0,00', '100,00%'],
  ]);
});

it('prints the transactions of a period, and says which are overdue', () => {
  const minutesFromNow = (minutes: number) => dayjs().add(minutes, 'minute').toISOString();
  const bill = { direction: 'OUT', description: 'Conta', category: 'Luz', value: 1234567.89 };
  // One case for each outcome: due a minute ago, due tomorrow, due today as a stored day, which
  // has until its end, and long past but paid, where `paid` is looked at before the date.
  const transactions = [
    { ...bill, date: minutesFromNow(-1), condoContact: { firstName: 'Luz', lastName: 'do Sul' } },
    { ...bill, date: minutesFromNow(1440) },
    { ...bill, date: dayjs().startOf('day').toISOString() },
    { ...bill, date: start, paid: true, direction: 'IN' },
  ].map((values) => new FinanceTransaction(values));
  const document = service.buildFinanceTransactionsReport({
    transactions,
    checkingAccounts: accounts,
    condoName: 'Aurora',
    environment: 'MOBILE',
    startDate: start,
    endDate: end,
  });
  expect(linesOf(document)).toEqual([
    'Aurora',
    'Relação das transações financeiras no período de 01/03/2024 até 31/03/2024',
    'Contas: A, B',
  ]);
  // The first two dates depend on the moment of the run, so just their type is checked.
  expect(rowsOf(document).slice(1)).toEqual([
    ['Depesa', expect.any(String), 'Conta', 'Luz do Sul', 'R$ 1234.567,89', 'Luz', 'Em atraso'],
    ['Depesa', expect.any(String), 'Conta', '-', 'R$ 1234.567,89', 'Luz', 'Não pago'],
    ['Depesa', dayjs().format('DD/MM/YYYY'), 'Conta', '-', 'R$ 1234.567,89', 'Luz', 'Não pago'],
    ['Recebimento', '01/03/2024', 'Conta', '-', 'R$ 1234.567,89', 'Luz', 'Pago'],
  ]);
});
