/*
 * Lists the executions of one maintenance action, below the action itself. The action is followed
 * as a record, so its facts change with it, while the executions come through a `MaintenanceList`
 * that can delete them. A `GrowingList` over the shown executions lets the template draw a long
 * history bit by bit. Entering the page refreshes the executions.
 */
import { Component, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { AddButton } from '@app/components/add-button/add-button';
import { Fact } from '@app/components/facts/fact';
import { Files } from '@app/components/files/files';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { StatusChip } from '@app/components/status-chip/status-chip';
import { followRecord } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { GrowingList } from '@app/core/growing-list';
import { Navigation } from '@app/core/navigation';
import { LongPressDirective } from '@app/directives/long-press.directive';
import { MaintenanceAction } from '@app/models/maintenance-action';
import { MaintenancePlan } from '@app/models/maintenance-plan';
import { MaintenanceTask } from '@app/models/maintenance-task';
import { CurrencyPipe } from '@app/pipes/currency.pipe';
import { MomentPipe } from '@app/pipes/moment.pipe';
import { MaintenanceService } from '@app/services/maintenance.service';
import { MaintenanceList } from './maintenance-list';
import { MaintenanceListFrame } from './maintenance-list-frame';

/** Every execution of an action: who did it, when, for which date, and what failed. */
@Component({
  selector: 'page-maintenance-task',
  imports: [
    AddButton,
    CurrencyPipe,
    Fact,
    Files,
    Group,
    Header,
    IonButton,
    IonContent,
    LongPressDirective,
    MaintenanceListFrame,
    MomentPipe,
    StatusChip,
  ],
  templateUrl: './maintenance-task-page.html',
  styleUrl: './maintenance-task-page.scss',
})
export class MaintenanceTaskPage {
  readonly maintenancePlan = input.required<MaintenancePlan>();
  /**
   * The action as it was when the page was opened. Its id is what the requests need; for its
   * current state there is `action`.
   */
  readonly maintenanceAction = input.required<MaintenanceAction>();

  private readonly condo = injectCondo();
  private readonly maintenanceService = inject(MaintenanceService);
  protected readonly navigation = inject(Navigation);

  /** The action as it stands by now: an execution moves its date. */
  protected readonly action = followRecord(
    this.maintenanceAction,
    (id) => this.maintenanceService.getMaintenanceActionById(this.condo._id, id),
    'MAINTENANCE-CHANGED',
  );
  /**
   * No `edit` is given, so the menu of an execution offers only its deletion.
   */
  protected readonly tasks = new MaintenanceList<MaintenanceTask>({
    load: () => this.maintenanceService.getMaintenanceTasks(this.condo._id, this.maintenanceAction()._id),
    removal: {
      title: 'Apagar execução de manutenção',
      // An execution has no name to put into the question, unlike a plan or an action.
      question: () => 'Você realmente deseja apagar esta execução de manutenção?',
      // The service takes the whole task here, not the ids of the condo and the entry.
      request: (task) => this.maintenanceService.deleteMaintenanceTask(task),
      done: 'Execução removida com sucesso.',
      failure: 'Não foi possível apagar esta execução de manutenção, verifique sua conexão e suas permissões e tente novamente.',
    },
  });
  /**
   * Has to come after `tasks`, because it takes `tasks.shown` at once and not through a callback.
   */
  protected readonly rows = new GrowingList(this.tasks.shown);
  protected readonly format = 'DD/MM/YY - HH:mm';

  ionViewWillEnter(): void {
    void this.tasks.refresh();
  }
}
