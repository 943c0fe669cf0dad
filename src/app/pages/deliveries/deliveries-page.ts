import { Component, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { DeliveryFacts } from '@app/components/delivery-facts/delivery-facts';
import { FeedFrame } from '@app/components/feed/feed-frame';
import { GateFilter } from '@app/components/feed/gate-filter';
import { PostButton } from '@app/components/feed/post-button';
import { PostCard } from '@app/components/feed/post-card';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { QrCode } from '@app/components/qr-code/qr-code';
import { PlainText } from '@app/components/rich-text/plain-text';
import { Navigation } from '@app/core/navigation';
import { Notification } from '@app/models/notification';
import { GateOccurrence } from '@app/models/occurrence';
import { NotificationBadges } from '@app/services/notification-badges';
import { OwnDeliveries } from './own-deliveries';

/** What the gate has received for the person's units. */
@Component({
  selector: 'page-deliveries',
  imports: [DeliveryFacts, FeedFrame, GateFilter, Header, IonButton, IonContent, IonIcon, PlainText, PostButton, PostCard, QrCode],
  templateUrl: './deliveries-page.html',
  styles: `
    app-qr-code {
      margin-top: var(--app-space-3);
    }
  `,
})
export class DeliveriesPage {
  readonly notifications = input<Notification[]>([]);

  private readonly navigation = inject(Navigation);
  protected readonly feed = new OwnDeliveries();
  protected readonly badges = new NotificationBadges(this.notifications, this.feed.list, () => !this.feed.isFiltered());

  /** Loads on the way back from the scanner, too: the parcel may have been taken. */
  ionViewWillEnter(): void {
    void this.feed.load();
  }

  protected openQrCodeScanner(): void {
    void this.navigation.push('QRCodeScannerPage');
  }

  protected showCommentModal(occurrence: GateOccurrence): void {
    void this.navigation.openModal('CommentModalPage', { occurrence, condoId: this.feed.condo._id });
  }

  protected showOccurrenceCloseModal(occurrence: GateOccurrence): void {
    void this.navigation.openModal('CloseDeliveryPage', { occurrence });
  }
}
