import { Component, computed, input } from '@angular/core';
import { StatusChip } from '@app/components/status-chip/status-chip';
import { MAINTENANCE_TICKET_STATUS_LABEL, MaintenanceTicket } from '@app/models/maintenance-ticket';

/** How far the repair of a ticket has come. */
@Component({
  selector: 'ticket-status',
  imports: [StatusChip],
  template: `<status-chip [class]="status()">{{ ticket().statusLabel }}</status-chip>`,
})
export class TicketStatus {
  readonly ticket = input.required<MaintenanceTicket>();

  /** None that only other records have, such as "CLOSED": it would bring their colour. */
  protected readonly status = computed(() => {
    const { status = '' } = this.ticket();
    return status in MAINTENANCE_TICKET_STATUS_LABEL ? status : '';
  });
}
