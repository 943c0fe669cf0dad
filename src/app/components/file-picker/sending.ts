import { Component, input } from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { isOnline } from '@app/device/connection';

/** Stands in the place of a file that is on its way, and says what it waits for. */
@Component({
  selector: 'app-sending',
  imports: [IonSpinner],
  template: `
    @if (isOnline()) {
      <ion-spinner aria-label="Enviando..." />
      @if (progress()) {
        <span>{{ progress() }}%</span>
      }
    } @else {
      <span>Sem conexão</span>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      align-items: center;
      font-size: var(--app-text-small);
      text-align: center;
    }
  `,
})
export class Sending {
  /** Per cent, where it is known. */
  readonly progress = input(0);
  protected readonly isOnline = isOnline;
}
