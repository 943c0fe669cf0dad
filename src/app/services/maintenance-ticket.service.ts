/*
 * Reads, creates and updates a condo's maintenance tickets through CondoRecords, and handles the
 * status steps of each ticket with requests of its own. The steps are a collection below their
 * ticket, so both methods for them need the ids of condo and ticket.
 */
import { inject, Injectable } from '@angular/core';
import { map, Observable } from 'rxjs';
import { condoUrl } from '@app/core/condo';
import type { Draft } from '@app/core/draft';
import { HttpService } from '@app/core/http.service';
import {
  buildMaintenanceTicket,
  buildMaintenanceTicketStatusChange,
  MaintenanceTicketStatus,
  MaintenanceTicketStatusChange,
} from '@app/models/maintenance-ticket';
import { AUTHOR } from '@app/util/selections';
import { CondoRecords } from './condo-records';

/** What people have found broken in the condo, and each step of its repair. */
@Injectable({ providedIn: 'root' })
export class MaintenanceTicketService {
  private readonly http = inject(HttpService);
  private readonly tickets = new CondoRecords('maintenance-ticket', buildMaintenanceTicket);
  readonly getMaintenanceTickets = this.tickets.list;
  readonly getMaintenanceTicketById = this.tickets.get;
  readonly createMaintenanceTicket = this.tickets.create;
  readonly updateMaintenanceTicket = this.tickets.update;

  /** Every step, the latest first. */
  getMaintenanceTicketStatusHistory(condoId: string, ticketId: string): Observable<MaintenanceTicketStatusChange[]> {
    const query = { $populate: [AUTHOR, 'pictures'], $sort: '-createdAt' };
    // Callers get the bare array: of the page answer just the items are kept.
    return this.http.getList(this.stepsOf(condoId, ticketId), query, buildMaintenanceTicketStatusChange).pipe(map(({ items }) => items));
  }

  /**
   * Adds a step to the ticket's history instead of updating the ticket's own record. The answer is
   * passed on without being built into a model.
   */
  changeMaintenanceTicketStatus(
    condoId: string,
    ticketId: string,
    change: Draft<{ type: MaintenanceTicketStatus; comments: string; pictures: string[] }>,
  ): Observable<unknown> {
    return this.http.create(this.stepsOf(condoId, ticketId), change);
  }

  /**
   * Reading and adding steps share this path, so that both address the same collection.
   */
  private stepsOf(condoId: string, ticketId: string): string {
    return condoUrl(condoId, 'maintenance-ticket', ticketId, 'maintenanceTicketStatus');
  }
}
