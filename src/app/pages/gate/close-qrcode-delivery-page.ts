/*
 * Draws a QR code for one parcel beneath the facts about it. The page changes nothing itself and
 * hands no result to its opener: both the title and the code are computed from the occurrence it
 * receives, and follow if that input is replaced.
 */
import { Component, computed, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { DeliveryFacts } from '@app/components/delivery-facts/delivery-facts';
import { Header } from '@app/components/header/header';
import { QrCode } from '@app/components/qr-code/qr-code';
import { SessionService } from '@app/core/session.service';
import { GateOccurrence } from '@app/models/occurrence';
import { CustomLabelsPipe } from '@app/pipes/custom-labels.pipe';
import { deliveryCode } from '@app/util/qr-code-payload';

/** The code that the resident reads with the own phone to take the parcel. */
@Component({
  selector: 'close-qrcode-delivery-page',
  imports: [CustomLabelsPipe, DeliveryFacts, Header, IonContent, QrCode],
  template: `
    <app-header [title]="canEdit() ? 'Baixa de encomenda por QR Code' : 'Confirmação de recebimento de encomenda'" />
    <ion-content>
      <div class="page-column">
        <app-delivery-facts
          [heading]="('residence' | customLabelsPipe: false : true) + '(s):'"
          [delivery]="occurrence()"
          [showsTags]="true"
        >
          <h2>Apresente o código abaixo para o {{ 'resident' | customLabelsPipe }}:</h2>
          <app-qr-code [text]="deliveryQrCodeData()" />
        </app-delivery-facts>
      </div>
    </ion-content>
  `,
  styles: `
    h2 {
      text-align: center;
      text-wrap: balance;
    }
    app-qr-code {
      width: fit-content;
      margin: var(--app-space-3) auto var(--app-space-5);
      padding: var(--app-space-4);
      border-radius: var(--app-radius);
      background: #fff;
      box-shadow: var(--app-shadow);
    }
  `,
})
export class CloseQRCodeDeliveryPage {
  readonly occurrence = input.required<GateOccurrence>();

  private readonly user = inject(SessionService).user;
  /**
   * Decides the title and nothing else here: the facts and the code are drawn for either answer.
   */
  protected readonly canEdit = computed(() => this.occurrence().canHandOver(this.user));
  /**
   * Built from the _id alone, so the parcel's text, units and state play no part in it. As a
   * computed it is worked out again when the input changes, not at each drawing of the page.
   */
  protected readonly deliveryQrCodeData = computed(() => deliveryCode(this.occurrence()._id));
}
