/*
 * Shows one person of the condo to its management and lets them reveal masked data, change the
 * role, label units, answer a request to join or remove the person. The input gives a record or a
 * bare id; a record is shown at once, and `read` then fetches the person anew into `person`, from
 * which the request and the wished unit and role are derived. Actions go through `Actions.run`,
 * and after a success the page is reloaded or left. Events about people or units lead to `follow`,
 * which swaps in a fresh person unless an acceptance is half done. Values revealed earlier are
 * kept in `revealed` and put back into persons read later.
 */
import { Component, computed, inject, input, linkedSignal, OnInit, signal } from '@angular/core';
import { IonBadge } from '@ionic/angular/ion-badge';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { catchError, map, Observable, of, switchMap } from 'rxjs';
import { Fact } from '@app/components/facts/fact';
import { Portrait } from '@app/components/facts/portrait';
import { choicesOf } from '@app/components/form/select-field';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { PageState } from '@app/components/list/page-state';
import { Action, Actions, upToDate, withTimeout } from '@app/core/actions';
import { clearValueOf, ClearValues } from '@app/core/clear-values';
import { injectCondo } from '@app/core/condo';
import { Dialogs } from '@app/core/dialogs';
import { onChange } from '@app/core/events';
import { Loaded } from '@app/core/loaded';
import { injectPage, Navigation } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';
import { openOutside } from '@app/device/browser';
import { dial } from '@app/device/dialler';
import { ResponseError } from '@app/models/app-error';
import { Json, listOf, recordOf, Source } from '@app/models/entity';
import { IdDocument } from '@app/models/id-document';
import { ResidenceRole, residenceRoleLabels } from '@app/models/residence-role';
import { isManager, Role, User } from '@app/models/user';
import { handOverQuestion, resignQuestion } from '@app/pages/condo/hand-over';
import type { PickedResidence } from '@app/pages/condo/residence-picker/residence-picker-modal';
import { CustomLabelsPipe } from '@app/pipes/custom-labels.pipe';
import { LastUnit } from '@app/pages/condo/residences/last-unit';
import { lossBy } from '@app/pages/condo/residences/owner-change';
import { RequestAnsweredError } from '@app/pages/condo/residences/residence-membership';
import { CondoService } from '@app/services/condo.service';
import { ResidenceService } from '@app/services/residence.service';
import { UserService } from '@app/services/user.service';
import { formatTypedCnpj, formatTypedCpf } from '@app/util/formatters';
import { NAME } from '@app/util/selections';
import { OutsideServices } from '../../../../settings';
import { JoinRequest } from './join-request';

/**
 * `wishOf` needs the requested unit as a record, not as an id alone, so the units have to be
 * populated here.
 */
const QUERY = { $populate: 'residencesRequester residencesUser residencesVoter picture' };
/** What the service masks. */
type PersonalField = 'phones' | 'email' | 'ids';

/** What somebody who waits wants to be in the condo. */
interface Wish {
  residence: PickedResidence;
  role: ResidenceRole;
}

/**
 * Compares unit id and role, not the objects. Two readings that both give unit u1 as RESIDENT_ONLY
 * are the same wish, and so are two missing ones.
 */
const isSame = (one?: Wish, other?: Wish): boolean => one?.residence._id === other?.residence._id && one?.role === other?.role;

/** The management's card of one person: a member, or somebody who asks to come in and waits for the answer. */
@Component({
  selector: 'condo-resident-detail-page',
  imports: [
    CustomLabelsPipe,
    Fact,
    Group,
    Header,
    IonBadge,
    IonButton,
    IonContent,
    IonFooter,
    IonIcon,
    IonItem,
    IonLabel,
    IonSelect,
    IonSelectOption,
    PageState,
    Portrait,
  ],
  templateUrl: './condo-resident-details-page.html',
  styleUrl: './condo-resident-details-page.scss',
})
export class CondoResidentDetailsPage implements OnInit {
  /** The person, or the id alone. */
  readonly resident = input<Source | User>();

