/*
 * Builds the home screen for the signed-in person and decides what a tap, a requested address or a
 * notification opens. The tiles are built from the user, get their unread news and are grouped
 * into the sections that this person may see. Tiles and requested addresses open their pages
 * through openPage, which handles the exceptions. A notification first makes its condo the default
 * one, because the steps after it read the default condo from the session. Panic calls run on
 * their own path, started by a long press.
 */
import { Component, computed, effect, inject, OnInit, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonBadge } from '@ionic/angular/ion-badge';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@app/components/ion-icon';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { firstValueFrom, fromEvent } from 'rxjs';
import { GlobalSearchComponent } from '@app/components/global-search/global-search.component';
import { findFeatures } from '@app/components/global-search/search-features';
import { NotificationsListComponent } from '@app/components/notifications-list/notifications-list.component';
import { styleStatusBar } from '@app/device/status-bar';
import { FaceDirective } from '@app/directives/face.directive';
import { LongPressDirective } from '@app/directives/long-press.directive';
import { idOf } from '@app/models/entity';
import { AppError } from '@app/models/app-error';
import { Notification } from '@app/models/notification';
import { GateOccurrence } from '@app/models/occurrence';
import { isManager } from '@app/models/user';
import { pageBelow, PageName } from '@app/core/page-table';
import { Actions } from '@app/core/actions';
import { Address } from '@app/core/address';
import { Dialogs } from '@app/core/dialogs';
import { Alarm } from '@app/services/alarm';
import { DefaultCondoService } from '@app/services/default-condo.service';
import { Entrance } from '@app/services/entrance';
import { HardwareEventService } from '@app/services/hardware-event.service';
import { Navigation } from '@app/core/navigation';
import { OccurrenceService } from '@app/services/occurrence.service';
import { PushNotificationService } from '@app/services/push-notification.service';
import { ResidencePrompt } from '@app/services/residence-prompt';
import { SessionService } from '@app/core/session.service';
import { UnreadChats } from '@app/services/unread-chats';
import { capitalizeText } from '@app/util/texts';
import { buildDashboards, CONFIG_DASHBOARD, DashboardTile, isShownTo, PANIC_BUTTON } from './tiles';
import { tileFor, withoutTile, withUnread } from './unread';

const NO_ACCESS = 'Você não possui acesso ou esta ocorrência não existe';
/** Lists of the gate's records show what is open. */
const OVER: Partial<Record<string, string>> = {
  DELIVERY: 'Esta encomenda já foi retirada!',
  ACCESS: 'Esta liberação de acesso já terminou',
};
const NO_ACTION = 'Não existe ação para esta notificação';

interface Section {
  title: string;
  tiles: DashboardTile[];
}

/** The home of every approved person: the features of the default condo, and what is new behind each. */
@Component({
  selector: 'page-dashboard',
  imports: [
    FaceDirective,
    GlobalSearchComponent,
    IonBadge,
    IonContent,
    IonHeader,
    IonIcon,
    IonToolbar,
    LongPressDirective,
    NotificationsListComponent,
  ],
  templateUrl: './dashboard-page.html',
  styleUrl: './dashboard-page.scss',
})
export class DashboardPage implements OnInit {
  private readonly actions = inject(Actions);
  private readonly address = inject(Address);
  private readonly alarm = inject(Alarm);
  private readonly defaultCondo = inject(DefaultCondoService);
  private readonly dialogs = inject(Dialogs);
  private readonly entrance = inject(Entrance);
  private readonly hardwareEventService = inject(HardwareEventService);
  private readonly navigation = inject(Navigation);
  private readonly occurrences = inject(OccurrenceService);
  private readonly push = inject(PushNotificationService);
  private readonly residencePrompt = inject(ResidencePrompt);
  protected readonly session = inject(SessionService);
  protected readonly unreadChats = inject(UnreadChats);

  /** A manager sees some sixty icons: as the framework's element they would take most of the page's time. */
  protected readonly drawing = (icon: string) => `url("svg/${icon}.svg")`;

  /**
   * The tiles without their news. Sections adds the news, while the constructor and the
   * notification handler need the plain tiles to match notifications with.
   */
  private readonly dashboards = computed(() => buildDashboards(this.session.user));

  /**
   * It also decides in openAsked whether the features of the search count as reachable.
   */
  protected readonly hasGlobalSearchPermission = computed(() => {
    const { user } = this.session;
    return isManager(user) || !!user?.isUser();
  });

