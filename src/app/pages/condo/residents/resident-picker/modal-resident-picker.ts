import { Component, inject, input, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule, Validators } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@app/components/ion-icon';
import { catchError, EMPTY, map, Observable, switchMap, timer } from 'rxjs';
import { textControl } from '@app/components/form/text-control';
import { Header } from '@app/components/header/header';
import { PageState } from '@app/components/list/page-state';
import { Search } from '@app/components/search/search';
import { FaceDirective } from '@app/directives/face.directive';
import { Json } from '@app/models/entity';
import { CustomLabelsPipe } from '@app/pipes/custom-labels.pipe';
import { withTimeout } from '@app/core/actions';
import { CondoService } from '@app/services/condo.service';
import { injectCondo } from '@app/core/condo';
import { injectPage, Navigation } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';
import { ChoiceRow } from '@app/pages/condo/choice-row';
import { nameConditions, searchWords } from '@app/util/name-search';

const MOST_FOUND = 50;
/** Milliseconds without a further letter before the search goes out. */
const PAUSE = 700;

/** A person as the search of the condo's people returns one. */
export type FoundUser = Json & { _id: string; firstName: string; lastName: string };

/** Chooses one of the condo's people by name. */
@Component({
  selector: 'modal-resident-picker',
  imports: [ChoiceRow, CustomLabelsPipe, FaceDirective, Header, IonButton, IonContent, IonIcon, PageState, ReactiveFormsModule, Search],
  templateUrl: './modal-resident-picker.html',
  styleUrl: './modal-resident-picker.scss',
})
export class ModalResidentPicker {
  /** Ids. */
  readonly usersToHide = input<readonly string[]>([]);
  /** Handed on to the registration of a new person. */
  readonly invite = input(false);

  private readonly condoService = inject(CondoService);
  private readonly navigation = inject(Navigation);
  readonly page = injectPage<FoundUser>();

  private readonly user = inject(SessionService).user;
  private readonly condo = injectCondo();
  protected readonly searchUser = textControl(Validators.minLength(3));
  protected readonly text = signal('');
  protected readonly tooShort = signal(false);
  protected readonly status = signal<'LOADING' | 'SUCCESS' | 'ERROR' | undefined>(undefined);
  protected readonly usersFound = signal<readonly FoundUser[]>([]);
  protected readonly selectedUsers = signal<FoundUser | undefined>(undefined);

  constructor() {
    this.searchUser.valueChanges
      .pipe(
        switchMap((text) => {
          this.text.set(text.trim());
          this.tooShort.set(this.searchUser.invalid);
          return timer(PAUSE).pipe(switchMap(() => this.search(text)));
        }),
        takeUntilDestroyed(),
      )
      .subscribe((users) => {
        this.usersFound.set(users);
        this.status.set('SUCCESS');
      });
  }

  private search(text: string): Observable<FoundUser[]> {
    this.selectedUsers.set(undefined);
    this.usersFound.set([]);
    if (!text.trim()) {
      return EMPTY;
    }
    this.status.set('LOADING');
    if (this.searchUser.invalid) {
      return EMPTY;
    }
    const words = searchWords(text);
    const query = {
      $populate: [{ path: 'picture', select: 'thumbnail url type' }],
      $limit: MOST_FOUND,
      $and: nameConditions(words),
    };
    return withTimeout(this.condoService.getUsers(this.condo._id, query)).pipe(
      map(({ items }) => this.rank(items as FoundUser[], words)),
      catchError(() => {
        this.status.set('ERROR');
        return EMPTY;
      }),
    );
  }

  /** Names that hold the words just as typed come first. */
  private rank(users: FoundUser[], words: string[]): FoundUser[] {
    const hits = ({ firstName, lastName }: FoundUser) => {
      const name = `${firstName} ${lastName}`.toLowerCase();
      return words.filter((word) => name.includes(word)).length;
    };
    return users.filter(({ _id }) => !this.usersToHide().includes(_id)).sort((a, b) => hits(b) - hits(a));
  }

  protected clearSearch(): void {
    this.usersFound.set([]);
    this.selectedUsers.set(undefined);
    this.status.set(undefined);
    this.searchUser.setValue('');
  }

  protected isVoterOrAdmin(): boolean {
    return !!this.user && (this.user.residencesVoter.length > 0 || this.user.isAdmin() || this.user.isOwner());
  }

  protected async addUser(): Promise<void> {
    const created = await this.navigation.openModal('CreateUserModal', { invite: this.invite() });
    if (created) {
      this.searchUser.setValue(`${created.firstName} ${created.lastName}`);
    }
  }

  protected async dismissWithData(user: FoundUser): Promise<void> {
    await this.page.close(user);
  }
}
