/*
 * Lets the user find a person of the condo by name and closes with the one chosen. Typing drops
 * the selection and hands the text to the paged list, which calls back for a single batch of
 * matches, ranked here before they are shown. Somebody who isn't found can be registered in a
 * further modal; depending on whether that person got a unit, the picker closes with them at once
 * or searches for them and selects a sole match.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@app/components/ion-icon';
import { map, Observable, of } from 'rxjs';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { PageState } from '@app/components/list/page-state';
import { Search } from '@app/components/search/search';
import { FaceDirective } from '@app/directives/face.directive';
import { Json } from '@app/models/entity';
import { CustomLabelsPipe } from '@app/pipes/custom-labels.pipe';
import { CondoService } from '@app/services/condo.service';
import { refreshAfterLateActions } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { injectPage, Navigation } from '@app/core/navigation';
import { PageAnswer, PagedList } from '@app/core/paged-list';
import { SessionService } from '@app/core/session.service';
import { ChoiceRow } from '@app/pages/condo/choice-row';
import { nameConditions, searchWords } from '@app/util/name-search';

const MOST_FOUND = 50;
/** Pause in typing before the search is sent (ms). */
const PAUSE = 700;

/** A person as the search of the condo's people returns one. */
export type FoundUser = Json & { _id: string; firstName: string; lastName: string };

/** Chooses one of the condo's people by name. */
@Component({
  selector: 'modal-resident-picker',
  imports: [ChoiceRow, CustomLabelsPipe, FaceDirective, Group, Header, IonButton, IonContent, IonIcon, PageState, Search],
  templateUrl: './modal-resident-picker.html',
  styleUrl: './modal-resident-picker.scss',
})
export class ModalResidentPicker {
  /** The ids of people who aren't offered. */
  readonly usersToHide = input<readonly string[]>([]);
  /** Handed on to the registration of a new person. */
  readonly invite = input(false);

  private readonly condoService = inject(CondoService);
  private readonly navigation = inject(Navigation);
  readonly page = injectPage<FoundUser>();

  private readonly user = inject(SessionService).user;
  private readonly condo = injectCondo();
  protected readonly users = new PagedList<FoundUser>(({ search }) => this.find(search), { limit: MOST_FOUND, pause: PAUSE });
  /**
   * Counts the raw text, spaces included: 'Jo' is too short, 'Ana' is searched for.
   */
  protected readonly tooShort = computed(() => this.users.search().length < 3);
  protected readonly selectedUsers = signal<FoundUser | undefined>(undefined);

  constructor() {
    refreshAfterLateActions(() => void this.users.refresh());
  }

  protected search(text: string): void {
    // The person selected before may be missing from the new result, and would otherwise stay
    // chosen unseen.
    this.selectedUsers.set(undefined);
    this.users.searchFor(text);
  }

  private find(text: string): Observable<PageAnswer<FoundUser>> {
    // Answers with an empty list without asking the server, so a short text neither loads
    // everybody nor counts as a failure.
    if (!text || this.tooShort()) {
      return of({ items: [] });
    }
    const words = searchWords(text);
    return this.condoService
      .getUsers(this.condo._id, {
        $populate: [{ path: 'picture', select: 'thumbnail url type' }],
        $limit: MOST_FOUND,
        $and: nameConditions(words),
      })
      .pipe(map(({ items }) => ({ items: this.rank(items as FoundUser[], words) })));
  }

  /** Names that hold the words just as typed come first. */
  private rank(users: FoundUser[], words: string[]): FoundUser[] {
    // For the words ['ana', 'lima'], 'Ana Lima' scores 2 and 'Ána Lima' 1, since the comparison
    // heeds accents though the server's search may not.
    const hits = ({ firstName, lastName }: FoundUser) => {
      const name = `${firstName} ${lastName}`.toLowerCase();
      return words.filter((word) => name.includes(word)).length;
    };
    // The filter makes a new array, so sorting leaves the server's items untouched. The sort is
    // stable: equal scores keep the order in which they came.
    return users.filter(({ _id }) => !this.usersToHide().includes(_id)).sort((a, b) => hits(b) - hits(a));
  }

  protected isVoterOrAdmin(): boolean {
    // Without a signed-in user this is false. Holding a vote in one unit is enough, whatever the
    // role.
    return !!this.user && (this.user.residencesVoter.length > 0 || this.user.isAdmin() || this.user.isOwner());
  }

  protected async addUser(): Promise<void> {
    const created = await this.navigation.openModal('CreateUserModal', { invite: this.invite(), name: this.users.search().trim() });
    // A dismissed modal gives nothing, and neither branch runs.
    if (created && !created.unit) {
      // It reads as if all were done: nobody looks for a button any more.
      const { _id, firstName, lastName } = created;
      // Passes on just the fields that FoundUser demands, so the caller gets no picture for a
      // newly registered person.
      await this.page.close({ _id, firstName, lastName });
    } else if (created) {
      // Goes through search() so that an earlier selection is cleared before the new result comes.
      this.search(`${created.firstName} ${created.lastName}`);
      // Often the very name that found nobody before.
      await this.users.load();
      const [found, ...others] = this.users.items();
      // One match is selected; with two of the same name the choice stays with the user, and with
      // none `found` is undefined anyway.
      this.selectedUsers.set(others.length ? undefined : found);
    }
  }

  protected async dismissWithData(user: FoundUser): Promise<void> {
    await this.page.close(user);
  }
}
