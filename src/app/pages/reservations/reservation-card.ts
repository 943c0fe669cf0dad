/*
 * Draws one booking in two ways, chosen by `isOwn`. For staff the whole card is a button that
 * emits `open`, and it names who booked and when; for the household only the small button emits,
 * and it exists only while the booking is approved or pending. The card decides nothing about what
 * follows: the parent listens to `open` and offers the actions. Cancellation details appear in
 * both ways, but the household doesn't see the line on who canceled when no person is known.
 */
import { Component, computed, input, output } from '@angular/core';
import { IonBadge } from '@ionic/angular/ion-badge';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCard } from '@ionic/angular/ion-card';
import { IonIcon } from '@app/components/ion-icon';
import { StatusChip } from '@app/components/status-chip/status-chip';
import { recordOf } from '@app/models/entity';
import { Reservation } from '@app/models/reservation';
import { CurrencyPipe } from '@app/pipes/currency.pipe';
import { CustomLabelsPipe } from '@app/pipes/custom-labels.pipe';
import { MomentPipe } from '@app/pipes/moment.pipe';
import { NotificationBadge } from '@app/services/notification-badges';

/**
 * The square brackets keep "às" as literal text; without them its letters could be read as format
 * codes. A time shows as "às 14:30".
 */
const MOMENT = 'DD/MM/YYYY [às] HH:mm';

/**
 * A booking. The condo's staff see all that is known of it, and a tap anywhere offers what can be done; its own household
 * has a button for that while it can be canceled.
 */
@Component({
  selector: 'reservation-card',
  imports: [CurrencyPipe, CustomLabelsPipe, IonButton, IonBadge, IonCard, IonIcon, MomentPipe, StatusChip],
  template: `
    @let one = reservation();
    <ion-card class="edged" [button]="!isOwn()" [class]="one.status" [class.own]="isOwn()" (click)="isOwn() || open.emit()">
      <strong class="local">
        {{ one.localName }}
        @if (badge()?.isNew) {
          <ion-badge color="danger">NOVA</ion-badge>
        }
      </strong>
      @if (!isOwn()) {
        <ion-icon class="arrow" name="chevron-down" />
      } @else if (one.isApproved() || one.isPending()) {
        <ion-button fill="clear" color="medium" [attr.aria-label]="'Opções: ' + one.localName" (click)="open.emit()">
          <ion-icon slot="icon-only" name="chevron-down" />
        </ion-button>
      }
      <span><b>Data:</b> {{ one.formatDate('DD/MM/YYYY') }}</span>
      <span><b>Valor:</b> {{ one.value | currencyPipe }}</span>
      @if (isOwn()) {
        <span
          ><b>{{ 'residence' | customLabelsPipe: false : true }}:</b> {{ one.unit }}</span
        >
      } @else {
        <span><b>Reservada por:</b> {{ one.createdBy?.firstName }} {{ one.createdBy?.lastName }} - {{ one.unit }}</span>
        <span><b>Reservada em:</b> {{ one.createdAt | moment: format }}</span>
      }
      @if (one.isCanceled()) {
        @if (canceledBy() || !isOwn()) {
          <span><b>Cancelada por:</b> {{ canceledBy() || 'Sistema' }}</span>
        }
        <!-- A request that nobody has answered ends by itself. -->
        @if (one.canceledAt) {
          <span><b>Cancelada em:</b> {{ one.canceledAt | moment: format }}</span>
        }
      }
      <span>
        <b>Status: </b><status-chip>{{ one.statusLabel }}</status-chip>
        @if (badge()?.hasNewStatus) {
          <i role="img" aria-label="Mudou"></i>
        }
      </span>
      @if (one.observation) {
        <span class="observation"><b>Observações:</b> {{ one.observation }}</span>
      }
    </ion-card>
  `,
  styles: `
    :host {
      display: block;
      /* Off the screen it stays undrawn: a list of hundreds scrolls like a short one. */
      content-visibility: auto;
      contain-intrinsic-size: auto 180px;
    }
    ion-card:is(.ios, .md) {
      margin-top: 0;
      color: var(--ion-text-color);
      font-size: var(--app-text-small);
    }
    ion-card::part(native) {
      padding: var(--app-space-3) var(--app-space-4);
      line-height: 1.5;
    }
    ion-card.PENDING {
      --status: var(--app-status-black);
    }
    ion-card.DONE {
      --status: var(--app-status-blue);
    }
    ion-card > * {
      display: block;
      text-align: start;
      overflow-wrap: anywhere;
    }
    .local {
      padding-inline-end: 32px;
      margin-bottom: 2px;
      font-size: var(--app-text-heading);
      line-height: 1.4;
    }
    .own {
      padding: var(--app-space-3) var(--app-space-4);
      line-height: 1.5;
    }
    .own > ion-button {
      position: absolute;
      top: 0;
      right: 0;
      margin: 0;
    }
    .arrow {
      position: absolute;
      top: var(--app-space-4);
      right: var(--app-space-4);
      color: var(--app-muted);
      font-size: 1.25rem;
    }
    b {
      color: var(--app-muted);
      font-weight: 500;
    }
    i {
      display: inline-block;
      margin-inline-start: var(--app-space-2);
      width: 10px;
      height: 10px;
      border-radius: 50%;
      background: var(--ion-color-danger);
    }
    .observation {
      white-space: pre-line;
    }
  `,
})
export class ReservationCard {
  /**
   * Its status doubles as a CSS class on the card, where PENDING and DONE set the color variable
   * `--status`. Renaming a status code therefore means changing the styles too.
   */
  readonly reservation = input.required<Reservation>();
  /**
   * Optional: without one, neither the "NOVA" mark nor the dot beside the status is drawn.
   */
  readonly badge = input<NotificationBadge>();
  /**
   * In the household's way, a click on the button also bubbles up to the card. The card's handler
   * stops at `isOwn() ||`, so `open` is emitted once and not twice.
   */
  readonly isOwn = input(false);
  /**
   * Carries no value, so the parent has to know from its own template which booking the card
   * shows.
   */
  readonly open = output();

  /**
   * Templates reach only members of the class, not constants of the module.
   */
  protected readonly format = MOMENT;
  /**
   * Empty when there is no person on record. Staff then read "Sistema" in its place, and the
   * household gets no such line at all.
   */
  protected readonly canceledBy = computed(() => {
    // `canceledBy` may come without a person's data, so it is checked before the names are read;
    // otherwise the text could not be built for a booking that ended by itself.
    const person = recordOf(this.reservation().canceledBy);
    return person ? `${person['firstName']} ${person['lastName']}` : '';
  });
}
