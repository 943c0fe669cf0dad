/*
 * Offers one form for two tasks: with a place as input it updates that place, without one it
 * creates a new one. On opening, the fields and the items are filled from the input before the
 * draft starts. Saving first takes in the item still being typed, then sends the draft and closes
 * the page with a complete place, which the caller can put in its list without loading again.
 */
import { Component, inject, input, OnInit, signal, viewChild } from '@angular/core';
import { FormGroup, Validators } from '@angular/forms';
import { map } from 'rxjs';
import { Field } from '@app/components/form/field';
import { FormPage } from '@app/components/form/form-page';
import { TextArea } from '@app/components/form/text-area';
import { textControl } from '@app/components/form/text-control';
import { TextListField } from '@app/components/form/text-list-field';
import { Action } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { Draft } from '@app/core/draft';
import { injectPage } from '@app/core/navigation';
import { CondoRatingLocal } from '@app/models/condo-rating';
import { CondoRatingLocalService } from '@app/services/condo-rating-local.service';

/** Adds a place that the condo's people may rate, or changes one, and closes with it. */
@Component({
  selector: 'modal-create-condo-rating-local',
  imports: [Field, FormPage, TextArea, TextListField],
  template: `
    <app-form-page
      [title]="(condoRatingLocal() ? 'Atualizar' : 'Adicionar') + ' local'"
      [button]="condoRatingLocal() ? 'Salvar' : 'Adicionar'"
      [group]="form"
      [action]="saving"
      (saved)="page.close({ condoRatingLocal: $event })"
    >
      <app-field
        label="Nome"
        placeholder="Ex: Administração, portaria, etc."
        errors="* Nome é obrigatório."
        [control]="form.controls.title"
      />
      <app-text-area
        label="Descrição"
        placeholder="Descreva um pouco sobre a área a ser avaliada"
        errors="* Descrição é obrigatória."
        [control]="form.controls.description"
      />
      <h2>Itens a serem avaliados</h2>
      <app-text-list-field placeholder="Ex: Limpeza, organização, etc." addLabel="Adicionar item" [(texts)]="items" />
    </app-form-page>
  `,
})
export class ModalCreateCondoRatingLocal implements OnInit {
  readonly condoRatingLocal = input<CondoRatingLocal>();
  readonly page = injectPage<{ condoRatingLocal: CondoRatingLocal }>();

  private readonly condo = injectCondo();
  private readonly ratingService = inject(CondoRatingLocalService);
  /**
   * Needed only on saving, when the view exists, to reach text that was typed but not yet added.
   */
  private readonly itemField = viewChild.required(TextListField);

  protected readonly form = new FormGroup({ title: textControl(Validators.required), description: textControl(Validators.required) });
  protected readonly items = signal<string[]>([]);
  /**
   * The items live in a signal outside the form group, so they are joined to its values here. The
   * function is handed over uncalled and gives the values of the moment it runs.
   */
  private readonly draft = new Draft(() => ({ ...this.form.getRawValue(), items: this.items() }));

  protected readonly saving: Action<CondoRatingLocal> = {
    loading: 'Criando...',
    // add() has to come before the draft is read. In the other order, an item typed without
    // pressing the add button would be missing from the place handed back.
    request: () => {
      // What stands in the field of the items belongs to them.
      this.itemField().add();
      const place = this.condoRatingLocal();
      const body = this.draft.read();
      // An update keeps what the form does not hold: a place with rating 4 and 3 ratings, renamed
      // to 'Sauna', still has both numbers. A new place takes only its _id from the answer and
      // starts with zeros, which the card shows as 'Novo!'.
      return place
        ? this.ratingService.update(this.condo._id, place._id, this.draft).pipe(map(() => ({ ...place, ...body })))
        : this.ratingService.create(this.condo._id, this.draft).pipe(map(({ _id }) => ({ ...body, _id, rating: 0, totalOfRatings: 0 })));
    },
    failure: { message: 'Não foi possível adicionar este local, verifique sua conexão e tente novmente' },
  };

  ngOnInit(): void {
    const place = this.condoRatingLocal();
    // patchValue skips keys that have no control, so the whole place can be passed, and an empty
    // object leaves the fields blank.
    this.form.patchValue(place ?? {});
    this.items.set(place?.items ?? []);
    // Stands last so that the draft starts from the place's own values and not from blanks.
    this.draft.start();
  }
}
