import { Component, computed, effect, ElementRef, inject, untracked, viewChild } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { FeedFrame } from '@app/components/feed/feed-frame';
import { GateFilter } from '@app/components/feed/gate-filter';
import { PostButton } from '@app/components/feed/post-button';
import { PostCard } from '@app/components/feed/post-card';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { Guests } from '@app/components/liberation/guests';
import { LiberationTerms } from '@app/components/liberation/liberation-terms';
import { Navigation } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';
import { GateOccurrence } from '@app/models/occurrence';
import { isManager } from '@app/models/user';
import { CondoDayPipe } from '@app/pipes/condo-day.pipe';
import { GateFeed } from '@app/services/gate-feed';
import { NotificationBadges } from '@app/services/notification-badges';
import { PushNotificationService } from '@app/services/push-notification.service';

/** Whom the residents expect, for those who open the gate. */
@Component({
  selector: 'gate-access-liberation-page',
  imports: [CondoDayPipe, FeedFrame, GateFilter, Guests, Header, IonButton, IonContent, IonIcon, LiberationTerms, PostButton, PostCard],
  templateUrl: './gate-access-liberation-page.html',
  styles: `
    :host {
      --opened: var(--ion-color-success);
      --closed: var(--ion-color-medium);
    }
  `,
})
export class GateAccessLiberationPage {
  private readonly navigation: Navigation = inject(Navigation);
  private readonly push = inject(PushNotificationService);
  private readonly content = viewChild.required<unknown, ElementRef<HTMLIonContentElement>>(IonContent, { read: ElementRef });

  protected readonly hasWriteAccess = isManager(inject(SessionService).user);
  protected readonly feed = new GateFeed({ subType: 'ACCESS' });
  private readonly unread = computed(() =>
    this.push.gateNotifications.filter(({ occurrence }) => occurrence instanceof GateOccurrence && occurrence.isAllowAccessType()),
  );
  protected readonly badges = new NotificationBadges(this.unread, this.feed.list);

  constructor() {
    // The list stands open all day: what a resident sends meanwhile belongs on it at once.
    effect(() => {
      const news = this.unread().filter((notification) => notification.isPush && notification.isNewOccurrenceNotification());
      const listed = new Set(untracked(this.feed.list.items).map(({ _id }) => _id));
      if (news.some(({ occurrence }) => occurrence && !listed.has(occurrence._id))) {
        void untracked(() => this.feed.list.catchUp());
      }
    });
  }

  ionViewWillEnter(): void {
    const { status } = this.feed.list;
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
    void this.content().nativeElement.scrollToTop();
    void this.feed.load();
  }
}
