import { Component, input } from '@angular/core';

/** What has become of something, in the colour of its status. The colour itself is too light to be read on white. */
@Component({
  selector: 'status-chip',
  host: { '[style.--status]': 'color()' },
  template: '<ng-content />',
  styles: `
    :host {
      display: inline-block;
      padding: 1px 10px;
      border-radius: 99px;
      background: color-mix(in srgb, var(--status) 14%, white);
      color: color-mix(in srgb, var(--status) 55%, black);
      font-weight: 600;
    }
  `,
})
export class StatusChip {
  readonly color = input.required<string>();
}
