import { Component, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@app/components/ion-icon';

/** Stands around a field whose value has come masked, and brings the button that asks for the clear one. */
@Component({
  selector: 'app-masked',
  imports: [IonButton, IonIcon],
  template: `
    <ng-content />
    @if (isMasked()) {
      <ion-button fill="clear" [attr.aria-label]="button()" (click)="reveal.emit()">
        <ion-icon slot="icon-only" name="create-outline" aria-hidden="true" />
      </ion-button>
    }
  `,
  styles: `
    :host {
      display: flex;
      align-items: flex-start;
    }
    :host ::ng-deep > :first-child {
      flex: 1;
      min-width: 0;
    }
    ion-button {
      margin: var(--app-space-1) 0 0;
    }
  `,
})
export class Masked {
  readonly isMasked = input.required<boolean>();
  /** What the button does: "Editar telefone". */
  readonly button = input.required<string>();
  readonly reveal = output();
}
