import { Component, input } from '@angular/core';

/**
 * A heading with a white rounded block of rows below it. A button marked with `action` stands beside the heading:
 *
 *     <app-group heading="Condôminos">
 *       <ion-button action fill="clear">Adicionar</ion-button>
 *       @for (…) { <person-row /> }
 *     </app-group>
 */
@Component({
  selector: 'app-group',
  template: `
    <header>
      @if (heading()) {
        <h2>{{ heading() }}</h2>
      }
      <ng-content select="[action]" />
    </header>
    <div class="rows"><ng-content /></div>
  `,
  styles: `
    :host {
      display: block;
      max-width: var(--app-width);
      margin: 0 auto;
      padding: var(--app-space-2) var(--app-space-4);
    }
    header {
      display: flex;
      align-items: center;
      justify-content: space-between;
      gap: var(--app-space-3);
    }
    h2 {
      margin: var(--app-space-3) 0;
      font-size: 1.0625rem;
      font-weight: 700;
    }
    .rows {
      overflow: hidden;
      border-radius: var(--app-radius);
      background: var(--ion-item-background);
    }
    .rows > :last-child {
      border-bottom: 0;
    }
  `,
})
export class Group {
  readonly heading = input('');
}
