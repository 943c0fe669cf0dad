/*
 * Takes a key back with an optional note. The service's answer is laid over the key that was
 * passed in, and finish asks newsOf whether the result holds something to tell: if so, an alert
 * says it, otherwise a success message appears. In both cases the page closes with the merged key,
 * which the caller can put in place of its own.
 */
import { Component, inject, input } from '@angular/core';
import { FormGroup, Validators } from '@angular/forms';
import { map } from 'rxjs';
import { FormPage } from '@app/components/form/form-page';
import { TextArea } from '@app/components/form/text-area';
import { textControl } from '@app/components/form/text-control';
import { Action } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { Dialogs } from '@app/core/dialogs';
import { injectPage } from '@app/core/navigation';
import { CondoKey, MovedKey, newsOf } from '@app/models/condo-key';
import { KeyService } from '@app/services/key.service';
import { KeyHeading } from './key-heading';

/** Takes a lent key back. Closes with the key as it is by now: on the panel again, unless somebody else has it already. */
@Component({
  selector: 'page-return-key',
  imports: [FormPage, KeyHeading, TextArea],
  template: `
    <app-form-page title="Devolver chave" [group]="form" [action]="returning" (saved)="finish($event)">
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
  private readonly dialogs = inject(Dialogs);
  private readonly keyService = inject(KeyService);

  /**
   * An empty note passes, a single character doesn't.
   */
  protected readonly form = new FormGroup({ obs: textControl(Validators.minLength(2)) });

  protected readonly returning: Action<MovedKey> = {
    loading: '',
    request: () => {
      const key = this.key();
      const { obs } = this.form.getRawValue();
      // borrowDate belongs to the loan that this form was opened for. Fields of the answer win
      // over those of key: a status in it replaces the old one, while a name it lacks is kept.
      return this.keyService.returnKey(this.condo._id, key._id, obs, key.borrowDate).pipe(map((loan) => ({ ...key, ...loan })));
    },
    timeout: 0,
    failure: () => ({ message: 'Não foi possível registrar a devoluçao, tente novamente...' }),
  };

  protected async finish(key: MovedKey): Promise<void> {
    // A colleague may have taken it back while this form stood open, and lent it again.
    const message = newsOf(key);
    if (message) {
      // Awaited before the page closes, whereas the success message below doesn't hold it up.
      await this.dialogs.alert({ title: 'Chave já devolvida', message });
    } else {
      void this.dialogs.success('Devolução registrada com sucesso', 2500);
    }
    await this.page.close({ key });
  }
}
