/*
 * Lists the residences held in a form control that the parent owns, each with a button that takes
 * it out again. Choosing is left to the parent: the button in the heading just emits pick. The
 * rows are drawn from the watched state of the control, so a value set from outside and one set by
 * remove reach the screen the same way.
 */
import { Component, input, output } from '@angular/core';
import { FormControl } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { Errors, watchControl } from '@app/components/form/errors';
import { Group } from '@app/components/group/group';
import { IonIcon } from '@app/components/ion-icon';
import type { PickedResidence } from '@app/pages/condo/residence-picker/residence-picker-modal';

/** The units to which the gate sends a notice. */
@Component({
  selector: 'addressed-units',
  imports: [Errors, Group, IonButton, IonIcon, IonItem, IonLabel],
  template: `
    <app-group heading="Enviar aviso para...">
      <ion-button action fill="clear" (click)="pick.emit()">
        <ion-icon slot="start" name="home-outline" aria-hidden="true" />
        Selecionar
      </ion-button>
      @for (unit of state()?.control?.value; track unit._id) {
        <ion-item>
          <ion-label>{{ unit.identification }}</ion-label>
          <ion-button slot="end" fill="clear" color="danger" [attr.aria-label]="'Remover ' + unit.identification" (click)="remove($index)">
            <ion-icon slot="icon-only" name="close" aria-hidden="true" />
          </ion-button>
        </ion-item>
      }
    </app-group>
    <app-errors [texts]="errors()" [control]="control()" />
  `,
})
export class AddressedUnits {
  readonly control = input.required<FormControl<PickedResidence[]>>();
  readonly errors = input.required<string>();
  readonly pick = output();

  protected readonly state = watchControl(this.control);

  /**
   * Takes the row's position, which holds as long as the rows are drawn in the order of the
   * control's value.
   */
  protected remove(index: number): void {
    const control = this.control();
    // Filter builds a new array and leaves the old one untouched, and setValue makes the control
    // announce the change. With [a, b, c] and index 1, [a, c] remains; an index outside the list
    // removes nothing.
    control.setValue(control.value.filter((_, position) => position !== index));
  }
}
