import { Component, input, ViewEncapsulation } from '@angular/core';
import { IonBadge } from '@ionic/angular/ion-badge';

/**
 * A heading with a white rounded block of rows below it. Rows are whatever stands in it: `person-row`, `choice-row`,
 * `ion-item` with an `ion-label` of `h3` and `p`, a `ul`; a `p` says that there is nothing. A button marked with `action` stands
 * beside the heading:
 *
 *     <app-group heading="Condôminos">
 *       <ion-button action fill="clear">Adicionar</ion-button>
 *       @for (…) { <person-row /> } @empty { <p>Nenhum condômino</p> }
 *     </app-group>
 */
@Component({
  selector: 'app-group',
  encapsulation: ViewEncapsulation.None,
  imports: [IonBadge],
  template: `
    <div class="heading">
      @if (heading()) {
        <h2>
          {{ heading() }}
          @if (count()) {
            <ion-badge color="danger">{{ count() }}</ion-badge>
          }
        </h2>
      }
      <ng-content select="[action]" />
    </div>
    <div class="rows"><ng-content /></div>
  `,
  styleUrl: './group.scss',
})
export class Group {
  readonly heading = input('');
  /** The red number of what waits here. */
  readonly count = input(0);
}