  private readonly actions = inject(Actions);
  private readonly condoService = inject(CondoService);
  private readonly dialogs = inject(Dialogs);
  private readonly lastUnit = inject(LastUnit);
  private readonly navigation = inject(Navigation);
  private readonly residences = inject(ResidenceService);
  private readonly session = inject(SessionService);
  private readonly users = inject(UserService);
  readonly page = injectPage();
  /** Gatekeepers come here to see who registered a parcel. */
  protected readonly canManage = isManager(this.session.user);
  /** The síndico can't be removed, and nobody who runs the condo removes themself: they hand over their post first. */
  protected readonly canRemove = (person: User) => this.canManage && !person.isOwner() && person._id !== this.session.user?._id;

  protected readonly condo = injectCondo();
  private readonly words = this.condo.words;
  /**
   * REQUESTER is no role to hand out: `give` would send it to its default branch and make the
   * person an ordinary user.
   */
  protected readonly memberRoles = choicesOf(User.ROLES_LABEL).filter(({ value }) => value !== 'REQUESTER');
  private readonly wishLabels = residenceRoleLabels(this.words.resident.singular);
  protected readonly wishes = choicesOf(this.wishLabels);

  /**
   * Has to be set before `person` is first refreshed, since `read` takes the id from here.
   */
  private readonly id = signal('');
  protected readonly person = new Loaded(() => this.read());
  protected readonly isRequester = computed(() => !!this.person.value()?.isRequesterOnCondo(this.condo._id));
  /**
   * Each reading creates new objects. With `isSame` an unchanged wish doesn't notify the two
   * linked signals below, which would otherwise drop what the manager has chosen.
   */
  private readonly wish = computed(() => this.wishOf(this.person.value()), { equal: isSame });
  /**
   * Starts as the wish and can be overwritten by the manager. It falls back to the wish only when
   * that really changes, for instance when the person asks for another unit.
   */
  protected readonly wishedResidence = linkedSignal(() => this.wish()?.residence);
  protected readonly wishedRole = linkedSignal(() => this.wish()?.role);
  /**
   * One instance serves the whole page, so that `follow`, accepting and refusing all refer to the
   * same half-done acceptance.
   */
  private readonly joinRequest = new JoinRequest();
  /**
   * Persons that are read again come with masked fields; this remembers the clear values to fill
   * in.
   */
  private readonly revealed = new ClearValues<User>();

  constructor() {
    onChange(['PEOPLE-CHANGED', 'UNIT-CHANGED'], () => void this.follow());
  }

  ngOnInit(): void {
    const resident = this.resident();
    if (!resident) {
      void this.dialogs.alert({
        title: 'Falha na navegação',
        message: 'Não foi encontrado um usuário para visualizar os detalhes, tente novamente',
        buttons: [{ text: 'Ok', handler: () => void this.page.close() }],
      });
      // Without a person the id stays empty and nothing is loaded; the alert's button closes the
      // page.
      return;
    }
    const known = recordOf(resident);
    // A record brings its own id; otherwise the input itself is the id.
    this.id.set(known?._id ?? (resident as string));
    if (known) {
      // Shows what the caller already knew while the reading runs. A plain record becomes a `User`
      // first, because `placeHere` calls its methods.
      this.person.value.set(this.placeHere(known instanceof User ? known : new User(known)));
    }
    // Somebody else may have changed what a list knew of the person.
    void this.person.refresh();
  }

  private read(): Observable<User> {
    return this.condoService.getCondoUserById(this.condo._id, this.id(), QUERY).pipe(
      map((person) => {
        if (!person) {
          // Thrown inside `map`, this becomes an error of the observable, so an empty answer
          // counts as a failed reading and not as a person.
          throw new Error('The condo knows nobody of that id');
        }
        return this.placeHere(person);
      }),
    );
  }

