/*
 * Shows one question as a heading and its answer as rich text with links turned on, taking both
 * from the entry that the opener hands in and loading nothing itself.
 */
import { Component, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { Header } from '@app/components/header/header';
import { RichText } from '@app/components/rich-text/rich-text';
import { CondoFaq } from '@app/models/condo-faq';

/** One frequent question of the condo with its answer. */
@Component({
  selector: 'condo-faq-details-page',
  imports: [Header, IonContent, RichText],
  template: `
    <app-header title="Pergunta frequente" />
    <ion-content>
      <div class="page-column">
        <h2>{{ faq().question }}</h2>
        <div [richText]="faq().answer" [links]="true"></div>
      </div>
    </ion-content>
  `,
})
export class CondoFaqDetailsPage {
  /**
   * Required: openFaq() of the list page passes it as the modal's `faq` parameter.
   */
  readonly faq = input.required<CondoFaq>();
}
