import { Component, computed, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { Group } from '@app/components/group/group';
import { IonIcon } from '@app/components/ion-icon';
import { refreshAfterLateActions } from '@app/core/actions';
import { Loaded } from '@app/core/loaded';
import { PagedList } from '@app/core/paged-list';
import { PageState } from './page-state';

/** One of a page's several lists under its heading, with a state and a way to load again of its own. Its rows stand in it. */
@Component({
  selector: 'app-list-section',
  imports: [Group, IonButton, IonIcon, PageState],
  template: `
    <app-group [heading]="heading()" [count]="count()">
      <ion-button action fill="clear" [attr.aria-label]="'Atualizar ' + heading()" (click)="list().load()">
        <ion-icon slot="icon-only" name="refresh" aria-hidden="true" />
      </ion-button>
      @if (list().status.isDownloading()) {
        <div role="status" aria-label="Carregando...">
          @for (_ of bars(); track $index) {
            <div class="placeholder"><i></i><i></i><i></i></div>
          }
        </div>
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
    .placeholder {
      display: grid;
      gap: var(--app-space-2);
      padding: var(--app-space-3) var(--app-space-4);
    }
    i {
      width: 80%;
      height: 15px;
      border-radius: var(--app-radius-small);
      background: var(--ion-color-light);
    }
    i:first-child {
      width: 40%;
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
  /** How many rows the grey bars stand for while the list loads. */
  readonly placeholders = input.required<number>();

  constructor() {
    refreshAfterLateActions(() => void this.list().refresh());
  }

  protected readonly bars = computed(() => Array.from({ length: this.placeholders() }));
}
