/*
 * Creates a maintenance ticket or edits one, depending on whether a ticket was given as input. The
 * same `TicketForm` serves both, and its controls are bound to the fields of the template.
 * Residents choose among their own residences, while others get a residence field that can be
 * cleared. Submitting runs `saving`, which calls the update or the create request with the form's
 * draft; once saved, the page closes with what the form shows.
 */
import { Component, inject, input } from '@angular/core';
import { Attachments } from '@app/components/file-picker/attachments';
import { Field } from '@app/components/form/field';
import { formOf } from '@app/components/form/form-of';
import { FormPage } from '@app/components/form/form-page';
import { choicesOf, SelectField } from '@app/components/form/select-field';
import { TextArea } from '@app/components/form/text-area';
import { Action } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { injectPage } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';
import { MAINTENANCE_TICKET_TYPES_LABEL, MaintenanceTicket } from '@app/models/maintenance-ticket';
import { ResidenceField } from '@app/pages/condo/residence-picker/residence-field';
import { CustomLabelsPipe } from '@app/pipes/custom-labels.pipe';
import { MaintenanceTicketService } from '@app/services/maintenance-ticket.service';
import { TicketForm } from './ticket-form';

/** Reports something broken, or changes such a report. Closes with what a changed one holds by now. */
@Component({
  selector: 'page-create-maintenance-ticket',
  imports: [Attachments, CustomLabelsPipe, Field, FormPage, ResidenceField, SelectField, TextArea],
  template: `
    @let fields = form().group.controls;
    @let mode = maintenanceTicket() ? 'Editar' : 'Criar';
    @let residence = 'residence' | customLabelsPipe: false : true;
    <app-form-page
      [title]="mode + ' chamado de manutenção'"
      [button]="mode"
      [group]="form().group"
      [action]="saving"
      (saved)="page.close(form().shown())"
    >
      <app-select-field
        label="Tipo*"
        placeholder="Selecione o tipo"
        cancelText="Cancelar"
        errors="Tipo é obrigatório"
        [choices]="types"
        [control]="fields.type"
      />
      <app-field label="Título*" placeholder="Escreva o título" errors="Título é obrigatório" [control]="fields.title" />
      <app-text-area
        label="Descrição*"
        placeholder="Descreva o problema..."
        errors="Descrição é obrigatória"
        [rows]="4"
        [control]="fields.description"
      />
      @if (!isResident) {
        <residence-field
          placeholder="Clique aqui para selecionar"
          [label]="residence"
          [canClear]="true"
          [byNameOnly]="user.isJanitorOnCondo(condo._id)"
          [control]="fields.residence"
        />
      } @else if (units.length > 1) {
        <app-select-field cancelText="Cancelar" [label]="residence" [choices]="units" [control]="fields.residence" />
      }
      <app-attachments [condo]="condo" [(files)]="form().files" />
    </app-form-page>
  `,
})
export class CreateMaintenanceTicketPage {
  /** The ticket to edit. Without it, the form creates one. */
  readonly maintenanceTicket = input<MaintenanceTicket>();
  readonly page = injectPage<Partial<MaintenanceTicket>>();

  private readonly tickets = inject(MaintenanceTicketService);
  protected readonly condo = injectCondo();
  /**
   * A user must be signed in: the fields below call methods on it while the page is being built.
   */
  protected readonly user = inject(SessionService).user!;

  /**
   * Sorted by the label that is read, not by the key. `localeCompare` keeps accented letters
   * beside their plain ones instead of after z.
   */
  protected readonly types = choicesOf(MAINTENANCE_TICKET_TYPES_LABEL).sort((a, b) => a.label.localeCompare(b.label));
  /**
   * Has to stand above `units`, which reads it while the fields are set up in order.
   */
  protected readonly isResident = this.user.isUser();
  /**
   * The template offers a choice only from two units on. With one there is no field, but the form
   * below still gets that unit; those who aren't residents get an empty list.
   */
  protected readonly units = this.isResident
    ? this.user.getResidences().map((residence) => ({ value: residence, label: residence.identification }))
    : [];
  protected readonly form = formOf(this.maintenanceTicket, (ticket) => {
    // The form gets the residences themselves, without the labels that the select field needs.
    const units = this.units.map(({ value }) => value);
    return new TicketForm(ticket, units);
  });

  protected readonly saving: Action<unknown> = {
    loading: '',
    request: () => {
      // Read when the request starts, not when the page is built, since inputs have no value yet
      // while the fields are set up. Both requests send the same draft; only the update also names
      // the ticket's id.
      const ticket = this.maintenanceTicket();
      const { draft } = this.form();
      return ticket
        ? this.tickets.updateMaintenanceTicket(this.condo._id, ticket._id, draft)
        : this.tickets.createMaintenanceTicket(this.condo._id, draft);
    },
    timeout: 0,
    failure: () => ({ message: 'Não foi possível alterar o chamado, verifique sua conexão e tente novamente' }),
  };
}
