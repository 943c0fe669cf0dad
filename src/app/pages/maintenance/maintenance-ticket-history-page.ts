/*
 * Shows the status changes of a ticket and the time it took. The ticket is followed from the
 * input, and each change of it loads the history again. From that list `steps` pairs every change
 * with the one before it.
 */
import { Component, computed, effect, inject, input, untracked } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { Files } from '@app/components/files/files';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { ListFrame } from '@app/components/list/list-frame';
import { StatusChip } from '@app/components/status-chip/status-chip';
import { injectCondo } from '@app/core/condo';
import { Loaded } from '@app/core/loaded';
import { FaceDirective } from '@app/directives/face.directive';
import { buildMaintenanceTicketStatusChange, MaintenanceTicket } from '@app/models/maintenance-ticket';
import { MomentPipe } from '@app/pipes/moment.pipe';
import { TimeAgoPipe } from '@app/pipes/time-ago.pipe';
import { MaintenanceTicketService } from '@app/services/maintenance-ticket.service';
import dayjs from '@app/util/dayjs';
import { followTicket } from './tickets';

/** Every step of a ticket, and how long it all took. */
@Component({
  selector: 'page-maintenance-ticket-history',
  imports: [FaceDirective, Files, Group, Header, IonContent, IonIcon, ListFrame, MomentPipe, StatusChip, TimeAgoPipe],
  templateUrl: './maintenance-ticket-history-page.html',
  styleUrl: './maintenance-ticket-history-page.scss',
})
export class MaintenanceTicketHistoryPage {
  readonly maintenanceTicket = input.required<MaintenanceTicket>();

  private readonly condo = injectCondo();
  private readonly tickets = inject(MaintenanceTicketService);

  protected readonly ticket = followTicket(this.maintenanceTicket);
  protected readonly history = new Loaded(
    () => this.tickets.getMaintenanceTicketStatusHistory(this.condo._id, this.maintenanceTicket()._id),
    0,
  );
  /** Each step with the status that it left: that of the one before, which stands below it. */
  protected readonly steps = computed(() => {
    const changes = this.history.value() ?? [];
    // The list runs from newest to oldest, so the earlier change is at the next index: [C, B, A]
    // pairs C with B, B with A, and A with an empty change built for the purpose.
    return changes.map((change, index) => ({ change, before: changes[index + 1] ?? buildMaintenanceTicketStatusChange({}) }));
  });
  /**
   * The duration is in seconds: 7200 becomes 7,200,000 ms after the epoch, read as two hours. The
   * `true` leaves out the "in" before it. A missing duration counts as 0.
   */
  protected readonly duration = computed(() => dayjs(0).to(1000 * (this.ticket().duration ?? 0), true));

  constructor() {
    effect(() => {
      // Read only to make the effect depend on it. The first run also does the initial load; the
      // refresh is untracked, so signals read while loading don't set it off again.
      this.ticket();
      untracked(() => void this.history.refresh());
    });
  }
}
