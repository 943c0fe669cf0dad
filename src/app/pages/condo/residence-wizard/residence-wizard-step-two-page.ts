/*
 * Asks for as many block names as the building has blocks and passes the building on with those
 * names filled in. The form gets its controls when the page starts, one per block, and their keys
 * keep the names in order. Because a name is judged against all the others, each change also
 * checks the failing fields again.
 */
import { Component, inject, input, OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { AbstractControl, FormControl, FormRecord, ValidationErrors } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { Field } from '@app/components/form/field';
import { FormFrame } from '@app/components/form/form-frame';
import { textControl } from '@app/components/form/text-control';
import { Header } from '@app/components/header/header';
import { Dialogs } from '@app/core/dialogs';
import { Navigation } from '@app/core/navigation';
import { requiredText } from '@app/util/form-validators';
import { Building } from './building';

/** Blocks differ by what their apartments are called: in capitals. */
const nameOf = (typed: string) => typed.trim().toUpperCase();

/** Asks for a name for each block. */
@Component({
  selector: 'residence-wizard-step-two-page',
  imports: [Field, FormFrame, Header, IonButton, IonContent],
  template: `
    <app-header title="Cadastrar apartamento">
      <ion-button end (click)="frame.submit()">Avançar</ion-button>
    </app-header>
    <ion-content>
      <app-form #frame [group]="form" (send)="gotToStepThree()">
        @for (key of keys; track key) {
          <app-field
            [label]="'Nome do bloco ' + ($index + 1)"
            [placeholder]="'Bloco ' + ($index + 1)"
            [clearable]="true"
            [control]="form.controls[key]"
            [errors]="{ required: '* O nome do bloco é obrigatório', uniqueBlockValidator: '* Bloco já adicionado' }"
          />
        }
      </app-form>
    </ion-content>
  `,
  styles: `
    /* What is typed keeps its letters; the apartments get them in capitals. */
    app-field ::ng-deep input:not(:placeholder-shown) {
      text-transform: uppercase;
    }
  `,
})
export class ResidenceWizardStepTwoPage implements OnInit {
  readonly building = input.required<Building>();
  readonly signup = input(false);

  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(Navigation);

  /**
   * A record, since the number of fields is known only from the building.
   */
  protected readonly form = new FormRecord<FormControl<string>>({});
  protected keys: string[] = [];

  constructor() {
    // Works without a loop only because checkFailing keeps its own updates from emitting on this
    // form.
    this.form.valueChanges.pipe(takeUntilDestroyed()).subscribe(() => this.checkFailing());
  }

  /**
   * The required input has no value yet in the constructor, so the fields can't be made there.
   */
  ngOnInit(): void {
    this.keys = Array.from({ length: Number(this.building().numberOfBlocks) }, (_, index) => String(index));
    for (const key of this.keys) {
      this.form.addControl(
        key,
        textControl(requiredText, (control) => this.uniqueBlockValidator(control)),
      );
    }
  }

  async gotToStepThree(): Promise<void> {
    const loading = this.dialogs.loading('Processando...');
    // Only the spaces around a name go. An a stays an a here, and createBlocks makes it the A of
    // its apartments.
    const blockNames = this.keys.map((key) => this.form.controls[key].value.trim());
    await this.navigation.push('ResidenceWizardStepThreePage', { building: { ...this.building(), blockNames }, signup: this.signup() });
    await loading.dismiss();
  }

  /** A name is free again once the other block has taken another. */
  private checkFailing(): void {
    // Angular validates the field being typed in, not its neighbours. With a in the first block
    // and A in the second, the second fails; once the first becomes b, only this check clears the
    // second.
    Object.values(this.form.controls)
      .filter((control) => control.invalid)
      .forEach((control) => control.updateValueAndValidity({ onlySelf: true }));
    // onlySelf left the form's own status as it was, so it is worked out here, silently.
    this.form.updateValueAndValidity({ emitEvent: false });
  }

  private uniqueBlockValidator({ value }: AbstractControl<string>): ValidationErrors | null {
    const name = nameOf(value);
    // The control finds itself here too, so a name is taken only from two matches on. Capitals and
    // outer spaces don't count: a and A are the same name. A blank one is left to requiredText.
    const same = Object.values(this.form.controls).filter((control) => nameOf(control.value) === name);
    return name && same.length > 1 ? { uniqueBlockValidator: true } : null;
  }
}