  /**
   * Without a user there are no sections. The settings are shown to everybody else and come last.
   */
  protected readonly sections = computed<Section[]>(() => {
    const { user } = this.session;
    if (!user) {
      return [];
    }
    const { adminDashboard, gateDashboard, janitorDashboard, condominoDashboard } = withUnread(this.dashboards(), this.push, user);
    const isShown = isShownTo(user);
    // The condo may have its own word for a resident; a missing or empty one falls back to
    // "condômino". It titles the section of those for whom isUser is false, the others read
    // "Menu".
    const resident = capitalizeText(user.defaultCondo?.words.resident.singular || 'condômino');
    return [
      { title: 'Administração', tiles: adminDashboard, isShown: isShown.adminDashboard },
      { title: 'Portaria', tiles: gateDashboard, isShown: isShown.gateDashboard },
      { title: 'Zeladoria', tiles: janitorDashboard, isShown: isShown.janitorDashboard },
      { title: user.isUser() ? 'Menu' : resident, tiles: condominoDashboard, isShown: isShown.condominoDashboard },
      { title: 'Configurações', tiles: CONFIG_DASHBOARD, isShown: true },
    ].filter(({ isShown }) => isShown);
  });

  /**
   * Both takeUntilDestroyed without an argument and effect need an injection context, which the
   * constructor provides.
   */
  constructor() {
    this.push.onFeedNotificationsChange.pipe(takeUntilDestroyed()).subscribe((list) => {
      const { user } = this.session;
      // News that no tile of this person stands for could not be read by opening one, so it is
      // marked as read right here.
      const lost = withoutTile(list ?? [], this.dashboards());
      if (user && lost.length) {
        this.push.readNotifications(user._id, lost.map(idOf));
      }
    });
    effect(() => {
      const asked = this.address.asked();
      // Only the asked pages may trigger this effect. openAsked also reads the user and the
      // sections, and without untracked each change of those would run it again.
      untracked(() => void this.openAsked(asked));
    });
  }

  /**
   * Runs once for the page, unlike the ionView methods, so the way to the residence is offered
   * only when the home is created.
   */
  ngOnInit(): void {
    const { user } = this.session;
    if (user?.isUser() && !user.hasResidence()) {
      void this.navigation.push('ResidencePage');
    }
  }

  /**
   * Ionic keeps this page in the stack, so ngOnInit does not run again on the way back. The counts
   * have to be refreshed here.
   */
  ionViewWillEnter(): void {
    styleStatusBar('#373737');
    this.unreadChats.refresh();
    // The bell counts the news of all condos.
    this.push.fetchLeftOut();
  }

  /**
   * Waits until the transition has ended, so that preloading does not compete with the animation.
   */
  ionViewDidEnter(): void {
    if (this.session.user?.isGatekeeper()) {
      // There may be a queue at the gate.
      this.navigation.preload('GateDeliveryPage');
    }
  }

  /**
   * A tile without a page is either the panic button or leads to the logout. Any further tile of
   * that kind needs a branch of its own before the last one.
   */
  protected async tap({ name, page, notifications }: DashboardTile): Promise<void> {
    if (page) {
      await this.openPage(page, notifications);
    } else if (name === PANIC_BUTTON) {
      // A tap alone must not raise an alarm, so it only explains the long press.
      await this.dialogs.toast('Pressione e segure para registrar o pânico', 3000);
    } else {
      await this.logout();
    }
  }

  /** The condo's name leads where its tile does, and reads the same news. */
  protected async openCondos(): Promise<void> {
    // This person may have no such tile; the page then opens with an empty list of notifications.
    const tile = this.sections()
      .flatMap(({ tiles }) => tiles)
      .find(({ page }) => page === 'CondoListPage');
    await this.openPage('CondoListPage', tile?.notifications);
  }

