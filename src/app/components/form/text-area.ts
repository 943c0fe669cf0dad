/*
 * Puts a textarea around a control that the parent owns and hands the same control to the error
 * display below. Typing goes straight from the textarea into the control; state follows the
 * control, and from it the template takes the text for the autosizing and decides whether the
 * clear button is there. That button writes an empty text into the control, which comes back the
 * same way and hides it again.
 */
import { Component, input } from '@angular/core';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { IonIcon } from '@app/components/ion-icon';
import { AutosizeDirective } from '@app/directives/autosize.directive';
import { FieldNameDirective } from '@app/directives/field-name.directive';
import { InnerPlaceholderDirective } from '@app/directives/inner-placeholder.directive';
import { Errors, ErrorTexts, watchControl } from './errors';

/** A text field of several lines, which grows with its text and leaves the other fields in sight. */
@Component({
  selector: 'app-text-area',
  imports: [AutosizeDirective, Errors, FieldNameDirective, IonButton, IonIcon, IonTextarea, ReactiveFormsModule],
  hostDirectives: [InnerPlaceholderDirective],
  template: `
    <ion-textarea
      [autosize]="state()?.control?.value"
      autosizeMaxHeight="30vh"
      fill="outline"
      labelPlacement="stacked"
      autocapitalize="sentences"
      [label]="label() || undefined"
      [fieldName]="label() || placeholder()"
      [placeholder]="placeholder()"
      [rows]="rows()"
      [maxlength]="maxlength()!"
      [formControl]="control()"
    >
      @if (clearable() && state()?.control?.value) {
        <ion-button slot="end" fill="clear" color="medium" aria-label="Limpar" (click)="control().setValue('')">
          <ion-icon slot="icon-only" name="close" aria-hidden="true" />
        </ion-button>
      }
    </ion-textarea>
    <app-errors [control]="control()" [texts]="errors()" />
  `,
  styles: `
    :host {
      display: block;
      margin-bottom: var(--app-space-4);
    }
  `,
})
export class TextArea {
  /**
   * Emptied with '' and not by a reset, which would bring back the initial text of a non-nullable
   * control.
   */
  readonly control = input.required<FormControl<string>>();
  readonly errors = input<ErrorTexts>({});
  /**
   * Where it is empty, the textarea gets undefined instead, and the placeholder is handed on as
   * the field's name.
   */
  readonly label = input('');
  readonly placeholder = input('');
  readonly rows = input(3);
  /**
   * Undefined means that no limit was given; the exclamation mark in the template only satisfies
   * the type check.
   */
  readonly maxlength = input<number>();
  /** A button in the field empties it. */
  readonly clearable = input(false);

  /**
   * Must stand below control, whose signal it is given while the fields are initialised.
   */
  protected readonly state = watchControl(this.control);
}
