/*
 * Shows the gate's feed narrowed to the subtype ACCESS. The feed holds the list and its loading
 * state; the badges are built on the same feed, and the page triggers loading on entry or after a
 * correction. Settings open as a modal, comments as a pushed page.
 */
import { Component, inject, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { PostButton } from '@app/components/feed/post-button';
import { PostCard } from '@app/components/feed/post-card';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { Guests } from '@app/components/liberation/guests';
import { LiberationTerms } from '@app/components/liberation/liberation-terms';
import { PlainText } from '@app/components/rich-text/plain-text';
import { Navigation } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';
import { GateOccurrence } from '@app/models/occurrence';
import { isManager } from '@app/models/user';
import { CondoDayPipe } from '@app/pipes/condo-day.pipe';
import { GateFeed } from '@app/services/gate-feed';
import { NotificationBadges } from '@app/services/notification-badges';
import { GateList } from './gate-list';

/** Whom the residents expect, for those who open the gate. */
@Component({
  selector: 'gate-access-liberation-page',
  imports: [CondoDayPipe, GateList, Guests, Header, IonButton, IonContent, IonIcon, LiberationTerms, PlainText, PostButton, PostCard],
  templateUrl: './gate-access-liberation-page.html',
})
export class GateAccessLiberationPage {
  private readonly navigation = inject(Navigation);
  private readonly content = viewChild.required(IonContent);

  /**
   * Read once when the page is created; the page must be built anew to take up another role.
   */
  protected readonly hasWriteAccess = isManager(inject(SessionService).user);
  protected readonly feed = new GateFeed({ subType: 'ACCESS' });
  /**
   * The last argument is a function so that the filter is looked at when the badges ask, not when
   * the page is built.
   */
  protected readonly badges = new NotificationBadges(this.feed.unread, this.feed.list, () => !this.feed.isFiltered());

  ionViewWillEnter(): void {
    const { status } = this.feed.list;
    // Ionic keeps a page alive under those pushed over it and calls this hook on each return, so a
    // list that is loaded or on its way is left alone. In any other state, such as before the
    // first load, it loads.
    if (!status.isSuccess() && !status.isDownloading()) {
      void this.feed.load();
    }
  }

  protected openAccessLiberationConfig(): void {
    void this.navigation.openModal('GateAccessLiberationConfig');
  }

  protected async showCommentModal(occurrence: GateOccurrence): Promise<void> {
    await this.navigation.push('CommentModalPage', { occurrence, condoId: this.feed.condo._id });
  }

  /** After a guest's record has been corrected. */
  protected reload(): void {
    // Unlike the entry hook, this loads whatever the list's state, since the list on the screen is
    // outdated. Neither promise is awaited, so scrolling and loading run side by side.
    void this.content().scrollToTop();
    void this.feed.load();
  }
}
