/*
 * Reads maintenance tickets in two ways: as a feed with search and filter, and as one opened
 * ticket that is followed while its page stands. Both ask for the same related records and listen
 * for the same change event. The feed builds its query anew from the filter controls, but these
 * count only after applyFilter has set the isFiltered flag.
 */
import { inject, Signal, signal } from '@angular/core';
import { FormControl, FormGroup } from '@angular/forms';
import { choicesOf } from '@app/components/form/select-field';
import { textControl } from '@app/components/form/text-control';
import { followRecord } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { MAINTENANCE_TICKET_STATUS_LABEL, MaintenanceTicket, MaintenanceTicketStatus } from '@app/models/maintenance-ticket';
import type { PickedResidence } from '@app/pages/condo/residence-picker/residence-picker-modal';
import { Feed } from '@app/services/feed';
import { MaintenanceTicketService } from '@app/services/maintenance-ticket.service';
import { PostSearch } from '@app/services/post-search';
import { Query } from '@app/util/query';
import { AUTHOR, FILE_OR_VIDEO, UNIT } from '@app/util/selections';

export const STATUSES = choicesOf(MAINTENANCE_TICKET_STATUS_LABEL);
/**
 * Shared by the feed and by followTicket, so a ticket read again alone has the same related
 * records as one from the list.
 */
const $populate = [{ path: 'files', select: FILE_OR_VIDEO }, AUTHOR, { ...AUTHOR, path: 'closedBy' }, UNIT];

/** An opened ticket as it stands by now: others move it on meanwhile. To be called among a page's fields. */
export function followTicket(opened: Signal<MaintenanceTicket>): Signal<MaintenanceTicket> {
  const condo = injectCondo();
  const service = inject(MaintenanceTicketService);
  const read = (id: string) => service.getMaintenanceTicketById(condo._id, id, { $populate });
  return followRecord(opened, read, 'MAINTENANCE-TICKETS-CHANGED');
}

/** The condo's tickets that the person may see, what has moved last first. */
export class Tickets extends Feed<MaintenanceTicket> {
  readonly search = new PostSearch();
  /**
   * The status is not nullable, so a reset brings back the empty list, whose length is read when
   * the query is built.
   */
  readonly filter = new FormGroup({
    residence: new FormControl<PickedResidence | null>(null),
    status: new FormControl<MaintenanceTicketStatus[]>([], { nonNullable: true }),
    type: textControl(),
  });
  override readonly isFiltered = signal(false);
  protected override readonly refreshError = 'Não foi possível obter os dados';

  /**
   * The fields above get their values after super has returned, so the query cannot be built from
   * within the base constructor.
   */
  constructor() {
    const service = inject(MaintenanceTicketService);
    super(5, 'MAINTENANCE-TICKETS-CHANGED', service.getMaintenanceTickets);
  }

  protected buildQuery(): Query {
    return {
      $populate,
      $sort: '-updatedAt',
      $and: this.isFiltered() ? [...this.search.conditions(), this.chosen()] : [],
    };
  }

  /**
   * A status filter with nothing chosen and one with everything chosen both leave a remainder of 0
   * and do not narrow the search; two chosen statuses are sent as a list of two.
   */
  private chosen(): Query {
    const { residence, status, type } = this.filter.getRawValue();
    return {
      residence: residence?._id,
      type: type || undefined,
      status: status.length % STATUSES.length ? { $in: status } : undefined,
    };
  }

  /**
   * The flag is set before closing, so a query built from then on takes in the chosen values.
   */
  applyFilter(): Promise<void> {
    this.isFiltered.set(true);
    return this.closeFilter();
  }

  resetFilter(): Promise<void> {
    this.search.reset();
    this.filter.reset();
    this.isFiltered.set(false);
    return this.closeFilter();
  }
}
