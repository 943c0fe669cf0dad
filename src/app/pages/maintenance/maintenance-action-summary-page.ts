/*
 * Shows the maintenance actions of a chosen day, with their urgency and the time left. All actions
 * of the condo are loaded together, and the day is picked from them here, so changing it needs no
 * request. The `date` control is the one source of the day: the month steps, the way back to today
 * and the clock all write to it. Its changes reach the `day` signal, from which `shown` is worked
 * out.
 */
import { Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { DaySteps } from '@app/components/form/day-steps';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { ListFrame } from '@app/components/list/list-frame';
import { RecordRow } from '@app/components/record-row/record-row';
import { followToday, injectNow, injectToday } from '@app/core/clock';
import { injectCondo } from '@app/core/condo';
import { follow } from '@app/core/events';
import { Loaded } from '@app/core/loaded';
import { Navigation } from '@app/core/navigation';
import { MaintenanceAction } from '@app/models/maintenance-action';
import { MomentPipe } from '@app/pipes/moment.pipe';
import { MaintenanceService } from '@app/services/maintenance.service';
import { readWhileOpen } from '@app/services/notification-badges';
import { PushNotificationService } from '@app/services/push-notification.service';
import { DAY } from '@app/util/dates';
import dayjs from '@app/util/dayjs';
import { actionsOn, urgencyOf } from './agenda';

/** What is to be maintained on a day, and today also what is late. A tap executes it. */
@Component({
  selector: 'page-maintenance-action-summary',
  imports: [DaySteps, Group, Header, IonButton, IonContent, ListFrame, MomentPipe, RecordRow],
  templateUrl: './maintenance-action-summary-page.html',
  styleUrl: './maintenance-action-summary-page.scss',
})
export class MaintenanceActionSummaryPage {
  private readonly condo = injectCondo();
  private readonly maintenanceService = inject(MaintenanceService);
  private readonly push = inject(PushNotificationService);
  protected readonly navigation = inject(Navigation);

  /**
   * No plan is named here, unlike on the page of a plan: the agenda spans them all.
   */
  protected readonly actions = new Loaded<readonly MaintenanceAction[]>(() =>
    this.maintenanceService.getMaintenanceActions(this.condo._id),
  );

  protected readonly now = injectNow();
  private readonly today = injectToday();
  protected readonly date = new FormControl(this.today(), { nonNullable: true });
  /**
   * `valueChanges` tells only of changes, so without the initial value the day would be undefined
   * until the first one.
   */
  private readonly day = toSignal(this.date.valueChanges, { initialValue: this.date.value });
  /**
   * Worked out again when the day, the list or the clock changes. Before the first load it works
   * on an empty list.
   */
  protected readonly shown = computed(() => actionsOn(this.day(), this.actions.value() ?? [], this.now()));
  protected readonly lastDay = dayjs().add(10, 'years').format(DAY);

  constructor() {
    follow(this.actions, 'MAINTENANCE-CHANGED');
    // The alerts are handed over only while today is shown; on another day the list is empty.
    readWhileOpen(() => (this.day() === this.today() ? this.push.maintenanceAlerts : []));
    // Whoever leaves the agenda open finds the new day in the morning.
    followToday(this.date);
  }

  ionViewWillEnter(): void {
    void this.actions.refresh();
  }

  ionViewDidEnter(): void {
    // Where the pumps stand there may be no connection.
    this.navigation.preload('CreateMaintenanceTaskPage');
  }

  protected urgency(action: MaintenanceAction): string {
    return urgencyOf(action, this.now());
  }

  /**
   * Reads the clock signal, so the wording moves on while the page stays open.
   */
  protected timeTo({ nextExecution }: MaintenanceAction): string {
    return dayjs(nextExecution).from(this.now());
  }

  /** To the first day of the month before or after. */
  protected changeMonth(step: number): void {
    // Going to the first before adding keeps short months from mattering: from 31 January, a step
    // of 1 gives 1 February and a step of -1 gives 1 December.
    this.date.setValue(dayjs(this.date.value).startOf('month').add(step, 'month').format(DAY));
  }

  protected setTodayDate(): void {
    this.date.setValue(this.today());
  }
}
