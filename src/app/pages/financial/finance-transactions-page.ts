/*
 * Shows the transactions of one month, for one account or all, and lets managers add, edit,
 * delete, mark and print them. The month and account signals are the shared state: whatever
 * changes them sets the signal first and then loads, because readMonth() takes both from the
 * signals when it builds its query. The loaded value feeds the growing rows and the PDF report.
 * Entering the page refreshes the list, so a method that leads to another page reloads by itself
 * only when month or account must change.
 */
import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { switchMap, timer } from 'rxjs';
import { AddButton } from '@app/components/add-button/add-button';
import { Amount } from '@app/components/amount/amount';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { ListFrame } from '@app/components/list/list-frame';
import { PopoverItem } from '@app/components/popover-list/popover-list.component';
import { RecordRow } from '@app/components/record-row/record-row';
import { StatusChip } from '@app/components/status-chip/status-chip';
import { Actions } from '@app/core/actions';
import { onNewDay } from '@app/core/clock';
import { injectCondo } from '@app/core/condo';
import { Dialogs } from '@app/core/dialogs';
import { follow } from '@app/core/events';
import { GrowingList } from '@app/core/growing-list';
import { Loaded } from '@app/core/loaded';
import { Navigation } from '@app/core/navigation';
import { PdfExport } from '@app/core/pdf-export';
import { SessionService } from '@app/core/session.service';
import { CheckingAccount } from '@app/models/checking-account';
import { FinanceTransaction } from '@app/models/finance-transaction';
import { isManager } from '@app/models/user';
import { MomentPipe } from '@app/pipes/moment.pipe';
import { FinanceReportService } from '@app/services/finance-report.service';
import { FinanceTransactionService } from '@app/services/finance-transaction.service';
import dayjs from '@app/util/dayjs';
import { NAME } from '@app/util/selections';
import { AccountPicker } from './account-picker';
import { injectAccounts, withDeleted } from './accounts';

/** Pause between steps from month to month before the last one is loaded (ms). */
const PAUSE = 400;

/** The incomes and expenses of a month, in one account or in all. The management records, changes and prints them. */
@Component({
  selector: 'page-finance-transactions',
  imports: [AccountPicker, AddButton, Amount, Group, Header, IonButton, IonContent, IonIcon, ListFrame, MomentPipe, RecordRow, StatusChip],
  templateUrl: './finance-transactions-page.html',
  styleUrl: './finance-transactions-page.scss',
})
export class FinanceTransactionsPage {
  private readonly actions = inject(Actions);
  private readonly condo = injectCondo();
  private readonly dialogs = inject(Dialogs);
  private readonly financeTransactionService = inject(FinanceTransactionService);
  private readonly navigation = inject(Navigation);
  private readonly pdf = inject(PdfExport);
  private readonly reports = inject(FinanceReportService);
  /**
   * Read once when the page is built; a role that changes while the page is open isn't noticed
   * here.
   */
  protected readonly isManager = isManager(inject(SessionService).user);

  /**
   * Held as the first moment of the month. Adding months to a 1st always gives another 1st,
   * whereas a 31st would be cut to the last day of a shorter month.
   */
  protected readonly month = signal(dayjs().startOf('month'));
  /** The chosen account. Without it, all accounts are shown. */
  protected readonly account = signal<CheckingAccount | undefined>(undefined);
  protected readonly accounts = injectAccounts(3);
  /**
   * A required query throws when it's read before the view exists, so it's read only on a tap, in
   * showAccountChange().
   */
  private readonly picker = viewChild.required(AccountPicker);

  /**
   * Zero except during the load() call in moveMonth(), so that the other loads start without a
   * pause.
   */
  private pause = 0;
  /**
   * The pause is taken when a load begins, but readMonth() runs only after the timer has fired,
   * even with a pause of 0. The query therefore names the month and account that stand at that
   * later moment.
   */
  protected readonly transactions = new Loaded(() => timer(this.pause).pipe(switchMap(() => this.readMonth())), 0);
  protected readonly rows = new GrowingList(computed(() => this.transactions.value() ?? []));
  protected readonly emptyText = computed(() => {
    const place = this.account() ? ` na conta ${this.account()!.name}` : '';
    return `Não há registros de transações${place} para este mês.`;
  });

  constructor() {
    follow(this.transactions, 'FINANCES-CHANGED');
    // Whoever leaves the present month open finds the new one on its first day.
    onNewDay((today, former) => {
      // Both conditions are needed. From 31 January to 1 February a page on January moves to
      // February, but one on December stays, since somebody chose it. From 30 to 31 January
      // nothing happens.
      if (!dayjs(today).isSame(former, 'month') && this.month().isSame(former, 'month')) {
        this.month.set(dayjs(today).startOf('month'));
        void this.transactions.load();
      }
    });
  }

  /**
   * Ionic calls this on every entry, also on the way back from a page pushed on top, which is how
   * edits made there reach the list. The accounts are loaded only while there are none.
   */
  ionViewWillEnter(): void {
    void this.transactions.refresh();
    if (!this.accounts.items().length) {
      void this.accounts.load();
    }
  }

