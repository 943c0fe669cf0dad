import { Injectable } from '@angular/core';
import type { Column, Content, ContentText, CustomTableLayout, StyleDictionary, TableCell, TDocumentDefinitions } from 'pdfmake/interfaces';
import type { CheckingAccount } from '@app/models/checking-account';
import type { FinanceTransaction } from '@app/models/finance-transaction';
import dayjs from '@app/util/dayjs';
import { OTHERS, readable } from '@app/util/colours';
import { sumOf, writeMoney } from '@app/util/money';

type Environment = keyof typeof FinanceReportService.ENVIROMENTS;

/** What a condo's money came from or went to, each part with its share. */
export interface FinanceReportData {
  data: readonly { label: string; value: number; color?: string }[];
  condoName: string;
  /** Empty for all. */
  checkingAccounts: readonly CheckingAccount[];
  environment: Environment;
  initialDate: string;
  finalDate: string;
  direction: string;
  status: string;
  /** The chart as a PNG's data URL. */
  base64Chart?: string;
}

/** The transactions of a period. */
export interface FinanceTransactionsReportData {
  transactions: readonly FinanceTransaction[];
  /** Empty for all. */
  checkingAccounts: readonly CheckingAccount[];
  condoName: string;
  environment: Environment;
  startDate: string;
  endDate: string;
}

const SHOWN_DAY = 'DD/MM/YYYY';
const GREY = '#666666';
/** Points of a capital letter, and of the widest of all letters. */
const CAPITAL = 6;
const WIDEST = 8.2;

const STYLES: StyleDictionary = {
  header: { fontSize: 16, bold: true, alignment: 'center', margin: [0, 0, 0, 5] },
  subheader: { fontSize: 12, bold: true, alignment: 'left', margin: [0, 2, 0, 2] },
  itemsTable: { margin: [0, 5, 0, 15] },
  itemsTableHeader: { bold: true, fontSize: 9, color: 'black' },
  obs_line: { fontSize: 8, alignment: 'right', margin: [-5, 0, 0, 0] },
};

/** Strong lines around the table and at these rows of it, thin grey ones elsewhere. */
function linesOf(isStrong: (row: number, rows: number) => boolean): CustomTableLayout {
  const isEdge = (column: number, columns: number) => column === 0 || column === columns;
  return {
    hLineWidth: (row, { table }) => (isStrong(row, table.body.length) ? 2 : 1),
    hLineColor: (row, { table }) => (isStrong(row, table.body.length) ? 'black' : GREY),
    vLineWidth: (column, { table }) => (isEdge(column, table.widths!.length) ? 2 : 1),
    vLineColor: (column, { table }) => (isEdge(column, table.widths!.length) ? 'black' : GREY),
  };
}

const headings = (...texts: string[]): TableCell[] => texts.map((text) => ({ text, style: 'itemsTableHeader', alignment: 'center' }));
/** Leads from a row to its part of the chart: as a text, some colours are too light. */
const markOf = (color = OTHERS): Column => ({ canvas: [{ type: 'rect', x: 0, y: 2, w: 7, h: 7, color }], width: 12 });
/** The writer looks for a place to break after each word. Where none is needed, 1,000 rows take a fifth less without. */
const oneLine = (text: string): ContentText => ({ text, noWrap: true });
/**
 * A word that is longer than its column, such as the number of a bill, goes on in the next line: it would push the
 * other columns off the page.
 * @param width of the column, in points
 */
function wrapped(text: string, width: number): ContentText {
  if (text.length * WIDEST < width && !text.includes('\n')) {
    return oneLine(text);
  }
  const longest = Math.floor(width / CAPITAL);
  const parts = text.split(new RegExp(`(\\S{${longest},})`));
  return { text: parts.length > 1 ? parts.map((part, index) => (index % 2 ? { text: part, wordBreak: 'break-all' } : part)) : text };
}

/** A day is stored as its first moment: what is due then has until its end. */
function isOverdue(date: string | null): boolean {
  const due = dayjs(date);
  return dayjs().isAfter(due.isSame(due.startOf('day')) ? due.endOf('day') : due);
}

const period = (start: string, end: string): string => [start, end].map((day) => dayjs(day).format(SHOWN_DAY)).join(' até ');
const accountsLine = (accounts: readonly CheckingAccount[], between: string): Content => ({
  text: `Contas: ${accounts.map(({ name }) => name).join(between) || 'Todas as contas'}`,
  style: 'subheader',
});