  /**
   * The order of the branches matters: the profile opens as a modal without any question about the
   * residence, and private occurrences have their own message for people without one. Only then
   * may the general prompt step in, and only if it does not is a page pushed.
   */
  async openPage(page: PageName, notifications: Notification[] = []): Promise<void> {
    const user = this.session.user!;
    const condo = user.defaultCondo;
    if (page === 'UserPage') {
      await this.openPerfilModal();
    } else if (page === 'PrivateOccurrencePage' && !user.hasResidence()) {
      await this.alertUserNotResidence();
    } else if (await this.residencePrompt.showBefore(page)) {
      // The prompt has answered in place of the page, so nothing is opened.
      return;
    } else if (page === 'CondoAdminPage') {
      // Prefers the entry with the same id from the user's own list of condos, and falls back to
      // the default condo if the list lacks it.
      const own = user.getAllCondos().find(({ _id }) => _id === condo?._id) ?? condo;
      await this.navigation.pushByName(page, { notifications, condo: own });
    } else {
      await this.navigation.pushByName(page, { notifications });
    }
  }

  /** Opens the first of these pages to which a tile or the search leads this person. */
  private async openAsked(asked: PageName[]): Promise<void> {
    const { user } = this.session;
    if (!user || !asked.length) {
      return;
    }
    // Cleared before the first await, so that the same request is not handled twice. The effect
    // runs again with an empty list and stops at the check above.
    this.address.asked.set([]);
    // The type is widened to what tiles and search features share, so that both fit into one list.
    const offered = this.sections().flatMap<{ page?: PageName }>(({ tiles }) => tiles);
    if (this.hasGlobalSearchPermission()) {
      offered.push(...findFeatures(user, ''));
    }
    for (const name of asked) {
      // A page that is not offered itself may still be reached through the one below it. If a
      // detail page is asked for and only its list is offered, the list is opened first and the
      // detail page pushed on top. Names earlier in the request win.
      const first = [name, pageBelow(name)].find((one) => offered.some(({ page }) => page === one));
      if (first) {
        await this.openPage(first);
        // openPage may have ended in a message or a prompt. The asked page goes on top only if the
        // page below it has really opened.
        if (first !== name && (await this.navigation.isActive(first))) {
          await this.navigation.push(name);
        }
        return;
      }
    }
    // A link that somebody has sent. Whoever reloads a page has this one below it.
    if (!asked.includes('DashboardPage')) {
      await this.dialogs.toast('Esta página não está disponível para você.', 4000);
    }
  }

  async openPerfilModal(): Promise<void> {
    await this.navigation.openModal('UserPage');
  }

  async alertUserNotResidence(): Promise<void> {
    const residence = this.session.user?.defaultCondo?.words.residence.singular || 'Unidade';
    await this.residencePrompt.show(
      `${capitalizeText(residence)} não encontrada(o)`,
      `Somente usuários com ${residence} podem criar ocorrências.\nClique em Selecionar para escolher seu(sua) ${residence}`,
    );
  }

  /** Says that nobody has heard of the last call for help, until it has been read. */
  private failedCall?: HTMLIonToastElement;

  /**
   * An arrow function keeps "this" when it is handed over as a callback. A long press on any other
   * tile does nothing.
   */
  protected readonly longPress = (tile: DashboardTile): void => {
    if (tile.name === PANIC_BUTTON) {
      void this.registerPanic();
    }
  };

  /** Who is afraid holds on, and reads only afterwards what has become of the call. */
  async registerPanic(): Promise<void> {
    // Listening starts before the request, because the finger may be lifted while it runs. A
    // listener added afterwards would miss that and wait for the next touch.
    const lifted = firstValueFrom(fromEvent(document, 'pointerup'));
    // An old failure message must not stand beside the outcome of the new call.
    void this.failedCall?.dismiss();
    const outcome = await this.actions.run({
      loading: 'Registrando pânico, aguarde um momento...',
      request: () => this.hardwareEventService.createPanic(this.session.user!.defaultCondo!._id),
      failure: false,
    });
    if (outcome.done) {
      // The toast has no end of its own, as the finger may still be covering the screen. If the
      // press lasts ten seconds, the message goes three seconds after the release, not before.
      const toast = await this.dialogs.toast('Pânico registrado com sucesso', 0, undefined, 'success');
      await lifted;
      setTimeout(() => void toast.dismiss(), 3000);
    } else {
      // A final error explains itself; for any other the person is told to try again.
      const text = outcome.error?.isFinal ? outcome.error.message : 'Erro ao registrar pânico, tente novamente!';
      // Stays until it is confirmed, and is remembered so that the next call can remove it.
      this.failedCall = await this.dialogs.toast(text, 0, 'Ok', 'failure');
    }
  }

  async logout(): Promise<void> {
    await this.entrance.askToLeave();
  }

