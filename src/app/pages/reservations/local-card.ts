/*
 * Shows an area as a card, with the pictures in a carousel above the name, and projects the host's
 * own content below the name.
 */
import { Component, input } from '@angular/core';
import { IonCard } from '@ionic/angular/ion-card';
import { Carousel } from '@app/components/media/carousel';
import { ReservationLocal } from '@app/models/reservation-local';

/** A bookable area with its pictures and its name; what else is said of it stands inside. */
@Component({
  selector: 'local-card',
  imports: [Carousel, IonCard],
  template: `
    <ion-card>
      <app-carousel [pictures]="local().pictures" [canOpen]="canOpenPictures()" />
      <div class="texts">
        <h2>{{ local().name }}</h2>
        <ng-content />
      </div>
    </ion-card>
  `,
  styles: `
    ion-card:is(.ios, .md) {
      color: var(--ion-text-color);
      font-size: var(--app-text);
    }
    .texts {
      display: flex;
      flex: 1;
      flex-direction: column;
      padding: var(--app-space-4);
    }
    h2 {
      margin: 0 0 var(--app-space-1);
      font-size: 1.1875rem;
      font-weight: 700;
      overflow-wrap: anywhere;
    }
  `,
})
export class LocalCard {
  /**
   * Has to be bound by the host: Angular throws when a required input is read without a value.
   */
  readonly local = input.required<ReservationLocal>();
  /**
   * Off by default, so a host has to ask for pictures that can be opened.
   */
  readonly canOpenPictures = input(false);
}
