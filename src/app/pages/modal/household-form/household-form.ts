/*
 * Wraps projected fields in a form page and builds the action that submits them. The caller
 * supplies the form group, the noun and the request; isNew switches the title, the button and the
 * messages between creating and updating. What the form page reports as saved is passed on through
 * the saved output.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { FormGroup } from '@angular/forms';
import { Observable } from 'rxjs';
import { FormPage } from '@app/components/form/form-page';
import { COUNTS_UPLOADS } from '@app/components/form/uploads';
import { Action } from '@app/core/actions';
import { Dialogs } from '@app/core/dialogs';
import { capitalizeText } from '@app/util/texts';

/** The whole of a modal in which a household registers something, or changes it. */
@Component({
  selector: 'household-form',
  imports: [FormPage],
  providers: [COUNTS_UPLOADS],
  template: `
    <app-form-page
      [title]="(isNew() ? 'Criar ' : 'Atualizar ') + noun()"
      [button]="isNew() ? 'Adicionar' : 'Atualizar'"
      [group]="group()"
      [action]="action()"
      (saved)="saved.emit($event)"
      (refuse)="dialogs.toast('Preencha os campos obrigatórios.', 2500)"
    >
      <ng-content />
    </app-form-page>
  `,
  styles: `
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
  /**
   * True gives the action an empty loading text, false gives it none at all.
   */
  readonly coversScreen = input(true);
  /** Sends the fields, and yields the record for the opener. */
  readonly request = input.required<() => Observable<T>>();
  readonly saved = output<T>();

  protected readonly dialogs = inject(Dialogs);
  /**
   * With the noun "veículo" and isNew true, the failure reads "Não foi possível cadastrar o
   * veículo, tente novamente". The article and the participle are masculine, so the noun has to be
   * too. Reading request() here fetches the function and sends nothing yet.
   */
  protected readonly action = computed((): Action<T> => {
    const noun = this.noun();
    const [verb, done] = this.isNew() ? ['cadastrar', 'cadastrado'] : ['atualizar', 'atualizado'];
    return {
      loading: this.coversScreen() ? '' : undefined,
      request: this.request(),
      timeout: 0,
      success: `${capitalizeText(noun)} ${done} com sucesso.`,
      successDuration: 2500,
      failure: `Não foi possível ${verb} o ${noun}, tente novamente`,
    };
  });
}
