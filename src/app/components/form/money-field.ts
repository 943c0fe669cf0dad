import { Component, input } from '@angular/core';
import { FormControl } from '@angular/forms';
import { formatTypedMoney } from '@app/util/money';
import { ErrorTexts } from './errors';
import { Field } from './field';

/** An amount of money as people type it: its digits are centavos. `amountIn` reads what its control holds. */
@Component({
  selector: 'app-money-field',
  imports: [Field],
  template: `
    <app-field
      type="tel"
      [label]="label()"
      [placeholder]="placeholder()"
      [errors]="errors()"
      [mask]="mask"
      [maxlength]="maxlength()"
      [control]="control()"
    />
  `,
  styles: `
    :host {
      display: block;
    }
  `,
})
export class MoneyField {
  readonly control = input.required<FormControl<string>>();
  readonly label = input('');
  readonly placeholder = input('R$ 0,00');
  readonly errors = input<ErrorTexts>({});
  readonly maxlength = input<number>();

  protected readonly mask = formatTypedMoney;
}
