/*
 * Shows a ticket's status as a chip, with the label taken from the ticket itself and the style
 * class from knownStatus, worked out anew when the ticket changes.
 */
import { Component, computed, input } from '@angular/core';
import { StatusChip } from '@app/components/status-chip/status-chip';
import { knownStatus, MaintenanceTicket } from '@app/models/maintenance-ticket';

/** How far the repair of a ticket has come. */
@Component({
  selector: 'ticket-status',
  imports: [StatusChip],
  template: `<status-chip [class]="status()">{{ ticket().statusLabel }}</status-chip>`,
})
export class TicketStatus {
  readonly ticket = input.required<MaintenanceTicket>();

  protected readonly status = computed(() => knownStatus(this.ticket().status));
}
