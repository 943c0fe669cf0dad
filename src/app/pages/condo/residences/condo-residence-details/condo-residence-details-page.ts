/*
 * Loads one unit with its people and household, keeps it current, and lets the management
 * configure, empty or delete it. Whatever is read gets copied into the residence object that the
 * page was given, so the object stays the same while its contents change. Late actions and change
 * events refresh only the people, whereas entering the page loads everything. Emptying and
 * deleting both run through the membership service and afterwards hand the people concerned to
 * LastUnit.
 */
import { Component, computed, effect, inject, input, untracked } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@app/components/ion-icon';
import { concat, forkJoin, map, Observable, of, switchMap, tap, toArray } from 'rxjs';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { PageState } from '@app/components/list/page-state';
import { PopoverItem } from '@app/components/popover-list/popover-list.component';
import { idOf } from '@app/models/entity';
import { Residence } from '@app/models/residence';
import { isManager, User } from '@app/models/user';
import { latestOf, refreshAfterLateActions, withTimeout } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { Loaded } from '@app/core/loaded';
import { onChange } from '@app/core/events';
import { injectPage, Navigation } from '@app/core/navigation';
import { ResidenceService } from '@app/services/residence.service';
import { SessionService } from '@app/core/session.service';
import { capitalizeText } from '@app/util/texts';
import { HouseholdChangedError, ResidenceMembership } from '@app/pages/condo/residences/residence-membership';
import { Household } from '@app/pages/condo/residences/household';
import { LastUnit } from '@app/pages/condo/residences/last-unit';
import { ResidenceHousehold } from '@app/pages/condo/residences/residence-household';
import { ResidencePeople } from '@app/pages/condo/residences/residence-people';
import { NAME } from '@app/util/selections';
import { ManagedPeople } from './managed-people';
import { factsOf } from './residence-facts';
import { removalsOf } from './unit-removals';

/**
 * Shared by the full reading and the refresh of the people, so that both bring the same fields.
 * labelOf depends on condoResidenceAttributes being among them.
 */
const QUERY = {
  $populate: [
    { path: 'users voter', select: `${NAME} picture condoResidenceAttributes`, populate: 'picture' },
    { path: 'requesters', select: `${NAME} picture residenceRequester`, populate: 'picture' },
    'documents',
  ],
};

/** Milliseconds for all the calls together, of which each has the usual time-out. */
const LONGEST_EMPTYING = 120_000;

/** One unit as the condo's management sees it: its people, who asks to join them, and what the unit may do. */
@Component({
  selector: 'condo-residence-details-page',
  imports: [Group, Header, IonButton, IonContent, IonIcon, PageState, ResidenceHousehold, ResidencePeople],
  providers: [Household],
  templateUrl: './condo-residence-details-page.html',
  styleUrl: './condo-residence-details-page.scss',
})
export class CondoResidenceDetailsPage {
  /** Kept up to date in place. */
  readonly residence = input.required<Residence>();

  /**
   * Provided by the component itself, so each open page has a household of its own and two units
   * never mix.
   */
  private readonly household = inject(Household);
  private readonly lastUnit = inject(LastUnit);
  private readonly membership = inject(ResidenceMembership);
  private readonly navigation = inject(Navigation);
  private readonly residenceService = inject(ResidenceService);
  readonly page = injectPage();

  /**
   * Somebody must be signed in by the time the page is created.
   */
  private readonly user = inject(SessionService).user!;
  private readonly condo = injectCondo();
  private readonly words = this.condo.words;
  private readonly resident = this.words.resident.singular;
  protected readonly residenceLabel = this.words.residence.singular;
  protected readonly canManage = isManager(this.user);
  protected readonly facts = computed(() => factsOf(this.residence()));
  protected readonly loaded = new Loaded(() => this.read(), 15_000);
  protected readonly people = new ManagedPeople(() => this.readPeople());

  /** What somebody is in this unit, a tenant for example. */
  protected readonly labelOf = ({ condoResidenceAttributes }: User, isOwner: boolean): string => {
    // A person can belong to several units with a different label in each, so only the entry of
    // this unit counts. Without a label, or with an empty one, the role decides: owner, or the
    // condo's own word for a resident.
    const attributes = condoResidenceAttributes.find(({ residence }) => residence === this.residence()._id);
    return attributes?.userLabel || (isOwner ? 'Proprietário' : capitalizeText(this.resident));
  };

  constructor() {
    const refresh = () => void latestOf(this.readPeople());
    refreshAfterLateActions(refresh);
    // An event without ids may concern any unit, so it refreshes too; with ids, only this unit's
    // own does.
    onChange(['UNIT-CHANGED'], (ids) => (!ids || ids.has(this.residence()._id)) && refresh());
    effect(() => {
      const [residence, loaded] = [this.residence(), this.loaded.value()];
      // Until something is loaded the value is undefined, which Object.assign ignores. Untracked,
      // so that the effect depends on the two signals above and not on what is touched while
      // copying.
      untracked(() => Object.assign(residence, loaded));
    });
  }

  /**
   * Ionic calls this on every entry, also on coming back from another page, so changes made there
   * show up.
   */
  ionViewWillEnter(): void {
    void this.loaded.load();
  }

