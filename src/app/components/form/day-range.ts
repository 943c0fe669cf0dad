import { Component, input } from '@angular/core';
import { FormControl } from '@angular/forms';
import { DateField } from './date-field';

/** Whichever of the two days is moved past the other one takes it along. For controls that live as long as the page. */
export function keepInOrder(start: FormControl<string>, end: FormControl<string>): void {
  start.valueChanges.subscribe((day) => day > end.value && end.setValue(day));
  end.valueChanges.subscribe((day) => day < start.value && start.setValue(day));
}

/** The first and the last day of a range, beside each other where they fit. */
@Component({
  selector: 'app-day-range',
  imports: [DateField],
  template: `
    <app-date-field label="Data inicial" [control]="start()" [min]="min()" [max]="max()" />
    <app-date-field label="Data final" [control]="end()" [min]="min()" [max]="max()" />
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      gap: var(--app-space-3);
      max-width: var(--app-width);
      margin: 0 auto;
      padding: var(--app-space-4) var(--app-space-4) 0;
    }
    app-date-field {
      flex: 1;
      margin: 0;
    }
  `,
})
export class DayRange {
  readonly start = input.required<FormControl<string>>();
  readonly end = input.required<FormControl<string>>();
  readonly min = input.required<string>();
  readonly max = input.required<string>();
}
