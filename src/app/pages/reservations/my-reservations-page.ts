/*
 * Shows the bookings of the person's own residences, with a filter, badges for answers, and a way
 * to cancel. The data comes from an OwnReservations feed, which also holds the filter and the
 * condo used for requests. Entering the page loads the feed and the areas to filter by; a new
 * booking resets the filter, and a cancellation loads the feed again.
 */
import { Component, computed, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { AddButton } from '@app/components/add-button/add-button';
import { FeedFrame } from '@app/components/feed/feed-frame';
import { SelectField } from '@app/components/form/select-field';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { Actions } from '@app/core/actions';
import { SessionService } from '@app/core/session.service';
import { Dialogs } from '@app/core/dialogs';
import { onChange } from '@app/core/events';
import { Navigation } from '@app/core/navigation';
import { ResponseError } from '@app/models/app-error';
import { idOf } from '@app/models/entity';
import { Notification } from '@app/models/notification';
import { Reservation } from '@app/models/reservation';
import { NotificationBadges } from '@app/services/notification-badges';
import { PushNotificationService } from '@app/services/push-notification.service';
import { ReservationService } from '@app/services/reservation.service';
import { fineWarning } from './fine-warning';
import { ORDERS, OwnReservations, STATUSES } from './own-reservations';
import { ReservationCard } from './reservation-card';

const { RESERVATION_APPROVED, RESERVATION_REJECTED } = Notification.TYPES;

/**
 * Other reservation notifications say nothing about an answer and so set no badge here.
 */
const isAnswer = ({ type }: Notification): boolean => type === RESERVATION_APPROVED || type === RESERVATION_REJECTED;

/** What the person's households have booked. */
@Component({
  selector: 'my-reservations-page',
  imports: [AddButton, FeedFrame, Header, IonButton, IonContent, IonIcon, ReservationCard, SelectField],
  templateUrl: './my-reservations-page.html',
  styles: `
    reservation-card:first-of-type {
      margin-top: var(--app-space-3);
    }
  `,
})
export class MyReservationsPage {
  private readonly actions = inject(Actions);
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(Navigation);
  private readonly push = inject(PushNotificationService);
  private readonly reservationService = inject(ReservationService);
  /**
   * Read once, on creation; the warning about fines needs it.
   */
  private readonly user = inject(SessionService).user;

  protected readonly statuses = STATUSES;
  protected readonly orders = ORDERS;
  protected readonly feed = new OwnReservations();

  /** As the tile counts them, also those that arrive meanwhile. */
  private readonly notifications = computed(() => this.push.reservationNotifications.filter(isAnswer));
  /**
   * Has to come after `feed` and `notifications`, as fields are initialized in the order in which
   * they are written.
   */
  protected readonly badges = new NotificationBadges(this.notifications, this.feed.list, () => false);

  /**
   * The loaded bookings carry the penalties of their area, so a change to an area makes them
   * outdated.
   */
  constructor() {
    // Whoever cancels is warned of fines, which may be new.
    onChange(['RESERVATION-LOCALS-CHANGED'], () => void this.feed.list.catchUp());
  }

  /** Loads on the way back from a new booking, too. */
  ionViewWillEnter(): void {
    // Neither load waits for the other: loadLocals handles its own failure, so the bookings appear
    // even if the areas don't.
    void this.feed.loadLocals();
    void this.feed.load();
  }

  ionViewDidEnter(): void {
    this.navigation.preload('ReserveLocalPage');
  }

  protected async openLocalsPage(): Promise<void> {
    if (await this.navigation.ask('ReserveLocalPage')) {
      // A filter left on another status or area could hide the booking just made.
      await this.feed.resetFilter();
    }
  }

  protected showActionSheet(reservation: Reservation): void {
    // The sheet has no check of its own for whether the booking can still be canceled; the card
    // shows its button only for approved and pending ones.
    void this.dialogs.sheet({
      buttons: [
        { text: 'Cancelar reserva', icon: 'trash-outline', role: 'destructive', handler: () => void this.cancelReservation(reservation) },
      ],
      cancel: 'Fechar',
    });
  }

  private async cancelReservation(reservation: Reservation): Promise<void> {
    const { _id, reservationLocal } = reservation;
    const { condo } = this.feed;
    const outcome = await this.actions.run({
      confirm: {
        title: 'Cancelar reserva',
        message: `${fineWarning(reservation, this.user, condo)}Deseja realmente efetuar o cancelamento?`,
        destructive: true,
      },
      loading: 'Cancelando reserva...',
      // The feed asks for the area as an object with name and penalties, while the request takes
      // an id, hence idOf. The status sent is the one loaded with the booking.
      request: () => this.reservationService.cancelReservation(condo._id, idOf(reservationLocal), _id, reservation.status),
      timeout: 0,
      failure: 'Não foi possível cancelar sua reserva. Tente novamente',
      failureDuration: 3000,
    });
    // Refused, it may have been canceled before.
    if (outcome.done || outcome.error instanceof ResponseError) {
      // After an error of another kind, the list stays as it was and only the failure message
      // shows.
      await this.feed.load();
    }
  }
}
