import { Component, model, viewChild } from '@angular/core';
import { TextListField } from '@app/components/form/text-list-field';

/** The alternatives of a new poll, in the order in which people will see them. */
@Component({
  selector: 'vote-choices-field',
  imports: [TextListField],
  template: `
    <h2>
      Alternativas
      @if (voteChoices().length < 2) {
        <small>- Adicione pelo menos 2 alternativas</small>
      }
    </h2>
    <app-text-list-field placeholder="Adicione uma alternativa" addLabel="Adicionar alternativa" [(texts)]="voteChoices" />
  `,
  styles: `
    :host {
      display: block;
      margin-bottom: var(--app-space-4);
    }
    /* A reminder, until somebody sends the form without them. */
    h2 small {
      color: color-mix(in srgb, var(--ion-color-secondary) 50%, black);
    }
  `,
})
export class VoteChoicesField {
  readonly voteChoices = model.required<string[]>();
  private readonly field = viewChild.required(TextListField);

  /** Takes in what was typed last, for a form that is sent right now. */
  finish(): void {
    this.field().add();
  }
}
