/*
 * Produces paper output in two ways. For bookings it returns a pdfmake definition and leaves the
 * rendering to the caller. For gate occurrences and import results it assembles HTML from strings,
 * with `item` nested in `row` and `row` in `card`, and `print` writes the result to a new window.
 * Record text is converted by `asMarkup` where it is inserted, so the outer helpers expect
 * finished markup and must not convert it again.
 */
import { inject, Injectable } from '@angular/core';
import type { TDocumentDefinitions } from 'pdfmake/interfaces';
import type { GateOccurrence } from '@app/models/occurrence';
import { Reservation, ReservationStatus } from '@app/models/reservation';
import { SessionService } from '@app/core/session.service';
import dayjs from '@app/util/dayjs';
import { sumOf } from '@app/util/money';
import { asMarkup } from '@app/util/texts';
import { UtilService } from './util.service';

/**
 * This order is also the order of the counts and of the notes on omitted statuses in the report.
 */
const COUNTED: readonly ReservationStatus[] = ['APPROVED', 'PENDING', 'CANCELED', 'CANCELED_WITH_PENALTY', 'DONE'];

/** What the report of bookings tells of. */
export class ReservationReportData {
  constructor(
    readonly initialDate: string,
    readonly finalDate: string,
    readonly reservations: readonly Reservation[],
    readonly condoName = '',
    /** Whether all bookings that the filter finds are among them. */
    readonly isWhole = true,
    /** The statuses that the filter lets through. */
    readonly statuses: readonly string[] = COUNTED,
  ) {}
}

const BLANK_DATE = '_____/_____/_______';

/** The documents that the condo's staff print. */
@Injectable({ providedIn: 'root' })
export class ReportService {
  private readonly util = inject(UtilService);
  private readonly session = inject(SessionService);

  buildReservationReport({
    initialDate,
    finalDate,
    reservations,
    condoName,
    isWhole,
    statuses,
  }: ReservationReportData): TDocumentDefinitions {
    // '2024-03-01' and '2024-03-31' become '1/03/2024 até 31/03/2024'.
    const period = [initialDate, finalDate].map((day) => dayjs(day).format('D/MM/YYYY')).join(' até ');
    const title = `Relatório de reservas de ${period}`;
    // A status without bookings is still listed, with 0.
    const counts = COUNTED.map(
      (code) => `${Reservation.STATUS_PLURAL[code]}: ${reservations.filter(({ status }) => status === code).length}`,
    );
    // Pending bookings appear in the table and in the counts but not in the total. With 100 and 50
    // approved, 80 pending and 30 for a cancellation with a fine, the total is 180.
    const counted = reservations.filter((reservation) => reservation.isApproved() || reservation.isDone() || reservation.isCanceled());
    // A missing value gives NaN, which would spoil the whole sum, so it counts as 0.
    const total = sumOf(counted.map(({ value }) => Number(value) || 0));
    // Whoever has the paper alone would take its counts and its total for those of the whole period.
    const omissions = COUNTED.filter((code) => !statuses.includes(code)).map(
      (code) => `${Reservation.STATUS_PLURAL[code]}: não incluídas pelo filtro.`,
    );
    // The list was loaded just in part, so the number of bookings at hand is named as the limit of
    // the report.
    if (!isWhole) {
      omissions.push(`Só as primeiras ${reservations.length} reservas estão incluídas. Para incluir todas, role a lista até o fim.`);
    }
    const headings = ['Reservado por', 'Residência', 'Local', 'Status', 'Data', 'Valor'];
    // pdfmake needs as many cells in a row as there are widths. The six widths, the headings, the
    // cells of `rowOf` and the padded total row must therefore change together. An empty
    // `condoName` leaves its block out altogether.
    return {
      info: { title },
      content: [
        ...(condoName ? [{ text: condoName, fontSize: 16, bold: true, marginBottom: 10 }] : []),
        { text: title, fontSize: 13, marginBottom: 5 },
        { text: `${counts.join(' | ')}.`, fontSize: 11, margin: [0, 10, 0, 5] },
        ...omissions.map((text) => ({ text, bold: true, marginBottom: 5 })),
        {
          layout: 'lightHorizontalLines',
          table: {
            widths: ['*', 85, 75, 45, 130, 50],
            headerRows: 1,
            body: [
              headings.map((text) => ({ text, bold: true })),
              ...reservations.map((reservation) => this.rowOf(reservation)),
              ['TOTAL', '', '', '', '', this.formatCurrency(total.toFixed(2))],
            ],
          },
          margin: [0, 5, 0, 15],
        },
        {
          text: 'Obs: Os valores contabilizados são referentes às reservas aprovadas, canceladas e já concluídas contidas neste relatório.',
          fontSize: 8,
          alignment: 'right',
        },
      ],
    };
  }

