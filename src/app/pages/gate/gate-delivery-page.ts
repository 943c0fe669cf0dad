/*
 * Shows the gate's feed narrowed to parcels and opens the pages for entering, editing, handing
 * over and discussing one. Each of these methods waits for the page it opened and then refreshes
 * as much as that page's outcome calls for: the whole feed, a catch-up of the list, or the comment
 * badges. The two entry hooks split the work: loading starts before the transition, and drawing
 * the remaining cards waits until after it.
 */
import { Component, inject, signal, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { AddButton } from '@app/components/add-button/add-button';
import { DeliveryFacts } from '@app/components/delivery-facts/delivery-facts';
import { PostButton } from '@app/components/feed/post-button';
import { PostCard } from '@app/components/feed/post-card';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { PlainText } from '@app/components/rich-text/plain-text';
import { Dialogs, SheetButton } from '@app/core/dialogs';
import { Navigation } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';
import { GateOccurrence } from '@app/models/occurrence';
import { isStaff } from '@app/models/user';
import { GateFeed } from '@app/services/gate-feed';
import { NotificationBadges } from '@app/services/notification-badges';
import { GateList } from './gate-list';

/** Milliseconds in which a slow phone has time for a tap, once the page has come in. */
const PAUSE = 200;

/** The parcels that lie at the gate, and the ways to hand them over. */
@Component({
  selector: 'gate-delivery-page',
  imports: [AddButton, DeliveryFacts, GateList, Header, IonButton, IonContent, IonIcon, PlainText, PostButton, PostCard],
  templateUrl: './gate-delivery-page.html',
  styleUrl: './gate-delivery-page.scss',
})
export class GateDeliveryPage {
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(Navigation);
  private readonly content = viewChild.required(IonContent);

  protected readonly hasPermission = isStaff(inject(SessionService).user);
  protected readonly feed = new GateFeed({ subType: 'DELIVERY' });
  /**
   * The filter is asked through a function, so the badges see its state at that moment.
   */
  protected readonly badges = new NotificationBadges(this.feed.unread, this.feed.list, () => !this.feed.isFiltered());
  /** Whether the cards below the screen's edge are drawn too. */
  protected readonly isSettled = signal(false);

  ionViewWillEnter(): void {
    const { status } = this.feed.list;
    // The hook also runs on return from a pushed page; a list already loaded or still loading
    // isn't fetched again, while one in any other state is.
    if (!status.isSuccess() && !status.isDownloading()) {
      void this.feed.load();
    }
  }

  /**
   * Runs at each entry, but isSettled is never set back here, so after the first time the timer
   * changes nothing.
   */
  ionViewDidEnter(): void {
    // Whoever takes in a parcel has it in the hand: the button for a new one comes first.
    setTimeout(() => this.isSettled.set(true), PAUSE);
    // Both are asked for once the transition is over, ahead of the tap that will need them.
    this.navigation.preload('GateNewDeliveryPage', 'ResidencePickerModal');
  }

  protected openDeliveryConfig(): void {
    void this.navigation.openModal('GateDeliveryConfig');
  }

  /**
   * Serves for a new parcel and for editing: without an occurrence it opens an empty entry page,
   * with one it passes that record on. A falsy answer from the page leaves the list as it is.
   */
  protected async createGateOccurrence(occurrence?: GateOccurrence): Promise<void> {
    if (await this.navigation.ask('GateNewDeliveryPage', { occurrence })) {
      void this.content().scrollToTop();
      // An edited parcel is loaded again under the filter in force. For a new one the filter is
      // reset, as it might otherwise hide the parcel just entered.
      await (occurrence ? this.feed.load() : this.feed.resetFilter());
    }
  }

  protected async showCloseOccurrenceModal(occurrence: GateOccurrence): Promise<void> {
    // CloseDeliveryPage closes with true after a successful closing; leaving it any other way
    // gives nothing truthy, and the list isn't touched. Looking at the details of a closed parcel
    // takes the same path.
    if (await this.navigation.ask('CloseDeliveryPage', { occurrence })) {
      await this.feed.list.catchUp();
    }
  }

  /**
   * CloseQRCodeDeliveryPage gives no result of its own, so the answer is ignored and the list
   * catches up in every case.
   */
  protected async showCloseQRCodeOccurrenceModal(occurrence: GateOccurrence): Promise<void> {
    await this.navigation.ask('CloseQRCodeDeliveryPage', { occurrence });
    // Its resident may have taken it.
    await this.feed.list.catchUp();
  }

  protected async showCommentModal(occurrence: GateOccurrence, tap: Event): Promise<void> {
    // Keeps the tap from also reaching listeners on the elements around the button.
    tap.stopPropagation();
    await this.navigation.push('CommentModalPage', { occurrence, condoId: this.feed.condo._id });
    // Comes after the awaited push, so the badges of this parcel are not marked as read if opening
    // the comments fails.
    this.badges.readCommentNotifications(occurrence);
  }

  protected async showActionSheet(occurrence: GateOccurrence): Promise<void> {
    // A condition that doesn't hold leaves false in place of its button, which the type allows for
    // and the sheet receives as it is. A closed parcel offers its details, an opened one the
    // editing.
    const buttons: (SheetButton | false)[] = [
      occurrence.isClosed() && {
        text: 'Detalhes da encomenda',
        icon: 'information-circle-outline',
        // With void the handler returns nothing instead of a promise, so it is done as soon as the
        // page has been asked for.
        handler: () => void this.showCloseOccurrenceModal(occurrence),
      },
      occurrence.isOpened() && { text: 'Editar', icon: 'create-outline', handler: () => void this.createGateOccurrence(occurrence) },
    ];
    await this.dialogs.sheet({ buttons, cancel: 'Cancelar' });
  }
}
