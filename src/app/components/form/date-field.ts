import { Component, computed, inject, input, signal } from '@angular/core';
import { FormControl } from '@angular/forms';
import dayjs from '@app/util/dayjs';
import customParseFormat from 'dayjs/plugin/customParseFormat';
import { Navigation } from '@app/core/navigation';
import { InnerPlaceholderDirective } from '@app/directives/inner-placeholder.directive';
import { MONTH_NAMES } from '@app/util/calendar-names';
import { isMaskedDate } from '@app/util/dates';
import { Errors, ErrorTexts, watchControl } from './errors';
import { PickField } from './pick-field';

dayjs.extend(customParseFormat);

/** What the control holds: a calendar day stays that day in every time zone. */
const HELD = { date: 'YYYY-MM-DD', month: 'YYYY-MM', time: 'HH:mm', datetime: 'YYYY-MM-DDTHH:mm' };
const SHOWN = { date: 'DD/MM/YYYY', month: 'MMMM, YYYY', time: 'HH:mm', datetime: 'DD/MM/YYYY HH:mm' };
const WHEELS = { date: 'DD MMM YYYY', month: 'MMMM YYYY', time: 'HH:mm', datetime: 'DD MMM YYYY HH:mm' };

const minutesBy = (step: number): readonly number[] => Array.from({ length: 60 / step }, (_, index) => index * step);

/** A day, a time, both, or a whole month, picked on wheels. */
@Component({
  selector: 'app-date-field',
  hostDirectives: [InnerPlaceholderDirective],
  imports: [Errors, PickField],
  template: `
    <app-pick-field
      [label]="label()"
      [text]="shown() ?? ''"
      [placeholder]="placeholder()"
      [icon]="isNarrow() ? '' : kind() === 'time' ? 'time-outline' : 'calendar-outline'"
      [disabled]="isRevealing() || (state()?.control?.disabled ?? false)"
      (pick)="pick()"
    />
    <app-errors [control]="control()" [texts]="errors()" />
  `,
  styles: `
    :host {
      display: block;
      margin-bottom: var(--app-space-4);
    }
  `,
})
export class DateField {
  readonly control = input.required<FormControl<string>>();
  readonly errors = input<ErrorTexts>({});
  readonly label = input('');
  readonly placeholder = input('');
  readonly kind = input<keyof typeof HELD>('date');
  /** The first that can be picked: a day, a time where only a time is picked, or the field that holds it. */
  readonly min = input<string | FormControl<string>>('');
  readonly max = input(`${new Date().getFullYear() + 10}-12-31`);
  /** The minutes on offer, or the step from one to the next. */
  readonly minutes = input(minutesBy(1), { transform: (on: number | readonly number[]) => (typeof on === 'number' ? minutesBy(on) : on) });
  /** The earliest on offer beside a day. */
  readonly firstHour = input(0);
  /** Where the wheels begin while nothing is picked, if not today. */
  readonly start = input('');
  /** Fetches the clear value of a masked one before the wheels show it. */
  readonly reveal = input<() => Promise<unknown>>();
  readonly canClear = input(false);
  readonly cancelText = input('Fechar');
  /** Without its icon, several fit beside each other. */
  readonly isNarrow = input(false);

  private readonly navigation = inject(Navigation);
  protected readonly state = watchControl(this.control);
  protected readonly isRevealing = signal(false);
  protected readonly shown = computed(() => {
    const value = this.state()?.control.value;
    if (isMaskedDate(value)) {
      return '**/**/****';
    }
    const moment = this.held(value);
    return moment?.format(SHOWN[this.kind()].replace('MMMM', `[${MONTH_NAMES[moment.month()]}]`));
  });

  protected async pick(): Promise<void> {
    const [control, min] = [this.control(), this.min()];
    if (isMaskedDate(control.value)) {
      this.isRevealing.set(true);
      await this.reveal()?.();
      this.isRevealing.set(false);
    }
    const picked = await this.navigation.openModal(
      'DateWheels',
      {
        value: this.held(control.value) ?? this.held(this.start()) ?? dayjs().startOf('minute'),
        min: this.held(typeof min === 'string' ? min : min.value) ?? dayjs('1900-01-01'),
        max: dayjs(this.max()).endOf('day'),
        format: WHEELS[this.kind()],
        minutes: this.minutes(),
        firstHour: this.firstHour(),
        canClear: this.canClear(),
        cancelText: this.cancelText(),
      },
      { cssClass: 'sheet-modal' },
    );
    if (picked !== undefined) {
      control.setValue(picked?.format(HELD[this.kind()]) ?? '');
      control.markAsDirty();
    }
    control.markAsTouched();
  }

  private held(value: string | undefined): dayjs.Dayjs | undefined {
    const moment = value && !isMaskedDate(value) ? (this.kind() === 'time' ? dayjs(value, HELD.time) : dayjs(value)) : undefined;
    return moment?.isValid() ? moment : undefined;
  }
}
