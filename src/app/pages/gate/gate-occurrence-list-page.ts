/*
 * Lists the gate's records and offers what can be done with one in an action sheet. The feed holds
 * the entries and the filter; the badges are built on its unread notifications and its list. The
 * sheet leads to the pages for messages, closing and editing, and the answer of such a page
 * decides how the list is brought up to date: it catches up after a closing, loads again after an
 * edit, and drops its filter after a new record.
 */
import { Component, inject, viewChild } from '@angular/core';
import { IonBadge } from '@ionic/angular/ion-badge';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { AddButton } from '@app/components/add-button/add-button';
import { Header } from '@app/components/header/header';
import { PlainText } from '@app/components/rich-text/plain-text';
import { StatusChip } from '@app/components/status-chip/status-chip';
import { IonIcon } from '@app/components/ion-icon';
import { Guests } from '@app/components/liberation/guests';
import { Dialogs, SheetButton } from '@app/core/dialogs';
import { Navigation } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';
import { GateOccurrence, GateSubType } from '@app/models/occurrence';
import { CondoDayPipe } from '@app/pipes/condo-day.pipe';
import { CustomLabelsPipe } from '@app/pipes/custom-labels.pipe';
import { MomentPipe } from '@app/pipes/moment.pipe';
import { GateFeed } from '@app/services/gate-feed';
import { NotificationBadges } from '@app/services/notification-badges';
import { GateList } from './gate-list';

/**
 * The Record type demands an icon for each sub type, so a new one in GateSubType doesn't compile
 * until it has an entry here.
 */
const ICONS: Record<GateSubType, string> = {
  DELIVERY: 'mail-outline',
  NOISE: 'volume-high-outline',
  ACCESS: 'key-outline',
  OTHER: 'notifications-outline',
};

/** Everything that the gate has to do with: parcels, notices to units, and the guests whom residents expect. */
@Component({
  selector: 'gate-occurrence-list-page',
  imports: [
    AddButton,
    CondoDayPipe,
    CustomLabelsPipe,
    GateList,
    Guests,
    Header,
    IonBadge,
    IonButton,
    IonContent,
    IonIcon,
    MomentPipe,
    PlainText,
    StatusChip,
  ],
  templateUrl: './gate-occurrence-list-page.html',
  styleUrl: './gate-occurrence-list-page.scss',
})
export class GateOccurrenceListPage {
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(Navigation);
  private readonly user = inject(SessionService).user;
  private readonly content = viewChild.required(IonContent);

  protected readonly feed = new GateFeed();
  /**
   * Has to stay below `feed`, whose parts it takes. The last argument is a function, so it answers
   * for the filter at the time of the call: false while the list is filtered.
   */
  protected readonly badges = new NotificationBadges(this.feed.unread, this.feed.list, () => !this.feed.isFiltered());

  ionViewWillEnter(): void {
    const { status } = this.feed.list;
    // Coming back to a list that is loaded or still loading starts no request. After a failed
    // load, entering the page tries again.
    if (!status.isSuccess() && !status.isDownloading()) {
      void this.feed.load();
    }
  }

  protected iconOf({ subType }: GateOccurrence): string {
    // A record without a sub type gets the same icon as OTHER.
    return subType ? ICONS[subType] : 'notifications-outline';
  }

  protected async showActionSheet(one: GateOccurrence): Promise<void> {
    // Taken before the record is marked as read on the next line, so that can't change the count
    // in the label. Three new comments give "Mensagens (3)"; none gives "Mensagens", with the
    // space trimmed.
    const news = this.badges.of(one)?.newComments;
    this.badges.readNewNotification(one);
    // An action that doesn't apply leaves `false` in its place, which the type allows for.
    // "Editar" needs both a record that isn't created by a user and the right of the signed-in
    // user to edit it.
    const buttons: (SheetButton | false)[] = [
      { text: `Mensagens ${news ? `(${news})` : ''}`.trim(), icon: 'chatbubble-outline', handler: () => void this.showCommentModal(one) },
      !one.isAllowAccessType() &&
        !one.isCanceled() && {
          text: one.isClosed() ? 'Detalhes da ocorrência' : 'Fechar',
          icon: one.isClosed() ? 'information-circle' : 'checkmark',
          // Serves "Fechar" and "Detalhes da ocorrência" alike: the page that opens depends on
          // whether the record is a parcel, not on whether it is closed.
          handler: () => void this.showCloseOccurrenceModal(one),
        },
      !one.isCreatedByUser() &&
        one.canEdit(this.user) && { text: 'Editar', icon: 'create-outline', handler: () => void this.createGateOccurrence(one) },
    ];
    await this.dialogs.sheet({ buttons, cancel: 'Cancelar' });
  }

  private async showCommentModal(occurrence: GateOccurrence): Promise<void> {
    await this.navigation.push('CommentModalPage', { occurrence, condoId: this.feed.condo._id });
    // Reached only when the push has gone through; if it is rejected, the comment notifications
    // stay unread.
    this.badges.readCommentNotifications(occurrence);
  }

  private async showCloseOccurrenceModal(occurrence: GateOccurrence): Promise<void> {
    // Parcels have a closing page of their own. Both pages answer whether the record was closed,
    // and without a yes the list is left alone.
    const isClosed = occurrence.isDeliveryType()
      ? await this.navigation.ask('CloseDeliveryPage', { occurrence })
      : await this.navigation.ask('CloseGenericPage', { occurrence });
    if (isClosed) {
      await this.feed.list.catchUp();
    }
  }

  /** Without a record, a new notice. */
  protected async createGateOccurrence(occurrence?: GateOccurrence): Promise<void> {
    if (await this.navigation.ask('GateNewOccurrencePage', { occurrence })) {
      void this.content().scrollToTop();
      // A new notice may be for a unit that the filter hides, so the filter goes. After an edit it
      // may stay, and loading again brings the changed texts.
      await (occurrence ? this.feed.load() : this.feed.resetFilter());
    }
  }

  protected async reload(): Promise<void> {
    void this.content().scrollToTop();
    await this.feed.load();
  }
}
