/*
 * Shows the feed of notices and opens a sheet of actions for one of them. Feed, badges, removal
 * and moderation share the feed's condo and list, so what an action changes is what the page
 * displays. Which actions a sheet offers depends on the user's rights to that notice and on
 * whether they manage the condo.
 */
import { Component, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@app/components/ion-icon';
import { CommentsButton } from '@app/components/feed/comments-button';
import { FeedFrame } from '@app/components/feed/feed-frame';
import { PostFilter } from '@app/components/feed/post-filter';
import { LikeButton } from '@app/components/feed/like-button';
import { PostCard } from '@app/components/feed/post-card';
import { Header } from '@app/components/header/header';
import { WhileNear } from '@app/components/list/while-near';
import { RichText } from '@app/components/rich-text/rich-text';
import { Notification } from '@app/models/notification';
import { AdviceOccurrence } from '@app/models/occurrence';
import { isManager } from '@app/models/user';
import { Dialogs, SheetButton } from '@app/core/dialogs';
import { CommentModeration, moderationOf } from '@app/services/comment-moderation';
import { PostFeed } from '@app/services/post-feed';
import { PostRemoval } from '@app/services/post-removal';
import { Navigation } from '@app/core/navigation';
import { NotificationBadges } from '@app/services/notification-badges';
import { SessionService } from '@app/core/session.service';

/** The notices of the default condo, for everybody in it. */
@Component({
  selector: 'page-advices',
  imports: [CommentsButton, FeedFrame, Header, IonButton, IonContent, IonIcon, LikeButton, PostCard, PostFilter, RichText, WhileNear],
  templateUrl: './advices-page.html',
})
export class AdvicesPage {
  readonly notifications = input<Notification[]>([]);

  protected readonly feed = new PostFeed<AdviceOccurrence>({ type: 'ADVICE' });
  /**
   * Has to stand after `notifications` and `feed`, which it takes at creation. The filter is
   * passed as a function, so its state is read when needed and not fixed at the start.
   */
  protected readonly badges = new NotificationBadges(this.notifications, this.feed.list, () => !this.feed.isFiltered());
  protected readonly condo = this.feed.condo;
  protected readonly user = inject(SessionService).user!;
  /**
   * Worked out once, for the user at the time the page is created. On the right stands the
   * imported function, not this field.
   */
  private readonly isManager = isManager(this.user);
  private readonly dialogs = inject(Dialogs);
  private readonly moderation = inject(CommentModeration);
  private readonly navigation = inject(Navigation);
  private readonly removal = inject(PostRemoval);

  /**
   * Runs on every return to the page as well, so a notice edited on the page pushed above it comes
   * back with its changes.
   */
  ionViewWillEnter(): void {
    void this.feed.load();
  }

  protected showActionSheet(notice: AdviceOccurrence): void {
    // An action that the user may not take stands as false in its place. Somebody who may delete
    // but not edit, and manages nothing, gets [false, delete, false], and the sheet is handed the
    // array as it is.
    const buttons: (SheetButton | false)[] = [
      notice.canEdit(this.user) && { text: 'Editar', icon: 'create-outline', handler: () => this.editOccurrence(notice) },
      notice.canDelete(this.user) && {
        text: 'Apagar',
        icon: 'trash-outline',
        role: 'destructive',
        // The list goes along so that the removal can work on the notices shown here.
        handler: () => void this.removal.remove('o aviso', this.condo._id, notice, this.feed.list),
      },
      this.isManager &&
        this.moderation.buttonFor({ post: notice, condoId: this.condo._id, isBlocked: this.isBlocked(notice), place: 'neste aviso' }),
    ];
    void this.dialogs.sheet({ buttons, cancel: 'Cancelar' });
  }

  private editOccurrence(notice: AdviceOccurrence): void {
    void this.navigation.push('AdviceOccurrencePage', { occurrence: notice });
  }

  /**
   * Comments count as blocked when the moderation for this notice in this condo is REQUIRED. The
   * sheet passes the result on, so that the moderation button fits the present state.
   */
  protected isBlocked(notice: AdviceOccurrence): boolean {
    return moderationOf(notice, this.condo) === 'REQUIRED';
  }
}
