/*
 * Collects period, direction, status, grouping and account for a report and hands them to the
 * chart page as one filters object. Nothing is loaded here but the accounts to choose from.
 * Submitting checks the order of the two dates first and goes no further than a toast if they are
 * reversed.
 */
import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCard } from '@ionic/angular/ion-card';
import { IonContent } from '@ionic/angular/ion-content';
import { ChoiceButtons } from '@app/components/form/choice-buttons';
import { DateField } from '@app/components/form/date-field';
import { Choice } from '@app/components/form/select-field';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { Dialogs } from '@app/core/dialogs';
import { Navigation } from '@app/core/navigation';
import { CheckingAccount } from '@app/models/checking-account';
import { FinanceDirection } from '@app/models/finance-transaction';
import { DAY } from '@app/util/dates';
import dayjs from '@app/util/dayjs';
import { AccountPicker } from './account-picker';
import { injectAccounts } from './accounts';
import type { FinanceReportFilters } from './report-groups';

/**
 * nonNullable keeps null out of the value's type and makes a reset return to the initial value, so
 * submit can pass the values on unchecked.
 */
const control = <T>(value: T) => new FormControl(value, { nonNullable: true });

/** What a report about the condo's money is to tell of; at first, of this month's expenses. */
@Component({
  selector: 'page-finance-reports',
  imports: [AccountPicker, ChoiceButtons, DateField, Header, IonButton, IonCard, IonContent, IonIcon],
  templateUrl: './finance-reports-page.html',
  styleUrl: './finance-reports-page.scss',
})
export class FinanceReportsPage {
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(Navigation);

  protected readonly initialDate = control(dayjs().startOf('month').format(DAY));
  protected readonly finalDate = control(dayjs().endOf('month').format(DAY));
  protected readonly maxDate = dayjs().add(10, 'year').format(DAY);

  protected readonly direction = control<FinanceDirection>('OUT');
  protected readonly directions: Choice<FinanceDirection>[] = [
    { value: 'IN', label: 'Recebimentos' },
    { value: 'OUT', label: 'Despesas' },
  ];
  protected readonly status = control<FinanceReportFilters['status']>('ALL');
  protected readonly statuses: Choice<FinanceReportFilters['status']>[] = [
    { value: 'ALL', label: 'Todos' },
    { value: 'PAID', label: 'Pagos' },
    { value: 'NOT_PAID', label: 'Não pagos' },
  ];
  protected readonly type = control<FinanceReportFilters['type']>('CATEGORY');
  /**
   * Has no value until the direction first changes. The label below then falls to 'Pago a', which
   * fits the initial 'OUT'; with 'IN' as the initial direction it would be wrong until the first
   * change.
   */
  private readonly chosenDirection = toSignal(this.direction.valueChanges);
  protected readonly types = computed((): Choice<FinanceReportFilters['type']>[] => [
    { value: 'CATEGORY', label: 'Por categoria' },
    { value: 'CONDO_CONTACT', label: this.chosenDirection() === 'IN' ? 'Recebido de' : 'Pago a' },
  ]);

  protected readonly accounts = injectAccounts();
  /** The chosen account. Without it, all accounts are shown. */
  protected readonly account = signal<CheckingAccount | undefined>(undefined);
  /**
   * A required query throws when it is read before the picker is rendered, so it is read on a
   * user's action and not during construction.
   */
  private readonly picker = viewChild.required(AccountPicker);

  protected showAccountChange(): void {
    void this.picker().open();
  }

  protected async submit(): Promise<void> {
    // The bounds are widened to whole days, so the same day in both fields is a valid period of
    // one day, and what happened late on the last day is still inside.
    const start = dayjs(this.initialDate.value).startOf('day');
    const end = dayjs(this.finalDate.value).endOf('day');
    // A start on the 10th with an end on the 9th stops here, before anything is pushed.
    if (start.isAfter(end)) {
      await this.dialogs.toast('Data inicial não pode ser maior que a data final', 2500);
      return;
    }
    // No chosen account becomes an empty array below, which stands for all accounts. The dates go
    // out in UTC: in a zone three hours behind it, a day that starts at 00:00 is sent as 03:00Z.
    const account = this.account();
    await this.navigation.push('FinanceReportsChartPage', {
      filters: {
        status: this.status.value,
        direction: this.direction.value,
        type: this.type.value,
        initialDate: start.toISOString(),
        finalDate: end.toISOString(),
        accounts: account ? [account] : [],
      },
    });
  }
}