  /**
   * Both ends of the period count: for March it runs from the 1st at 00:00:00.000 to the 31st at
   * 23:59:59.999. Without an account the second condition is left out altogether, rather than sent
   * empty. The order asked for is by descending date.
   */
  private readMonth() {
    const [account, month] = [this.account(), this.month()];
    return this.financeTransactionService.getCondoFinanceTransactions(this.condo._id, {
      $populate: [
        { path: 'condoContact', select: NAME },
        { path: 'createdBy', select: NAME },
        { path: 'checkingAccount', select: 'name' },
      ],
      $and: [
        { date: { $gte: month.startOf('month').toDate(), $lte: month.endOf('month').toDate() } },
        ...(account ? [{ checkingAccount: account.id }] : []),
      ],
      $sort: '-date',
    });
  }

  /**
   * Takes negative numbers for earlier months. The pause has to be set before load() and reset
   * right after it, which relies on load() calling the loader's function before it returns.
   */
  protected moveMonth(months: number): void {
    this.month.update((month) => month.add(months, 'month'));
    // Whoever goes back half a year doesn't want the months between.
    this.pause = PAUSE;
    void this.transactions.load();
    this.pause = 0;
  }

  protected showAccountChange(): void {
    void this.picker().open();
  }

  /**
   * Called without an account, it goes back to showing all of them.
   */
  protected onAccountChange(account?: CheckingAccount): void {
    this.account.set(account);
    void this.transactions.load();
  }

  /**
   * Who doesn't manage has only one thing to do with a transaction, so the choice is skipped and
   * the details open at once.
   */
  protected async onTransactionClick(transaction: FinanceTransaction): Promise<void> {
    if (!this.isManager) {
      await this.goToDetails(transaction);
      return;
    }
    await this.dialogs.sheet({
      buttons: [
        { text: 'Ver detalhes', icon: 'open-outline', handler: () => void this.goToDetails(transaction) },
        { text: 'Editar transação', icon: 'create-outline', handler: () => void this.editTransaction(transaction) },
        { text: 'Excluir transação', icon: 'trash-outline', role: 'destructive', handler: () => void this.deleteTransaction(transaction) },
        {
          text: transaction.paid ? 'Marcar como não paga' : 'Marcar como paga',
          icon: 'cash-outline',
          handler: () => void this.payUnpayTransaction(transaction),
        },
      ],
      cancel: 'Cancelar',
    });
  }

  private async goToDetails(financeTransaction: FinanceTransaction): Promise<void> {
    await this.navigation.push('FinanceTransactionDetailsPage', { financeTransaction });
  }

  /** Without a transaction, a new one. The list is read again when it comes back, and turns to where the saved one stands. */
  protected async editTransaction(financeTransaction?: FinanceTransaction): Promise<void> {
    // Nothing comes back when the form is left without saving, and then month and account stay as
    // they are.
    const saved = await this.navigation.ask('CreateFinanceTransactionPage', { financeTransaction });
    if (!saved) {
      return;
    }
    const month = dayjs(saved.date).startOf('month');
    const account = this.account();
    // With no account chosen every account is shown, so the saved transaction can't be hidden by
    // that filter.
    const isOfOther = !!account && account.id !== saved.checkingAccount;
    if (isOfOther) {
      this.account.set(undefined);
    }
    // With account A and January chosen, a transaction saved in B for 3 March leads to all
    // accounts in March. If month and account both fit, the refresh on entering is enough.
    if (isOfOther || !month.isSame(this.month(), 'month')) {
      this.month.set(month);
      await this.transactions.load();
    }
  }

  private async deleteTransaction({ id }: FinanceTransaction): Promise<void> {
    const { done } = await this.actions.run({
      confirm: { title: 'Excluir transação ', message: 'Deseja realmente apagar esta transação?', destructive: true },
      loading: '',
      request: () => this.financeTransactionService.deleteFinanceTransaction(this.condo._id, id),
      success: 'Transação removida com sucesso',
      successDuration: 2500,
      failure: { message: 'Não foi possível exluir esta transação, tente novamente' },
    });
    // Without success the list is left as it stands.
    if (done) {
      await this.transactions.refresh();
    }
  }

  private async payUnpayTransaction(transaction: FinanceTransaction): Promise<void> {
    // The old state is kept before the request, as it chooses the call and gives the new state: a
    // paid one goes to unpayTransaction and ends with paid = false.
    const { id, paid } = transaction;
    const { done } = await this.actions.run({
      loading: 'Atualizando...',
      request: () => this.financeTransactionService[paid ? 'unpayTransaction' : 'payTransaction'](this.condo._id, id),
      failure: { message: 'Não foi possível atualiza a transação, tente novamente.' },
    });
    if (done) {
      // The listed object itself is changed, which spares another reading of the month.
      transaction.paid = !paid;
    } else {
      // Perhaps only the answer got lost.
      await this.transactions.refresh();
    }
  }

  protected openPopover(event: Event): void {
    const report = new PopoverItem('Gerar PDF', () => void this.generateReport());
    void this.navigation.openPopover('PopoverListComponent', event, { popoverItems: [report] });
    this.pdf.prepare();
  }

  private generateReport(): Promise<void> {
    // With an account chosen the report names just that one; otherwise the loaded accounts are
    // completed by withDeleted() from the transactions. Lists not loaded yet count as empty.
    const [account, transactions] = [this.account(), this.transactions.value() ?? []];
    return this.pdf.offer('transacoes', 'Gerando pdf...', () =>
      this.reports.buildFinanceTransactionsReport({
        condoName: this.condo.name,
        startDate: this.month().startOf('month').toISOString(),
        endDate: this.month().endOf('month').toISOString(),
        checkingAccounts: account ? [account] : withDeleted(this.accounts.value() ?? [], transactions),
        transactions,
        environment: 'MOBILE',
      }),
    );
  }
}
