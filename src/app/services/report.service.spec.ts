/*
 * Checks the reports through what ends up in them: the text blocks and table rows of the booking
 * report, the money format, and the document that the HTML reports write. The real `ReportService`
 * runs in each case; just `window.open` is replaced, so that the written page can be queried.
 */
import { TestBed } from '@angular/core/testing';
import type { ContentTable, ContentText } from 'pdfmake/interfaces';
import { GateOccurrence } from '@app/models/occurrence';
import { Reservation, ReservationStatus } from '@app/models/reservation';
import { ReportService, ReservationReportData } from './report.service';

/**
 * `others` is spread last, so a test can override any default, even with null.
 */
const booking = (status: ReservationStatus, value?: number, others = {}) =>
  new Reservation({
    status,
    value,
    startDate: '2024-03-05T08:00:00.000Z',
    endDate: '2024-03-05T12:00:00.000Z',
    createdBy: { firstName: 'Ana', lastName: 'da Silva Souza' },
    residence: { identification: '101A' },
    reservationLocal: { name: 'Salão' },
    ...others,
  });

describe('ReportService', () => {
  const service = () => TestBed.inject(ReportService);

  it('counts the bookings of a period and sums what they bring in', () => {
    const bookings = [
      booking('APPROVED', 100),
      booking('APPROVED', 50),
      booking('PENDING', 80),
      booking('CANCELED_WITH_PENALTY', 30),
      booking('DONE', 0, { createdBy: null, residence: null, reservationLocal: null }),
    ];
    const { content } = service().buildReservationReport(new ReservationReportData('2024-03-01', '2024-03-31', bookings));
    const blocks = content as (ContentText | ContentTable)[];
    const texts = blocks.flatMap((block) => ('text' in block ? [block.text] : []));
    // Flattened rows: index 0 holds the headings, 1 to 5 the bookings in the order given, 6 the
    // total.
    const rows = blocks.flatMap((block) => ('table' in block ? (block.table?.body ?? []) : []));
    expect(texts.slice(0, 2)).toEqual([
      'Relatório de reservas de 1/03/2024 até 31/03/2024',
      'Aprovadas: 2 | Pendentes: 1 | Canceladas: 0 | Canceladas com multa: 1 | Concluídas: 1.',
    ]);
    // Of the surname "da Silva Souza" just the last word is printed.
    expect(rows[1]).toEqual(['Ana Souza', '101A', 'Salão', 'Aprovada', '05/03/24 - 08:00 até 12:00', 'R$ 100,00']);
    // Without a creator both names are empty and the space between them remains; a value of 0
    // prints as a dash.
    expect(rows[5]).toEqual([' ', '', '', 'Concluída', '05/03/24 - 08:00 até 12:00', ' - ']);
    // 100 + 50 + 30 + 0 = 180: the pending 80 is left out, while the cancellation with a fine
    // counts.
    expect(rows[6]).toEqual(['TOTAL', '', '', '', '', 'R$ 180,00']);
  });

  it('says which bookings its counts and its total leave out', () => {
    // The filter lets three of the five statuses through, so the two others must be named as left
    // out; `false` adds the note about the first 2 bookings.
    const data = new ReservationReportData('2024-03-01', '2024-03-31', [booking('APPROVED'), booking('DONE')], '', false, [
      'APPROVED',
      'CANCELED',
      'DONE',
    ]);
    const text = JSON.stringify(service().buildReservationReport(data).content);
    for (const omitted of ['Só as primeiras 2 reservas', 'Pendentes: não incluídas', 'Canceladas com multa: não incluídas'])
      expect(text).toContain(omitted);
  });

  it.each([
    ['1234567.89', 'R$ 1234.567,89'],
    ['-150.50', 'R$ 150,50'],
    ['0.00', 'R$ 0,00'],
  ])('writes %s as money', (amount, written) => expect(service().formatCurrency(amount)).toBe(written));

  it('prints what people wrote as text', () => {
    const printed = document.implementation.createHTMLDocument();
    // A detached document takes the place of the new window, so nothing opens and the result can
    // be inspected.
    vi.spyOn(window, 'open').mockReturnValue({ document: printed } as Window);
    const evil = '<img src=x onerror="alert(1)">';
    const one = (subType: string) => new GateOccurrence({ subType, title: evil, description: evil, trackingNumbers: [evil, 'BR1'] });
    // The third kind is neither a delivery nor of the other type and yields no card, hence two
    // wrappers.
    service().printOccurrences([one('DELIVERY'), one('OTHER'), one('NOISE')]);
    expect(printed.querySelectorAll('.occurrence-wrapper')).toHaveLength(2);
    expect(printed.querySelector('img')).toBeNull();
    expect(printed.body.textContent).toContain(`Código(s) de rastreio: ${evil} - BR1`);

    service().printImportReport([['1', evil, '', '529']], evil);
    expect(printed.querySelector('img')).toBeNull();
    // The leading '1' isn't printed, and the empty cell becomes '---'.
    expect(Array.from(printed.querySelectorAll('td'), ({ textContent }) => textContent)).toEqual([evil, '---', '529']);
  });
});
