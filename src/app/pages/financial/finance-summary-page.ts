/*
 * Brings together three loads: the accounts, this month's transactions, and what is unpaid up to
 * the end of today. The balance, the forecast and the two unpaid lists are computed from them. The
 * month depends on the accounts: an effect refreshes it when their value changes, so initData
 * never asks for it directly. The chosen accounts narrow the balance and the forecast but not the
 * unpaid lists. A late action, a new day or a transaction saved from here calls initData(true),
 * which asks for accounts and unpaid again whatever is already there.
 */
import { Component, computed, effect, inject, linkedSignal, untracked, viewChild } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { Amount } from '@app/components/amount/amount';
import { IonIcon } from '@app/components/ion-icon';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { LoadingMore } from '@app/components/list/loading-more';
import { PageState } from '@app/components/list/page-state';
import { ProgressBarComponent } from '@app/components/progress-bar/progress-bar.component';
import { RecordRow } from '@app/components/record-row/record-row';
import { refreshAfterLateActions } from '@app/core/actions';
import { injectNow, onNewDay } from '@app/core/clock';
import { injectCondo } from '@app/core/condo';
import { Dialogs } from '@app/core/dialogs';
import { follow } from '@app/core/events';
import { GrowingList } from '@app/core/growing-list';
import { Loaded } from '@app/core/loaded';
import { Navigation } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';
import { NearDirective } from '@app/directives/near.directive';
import { CheckingAccount } from '@app/models/checking-account';
import { FinanceDirection, FinanceTransaction } from '@app/models/finance-transaction';
import { isManager } from '@app/models/user';
import { CurrencyPipe } from '@app/pipes/currency.pipe';
import { FinanceTransactionService } from '@app/services/finance-transaction.service';
import dayjs from '@app/util/dayjs';
import { sumOf } from '@app/util/money';
import { NAME } from '@app/util/selections';
import { injectAccounts, injectBalances, withoutAccounts } from './accounts';
import { DueTransaction } from './due-transaction';

const ACCOUNT = { path: 'checkingAccount', select: 'name' };

/** The condo's money at a glance: what there is, what this month brings and takes, and what should be paid by now. */
@Component({
  selector: 'finance-summary-page',
  imports: [
    Amount,
    CurrencyPipe,
    DueTransaction,
    Group,
    Header,
    IonContent,
    IonIcon,
    IonSelect,
    IonSelectOption,
    IonSpinner,
    LoadingMore,
    NearDirective,
    PageState,
    ProgressBarComponent,
    RecordRow,
  ],
  templateUrl: './finance-summary-page.html',
  styleUrl: './finance-summary-page.scss',
})
export class FinanceSummaryPage {
  private readonly dialogs = inject(Dialogs);
  private readonly financeTransactionService = inject(FinanceTransactionService);
  private readonly navigation = inject(Navigation);
  private readonly isManager = isManager(inject(SessionService).user);
  protected readonly condo = injectCondo();

  protected readonly accounts = injectAccounts();
  protected readonly balances = injectBalances(this.accounts);
  /** The transactions of the present month. */
  protected readonly month = new Loaded(() => {
    // Worked out at each request, so a page left open past the end of a month asks for the new
    // month at its next refresh.
    const [$gte, $lte] = [dayjs().startOf('month').toDate(), dayjs().endOf('month').toDate()];
    const $and = [{ date: { $gte } }, { date: { $lte } }];
    return this.financeTransactionService.getCondoFinanceTransactions(this.condo._id, { $populate: [ACCOUNT], $and });
  }, 0);
  /**
   * The computed below reduces this to the start of its day. What builds on it is therefore
   * recomputed when the day changes, and not at each tick of the clock.
   */
  private readonly now = injectNow();
  /** Its first moment. */
  private readonly today = computed(() => dayjs(this.now()).startOf('day').valueOf());
  /** What should be paid by the end of today. */
  protected readonly unpaid = new Loaded(() =>
    this.financeTransactionService.getCondoFinanceTransactions(this.condo._id, {
      $populate: [ACCOUNT, { path: 'condoContact', select: NAME }],
      $and: [{ date: { $lte: dayjs(this.today()).endOf('day').toDate() } }, { paid: false }],
      $sort: '-date',
    }),
  );
  /**
   * The two lists split the unpaid transactions at the start of today, so each one lands in
   * exactly one of them: 00:00 today belongs here, 23:59 yesterday is expired.
   */
  protected readonly todayTransactions = computed(() =>
    (this.unpaid.value() ?? []).filter(({ date }) => !dayjs(date).isBefore(this.today())),
  );
  protected readonly expiredTransactions = computed(() =>
    (this.unpaid.value() ?? []).filter(({ date }) => dayjs(date).isBefore(this.today())),
  );

  protected readonly expiredRows = new GrowingList(this.expiredTransactions);