  private rowOf({ createdBy, unit, localName, statusLabel = '', reservationDate, value }: Reservation): string[] {
    // `createdBy` may be null, which a default in the parameter list would not catch. Then both
    // names are empty and the cell holds a single space.
    const { firstName = '', lastName = '' } = createdBy ?? {};
    // These cells follow the order of the headings in `buildReservationReport`. A value of 0 or
    // none prints as a dash, not as an amount.
    return [
      `${firstName} ${lastName.split(' ').at(-1)}`,
      unit,
      localName,
      statusLabel,
      reservationDate,
      value ? this.formatCurrency(Number(value).toFixed(2)) : ' - ',
    ];
  }

  /** The amount of a text with two decimals. */
  formatCurrency(text = ''): string {
    // The minus sign is dropped before formatting, so '-150.50' prints like '150.50'. The callers
    // here pass the result of `toFixed(2)`.
    return this.util.formatCurrency(text.replace('-', ''));
  }

  /** Prints a card for each parcel and note of the gate, to be signed by hand. */
  printOccurrences(occurrences: readonly GateOccurrence[]): void {
    // The window is opened even if no occurrence yields a card.
    print(`<div class="occurrence-report-print">${occurrences.map((one) => this.buildCard(one)).join('')}</div>`, 800, 600);
  }

  buildCard(occurrence: GateOccurrence): string {
    if (occurrence.isDeliveryType()) {
      return this.generateDeliveryCard(occurrence);
    }
    // Any other kind of occurrence gives an empty string and so takes no room on the paper.
    return occurrence.isOtherType() ? this.generateOtherCard(occurrence) : '';
  }

  generateDeliveryCard({ title, protocol, sendTo, trackingNumbers }: GateOccurrence): string {
    // The underscores are blanks to be filled in by hand; recipient, dates and collector are not
    // taken from the record.
    return card(
      title,
      row(item('Protocolo: ', protocol)),
      row(item('Destinatário:', '_'.repeat(36)), item('Residência:', sendTo)),
      row(item('Data de recebimento:', BLANK_DATE), item('Data de entrega:', BLANK_DATE)),
      row(item('Código(s) de rastreio:', trackingNumbers.join(' - '))),
      row(item('Retirado por:', '_'.repeat(47))),
    );
  }

  generateOtherCard({ title, protocol, sendTo, description }: GateOccurrence): string {
    return card(
      title,
      row(item('Protocolo: ', protocol)),
      row(item('Residência:', sendTo), item('Data ', BLANK_DATE)),
      row(item('Título:', title)),
      row(item('Descrição:', description)),
    );
  }

  /** @param lines the cells of each, the first of which isn't printed */
  printImportReport(lines: readonly (readonly string[])[], title: string): void {
    // The condo's own word for itself, used in a heading and in the title; it is empty without a
    // user or a default condo.
    const place = this.session.user?.defaultCondo?.words.condo.singular ?? '';
    const headings = ['Nome', 'E-mail', 'CPF', 'Telefone', `Perfil no ${place}`, 'É proprietário?', 'É condômino?', 'Tipo da Residência'];
    // Twelve headings in all, standing over the second to thirteenth cell of a line; a new column
    // needs its heading at the matching place.
    headings.push('Número', 'Bloco', 'Rua', 'CEP');
    print(
      `<div class="import-report-print">
        <h1 class="report-title">${asMarkup(`Relatório de importação de usuários no ${place} ${title}`)}</h1>
        <table class="report-table">
          <tr>${headings.map((heading) => `<th>${asMarkup(heading)}</th>`).join('')}</tr>
          ${lines.map(([, ...cells]) => this.buildImportReportLine(cells)).join('')}
        </table>
      </div>`,
      1000,
      800,
    );
  }

  buildImportReportLine(cells: readonly string[]): string {
    // An empty cell is printed as '---', so that a gap in the imported data shows.
    return `<tr class="report-table">${cells.map((cell) => `<td>${asMarkup(cell || '---')}</td>`).join('')}</tr>`;
  }
}

/**
 * `title` goes in as it is and must be a fixed label; just `text` is converted, so record data
 * belongs there.
 */
const item = (title: string, text: string): string =>
  `<div class="item"><span class="item-title">${title}</span> <span>${asMarkup(text)}</span></div>`;

const row = (...items: string[]): string => `<div class="row">${items.join('')}</div>`;

/**
 * `title` is plain text and converted here, whereas `rows` must already be markup from `row`.
 */
const card = (title: string, ...rows: string[]): string =>
  `<div class="occurrence-wrapper">
    <div class="card-title">${asMarkup(title)}</div>
    ${rows.join('')}
    <div class="signature">${'_'.repeat(71)}<div>Assinatura</div></div>
    <div class="cut-line"></div>
  </div>`;

/** Opens a window with a document that prints itself. */
function print(content: string, width: number, height: number): void {
  // The browser may refuse the window and return null; the calls below then do nothing, and nobody
  // is told.
  const opened = window.open('', '_blank', `width=${width},height=${height}`);
  opened?.document.write(
    `<!doctype html>
    <html lang="pt-BR">
      <head><meta charset="utf-8"><title>Impressão</title><link rel="stylesheet" href="assets/css/reports.css"></head>
      <body onload="window.print()">${content}</body>
    </html>`,
  );
  // Ends the written document. Until then the page counts as loading, so its `onload`, which
  // starts the printing, would not run.
  opened?.document.close();
}
