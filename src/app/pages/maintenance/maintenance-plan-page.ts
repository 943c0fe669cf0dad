/*
 * Lists the maintenance plans of the condo. A tap on a row opens the plan's actions, and holding
 * it opens the menu that `MaintenanceList` provides. The button below the list and the menu's edit
 * entry push the same form page, the first without a plan and the second with the one that was
 * held. The list is refreshed each time the page is entered.
 */
import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { AddButton } from '@app/components/add-button/add-button';
import { Header } from '@app/components/header/header';
import { RecordRow } from '@app/components/record-row/record-row';
import { injectCondo } from '@app/core/condo';
import { Navigation } from '@app/core/navigation';
import { LongPressDirective } from '@app/directives/long-press.directive';
import { MaintenancePlan } from '@app/models/maintenance-plan';
import { MaintenanceService } from '@app/services/maintenance.service';
import { MaintenanceList } from './maintenance-list';
import { MaintenanceListFrame } from './maintenance-list-frame';

/** The condo's maintenance plans. Each leads to what it wants done. */
@Component({
  selector: 'page-maintenance-plan',
  imports: [AddButton, Header, IonContent, LongPressDirective, MaintenanceListFrame, RecordRow],
  template: `
    <app-header title="Manutenção" />
    <ion-content>
      <maintenance-list heading="Planos de manutenção" emptyText="Nenhum plano de manutenção cadastrado" [list]="plans">
        @for (plan of plans.shown(); track plan._id) {
          <record-row
            longPress
            [canOpen]="true"
            [pressObjPressed]="plan"
            [pressCallback]="plans.openMenu"
            (open)="navigation.push('MaintenanceActionPage', { maintenancePlan: plan })"
          >
            <strong>{{ plan.name }}</strong>
            <span>{{ plan.description }}</span>
          </record-row>
        }
      </maintenance-list>
      <app-add-button label="Criar plano de manutenção" (add)="navigation.push('CreateMaintenancePlanPage')" />
    </ion-content>
  `,
})
export class MaintenancePlanPage {
  private readonly condo = injectCondo();
  private readonly maintenanceService = inject(MaintenanceService);
  protected readonly navigation = inject(Navigation);

  /**
   * The template draws `plans.shown()` and hands `plans.openMenu` to each row along with its plan,
   * which comes back as the argument of the callbacks below.
   */
  protected readonly plans = new MaintenanceList<MaintenancePlan>({
    load: () => this.maintenanceService.getMaintenancePlans(this.condo._id),
    edit: (plan) => void this.navigation.push('CreateMaintenancePlanPage', { maintenancePlan: plan }),
    removal: {
      title: 'Apagar plano de manutenção',
      // Names the plan that was held, so that a slip to the neighbouring row is noticed before
      // anything is deleted.
      question: ({ name }) => `Você realmente deseja apagar o plano de manutenção ${name}?`,
      request: ({ _id }) => this.maintenanceService.deleteMaintenancePlan(this.condo._id, _id),
      done: 'Plano removido com sucesso.',
      failure: 'Não foi possível apagar este plano de manutenção, verifique sua conexão e suas permissões e tente novamente.',
    },
  });

  /**
   * Ionic keeps this page alive beneath the ones pushed onto it, so coming back from the form or
   * from a plan reloads the list here.
   */
  ionViewWillEnter(): void {
    void this.plans.refresh();
  }
}