  /** All of them, until somebody chooses. */
  protected readonly selectedAccounts = linkedSignal<readonly CheckingAccount[], readonly CheckingAccount[]>({
    source: () => this.accounts.value() ?? [],
    // Equal lengths mean that all accounts were chosen, and then all new ones are too: A and B
    // become A, B and D when D appears. This also covers the first load, where 0 of 0 were chosen.
    // After a partial choice, A and B of three, a refresh without B leaves A. The accounts come
    // from the new list, so their balances are the fresh ones.
    computation: (accounts, before) =>
      !before || before.value.length === before.source.length
        ? accounts
        : accounts.filter(({ id }) => before.value.some((chosen) => chosen.id === id)),
  });
  /**
   * An account without a balance counts as 0.
   */
  protected readonly currentBalance = computed(() => sumOf(this.selectedAccounts().map(({ balance = 0 }) => balance)));
  protected readonly accountsLine = computed(() => {
    const [all, selected] = [this.accounts.items().length, this.selectedAccounts()];
    // Compared before the names are joined, so that a condo without accounts gets 'Nenhuma conta',
    // while none chosen out of three ends at 'Nenhuma conta selecionada'.
    if (selected.length === all) {
      return all ? 'Todas as contas' : 'Nenhuma conta';
    }
    return selected.map(({ name }) => name).join(', ') || 'Nenhuma conta selecionada';
  });
  protected readonly forecast = computed(() => [
    { title: 'Recebimentos', colour: 'var(--app-status-green)', ...this.forecastOf('IN') },
    { title: 'Despesas', colour: 'var(--app-status-red)', ...this.forecastOf('OUT') },
  ]);
  protected readonly selectedIds = computed(() => this.selectedAccounts().map(({ id }) => id));
  private readonly accountSelect = viewChild(IonSelect);

  constructor() {
    effect(() => {
      if (this.accounts.value()) {
        // Untracked, because signals read inside the refresh would otherwise become triggers of
        // this effect as well and could start it again.
        untracked(() => void this.month.refresh());
      }
    });
    follow(this.unpaid, 'FINANCES-CHANGED');
    refreshAfterLateActions(() => this.initData(true));
    // Whoever leaves the page open finds the new day in the morning.
    onNewDay(() => this.initData(true));
  }

  ionViewWillEnter(): void {
    this.initData();
  }

  /** Loads what isn't there yet. */
  protected initData(all = false): void {
    // On a plain entry, accounts that are there and had no error are kept. A refresh that brings a
    // new value also sets off the month's refresh through the effect.
    if (all || !this.accounts.items().length || this.accounts.status.isError()) {
      void this.accounts.refresh();
    }
    // The test is on the expired ones, so a condo with nothing overdue asks again at each entry,
    // even if something is due today.
    if (all || !this.expiredTransactions().length || this.unpaid.status.isError()) {
      void this.unpaid.refresh();
    }
  }

  /** What the month brings or takes in the chosen accounts, and how much of it is paid. */
  private forecastOf(direction: FinanceDirection) {
    const selected = new Set(this.selectedIds());
    // What went over an account that was deleted since belongs to the month as well, as in the reports.
    const isAll = selected.size === this.accounts.items().length;
    // Once all accounts are chosen, a transaction's account isn't looked at, so one without any
    // account counts too.
    const isCounted = ({ checkingAccount }: FinanceTransaction) => isAll || selected.has(checkingAccount?.id ?? '');
    const transactions = (this.month.value() ?? []).filter((one) => one.direction === direction && isCounted(one));
    const expected = sumOf(transactions.map(({ value }) => value));
    const current = sumOf(transactions.filter(({ paid }) => paid).map(({ value }) => value));
    // With 200 expected and 150 of it paid, progress is 75. An expected sum of 0 is returned as it
    // is, which avoids a division that would give NaN.
    return { expected, current, progress: expected && (current / expected) * 100 };
  }

  protected selectAccounts(): void {
    if (this.accounts.items().length) {
      // The select is opened from code, and not at all while it isn't rendered. Without accounts
      // there would be nothing to pick, hence the alert below.
      void this.accountSelect()?.open();
      return;
    }
    void this.dialogs.alert(withoutAccounts(this.condo, '.'));
  }

  /**
   * Filters the loaded accounts by id, so the choice keeps their order and an unknown id drops
   * out. Picking all of them by hand counts as all again, and accounts added later will then join.
   */
  protected onAccountChange(ids: string[]): void {
    this.selectedAccounts.set((this.accounts.value() ?? []).filter(({ id }) => ids.includes(id)));
  }

  protected async goToTransactionDetails(financeTransaction: FinanceTransaction): Promise<void> {
    // Managers get the form, the others the details. The form is asked for an answer, and one
    // closed without a result changes nothing here, so the refresh is skipped.
    if (!this.isManager) {
      await this.navigation.push('FinanceTransactionDetailsPage', { financeTransaction });
    } else if (await this.navigation.ask('CreateFinanceTransactionPage', { financeTransaction })) {
      this.initData(true);
    }
  }
}
