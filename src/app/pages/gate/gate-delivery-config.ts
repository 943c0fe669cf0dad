/*
 * Edits the text about an arrived parcel that is kept in this phone's settings under a key of the
 * condo. The field starts with the phone's own text; while it is empty, the template shows the
 * usual sentence as the one in force. Saving goes through Actions as a request would, though it
 * writes the setting directly, and then closes the page.
 */
import { Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { of } from 'rxjs';
import { isInvalid } from '@app/components/form/errors';
import { FormFrame } from '@app/components/form/form-frame';
import { TextArea } from '@app/components/form/text-area';
import { Header } from '@app/components/header/header';
import { Actions } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { injectPage } from '@app/core/navigation';
import { ownMessage, storeMessage, usualMessage } from './delivery-message';

/** What this phone tells the residents of a parcel, where the gatekeeper writes nothing else. */
@Component({
  selector: 'gate-delivery-config-page',
  imports: [FormFrame, Header, IonButton, IonContent, TextArea],
  template: `
    <app-header title="Configuração de encomendas">
      <ion-button end [disabled]="isInvalid()" (click)="frame.submit()">Salvar</ion-button>
    </app-header>
    <ion-content>
      <app-form #frame [group]="form" (send)="submit()">
        <app-text-area
          label="Descrição padrão para retirada*"
          placeholder="Insira um texto padrão para retirada de encomendas"
          errors="* A descrição deve ter 3 caracteres ou mais."
          [clearable]="true"
          [rows]="5"
          [control]="message"
        />
        @if (!text()) {
          <p class="muted">
            Obs: Caso nenhuma descrição seja informada, o sistema usará a seguinte descrição como padrão:
            <strong>{{ usual }}</strong>
          </p>
        }
      </app-form>
    </ion-content>
  `,
  styles: `
    strong {
      display: block;
    }
  `,
})
export class GateDeliveryConfig {
  readonly page = injectPage();

  private readonly actions = inject(Actions);
  private readonly condo = injectCondo();
  protected readonly usual = usualMessage(this.condo);
  /**
   * Angular's minLength lets an empty value pass, and that is how the own text can be given up: ""
   * is valid, "ab" is not, "abc" is. Being non-nullable, the value is a string even after a reset,
   * so submit can trim it.
   */
  protected readonly message = new FormControl(ownMessage(this.condo), { nonNullable: true, validators: Validators.minLength(3) });
  protected readonly form = new FormGroup({ deliveryDefaultMessage: this.message });
  /**
   * Starts with the control's present value, because valueChanges reports later changes alone;
   * without it the hint would show at first even over a stored text.
   */
  protected readonly text = toSignal(this.message.valueChanges, { initialValue: this.message.value });
  protected readonly isInvalid = isInvalid(this.form);

  protected async submit(): Promise<void> {
    await this.actions.run({
      loading: 'Atualizando...',
      // The setting is written while this function runs; of merely wraps the outcome, as Actions
      // works with observables. Three blanks pass the length check but are trimmed to an empty
      // text, which brings the usual sentence back.
      request: () => of(storeMessage(this.condo, this.message.value.trim())),
    });
    // Awaited after the action, so the text is written before the page goes. No result is passed
    // on.
    await this.page.close();
  }
}
