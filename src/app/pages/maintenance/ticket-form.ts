import { signal } from '@angular/core';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { textControl } from '@app/components/form/text-control';
import { Draft } from '@app/core/draft';
import { idOf } from '@app/models/entity';
import { File } from '@app/models/file';
import { MAINTENANCE_TICKET_TYPES_LABEL, MaintenanceTicket, MaintenanceTicketType } from '@app/models/maintenance-ticket';
import type { PickedResidence } from '@app/pages/condo/residence-picker/residence-picker-modal';

/** What is typed and chosen for a ticket, and what the service gets of it. */
export class TicketForm {
  readonly group = new FormGroup({
    type: textControl(Validators.required),
    title: textControl(Validators.required),
    description: textControl(Validators.required),
    residence: new FormControl<PickedResidence | null>(null),
  });
  readonly files = signal<File[]>([]);
  readonly draft = new Draft(() => this.body());

  /** @param units those of a resident, who reports for the first one unless told otherwise */
  constructor(ticket: MaintenanceTicket | undefined, units: readonly PickedResidence[]) {
    if (ticket) {
      const { title, description, type, residence, files } = ticket;
      const unit = units.find(({ _id }) => _id === residence?._id) ?? residence;
      this.group.patchValue({ title, description, type, residence: unit });
      this.files.set(files);
    } else {
      this.group.controls.residence.setValue(units[0] ?? null);
    }
    this.draft.start();
  }

  private body() {
    const { residence, ...texts } = this.group.getRawValue();
    return { ...texts, residence: idOf(residence) || null, files: this.files().map(idOf) };
  }

  /** What a list shows of it from now on. */
  shown() {
    const { type: code, ...values } = this.group.getRawValue();
    const type = code as MaintenanceTicketType;
    return { ...values, type, typeLabel: MAINTENANCE_TICKET_TYPES_LABEL[type], files: this.files() };
  }
}
