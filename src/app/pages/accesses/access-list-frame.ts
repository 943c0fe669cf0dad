/*
 * Draws an access list: the day fields on top, then the rows with the texts for loading, failure
 * and emptiness. The day fields write straight into the controls of the list, whose own
 * subscription then loads again, so nothing here starts a request. Pages differ in the row
 * template that they hand in.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, contentChild, input, TemplateRef } from '@angular/core';
import { DayRange } from '@app/components/form/day-range';
import { Group } from '@app/components/group/group';
import { ListFrame } from '@app/components/list/list-frame';
import { AccessList } from './access-list';

/** An `AccessList` inside `ion-content`. The template `#row` draws one access; what is marked with `empty` stands below the text of an empty list. */
@Component({
  selector: 'access-list-frame',
  imports: [DayRange, Group, ListFrame, NgTemplateOutlet],
  template: `
    @let accesses = list().accesses;
    @if (showsDays() && !accesses.status.isError()) {
      <app-day-range [start]="list().startDate" [end]="list().endDate" [min]="list().minDate" [max]="list().maxDate()" />
    }
    <app-list
      loadingText="Carregando dados"
      errorText="Não foi possível obter os dados de acesso, clique no botão abaixo para tentar novamente."
      notFoundText="Nenhum acesso encontrado"
      more="mais acessos"
      [emptyText]="emptyText()"
      [filter]="list().filter"
      [list]="accesses"
      [rows]="list().rows"
    >
      <ng-content ngProjectAs="[empty]" select="[empty]" />
      <app-group [heading]="heading()">
        @for (access of list().rows.shown(); track access._id) {
          <ng-container [ngTemplateOutlet]="row()" [ngTemplateOutletContext]="{ $implicit: access }" />
        }
      </app-group>
    </app-list>
  `,
})
export class AccessListFrame {
  readonly list = input.required<AccessList>();
  readonly emptyText = input.required<string>();
  readonly heading = input('');
  /**
   * With false the day fields are left out, but their range still limits the query.
   */
  readonly showsDays = input(true);

  /**
   * Each access reaches the template as `$implicit`, so a page names it with `let-access`.
   */
  protected readonly row = contentChild.required<TemplateRef<unknown>>('row');
}
