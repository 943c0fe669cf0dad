/*
 * Lists the polls in a feed that can be filtered by status, and loads it whenever the page is
 * about to be entered. The filter control feeds the form and the query conditions, the feed
 * supplies the list, and the badges work on that same list. The cards send their events back up: a
 * deletion goes to the removal service, a vote marks the list as touched, and a click reads the
 * notifications of the poll.
 */
import { Component, inject, input } from '@angular/core';
import { FormControl, FormGroup } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { FeedFrame } from '@app/components/feed/feed-frame';
import { PostFilter } from '@app/components/feed/post-filter';
import { Choice, SelectField } from '@app/components/form/select-field';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { WhileNear } from '@app/components/list/while-near';
import { SessionService } from '@app/core/session.service';
import { Notification } from '@app/models/notification';
import { VotingOccurrence } from '@app/models/voting-occurrence';
import { NotificationBadges } from '@app/services/notification-badges';
import { PostFeed } from '@app/services/post-feed';
import { PostRemoval } from '@app/services/post-removal';
import { VotingCardComponent } from './voting-card.component';

/** The polls of the default condo. */
@Component({
  selector: 'page-votings',
  imports: [FeedFrame, Header, IonButton, IonContent, IonIcon, PostFilter, SelectField, VotingCardComponent, WhileNear],
  template: `
    <app-header title="Enquetes">
      <ion-button end aria-label="Buscar" (click)="frame.toggleFilter()"><ion-icon slot="icon-only" name="search" /></ion-button>
    </app-header>
    <ion-content>
      <app-feed #frame emptyText="Não existe nenhuma enquete criada" endText="Não há mais enquetes." [feed]="feed" [badges]="badges">
        @if (feed.showFilter()) {
          <app-post-filter filter [feed]="feed">
            <app-select-field label="Status" cancelText="Cancelar" [choices]="statuses" [control]="searchStatus" />
          </app-post-filter>
        }
        @for (voting of feed.list.items(); track voting._id) {
          <app-while-near>
            <ng-template #card>
              <app-voting-card
                [voting]="voting"
                [condo]="feed.condo"
                [user]="user"
                [notificationsBadges]="badges.of(voting)"
                (delete)="removal.remove('a enquete', feed.condo._id, voting, feed.list)"
                (changed)="feed.list.touched()"
                (click)="badges.readNotifications(voting)"
              />
            </ng-template>
          </app-while-near>
        }
      </app-feed>
    </ion-content>
  `,
})
export class VotingsPage {
  readonly notifications = input<Notification[]>([]);

  /**
   * Field initializers run from top to bottom, so this control has to stand before feed, which
   * puts it into its form, and feed before badges, which takes its list.
   */
  protected readonly searchStatus = new FormControl('', { nonNullable: true });
  /**
   * The values are those that conditions tests; the empty one stands for no restriction.
   */
  protected readonly statuses: Choice<string>[] = [
    { value: '', label: 'Todos' },
    { value: 'OPENED', label: 'Em andamento' },
    { value: 'CLOSED', label: 'Encerradas' },
  ];
  protected readonly feed = new PostFeed<VotingOccurrence>({
    type: 'VOTING',
    filter: {
      form: new FormGroup({ status: this.searchStatus }),
      // A function and not a fixed array, so each call reads the status chosen by then and
      // compares with the current time.
      conditions: () => {
        const status = this.searchStatus.value;
        return status ? [{ votingUntil: { [status === 'CLOSED' ? '$lte' : '$gte']: new Date() } }] : [];
      },
    },
  });
  /**
   * The last argument is a function, so the badges can ask at any time whether the feed is
   * filtered, instead of keeping the answer from the start.
   */
  protected readonly badges = new NotificationBadges(this.notifications, this.feed.list, () => !this.feed.isFiltered());
  /**
   * The assertion relies on a user being in the session when the page is built; user stays the
   * same object for as long as the page exists.
   */
  protected readonly user = inject(SessionService).user!;
  protected readonly removal = inject(PostRemoval);

  /**
   * Ionic calls this each time the page is about to enter, also on the way back to a page kept in
   * the stack, so load has to bear being repeated.
   */
  ionViewWillEnter(): void {
    void this.feed.load();
  }
}
