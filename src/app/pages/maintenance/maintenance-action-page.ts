/*
 * Shows the maintenance actions of one plan and lets them be added, edited and deleted. A
 * `MaintenanceList` does the loading, the menu of a held row and the deletion, through the
 * callbacks given to it here. It is refreshed each time the page is entered. The small functions
 * at the end turn an action's recurrence rule into text for the template.
 */
import { Component, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { AddButton } from '@app/components/add-button/add-button';
import { Fact } from '@app/components/facts/fact';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { RecordRow } from '@app/components/record-row/record-row';
import { injectCondo } from '@app/core/condo';
import { Navigation } from '@app/core/navigation';
import { LongPressDirective } from '@app/directives/long-press.directive';
import { FREQ_INTEGER_VALUES, HOURS, MaintenanceAction, MONTHS, WEEK_DAYS } from '@app/models/maintenance-action';
import { MaintenancePlan } from '@app/models/maintenance-plan';
import { CurrencyPipe } from '@app/pipes/currency.pipe';
import { MomentPipe } from '@app/pipes/moment.pipe';
import { MaintenanceService } from '@app/services/maintenance.service';
import { MaintenanceList } from './maintenance-list';
import { MaintenanceListFrame } from './maintenance-list-frame';

/** What a maintenance plan wants done, how often, and when it's due. Each leads to its executions. */
@Component({
  selector: 'page-maintenance-action',
  imports: [AddButton, CurrencyPipe, Fact, Group, Header, IonContent, LongPressDirective, MaintenanceListFrame, MomentPipe, RecordRow],
  templateUrl: './maintenance-action-page.html',
  styleUrl: './maintenance-action-page.scss',
})
export class MaintenanceActionPage {
  readonly maintenancePlan = input.required<MaintenancePlan>();

  private readonly condo = injectCondo();
  private readonly maintenanceService = inject(MaintenanceService);
  protected readonly navigation = inject(Navigation);

  protected readonly actions = new MaintenanceList<MaintenanceAction>({
    // The plan is read inside the callback, because the required input isn't set yet when this
    // field is created.
    load: () => this.maintenanceService.getMaintenanceActions(this.condo._id, this.maintenancePlan()._id),
    // Passing `edit` puts the entry into the menu, but `openMenu` still shows it to managers only.
    edit: (action) => this.openForm(action),
    removal: {
      title: 'Apagar ação de manutenção',
      question: ({ name }) => `Você realmente deseja apagar a ação de manutenção ${name}?`,
      request: ({ _id }) => this.maintenanceService.deleteMaintenanceAction(this.condo._id, _id),
      done: 'Ação removida com sucesso.',
      failure: 'Não foi possível apagar esta ação de manutenção, verifique sua conexão e suas permissões e tente novamente.',
    },
  });

  /**
   * Ionic calls this also on the way back from a pushed page, when `ngOnInit` doesn't run again.
   */
  ionViewWillEnter(): void {
    void this.actions.refresh();
  }

  /**
   * Called without an action, it opens the form with the plan alone.
   */
  protected openForm(maintenanceAction?: MaintenanceAction): void {
    void this.navigation.push('CreateMaintenanceActionPage', { maintenancePlan: this.maintenancePlan(), maintenanceAction });
  }

  /**
   * Months count from 1 in the rule and from 0 in the array: [1, 3] reads `MONTHS[0]` and
   * `MONTHS[2]`. Without a rule or months the result is undefined.
   */
  protected readonly monthsOf = ({ rrule }: MaintenanceAction) => rrule?.bymonth?.map((month) => MONTHS[month - 1]).join(', ');
  /**
   * Unlike the months, the weekday is itself the index, so 0 reads the first entry.
   */
  protected readonly weekDaysOf = ({ rrule }: MaintenanceAction) => rrule?.byweekday?.map((day) => WEEK_DAYS[day]).join(', ');
  protected readonly hoursOf = ({ rrule }: MaintenanceAction) => rrule?.byhour?.map((hour) => `${HOURS[hour]}h`).join(', ');
  protected readonly isHourly = ({ rrule }: MaintenanceAction) => rrule?.freq === FREQ_INTEGER_VALUES.hour;
}
