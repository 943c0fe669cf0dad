import { Component, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { Group } from '@app/components/group/group';
import { IonIcon } from '@app/components/ion-icon';
import { refreshAfterLateActions } from '@app/core/actions';
import { Loaded } from '@app/core/loaded';
import { PagedList } from '@app/core/paged-list';
import { PageState } from './page-state';
import { Placeholders } from './placeholders';

/** One of a page's several lists under its heading, with a state and a way to load again of its own. Its rows stand in it. */
@Component({
  selector: 'app-list-section',
  imports: [Group, IonButton, IonIcon, PageState, Placeholders],
  template: `
    <app-group [heading]="heading()" [count]="count()">
      <ion-button action fill="clear" [attr.aria-label]="'Atualizar ' + heading()" (click)="list().load()">
        <ion-icon slot="icon-only" name="refresh" aria-hidden="true" />
      </ion-button>
      @if (list().status.isDownloading()) {
        <app-placeholders [rows]="placeholders()" />
      } @else if (list().status.isError()) {
        <app-page-state kind="error" [text]="errorText()" [error]="list().error()" (retry)="list().load()" />
      } @else if (list().items().length) {
        <ng-content />
      } @else if (list().status.isSuccess()) {
        <p>{{ emptyText() }}</p>
      }
    </app-group>
  `,
  styles: `
    :host {
      display: block;
    }
  `,
})
export class ListSection {
  // eslint-disable-next-line @typescript-eslint/no-explicit-any
  readonly list = input.required<PagedList<any> | Loaded<unknown>>();
  readonly heading = input.required<string>();
  /** The red number beside the heading: what waits here. */
  readonly count = input(0);
  readonly errorText = input.required<string>();
  readonly emptyText = input.required<string>();
  /** How many grey rows stand there while the list loads. */
  readonly placeholders = input.required<number>();

  constructor() {
    refreshAfterLateActions(() => void this.list().refresh());
  }
}
