import { Component, computed, input, output } from '@angular/core';
import { IonBadge } from '@ionic/angular/ion-badge';
import { IonCard } from '@ionic/angular/ion-card';
import { IonIcon } from '@app/components/ion-icon';
import { recordOf } from '@app/models/entity';
import { Reservation } from '@app/models/reservation';
import { CurrencyPipe } from '@app/pipes/currency.pipe';
import { MomentPipe } from '@app/pipes/moment.pipe';
import { NotificationBadge } from '@app/services/notification-badges';

const MOMENT = 'DD/MM/YYYY [às] HH:mm';

/** A booking with all that the condo's staff want to know of it. A tap anywhere offers what can be done. */
@Component({
  selector: 'reservation-card',
  imports: [CurrencyPipe, IonBadge, IonCard, IonIcon, MomentPipe],
  template: `
    @let one = reservation();
    <ion-card button [class]="one.status" (click)="open.emit()">
      <strong class="local">
        {{ one.localName }}
        @if (badge()?.isNew) {
          <ion-badge color="danger">NOVA</ion-badge>
        }
      </strong>
      <ion-icon class="arrow" name="chevron-down" />
      <span><b>Data:</b> {{ one.formatDate('DD/MM/YYYY') }}</span>
      <span><b>Valor:</b> {{ one.value | currencyPipe }}</span>
      <span><b>Reservada por:</b> {{ one.createdBy?.firstName }} {{ one.createdBy?.lastName }} - {{ one.unit }}</span>
      <span><b>Reservada em:</b> {{ one.createdAt | moment: format }}</span>
      @if (one.isCanceled()) {
        <span><b>Cancelada por:</b> {{ canceledBy() }}</span>
        <span><b>Cancelada em:</b> {{ one.canceledAt | moment: format }}</span>
      }
      <span>
        <b>Status: </b><strong class="status">{{ one.statusLabel }}</strong>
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
    ion-card {
      --status: #373737;
      border-left: 4px solid var(--status);
      color: var(--ion-text-color);
      font-size: var(--app-text-small);
    }
    ion-card::part(native) {
      padding: var(--app-space-3) var(--app-space-4);
      line-height: 1.5;
    }
    .APPROVED {
      --status: #32db64;
    }
    .CANCELED,
    .CANCELED_WITH_PENALTY {
      --status: #f53d3d;
    }
    .DONE {
      --status: #387ef5;
    }
    ion-card > * {
      display: block;
      text-align: start;
      overflow-wrap: anywhere;
    }
    .local {
      padding-inline-end: 32px;
      font-size: var(--app-text-large);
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
    /* The colour itself is too light to be read on white. */
    .status {
      color: color-mix(in srgb, var(--status) 55%, black);
    }
    i {
      display: inline-block;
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
  readonly reservation = input.required<Reservation>();
  readonly badge = input<NotificationBadge>();
  readonly open = output();

  protected readonly format = MOMENT;
  protected readonly canceledBy = computed(() => {
    const person = recordOf(this.reservation().canceledBy);
    return person ? `${person['firstName']} ${person['lastName']}` : 'Sistema';
  });
}
