import { Component, model } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonInput } from '@ionic/angular/ion-input';
import { NumberedTexts } from '@app/components/form/numbered-texts';
import { textControl } from '@app/components/form/text-control';
import { IonIcon } from '@app/components/ion-icon';

/** The alternatives of a new poll, in the order in which people will see them. */
@Component({
  selector: 'vote-choices-field',
  imports: [IonButton, IonIcon, IonInput, NumberedTexts, ReactiveFormsModule],
  template: `
    <h2>
      Alternativas
      @if (voteChoices().length < 2) {
        <span>- Adicione pelo menos 2 alternativas</span>
      }
    </h2>
    <app-numbered-texts [(texts)]="voteChoices" />
    <ion-input
      fill="outline"
      placeholder="Adicione uma alternativa"
      aria-label="Adicione uma alternativa"
      enterkeyhint="done"
      [formControl]="choiceToAdd"
      (keydown.enter)="$event.preventDefault(); addVoteChoice()"
    >
      @if (typed()) {
        <ion-button slot="end" fill="outline" aria-label="Adicionar alternativa" (click)="addVoteChoice()">
          <ion-icon slot="icon-only" name="add" aria-hidden="true" />
        </ion-button>
      } @else {
        <ion-icon slot="start" name="add" aria-hidden="true" />
      }
    </ion-input>
  `,
  styles: `
    :host {
      display: block;
      margin-bottom: var(--app-space-4);
    }
    span {
      color: var(--app-error);
      font-size: var(--app-text-small);
      font-weight: 400;
    }
  `,
})
export class VoteChoicesField {
  readonly voteChoices = model.required<string[]>();

  protected readonly choiceToAdd = textControl();
  protected readonly typed = toSignal(this.choiceToAdd.valueChanges);

  /** Takes in what stands in the field; also for a form that is sent right now. */
  addVoteChoice(): void {
    const text = this.choiceToAdd.value;
    if (text) {
      this.voteChoices.update((choices) => [...choices, text]);
      this.choiceToAdd.reset();
    }
  }
}
