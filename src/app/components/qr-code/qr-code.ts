import { Component, computed, input } from '@angular/core';
import { encode } from 'uqr';

/** Draws a text as a QR code that other phones can read off the screen. */
@Component({
  selector: 'app-qr-code',
  template: `
    @let modules = path();
    <svg
      role="img"
      aria-label="QR Code"
      [attr.viewBox]="'0 0 ' + modules.size + ' ' + modules.size"
      [style.width.px]="scale() * modules.size || size()"
    >
      <path fill="#000" [attr.d]="modules.path" />
    </svg>
  `,
  styles: `
    :host {
      display: block;
      text-align: center;
    }
    svg {
      max-width: 100%;
      background: #fff;
      shape-rendering: crispEdges;
    }
  `,
})
export class QrCode {
  readonly text = input.required<string>();
  /** Pixels. */
  readonly size = input(256);
  /** Pixels of each module, in place of the size. */
  readonly scale = input(0);
  /** Modules of the white edge, without which a code can't be told from what stands around it. */
  readonly margin = input(2);

  protected readonly path = computed(() => {
    const { data, size } = encode(this.text(), { ecc: 'M', border: this.margin() });
    const squares = data.flatMap((row, y) => row.flatMap((isDark, x) => (isDark ? `M${x} ${y}h1v1h-1z` : [])));
    return { size, path: squares.join('') };
  });
}
