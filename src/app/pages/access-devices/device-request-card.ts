/*
 * Draws one device request as a card and leaves all decisions to its parent: data comes in through
 * inputs, and a tap on the options button goes out as an event. The request's status becomes a CSS
 * class beside "edged", so a PENDING request takes its --status colour from the styles here. The
 * vehicle, picture, additional information and conclusion get a row only when the request has
 * them, while residence, person, type and quantity keep their labels even when the value is
 * missing.
 */
import { Component, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonCard } from '@ionic/angular/ion-card';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { Files } from '@app/components/files/files';
import { IonIcon } from '@app/components/ion-icon';
import { RowIcon } from '@app/components/record-row/row-icon';
import { StatusChip } from '@app/components/status-chip/status-chip';
import { FaceDirective } from '@app/directives/face.directive';
import { DeviceRequest } from '@app/models/device-request';
import { CustomLabelsPipe } from '@app/pipes/custom-labels.pipe';
import { TimeAgoPipe } from '@app/pipes/time-ago.pipe';

/** Who asks for which access devices, and what became of it. */
@Component({
  selector: 'device-request-card',
  imports: [CustomLabelsPipe, FaceDirective, Files, IonButton, IonCard, IonIcon, IonSpinner, RowIcon, StatusChip, TimeAgoPipe],
  template: `
    @let one = request();
    <ion-card class="edged" [class]="one.status">
      <div class="head">
        <img alt="" width="44" height="44" [face]="one.createdBy?.picture" />
        <div>
          <strong>{{ one.createdBy?.fullName }}</strong>
          <small class="muted"><row-icon name="calendar-outline" /> {{ one.createdAt | timeAgo: 'DD/MM/YY HH:mm' }}</small>
        </div>
        @if (isSending()) {
          <ion-spinner aria-label="Enviando..." />
        } @else if (hasActions()) {
          <ion-button fill="clear" color="medium" aria-label="Opções" (click)="open.emit()">
            <ion-icon slot="icon-only" name="chevron-down" aria-hidden="true" />
          </ion-button>
        }
      </div>
      <status-chip>{{ one.statusLabel }}</status-chip>
      <p>
        <row-icon name="home-outline" /> <b>{{ 'residence' | customLabelsPipe: false : true }}:</b> {{ one.residence?.identification }}
      </p>
      <p><row-icon name="person-outline" /> <b>Usuario:</b> {{ one.user?.fullName }}</p>
      @if (one.condoVehicle?.model) {
        <p><row-icon name="car-outline" /> <b>Veiculo:</b> {{ one.condoVehicle?.model }} - {{ one.condoVehicle?.plate }}</p>
      }
      <p><row-icon name="key-outline" /> <b>Tipo:</b> {{ one.typeLabel }}</p>
      <p><row-icon name="layers-outline" /> <b>Quantidade:</b> {{ one.quantity }}</p>
      @if (one.picture; as picture) {
        <app-files [files]="[picture]" />
      }
      @if (one.requestDescription) {
        <p class="text"><b>Informações adicionais:</b><br />{{ one.requestDescription }}</p>
      }
      @if (one.requestStatusDescription) {
        <p class="text"><b>Conclusão:</b><br />{{ one.requestStatusDescription }}</p>
      }
    </ion-card>
  `,
  styles: `
    :host {
      display: block;
    }
    ion-card:is(.ios, .md) {
      margin-bottom: 0;
      padding: var(--app-space-4);
      color: var(--ion-text-color);
      font-size: var(--app-text-small);
    }
    ion-card.PENDING {
      --status: var(--app-status-blue);
    }
    .head {
      display: flex;
      align-items: center;
      gap: var(--app-space-3);
      margin-bottom: var(--app-space-3);
    }
    .head div {
      flex: 1;
      min-width: 0;
    }
    strong {
      display: block;
      font-size: var(--app-text);
    }
    small {
      font-size: inherit;
    }
    strong,
    p:not(.text) {
      overflow: hidden;
      text-overflow: ellipsis;
      white-space: nowrap;
    }
    status-chip {
      float: right;
    }
    p {
      margin: var(--app-space-1) 0;
    }
    .text {
      margin-top: var(--app-space-3);
      white-space: pre-line;
      overflow-wrap: anywhere;
    }
    b {
      font-weight: 600;
    }
    row-icon {
      margin-inline-end: var(--app-space-1);
      color: var(--app-muted);
      vertical-align: -2px;
    }
  `,
})
export class DeviceRequestCard {
  /**
   * Required, so a parent that doesn't bind it fails to compile. The author, person and unit
   * inside it may be absent, which the template allows for with ?. and then shows nothing after
   * the label. The vehicle row depends on the model, not on the plate.
   */
  readonly request = input.required<DeviceRequest>();
  /**
   * Offers the options button, and is off unless the parent turns it on. The template asks
   * isSending first: with both true, the spinner takes the button's place, so no second choice can
   * be started from this card while the first one is under way.
   */
  readonly hasActions = input(false);
  /** What somebody has just decided is on its way. */
  readonly isSending = input(false);
  /**
   * Emits without a value when the options button is tapped. The parent has to know from its own
   * template which request the card belongs to.
   */
  readonly open = output();
}
