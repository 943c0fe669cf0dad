/*
 * Prepares one private occurrence for display and tells the parent what was tapped. The occurrence
 * itself decides whether the user may close or delete it, and the card derives its buttons and the
 * names of the viewers from that. It changes nothing on its own: the three outputs carry no value,
 * so the parent has to know which occurrence the card shows.
 */
import { MomentPipe } from '@app/pipes/moment.pipe';
import { Component, computed, inject, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { PostButton } from '@app/components/feed/post-button';
import { PostCard } from '@app/components/feed/post-card';
import { PlainText } from '@app/components/rich-text/plain-text';
import { LogViewedDataDirective } from '@app/directives/log-viewed-data.directive';
import { Condo } from '@app/models/condo';
import { PrivateOccurrence } from '@app/models/occurrence';
import { User } from '@app/models/user';
import { CustomLabelsPipe } from '@app/pipes/custom-labels.pipe';
import { NotificationBadge } from '@app/services/notification-badges';
import { SessionService } from '@app/core/session.service';

/** One occurrence of the list: what was reported, who can see it and what became of it. */
@Component({
  selector: 'private-card',
  imports: [CustomLabelsPipe, IonButton, LogViewedDataDirective, MomentPipe, PlainText, PostButton, PostCard],
  templateUrl: './private-card.html',
})
export class PrivateCard {
  readonly occurrence = input.required<PrivateOccurrence>();
  readonly condo = input.required<Condo>();
  readonly badge = input<NotificationBadge>();
  readonly action = output();
  readonly comment = output();
  readonly closing = output();

  private readonly user = inject(SessionService).user;
  /**
   * Worked out anew when another occurrence comes in; the user is read once, when the card is
   * created.
   */
  protected readonly canClose = computed(() => this.occurrence().canClose(this.user));
  /** Whoever may edit it may delete it too. */
  protected readonly hasAction = computed(() => this.occurrence().canDelete(this.user));
  /**
   * One text for all units, empty when there are none.
   */
  protected readonly residences = computed(() =>
    this.occurrence()
      .viewers.residences.map(({ identification }) => identification)
      .join(', '),
  );
  /**
   * Each viewer is wrapped in a User to get at fullName; unlike the units, the names stay a list.
   */
  protected readonly people = computed(() => this.occurrence().viewers.users.map((person) => new User(person).fullName));
}
