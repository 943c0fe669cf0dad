/*
 * Edits the limits on simultaneous bookings that a condo stores in its reservationParams. The form
 * is filled from the stored values when the page is built, with the period turned from
 * milliseconds into months. The draft gets its content from read(), which turns the months back,
 * and submit() passes that draft to the settings service. A refused form leads to a toast only
 * where the two number fields can't explain the refusal.
 */
import { Component, inject } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { IonItem } from '@ionic/angular/ion-item';
import { IonToggle } from '@ionic/angular/ion-toggle';
import duration from 'dayjs/plugin/duration';
import { Field } from '@app/components/form/field';
import { FormPage } from '@app/components/form/form-page';
import { Group } from '@app/components/group/group';
import { injectCondo } from '@app/core/condo';
import { Dialogs } from '@app/core/dialogs';
import { Draft } from '@app/core/draft';
import { injectPage } from '@app/core/navigation';
import { CondoSettings } from '@app/services/condo-settings';
import dayjs from '@app/util/dayjs';

// Adds dayjs.duration, which the form's initialiser and read() call, so it has to run before the
// page is constructed.
dayjs.extend(duration);

/** How many bookings a unit may hold at the same time, and over which period. */
@Component({
  selector: 'page-condo-reservation-config-modal',
  imports: [Field, FormPage, Group, IonItem, IonToggle],
  template: `
    <app-form-page title="Configurações" [group]="form" (send)="submit()" (refuse)="sayWhatIsMissing()">
      <app-field
        type="number"
        label="Número máximo de reservas simultâneas"
        errors="Obrigatório ser maior ou igual a 1 (um)."
        [control]="controls.numberOfSimultaneousReservations"
      />
      <app-field
        type="number"
        label="Período das reservas simultâneas (em meses)"
        placeholder="Número de meses"
        errors="O valor deve ser maior ou igual a 1 e menor ou igual a 12."
        [control]="controls.timeOfSimultaneousReservations"
      />
      <app-group>
        <ion-item>
          <ion-toggle justify="space-between" [checked]="!!isFixed.value" (ionChange)="isFixed.setValue($event.detail.checked)">
            <strong>Período de reservas simultâneas é fixo?</strong>
          </ion-toggle>
        </ion-item>
      </app-group>
    </app-form-page>
  `,
})
export class CondoReservationConfigModalPage {
  readonly page = injectPage();

  private readonly dialogs = inject(Dialogs);
  private readonly settings = inject(CondoSettings);
  private readonly condo = injectCondo();
  private readonly stored = this.condo.reservationParams;

  /** Neither on nor off until somebody has decided. */
  protected readonly isFixed = new FormControl<boolean | null>(
    this.stored['simultaneousReservationsPeriodIsFixed'] ?? null,
    Validators.required,
  );
  /**
   * Rounding gives the field whole months even if the stored span isn't an exact multiple. Without
   * a stored span the field starts at 0, which min(1) refuses, so somebody has to enter a period
   * before the form can be sent.
   */
  protected readonly form = new FormGroup({
    numberOfSimultaneousReservations: new FormControl<number | null>(this.stored['numberOfSimultaneousReservations'] ?? null, [
      Validators.required,
      Validators.min(1),
      Validators.max(9999),
    ]),
    timeOfSimultaneousReservations: new FormControl<number | null>(
      Math.round(dayjs.duration(this.stored['timeOfSimultaneousReservations'] ?? 0).asMonths()),
      [Validators.required, Validators.min(1), Validators.max(12)],
    ),
    simultaneousReservationsPeriodIsFixed: this.isFixed,
  });
  protected readonly controls = this.form.controls;
  /**
   * Stands below the form because fields are initialised in the order they are written, and read()
   * needs the form.
   */
  private readonly draft = new Draft(() => ({ reservationParams: this.read() })).start();

  protected async submit(): Promise<void> {
    await this.settings.saveRules(this.page, this.condo, this.draft, '');
  }

  private read() {
    const values = this.form.getRawValue();
    // Fractions are cut off, not rounded: 2.7 is stored as 2 months. The converted value comes
    // after the spread, so it replaces the number of months.
    const months = Math.trunc(Number(values.timeOfSimultaneousReservations));
    return { ...values, timeOfSimultaneousReservations: dayjs.duration(months, 'months').asMilliseconds() };
  }

  /** The switch has no line of its own. */
  protected sayWhatIsMissing(): void {
    const { numberOfSimultaneousReservations, timeOfSimultaneousReservations } = this.controls;
    // With both numbers valid, the undecided switch is the one control left that can have held the
    // form back.
    if (numberOfSimultaneousReservations.valid && timeOfSimultaneousReservations.valid) {
      void this.dialogs.toast('Ligue ou desligue o período fixo');
    }
  }
}
