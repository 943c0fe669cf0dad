/*
 * Shows a name above its text in one list item. Nothing is unmasked here: the eye button, drawn
 * only while `isMasked` is true, emits `reveal`, and it is up to the parent to pass a new text in.
 * Content projected by the parent stands after that button.
 */
import { Component, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonIcon } from '@app/components/ion-icon';

/** One thing known about a record, in an `app-group`. A masked text brings a button that asks for the clear one. */
@Component({
  selector: 'app-fact',
  imports: [IonButton, IonIcon, IonItem, IonLabel],
  template: `
    <ion-item>
      <ion-label>
        <p>{{ name() }}</p>
        <h3>{{ text() }}</h3>
      </ion-label>
      @if (isMasked()) {
        <ion-button slot="end" size="default" fill="clear" [attr.aria-label]="'Mostrar ' + name()" (click)="reveal.emit()">
          <ion-icon slot="icon-only" name="eye-outline" aria-hidden="true" />
        </ion-button>
      }
      <ng-content />
    </ion-item>
  `,
  styles: `
    :host {
      display: block;
    }
    h3 {
      white-space: pre-line;
    }
    ion-icon {
      font-size: 1.5rem;
    }
  `,
})
export class Fact {
  readonly name = input.required<string>();
  readonly text = input('');
  readonly isMasked = input(false);
  /**
   * Carries no value, so a parent with several facts has to tell them apart by its own binding.
   */
  readonly reveal = output();
}