/** The documents about a condo's money, for its assembly. */
@Injectable({ providedIn: 'root' })
export class FinanceReportService {
  static readonly ENVIROMENTS = { WEB: 'WEB', MOBILE: 'MOBILE' } as const;

  getEnvironmentString(environment: Environment): string {
    return environment === 'MOBILE' ? 'mobile' : 'web';
  }

  buildFinanceReport(report: FinanceReportData): TDocumentDefinitions {
    const { data, condoName, direction, status, initialDate, finalDate, base64Chart } = report;
    const total = sumOf(data.map(({ value }) => value));
    const share = (value: number) => (total ? `${((value / total) * 100).toFixed(2).replace('.', ',')}%` : '-');
    const situation = status === 'ALL' ? 'Pagos e não pagos' : status === 'PAID' ? 'Pagos' : 'Não pagos';
    const made = this.footerText(report.environment);
    return {
      styles: STYLES,
      footer: { text: made, alignment: 'center', margin: [0, 10] },
      content: [
        { text: `${condoName ? `${condoName} - ` : ''}Relatório financeiro`, style: 'header' },
        { text: `Tipo: ${direction === 'IN' ? 'Recebimentos' : 'Despesas'}`, style: 'subheader' },
        { text: `Situação: ${situation}`, style: 'subheader' },
        { text: `Período: ${period(initialDate, finalDate)}`, style: 'subheader' },
        accountsLine(report.checkingAccounts, ','),
        '\n',
        ...(base64Chart ? [{ image: base64Chart, width: 250, height: 250, alignment: 'center' as const }] : []),
        '\n',
        {
          style: 'itemsTable',
          layout: linesOf((row, rows) => row < 2 || row >= rows - 1),
          table: {
            widths: ['*', 85, 75],
            dontBreakRows: true,
            body: [
              headings('Identificação', 'Valor', 'Percentual'),
              ...data.map(({ label, value, color }): TableCell[] => [
                { columns: [markOf(color), { ...wrapped(label, 300), color: color && readable(color) }] },
                { text: writeMoney(value), alignment: 'right', color: GREY },
                { text: share(value), alignment: 'right', color: color && readable(color) },
              ]),
              ['Total', { text: writeMoney(total), alignment: 'right' }, { text: '100,00%', alignment: 'right' }],
            ],
          },
        },
        { text: 'Obs: Valores com percetual menor que 0,01% são considerados como 0,00%.', style: 'obs_line' },
      ],
    };
  }

  buildFinanceTransactionsReport(report: FinanceTransactionsReportData): TDocumentDefinitions {
    return {
      pageOrientation: 'landscape',
      styles: STYLES,
      footer: (page, pages) => ({
        margin: [30, 10],
        columns: [
          { text: this.footerText(report.environment), alignment: 'left' },
          { text: [{ text: String(page), italics: true }, ' de ', { text: String(pages), italics: true }], alignment: 'right' },
        ],
      }),
      content: [
        { text: report.condoName, style: 'header' },
        { text: `Relação das transações financeiras no período de ${period(report.startDate, report.endDate)}`, style: 'subheader' },
        accountsLine(report.checkingAccounts, ', '),
        {
          // The style's space below it could need a page of its own.
          margin: [0, 5, 0, 0],
          layout: linesOf((row, rows) => row < 2 || row === rows),
          table: {
            widths: [60, 55, '*', 120, 75, 80, 55],
            headerRows: 1,
            dontBreakRows: true,
            body: [
              headings('Tipo', 'Data', 'Descrição', 'Recebido de/Pago a', 'Valor', 'Categoria', 'Situação'),
              ...report.transactions.map(({ direction, date, description, condoContact, value, category, paid }): TableCell[] => [
                oneLine(direction === 'IN' ? 'Recebimento' : 'Depesa'),
                { ...oneLine(dayjs(date).format(SHOWN_DAY)), alignment: 'center' },
                wrapped(description, 240),
                wrapped(condoContact?.fullName ?? '-', 120),
                { text: writeMoney(value), alignment: 'right' },
                wrapped(category, 80),
                oneLine(paid ? 'Pago' : isOverdue(date) ? 'Em atraso' : 'Não pago'),
              ]),
            ],
          },
        },
      ],
    };
  }

  private footerText(environment: Environment): string {
    const time = dayjs().format('DD/MM/YYYY [ás] HH:mm:ss');
    return `Gerado através do Moradix ${this.getEnvironmentString(environment)} em ${time}.`;
  }
}
