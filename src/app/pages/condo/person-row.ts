import { Component, input, output } from '@angular/core';
import { RecordRow } from '@app/components/record-row/record-row';
import { User } from '@app/models/user';

/** A person in a list; buttons of the row stand in it. */
@Component({
  selector: 'person-row',
  imports: [RecordRow],
  template: `
    <record-row [picture]="person().picture ?? null" [enlarges]="enlarges()" [canOpen]="canOpen()" (open)="open.emit()">
      <span>{{ person().firstName }} {{ person().lastName }}</span>
      @if (note()) {
        <small class="muted">{{ note() }}</small>
      }
      <ng-container ngProjectAs="[end]"><ng-content /></ng-container>
    </record-row>
  `,
  styles: `
    :host {
      display: block;
    }
  `,
})
export class PersonRow {
  readonly person = input.required<User>();
  /** A second line: what the person is here. */
  readonly note = input('');
  readonly canOpen = input(false);
  /** Whether a tap on the picture shows it large. */
  readonly enlarges = input(true);
  readonly open = output();
}