  /** Opens what a notification of the bell is about, in the condo where it happened. */
  async handleNotificationClicked(notification: Notification): Promise<void> {
    // This comes first because the lookups below use the default condo, which it may change.
    if (!(await this.enterCondoOf(notification))) {
      await this.dialogs.toast(NO_ACCESS, 3000);
      return;
    }
    // Chats and panic calls have their own targets and end here, before a tile is looked for.
    if (notification.isChatNotification()) {
      await this.navigation.pushByName('GateChatRoomPage', { chatRoom: notification.chatRoom });
      return;
    }
    if (notification.isPanic()) {
      await this.alarm.show(notification);
      return;
    }
    // Read only now, after the condo may have changed, so that the tile is sought with the present
    // user.
    const user = this.session.user!;
    const tile = tileFor(notification, this.dashboards(), user);
    if (tile?.page === 'ReservationHistoryPage') {
      // The history opens on the day of the reservation that the notification is about.
      await this.navigation.push(tile.page, { notifications: [notification], day: notification.reservation?.startDate });
    } else if (tile?.page) {
      // Only the clicked notification is handed over, not all of the tile's news. The check that
      // follows is not awaited and speaks up over the opened page.
      await this.openPage(tile.page, [notification]);
      this.sayIfGone(notification);
    } else if (notification.isGateNotification() && !tile) {
      // Only without a tile does the notice itself open. A tile that has no page falls through to
      // the message below.
      await this.openGateNotice(notification);
    } else if (!notification.isUserApprovedOnCondo()) {
      // To whom was let in, the home page is the answer.
      await this.dialogs.toast(notification.isFeedNotification(user.getResidences()) && !tile ? NO_ACCESS : NO_ACTION, 3000);
    }
  }

  /** The page that has opened lists neither what was deleted nor what is over at the gate: whoever looks for it there should know. */
  private sayIfGone({ occurrence }: Notification): void {
    if (!occurrence) {
      return;
    }
    // These three fields are enough to recognise a record of the gate and to see whether it is
    // still open.
    const query = { $select: 'type subType status' };
    this.occurrences.getOccurrenceById(this.session.user!.defaultCondo!._id, occurrence._id, query).subscribe({
      next: (one) => {
        // Only the kinds listed in OVER have a text; for every other kind the lookup is undefined
        // and nothing is said.
        const text = one instanceof GateOccurrence && !one.isOpened() && OVER[one.subType];
        if (text) void this.dialogs.toast(text, 3000);
      },
      // Only a deleted record is worth a message. Other failures stay silent, since the page has
      // opened anyway.
      error: (error: unknown) => AppError.build(error).type === 'RECORD_GONE' && void this.dialogs.toast(NO_ACCESS, 3000),
    });
  }

  /** Notices of the gate have no page of their own for the unit, but it may answer them. */
  private async openGateNotice({ occurrence }: Notification): Promise<void> {
    const condoId = this.session.user!.defaultCondo!._id;
    const outcome = await this.actions.run({
      loading: 'Carregando...',
      request: () => this.occurrences.getOccurrenceById(condoId, occurrence!._id, { $populate: 'pictures' }),
      // An error with a title is shown in its own words; any other is reported as missing access.
      failure: ({ messageTitle: title, message }) => (title ? { title, message } : NO_ACCESS),
    });
    if (outcome.done && outcome.value) {
      // The modal gets the occurrence already loaded, together with the condo to which it belongs.
      await this.navigation.openModal('CommentModalPage', { occurrence: outcome.value, condoId, showsNotice: true });
    }
  }

  /** On this device only: the service keeps the default condo. False when the person has no access there any more. */
  private async enterCondoOf({ condo }: Notification): Promise<boolean> {
    const here = this.session.user!.defaultCondo;
    // Without a condo on either side, or with the same one, there is nothing to change and no
    // request is made.
    if (!here || !condo || condo._id === here._id) {
      return true;
    }
    const approved = await this.defaultCondo.find(condo._id);
    if (approved) {
      // Taken again from the session, as it may hold another user object after the await.
      const user = this.session.user!;
      user.changeDefaultCondo(approved);
      // The user was changed in place, so assigning it again is what passes the change through the
      // session.
      this.session.user = user;
      // The notifications were filtered for the former condo, so this has to follow the change of
      // the default condo.
      this.push.filterNotifications(this.push.allNotifications);
      this.push.fetchLeftOut();
    }
    return !!approved;
  }
}
