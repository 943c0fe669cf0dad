import { Component, computed, ElementRef, inject, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonBadge } from '@ionic/angular/ion-badge';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { AddButton } from '@app/components/add-button/add-button';
import { FeedFrame } from '@app/components/feed/feed-frame';
import { GateFilter } from '@app/components/feed/gate-filter';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { Guests } from '@app/components/liberation/guests';
import { Dialogs, SheetButton } from '@app/core/dialogs';
import { Navigation } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';
import { idOf } from '@app/models/entity';
import { GateOccurrence, GateSubType } from '@app/models/occurrence';
import { CondoDayPipe } from '@app/pipes/condo-day.pipe';
import { CustomLabelsPipe } from '@app/pipes/custom-labels.pipe';
import { MomentPipe } from '@app/pipes/moment.pipe';
import { GateFeed } from '@app/services/gate-feed';
import { NotificationBadges } from '@app/services/notification-badges';
import { PushNotificationService } from '@app/services/push-notification.service';

const ICONS: Record<GateSubType, string> = { DELIVERY: 'mail', NOISE: 'volume-high', ACCESS: 'key', OTHER: 'notifications' };

/** Everything that the gate has to do with: parcels, notices to units, and the guests whom residents expect. */
@Component({
  selector: 'gate-occurrence-list-page',
  imports: [
    AddButton,
    CondoDayPipe,
    CustomLabelsPipe,
    FeedFrame,
    GateFilter,
    Guests,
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

  protected readonly feed = new GateFeed();
  protected readonly badges = new NotificationBadges(
    computed(() => this.push.gateNotifications),
    this.feed.list,
  );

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

  protected unitsOf({ viewers }: GateOccurrence): string {
    return viewers.residences.map(({ identification }) => identification).join(', ');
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
    ];
    await this.dialogs.sheet({ buttons, cancel: 'Cancelar' });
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

  protected async reload(): Promise<void> {
    void this.content().nativeElement.scrollToTop();
    await this.feed.load();
  }
}
