import { Component, computed, input, linkedSignal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonPicker } from '@ionic/angular/ion-picker';
import { IonPickerColumn } from '@ionic/angular/ion-picker-column';
import { IonPickerColumnOption } from '@ionic/angular/ion-picker-column-option';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import dayjs from '@app/util/dayjs';
import { injectPage } from '@app/core/navigation';
import { MONTH_NAMES, SHORT_MONTH_NAMES } from '@app/util/calendar-names';

interface Wheel {
  unit: 'date' | 'month' | 'year' | 'hour' | 'minute';
  label: string;
  options: { value: number; text: string }[];
}

/** The wheels on which a day, a time or both are picked. Closes with the picked moment, or with null when it was cleared. */
@Component({
  selector: 'app-date-wheels',
  imports: [IonButton, IonButtons, IonPicker, IonPickerColumn, IonPickerColumnOption, IonToolbar],
  template: `
    <ion-toolbar>
      <ion-buttons slot="start"
        ><ion-button (click)="page.close()">{{ cancelText() }}</ion-button></ion-buttons
      >
      <ion-buttons slot="end">
        @if (canClear()) {
          <ion-button (click)="page.close(null)">Limpar</ion-button>
        }
        <ion-button (click)="select()">Selecionar</ion-button>
      </ion-buttons>
    </ion-toolbar>
    <ion-picker>
      @for (wheel of wheels(); track wheel.unit) {
        <ion-picker-column [ariaLabel]="wheel.label" [value]="moment().get(wheel.unit)" (ionChange)="turn(wheel.unit, $event.detail.value)">
          @for (option of wheel.options; track option.value) {
            <ion-picker-column-option [value]="option.value">{{ option.text }}</ion-picker-column-option>
          }
        </ion-picker-column>
      }
    </ion-picker>
  `,
  styles: `
    :host {
      --ion-toolbar-background: var(--ion-item-background);
      --ion-toolbar-color: var(--ion-color-primary);
      display: block;
      background: var(--ion-item-background);
      padding-bottom: var(--ion-safe-area-bottom, 0);
    }
  `,
})
export class DateWheels {
  readonly value = input.required<dayjs.Dayjs>();
  readonly min = input.required<dayjs.Dayjs>();
  readonly max = input.required<dayjs.Dayjs>();
  /** The wheels from left to right: "DD MMM YYYY", "DD MMMM YYYY HH:mm", "HH:mm". */
  readonly format = input.required<string>();
  readonly minutes = input.required<readonly number[]>();
  readonly firstHour = input(0);
  readonly canClear = input(false);
  readonly cancelText = input('Fechar');

  readonly page = injectPage<dayjs.Dayjs | null>();
  /** What the wheels show. While they turn it may lie outside the limits: the day comes before its year. */
  protected readonly moment = linkedSignal(() => {
    const value = this.within(this.value());
    const moment = value.hour() < this.firstHour() ? value.hour(this.firstHour()).startOf('hour') : value;
    return this.within(moment.minute(this.minutes().findLast((minute) => minute <= moment.minute()) ?? 0));
  });
  /** Without a day beside it, a time can only turn within the limits. */
  private readonly isTime = computed(() => this.format().startsWith('H'));
  protected readonly wheels = computed(() => (this.format().match(/D+|M+|Y+|H+|m+/g) ?? []).map((token) => this.wheel(token)));

  protected turn(unit: Wheel['unit'], value: unknown): void {
    const moment = this.moment().set(unit, Number(value));
    this.moment.set(this.isTime() ? this.within(moment) : moment);
  }

  /** Outside the limits, the wheels roll to the nearest moment inside and wait for another tap. */
  protected select(): void {
    const allowed = this.within(this.moment());
    if (allowed.isSame(this.moment(), 'minute')) {
      void this.page.close(this.moment());
    } else {
      this.moment.set(allowed);
    }
  }

  private within(moment: dayjs.Dayjs): dayjs.Dayjs {
    return moment.isBefore(this.min()) ? this.min() : moment.isAfter(this.max()) ? this.max() : moment;
  }

  private wheel(token: string): Wheel {
    const pad = (value: number) => String(value).padStart(2, '0');
    switch (token[0]) {
      case 'D':
        return { unit: 'date', label: 'Dia', options: numbers(1, this.moment().daysInMonth(), pad) };
      case 'M':
        return {
          unit: 'month',
          label: 'Mês',
          options: numbers(0, 11, (month) => (token.length > 3 ? MONTH_NAMES : SHORT_MONTH_NAMES)[month]),
        };
      case 'Y':
        return { unit: 'year', label: 'Ano', options: numbers(this.min().year(), this.max().year(), String) };
      case 'H':
        return { unit: 'hour', label: 'Hora', options: numbers(this.isTime() ? this.min().hour() : this.firstHour(), 23, pad) };
      default:
        return { unit: 'minute', label: 'Minuto', options: this.minuteOptions(pad) };
    }
  }

  /** In the first hour that can be picked they begin with its first minute, also between two steps. */
  private minuteOptions(text: (value: number) => string): Wheel['options'] {
    const first = this.isTime() && this.moment().hour() === this.min().hour() ? this.min().minute() : 0;
    return numbers(first, 59, text).filter(({ value }) => value === first || this.minutes().includes(value));
  }
}

function numbers(from: number, to: number, text: (value: number) => string): Wheel['options'] {
  return Array.from({ length: to - from + 1 }, (_, index) => ({ value: from + index, text: text(from + index) }));
}
