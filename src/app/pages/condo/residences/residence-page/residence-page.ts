/*
 * Shows people their own units and keeps the picture current while the page is open.
 * `MyResidences` holds the list and the selected unit, from which the roles, the household to load
 * and the faces are derived. The constructor sets up what listens for changes, and `ngOnInit`
 * starts the first loading once the inputs are there. Later events, such as news, late actions or
 * a newer user record, refresh the list without resetting the selection. `OwnPeople` and the menu
 * start changes, whose results flow back through the same list.
 */
import { Component, computed, effect, inject, input, OnInit, signal, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { distinctUntilChanged, skip } from 'rxjs';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@app/components/ion-icon';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { Header } from '@app/components/header/header';
import { PageState } from '@app/components/list/page-state';
import { FaceDirective } from '@app/directives/face.directive';
import { idOf, recordOf } from '@app/models/entity';
import { Notification } from '@app/models/notification';
import { Residence } from '@app/models/residence';
import { User } from '@app/models/user';
import { CustomLabelsPipe } from '@app/pipes/custom-labels.pipe';
import { Actions, refreshAfterLateActions, withTimeout } from '@app/core/actions';
import { PageName } from '@app/core/page-table';
import { CondoService } from '@app/services/condo.service';
import { injectCondo } from '@app/core/condo';
import { Dialogs } from '@app/core/dialogs';
import { onChange } from '@app/core/events';
import { injectPage, Navigation } from '@app/core/navigation';
import { newsIn, PushNotificationService } from '@app/services/push-notification.service';
import { ResidenceService } from '@app/services/residence.service';
import { SessionService } from '@app/core/session.service';
import { Household } from '@app/pages/condo/residences/household';
import { ResidenceHousehold } from '@app/pages/condo/residences/residence-household';
import { ResidencePeople } from '@app/pages/condo/residences/residence-people';
import { MyResidences } from './my-residences';
import { OwnPeople } from './own-people';

/** People's own units: who lives there, who asks to, and what they may change about it. */
@Component({
  selector: 'residence-page',
  imports: [
    CustomLabelsPipe,
    FaceDirective,
    Header,
    IonButton,
    IonContent,
    IonIcon,
    IonSelect,
    IonSelectOption,
    IonToolbar,
    PageState,
    ResidenceHousehold,
    ResidencePeople,
  ],
  providers: [Household, MyResidences, OwnPeople],
  templateUrl: './residence-page.html',
  styleUrl: './residence-page.scss',
})
export class ResidencePage implements OnInit {
  /**
   * The news with which the page was opened. It picks the first unit to show and is marked as read
   * on leaving, together with what arrives meanwhile.
   */
  readonly notifications = input<Notification[]>([]);
  readonly page = injectPage();

  private readonly actions = inject(Actions);
  private readonly condoService = inject(CondoService);
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(Navigation);
  private readonly push = inject(PushNotificationService);
  private readonly residenceService = inject(ResidenceService);
  private readonly session = inject(SessionService);
  protected readonly mine = inject(MyResidences);
  protected readonly people = inject(OwnPeople);
  protected readonly household = inject(Household);
  /** Only those who own the unit or live there see what its household has registered. */
  protected readonly householdOf = computed(() =>
    this.mine.isResidenceVoter() || this.mine.isResidenceUser() ? this.mine.selectedResidence()?._id : undefined,
  );

  private readonly condo = injectCondo();
  protected readonly isResident = !!this.session.user?.isUser();
  private readonly condoAdmins = signal<readonly User[]>([]);
  /** The people who may accept a request and have a picture. */
  protected readonly faces = computed(() => {
    // The owner joins the administrators only with a picture and only once: with admins A and B,
    // owner B gives A, B, while owner C gives A, B, C.
    const owner = this.mine.selectedResidence()?.voter;
    const admins = this.condoAdmins();
    return owner?.picture && !admins.some(({ _id }) => _id === owner._id) ? [...admins, owner] : admins;
  });
  /** Arrived while the page was open: it shows what they tell. */
  private readonly news: string[] = [];

  /**
   * An arrow function keeps `this` when it is passed on as a value. Owners and managers may open
   * everybody, others only themselves.
   */
  protected readonly canOpen = ({ _id }: User): boolean => this.mine.isVoterOrAdmin() || _id === this.mine.userId;

  /**
   * The subscriptions belong here because `takeUntilDestroyed` without an argument, like `effect`,
   * needs the injection context that a constructor has.
   */
  constructor() {
    this.getCondoAdmins();
    this.followNews();
    refreshAfterLateActions(() => this.mine.refresh());
    // An event without ids may concern any unit and refreshes at once; with ids, at least one of
    // them has to be in the list.
    onChange(['UNIT-CHANGED'], (ids) => (!ids || this.mine.userResidences().some(({ _id }) => ids.has(_id))) && this.mine.refresh());
    // Runs again only when the id changes, since a computed string that stays equal notifies
    // nobody. `untracked` keeps signals read inside `load` from becoming triggers too, which could
    // make the loading set itself off again.
    effect(() => {
      const id = this.householdOf();
      if (id) {
        untracked(() => this.household.load(id));
      }
    });
  }

  /**
   * Inputs are not bound yet in the constructor, so the first loading waits for this hook. If no
   * notification names a unit, or the named one is not in the list, the first unit is shown.
   */
  ngOnInit(): void {
    // Whoever comes because of news about a unit wants to see that one.
    void this.mine.getResidences(idOf(this.notifications().find(({ residence }) => residence)?.residence));
  }

  /**
   * Ionic calls this when the page is about to be left, so news counts as read only after the page
   * has shown it. Without any ids no request is made.
   */
  ionViewWillLeave(): void {
    const ids = [...this.notifications().map(idOf), ...this.news];
    if (ids.length) {
      this.push.readNotifications(this.mine.userId, ids);
    }
  }

  /**
   * `MyResidences` assigns the same user object back to the session on every reading.
   * `distinctUntilChanged` lets only a different object through, so a refresh cannot trigger the
   * next one that way. `skip(1)` drops the first value, as the first loading is already started by
   * `ngOnInit`.
   */
  private followNews(): void {
    newsIn(this.push.onResidenceNotificationsChange)
      .pipe(takeUntilDestroyed())
      .subscribe((news) => this.news.push(...news.map(idOf)));
    // Nobody gets news of being taken out of a unit, but a newer record of themself.
    this.session.userChangedEmmitter
      .pipe(distinctUntilChanged(), skip(1), takeUntilDestroyed())
      .subscribe((user) => user && this.mine.refresh());
  }

  private getCondoAdmins(): void {
    const condoId = this.condo._id;
    const $or = [{ condosOwner: condoId }, { condosAdmin: condoId }, { condosGatekeeper: condoId }];
    withTimeout(this.condoService.getUsersFromCondo(condoId, { $populate: 'picture', $or }))
      .pipe(takeUntilDestroyed())
      .subscribe({
        // Only people with a picture count. If at least one administrator of this condo has one,
        // all such administrators are shown; otherwise a single owner of the condo stands in, so
        // two owners with pictures still give one face. The roles are compared by condo id,
        // because a person may hold them in other condos as well.
        next: (users) => {
          const withPicture = users.filter(({ picture }) => picture);
          const admins = withPicture.filter(({ condosAdmin }) => condosAdmin.some(({ _id }) => _id === condoId));
          const manager = withPicture.filter(({ condosOwner }) => condosOwner.some(({ _id }) => _id === condoId)).slice(0, 1);
          this.condoAdmins.set(admins.length ? admins : manager);
        },
        // The waiting state does without faces.
        error: () => undefined,
      });
  }

  /**
   * Builds the menu for the unit selected at this moment. The actions keep that residence, even if
   * another one is selected before they run.
   */
  protected async openPopover(event: Event): Promise<void> {
    const residence = this.mine.selectedResidence();
    // Whoever still waits for the unit learns nothing of it.
    const belongs = this.mine.isVoterOrAdmin() || this.mine.isResidenceUser();
    // Gives undefined without a unit or a right to it, and the menu then leaves the entry out.
    const open = (name: PageName) => (residence && belongs ? () => void this.navigation.pushByName(name, { residence }) : undefined);
    await this.navigation.openPopover('ResidencePagePopover', event, {
      panicEventValue: !!residence?.params?.residentCanUsePanicEvent,
      lastPanicEventUpdatedBy: recordOf(residence?.params?.lastPanicEventUpdatedBy),
      updatePanicEvent: residence && belongs ? () => void this.updatePanicEvent(residence) : undefined,
      // Offered in any case: someone without a unit needs it to get their first one.
      addResidence: () => void this.people.showResidencePickerModal(),
      showAccessHistoryModal: open('AccessHistoryModal'),
      showHardwareEventsHistoryModal: this.condo.isResidenceHardwareEventsHistoryDisabled()
        ? undefined
        : open('HardwareEventsHistoryModal'),
    });
  }

  /**
   * Turns the setting to its opposite after a question. Missing `params` count as off, so the
   * first use switches it on.
   */
  private async updatePanicEvent(residence: Residence): Promise<void> {
    const isOn = !residence.params?.residentCanUsePanicEvent;
    const outcome = await this.actions.run({
      confirm: {
        title: 'Eventos de pânico',
        message: `${isOn ? 'Ativar' : 'Desativar'} eventos de panico na(o) ${this.condo.words.residence.singular} ${residence.identification}?`,
      },
      loading: 'Aguarde...',
      request: () => this.residenceService.updatePanicEvent(this.condo._id, residence._id, isOn),
      timeout: 0,
      success: `Eventos de pânico ${isOn ? 'ativado' : 'desativado'} com sucesso!`,
      successDuration: 2500,
      // The setting on show may be out of date, so the list is refreshed before the text is
      // returned for the alert.
      failure: () => {
        this.mine.refresh();
        return `Não foi possível ${isOn ? 'ativar' : 'desativar'} eventos de pânico`;
      },
    });
    if (outcome.done) {
      // Written only after success, so a refused or cancelled change leaves the record as it was.
      // Refreshing copies new data into the records already listed, which is why this residence is
      // still the one on show. `publish` has to follow, as assigning a plain property notifies no
      // signal.
      residence.params = { ...residence.params, residentCanUsePanicEvent: isOn, lastPanicEventUpdatedBy: this.session.user };
      this.mine.publish();
    }
  }
}
