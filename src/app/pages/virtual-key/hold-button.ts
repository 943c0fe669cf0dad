/*
 * Emits held once the long-press directive calls the function given to it as pressCallback. The
 * filling is left to CSS alone: an overlay at scale zero grows from the left over half a second
 * while the button has the class held.
 */
import { Component, output } from '@angular/core';
import { LongPressDirective } from '@app/directives/long-press.directive';

/** A button that acts only when it is held: a tap in the pocket opens no gate. It fills up meanwhile. */
@Component({
  selector: 'hold-button',
  imports: [LongPressDirective],
  template: `<button type="button" longPress maySlip [pressCallback]="press"><ng-content /></button>`,
  styles: `
    :host {
      display: block;
    }
    button {
      position: relative;
      isolation: isolate;
      width: 100%;
      padding: var(--app-space-2);
      height: 100%;
      overflow: hidden;
      border-radius: var(--app-radius);
      background: var(--ground, var(--ion-color-primary));
      color: #fff;
      font: inherit;
      /* Tiles let the list scroll under the finger. */
      touch-action: var(--pan, pan-y);
    }
    button::before {
      content: '';
      position: absolute;
      z-index: -1;
      inset: 0;
      background: rgb(0 0 0 / 25%);
      transform: scaleX(0);
      transform-origin: left;
    }
    /* As long as the press takes to count. */
    button.held::before {
      transform: none;
      transition: transform 0.5s linear;
    }
  `,
})
export class HoldButton {
  readonly held = output();
  /**
   * An arrow function keeps its this when the template hands it over as a bare value and the
   * directive calls it later.
   */
  protected readonly press = () => this.held.emit();
}
