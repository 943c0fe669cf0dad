/*
 * Holds one day as text in the control it is given and offers three ways to change it: the date
 * field and the arrows on either side. Whichever is used writes to the same control, and a signal
 * fed by that control's events tells the template which arrow to disable. Days are compared as
 * text, which follows the calendar because year, month and day stand in that order with leading
 * zeros.
 */
import { Component, computed, input } from '@angular/core';
import { FormControl } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@app/components/ion-icon';
import dayjs from '@app/util/dayjs';
import { DateField } from './date-field';
import { watchControl } from './errors';

/** A day between two others that is picked on wheels, or moved by one with the arrows beside it. */
@Component({
  selector: 'app-day-stepper',
  imports: [DateField, IonButton, IonIcon],
  template: `
    <ion-button fill="clear" [attr.aria-label]="label() + ': dia anterior'" [disabled]="day() <= min()" (click)="move(-1)">
      <ion-icon slot="icon-only" name="chevron-back" />
    </ion-button>
    <app-date-field [label]="label()" [control]="control()" [min]="min()" [max]="max()" />
    <ion-button fill="clear" [attr.aria-label]="label() + ': dia seguinte'" [disabled]="day() >= max()" (click)="move(1)">
      <ion-icon slot="icon-only" name="chevron-forward" />
    </ion-button>
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      margin-bottom: var(--app-space-2);
    }
    app-date-field {
      flex: 1;
      margin: 0;
    }
  `,
})
export class DayStepper {
  readonly control = input.required<FormControl<string>>();
  readonly label = input.required<string>();
  readonly min = input.required<string>();
  readonly max = input.required<string>();

  /**
   * Has to be a field initializer: the conversion between signals and observables needs an
   * injection context.
   */
  private readonly state = watchControl(this.control);
  /**
   * Reads the value through the watched state, as a control's value is no signal. Empty until the
   * first state arrives.
   */
  protected readonly day = computed(() => this.state()?.control.value ?? '');

  /**
   * Checks no limit itself: the disabled arrows keep the day from passing `min` and `max`, both of
   * which can still be reached.
   */
  protected move(days: number): void {
    this.control().setValue(dayjs(this.day()).add(days, 'day').format('YYYY-MM-DD'));
  }
}
