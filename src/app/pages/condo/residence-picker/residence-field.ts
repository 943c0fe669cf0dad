/*
 * Lets a form hold one unit of the condo, chosen in `ResidencePickerModal`. The value lives in the
 * control that the parent passes in: the template reads the unit's name from it through `state`,
 * and a choice or the clear button writes to it.
 */
import { Component, inject, input } from '@angular/core';
import { FormControl } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { Errors, ErrorTexts, watchControl } from '@app/components/form/errors';
import { PickField } from '@app/components/form/pick-field';
import { IonIcon } from '@app/components/ion-icon';
import { injectCondo } from '@app/core/condo';
import { Navigation } from '@app/core/navigation';
import type { PickedResidence } from './residence-picker-modal';

/** The residence that something belongs to. */
@Component({
  selector: 'residence-field',
  imports: [Errors, IonButton, IonIcon, PickField],
  template: `
    @let name = state()?.control?.value?.identification ?? '';
    <div>
      <app-pick-field
        icon="home-outline"
        [label]="label()"
        [placeholder]="placeholder()"
        [text]="name"
        [hint]="name && 'Alterar'"
        (pick)="selectResidence()"
      />
      @if (name && canClear()) {
        <ion-button fill="clear" color="danger" aria-label="Remover" (click)="control().setValue(null)">
          <ion-icon slot="icon-only" name="close" aria-hidden="true" />
        </ion-button>
      }
    </div>
    <app-errors [control]="control()" [texts]="errors()" />
  `,
  styles: `
    :host {
      display: block;
      margin-bottom: var(--app-space-4);
    }
    div {
      display: flex;
      align-items: center;
    }
    app-pick-field {
      flex: 1;
      min-width: 0;
    }
  `,
})
export class ResidenceField {
  /**
   * Holds the picked unit itself, not just its id; null means that none is chosen.
   */
  readonly control = input.required<FormControl<PickedResidence | null>>();
  readonly errors = input<ErrorTexts>({});
  readonly label = input('Residência:');
  readonly placeholder = input('Selecionar residência...');
  /** A button beside it leaves the field empty again. */
  readonly canClear = input(false);
  /** For people who may know the names of the units, but not who lives there. */
  readonly byNameOnly = input(false);

  /**
   * Receives the input signal unread, since a required input has no value yet while fields are
   * initialised.
   */
  protected readonly state = watchControl(this.control);
  private readonly navigation = inject(Navigation);
  private readonly condo = injectCondo();

  protected async selectResidence(): Promise<void> {
    // The picker answers with a list even for a single choice, so the first entry is taken. Closed
    // without an answer, it gives nothing to unpack, and the empty list leaves `picked` undefined.
    // The condo id matters to the picker just in the mode that reads names alone.
    const [picked] =
      (await this.navigation.openModal('ResidencePickerModal', {
        canGetResidencesWithoutCondoUser: this.byNameOnly(),
        condoIdParam: this.condo._id,
      })) ?? [];
    // Leaving the picker without a choice keeps the former unit; emptying the field is left to the
    // clear button.
    if (picked) {
      this.control().setValue(picked);
    }
    // Stands outside the condition, so that a visit without a choice marks the field as touched
    // too.
    this.control().markAsTouched();
  }
}
