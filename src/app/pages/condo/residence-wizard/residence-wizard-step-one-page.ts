/*
 * Collects the counts and the two numbering options of a condo's buildings and hands them to the
 * next wizard page as a single object. The counts stay texts on the way, and createBlocks turns
 * them into numbers at the end. Meanwhile a change to the number of floors or to the zero option
 * works out a sample apartment number, because these two alone decide how many digits it has.
 */
import { Component, inject, input, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { AbstractControl, FormControl, FormGroup, ReactiveFormsModule, ValidationErrors, Validators } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { debounceTime } from 'rxjs';
import { Field } from '@app/components/form/field';
import { FormFrame } from '@app/components/form/form-frame';
import { textControl } from '@app/components/form/text-control';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { CustomLabelsPipe } from '@app/pipes/custom-labels.pipe';
import { Navigation } from '@app/core/navigation';
import { digitsOf } from '@app/util/formatters';
import { exampleNumber } from './building';

/**
 * A function, so that each count gets a control of its own. Two digits cap a count at 99.
 */
const countField = () => textControl(Validators.required, Validators.maxLength(2), notZeroValidator);

/** Asks for the shape of the condo's buildings. */
@Component({
  selector: 'residence-wizard-step-one-page',
  imports: [
    CustomLabelsPipe,
    Field,
    FormFrame,
    Group,
    Header,
    IonButton,
    IonContent,
    IonItem,
    IonRadio,
    IonRadioGroup,
    ReactiveFormsModule,
  ],
  templateUrl: './residence-wizard-step-one-page.html',
  styleUrl: './residence-wizard-step-one-page.scss',
})
export class ResidenceWizardStepOnePage {
  /** Whether the condo was founded while signing up. */
  readonly signup = input(false);

  private readonly navigation = inject(Navigation);

  protected readonly buildingForm = new FormGroup({
    numberOfBlocks: countField(),
    numberOfFloors: countField(),
    numberOfApartmentsPerFloor: countField(),
  });
  protected readonly counts = this.buildingForm.controls;
  /**
   * Moves the lowest floor from 1 to 0 without adding one: 3 floors are then 0, 1 and 2 instead of
   * 1, 2 and 3.
   */
  protected readonly groundApartments = new FormControl(false, { nonNullable: true });
  protected readonly shouldAddZero = new FormControl(false, { nonNullable: true });
  protected readonly preview = signal('');
  protected readonly replaceNonDigits = digitsOf;

  constructor() {
    // Waits for a pause in typing, so that the 1 of a 12 doesn't show a number of its own.
    // takeUntilDestroyed without an argument needs the injection context, hence the constructor.
    this.counts.numberOfFloors.valueChanges.pipe(debounceTime(700), takeUntilDestroyed()).subscribe(() => this.generatePreview());
    this.shouldAddZero.valueChanges.pipe(takeUntilDestroyed()).subscribe(() => this.generatePreview());
  }

  async goToStepTwo(): Promise<void> {
    // The names are empty only to complete the shape of a Building; step two fills them in.
    const building = {
      ...this.buildingForm.getRawValue(),
      blockNames: [],
      groundApartments: this.groundApartments.value,
      shouldAddZero: this.shouldAddZero.value,
    };
    await this.navigation.push('ResidenceWizardStepTwoPage', { building, signup: this.signup() });
  }

  private generatePreview(): void {
    const floors = this.counts.numberOfFloors.value;
    // With the field emptied, the last preview stays. 5 floors give 11, or 101 with the zero; 12
    // floors give 011, or 0101.
    if (floors) {
      this.preview.set(exampleNumber(Number(floors), this.shouldAddZero.value));
    }
  }
}

/**
 * Leaves an empty text to Validators.required, so that only one error shows. 00 fails like 0, as
 * the comparison is between numbers.
 */
function notZeroValidator({ value }: AbstractControl<string>): ValidationErrors | null {
  return value && Number(value) === 0 ? { notZeroValidator: true } : null;
}
