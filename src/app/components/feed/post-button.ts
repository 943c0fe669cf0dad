import { Component, input } from '@angular/core';
import { IonIcon } from '@app/components/ion-icon';

/** A button at the lower edge of a post: icon, text, and a dot while something about it is unread. */
@Component({
  selector: 'button[postButton]',
  imports: [IonIcon],
  host: { type: 'button' },
  template: `
    <span [style.color]="iconColor()"
      ><ion-icon [name]="icon()" aria-hidden="true" />
      @if (hasNews()) {
        <i></i>
      }
    </span>
    <ng-content />
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      gap: var(--app-space-2);
      min-height: var(--app-target);
      padding: 0 var(--app-space-1);
      border: 0;
      background: none;
      color: var(--app-muted);
      font: inherit;
    }
    span {
      position: relative;
      font-size: 22px;
      line-height: 0;
    }
    i {
      position: absolute;
      top: -2px;
      right: -3px;
      width: 10px;
      height: 10px;
      border-radius: 50%;
      background: var(--ion-color-danger);
    }
  `,
})
export class PostButton {
  readonly icon = input.required<string>();
  readonly hasNews = input(false);
  /** The text keeps a colour that can be read. */
  readonly iconColor = input<string>();
}