  /** What somebody asks for may be another thing by the time of the answer, and a colleague may be faster. */
  private async follow(): Promise<void> {
    // The result is dropped when nothing came, when the page isn't showing a successfully read
    // person, or when `joinRequest` reports the acceptance as half done.
    const latest = await upToDate(() => this.read(), this.person.value);
    // Whose acceptance got lost half-way still has it completed here.
    if (latest && this.person.status.isSuccess() && !this.joinRequest.isHalfDone(latest)) {
      this.person.value.set(this.revealed.into(latest));
    }
  }

  /** Role and units are those of this condo. */
  private placeHere(person: User): User {
    // Changes the given object itself and returns it, so both a person from the input and one just
    // read must pass through here before they are shown.
    person.defaultCondo = this.condo;
    person.filterUserResidencesByCondo();
    person.setUserRole();
    return person;
  }

  private wishOf(person?: User): Wish | undefined {
    // Members have no wish, even if an old request is still attached to them.
    const request = person?.isRequesterOnCondo(this.condo._id) ? person.residenceRequester : null;
    const residence = recordOf(request?.residence) as PickedResidence | null;
    // A request for another condo, or one whose unit is only an id, counts as no wish.
    return request?.condo === this.condo._id && residence ? { residence, role: request.role as ResidenceRole } : undefined;
  }

  protected labelIn({ condoResidenceAttributes }: User, { _id }: Json): string | undefined {
    return condoResidenceAttributes.find(({ residence }) => residence === _id)?.userLabel;
  }

  /**
   * All four documents are listed; one that is missing, or has an empty number, reads "Não
   * cadastrado".
   */
  protected documentsOf({ cpf, cnpj, passport, ra }: User): { name: string; text: string }[] {
    const documents = [
      { name: 'CPF', text: cpf && formatTypedCpf(cpf.number) },
      { name: 'CNPJ', text: cnpj && formatTypedCnpj(cnpj.number) },
      { name: 'Passaporte', text: passport?.number },
      { name: 'RA', text: ra?.number },
    ];
    return documents.map(({ name, text }) => ({ name, text: text || 'Não cadastrado' }));
  }

  protected readonly call = dial;

  protected openWhatsApp(phone: string): void {
    // `URLSearchParams` encodes the plus sign, giving `phone=%2B55` and then the number. A bare
    // plus in a query would be read as a space.
    openOutside(`${OutsideServices.chatUrl}?${new URLSearchParams({ phone: `+55${phone}`, text: 'SuaMensagem' })}`);
  }

  protected async revealData(field: PersonalField, person: User): Promise<void> {
    const query = { $select: field, $and: [] };
    const value = await clearValueOf(this.condoService.getCondoResidentUnmaskedField(this.condo._id, query, person._id, field));
    if (value) {
      // An empty answer leaves the field masked. Documents arrive as plain JSON and are turned
      // into `IdDocument` objects; the other fields are stored as they came.
      this.revealed.add(this.person.value()!, { [field]: field === 'ids' ? listOf(IdDocument, value as Json[]) : value });
    }
  }

  protected async changeRole(person: User, role: Role): Promise<void> {
    const former = person.role;
    if (role === former) {
      return;
    }
    // The new role is set before anything is confirmed or sent, and `former` is put back below if
    // the action isn't done.
    person.role = role;
    const isOwn = person._id === this.session.user?._id;
    // Handing over the post of OWNER asks one question and changing one's own role another; giving
    // somebody else any other role goes ahead without one.
    const { done } = await this.actions.run({
      confirm:
        role === 'OWNER'
          ? handOverQuestion(person.fullName, this.words, this.session.user!)
          : isOwn
            ? resignQuestion(User.ROLES_LABEL[role].toLowerCase())
            : undefined,
      loading: 'Processando...',
      // The user's own role is read only after the hand-over has gone through, and as part of the
      // same request, so the loading lasts until both are finished.
      request: () => this.give(role, person._id).pipe(switchMap(() => (role === 'OWNER' ? this.readOwnRole() : of(undefined)))),
      timeout: 0,
      failure: (error) =>
        error instanceof ResponseError
          ? 'Somente o síndico pode executar esta ação.'
          : 'Não foi possível alterar o perfil. Tente novamente!',
    });
    if (!done) {
      person.role = former;
    } else if (role === 'OWNER') {
      // `canManage` is worked out once when a page is created, so this page would go on with the
      // rights held before the hand-over.
      await this.navigation.popToRoot();
    } else {
      await this.reload();
    }
  }

