import { Component, input } from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';

/** Stands at the end of a list while its next page is on the way. */
@Component({
  selector: 'app-loading-more',
  host: { class: 'muted' },
  imports: [IonSpinner],
  template: `<ion-spinner aria-hidden="true" /> Carregando {{ what() }}...`,
  styles: `
    :host {
      display: flex;
      align-items: center;
      justify-content: center;
      gap: var(--app-space-2);
      padding: var(--app-space-3);
    }
  `,
})
export class LoadingMore {
  readonly what = input('mais');
}
