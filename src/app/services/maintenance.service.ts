/*
 * Gives access to three kinds of records that build on each other: plans, the actions of a plan,
 * and the tasks that record an action's execution. Each kind has its own CondoRecords, whose
 * methods are handed on under fuller names. Where a query must be narrowed to a parent record, a
 * method of this class adds the filter.
 */
import { inject, Injectable } from '@angular/core';
import { map, Observable } from 'rxjs';
import { condoUrl } from '@app/core/condo';
import { HttpService } from '@app/core/http.service';
import { idOf } from '@app/models/entity';
import { MaintenanceAction } from '@app/models/maintenance-action';
import { MaintenancePlan } from '@app/models/maintenance-plan';
import { MaintenanceTask } from '@app/models/maintenance-task';
import { FILE_OR_VIDEO, NAME } from '@app/util/selections';
import { CondoRecords } from './condo-records';

/** What a condo maintains by plan: plans, their actions, and each execution of an action. */
@Injectable({ providedIn: 'root' })
export class MaintenanceService {
  private readonly http = inject(HttpService);
  private readonly plans = new CondoRecords<MaintenancePlan>('maintenance-plan');
  readonly getMaintenancePlans = this.plans.all;
  readonly createMaintenancePlan = this.plans.create;
  readonly updateMaintenancePlan = this.plans.update;
  readonly deleteMaintenancePlan = this.plans.remove;

  /**
   * The arrow function is needed because a class can't be called without new.
   */
  private readonly actions = new CondoRecords('maintenance-action', (action) => new MaintenanceAction(action));
  readonly getMaintenanceActionById = this.actions.get;
  readonly createMaintenanceAction = this.actions.create;
  readonly updateMaintenanceAction = this.actions.update;
  readonly deleteMaintenanceAction = this.actions.remove;

  private readonly tasks = new CondoRecords('maintenance-task', (task) => new MaintenanceTask(task));
  readonly createMaintenanceTask = this.tasks.create;

  /** The actions of one plan, or of all. */
  getMaintenanceActions(condoId: string, maintenancePlan?: string): Observable<MaintenanceAction[]> {
    // Without a plan the filter's value is undefined, and the actions of all plans are asked for.
    return this.actions.all(condoId, { maintenancePlan });
  }

  /** The dates that an execution of the action may answer, the next one first. */
  getReferenceDatesOfActionId(condoId: string, actionId: string): Observable<string[]> {
    // The service may answer null; callers then get an empty array and can loop over it unchecked.
    return this.http
      .get<string[] | null>(condoUrl(condoId, 'maintenance-action', actionId, 'referenceDates'))
      .pipe(map((dates) => dates ?? []));
  }

  /** Every execution of an action, the latest first. */
  getMaintenanceTasks(condoId: string, maintenanceAction: string): Observable<MaintenanceTask[]> {
    const $populate = [
      { path: 'files', select: FILE_OR_VIDEO },
      { path: 'createdBy', select: NAME },
    ];
    // The shorthand maintenanceAction is the filter: it holds the action's id.
    return this.tasks.all(condoId, { maintenanceAction, $populate, $sort: '-executedAt' });
  }

  /**
   * Takes the whole task because the condo's id is read from it: a task loaded without its condo
   * field can't be deleted this way.
   */
  deleteMaintenanceTask({ _id, condo }: MaintenanceTask): Observable<unknown> {
    return this.tasks.remove(idOf(condo), _id);
  }
}
