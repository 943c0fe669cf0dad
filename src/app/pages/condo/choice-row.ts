import { Component, input, output } from '@angular/core';

/**
 * One row of a list to choose from; a tap anywhere on it counts. It is built of the browser's own controls, and rows
 * off the screen are left undrawn: a list of thousands opens and scrolls like a short one.
 */
@Component({
  selector: 'choice-row',
  template: `
    <label>
      <span class="content"><ng-content /></span>
      <input [type]="multiple() ? 'checkbox' : 'radio'" [name]="name()" [checked]="checked()" (change)="choose.emit()" />
    </label>
  `,
  styles: `
    :host {
      display: block;
      content-visibility: auto;
      contain-intrinsic-size: auto 61px;
    }
    label {
      display: flex;
      align-items: center;
      gap: var(--app-space-3);
      min-height: 60px;
      padding: var(--app-space-2) var(--app-space-4);
      background: var(--ion-item-background);
      cursor: pointer;
      -webkit-tap-highlight-color: transparent;
    }
    label:active,
    label:has(:checked) {
      background: var(--ion-color-light);
    }
    .content {
      display: flex;
      flex: 1;
      align-items: center;
      gap: var(--app-space-3);
      min-width: 0;
      overflow-wrap: anywhere;
    }
    input {
      flex: none;
      width: 22px;
      height: 22px;
      margin: 0;
      accent-color: var(--ion-color-primary);
    }
  `,
})
export class ChoiceRow {
  /** Ties the radio buttons of one list together. */
  readonly name = input.required<string>();
  readonly checked = input(false);
  readonly multiple = input(false);
  /** A checkbox was turned over, or a radio button chosen. */
  readonly choose = output<void>();
}
