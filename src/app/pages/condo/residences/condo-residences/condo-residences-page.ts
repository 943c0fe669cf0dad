/*
 * Keeps two paged lists of one condo's units, split by whether a unit has requesters, so that no
 * unit matches both queries. Each entry to the page loads both through one joined request, while
 * later pages, searches and reloads go through each list's own query. Once both loads have ended,
 * the notifications passed in and those that came meanwhile are compared with the requested units,
 * and the settled ones are marked as read. New units come from a modal or, in apartment condos,
 * from a wizard.
 */
import { Component, computed, inject, input } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@app/components/ion-icon';
import { forkJoin, map, Observable, share } from 'rxjs';
import { Header } from '@app/components/header/header';
import { LoadingMore } from '@app/components/list/loading-more';
import { PageState } from '@app/components/list/page-state';
import { Search } from '@app/components/search/search';
import { NearDirective } from '@app/directives/near.directive';
import { idOf } from '@app/models/entity';
import { Notification } from '@app/models/notification';
import { Residence } from '@app/models/residence';
import { CustomLabelsPipe } from '@app/pipes/custom-labels.pipe';
import { injectCondo } from '@app/core/condo';
import { Dialogs, SheetButton } from '@app/core/dialogs';
import { follow } from '@app/core/events';
import { Navigation } from '@app/core/navigation';
import { PageAnswer, PagedList, PageRequest } from '@app/core/paged-list';
import { newsIn, PushNotificationService } from '@app/services/push-notification.service';
import { ResidenceService } from '@app/services/residence.service';
import { SessionService } from '@app/core/session.service';
import { containing, Query } from '@app/util/query';
import { NAME } from '@app/util/selections';
import { isSettled } from './request-notifications';
import { ResidenceSection } from './residence-section';

/**
 * Shared by the lists and by the joined request, so that the first page has the same size
 * whichever way it is asked for.
 */
const LIMIT = 50;
type Answer = PageAnswer<Residence>;

/** The register of a condo's units, for its management: those that somebody asks to join come first. */
@Component({
  selector: 'page-condo-residences',
  imports: [CustomLabelsPipe, Header, IonButton, IonContent, IonIcon, LoadingMore, NearDirective, PageState, ResidenceSection, Search],
  templateUrl: './condo-residences-page.html',
  styleUrl: './condo-residences-page.scss',
})
export class CondoResidencesPage {
  /** What is new about people and units. */
  readonly notifications = input<Notification[]>([]);

  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(Navigation);
  private readonly push = inject(PushNotificationService);
  private readonly residenceService = inject(ResidenceService);
  private readonly session = inject(SessionService);

  private readonly condo = injectCondo();
  private readonly word = this.condo.words.residence;
  /**
   * Read once while the page is built, and a user must be signed in by then: without one this line
   * throws.
   */
  protected readonly hasWriteAccess =
    this.session.user!.isOwnerOnCondo(this.condo._id) || this.session.user!.isAdminOnCondo(this.condo._id);
  protected readonly errorText = `Não foi possível obter os dados das(os) ${this.word.plural}, clique no botão abaixo para tentar novamente...`;

  /** While the page opens: its two lists come together or not at all. */
  private opening?: Observable<[Answer, Answer]>;
  /**
   * Takes the first half of the joined answer while `opening` is set, and asks for itself
   * otherwise. The request's page and search are left aside, so this list holds 50 units at most,
   * even when its total is higher.
   */
  protected readonly residenceRequesters = new PagedList<Residence>(
    () => this.opening?.pipe(map(([requested]) => requested)) ?? this.getResidenceRequesters$(),
    { limit: LIMIT },
  );
  /**
   * Takes the second half of the joined answer while `opening` is set. Later calls pass on the
   * page and the search that the list asks for.
   */
  protected readonly residences = new PagedList<Residence>(
    (request) => this.opening?.pipe(map(([, others]) => others)) ?? this.getCondoResidences$(request),
    { limit: LIMIT, pause: 300 },
  );
  /**
   * Adds both totals, not the rows loaded so far: totals of 3 and 120 give " (123)". With no rows
   * in either list it is empty, so the heading shows no zero.
   */
  protected readonly sum = computed(() => {
    const lists = [this.residenceRequesters, this.residences];
    return lists.some((list) => list.items().length) ? ` (${lists[0].total() + lists[1].total()})` : '';
  });

  /** Notifications that have come while the page was open. */
  private readonly news: Notification[] = [];

