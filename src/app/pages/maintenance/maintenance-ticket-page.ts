/*
 * Shows the condo's maintenance tickets as a feed that can be filtered, and opens the form that
 * creates or edits one. The list, its search and its filter live in one Tickets instance, which is
 * loaded each time the page is entered. A finished form comes back as the answer of
 * navigation.ask: a new ticket resets the filter, an edited one is replaced within the list. What
 * a person may do is settled once, from the session's user, when the page is created.
 */
import { Component, inject, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { AddButton } from '@app/components/add-button/add-button';
import { FeedFrame } from '@app/components/feed/feed-frame';
import { PostButton } from '@app/components/feed/post-button';
import { PostCard } from '@app/components/feed/post-card';
import { PostFilter } from '@app/components/feed/post-filter';
import { Files } from '@app/components/files/files';
import { choicesOf, SelectField } from '@app/components/form/select-field';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { PlainText } from '@app/components/rich-text/plain-text';
import { Dialogs } from '@app/core/dialogs';
import { Navigation } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';
import { MAINTENANCE_TICKET_TYPES_LABEL, MaintenanceTicket } from '@app/models/maintenance-ticket';
import { isManager } from '@app/models/user';
import { ResidenceField } from '@app/pages/condo/residence-picker/residence-field';
import { CustomLabelsPipe } from '@app/pipes/custom-labels.pipe';
import { readWhileOpen } from '@app/services/notification-badges';
import { PushNotificationService } from '@app/services/push-notification.service';
import { TicketStatus } from './ticket-status';
import { STATUSES, Tickets } from './tickets';

/** What people have found broken in the condo. The managers and the janitors move each through its statuses. */
@Component({
  selector: 'page-maintenance-ticket',
  imports: [
    AddButton,
    CustomLabelsPipe,
    FeedFrame,
    Files,
    Header,
    IonButton,
    IonContent,
    IonIcon,
    PlainText,
    PostButton,
    PostCard,
    PostFilter,
    ResidenceField,
    SelectField,
    TicketStatus,
  ],
  templateUrl: './maintenance-ticket-page.html',
})
export class MaintenanceTicketPage {
  private readonly dialogs = inject(Dialogs);
  private readonly push = inject(PushNotificationService);
  /**
   * Taken once at creation, so a user has to be signed in by then, and the rights below are not
   * worked out again later.
   */
  private readonly user = inject(SessionService).user!;
  private readonly content = viewChild.required(IonContent);
  protected readonly navigation = inject(Navigation);

  protected readonly tickets = new Tickets();
  protected readonly statuses = STATUSES;
  /**
   * The empty value of the first choice is the one that Tickets turns into undefined, so it asks
   * for no particular type.
   */
  protected readonly types = [{ value: '', label: 'Todos' }, ...choicesOf(MAINTENANCE_TICKET_TYPES_LABEL)];
  protected readonly isManager = isManager(this.user);
  protected readonly canChangeStatus = this.isManager || this.user.isJanitor();

  constructor() {
    // While a filter is on, no notification is handed over, because the tickets they tell of may
    // be missing from the list.
    readWhileOpen(() => (this.tickets.isFiltered() ? [] : this.push.ticketNotifications));
  }

  /** Loads on the way back, too: what has just been changed stands on top. */
  async ionViewWillEnter(): Promise<void> {
    await this.tickets.load();
    // Waits for the load, so that the scroll meets the fresh list, which is sorted with the latest
    // change first.
    await this.content().scrollToTop();
  }

  ionViewDidEnter(): void {
    // What is broken often lies where there is no connection.
    this.navigation.preload('CreateMaintenanceTicketPage', 'MaintenanceTicketStatusPage');
  }

  protected canEdit({ createdBy }: MaintenanceTicket): boolean {
    // A ticket without an author is left to the managers, as undefined matches no user's id.
    return this.isManager || createdBy?._id === this.user._id;
  }

  protected showActionSheet(ticket: MaintenanceTicket): void {
    void this.dialogs.sheet({
      buttons: [{ text: 'Editar', icon: 'create-outline', handler: () => void this.edit(ticket) }],
      cancel: 'Cancelar',
    });
  }

  protected async create(): Promise<void> {
    if (await this.navigation.ask('CreateMaintenanceTicketPage')) {
      // The filter could leave out the new ticket, so it is dropped; a form that was given up
      // leaves it alone.
      await this.tickets.resetFilter();
    }
  }

  private async edit(ticket: MaintenanceTicket): Promise<void> {
    const saved = await this.navigation.ask('CreateMaintenanceTicketPage', { maintenanceTicket: ticket });
    if (saved) {
      // The saved values come last and win over the old ones, while a field that the answer lacks
      // keeps what the ticket had.
      this.tickets.list.replace({ ...ticket, ...saved });
    }
  }
}
