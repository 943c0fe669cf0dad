/*
 * Turns the state of a loaded list into one of three displays. After a failure a pick field shows
 * the error text, and both it and the button below call `load` on the list again. After a success
 * with something to choose, the entries become choices of a select field bound to the control.
 * While loading, or with nothing to choose, a disabled pick field says so. The control's
 * validation errors are shown in the first two cases.
 */
import { Component, computed, input } from '@angular/core';
import { FormControl } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@app/components/ion-icon';
import { Loaded } from '@app/core/loaded';
import { Errors, ErrorTexts } from './errors';
import { PickField } from './pick-field';
import { Choice, SelectField } from './select-field';

/** One choice out of a list that the service is asked for: says where there is nothing to choose, and tries again after a failure. */
@Component({
  selector: 'app-loaded-select-field',
  imports: [Errors, IonButton, IonIcon, PickField, SelectField],
  template: `
    @let status = list().status;
    @if (status.isError()) {
      <app-pick-field [label]="label()" [placeholder]="errorText()" (pick)="list().load()" />
      <ion-button class="retry" fill="outline" (click)="list().load()">
        <ion-icon slot="start" name="refresh" />
        Tentar novamente
      </ion-button>
      <app-errors [control]="control()" [texts]="errors()" />
    } @else if (status.isSuccess() && (choices().length || noneText())) {
      <app-select-field
        [label]="label()"
        [placeholder]="placeholder()"
        [errors]="errors()"
        cancelText="Cancelar"
        [control]="control()"
        [choices]="choices()"
      />
    } @else {
      <app-pick-field [label]="label()" [placeholder]="status.isSuccess() ? emptyText() : 'Carregando...'" [disabled]="true" />
    }
  `,
  styles: `
    :host {
      display: block;
    }
    app-pick-field {
      margin-bottom: var(--app-space-4);
    }
    .retry {
      margin: calc(-1 * var(--app-space-2)) 0 var(--app-space-2);
    }
    app-errors {
      display: block;
      margin-bottom: var(--app-space-4);
    }
  `,
})
export class LoadedSelectField<T extends { _id: string }> {
  readonly list = input.required<Loaded<readonly T[]>>();
  /** What stands for an entry of the list. */
  readonly nameOf = input.required<(entry: T) => string>();
  /** Holds the id of the chosen entry. */
  readonly control = input.required<FormControl<string>>();
  readonly label = input.required<string>();
  /**
   * Shown after a successful load without entries, and only if `noneText` is empty too: that text
   * alone already makes a choice.
   */
  readonly emptyText = input('');
  /**
   * Stands as the placeholder of the field that can be tapped to load again.
   */
  readonly errorText = input('Não foi possível carregar');
  /** A first choice that takes the others back. */
  readonly noneText = input('');
  readonly placeholder = input('');
  readonly errors = input<ErrorTexts>({});

  /**
   * Rebuilt when the list's value, `nameOf` or `noneText` changes. A list without a value yet
   * counts as empty.
   */
  protected readonly choices = computed(() => {
    const choices = (this.list().value() ?? []).map((entry): Choice<string> => ({ value: entry._id, label: this.nameOf()(entry) }));
    const label = this.noneText();
    // The added choice has an empty value, so picking it empties the control. With two entries and
    // a `noneText` there are three choices, this one first.
    return label ? [{ value: '', label }, ...choices] : choices;
  });
}
