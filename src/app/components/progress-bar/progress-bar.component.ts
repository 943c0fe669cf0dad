/*
 * Draws a horizontal bar as two nested boxes, the inner one filled to a percentage of the outer.
 */
import { Component, input } from '@angular/core';

@Component({
  selector: 'progress-bar-component',
  template: `
    <div [style.height]="height()" [style.border-radius]="borderRadius()" [style.background]="backgroundColor()">
      <div
        [style.width.%]="progress()"
        [style.height]="height()"
        [style.border-radius]="borderRadius()"
        [style.background]="fillColor()"
      ></div>
    </div>
  `,
  styles: `
    :host {
      display: block;
    }
  `,
})
export class ProgressBarComponent {
  /**
   * Percent, not a fraction: 25 fills a quarter. It isn't clamped, so callers keep it within 0 to
   * 100.
   */
  readonly progress = input(0);
  readonly fillColor = input('#f8c336');
  readonly backgroundColor = input('#bdbdbd');
  readonly height = input('12px');
  readonly borderRadius = input('6px');
}
