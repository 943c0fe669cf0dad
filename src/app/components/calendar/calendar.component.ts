import { Component, computed, input, OnChanges, OnInit, output, signal, ViewEncapsulation } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@app/components/ion-icon';
import { WEEK_DAYS } from '@app/util/calendar-names';
import dayjs from '@app/util/dayjs';
import { capitalizeText } from '@app/util/texts';

/** One square of the grid. */
export interface CalendarDay {
  /** Classes of the day. `available` and `reserved` have their colours here, and hosts add their own. */
  cssClass: string;
  number: number;
  label: string;
  /** Takes no taps and looks faded. */
  disabled: boolean;
  /** Takes no taps, but keeps its colours. */
  isFull?: boolean;
  /** Its first moment, on this device's clock. */
  date: Date;
  isPreviousMonth: boolean;
  isThisMonth: boolean;
  isNextMonth: boolean;
}

/** One month in whole weeks. Before a month is drawn, its host may mark or disable each day: see `onDaysChanges`. */
@Component({
  selector: 'moradix-calendar',
  encapsulation: ViewEncapsulation.None,
  imports: [IonButton, IonIcon],
  template: `
    <header>
      <ion-button fill="clear" aria-label="Mês anterior" [disabled]="previousButtonDisabled()" (click)="goToLastMonth()">
        <ion-icon slot="icon-only" name="arrow-back" />
      </ion-button>
      <strong aria-live="polite">{{ title() }}</strong>
      <ion-button fill="clear" aria-label="Próximo mês" [disabled]="nextButtonDisabled()" (click)="goToNextMonth()">
        <ion-icon slot="icon-only" name="arrow-forward" />
      </ion-button>
    </header>
    <div class="days">
      @for (name of weekDays; track name) {
        <span>{{ name }}</span>
      }
      @for (day of days(); track day) {
        <button
          type="button"
          [class]="day.cssClass"
          [class.disabled]="day.disabled"
          [class.selected]="day === selectedDate()"
          [disabled]="day.disabled || day.isFull"
          [attr.aria-label]="nameOf(day)"
          (click)="onDayClick(day)"
        >
          {{ day.number }}
        </button>
      }
    </div>
  `,
  styleUrl: './calendar.component.scss',
})
export class CalendarComponent implements OnInit, OnChanges {
  /** The first and the last day that can be chosen, whatever their hours. */
  readonly minDate = input<Date>();
  readonly maxDate = input<Date>();
  /** Days of every year, "DD/MM". */
  readonly disabledDays = input<readonly string[]>([]);
  /** A day of the month to show; without one, that of `minDate`. */
  readonly viewDate = input<Date>();

  /** The first moment of the chosen day, on this device's clock. */
  readonly onDateSelect = output<Date>();
  /** The days of a new grid before it's drawn: what the host changes of them is what is shown and can be tapped. */
  readonly onDaysChanges = output<CalendarDay[]>();

  protected readonly weekDays = Object.values(WEEK_DAYS).map((name) => name.slice(0, 3));
  protected readonly days = signal<readonly CalendarDay[]>([]);
  protected readonly selectedDate = signal<CalendarDay | undefined>(undefined);

  /** The first day of the month shown. */
  private readonly month = signal(dayjs().startOf('month'));
  protected readonly title = computed(() => capitalizeText(this.month().format('MMMM YYYY')));
  private readonly first = computed(() => dayjs(this.minDate() ?? dayjs().subtract(10, 'year')).startOf('day'));
  private readonly last = computed(() => dayjs(this.maxDate() ?? dayjs().add(10, 'year')).startOf('day'));
  protected readonly previousButtonDisabled = computed(() => this.month() <= this.first());
  protected readonly nextButtonDisabled = computed(() => this.month().add(1, 'month') > this.last());

  ngOnInit(): void {
    if (!this.days().length) {
      this.changeDate(new Date());
    }
  }

  ngOnChanges(): void {
    this.changeDate(this.viewDate() ?? this.minDate() ?? new Date());
  }

  private changeDate(date: Date | dayjs.Dayjs): void {
    this.month.set(dayjs(date).startOf('month'));
    const days = this.getDaysOfMonth();
    this.onDaysChanges.emit(days);
    this.days.set(days);
  }

  private getDaysOfMonth(): CalendarDay[] {
    const month = this.month();
    const start = month.startOf('week');
    const count = month.endOf('month').endOf('week').diff(start, 'day') + 1;
    return Array.from({ length: count }, (_, offset) => {
      const day = start.add(offset, 'day');
      const isPreviousMonth = day < month;
      const isThisMonth = day.isSame(month, 'month');
      return {
        cssClass: isThisMonth ? '' : isPreviousMonth ? 'previous-month' : 'next-month',
        number: day.date(),
        label: String(day.date()),
        disabled: day < this.first() || day > this.last() || this.disabledDays().includes(day.format('DD/MM')),
        date: day.toDate(),
        isPreviousMonth,
        isThisMonth,
        isNextMonth: !isPreviousMonth && !isThisMonth,
      };
    });
  }

  protected goToLastMonth(): void {
    this.changeDate(this.month().subtract(1, 'month'));
  }

  protected goToNextMonth(): void {
    this.changeDate(this.month().add(1, 'month'));
  }

  protected onDayClick(day: CalendarDay): void {
    if (day.isThisMonth) {
      this.selectedDate.set(day);
      this.onDateSelect.emit(day.date);
    } else {
      this.changeDate(day.date);
    }
  }

  protected readonly nameOf = ({ date }: CalendarDay): string => dayjs(date).format('D [de] MMMM');
}
