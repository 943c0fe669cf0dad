import { Component, computed, ElementRef, inject, signal, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonBadge } from '@ionic/angular/ion-badge';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { AddButton } from '@app/components/add-button/add-button';
import { FeedFrame } from '@app/components/feed/feed-frame';
import { GateFilter } from '@app/components/feed/gate-filter';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { Dialogs, SheetButton } from '@app/core/dialogs';
import { Navigation } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';
import { isIos } from '@app/device/platform';
import { FaceDirective } from '@app/directives/face.directive';
import { CondoContact, Contact } from '@app/models/contact';
import { idOf } from '@app/models/entity';
import { GateOccurrence, GateSubType } from '@app/models/occurrence';
import { pageExists } from '@app/pages';
import { CustomLabelsPipe } from '@app/pipes/custom-labels.pipe';
import { MomentPipe } from '@app/pipes/moment.pipe';
import { GateFeed } from '@app/services/gate-feed';
import { NotificationBadges } from '@app/services/notification-badges';
import { PushNotificationService } from '@app/services/push-notification.service';
import dayjs from '@app/util/dayjs';

const UNIT = 'identification';
const FILE = 'url thumbnail name type format';
const ICONS: Record<GateSubType, string> = { DELIVERY: 'mail', NOISE: 'volume-high', ACCESS: 'key', OTHER: 'notifications' };
const FEW_GUESTS = 3;

/** Everything that the gate has to do with: parcels, notices to units, and the guests whom residents expect. */
@Component({
  selector: 'gate-occurrence-list-page',
  imports: [
    AddButton,
    CustomLabelsPipe,
    FaceDirective,
    FeedFrame,
    GateFilter,
    Header,
    IonBadge,
    IonButton,
    IonContent,
    IonIcon,
    MomentPipe,
  ],
  templateUrl: './gate-occurrence-list-page.html',
  styleUrl: './gate-occurrence-list-page.scss',
})
export class GateOccurrenceListPage {
  private readonly dialogs = inject(Dialogs);
  private readonly navigation: Navigation = inject(Navigation);
  private readonly push = inject(PushNotificationService);
  private readonly user = inject(SessionService).user;
  private readonly content = viewChild.required<unknown, ElementRef<HTMLIonContentElement>>(IonContent, { read: ElementRef });

  protected readonly feed = new GateFeed({
    populate: [
      { path: 'viewers.residences', select: UNIT },
      { path: 'residence', select: UNIT },
      { path: 'pictures', select: FILE },
      { path: 'signature', select: FILE },
      { path: 'subTypeAttachments', select: FILE },
      {
        path: 'condoContacts',
        select: 'firstName lastName condoVehicles picture ids phones type emails condo',
        populate: [
          { path: 'picture', select: FILE },
          { path: 'condoVehicles', select: 'plate color pictures model brand' },
        ],
      },
      '_comments',
      { path: 'createdBy', select: 'firstName lastName' },
    ],
  });
  protected readonly badges = new NotificationBadges(
    computed(() => this.push.gateNotifications),
    this.feed.list,
  );
  /** The accesses whose guests are all shown. */
  private readonly expanded = signal<readonly string[]>([]);

  constructor() {
    let known = new Set<string>();
    this.push.onGateNotificationsChange.pipe(takeUntilDestroyed()).subscribe((list) => {
      const pushed = (list ?? []).filter(({ isPush }) => isPush).map(idOf);
      // At once: an answer that is on its way may lack the record, and would count its notification as lost.
      if (pushed.some((id) => !known.has(id))) {
        void this.feed.applyFilter();
      }
      known = new Set(pushed);
    });
  }

  ionViewWillEnter(): void {
    const { status } = this.feed.list;
    if (!status.isSuccess() && !status.isDownloading()) {
      void this.feed.load();
    }
  }

  protected iconOf({ subType }: GateOccurrence): string {
    return subType ? ICONS[subType] : 'notifications';
  }

  protected periodOf({ startDate, endDate }: GateOccurrence): string {
    const [start, end] = [startDate, endDate].map((date) => dayjs(date).format('DD/MM/YYYY'));
    return start === end ? `Data: ${start}` : `De ${start} a ${end}`;
  }

  protected unitsOf({ viewers }: GateOccurrence): string {
    return viewers.residences.map(({ identification }) => identification).join(', ');
  }

  protected guestsOf({ _id, condoContacts }: GateOccurrence): Contact[] {
    return this.expanded().includes(_id) ? condoContacts : condoContacts.slice(0, FEW_GUESTS);
  }

  protected expandOccurrence({ _id }: GateOccurrence): void {
    this.expanded.update((ids) => [...ids, _id]);
  }

  protected async showActionSheet(one: GateOccurrence): Promise<void> {
    const news = this.badges.of(one)?.newComments;
    this.badges.readNewNotification(one);
    const buttons: (SheetButton | false)[] = [
      { text: `Mensagens ${news ? `(${news})` : ''}`.trim(), icon: 'chatbubble', handler: () => void this.showCommentModal(one) },
      !one.isAllowAccessType() && {
        text: one.isClosed() ? 'Detalhes da ocorrência' : 'Fechar',
        icon: one.isClosed() ? 'information-circle' : 'checkmark',
        handler: () => void this.showCloseOccurrenceModal(one),
      },
      !one.isCreatedByUser() &&
        one.canEdit(this.user) && { text: 'Editar', icon: 'create', handler: () => void this.createGateOccurrence(one) },
      { text: 'Cancelar', icon: isIos() ? undefined : 'close', role: 'cancel' },
    ];
    await this.dialogs.sheet({ buttons: buttons.filter((button) => !!button) });
  }

  private async showCommentModal(occurrence: GateOccurrence): Promise<void> {
    await this.navigation.push('CommentModalPage', { occurrence, condoId: this.feed.condo._id });
    this.badges.readCommentNotifications(occurrence);
  }

  private async showCloseOccurrenceModal(occurrence: GateOccurrence): Promise<void> {
    const isClosed = occurrence.isDeliveryType()
      ? await this.navigation.ask('CloseDeliveryPage', { occurrence })
      : await this.navigation.ask('CloseGenericPage', { occurrence });
    if (isClosed) {
      await this.feed.load();
    }
  }

  /** Without a record, a new notice. */
  protected async createGateOccurrence(occurrence?: GateOccurrence): Promise<void> {
    if (await this.navigation.ask('GateNewOccurrencePage', { occurrence })) {
      await this.reload();
    }
  }

  protected async createAccessFromContact(contact: Contact, occurrence: GateOccurrence): Promise<void> {
    if (!occurrence.isOpened()) {
      return;
    }
    const buttons: (SheetButton | false)[] = [
      pageExists('GateNewAccessPage') && {
        text: 'Criar acesso',
        icon: 'swap-horizontal',
        handler: () => void this.navigation.pushByName('GateNewAccessPage', { contact, occurrence }),
      },
      { text: 'Editar', icon: 'create', handler: () => void this.editContact(contact) },
      { text: 'Cancelar', icon: isIos() ? undefined : 'close', role: 'cancel' },
    ];
    await this.dialogs.sheet({ title: contact.shortFullName, buttons: buttons.filter((button) => !!button) });
  }

  private async editContact(contact: Contact): Promise<void> {
    if (await this.navigation.ask('NewCondoContactPage', { contact: contact as CondoContact })) {
      await this.reload();
    }
  }

  private async reload(): Promise<void> {
    void this.content().nativeElement.scrollToTop();
    await this.feed.load();
  }
}
