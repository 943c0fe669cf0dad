import { Component, inject, input, output } from '@angular/core';
import { FormGroup } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { Observable } from 'rxjs';
import { FormFrame } from '@app/components/form/form-frame';
import { Uploads } from '@app/components/form/uploads';
import { Header } from '@app/components/header/header';
import { Actions } from '@app/core/actions';
import { Dialogs } from '@app/core/dialogs';
import { capitalizeText } from '@app/util/common-helpers';

/** The whole of a modal in which a household registers something, or changes it. */
@Component({
  selector: 'household-form',
  imports: [FormFrame, Header, IonButton, IonContent],
  providers: [Uploads],
  template: `
    <app-header [title]="(isNew() ? 'Criar ' : 'Atualizar ') + noun()">
      <ion-button end (click)="form.submit()">{{ isNew() ? 'Adicionar' : 'Atualizar' }}</ion-button>
    </app-header>
    <ion-content>
      <app-form #form [group]="group()" (send)="send()" (refuse)="refuse()"><ng-content /></app-form>
    </ion-content>
  `,
  styles: `
    /* Header and content lay themselves out in the modal. */
    :host {
      display: contents;
    }
  `,
})
export class HouseholdForm<T> {
  readonly group = input.required<FormGroup>();
  /** What it registers, as the texts name it. */
  readonly noun = input.required<string>();
  readonly isNew = input.required<boolean>();
  readonly coversScreen = input(true);
  /** Sends the fields, and yields the record for the opener. */
  readonly request = input.required<() => Observable<T>>();
  readonly saved = output<T>();

  private readonly actions = inject(Actions);
  private readonly dialogs = inject(Dialogs);

  protected refuse(): void {
    void this.dialogs.toast('Preencha os campos obrigatórios.', 2500);
  }

  protected async send(): Promise<void> {
    const noun = this.noun();
    const [verb, done] = this.isNew() ? ['cadastrar', 'cadastrado'] : ['atualizar', 'atualizado'];
    const outcome = await this.actions.run({
      loading: this.coversScreen() ? '' : undefined,
      request: this.request(),
      timeout: 0,
      success: `${capitalizeText(noun)} ${done} com sucesso.`,
      successDuration: 2500,
      failure: `Não foi possível ${verb} o ${noun}, tente novamente`,
    });
    if (outcome.done) {
      this.saved.emit(outcome.value);
    }
  }
}