  private read(): Observable<Residence> {
    const { _id } = this.residence();
    const reading = [this.residenceService.getResidenceById(this.condo._id, _id, QUERY), this.household.read(_id)] as const;
    // Waits for both readings and fails if either does. A loaded value therefore means that the
    // household has been read as well, which emptying the unit relies on. The household's own
    // result isn't passed on.
    return forkJoin(reading).pipe(map(([residence]) => residence));
  }

  private readPeople(): Observable<void> {
    return this.membership.read(this.condo._id, this.residence(), QUERY);
  }

  protected async openResidenceConfig(): Promise<void> {
    const residence = this.residence();
    const params = await this.navigation.openModal('ModalResidenceConfig', { residence });
    // A modal closed without a result leaves the settings as they were.
    if (params) {
      residence.params = params;
    }
  }

  protected async openPopover(event: Event): Promise<void> {
    await this.navigation.openPopover('PopoverListComponent', event, {
      popoverItems: [
        new PopoverItem(`Esvaziar ${this.residenceLabel}`, () => void this.cleanResidence(), true, true),
        new PopoverItem(`Excluir ${this.residenceLabel}`, () => void this.deleteResidence(), true, true),
      ],
    });
  }

  private async cleanResidence(): Promise<void> {
    const { identification } = this.residence();
    // Taken before the question. If the page hadn't finished loading, the people it showed are no
    // measure of who has joined since.
    const isComplete = !!this.loaded.value();
    // The ids are copied now because the residence changes in place, so looking later would
    // compare the list with itself.
    const asked = this.residence().residenceUsers.map(idOf);
    let people: User[] = [];
    // Filled while the request runs and read once it is over. It stays empty as long as removalsOf
    // hasn't been reached, and then nothing is loaded again and nobody is asked about.
    let removals: Observable<boolean>[] = [];
    await this.membership.change({
      confirm: {
        title: `Esvaziar ${this.residenceLabel}`,
        subTitle: 'Cuidado',
        destructive: true,
        message: `Esta ação removerá o proprietário, todos ${this.words.resident.plural}, veículos, ${this.condo.dependentWord}s, pets e documentos da(o) ${this.residenceLabel}. Deseja realmente esvaziar a(o) ${this.residenceLabel} ${identification}?`,
      },
      loading: 'Excluindo...',
      request: () =>
        this.known().pipe(
          tap(() => {
            // Noted before the removals, as LastUnit needs them when the unit no longer lists
            // them.
            people = this.residence().residenceUsers;
            // Stops only for somebody new: if a and b were shown, then a, b and c ends it, while a
            // alone goes on. Nobody is removed whom the question didn't cover.
            if (isComplete && people.some(({ _id }) => !asked.includes(_id))) throw new HouseholdChangedError();
          }),
          switchMap(() => {
            const steps = removalsOf(this.residence(), this.household, this.residenceService, this.condo._id);
            removals = steps.flat();
            // The steps run one after the other, the requests within a step together. An error
            // keeps later steps from starting. Without any steps, toArray still yields an empty
            // list, so an empty unit counts as a success.
            return concat(...steps.map((requests) => forkJoin(requests))).pipe(toArray());
          }),
          tap((results) => {
            // A removal can also answer false without failing. Results such as true and false,
            // then true, are flattened and make the whole attempt fail, though by then every step
            // has run.
            if (results.flat().includes(false)) throw new Error('Not everything was removed');
          }),
        ),
      // A function, since the number of removals is known only once the request has run.
      success: () =>
        removals.length
          ? `${capitalizeText(this.residenceLabel)} ${identification} esvaziada(o) com sucesso!`
          : `Não existem dados a serem removidos da(o) ${this.residenceLabel}`,
      successDuration: 2500,
      timeout: LONGEST_EMPTYING,
      failure: `Não foi possível esvaziar a(o) ${this.residenceLabel}. Tente novamente!`,
    });
    // Also after a failure: what is gone must not stand in the way of the next attempt, and that one no longer knows who has left.
    if (removals.length) {
      void this.loaded.load();
      await this.lastUnit.ask(...people);
    }
  }

  /** The unit with all that belongs to it. Whoever is faster than its loading would leave behind what hasn't come. */
  private known(): Observable<unknown> {
    // This reading bypasses loaded, so its result has to be copied into the residence here, before
    // removalsOf goes through it.
    return this.loaded.value() ? of(undefined) : withTimeout(this.read()).pipe(tap((read) => Object.assign(this.residence(), read)));
  }

  private async deleteResidence(): Promise<void> {
    // Held on to, because its people are still needed after the page has closed.
    const residence = this.residence();
    const isDeleted = await this.membership.change({
      confirm: {
        title: `Remover ${this.residenceLabel}`,
        subTitle: 'Cuidado',
        destructive: true,
        message: `Você realmente deseja excluir a(o) ${this.residenceLabel} ${residence.identification} permanentemente?`,
      },
      loading: 'Excluindo...',
      request: () => this.residenceService.deleteResidenceFromCondo(this.condo._id, residence._id),
      failure: `Não foi possível excluir a ${this.residenceLabel}. Tente novamente!`,
    });
    if (isDeleted) {
      // The page shows a unit that no longer exists, so it closes before the question about its
      // people comes up.
      await this.page.close();
      await this.lastUnit.ask(...residence.residenceUsers);
    }
  }
}
