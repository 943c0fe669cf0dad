/*
 * Shows a date field between two arrows that move the day in the control by one. The control holds
 * the value; `day` mirrors it as a signal, so the arrows' disabled state follows changes from
 * anywhere. The upper limit in `last` goes to the date field in every case, but it stops the
 * forward arrow only where `min` is given. While the control is empty both arrows are disabled,
 * since there is no day to count from.
 */
import { Component, computed, input } from '@angular/core';
import { FormControl } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@app/components/ion-icon';
import { injectToday } from '@app/core/clock';
import { InnerPlaceholderDirective } from '@app/directives/inner-placeholder.directive';
import { DAY } from '@app/util/dates';
import dayjs from '@app/util/dayjs';
import { DateField } from './date-field';
import { watchControl } from './errors';

/** A day, with a step to the day before and to the day after. */
@Component({
  selector: 'app-day-steps',
  hostDirectives: [InnerPlaceholderDirective],
  imports: [DateField, IonButton, IonIcon],
  template: `
    <ion-button fill="clear" aria-label="Dia anterior" [disabled]="!day() || day() <= (min() ?? '')" (click)="step(-1)"
      ><ion-icon slot="icon-only" name="chevron-back"
    /></ion-button>
    <app-date-field [label]="label()" [placeholder]="placeholder()" [control]="control()" [min]="min() ?? ''" [max]="last()" />
    <ion-button fill="clear" aria-label="Dia seguinte" [disabled]="!day() || (min() && day() >= last())" (click)="step(1)"
      ><ion-icon slot="icon-only" name="chevron-forward"
    /></ion-button>
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
    }
    app-date-field {
      flex: 1;
      margin: var(--app-space-2) 0;
    }
  `,
})
export class DaySteps {
  readonly control = input.required<FormControl<string>>();
  readonly label = input.required<string>();
  readonly placeholder = input('');
  /** With it, the steps stay between it and `max`. */
  readonly min = input<string>();
  /** Today without it, also on a page that has stood open since yesterday. */
  readonly max = input<string>();

  private readonly today = injectToday();
  /**
   * Only a missing `max` falls back to today. Both are read as signals, so the limit moves on when
   * the day changes.
   */
  protected readonly last = computed(() => this.max() ?? this.today());
  private readonly state = watchControl(this.control);
  /**
   * Without this detour through `state`, a value set on the control would not update the arrows.
   */
  protected readonly day = computed(() => this.state()?.control.value ?? '');

  /**
   * Counts in calendar days, across the ends of months: 1 from January 31 gives February 1. The
   * result goes back as text in the `DAY` format, to be compared with `min` and `last`.
   */
  protected step(days: number): void {
    const control = this.control();
    control.setValue(dayjs(control.value).add(days, 'day').format(DAY));
  }
}
