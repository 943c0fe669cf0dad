/*
 * Shows a paged feed of private occurrences and lets the reader filter, create, edit, close,
 * comment on and delete them. The two filter controls feed PostFeed, which turns them into query
 * conditions through the callback given here, and the badges read the same list. Field order
 * matters: the controls exist before the feed that wraps them in a form group, and the feed before
 * the badges. Loading starts on entering the view. Most actions open a modal or another page, and
 * closing an occurrence patches the loaded card in place.
 */
import { Component, inject, input } from '@angular/core';
import { FormControl, FormGroup } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@app/components/ion-icon';
import { AddButton } from '@app/components/add-button/add-button';
import { FeedFrame } from '@app/components/feed/feed-frame';
import { PostFilter } from '@app/components/feed/post-filter';
import { Choice, SelectField } from '@app/components/form/select-field';
import { Header } from '@app/components/header/header';
import { Notification } from '@app/models/notification';
import { PrivateOccurrence } from '@app/models/occurrence';
import { isManager } from '@app/models/user';
import { CustomLabelsPipe } from '@app/pipes/custom-labels.pipe';
import { Dialogs, SheetButton } from '@app/core/dialogs';
import { PostFeed } from '@app/services/post-feed';
import { PostRemoval } from '@app/services/post-removal';
import { injectPage, Navigation } from '@app/core/navigation';
import { NotificationBadges } from '@app/services/notification-badges';
import { ResidencePrompt } from '@app/services/residence-prompt';
import { SessionService } from '@app/core/session.service';
import { capitalizeText } from '@app/util/texts';
import { ResidenceField } from '@app/pages/condo/residence-picker/residence-field';
import type { PickedResidence } from '@app/pages/condo/residence-picker/residence-picker-modal';
import { NAME } from '@app/util/selections';
import { PrivateCard } from './private-card';

/**
 * Space-separated field names for populate, so that a joined residence carries these fields rather
 * than the whole record.
 */
const UNIT = 'block address number identification type';

/** What people have reported to the management of the condo, as far as it concerns the reader. */
@Component({
  selector: 'page-privates',
  imports: [
    AddButton,
    CustomLabelsPipe,
    FeedFrame,
    Header,
    IonButton,
    IonContent,
    IonIcon,
    PostFilter,
    PrivateCard,
    ResidenceField,
    SelectField,
  ],
  templateUrl: './privates-page.html',
})
export class PrivatesPage {
  readonly notifications = input<Notification[]>([]);
  readonly page = injectPage();

  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(Navigation);
  private readonly removal = inject(PostRemoval);
  private readonly residencePrompt = inject(ResidencePrompt);
  private readonly session = inject(SessionService);

  protected readonly isManager = isManager(this.session.user);
  /**
   * Worked out once when the page is built, like isManager above, so a later change of the
   * session's user does not alter it.
   */
  protected readonly canCreate = !this.session.user?.isGatekeeper();

  protected readonly searchStatus = new FormControl('', { nonNullable: true });
  protected readonly statuses: Choice<string>[] = [
    { value: '', label: 'Todos' },
    { value: 'OPENED', label: 'Abertas' },
    { value: 'CLOSED', label: 'Fechadas' },
  ];
  protected readonly residenceToFilterBy = new FormControl<PickedResidence | null>(null);

  protected readonly feed = new PostFeed<PrivateOccurrence>({
    type: 'PRIVATE',
    populate: [
      { path: 'viewers.residences', select: UNIT },
      { path: 'viewers.users', select: NAME },
      { path: 'residence', select: UNIT },
      { path: 'updatedBy', select: NAME },
    ],
    filter: {
      form: new FormGroup({ status: this.searchStatus, residence: this.residenceToFilterBy }),
      // Reads the controls at the moment of the call, so the conditions follow the current choice
      // and not the one at construction.
      conditions: () => {
        const status = this.searchStatus.value;
        const id = this.residenceToFilterBy.value?._id;
        // An empty status or a missing id spreads nothing, so that key is absent instead of
        // matching blank values. Status 'OPENED' with residence 'r1' gives { status: 'OPENED',
        // $or: [{ residence: 'r1' }, { 'viewers.residences': 'r1' }] }, which finds occurrences of
        // that unit as well as those it may view.
        const chosen = { ...(status && { status }), ...(id && { $or: [{ residence: id }, { 'viewers.residences': id }] }) };
        // Without a choice the list of conditions is empty, rather than holding one empty object.
        return status || id ? [chosen] : [];
      },
    },
  });
  /**
   * The last argument is a function, so whether a filter is in force is asked when needed and not
   * fixed here.
   */
  protected readonly badges = new NotificationBadges(this.notifications, this.feed.list, () => !this.feed.isFiltered());

