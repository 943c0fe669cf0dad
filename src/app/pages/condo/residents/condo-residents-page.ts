/*
 * Shows a condo's management two lists of people: those whose entry is undecided, and the others,
 * paged and searchable. Entering the view refreshes both; once the first has come, notifications
 * about people who no longer wait are marked as read. Both lists follow the same two change
 * events, since a decision about a person can move them from one to the other. After an invitation
 * the search of the second list is steered to the new person, step by step, with each load awaited
 * before its result is judged.
 */
import { Component, inject, input } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { map } from 'rxjs';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { ListSection } from '@app/components/list/list-section';
import { LoadingMore } from '@app/components/list/loading-more';
import { PageState } from '@app/components/list/page-state';
import { RecordRow } from '@app/components/record-row/record-row';
import { Search } from '@app/components/search/search';
import { injectCondo } from '@app/core/condo';
import { NearDirective } from '@app/directives/near.directive';
import { follow } from '@app/core/events';
import { Loaded } from '@app/core/loaded';
import { Navigation } from '@app/core/navigation';
import { PagedList, PageRequest } from '@app/core/paged-list';
import { SessionService } from '@app/core/session.service';
import { idOf, listOf, recordOf } from '@app/models/entity';
import { Notification } from '@app/models/notification';
import { ResidenceRole, residenceRoleLabels } from '@app/models/residence-role';
import { User } from '@app/models/user';
import { PersonRow } from '@app/pages/condo/person-row';
import { CustomLabelsPipe } from '@app/pipes/custom-labels.pipe';
import { CondoService } from '@app/services/condo.service';
import { newsIn, PushNotificationService } from '@app/services/push-notification.service';
import { nameConditions, searchWords } from '@app/util/name-search';
import { PICTURE, UNIT } from '@app/util/selections';

const LIMIT = 50;
/** Pause in typing before the search is sent (ms). */
const PAUSE = 200;

/** The condo's people for its management: those who ask to come in stand first. */
@Component({
  selector: 'condo-residents-page',
  imports: [
    CustomLabelsPipe,
    Header,
    IonButton,
    IonContent,
    IonIcon,
    ListSection,
    LoadingMore,
    NearDirective,
    PageState,
    PersonRow,
    RecordRow,
    Search,
  ],
  templateUrl: './condo-residents-page.html',
  styleUrl: './condo-residents-page.scss',
})
export class CondoResidentsPage {
  /** What is new about people who come and go. */
  readonly notifications = input<Notification[]>([]);

  private readonly condoService = inject(CondoService);
  private readonly navigation = inject(Navigation);
  private readonly push = inject(PushNotificationService);
  /**
   * The assertion relies on somebody being signed in when the page is created; the id is needed
   * later to mark notifications as read.
   */
  private readonly user = inject(SessionService).user!;

  private readonly condo = injectCondo();
  private readonly roles = residenceRoleLabels(this.condo.words.resident.singular);
  protected readonly requesters = new Loaded(() => this.getCondoRequesters());
  protected readonly users = new PagedList<User>((request) => this.getCondoUsers(request), { limit: LIMIT, pause: PAUSE });
  /** Notifications that have come while the page was open. */
  private readonly news: Notification[] = [];

  constructor() {
    // Without an argument, takeUntilDestroyed() takes the page's lifetime from the injection
    // context, so the subscription has to be made in the constructor; from a view hook it would
    // throw.
    newsIn(this.push.onCondoResidentsNotificationsChange)
      .pipe(takeUntilDestroyed())
      .subscribe((news) => this.news.push(...news));
    follow(this.requesters, 'PEOPLE-CHANGED', 'UNIT-CHANGED');
    follow(this.users, 'PEOPLE-CHANGED', 'UNIT-CHANGED');
  }

  ionViewWillEnter(): void {
    // The check reads what this refresh brings. Started beside it, it would judge by the list of
    // an earlier visit or by none.
    void this.requesters.refresh().then(() => this.checkNotificationsValidity());
    void this.users.refresh();
  }

  ionViewDidEnter(): void {
    this.navigation.preload('CondoResidentDetailsPage');
  }

  private getCondoRequesters() {
    // Someone whose residenceRequester alone names this condo passes the first condition but fails
    // the second, so condosRequester decides. getCondoUsers filters for the opposite, which keeps
    // a person from standing in both lists.
    const { _id } = this.condo;
    return this.condoService
      .getUsers(_id, {
        $populate: [PICTURE, { path: 'residenceRequester', populate: UNIT }],
        $sort: 'firstName',
        $and: [
          { $or: [{ 'residenceRequester.condo': _id }, { condosRequester: _id }] },
          { $or: [{ 'residenceRequester.condo': { $ne: _id } }, { condosRequester: _id }] },
        ],
      })
      .pipe(map(({ items }) => listOf(User, items)));
  }

  private getCondoUsers({ page, limit, search }: PageRequest) {
    // An empty search spreads to nothing, so no $and is sent and the pages run through everybody
    // who isn't a requester.
    return this.condoService
      .getUsers(this.condo._id, {
        $populate: [PICTURE, 'residencesUser', 'residencesVoter'],
        condosRequester: { $ne: this.condo._id },
        $sort: 'firstName lastName',
        $page: page,
        $limit: limit,
        ...(search && { $and: nameConditions(searchWords(search)) }),
      })
      .pipe(map(({ count, items }) => ({ count, items: listOf(User, items) })));
  }

  /** What tells of a person who still waits stays new until somebody has decided. */
  private checkNotificationsValidity(): void {
    const waiting = this.requesters.value();
    // After a failed load nobody counts as decided on, or every notification would look settled.
    // An empty list does pass: then nobody waits and all of them are settled.
    if (!waiting || !this.requesters.status.isSuccess()) {
      return;
    }
    // With A still waiting and notifications about A and B, only B's is settled.
    const settled = [...this.notifications(), ...this.news].filter((notification) => !waiting.some((one) => notification.isRequestBy(one)));
    if (settled.length) {
      this.push.readNotifications(this.user._id, settled.map(idOf));
    }
  }

  /** The unit and the place in it that somebody asks for in this condo. */
  protected wishOf({ residenceRequester: wish }: User): { unit?: string; role?: string } {
    // A wish for a unit in another condo gives {}, so neither unit nor role is shown for it here.
    return wish?.condo === this.condo._id
      ? { unit: recordOf(wish.residence)?.['identification'], role: this.roles[wish.role as ResidenceRole] }
      : {};
  }

  protected async goToDetails(resident: User): Promise<void> {
    await this.navigation.push('CondoResidentDetailsPage', { resident });
  }

  protected async inviteResident(): Promise<void> {
    const created = await this.navigation.openModal('CreateUserModal');
    if (created) {
      this.users.searchFor(created.email);
      // The address may have been looked for before, in vain.
      await this.users.load();
      // The awaited load has replaced the items by now; without the await, the previous search's
      // result would decide.
      if (!this.users.items().length) {
        // Of whoever has an account and hasn't been here yet, the condo knows the name alone.
        this.users.searchFor(`${created.firstName} ${created.lastName}`);
        await this.users.load();
      }
    }
  }
}
