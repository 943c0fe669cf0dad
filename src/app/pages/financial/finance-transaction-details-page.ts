/*
 * Shows one transaction's details and, if it has files, loads these separately once the page has
 * been entered. A page opened without a transaction raises an alert whose button closes it again.
 * The file load depends on the transaction being there, so it is started only after that check.
 */
import { Component, inject, input, OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { Fact } from '@app/components/facts/fact';
import { Files } from '@app/components/files/files';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { PageState } from '@app/components/list/page-state';
import { SeparatorComponent } from '@app/components/separator/separator.component';
import { injectCondo } from '@app/core/condo';
import { Dialogs } from '@app/core/dialogs';
import { Loaded } from '@app/core/loaded';
import { injectPage } from '@app/core/navigation';
import { FinanceTransaction } from '@app/models/finance-transaction';
import { CurrencyPipe } from '@app/pipes/currency.pipe';
import { MomentPipe } from '@app/pipes/moment.pipe';
import { FinanceTransactionService } from '@app/services/finance-transaction.service';

/** All that is known of a transaction, for those who only look on as well. */
@Component({
  selector: 'finance-transaction-detail-page',
  imports: [CurrencyPipe, Fact, Files, Group, Header, IonContent, MomentPipe, PageState, SeparatorComponent],
  templateUrl: './finance-transaction-details-page.html',
  styles: `
    /* Right below the fields: further down nobody sees it. */
    app-page-state {
      min-height: 0;
    }
    app-files {
      display: block;
      max-width: var(--app-width);
      margin: 0 auto;
      padding: 0 var(--app-space-4) var(--app-space-4);
    }
  `,
})
export class FinanceTransactionDetailsPage implements OnInit {
  /**
   * Optional, so a navigation that passes nothing still builds the page and ends in the alert of
   * ngOnInit instead of an error.
   */
  readonly financeTransaction = input<FinanceTransaction>();
  private readonly page = injectPage();

  private readonly condo = injectCondo();
  private readonly dialogs = inject(Dialogs);
  private readonly transactionService = inject(FinanceTransactionService);

  /**
   * The assertion holds because the load is started in ionViewDidEnter, where a missing
   * transaction is ruled out first. Another caller would have to do the same, or reading the id
   * would throw.
   */
  protected readonly files = new Loaded(() => this.transactionService.getFiles(this.condo._id, this.financeTransaction()!.id), 0);

  ngOnInit(): void {
    if (!this.financeTransaction()) {
      // The page stays behind the alert until the button is pressed; it is the handler that closes
      // it.
      void this.dialogs.alert({
        title: 'Falha na navegação',
        message: 'Não foi encontrado uma transação para visualizar os detalhes, tente novamente',
        buttons: [{ text: 'Ok', handler: () => void this.page.close() }],
      });
    }
  }

  ionViewDidEnter(): void {
    // Runs each time the page is entered. Files that were loaded successfully aren't fetched
    // again, a failed load gets another try, and a transaction without files makes no request.
    if (this.financeTransaction()?.files.length && !this.files.status.isSuccess()) {
      void this.files.load();
    }
  }
}
