import { Component, input, output } from '@angular/core';
import { StatusChip } from '@app/components/status-chip/status-chip';
import { RecordRow } from '@app/components/record-row/record-row';
import { Access } from '@app/models/access';
import { MomentPipe } from '@app/pipes/moment.pipe';

/** Who passed the gate, when and which way. Further lines stand in it, what stands at the end of the row is marked with `end`, unless the access was called off. */
@Component({
  selector: 'access-row',
  imports: [MomentPipe, RecordRow, StatusChip],
  template: `
    @let one = access();
    <record-row [picture]="one.contact?.picture ?? null" [canOpen]="canOpen()" [hasArrow]="false" (open)="open.emit()">
      <strong>{{ one.contact?.firstName }} {{ one.contact?.lastName }}</strong>
      <small>Data: {{ one.accessDate | moment: 'DD/MM/YYYY - HH:mm:ss' }}</small>
      <small>Tipo: {{ one.accessTypeLabel }} de {{ one.typeLabel?.toLowerCase() }}</small>
      <ng-content />
      <ng-container ngProjectAs="[end]">
        @if (one.isCanceled()) {
          <status-chip class="CANCELED">{{ one.statusLabel }}</status-chip>
        } @else {
          <ng-content select="[end]" />
        }
      </ng-container>
    </record-row>
  `,
  styles: `
    :host {
      display: block;
    }
    /* On a narrow phone it stands below the texts. */
    status-chip {
      margin-inline-start: auto;
    }
  `,
})
export class AccessRow {
  readonly access = input.required<Access>();
  readonly canOpen = input(false);
  readonly open = output();
}
