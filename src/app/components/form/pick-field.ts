/*
 * Draws a row that looks like the other form fields but holds no value and knows no form control.
 * The parent passes in the text to show, answers `pick` by letting the user choose, and then
 * passes in the new text. Two fallbacks decide what is seen: the placeholder stands in for an
 * empty text, and the icon appears at the end only where there is no hint.
 */
import { Component, input, output } from '@angular/core';
import { IonItem } from '@ionic/angular/ion-item';
import { IonIcon } from '@app/components/ion-icon';
import { InnerPlaceholderDirective } from '@app/directives/inner-placeholder.directive';

/** A field whose value is picked on a page of its own. A tap anywhere on it counts. */
@Component({
  selector: 'app-pick-field',
  hostDirectives: [InnerPlaceholderDirective],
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
      --min-height: 54px;
      border: 1px solid var(--app-field-line);
      border-radius: var(--app-radius-small);
    }
    ion-item.ios {
      --padding-start: var(--app-space-3);
      --min-height: 56px;
    }
    /* It says why there is nothing to pick: that has to be read. */
    ion-item.item-disabled {
      border-color: var(--app-line);
      opacity: 1;
    }
    .texts {
      display: flex;
      flex-direction: column;
      gap: 2px;
      padding: var(--app-space-2) 0;
    }
    /* The label of an empty field stands where those of other fields stand. */
    .texts :last-child {
      min-height: 1.2em;
    }
    .label {
      font-size: 0.75rem;
    }
    ion-icon {
      color: var(--app-muted);
    }
    /* On the frame, where the framework puts the labels of the other fields. */
    ion-item.md {
      overflow: visible;
    }
    ion-item.md .label {
      position: absolute;
      top: -9px;
      margin-left: calc(-1 * var(--app-space-1));
      padding: 0 var(--app-space-1);
      /* From the frame's line down. */
      background: linear-gradient(transparent 8px, var(--ion-item-background) 8px);
      line-height: 16px;
    }
  `,
})
export class PickField {
  readonly label = input.required<string>();
  /**
   * The chosen value in readable form. While it is empty, the placeholder takes its place in the
   * muted colour.
   */
  readonly text = input('');
  /**
   * Also carries messages, such as why nothing can be picked, which is why the styles keep a
   * disabled row at full opacity.
   */
  readonly placeholder = input('');
  /**
   * Decoration at the end of the row, hidden from screen readers. Nothing is drawn there if both
   * this and `hint` are empty.
   */
  readonly icon = input('');
  /** The text in the place of the icon. */
  readonly hint = input('');
  /**
   * Disables the whole row, as there is no smaller part of it to tap.
   */
  readonly disabled = input(false);
  /**
   * Carries no value: it only says that the row was tapped, and the parent decides what follows.
   */
  readonly pick = output();
}
