/*
 * Sends the user one of two ways once a condo has been founded: to the dashboard, or into the
 * wizard that registers its apartments. It keeps no state and only navigates.
 */
import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@app/components/ion-icon';
import { Navigation } from '@app/core/navigation';

/** Asks whoever has just founded a condo of apartments whether to register these now. */
@Component({
  selector: 'residence-wizard-step-zero-page',
  imports: [IonButton, IonContent, IonIcon],
  template: `
    <ion-content>
      <div class="page-column">
        <ion-icon name="checkmark-circle-outline" color="success" aria-hidden="true" />
        <h2>Condomínio criado com sucesso!</h2>
        <h1>Deseja cadastrar os apartamentos agora?</h1>
        <div class="answers">
          <ion-button size="large" color="danger" (click)="goToFeed()">NÂO</ion-button>
          <ion-button size="large" (click)="goToResidenceCreation()">SIM</ion-button>
        </div>
      </div>
    </ion-content>
  `,
  styles: `
    .page-column {
      display: flex;
      flex-direction: column;
      justify-content: center;
      min-height: 100%;
      text-align: center;
    }
    ion-icon {
      margin: 0 auto;
      font-size: 112px;
    }
    h2 {
      font-size: var(--app-text-large);
    }
    h1 {
      margin: var(--app-space-2) 0 var(--app-space-6);
      font-size: 1.75rem;
    }
    .answers {
      display: grid;
      grid-template-columns: 1fr 1fr;
      gap: var(--app-space-3);
    }
  `,
})
export class ResidenceWizardStepZeroPage {
  private readonly navigation = inject(Navigation);

  async goToFeed(): Promise<void> {
    // The same place where the wizard ends for those who say yes, so both answers lead to the
    // dashboard.
    await this.navigation.setRoot('DashboardPage');
  }

  async goToResidenceCreation(): Promise<void> {
    // The flag has to travel through every step, as each page passes it on to the next. The last
    // one reads it to skip its question and to end at the dashboard; without it, the wizard would
    // ask first and go back to the root instead.
    await this.navigation.push('ResidenceWizardStepOnePage', { signup: true });
  }
}
