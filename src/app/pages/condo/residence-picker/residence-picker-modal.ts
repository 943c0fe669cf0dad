import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, input, signal } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@app/components/ion-icon';
import { map, Observable } from 'rxjs';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { ListFrame } from '@app/components/list/list-frame';
import { Search } from '@app/components/search/search';
import { TypedFilter } from '@app/components/search/typed-filter';
import { hideKeyboard } from '@app/device/keyboard';
import { Residence } from '@app/models/residence';
import { isManager } from '@app/models/user';
import { CustomLabelsPipe } from '@app/pipes/custom-labels.pipe';
import { Dialogs } from '@app/core/dialogs';
import { GrowingList } from '@app/core/growing-list';
import { Loaded } from '@app/core/loaded';
import type { PageAnswer } from '@app/core/paged-list';
import { injectPage, Navigation } from '@app/core/navigation';
import { ResidenceService } from '@app/services/residence.service';
import { SessionService } from '@app/core/session.service';
import { ChoiceRow } from '@app/pages/condo/choice-row';

/** A whole `Residence`, or its name alone where the opener may not see its people. */
export type PickedResidence = Pick<Residence, '_id' | 'identification'> & Partial<Pick<Residence, 'users' | 'voter'>>;

const FIRST_ROWS = 30;
/** The most rows that a search shows at first, which a slow phone draws at once. Only "*" asks for all. */
const FOUND_ROWS = 300;
/** Pause in typing before the filter runs (ms). */
const PAUSE = 700;

const order = new Intl.Collator();

/** Sorts short names first, so that 2 stands before 101. */
function byIdentification({ identification: a }: PickedResidence, { identification: b }: PickedResidence): number {
  return a.length - b.length || order.compare(a, b);
}

/** Chooses one or several units of a condo, for any page that needs one, and lets people create a missing one. */
@Component({
  selector: 'residence-picker-modal',
  imports: [
    ChoiceRow,
    CustomLabelsPipe,
    Group,
    Header,
    IonButton,
    IonContent,
    IonIcon,
    ListFrame,
    NgTemplateOutlet,
    ReactiveFormsModule,
    Search,
  ],
  templateUrl: './residence-picker-modal.html',
  styleUrl: './residence-picker-modal.scss',
})
export class ResidencePickerModal {
  readonly isMultipleSelection = input(false);
  /** The ids of units that aren't offered. */
  readonly residencesToHide = input<readonly string[]>([]);
  /** The ids of the only units that are offered. Without it, all are. */
  readonly residencesToOffer = input<readonly string[]>();
  /** A single unit is chosen by the tap on it, without a second one on "Selecionar". */
  readonly closesOnTap = input(false);
  readonly canCreateResidence = input(false);
  /** For people who may know the names of the units, but not who lives there. */
  readonly canGetResidencesWithoutCondoUser = input(false);
  /** The condo whose names are read in that mode. */
  readonly condoIdParam = input<string>();

  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(Navigation);
  private readonly residenceService = inject(ResidenceService);
  private readonly session = inject(SessionService);
  /** Closes with what was chosen, a single unit as well. */
  readonly page = injectPage<readonly PickedResidence[]>();

  /** Without time-out: the register of a large condo takes a while. */
  protected readonly residences = new Loaded(() => this.getResidences(), 0);
  protected readonly filter = new TypedFilter(PAUSE);
  private readonly found = computed(() =>
    (this.residences.value() ?? []).filter(({ identification }) => this.filter.findsAsTyped(identification)),
  );
  protected readonly rows = new GrowingList(this.found, () =>
    this.filter.term() ? FOUND_ROWS : this.filter.text().trim() ? Infinity : FIRST_ROWS,
  );
  private readonly tapped = signal('');
  /** The single choice. While a search leaves it out, nobody would see what "Selecionar" takes. */
  private readonly checkedResidence = computed(() => this.found().find(({ _id }) => _id === this.tapped()));
  protected readonly checkedResidences = signal<readonly PickedResidence[]>([]);

  private readonly checkedIds = computed(() => {
    const one = this.checkedResidence();
    return new Set([...(one ? [one] : []), ...this.checkedResidences()].map(({ _id }) => _id));
  });
  protected readonly offersCreation = computed(() => this.canCreateResidence() && !!this.session.user?.defaultCondo?.canCreateResidence());

  private closing = false;

  ionViewWillEnter(): void {
    void this.residences.load();
  }

  ionViewDidLeave(): void {
    hideKeyboard();
  }

  private getResidences(): Observable<PickedResidence[]> {
    const hidden = new Set(this.residencesToHide());
    const offered = this.residencesToOffer();
    const isOffered = (id: string) => !hidden.has(id) && (offered?.includes(id) ?? true);
    const all = this.canGetResidencesWithoutCondoUser() ? this.getResidencesWithoutCondoUser() : this.getResidencesWithCondoUser();
    return all.pipe(map(({ items }) => items.filter(({ _id }) => isOffered(_id)).sort(byIdentification)));
  }

  private getResidencesWithCondoUser(): Observable<PageAnswer<PickedResidence>> {
    // Names alone: whole people would make the register of a large condo ten times as heavy.
    const select = 'firstName lastName';
    return this.residenceService.getResidences(this.session.user!.defaultCondo!._id, {
      $populate: [
        { path: 'users', select },
        { path: 'voter', select },
      ],
    });
  }

  private getResidencesWithoutCondoUser(): Observable<PageAnswer<PickedResidence>> {
    return this.residenceService.getResidencesIdentification(this.condoIdParam()!);
  }

  protected searchNow(): void {
    this.filter.takeNow();
    hideKeyboard();
  }

  protected getResidenceUsers({ users = [] }: PickedResidence): string {
    return users.length ? `${users.length} condômino(s)` : 'Nenhum condômino';
  }

  protected isChecked({ _id }: PickedResidence): boolean {
    return this.checkedIds().has(_id);
  }

  protected choose(residence: PickedResidence): void {
    if (!this.isMultipleSelection()) {
      this.tapped.set(residence._id);
      if (this.closesOnTap()) {
        void this.close([residence]);
      }
    } else if (this.isChecked(residence)) {
      this.checkedResidences.update((checked) => checked.filter(({ _id }) => _id !== residence._id));
    } else {
      this.checkedResidences.update((checked) => [...checked, residence]);
    }
  }

  protected async dismissWithData(): Promise<void> {
    const one = this.checkedResidence();
    const chosen = one ? [one] : this.checkedResidences();
    if (!chosen.length) {
      await this.dialogs.toast('Selecione uma residência');
      return;
    }
    await this.close(chosen);
  }

  protected async addResidence(): Promise<void> {
    const created = await this.navigation.openModal('CreateResidenceModal');
    const { user } = this.session;
    if (!created || !user) {
      return;
    }
    if (isManager(user)) {
      this.filter.lookFor(created.identification || this.filter.control.value);
      await this.residences.load();
    } else {
      created.voter = user;
      await this.close([created]);
    }
  }

  /** Closes once: a second tap may come while the picker is closing. */
  private async close(chosen: readonly PickedResidence[]): Promise<void> {
    if (!this.closing) {
      this.closing = true;
      await this.page.close(chosen);
    }
  }
}
