/*
 * Serves both for creating a key and for editing one: the optional key input decides which request
 * is sent, what the button and the success message say, and what the form starts with. The request
 * sends the draft and maps the answer to a whole CondoKey, with which the page then closes. The
 * key isn't read back from the service, so that result is put together from what is known here.
 */
import { Component, inject, input, OnInit } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { IonItem } from '@ionic/angular/ion-item';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { map } from 'rxjs';
import { Field } from '@app/components/form/field';
import { FormPage } from '@app/components/form/form-page';
import { textControl } from '@app/components/form/text-control';
import { Group } from '@app/components/group/group';
import { Action } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { Dialogs } from '@app/core/dialogs';
import { Draft } from '@app/core/draft';
import { injectPage } from '@app/core/navigation';
import { buildCondoKey, CondoKey } from '@app/models/condo-key';
import { KeyService } from '@app/services/key.service';

/** Puts a key on the panel, or changes what one is called, and closes with it. */
@Component({
  selector: 'page-create-key',
  imports: [Field, FormPage, Group, IonItem, IonToggle, ReactiveFormsModule],
  template: `
    <app-form-page
      title="Criar chave"
      [button]="key() ? 'Salvar' : 'Criar'"
      [group]="form"
      [action]="saving"
      (refuse)="dialogs.failure('Preencha todos os campos')"
      (saved)="page.close({ key: $event })"
    >
      <app-field label="Nome*" placeholder="Escreva o nome da chave" errors="Nome é obrigatório" [control]="form.controls.name" />
      <app-field label="Código (opcional)" placeholder="Código da chave..." [control]="form.controls.code" />
      <app-group>
        <ion-item>
          <ion-toggle justify="space-between" [formControl]="form.controls.gate">Visível para portaria</ion-toggle>
        </ion-item>
      </app-group>
    </app-form-page>
  `,
})
export class CreateKeyPage implements OnInit {
  readonly key = input<CondoKey>();
  readonly page = injectPage<{ key: CondoKey }>();

  private readonly condo = injectCondo();
  private readonly keyService = inject(KeyService);
  protected readonly dialogs = inject(Dialogs);

  /**
   * gate starts as true, so a new key is visible at the gate unless the toggle is switched off.
   */
  protected readonly form = new FormGroup({
    name: textControl(Validators.required),
    code: textControl(),
    gate: new FormControl(true, { nonNullable: true }),
  });
  private readonly draft = new Draft(() => this.form.getRawValue());
  protected readonly saving: Action<CondoKey> = {
    loading: '',
    request: () => {
      const key = this.key();
      const body = this.form.getRawValue();
      // An edit lays the form values over the old key: name, code and gate are replaced, while the
      // rest, such as status, stays. A new key takes only its _id from the answer and starts as
      // AVAILABLE.
      return key
        ? this.keyService.updateKey(this.condo._id, key._id, this.draft).pipe(map(() => ({ ...key, ...body })))
        : this.keyService
            .createKey(this.condo._id, this.draft)
            .pipe(map(({ _id }) => buildCondoKey({ ...body, _id, status: 'AVAILABLE' })));
    },
    timeout: 0,
    success: () => (this.key() ? 'Chave atualizada com sucesso' : 'Chave registrada com sucesso'),
    successDuration: 2500,
    failure: 'Não foi possível executar sua solicitação, verifique sua conexão e tente novamente',
  };

  /**
   * Inputs are set by now, which they aren't in the constructor. Without a key, {} leaves the
   * defaults alone.
   */
  ngOnInit(): void {
    this.form.patchValue(this.key() ?? {});
    // Comes after the filling, so the draft starts when the form holds the values of the key and
    // no longer the defaults.
    this.draft.start();
  }
}
