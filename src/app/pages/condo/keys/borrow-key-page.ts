/*
 * Lends a key through a form that asks for a person and, if wanted, a unit and a note. On submit,
 * lending sends the draft built by loan, and the answered key reaches finish, which compares its
 * person with the one typed to tell whose loan it is. Either way the page closes with a Loan, so
 * the caller can update its panel without another request. While no person is typed, the focus is
 * led to that field on entry and after each change of unit.
 */
import { Component, inject, input, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { Field } from '@app/components/form/field';
import { FormPage } from '@app/components/form/form-page';
import { TextArea } from '@app/components/form/text-area';
import { textControl } from '@app/components/form/text-control';
import { Action } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { Dialogs } from '@app/core/dialogs';
import { Draft } from '@app/core/draft';
import { injectPage } from '@app/core/navigation';
import { CondoKey, MovedKey, newsOf } from '@app/models/condo-key';
import { ResidenceField } from '@app/pages/condo/residence-picker/residence-field';
import type { PickedResidence } from '@app/pages/condo/residence-picker/residence-picker-modal';
import { CustomLabelsPipe } from '@app/pipes/custom-labels.pipe';
import { KeyService } from '@app/services/key.service';
import { KeyHeading } from './key-heading';

/** Who has the key, on behalf of which unit, since when. */
export interface Loan {
  residence: PickedResidence | null;
  person: string;
  borrowDate: string;
}

/** Lends a key. Closes with its loan, be it that of somebody else who was faster. */
@Component({
  selector: 'page-borrow-key',
  imports: [CustomLabelsPipe, Field, FormPage, KeyHeading, ResidenceField, TextArea],
  template: `
    <app-form-page
      title="Retirar chave"
      [group]="form"
      [action]="lending"
      (refuse)="dialogs.failure('Preencha a pessoa que está retirando a chave')"
      (saved)="finish($event)"
    >
      <key-heading [key]="key()" />
      <residence-field
        [label]="'residence' | customLabelsPipe: false : true"
        [placeholder]="'Selecionar ' + ('residence' | customLabelsPipe) + '...'"
        [canClear]="true"
        [control]="form.controls.residence"
      />
      <app-field label="Pessoa *" placeholder="Nome da pessoa..." enterkeyhint="send" [control]="form.controls.person" />
      <app-text-area
        label="Observação"
        placeholder="Digite aqui uma observação se necessário..."
        [rows]="4"
        [control]="form.controls.obs"
      />
    </app-form-page>
  `,
})
export class BorrowKeyPage {
  readonly key = input.required<CondoKey>();
  readonly page = injectPage<Loan>();

  /**
   * Finds the first app-field of the template, which is the one for the person. It can be read
   * only once the view exists, so askForPerson must not be called directly in the constructor.
   */
  private readonly person = viewChild.required(Field);
  private readonly condo = injectCondo();
  private readonly keyService = inject(KeyService);
  protected readonly dialogs = inject(Dialogs);

  protected readonly form = new FormGroup({
    residence: new FormControl<PickedResidence | null>(null),
    person: textControl(Validators.required),
    obs: textControl(Validators.minLength(2)),
  });

  /**
   * Spreading null or an empty string adds no property: without unit and note, the body for 'Ana'
   * is just { person: 'Ana' }. A unit is sent by its _id alone.
   */
  private readonly loan = new Draft(() => {
    const { residence, person, obs } = this.form.getRawValue();
    return { ...(residence && { residence: residence._id }), person, ...(obs && { obs }) };
  });

  protected readonly lending: Action<MovedKey> = {
    loading: '',
    request: () => this.keyService.borrowKey(this.condo._id, this.key()._id, this.loan),
    timeout: 0,
    failure: 'Não foi possível registrar a retirada, tente novamente...',
  };

  constructor() {
    // takeUntilDestroyed() without an argument needs an injection context, which the constructor
    // offers.
    this.form.controls.residence.valueChanges.pipe(takeUntilDestroyed()).subscribe(() => this.askForPerson());
  }

  ionViewDidEnter(): void {
    this.askForPerson();
  }

  /** With a queue at the gate, each tap counts. */
  private askForPerson(): void {
    const { person } = this.form.controls;
    if (!person.value) {
      // Whoever chose the unit first has missed nothing yet.
      person.markAsUntouched();
      this.person().focus();
    }
  }

  protected async finish(key: MovedKey): Promise<void> {
    const loan = this.form.getRawValue();
    // If 'Ana' was typed and the answer names 'Rui', the loan is Rui's: an alert tells so, and the
    // page closes with the person and unit of the answer. A loan of ours that carries a lostNote
    // also gets the alert, but closes with the values typed here.
    const isOurs = key.person === loan.person;
    if (isOurs && !key.lostNote) {
      // Not awaited, so the page closes at once, whereas the alert below is waited for.
      void this.dialogs.success('Retirada registrada com sucesso', 2500);
    } else {
      await this.dialogs.alert({ title: 'Chave já retirada', message: newsOf(key) });
    }
    const { person = '', residence } = isOurs ? loan : key;
    // An answer without a borrowDate counts from now.
    await this.page.close({ person, residence, borrowDate: key.borrowDate ?? new Date().toISOString() });
  }
}
