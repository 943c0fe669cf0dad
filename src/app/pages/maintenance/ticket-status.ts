import { Component, computed, input } from '@angular/core';
import { StatusChip } from '@app/components/status-chip/status-chip';
import { MaintenanceTicket } from '@app/models/maintenance-ticket';

const COLORS: Partial<Record<string, string>> = {
  PENDING: 'var(--app-status-grey)',
  DOING: 'var(--app-status-blue)',
  DONE: '#4caf50',
  CANCELED: 'var(--app-status-red)',
  REJECTED: 'var(--app-status-red)',
  WAITING: 'var(--app-status-black)',
};

/** How far the repair of a ticket has come. */
@Component({
  selector: 'ticket-status',
  imports: [StatusChip],
  template: `<status-chip [style.--status]="color()">{{ ticket().statusLabel }}</status-chip>`,
})
export class TicketStatus {
  readonly ticket = input.required<MaintenanceTicket>();

  protected readonly color = computed(() => COLORS[this.ticket().status ?? ''] ?? 'var(--ion-text-color)');
}
