/*
 * Edits the two hours proposed for a new access liberation and keeps them on the phone. The form
 * is filled once, when the page is created, and submit writes both values back together before it
 * reports success.
 */
import { Component, inject } from '@angular/core';
import { FormControl, FormGroup } from '@angular/forms';
import { DateField } from '@app/components/form/date-field';
import { FormPage } from '@app/components/form/form-page';
import { Dialogs } from '@app/core/dialogs';
import { readDefaultHours, storeDefaultHours } from '../default-hours';

/** The hours with which the days of a new access liberation start on this phone. */
@Component({
  selector: 'resident-access-liberation-config',
  imports: [DateField, FormPage],
  template: `
    <app-form-page title="Horários padrões" [group]="form" (send)="submit()">
      <app-date-field kind="time" label="Horário Inicial" [control]="form.controls.startTime" />
      <app-date-field kind="time" label="Horário Final" [control]="form.controls.endTime" />
    </app-form-page>
  `,
})
export class ResidentAccessLiberationConfig {
  private readonly dialogs = inject(Dialogs);
  /**
   * Has to stand above the form: fields are initialised in order, and the controls take their
   * first values from here.
   */
  private readonly hours = readDefaultHours();
  /**
   * Being non-nullable, both values are plain strings, as storeDefaultHours wants them.
   */
  protected readonly form = new FormGroup({
    startTime: new FormControl(this.hours.startTime, { nonNullable: true }),
    endTime: new FormControl(this.hours.endTime, { nonNullable: true }),
  });

  protected submit(): void {
    storeDefaultHours(this.form.getRawValue());
    void this.dialogs.success('Configurações salvas com sucesso!', 2500);
  }
}
