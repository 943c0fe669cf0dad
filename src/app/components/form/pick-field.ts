import { Component, input, output } from '@angular/core';
import { IonItem } from '@ionic/angular/ion-item';
import { IonIcon } from '@app/components/ion-icon';

/** A field whose value is picked on a page of its own. A tap anywhere on it counts. */
@Component({
  selector: 'app-pick-field',
  // The text belongs to the field inside alone.
  host: { '[attr.placeholder]': 'null' },
  imports: [IonIcon, IonItem],
  template: `
    <ion-item button lines="none" [detail]="false" [disabled]="disabled()" (click)="pick.emit()">
      <div class="texts">
        <span class="label">{{ label() }}</span>
        @if (text()) {
          <span>{{ text() }}</span>
        } @else {
          <span class="muted">{{ placeholder() }}</span>
        }
      </div>
      @if (hint()) {
        <span slot="end" class="muted">{{ hint() }}</span>
      } @else if (icon()) {
        <ion-icon slot="end" aria-hidden="true" [name]="icon()" />
      }
    </ion-item>
  `,
  styles: `
    :host {
      display: block;
    }
    ion-item {
      --border-radius: var(--app-radius-small);
      --min-height: 56px;
      border: 1px solid var(--app-field-line);
      border-radius: var(--app-radius-small);
    }
    .texts {
      display: flex;
      flex-direction: column;
      padding: var(--app-space-2) 0;
    }
    .label {
      color: var(--app-muted);
      font-size: var(--app-text-small);
    }
  `,
})
export class PickField {
  readonly label = input.required<string>();
  readonly text = input('');
  readonly placeholder = input('');
  readonly icon = input('');
  /** Stands in the icon's place. */
  readonly hint = input('');
  readonly disabled = input(false);
  readonly pick = output();
}
