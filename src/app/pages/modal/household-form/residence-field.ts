/*
 * A form field whose value is picked in a modal instead of typed. A tap opens the residence
 * picker, the choice goes into the control that the parent owns, and the template shows its
 * identification from the watched state.
 */
import { Component, inject, input } from '@angular/core';
import { FormControl } from '@angular/forms';
import { Errors, ErrorTexts, watchControl } from '@app/components/form/errors';
import { PickField } from '@app/components/form/pick-field';
import { Navigation } from '@app/core/navigation';
import type { PickedResidence } from '@app/pages/condo/residence-picker/residence-picker-modal';

/** The residence that something belongs to. */
@Component({
  selector: 'residence-field',
  imports: [Errors, PickField],
  template: `
    @let name = state()?.control?.value?.identification ?? '';
    <app-pick-field
      label="Residência:"
      placeholder="Selecionar residência..."
      icon="home-outline"
      [text]="name"
      [hint]="name && 'Alterar'"
      (pick)="selectResidence()"
    />
    <app-errors [control]="control()" [texts]="errors()" />
  `,
  styles: `
    :host {
      display: block;
      margin-bottom: var(--app-space-4);
    }
  `,
})
export class ResidenceField {
  readonly control = input.required<FormControl<PickedResidence | null>>();
  readonly errors = input.required<ErrorTexts>();

  /**
   * Receives the input signal itself, since its value can't be read yet at this point.
   */
  protected readonly state = watchControl(this.control);
  private readonly navigation = inject(Navigation);

  protected async selectResidence(): Promise<void> {
    const picked = await this.navigation.openModal('ResidencePickerModal');
    // A dismissed picker or an answer with several residences leaves the earlier value in place.
    if (picked && !Array.isArray(picked)) {
      this.control().setValue(picked);
    }
    // Runs after a dismissed picker as well, so the control counts as visited even when nothing
    // was chosen.
    this.control().markAsTouched();
  }
}
