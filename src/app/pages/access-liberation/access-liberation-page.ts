/*
 * Lists the visitor liberations of the user's own units, newest first, and lets the user create,
 * edit, cancel or delete one or send a guest a key. A single paged list is shared by the loader,
 * the badges, the gate events and the removal, so they all work on the same entries. Entering the
 * page refreshes that list, and the constructor ties it to events for the time in between.
 * Cancelling is the one change written straight into an entry here, once the service call is done.
 */
import { Component, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { map } from 'rxjs';
import { IonContent } from '@ionic/angular/ion-content';
import { AppEnvironment, API_V1_URL } from '../../../settings';
import { AddButton } from '@app/components/add-button/add-button';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { ListFrame } from '@app/components/list/list-frame';
import { Actions } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { Dialogs, SheetButton } from '@app/core/dialogs';
import { follow } from '@app/core/events';
import { orFound } from '@app/core/lost-answer';
import { Navigation } from '@app/core/navigation';
import { PagedList } from '@app/core/paged-list';
import { SessionService } from '@app/core/session.service';
import { Sharing } from '@app/core/sharing';
import { ResponseError } from '@app/models/app-error';
import { Contact } from '@app/models/contact';
import { Notification } from '@app/models/notification';
import { GateOccurrence } from '@app/models/occurrence';
import { AccessService } from '@app/services/access.service';
import { onVisitsOver } from '@app/services/gate-feed';
import { NotificationBadges } from '@app/services/notification-badges';
import { OccurrenceService } from '@app/services/occurrence.service';
import { PostRemoval } from '@app/services/post-removal';
import { ofOwnUnits } from '@app/services/own-units';
import { AUTHOR, FILE, FILE_OR_VIDEO, NAME, PERSON } from '@app/util/selections';
import { LiberationCard } from './liberation-card';

/**
 * The references the service is to fill in for each liberation. The card shows names and pictures
 * from `userContacts` and `condoContacts`, and shareQRCode looks a guest up in the latter, so both
 * have to arrive as whole contacts. Selects narrow the residences and the people within them to
 * the fields named here.
 */
const WITH = [
  { path: 'pictures', select: FILE_OR_VIDEO },
  '_comments',
  AUTHOR,
  {
    path: 'viewers.residence',
    select: 'block address number identification users voter type',
    populate: [
      { path: 'users', select: NAME },
      { path: 'voter', select: NAME },
    ],
  },
  { path: 'viewers.users', ...PERSON },
  { path: 'residence', select: 'address number identification type' },
  { path: 'likers', ...PERSON },
  { path: 'userContacts', ...PERSON },
  { path: 'condoContacts', ...PERSON },
  { path: 'subTypeAttachments', select: FILE },
];

/** The visitors whom the person's units expect. */
@Component({
  selector: 'page-access-liberation',
  imports: [AddButton, Header, IonButton, IonContent, IonIcon, LiberationCard, ListFrame],
  templateUrl: './access-liberation-page.html',
  styleUrl: './access-liberation-page.scss',
})
export class AccessLiberationPage {
  readonly notifications = input<Notification[]>([]);

  private readonly access = inject(AccessService);
  private readonly actions = inject(Actions);
  private readonly sharing = inject(Sharing);
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(Navigation);
  private readonly occurrences = inject(OccurrenceService);
  private readonly removal = inject(PostRemoval);
  private readonly condo = injectCondo();
  private readonly user = inject(SessionService).user!;

  /**
   * Either setting is enough: the first has to be exactly 'ENABLED', the second merely truthy.
   * With the first at 'DISABLED' and the second set, the result is still true. It is worked out
   * once, and besides marking that keys exist it takes 'Editar' out of the action sheet.
   */
  protected readonly isQRCodeEnabled =
    this.condo.hardwareParams?.visitorsQRCodeFromUser === 'ENABLED' || !!this.condo.hardwareParams?.visitorPrintedQrCode;
  /**
   * The page size stands only in the options below: the list hands it back as `limit`, and the
   * query repeats it. Both type and subtype are needed to leave other occurrences of the gate out,
   * and `$or` narrows the result to the user's units.
   */
  protected readonly liberations = new PagedList<GateOccurrence>(
    ({ page, limit }) =>
      this.occurrences.getOccurrences(this.condo._id, {
        $populate: WITH,
        $or: ofOwnUnits(this.user, 'residence'),
        $limit: limit,
        $sort: '-createdAt',
        $page: page,
        type: 'GATE',
        subType: 'ACCESS',
      }),
    { limit: 5 },
  );
  /**
   * Gets the input signal itself, not its value. Angular binds inputs after the fields are
   * initialised, so calling it here would yield just the empty default.
   */
  protected readonly badges = new NotificationBadges(this.notifications, this.liberations);

  constructor() {
    follow(this.liberations, 'GATE-RECORD-CHANGED');
    // Set up once per page, unlike the refresh on each entry. When visits are over the list only
    // catches up; it isn't refreshed as a whole.
    onVisitsOver(this.liberations, () => void this.liberations.catchUp());
  }

  ionViewWillEnter(): void {
    void this.liberations.refresh();
  }

  protected openConfig(): void {
    void this.navigation.openModal('ResidentAccessLiberationConfig');
  }

  protected create(): void {
    // Nobody waits for a result from the form: ionViewWillEnter refreshes the list on the way
    // back, which is how a new liberation gets into it.
    void this.navigation.push('CreateAccessLiberationPage');
  }

  protected showCommentModal(occurrence: GateOccurrence): void {
    void this.navigation.openModal('CommentModalPage', { occurrence, condoId: this.condo._id });
  }

  protected async showActionSheet(occurrence: GateOccurrence): Promise<void> {
    const { user } = this;
    // Entries the user has no right to stay in the array as `false`, which the type allows for.
    // The rights come from the occurrence itself; editing also requires a condo without visitor
    // keys.
    const buttons: (SheetButton | false)[] = [
      // Keys that are out already name its guests and its period.
      occurrence.canEdit(user) &&
        !this.isQRCodeEnabled && {
          text: 'Editar',
          icon: 'create-outline',
          handler: () => void this.navigation.push('CreateAccessLiberationPage', { occurrence }),
        },
      occurrence.canCancel(user) && {
        text: 'Cancelar liberação de visitante',
        icon: 'close-circle-outline',
        role: 'destructive',
        // Not awaited, so the sheet needn't stay open for the confirmation that follows.
        handler: () => void this.cancelOccurrence(occurrence),
      },
      occurrence.canDelete(user) && {
        text: 'Apagar',
        icon: 'trash-outline',
        role: 'destructive',
        handler: () => void this.removal.remove('a liberação de visitante', this.condo._id, occurrence, this.liberations),
      },
    ];
    await this.dialogs.sheet({ buttons, cancel: 'Cancelar' });
  }

  private async cancelOccurrence(occurrence: GateOccurrence): Promise<void> {
    const { done } = await this.actions.run({
      confirm: {
        title: 'Cancelar Liberação',
        message: 'Gostaria realmente de cancelar esta liberação de acesso? Esta ação não poderá ser desfeita.',
        destructive: true,
      },
      loading: 'Cancelando...',
      // The second argument asks the service whether the liberation is stored as cancelled. It
      // yields true if so; `|| undefined` turns any other status, or no record at all, into
      // `undefined`, so that `false` can't pass for something found.
      request: () =>
        orFound<unknown>(this.occurrences.updateOcurrence(this.condo._id, occurrence._id, { status: 'CANCELED' }), () =>
          this.occurrences
            .getOccurrenceById(this.condo._id, occurrence._id, { $select: 'type status' })
            .pipe(map((stored) => stored?.status === 'CANCELED' || undefined)),
        ),
      timeout: 0,
      failure: () => ({ title: 'Erro', message: 'Não foi possível cancelar a liberação de acesso, tente novamente' }),
    });
    // Anything short of `done` leaves the entry as it was, so the list doesn't show a cancellation
    // that nobody confirmed.
    if (done) {
      occurrence.status = 'CANCELED';
    }
  }

  /** Sends a guest a link of their own. Each tap makes a new key. */
  protected async shareQRCode(contact: Contact, occurrence: GateOccurrence): Promise<void> {
    // Compares by identity, not by id. It works because the card emits the very objects it got
    // from the occurrence; a copy with the same `_id` would be taken for a user contact, and its
    // id sent in the wrong field.
    const isCondoContact = occurrence.condoContacts.includes(contact);
    const { firstName, lastName } = contact;
    const { words, name } = this.condo;
    // The trim is for guests with a blank last name: 'Ana' and a blank give 'Olá Ana, você…',
    // without a space before the comma.
    const text = `Olá ${`${firstName} ${lastName}`.trim()}, você recebeu uma chave de acesso de ${this.user.firstName} para o(a) ${words.condo.singular} ${name}. Acesse o link para utilizá-la.`;
    const outcome = await this.actions.run({
      loading: 'Criando chave de acesso...',
      // Exactly one of the two contact ids is set. For a condo contact with id 'c1',
      // `userContactId` is null and `condoContactId` is 'c1'. The occurrence goes along as the
      // permission the key rests on.
      request: () =>
        this.access.generateVisitorQRCodeFromUser(this.condo._id, {
          userContactId: isCondoContact ? null : contact._id,
          condoContactId: isCondoContact ? contact._id : null,
          permissionId: occurrence._id,
        }),
      // The service's own message wins where there is one. Other errors, and a ResponseError with
      // a blank message, get the general text.
      failure: (error) => ({
        title: 'Não foi possível processar sua solicitação',
        message:
          (error instanceof ResponseError && error.originalErrorMessage) ||
          'Não foi possível criar a chave de acesso. Verifique sua internet e tente novamente.',
      }),
    });
    if (!outcome.done) {
      return;
    }
    // The key exists by now. If sharing falls through, nothing here takes it back, and the next
    // tap asks for another.
    await this.sharing.send(
      { text, url: linkTo(outcome.value.serial) },
      {
        copied: 'Chave de acesso copiada. Cole-a em uma mensagem para o visitante.',
        failure: 'Não foi possível compartilhar a chave de acesso. Tente novamente.',
      },
    );
  }
}

/** The web page that shows a visitor the key. Only where the service itself shows it may it be without encryption, as on this machine. */
function linkTo(serial: string): string {
  // `host` includes a port that isn't the default one, so the setting has to name the same port to
  // count as the service's own host. `protocol` ends in a colon already, hence 'https:' with one
  // below.
  const service = new URL(API_V1_URL);
  const host = AppEnvironment.qrCodeUrl;
  // URLSearchParams escapes the serial: 'a+b' becomes 'serial=a%2Bb' and reaches the web page
  // unchanged.
  return `${host === service.host ? service.protocol : 'https:'}//${host}/?${new URLSearchParams({ serial })}`;
}