  /**
   * `takeUntilDestroyed` without an argument needs the injection context, so this subscription has
   * to be made in the constructor.
   */
  constructor() {
    newsIn(this.push.onCondoResidencesNotificationsChange)
      .pipe(takeUntilDestroyed())
      .subscribe((news) => this.news.push(...news));
    // A unit moves to the top when somebody asks to join it, and back after the answer.
    follow(this.residenceRequesters, 'UNIT-CHANGED');
    follow(this.residences, 'UNIT-CHANGED');
  }

  /**
   * Ionic calls this on each entry, also on the way back from a unit's details, so changes made
   * there show up here.
   */
  ionViewWillEnter(): void {
    void this.getFullData();
  }

  ionViewDidEnter(): void {
    this.navigation.preload('CondoResidenceDetailsPage');
  }

  private async getFullData(): Promise<void> {
    // The search typed before leaving still applies on return, without the spaces around it.
    const search = this.residences.search().trim();
    // `forkJoin` answers only when both requests have, and fails if either does. `share` lets the
    // two lists use the same pair of requests; without it each subscription would send both again.
    this.opening = forkJoin([this.getResidenceRequesters$(), this.getCondoResidences$({ page: 0, limit: LIMIT, search })]).pipe(share());
    // Both lists ask for their first page right here, before `opening` is forgotten.
    const loads = [this.residenceRequesters.load(), this.residences.load()];
    // From here on the lists ask for themselves. If this stayed set, a search or a further page
    // would get the opening answer again.
    this.opening = undefined;
    // The check below needs the list of requested units in its final state.
    await Promise.all(loads);
    this.checkNotificationsValidity();
  }

  /**
   * The index path 'requesters.0' exists only when the array has at least one entry.
   */
  private getResidenceRequesters$(): Observable<Answer> {
    return this.getResidences({
      'requesters.0': { $exists: true },
      $limit: LIMIT,
      $sort: 'identification',
      // Notifications name the person who asks.
      $populate: [{ path: 'requesters', select: NAME }],
    });
  }

  /**
   * The exact opposite of the condition above keeps a unit from standing in both lists. An empty
   * search spreads to nothing and so adds no condition.
   */
  private getCondoResidences$({ page, limit, search }: PageRequest): Observable<Answer> {
    return this.getResidences({
      'requesters.0': { $exists: false },
      $sort: 'identification',
      $page: page,
      $limit: limit,
      ...(search && { $and: [{ $or: [{ identification: containing(search) }] }] }),
    });
  }

  private getResidences(query: Query): Observable<Answer> {
    return this.residenceService.getResidences(this.condo._id, query);
  }

  /** Requests that are answered need nobody's attention any more. */
  private checkNotificationsValidity(): void {
    // Only a loaded list can tell: an empty one with a total of 0 would make `isSettled` take each
    // request for answered, as 0 >= 0.
    const { status, items, total } = this.residenceRequesters;
    const { user } = this.session;
    if (!status.isSuccess() || !user) {
      return;
    }
    // Takes both sources, since `notifications` is what the page was given and `news` is what
    // arrived after it was built.
    const settled = [...this.notifications(), ...this.news].filter((notification) => isSettled(notification, items(), total()));
    if (settled.length) {
      this.push.readNotifications(user._id, settled.map(idOf));
    }
  }

  protected async goToDetails(residence: Residence): Promise<void> {
    await this.navigation.push('CondoResidenceDetailsPage', { residence });
  }

  protected async showResidenceCreationOptions(): Promise<void> {
    const buttons: SheetButton[] = [{ text: `Criar um(a) ${this.word.singular}`, icon: 'add', handler: () => void this.addResidence() }];
    // The wizard for many units at once is offered to apartment condos alone.
    if (this.condo.isApartmentCondo()) {
      buttons.push({
        text: `Criar várias ${this.word.plural}`,
        icon: 'add',
        handler: () => void this.goToResidenceWizard(),
      });
    }
    await this.dialogs.sheet({ buttons, cancel: 'Cancelar' });
  }

  private async addResidence(): Promise<void> {
    const created = await this.navigation.openModal('CreateResidenceModal');
    // Closing the modal without creating anything leaves the list alone. A new unit goes to the
    // top without a reload, whatever its identification, and into the list of units without
    // requests.
    if (created) {
      this.residences.addFirst(created);
    }
  }

  private async goToResidenceWizard(): Promise<void> {
    await this.navigation.push('ResidenceWizardStepOnePage');
  }
}
