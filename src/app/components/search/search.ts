import { Component, input, model } from '@angular/core';
import { IonSearchbar } from '@ionic/angular/ion-searchbar';

/**
 * The search field of a list. For a `PagedList`, which waits for a pause and asks the service:
 * `<app-search [text]="list.search()" (textChange)="list.searchFor($event)" />`.
 */
@Component({
  selector: 'app-search',
  imports: [IonSearchbar],
  template: `
    <ion-searchbar
      [attr.aria-label]="placeholder()"
      [placeholder]="placeholder()"
      [value]="text()"
      [debounce]="0"
      (ionInput)="text.set($event.detail.value ?? '')"
    />
  `,
})
export class Search {
  readonly placeholder = input('Pesquisar');
  /** As typed; whoever compares it trims it. */
  readonly text = model('');
}
