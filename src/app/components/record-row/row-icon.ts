import { Component, input } from '@angular/core';

/**
 * An icon in a row of a long list. The browser draws it by itself: the elements of `ion-icon` would take longer than the
 * rest of the row, and hold up whoever scrolls.
 */
@Component({
  selector: 'row-icon',
  host: { 'aria-hidden': 'true', '[style.mask-image]': "'url(svg/' + name() + '.svg)'" },
  template: '',
  styles: `
    :host {
      display: inline-block;
      width: 1em;
      height: 1em;
      background: currentcolor;
      mask: center / contain no-repeat;
    }
  `,
})
export class RowIcon {
  readonly name = input.required<string>();
}
