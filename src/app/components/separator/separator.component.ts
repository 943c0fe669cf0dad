/*
 * Draws a one-pixel line and centres a round 30px badge with an icon on it; the badge is taller
 * than the grid row and spills over it evenly, so the line itself stays thin.
 */
import { Component, input } from '@angular/core';
import { IonIcon } from '@app/components/ion-icon';

/** A thin line with an icon on it, above attachments. */
@Component({
  selector: 'separator',
  imports: [IonIcon],
  template: `<span><ion-icon aria-hidden="true" [name]="iconName()" /></span>`,
  styles: `
    :host {
      display: grid;
      grid-template-rows: 1px;
      place-items: center;
      margin: 22px 20px;
      background: var(--app-line);
    }
    span {
      display: grid;
      place-items: center;
      width: 30px;
      height: 30px;
      border-radius: 50%;
      background: var(--app-line);
      color: var(--app-muted);
    }
  `,
})
export class SeparatorComponent {
  readonly iconName = input('attach');
}
