/*
 * Lists the texts of a two-way bound array with their numbers, and hands a shorter array back to
 * the parent when one is removed.
 */
import { Component, model } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@app/components/ion-icon';

/** Texts that were added to a form one after the other; each can be taken out again. */
@Component({
  selector: 'app-numbered-texts',
  imports: [IonButton, IonIcon],
  template: `
    @for (text of texts(); track $index) {
      <p>
        {{ $index + 1 }} - {{ text }}
        <ion-button fill="clear" color="danger" [attr.aria-label]="'Remover ' + text" (click)="remove($index)">
          <ion-icon slot="icon-only" name="close" aria-hidden="true" />
        </ion-button>
      </p>
    }
  `,
  styles: `
    p {
      display: flex;
      align-items: center;
      justify-content: space-between;
      margin: 0;
      overflow-wrap: anywhere;
    }
  `,
})
export class NumberedTexts {
  readonly texts = model.required<string[]>();

  protected remove(index: number): void {
    // Goes by position, so of two equal texts only the tapped one leaves: removing 0 from a, b, a
    // keeps b, a, now numbered 1 and 2. A new array is needed for the signal to notice the change.
    this.texts.update((texts) => texts.filter((_, position) => position !== index));
  }
}
