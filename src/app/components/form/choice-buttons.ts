/*
 * Draws a radio button for each choice and styles its label as the button, with the input itself
 * invisible but still focusable. The control is the one source of what is checked: a tap writes to
 * it, and the template reads it back through the watched state.
 */
import { Component, input } from '@angular/core';
import { FormControl } from '@angular/forms';
import { Choice } from '@app/components/form/select-field';
import { watchControl } from './errors';

/** A choice with a colour of its own, such as green for what is paid. */
interface ColouredChoice<T> extends Choice<T> {
  /**
   * Reaches the styles as --choice. With green, the border is green and the text a mix of 55%
   * green with black, which fills the button once it is checked. Without a colour, the primary one
   * fills it.
   */
  colour?: string;
}

/** One of two or three choices, all in sight beside each other. */
@Component({
  selector: 'app-choice-buttons',
  template: `
    <fieldset>
      <legend [class.hidden]="isLabelHidden()">{{ label() }}</legend>
      @for (choice of choices(); track choice.value) {
        <label [class.coloured]="choice.colour" [style.--choice]="choice.colour">
          <input type="radio" [name]="label()" [checked]="state()?.control?.value === choice.value" (change)="choose(choice.value)" />{{
            choice.label
          }}
        </label>
      }
    </fieldset>
  `,
  styles: `
    :host {
      display: block;
      margin-bottom: var(--app-space-4);
    }
    fieldset {
      display: flex;
      gap: var(--app-space-2);
      margin: 0;
      padding: 0;
      border: 0;
    }
    legend {
      margin-bottom: var(--app-space-1);
      padding: 0;
      font-size: 0.75rem;
    }
    .hidden {
      position: absolute;
      clip-path: inset(50%);
    }
    label {
      --fill: var(--ion-color-primary);
      display: grid;
      flex: 1;
      place-items: center;
      min-height: var(--app-target);
      padding: 0 var(--app-space-1);
      border: 1.5px solid var(--app-field-line);
      border-radius: var(--app-radius-small);
      background: var(--ion-item-background);
      color: var(--app-muted);
      font-size: 0.9375rem;
      font-weight: 600;
      text-align: center;
    }
    .coloured {
      /* The colour itself is too light for texts. */
      --fill: color-mix(in srgb, var(--choice) 55%, black);
      border-color: var(--choice);
      color: var(--fill);
    }
    label:has(:checked) {
      border-color: var(--fill);
      background: var(--fill);
      color: #fff;
    }
    label:has(:focus-visible) {
      outline: 2px solid var(--ion-color-primary);
      outline-offset: 2px;
    }
    input {
      position: absolute;
      opacity: 0;
    }
  `,
})
export class ChoiceButtons<T> {
  readonly control = input.required<FormControl<T>>();
  /**
   * Values must differ, as the list is tracked by them. They are compared by ===, so an object has
   * to be the very one that the control holds.
   */
  readonly choices = input.required<readonly ColouredChoice<T>[]>();
  /**
   * Also names the radios, which makes them one group for the browser; two sets in the same form
   * need different labels.
   */
  readonly label = input.required<string>();
  /** Where the choices explain themselves, the label is for screen readers alone. */
  readonly isLabelHidden = input(false);

  protected readonly state = watchControl(this.control);

  /**
   * Setting a value by code does not make a control dirty, so that is done by hand. Subscribers to
   * valueChanges run before it and still see the former dirty state.
   */
  protected choose(value: T): void {
    this.control().setValue(value);
    this.control().markAsDirty();
  }
}
