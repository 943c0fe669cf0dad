import { computed, DestroyRef, inject, Injectable, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { map, Observable, Subscription } from 'rxjs';
import { AppError } from '@app/models/app-error';
import { Residence } from '@app/models/residence';
import { isManager } from '@app/models/user';
import { withTimeout } from '@app/core/actions';
import { CondoService } from '@app/services/condo.service';
import { injectCondo } from '@app/core/condo';
import { Dialogs } from '@app/core/dialogs';
import { SessionService } from '@app/core/session.service';

/** What a unit is read with. */
export const RESIDENCE_QUERY =
  '?' +
  [
    '$select=condo identification block lot number type address fraction defaulter users requesters voter gateOccurrences zipCode documents extensionLine params cnpj cpf company phones obs lineOfWork externalId contract emails lessee emergencyContacts',
    '$populate[0][path]=users',
    '$populate[0][populate][path]=picture',
    '$populate[1][path]=requesters',
    '$populate[1][populate][path]=picture',
    '$populate[2][path]=voter',
    '$populate[2][populate][path]=picture',
    '$populate[3]=documents',
    '$populate[4][path]=params',
    '$populate[4][populate][path]=lastPanicEventUpdatedBy',
    '$populate[5][path]=lastPanicEventUpdatedBy',
    '$populate[5][populate][path]=firstName lastName',
  ].join('&');

type UserRole = 'residencesVoter' | 'residencesUser' | 'residencesRequester';

function getUserRoleOnResidence(residence: Residence, userId: string): UserRole | undefined {
  if (residence.isOwner(userId)) {
    return 'residencesVoter';
  }
  if (residence.isUser(userId)) {
    return 'residencesUser';
  }
  return residence.isRequester(userId) ? 'residencesRequester' : undefined;
}

/** The units of the default condo that the signed-in person owns, lives in or asked to join, and the one on show. */
@Injectable()
export class MyResidences {
  private readonly condoService = inject(CondoService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly dialogs = inject(Dialogs);
  private readonly session = inject(SessionService);
  private readonly condo = injectCondo();

  readonly residenceLoadStatus = signal<'LOADING' | 'SUCCESS' | 'ERROR'>('LOADING');
  readonly userResidences = signal<readonly Residence[]>([]);
  private readonly selectedId = signal('');
  readonly selectedResidence = computed<Residence | undefined>(() => {
    const residences = this.userResidences();
    return residences.find(({ _id }) => _id === this.selectedId()) ?? residences[0];
  });

  readonly isResidenceVoter = computed(() => !!this.selectedResidence()?.isOwner(this.userId));
  readonly isResidenceUser = computed(() => !!this.selectedResidence()?.isUser(this.userId));
  readonly isResidenceRequester = computed(() => !!this.selectedResidence()?.isRequester(this.userId));
  readonly isAdmin = computed(() => isManager(this.session.user));
  readonly isVoterOrAdmin = computed(() => this.isResidenceVoter() || this.isAdmin());

  private loading?: Subscription;

  get userId(): string {
    return this.session.user?._id ?? '';
  }

  /** Loads the list anew and shows its first unit, or the one of that id. */
  getResidences(id = ''): void {
    this.residenceLoadStatus.set('LOADING');
    this.load({
      next: () => {
        this.selectedId.set(id);
        this.residenceLoadStatus.set('SUCCESS');
      },
      error: ({ messageTitle, message }) => {
        this.residenceLoadStatus.set('ERROR');
        void this.dialogs.alert({
          title: messageTitle || 'Falha de comunicação',
          message: message || 'Não foi possível baixar seus dados, tente novamente.',
          buttons: ['OK'],
        });
      },
    });
  }

  /** Takes over what others have changed, while the page stays as it is. */
  refresh(): void {
    if (this.residenceLoadStatus() === 'SUCCESS') {
      this.load({ error: () => undefined });
    } else {
      this.getResidences();
    }
  }

  selectResidence(residence: Residence | string): void {
    this.selectedId.set(typeof residence === 'string' ? residence : residence._id);
  }

  add(residence: Residence): void {
    this.show([...this.userResidences().filter(({ _id }) => _id !== residence._id), residence]);
    this.selectResidence(residence);
  }

  remove(residence: Residence): void {
    this.show(this.userResidences().filter((other) => other !== residence));
  }

  /** To be called after a change of a unit: other pages learn of it through the signed-in person's own lists. */
  publish(): void {
    this.show(this.userResidences());
  }

  private load(observer: { next?: () => void; error: (error: AppError) => void }): void {
    this.loading?.unsubscribe();
    this.loading = this.read().pipe(takeUntilDestroyed(this.destroyRef)).subscribe(observer);
  }

  private read(): Observable<void> {
    return withTimeout(this.condoService.getResidencesFromUser(this.condo._id, this.userId, RESIDENCE_QUERY)).pipe(
      map((residences) => {
        // An action may be working on a record that is on show.
        const known = new Map(this.userResidences().map((residence) => [residence._id, residence]));
        this.show((residences ?? []).map((residence) => Object.assign(known.get(residence._id) ?? residence, residence)));
      }),
    );
  }

  private show(residences: readonly Residence[]): void {
    const { user } = this.session;
    if (!user) {
      return;
    }
    const inRole = (role: UserRole) => residences.filter((residence) => getUserRoleOnResidence(residence, user._id) === role);
    user.residencesVoter = inRole('residencesVoter');
    user.residencesUser = inRole('residencesUser');
    user.residencesRequester = inRole('residencesRequester');
    this.userResidences.set(residences.filter((residence) => getUserRoleOnResidence(residence, user._id)));
    this.session.user = user;
  }
}
