import { computed, DestroyRef, inject, Injectable, signal } from '@angular/core';
import { map, Observable } from 'rxjs';
import { Residence } from '@app/models/residence';
import { isManager } from '@app/models/user';
import { Loaded } from '@app/core/loaded';
import { CondoService } from '@app/services/condo.service';
import { injectCondo } from '@app/core/condo';
import { Dialogs } from '@app/core/dialogs';
import { SessionService } from '@app/core/session.service';

/** What a unit is read with. */
export const RESIDENCE_QUERY = {
  $select:
    'condo identification block lot number type address fraction defaulter users requesters voter gateOccurrences zipCode documents extensionLine params cnpj cpf company phones obs lineOfWork externalId contract emails lessee emergencyContacts',
  $populate: [
    { path: 'users requesters voter', populate: 'picture' },
    'documents',
    { path: 'params', populate: 'lastPanicEventUpdatedBy' },
    { path: 'lastPanicEventUpdatedBy', populate: 'firstName lastName' },
  ],
};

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

  readonly list = new Loaded(() => this.read());
  readonly userResidences = computed(() => this.list.value() ?? []);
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

  get userId(): string {
    return this.session.user?._id ?? '';
  }

  /** Loads the list anew and shows its first unit, or the one of that id. */
  async getResidences(id = ''): Promise<void> {
    this.selectedId.set(id);
    await this.list.load();
    if (this.list.status.isError() && !this.destroyRef.destroyed) {
      const error = this.list.error();
      await this.dialogs.alert({
        title: error?.messageTitle || 'Falha de comunicação',
        message: error?.message || 'Não foi possível baixar seus dados, tente novamente.',
        buttons: ['OK'],
      });
    }
  }

  private read(): Observable<readonly Residence[]> {
    return this.condoService
      .getResidencesFromUser(this.condo._id, this.userId, RESIDENCE_QUERY)
      .pipe(map((residences) => this.take(residences ?? [])));
  }

  /** Takes over what somebody has changed here, who is told if that fails. */
  renew(): Observable<void> {
    return this.read().pipe(map((residences) => this.list.value.set(residences)));
  }

  /** Takes over what others have changed, while the page stays as it is. */
  refresh(): void {
    void this.list.refresh();
  }

  selectResidence(residence: Residence | string): void {
    this.selectedId.set(typeof residence === 'string' ? residence : residence._id);
  }

  add(residence: Residence): void {
    this.show([...this.userResidences().filter(({ _id }) => _id !== residence._id), residence]);
    this.selectResidence(residence);
  }

  /** To be called after a change of a unit: other pages learn of it through the signed-in person's own lists. */
  publish(): void {
    this.show(this.userResidences());
  }

  /** An action may be working on a record that is on show: it stays, with what is new in it. */
  private take(residences: readonly Residence[]): readonly Residence[] {
    const known = new Map(this.userResidences().map((residence) => [residence._id, residence]));
    return this.own(residences.map((residence) => Object.assign(known.get(residence._id) ?? residence, residence)));
  }

  private show(residences: readonly Residence[]): void {
    this.list.value.set(this.own(residences));
  }

  /** The residences in which the person has a role, by which they go into the person's own lists. */
  private own(residences: readonly Residence[]): readonly Residence[] {
    const { user } = this.session;
    if (!user) {
      return [];
    }
    const inRole = (role: UserRole) => residences.filter((residence) => getUserRoleOnResidence(residence, user._id) === role);
    user.residencesVoter = inRole('residencesVoter');
    user.residencesUser = inRole('residencesUser');
    user.residencesRequester = inRole('residencesRequester');
    this.session.user = user;
    return residences.filter((residence) => getUserRoleOnResidence(residence, user._id));
  }
}
