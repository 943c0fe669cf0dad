import { Component, inject, input, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup } from '@angular/forms';
import type { ScrollCustomEvent } from '@ionic/angular';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFab } from '@ionic/angular/ion-fab';
import { IonFabButton } from '@ionic/angular/ion-fab-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { FeedFrame } from '../../components/feed/feed-frame';
import { Choice, SelectField } from '../../components/form/select-field';
import { Header } from '../../components/header/header';
import { isIos } from '../../device/platform';
import { Notification } from '../../models/notification';
import { PrivateOccurrence } from '../../models/occurrence';
import { ViewCallback } from '../../models/view-callback';
import { isManager } from '../../models/user';
import { CustomLabelsPipe } from '../../pipes/custom-labels.pipe';
import { Actions } from '../../services/actions';
import { Dialogs, SheetButton } from '../../services/dialogs';
import { Feed } from '../../services/feed';
import { injectPage, Navigation } from '../../services/navigation';
import { NotificationBadges } from '../../services/notification-badges';
import { OccurrenceService } from '../../services/occurrence.service';
import { ResidencePrompt } from '../../services/residence-prompt';
import { SessionService } from '../../services/session.service';
import { capitalizeText } from '../../util/common-helpers';
import type { PickedResidence } from '../condo/residence-picker/residence-picker-modal';
import { PrivateCard } from './private-card';

const UNIT = 'block address number identification type';
const NAME = 'firstName lastName';
const FILE = 'url thumbnail type format name';

/** What people have reported to the management of the condo, as far as it concerns the reader. */
@Component({
  selector: 'page-privates',
  imports: [CustomLabelsPipe, FeedFrame, Header, IonButton, IonContent, IonFab, IonFabButton, IonIcon, IonItem, PrivateCard, SelectField],
  templateUrl: './privates-page.html',
  styleUrl: './privates-page.scss',
})
export class PrivatesPage {
  readonly notifications = input<Notification[]>([]);
  readonly page = injectPage();

  private readonly actions = inject(Actions);
  private readonly dialogs = inject(Dialogs);
  private readonly navigation: Navigation = inject(Navigation);
  private readonly occurrenceService = inject(OccurrenceService);
  private readonly residencePrompt = inject(ResidencePrompt);
  private readonly session = inject(SessionService);

  protected readonly isManager = isManager(this.session.user);
  protected readonly canCreate = !this.session.user?.isGatekeeper();
  protected readonly showFab = signal(true);

  protected readonly searchStatus = new FormControl('', { nonNullable: true });
  protected readonly statuses: Choice<string>[] = [
    { value: '', label: 'Todos' },
    { value: 'OPENED', label: 'Abertas' },
    { value: 'CLOSED', label: 'Fechadas' },
  ];
  private readonly residence = new FormControl<PickedResidence | null>(null);
  protected readonly residenceToFilterBy = toSignal(this.residence.valueChanges, { initialValue: null });

  protected readonly feed = new Feed<PrivateOccurrence>({
    type: 'PRIVATE',
    populate: [
      { path: 'pictures', select: `${FILE} videoThumbnail` },
      '_comments',
      { path: 'createdBy', select: `${NAME} picture`, populate: [{ path: 'picture', select: FILE }] },
      { path: 'viewers.residences', select: UNIT },
      { path: 'viewers.users', select: NAME },
      { path: 'residence', select: UNIT },
      { path: 'updatedBy', select: NAME },
    ],
    filter: {
      form: new FormGroup({ status: this.searchStatus, residence: this.residence }),
      conditions: () => {
        const status = this.searchStatus.value;
        const id = this.residence.value?._id;
        return [...(status ? [{ status }] : []), ...(id ? [{ $or: [{ residence: id }, { 'viewers.residences': id }] }] : [])];
      },
    },
  });
  protected readonly badges = new NotificationBadges(this.notifications, this.feed.list);

  ionViewWillEnter(): void {
    void this.feed.load();
  }

  protected async selectResidenceToFilter(): Promise<void> {
    await this.navigation.push('ResidencePickerModal', {
      isMultipleSelection: false,
      canCreateResidence: false,
      VIEW_CALLBACK: ({ data }: ViewCallback) => data['selectedResidence'] && this.residence.setValue(data['selectedResidence']),
    });
  }

  protected removeResidenceToFilter(): void {
    this.residence.reset();
  }

  /** The button gives way to what is being read, and comes back on the way up. */
  protected onScroll({ detail }: ScrollCustomEvent): void {
    if (detail.deltaY < -10) {
      this.showFab.set(true);
    } else if (detail.deltaY > 30) {
      this.showFab.set(false);
    }
  }

  async create(): Promise<void> {
    if (this.session.user?.hasResidence()) {
      await this.navigation.push('PrivateOccurrencePage');
      return;
    }
    const residence = this.feed.condo.words.residence.singular || 'unidade';
    await this.residencePrompt.show(
      `${capitalizeText(residence)} não encontrada`,
      `Somente usuários com ${residence} podem criar ocorrências.\n Clique em Selecionar para escolher sua(seu) ${residence}`,
      this.page,
    );
  }

  protected async showActionSheet(occurrence: PrivateOccurrence): Promise<void> {
    const { user } = this.session;
    const buttons: (SheetButton | false)[] = [
      this.isManager && { text: 'Visualizações', icon: 'eye', handler: () => void this.showViewsModal(occurrence) },
      occurrence.canEdit(user) && { text: 'Editar', icon: 'create', handler: () => void this.editOccurrence(occurrence) },
      occurrence.canDelete(user) && { text: 'Apagar', icon: 'trash', handler: () => void this.deleteOccurrence(occurrence) },
      { text: 'Cancelar', icon: isIos() ? undefined : 'close', role: 'cancel' },
    ];
    await this.dialogs.sheet({ buttons: buttons.filter((button) => !!button) });
  }

  private async showViewsModal(occurrence: PrivateOccurrence): Promise<void> {
    await this.navigation.openModal('ShowDataViews', { model: 'occurrence', condoId: this.feed.condo._id, occurrence });
  }

  private async editOccurrence(occurrence: PrivateOccurrence): Promise<void> {
    await this.navigation.push('PrivateOccurrencePage', { occurrence });
  }

  private async deleteOccurrence({ _id }: PrivateOccurrence): Promise<void> {
    const { done } = await this.actions.run({
      confirm: { title: 'Apagar ocorrência', message: 'Deseja realmente apagar esta ocorrência?', no: 'Cancelar', yes: 'Apagar', destructive: true },
      loading: 'Apagando...',
      request: () => this.occurrenceService.deleteOccurrence(this.feed.condo._id, _id),
      failure: () => ({ title: 'Erro', message: 'Não foi possível apagar a ocorrência, tente novamente' }),
    });
    if (done) {
      this.feed.list.remove(_id);
    }
  }

  protected async closeOccurrence(occurrence: PrivateOccurrence): Promise<void> {
    const result = await this.navigation.openModal('CloseOccurrenceComponent', { occurrence });
    // The list may have been loaded again meanwhile.
    const card = result && this.feed.list.items().find(({ _id }) => _id === occurrence._id);
    if (card) {
      Object.assign(card, { status: 'CLOSED', closingDetails: result.closingDetails, updatedBy: this.session.user, updatedAt: new Date().toISOString() });
    }
  }

  protected async showCommentModal(occurrence: PrivateOccurrence): Promise<void> {
    await this.navigation.openModal('CommentModalPage', { occurrence, condoId: this.feed.condo._id, enableCommentFiles: true });
  }
}
