import { Component, input } from '@angular/core';
import { Group } from '@app/components/group/group';
import { ListFrame } from '@app/components/list/list-frame';
import type { GrowingList } from '@app/core/growing-list';
import type { Loaded } from '@app/core/loaded';

/** Frames the entries of a `MaintenanceList`, which the page writes as rows. */
@Component({
  selector: 'maintenance-list',
  imports: [Group, ListFrame],
  template: `
    <app-list
      loadingText="Carregando dados&#10;Por favor aguarde"
      errorText="Não foi possível obter os dados, puxe para baixo para tentar novamente."
      [emptyText]="emptyText()"
      [emptyIcon]="emptyIcon()"
      [list]="list()"
      [rows]="rows()"
    >
      <app-group [heading]="heading()"><ng-content /></app-group>
    </app-list>
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
})
export class MaintenanceListFrame {
  readonly list = input.required<Loaded<unknown>>();
  /** The entries that are drawn so far, of a list that grows for years. */
  readonly rows = input<GrowingList<unknown>>();
  readonly heading = input.required<string>();
  readonly emptyText = input.required<string>();
  readonly emptyIcon = input('construct-outline');
}
