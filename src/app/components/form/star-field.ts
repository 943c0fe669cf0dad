/*
 * Draws one radio input and one icon for each star and writes the chosen number into a form
 * control that the parent owns. The value makes a round trip: a change event calls choose, which
 * sets the control, and the template reads it back through state to check one radio and fill the
 * icons up to it. Focus that leaves a radio marks the control as touched, even when it only moves
 * on to another star.
 */
import { Component, input } from '@angular/core';
import { FormControl } from '@angular/forms';
import { RowIcon } from '@app/components/record-row/row-icon';
import { Errors, ErrorTexts, watchControl } from './errors';

/**
 * In rising order, since an icon is filled where its star is not above the mark: 3 gives three
 * filled and two outlined ones.
 */
const STARS = [1, 2, 3, 4, 5];
/**
 * Shared by all instances and never lowered, so no two fields get the same id.
 */
let fields = 0;

/** A mark from one to five stars: given by a finger, by the arrow keys, or by a screen reader, to which the stars are choices. */
@Component({
  selector: 'app-star-field',
  host: { '(focusout)': 'control().markAsTouched()' },
  imports: [Errors, RowIcon],
  template: `
    <div class="row">
      <span [id]="id">{{ label() }}</span>
      <div role="radiogroup" [attr.aria-labelledby]="id">
        @for (star of stars; track star) {
          <label>
            <input
              type="radio"
              [name]="id"
              [attr.aria-label]="star === 1 ? '1 estrela' : star + ' estrelas'"
              [checked]="star === state()?.control?.value"
              (change)="choose(star)"
            />
            <row-icon [name]="star <= (state()?.control?.value ?? 0) ? 'star' : 'star-outline'" />
          </label>
        }
      </div>
    </div>
    <app-errors [control]="control()" [texts]="errors()" />
  `,
  styles: `
    :host {
      display: block;
    }
    /* On a narrow phone the stars stand below. */
    .row {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
    }
    span {
      flex: 1 1 96px;
      overflow-wrap: anywhere;
    }
    [role='radiogroup'] {
      display: flex;
      /* Their drawings end where the row does. */
      margin: 0 -8px 0 auto;
    }
    label {
      position: relative;
      display: grid;
      place-items: center;
      width: 44px;
      height: var(--app-target);
      border-radius: var(--app-radius-small);
      color: var(--app-star);
      font-size: 30px;
    }
    label:has(:focus-visible) {
      outline: 2px solid var(--ion-color-primary);
      outline-offset: -2px;
    }
    input {
      position: absolute;
      inset: 0;
      width: 100%;
      height: 100%;
      margin: 0;
      opacity: 0;
    }
    row-icon {
      pointer-events: none;
    }
  `,
})
export class StarField {
  /**
   * Null means no mark yet: no radio is checked, and it counts as 0 for the icons, which are all
   * outlines then.
   */
  readonly control = input.required<FormControl<number | null>>();
  readonly label = input.required<string>();
  readonly errors = input<ErrorTexts>({});

  /**
   * The template reaches members of the class, not constants of the module.
   */
  protected readonly stars = STARS;
  /** Items of the same name are choices of their own. */
  protected readonly id = `stars-${fields++}`;
  /**
   * Takes the signal itself, because a required input can't be read yet while the fields are
   * initialised.
   */
  protected readonly state = watchControl(this.control);

  protected choose(star: number): void {
    this.control().setValue(star);
    // A value set by code leaves a control pristine, and no form directive is bound to these
    // radios that would mark it.
    this.control().markAsDirty();
  }
}
