import { Component } from '@angular/core';

/** What has become of something, in the colour `--status` of what surrounds it. By itself that is too light to be read on white. */
@Component({
  selector: 'status-chip',
  template: '<ng-content />',
  styles: `
    :host {
      display: inline-block;
      padding: 1px 10px;
      border-radius: 99px;
      background: color-mix(in srgb, var(--status) 14%, white);
      color: color-mix(in srgb, var(--status) 55%, black);
      font-weight: 600;
      white-space: nowrap;
    }
  `,
})
export class StatusChip {}
