/*
 * Draws the inputs for unit, title and description without owning them: the controls come from
 * ResidentFormBase in one object, so whatever is typed lands directly in the form of the page. The
 * unit is offered just to people with more than one; otherwise its control keeps the value that
 * the base gave it.
 */
import { Component, input } from '@angular/core';
import { Field } from '@app/components/form/field';
import { SelectField } from '@app/components/form/select-field';
import { TextArea } from '@app/components/form/text-area';
import type { ResidentFormFields } from './resident-form-base';

/** What a person reports, and from which unit. */
@Component({
  selector: 'app-resident-fields',
  imports: [Field, SelectField, TextArea],
  template: `
    @if (fields().residences.length > 1) {
      <app-select-field
        label="Residência"
        [placeholder]="fields().filedFrom"
        [choices]="fields().residences"
        [control]="fields().residence"
      />
    }
    <app-field
      label="Título"
      placeholder="Escreva um título para sua ocorrência"
      [control]="fields().title"
      errors="* Título é obrigatório"
    />
    <app-text-area
      label="Descrição"
      placeholder="O que você gostaria de reportar?"
      [rows]="4"
      [control]="fields().description"
      errors="* Descrição é obrigatória"
    />
  `,
  styles: `
    /* The whole of it fits on the narrowest phones. */
    :host ::ng-deep :is(input, textarea)::placeholder {
      font-size: 0.9375em;
    }
  `,
})
export class ResidentFields {
  /**
   * The type is derived from the object in ResidentFormBase, so a field renamed there shows up
   * here as a type error.
   */
  readonly fields = input.required<ResidentFormFields>();
}
