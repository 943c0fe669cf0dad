import { booleanAttribute, Component, input } from '@angular/core';
import { CurrencyPipe } from '@app/pipes/currency.pipe';

/** An amount of money: red where it's owed or spent, green otherwise. */
@Component({
  selector: 'app-amount',
  host: { '[class.spent]': 'isSpent() || value() < 0' },
  imports: [CurrencyPipe],
  template: `{{ value() | currencyPipe }}`,
  styles: `
    :host {
      color: var(--ion-color-success);
      font-weight: 600;
      font-variant-numeric: tabular-nums;
      white-space: nowrap;
    }
    :host(.spent) {
      color: var(--ion-color-danger);
    }
  `,
})
export class Amount {
  readonly value = input.required<number>();
  /** Whether the amount is an expense. The amount itself has no sign. */
  readonly isSpent = input(false, { transform: booleanAttribute });
}