  ionViewWillEnter(): void {
    // Ionic calls this on each entry, also on coming back from a pushed page, so editOccurrence
    // does not have to update the list itself.
    void this.feed.load();
  }

  ionViewDidEnter(): void {
    // Waits until the transition is over, so that fetching the comment modal does not compete with
    // it.
    this.navigation.preload('CommentModalPage');
  }

  async create(): Promise<void> {
    if (this.session.user?.hasResidence()) {
      // A filter in force could hide the new occurrence, so it is reset, but only if the page
      // yields a truthy result. Leaving without one keeps the reader's filter.
      if (await this.navigation.ask('PrivateOccurrencePage')) {
        await this.feed.resetFilter();
      }
      return;
    }
    const residence = this.feed.condo.words.residence.singular;
    // Reached without a residence, and also without a user, because the optional call then gives
    // undefined.
    await this.residencePrompt.show(
      `${capitalizeText(residence)} não encontrada`,
      `Somente usuários com ${residence} podem criar ocorrências.\n Clique em Selecionar para escolher sua(seu) ${residence}`,
      this.page,
    );
  }

  protected async showActionSheet(occurrence: PrivateOccurrence): Promise<void> {
    const { user } = this.session;
    // A button the reader has no right to becomes false and stays in the array as a gap, which the
    // element type allows. The rights are asked anew each time the sheet opens, so an occurrence
    // closed meanwhile is judged by its present state.
    const buttons: (SheetButton | false)[] = [
      this.isManager && { text: 'Visualizações', icon: 'eye-outline', handler: () => void this.showViewsModal(occurrence) },
      occurrence.canEdit(user) && { text: 'Editar', icon: 'create-outline', handler: () => void this.editOccurrence(occurrence) },
      occurrence.canDelete(user) && {
        text: 'Apagar',
        icon: 'trash-outline',
        role: 'destructive',
        handler: () => void this.removal.remove('a ocorrência', this.feed.condo._id, occurrence, this.feed.list),
      },
    ];
    await this.dialogs.sheet({ buttons, cancel: 'Cancelar' });
  }

  private async showViewsModal(occurrence: PrivateOccurrence): Promise<void> {
    await this.navigation.openModal('ShowDataViews', { model: 'occurrence', condoId: this.feed.condo._id, occurrence });
  }

  private async editOccurrence(occurrence: PrivateOccurrence): Promise<void> {
    await this.navigation.push('PrivateOccurrencePage', { occurrence });
  }

  protected async closeOccurrence(occurrence: PrivateOccurrence): Promise<void> {
    const result = await this.navigation.openModal('CloseOccurrenceComponent', { occurrence });
    // The list may have been loaded again meanwhile.
    const card = result && this.feed.list.items().find(({ _id }) => _id === occurrence._id);
    // Nothing happens when the modal gave no result or the occurrence is no longer among the
    // loaded items.
    if (card) {
      const { closingDetails, updatedBy, updatedAt } = result;
      // Assigning into the existing object keeps its identity, its methods such as canEdit, and
      // the fields not named here. The status is set by hand, as only the other three values are
      // taken from the result. The card stays in the list even while the filter asks for open
      // ones.
      Object.assign(card, { status: 'CLOSED', closingDetails, updatedBy, updatedAt });
    }
  }

  protected async showCommentModal(occurrence: PrivateOccurrence): Promise<void> {
    await this.navigation.openModal('CommentModalPage', { occurrence, condoId: this.feed.condo._id, enableCommentFiles: true });
  }
}
