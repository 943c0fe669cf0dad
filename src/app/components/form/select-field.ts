import { Component, computed, ElementRef, inject, input } from '@angular/core';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { InnerPlaceholderDirective } from '@app/directives/inner-placeholder.directive';
import { IonIcon } from '@app/components/ion-icon';
import { Errors, ErrorTexts, watchControl } from './errors';

export interface Choice<T> {
  value: T;
  label: string;
}

/** The codes of a table, to be chosen by the texts that stand for them. */
export function choicesOf(table: Readonly<Record<string, string>>): Choice<string>[] {
  return Object.entries(table).map(([value, label]) => ({ value, label }));
}

/** One choice, or several, out of a short list. */
@Component({
  selector: 'app-select-field',
  hostDirectives: [InnerPlaceholderDirective],
  imports: [Errors, IonButton, IonIcon, IonSelect, IonSelectOption, ReactiveFormsModule],
  template: `
    <ion-select
      fill="outline"
      labelPlacement="stacked"
      interface="alert"
      okText="Selecionar"
      [label]="label()"
      [placeholder]="placeholder()"
      [cancelText]="cancelText()"
      [multiple]="multiple()"
      [interfaceOptions]="{ header: heading() }"
      [formControl]="control()"
      (ionDismiss)="control().markAsTouched()"
    >
      @for (choice of choices(); track choice.value) {
        <ion-select-option [value]="choice.value">{{ choice.label }}</ion-select-option>
      }
      @if (clearable() && state()?.control?.value?.length) {
        <ion-button slot="end" fill="clear" color="medium" [attr.aria-label]="'Limpar ' + heading()" (click)="clear()">
          <ion-icon slot="icon-only" name="close" aria-hidden="true" />
        </ion-button>
      }
    </ion-select>
    <app-errors [control]="control()" [texts]="errors()" />
  `,
  styles: `
    :host {
      display: block;
      margin-bottom: var(--app-space-4);
    }
  `,
})
export class SelectField<T> {
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  readonly control = input.required<FormControl<any>>();
  readonly choices = input.required<readonly Choice<T>[]>();
  readonly errors = input<ErrorTexts>({});
  readonly label = input('');
  /** The label without the punctuation of a form. */
  protected readonly heading = computed(() => this.label().replace(/[:*\s]+$/, ''));
  readonly placeholder = input('');
  readonly cancelText = input('Fechar');
  readonly multiple = input(false);
  /** A button in the field takes back what is chosen. */
  readonly clearable = input(false);

  protected readonly state = watchControl(this.control);

  constructor() {
    // The open choices take the focus: the field counts as left only when they are closed.
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const keepUntouched = (event: Event) => element.querySelector('.select-expanded') && event.stopPropagation();
    element.addEventListener('ionBlur', keepUntouched, true);
  }

  protected clear(): void {
    this.control().setValue(this.multiple() ? [] : '');
    this.control().markAsDirty();
  }
}