  /** There is one síndico: whoever was it until now goes on with fewer rights. */
  private readOwnRole(): Observable<unknown> {
    const user = this.session.user!;
    // The hand-over is already done here. A failed or late reading is therefore caught and
    // answered with `of(undefined)`; otherwise the whole action would count as failed and
    // `changeRole` would put the former role back.
    return withTimeout(this.users.getMe()).pipe(
      map((fresh) => this.session.renew(fresh)),
      catchError(() => {
        // Without a fresh answer the session's user is lowered by hand, and only if they still
        // count as OWNER.
        if (user.role === 'OWNER') {
          user.role = 'USER';
        }
        return of(undefined);
      }),
    );
  }

  /**
   * USER has no case of its own and falls to the default, which adds the person as an ordinary
   * user.
   */
  private give(role: Role, userId: string): Observable<unknown> {
    const { _id } = this.condo;
    switch (role) {
      case 'OWNER':
        return this.condoService.changeCondoOwner(_id, userId);
      case 'ADMIN':
        return this.condoService.addAdminToCondo(_id, userId);
      case 'GATEKEEPER':
        return this.condoService.addGatekeeperToCondo(_id, userId);
      case 'JANITOR':
        return this.condoService.addJanitorToCondo(_id, userId);
      default:
        return this.condoService.addCondoUser(_id, userId);
    }
  }

  protected async editResidenceUserLabel(person: User, residence: string): Promise<void> {
    const userLabel = await this.dialogs.prompt({
      title: 'Digite o tipo de usuário',
      placeholder: 'Funcionário, locatário, etc',
      submit: 'Salvar',
    });
    // Only undefined ends this; an empty text passes and would be saved as the label.
    if (userLabel === undefined) {
      return;
    }
    const attributes = { condo: this.condo._id, residence, userLabel };
    const { done } = await this.actions.run({
      loading: 'Salvando...',
      request: () =>
        this.condoService.updateUserCondoResidenceAttributes(this.condo._id, person._id, { condoResidenceAttributes: attributes }),
      failure: 'Não foi possível salvar o tipo de usuário. Tente novamente!',
    });
    // Read again after the waiting, since `follow` may have put another object in place of
    // `person` meanwhile.
    const shown = this.person.value();
    if (done && shown) {
      // The former label of this unit has to go, as `labelIn` takes the first entry it finds for a
      // unit.
      const others = shown.condoResidenceAttributes.filter((one) => one.residence !== residence);
      shown.condoResidenceAttributes = [...others, attributes];
    }
  }

  protected async changeResidenceRequester(): Promise<void> {
    const [residence] = (await this.navigation.openModal('ResidencePickerModal')) ?? [];
    if (residence) {
      // Only changes the choice on the page; nothing is sent until the request is accepted.
      this.wishedResidence.set(residence);
    }
  }

