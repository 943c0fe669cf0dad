/*
 * Draws one place and reports clicks to its parent, without calling any service or changing the
 * place. A place with 12 ratings and a mean of 4.5 reads '4.5 (12)' beside a full star, while a
 * count of 0 shows 'Novo!' and an outlined one.
 */
import { Component, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCard } from '@ionic/angular/ion-card';
import { IonIcon } from '@app/components/ion-icon';
import { CondoRatingLocal } from '@app/models/condo-rating';

/** A place with its mean mark, which leads the managers to all its ratings. */
@Component({
  selector: 'condo-rating-local-card',
  imports: [IonButton, IonCard, IonIcon],
  template: `
    @let place = ratingLocal();
    <ion-card>
      <div class="head">
        <h2>{{ place.title }}</h2>
        @if (isAdmin()) {
          <ion-button fill="clear" [attr.aria-label]="'Opções de ' + place.title" (click)="actionSheet.emit()">
            <ion-icon slot="icon-only" name="chevron-down" aria-hidden="true" />
          </ion-button>
        }
      </div>
      <p>{{ place.description }}</p>
      <div class="actions">
        <ion-button fill="clear" [disabled]="!isAdmin()" (click)="ratingDetails.emit()">
          <ion-icon slot="start" [name]="place.totalOfRatings ? 'star' : 'star-outline'" aria-hidden="true" />
          {{ place.totalOfRatings ? place.rating + ' (' + place.totalOfRatings + ')' : 'Novo!' }}
        </ion-button>
        <ion-button fill="outline" (click)="rate.emit()">Avaliar</ion-button>
      </div>
    </ion-card>
  `,
  styleUrl: './condo-rating-local-card.scss',
})
export class CondoRatingLocalCard {
  readonly ratingLocal = input.required<CondoRatingLocal>();
  /**
   * Governs two things differently: the options button is left out for others, while the mark
   * stays visible to them but disabled. It is off unless the parent sets it.
   */
  readonly isAdmin = input(false);
  /**
   * Like the other two outputs it carries no value, so the parent must know which place the card
   * stands for.
   */
  readonly actionSheet = output();
  readonly ratingDetails = output();
  readonly rate = output();
}
