/*
 * Lets the person choose a ticket's next status, explain it in a comment and attach files, then
 * sends the three together. The form and the picked files are kept apart, and the draft joins them
 * into one request body when it is read. The ticket shown above the fields is a followed one,
 * while the request takes its id from the input that the page was opened with. Once saved, the
 * page closes.
 */
import { Component, inject, input, signal } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { Fact } from '@app/components/facts/fact';
import { FilePickerComponent } from '@app/components/file-picker/file-picker.component';
import { FormPage } from '@app/components/form/form-page';
import { SelectField } from '@app/components/form/select-field';
import { TextArea } from '@app/components/form/text-area';
import { textControl } from '@app/components/form/text-control';
import { Group } from '@app/components/group/group';
import { Action } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { Draft } from '@app/core/draft';
import { injectPage } from '@app/core/navigation';
import { idOf } from '@app/models/entity';
import { File } from '@app/models/file';
import { MAINTENANCE_TICKET_STATUS_LABEL, MaintenanceTicket, MaintenanceTicketStatus } from '@app/models/maintenance-ticket';
import { MaintenanceTicketService } from '@app/services/maintenance-ticket.service';
import { TicketStatus } from './ticket-status';
import { followTicket } from './tickets';

/**
 * Fixes both which statuses can be chosen and the order in which they are listed.
 */
const OFFERED: readonly MaintenanceTicketStatus[] = ['WAITING', 'DOING', 'DONE', 'CANCELED'];

/** Moves a ticket on, with a word to whoever waits for the repair. */
@Component({
  selector: 'page-maintenance-ticket-status',
  imports: [Fact, FilePickerComponent, FormPage, Group, SelectField, TextArea, TicketStatus],
  template: `
    <app-form-page title="Alterar status" [group]="form" [action]="saving" (saved)="page.close()">
      <app-group>
        <app-fact name="Chamado:" [text]="ticket().title" />
        <app-fact name="Status atual"><ticket-status slot="end" [ticket]="ticket()" /></app-fact>
      </app-group>
      <app-select-field
        label="Novo status"
        placeholder="Selecione"
        errors="Novo status é obrigatório"
        [choices]="statuses"
        [control]="form.controls.type"
      />
      <app-text-area
        label="Comentários*"
        errors="Comentários é obrigatório"
        [rows]="4"
        [maxlength]="600"
        [control]="form.controls.comments"
      />
      <h2>Anexos</h2>
      <file-picker-component [useFileViewer]="true" [condo]="condo" [(files)]="pictures" />
    </app-form-page>
  `,
})
export class MaintenanceTicketStatusPage {
  readonly maintenanceTicket = input.required<MaintenanceTicket>();
  readonly page = injectPage();

  private readonly tickets = inject(MaintenanceTicketService);
  protected readonly condo = injectCondo();

  /**
   * Hands over the signal and not its value: a required input cannot be read yet while the fields
   * are initialised.
   */
  protected readonly ticket = followTicket(this.maintenanceTicket);
  protected readonly statuses = OFFERED.map((value) => ({ value, label: MAINTENANCE_TICKET_STATUS_LABEL[value] }));
  /**
   * The status starts at null, so nothing is chosen in advance and the form is invalid until
   * something is. The limit of 600 stands in the template as well, and the two have to change
   * together.
   */
  protected readonly form = new FormGroup({
    type: new FormControl<MaintenanceTicketStatus | null>(null, Validators.required),
    comments: textControl(Validators.required, Validators.maxLength(600)),
  });
  protected readonly pictures = signal<File[]>([]);

  /**
   * Form and files are read inside the function, so their state at the time of reading counts. The
   * assertion on the type leans on the required validator, and of each picture just the id is
   * sent.
   */
  private readonly draft = new Draft(() => {
    const { type, comments } = this.form.getRawValue();
    return { type: type!, comments, pictures: this.pictures().map(idOf) };
  });

  protected readonly saving: Action<unknown> = {
    loading: '',
    request: () => this.tickets.changeMaintenanceTicketStatus(this.condo._id, this.maintenanceTicket()._id, this.draft),
    timeout: 0,
    failure: () => ({ message: 'Não foi possível alterar o stuats, tente novamente' }),
  };
}