  protected async confirmAddResident(person: User): Promise<void> {
    const { residence: unit, condo } = this.words;
    // Both are taken once, before the first waiting, so that the question names the same unit and
    // role that are then sent, even if the signals change in between.
    const [residence, role] = [this.wishedResidence(), this.wishedRole()];
    // Unit and role are named only when both are there; otherwise the question is just about
    // joining the condo.
    const place = residence && role ? ` e "${this.wishLabels[role]}" da(o) ${unit.singular} ${residence.identification}` : '';
    const failure = `Não foi possível aceitar o usuário e adicioná-lo em um(a) ${unit.singular}. Tente novamente!`;
    // Nobody loses a unit to a mere resident, so the owner isn't read for RESIDENT_ONLY. With
    // another role, or none chosen yet, it is.
    const owner = role === 'RESIDENT_ONLY' ? undefined : await this.ownerOf(residence, failure);
    // Null means the owner couldn't be read: it stops here, as the question couldn't warn of a
    // loss. Undefined goes on.
    if (owner === null) {
      return;
    }
    const isDone = await this.answer({
      confirm: {
        title: 'Confirmação',
        message: `${lossBy(role, person, owner)}Deseja realmente aceitar ${person.fullName} como usuário deste(a) ${condo.singular}${place}?`,
      },
      loading: 'Processando...',
      // The chosen unit goes along with the owner just read, and the unit first asked for is
      // passed separately, since the manager may have picked another.
      request: () => this.joinRequest.accept(person._id, residence && { _id: residence._id, voter: owner }, role, this.wish()?.residence),
      timeout: 0,
      failure,
    });
    if (isDone) {
      await this.reload();
      // Comes last, after the page is up to date, and concerns the owner from before the
      // acceptance.
      await this.lastUnit.ask(owner);
    }
  }

  /** The person's request names the unit alone. Null when it couldn't be read. */
  private async ownerOf(unit: PickedResidence | undefined, failure: string): Promise<User | undefined | null> {
    if (!unit) {
      return undefined;
    }
    const query = { $select: 'identification', $populate: [{ path: 'voter', select: NAME }] };
    const read = await this.actions.run({
      loading: '',
      request: () => this.residences.getResidenceById(this.condo._id, unit._id, query),
      failure,
    });
    // Keeps two cases apart: a unit read without an owner gives undefined, a failed reading gives
    // null.
    return read.done ? (read.value.voter ?? undefined) : null;
  }

  /** Leaves the page where a colleague has answered the request meanwhile. */
  private async answer(action: Action<unknown>): Promise<boolean> {
    const outcome = await this.actions.run(action);
    // The result is still false here, so callers skip what they do after a success.
    if (!outcome.done && outcome.error instanceof RequestAnsweredError) {
      await this.page.close();
    }
    return outcome.done;
  }

  protected async removeResidentFromCondo(person: User): Promise<void> {
    const { resident, condo } = this.words;
    // Taken before the question is shown, so that question and request agree even if `follow`
    // turns the requester into a member meanwhile.
    const isRequester = this.isRequester();
    const who = `${resident.singular} ${person.fullName}`;
    const isDone = await this.answer({
      confirm: {
        title: 'Confirmação',
        message: isRequester
          ? `Você realmente deseja recusar o ${who} a entrar neste(a) ${condo.singular}?`
          : `Você realmente deseja remover o ${who} deste(a) ${condo.singular}?`,
        destructive: true,
      },
      loading: 'Removendo...',
      request: () =>
        isRequester ? this.joinRequest.refuse(person._id) : this.condoService.removeUserFromCondo(this.condo._id, person._id),
      timeout: 0,
      // The error's own message comes first; the general text stands in when it is empty.
      failure: (error) => error.message || 'Não foi possível remover. Tente novamente!',
    });
    if (isDone) {
      await this.page.close();
    }
  }

  /** After a change. An address that was revealed stays so. */
  private async reload(): Promise<void> {
    // Forgets revealed phones and documents before the new reading, so they show masked again.
    this.revealed.keepOnly('email');
    await this.person.refresh();
    const person = this.person.value();
    // The change was made, so the person from before it would be out of date; the page is emptied
    // rather than left showing them.
    if (this.person.status.isError()) {
      this.person.value.set(undefined);
      void this.dialogs.failure('Não foi possível atualizar os dados. Tente novamente!');
    } else if (person) {
      this.revealed.into(person);
    }
  }
}
