/*
 * Shows one transaction as a row with date, account and amount under a heading projected by the
 * parent, and passes the row's opening on to that parent.
 */
import { Component, input, output } from '@angular/core';
import { Amount } from '@app/components/amount/amount';
import { RecordRow } from '@app/components/record-row/record-row';
import { FinanceTransaction } from '@app/models/finance-transaction';
import { MomentPipe } from '@app/pipes/moment.pipe';

/** A transaction that should be paid by now: its heading stands inside. */
@Component({
  selector: 'due-transaction',
  imports: [Amount, MomentPipe, RecordRow],
  template: `
    @let one = transaction();
    <record-row [canOpen]="true" [hasArrow]="false" (open)="open.emit()">
      <strong><ng-content /></strong>
      <span>{{ one.date | moment: 'DD/MM/YYYY - dddd' }}</span>
      <span>Conta: {{ one.checkingAccount?.name }}</span>
      <app-amount aside [value]="one.value" [isSpent]="one.isOutTransaction()" />
    </record-row>
  `,
  styles: `
    :host {
      display: block;
    }
  `,
})
export class DueTransaction {
  /**
   * The template reads it without a fallback, so the parent has to bind it. A transaction without
   * an account is fine: the name then stays blank.
   */
  readonly transaction = input.required<FinanceTransaction>();
  /**
   * Carries no value, since the parent knows which transaction it bound to this row.
   */
  readonly open = output();
}
