/*
 * Loads the transactions that match the given filters, groups them by the chosen type, and derives
 * the total and each group's share from those groups. The PDF is built from the same groups and
 * filters together with a picture of the chart, so the document matches what the page has loaded.
 */
import { Component, computed, inject, input, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCard } from '@ionic/angular/ion-card';
import { IonContent } from '@ionic/angular/ion-content';
import { map } from 'rxjs';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { ListFrame } from '@app/components/list/list-frame';
import { injectCondo } from '@app/core/condo';
import { Loaded } from '@app/core/loaded';
import { injectPage } from '@app/core/navigation';
import { PdfExport } from '@app/core/pdf-export';
import { CurrencyPipe } from '@app/pipes/currency.pipe';
import { FinanceReportService } from '@app/services/finance-report.service';
import { FinanceTransactionService } from '@app/services/finance-transaction.service';
import { OTHERS, readable } from '@app/util/colours';
import { sumOf } from '@app/util/money';
import { ReportChart } from './report-chart';
import { FinanceReportFilters, groupsOf, reportQuery } from './report-groups';

/** What the condo's money came from or went to, as a chart, a list, and a document for the assembly. */
@Component({
  selector: 'page-finance-reports-chart',
  imports: [CurrencyPipe, Group, Header, IonButton, IonCard, IonContent, IonIcon, ListFrame, ReportChart],
  templateUrl: './finance-reports-chart-page.html',
  styleUrl: './finance-reports-chart-page.scss',
})
export class FinanceReportsChartPage {
  readonly filters = input.required<FinanceReportFilters>();
  readonly page = injectPage();

  private readonly condo = injectCondo();
  private readonly financeTransactionService = inject(FinanceTransactionService);
  private readonly pdf = inject(PdfExport);
  private readonly reports = inject(FinanceReportService);
  /**
   * Undefined as long as no chart is rendered; the report then goes out without a picture.
   */
  private readonly chart = viewChild(ReportChart);

  /**
   * The filters are read inside the loader, so each load uses the current ones, and the query and
   * the grouping share the same set.
   */
  protected readonly report = new Loaded(() => {
    const filters = this.filters();
    return this.financeTransactionService
      .getCondoFinanceTransactions(this.condo._id, reportQuery(filters))
      .pipe(map((transactions) => groupsOf(transactions, filters.type)));
  });
  /**
   * Empty until the first load has come in, which makes the total 0 as well.
   */
  protected readonly groups = computed(() => this.report.value() ?? []);
  protected readonly total = computed(() => sumOf(this.groups().map(({ value }) => value)));
  protected readonly others = OTHERS;
  protected readonly readable = readable;

  ionViewWillEnter(): void {
    void this.report.load();
  }

  /**
   * A value of 50 in a total of 200 gives '25.00%'. A total of 0 is caught first, since dividing
   * by it would give NaN or Infinity.
   */
  protected share(value: number): string {
    return this.total() ? `${((value / this.total()) * 100).toFixed(2)}%` : '0';
  }

  protected generateReport(): Promise<void> {
    const filters = this.filters();
    // The report's data is put together inside the callback, so the groups and the chart's picture
    // are taken when the export calls it. Through the spread, the accounts travel under their own
    // name as well as under checkingAccounts.
    return this.pdf.offer('Relatorio_financeiro', '', () =>
      this.reports.buildFinanceReport({
        ...filters,
        data: this.groups(),
        checkingAccounts: filters.accounts,
        condoName: this.condo.name,
        environment: 'MOBILE',
        base64Chart: this.chart()?.picture(),
      }),
    );
  }
}
