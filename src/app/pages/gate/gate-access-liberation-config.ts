/*
 * Edits the accessLiberation part of the condo's general parameters. The stored values are read
 * once to fill the form; read() turns the form back into the stored shape, and a Draft built on it
 * is what submit hands to CondoSettings. The usual number of days is translated both ways: it
 * appears as an empty field, and an empty field is written as that number.
 */
import { Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { map } from 'rxjs';
import { isInvalid } from '@app/components/form/errors';
import { Field } from '@app/components/form/field';
import { FormFrame } from '@app/components/form/form-frame';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { injectCondo } from '@app/core/condo';
import { Draft } from '@app/core/draft';
import { injectPage } from '@app/core/navigation';
import { CustomLabelsPipe } from '@app/pipes/custom-labels.pipe';
import { CondoSettings } from '@app/services/condo-settings';

/**
 * Used for filling the form, for the hint and for reading the form back, which must agree on it.
 */
const USUAL_DAYS = 180;

/** Decides how residents of the condo let visitors in. */
@Component({
  selector: 'gate-access-liberation-config',
  imports: [CustomLabelsPipe, Field, FormFrame, Group, Header, IonButton, IonContent, IonItem, IonToggle, ReactiveFormsModule],
  template: `
    @let resident = 'resident' | customLabelsPipe: false : true;
    <app-header title="Configuração de liberação">
      <ion-button end [disabled]="isInvalid()" (click)="frame.submit()">Salvar</ion-button>
    </app-header>
    <ion-content>
      <app-form #frame [group]="accessLiberationForm" (send)="submit()">
        <app-field
          type="number"
          label="Prazo máximo para criar uma liberação (em dias)"
          placeholder="Ex: 180"
          errors="Prazo máximo é inválido. Valor mínimo de 0 dias"
          [control]="controls.maxDays"
        />
        @if (!days()) {
          <p class="muted">
            Obs: Caso nenhum prazo máximo seja informado, o sistema utilizará o padrão de <strong>{{ usualDays }} dias</strong>
          </p>
        }
        <app-group>
          <ion-item>
            <ion-toggle justify="space-between" [formControl]="controls.residentMustRegisterVisitorDocument">
              <strong>Cadastro de documento do visitante</strong>
              <p>{{ resident }} deve cadastrar o documento do visitante para criar uma liberação</p>
            </ion-toggle>
          </ion-item>
          <ion-item>
            <ion-toggle justify="space-between" [formControl]="controls.useShouldCall">
              <strong>Interfonar na liberação de visitante</strong>
              <p>{{ resident }} pode definir se a liberação de visitante deve ser interfonada</p>
            </ion-toggle>
          </ion-item>
        </app-group>
      </app-form>
    </ion-content>
  `,
})
export class GateAccessLiberationConfig {
  readonly page = injectPage();

  private readonly settings = inject(CondoSettings);
  private readonly condo = injectCondo();
  /**
   * A condo without parameters, or without this part of them, gives an empty object, so each
   * control below falls back to its own default.
   */
  private readonly stored = this.condo.generalParams?.['accessLiberation'] ?? {};

  protected readonly usualDays = USUAL_DAYS;
  /**
   * The control names are also the names under which read() hands the values on, so renaming one
   * changes what is saved. For maxDays, a stored 90 shows as 90, while 180, 0 or nothing shows as
   * an empty field.
   */
  protected readonly accessLiberationForm = new FormGroup({
    // The usual number stands for none.
    maxDays: new FormControl<number | null>(this.stored.maxDays === USUAL_DAYS ? null : this.stored.maxDays || null, Validators.min(0)),
    residentMustRegisterVisitorDocument: new FormControl(!!this.stored.residentMustRegisterVisitorDocument, { nonNullable: true }),
    // Until somebody decides, residents may.
    useShouldCall: new FormControl(this.stored.useShouldCall !== false, { nonNullable: true }),
  });
  protected readonly controls = this.accessLiberationForm.controls;
  /**
   * The draft gets a function, not a value, so it can ask for the form's current state when it
   * needs it. It has to stand below the form, which read() uses.
   */
  private readonly draft = new Draft(() => ({ generalParams: { accessLiberation: this.read() } })).start();
  /**
   * valueChanges doesn't emit the value the control starts with, hence the initial value. Number
   * turns null into 0, so an empty field and a typed 0 both bring up the hint about the usual
   * days.
   */
  protected readonly days = toSignal(this.controls.maxDays.valueChanges.pipe(map(Number)), {
    initialValue: Number(this.controls.maxDays.value),
  });
  /**
   * Within the class, the bare name isInvalid still means the imported function; the template sees
   * this field.
   */
  protected readonly isInvalid = isInvalid(this.accessLiberationForm);

  /**
   * The page is passed along with the draft, and closing it is not done here.
   */
  protected async submit(): Promise<void> {
    await this.settings.saveRules(this.page, this.condo, this.draft, 'Atualizando...');
  }

  private read() {
    const values = this.accessLiberationForm.getRawValue();
    // Null and 0 both become 180, and 90 stays 90. This mirrors the way the form is filled: a
    // stored 180 is shown as empty and comes back as 180, so opening and saving without a change
    // keeps it.
    return { ...values, maxDays: Number(values.maxDays) || USUAL_DAYS };
  }
}
