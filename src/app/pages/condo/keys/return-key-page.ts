import { Component, inject, input } from '@angular/core';
import { FormGroup, Validators } from '@angular/forms';
import { FormPage } from '@app/components/form/form-page';
import { TextArea } from '@app/components/form/text-area';
import { textControl } from '@app/components/form/text-control';
import { Action } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { injectPage } from '@app/core/navigation';
import { CondoKey } from '@app/models/condo-key';
import { KeyService } from '@app/services/key.service';
import { KeyHeading } from './key-heading';

/** Takes a lent key back. Closes with the key, which hangs on the panel again. */
@Component({
  selector: 'page-return-key',
  imports: [FormPage, KeyHeading, TextArea],
  template: `
    <app-form-page title="Devolver chave" [group]="form" [action]="returning" (saved)="page.close({ key: onPanel() })">
      <key-heading [key]="key()" />
      <app-text-area
        label="Observação"
        placeholder="Digite aqui uma observação se necessário..."
        [rows]="4"
        [control]="form.controls.obs"
      />
    </app-form-page>
  `,
})
export class ReturnKeyPage {
  readonly key = input.required<CondoKey>();
  readonly page = injectPage<{ key: CondoKey }>();

  private readonly condo = injectCondo();
  private readonly keyService = inject(KeyService);

  protected readonly form = new FormGroup({ obs: textControl(Validators.minLength(2)) });

  protected readonly returning: Action<unknown> = {
    loading: '',
    request: () => this.keyService.returnKey(this.condo._id, this.key()._id, this.form.getRawValue().obs),
    timeout: 0,
    success: 'Devolução registrada com sucesso',
    successDuration: 2500,
    failure: () => ({ message: 'Não foi possível registrar a devoluçao, tente novamente...' }),
  };

  protected onPanel(): CondoKey {
    return { ...this.key(), status: 'AVAILABLE', person: '', residence: null, borrowDate: null };
  }
}
