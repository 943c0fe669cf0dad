/*
 * Offers a popover with a single entry that leads to the person's own bookings.
 */
import { Component, inject, input } from '@angular/core';
import { IonItem } from '@ionic/angular/ion-item';
import { IonList } from '@ionic/angular/ion-list';
import { injectPage, Navigation } from '@app/core/navigation';
import { User } from '@app/models/user';

/** A small menu beside the bookable areas. */
@Component({
  selector: 'reserve-local-popover-page',
  imports: [IonItem, IonList],
  template: `
    <ion-list lines="none">
      <ion-item button [detail]="false" (click)="myReservations()">Minhas reservas</ion-item>
    </ion-list>
  `,
})
export class ReserveLocalPopoverPage {
  readonly user = input<User>();

  readonly page = injectPage();
  private readonly navigation = inject(Navigation);

  protected async myReservations(): Promise<void> {
    // Awaited first, so that the popover is gone before the modal opens; the other way round,
    // closing would come with the modal already on top.
    await this.page.close();
    await this.navigation.openModal('MyReservationsPage');
  }
}
