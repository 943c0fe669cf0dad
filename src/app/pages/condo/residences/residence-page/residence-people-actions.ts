/*
 * Carries out what the signed-in person chooses for the people of their units, from the picker or
 * action sheet to the request and the reading after it. The public methods gather a choice, build
 * a change, mostly by spreading what `ResidenceMembership` prepares and adding their own texts,
 * and pass it to the private `change`. That resolves to a boolean, which some callers use for a
 * follow-up such as a toast or a reload of the list. `MyResidences` is the shared state: it
 * supplies the user id and the known units, and results are added, published or removed there.
 */
import { inject, Injectable } from '@angular/core';
import { map, Observable, of } from 'rxjs';
import { Residence } from '@app/models/residence';
import { roleAskedIn } from '@app/models/residence-role';
import { User } from '@app/models/user';
import { injectCondo } from '@app/core/condo';
import { Dialogs, Question, SheetButton } from '@app/core/dialogs';
import { Navigation } from '@app/core/navigation';
import { ResidenceService } from '@app/services/residence.service';
import { lossBy, takeover } from '@app/pages/condo/residences/owner-change';
import { MembershipChange, ResidenceMembership } from '@app/pages/condo/residences/residence-membership';
import { MyResidences, RESIDENCE_QUERY } from './my-residences';

/**
 * Callers give plain texts in place of the `failure` callback of `MembershipChange`; the private
 * `change` builds that callback from them.
 */
interface Change extends Omit<MembershipChange, 'failure'> {
  failureTitle?: string;
  /** What is said when the change itself fails, and when only the reading after it does. */
  failure: string;
  /**
   * Falls back to `failure` when left out, so both cases then show the same text.
   */
  readingFailure?: string;
}

/** What people do about their own units: join and leave them, let others in and put them out, pass on the ownership. */
@Injectable()
export class ResidencePeopleActions {
  private readonly dialogs = inject(Dialogs);
  private readonly membership = inject(ResidenceMembership);
  private readonly mine = inject(MyResidences);
  private readonly navigation = inject(Navigation);
  private readonly residenceService = inject(ResidenceService);
  private readonly condo = injectCondo();
  private readonly resident = this.condo.words.resident.singular;
  private readonly residence = this.condo.words.residence.singular;
  private readonly readingFailure = `Não foi possível atualizar os dados da(o) ${this.residence}.`;

  async showResidencePickerModal(): Promise<void> {
    // A picker closed without a result counts as an empty list, so `picked` is undefined and
    // nothing is sent.
    const [picked] =
      (await this.navigation.openModal('ResidencePickerModal', {
        residencesToHide: this.mine.userResidences().map(({ _id }) => _id),
        canCreateResidence: true,
      })) ?? [];
    if (!picked) {
      return;
    }
    const { userId } = this.mine;
    // Whoever has just created a unit in the picker owns it already.
    const isOwn = picked.voter?._id === userId;
    await this.change({
      loading: 'Adicionando...',
      // `of(undefined)` completes at once, so for a unit the person already owns no joining
      // request is sent, yet the reading still has its turn.
      request: () => (isOwn ? of(undefined) : this.residenceService.addUserToResidence(this.condo._id, picked._id, userId)),
      // The unit is new to the list, so it is fetched and handed to `mine.add`, where the other
      // methods reread a known unit through `read`.
      reading: () =>
        this.residenceService
          .getResidenceById(this.condo._id, picked._id, RESIDENCE_QUERY)
          .pipe(map((residence) => this.mine.add(residence))),
      failure: `Não foi possível adicionar este ${this.resident}, tente novamente.`,
      readingFailure: `Não foi possível atualizar esta(e) ${this.residence}, tente novamente.`,
    });
  }

  /** @param invite asks the administration to let the person in */
  async addResident(residence: Residence, invite: boolean): Promise<void> {
    // People who already wait for an answer are left out of the picker along with the residents.
    const usersToHide = [...residence.users, ...residence.requesters].map(({ _id }) => _id);
    const person = await this.navigation.openModal('ModalResidentPicker', { usersToHide, invite });
    // With `invite` the person is only requested for the unit; without it they enter at once as
    // RESIDENT_ONLY. Closing the picker does neither.
    if (person && invite) {
      await this.requestUserOnResidence(residence, person._id);
    } else if (person) {
      // The spread comes first so that the loading text and the reading given below win over any
      // of the same name in it. The other spreads here rely on the same order.
      await this.change({
        ...this.membership.enter(this.condo._id, residence, person, 'RESIDENT_ONLY', { approves: true }),
        loading: 'Adicionando',
        reading: () => this.read(residence),
        failureTitle: 'Falha na comunicação',
        failure: `Nâo foi possível adicionar o ${this.resident}, tente novamente`,
      });
    }
  }

  private async requestUserOnResidence(residence: Residence, personId: string): Promise<void> {
    const isSent = await this.change({
      loading: 'Carregando...',
      request: () => this.residenceService.addUserToResidence(this.condo._id, residence._id, personId),
      reading: () => this.read(residence),
      failure: `Não foi possível adicionar o ${this.resident}, tente novamente.`,
    });
    // The toast waits for the result, so a failed request shows its failure alone.
    if (isSent) {
      await this.dialogs.toast('Solicitação foi enviada para a administração do seu condominio', 5000, 'OK', 'success');
    }
  }

  async confirmAddResident(residence: Residence, person: User): Promise<void> {
    // Somebody may have named no role. They are then accepted as RESIDENT_ONLY, while `lossBy`
    // still gets the undefined role and not that default.
    const role = roleAskedIn(residence._id, person);
    await this.change({
      ...this.membership.accept(this.condo._id, residence, person, role ?? 'RESIDENT_ONLY'),
      confirm: {
        title: 'Confirmação',
        message: `${lossBy(role, person, residence.voter)}Você realmente deseja adicionar o ${this.resident} ${person.fullName} na(o) ${this.residence} ${residence.identification}?`,
      },
      loading: 'Adicionando...',
      reading: () => this.read(residence),
      failure: `Não foi possível aprovar o ${this.resident}, tente novamente.`,
      readingFailure: this.readingFailure,
    });
  }

  async confirmReject(residence: Residence, person: User): Promise<void> {
    await this.change({
      ...this.membership.reject(this.condo._id, residence, person),
      confirm: this.removalOf(person, residence),
      loading: 'Removendo...',
      reading: () => this.read(residence),
      failure: `Não foi possível remover este ${this.resident}, tente novamente.`,
      readingFailure: this.readingFailure,
    });
  }

  /** Removes a resident, or leaves where the person is the signed-in one. */
  async confirmRemoveResident(residence: Residence, person: User): Promise<void> {
    // Settled once, before the change, because the question, the loading text, the reading and the
    // follow-up must all agree on it.
    const isLeaving = person._id === this.mine.userId;
    const isDone = await this.change({
      ...this.membership.remove(this.condo._id, residence, person),
      confirm: isLeaving
        ? {
            title: 'Deixar unidade',
            subTitle: 'Cuidado',
            message: `Você realmente deseja deixar de ser ${this.resident} da(o) ${this.residence} ${residence.identification}?`,
            destructive: true,
          }
        : this.removalOf(person, residence),
      loading: isLeaving ? 'Saindo...' : 'Removendo...',
      reading: isLeaving ? undefined : () => this.read(residence),
      failure: `Não foi possível remover este ${this.resident}, tente novamente.`,
      readingFailure: this.readingFailure,
    });
    // Someone who left has no single unit reread; the whole list is loaded instead. It isn't
    // awaited, so this method resolves before the list is there.
    if (isDone && isLeaving) {
      void this.mine.getResidences();
    }
  }

  async showResidentOptions(residence: Residence, person: User): Promise<void> {
    // The handler only starts the removal, which asks its own question, and doesn't hold up the
    // sheet.
    await this.dialogs.sheet({ buttons: [this.removal(person, () => void this.confirmRemoveResident(residence, person))] });
  }

  async showVoterOptions(residence: Residence, voter: User): Promise<void> {
    await this.dialogs.sheet({
      buttons: [
        { text: 'Alterar', icon: 'swap-horizontal', handler: () => void this.addVoter(residence) },
        this.removal(voter, () => void this.confirmRemoveVoter(residence, voter)),
      ],
    });
  }

  async addVoter(residence: Residence): Promise<void> {
    const { voter } = residence;
    // The present owner can't be picked again; a unit without one hides nobody.
    const person = await this.navigation.openModal('ModalResidentPicker', { usersToHide: voter ? [voter._id] : [] });
    if (!person) {
      return;
    }
    const { userId } = this.mine;
    // True only for an owner who isn't a resident too. If u1 owns the unit and `users` lacks u1,
    // handing it on ends their tie to it; if `users` holds u1, they keep the unit and it is
    // reread.
    const isLosingIt = voter?._id === userId && !residence.isUser(userId);
    const isDone = await this.change({
      ...this.membership.enter(this.condo._id, residence, person, 'OWNER_ONLY'),
      confirm: takeover(residence, person, this.condo.words),
      loading: 'Adicionando...',
      reading: isLosingIt ? undefined : () => this.read(residence),
      failure: voter
        ? 'Não foi possível alterar o proprietário, tente novamente.'
        : 'Não foi possível adicionar um proprietário, tente novamente.',
      readingFailure: this.readingFailure,
    });
    // The unit is no longer theirs, so it is dropped from the local list without another request.
    if (isDone && isLosingIt) {
      this.mine.remove(residence);
    }
  }

  /**
   * Passes neither a reading nor a `readingFailure`: the list is loaded afterwards as a whole,
   * outside the change, so a failure of that loading doesn't count as a failure of the removal.
   */
  async confirmRemoveVoter(residence: Residence, voter: User): Promise<void> {
    const isDone = await this.change({
      ...this.membership.removeOwner(this.condo._id, residence, voter),
      confirm: {
        title: 'Remover proprietário',
        subTitle: 'Cuidado',
        message: `Você realmente deseja deixar de ser o proprietário da(o) ${this.residence} ${residence.identification}?`,
        destructive: true,
      },
      loading: 'Removendo...',
      failure: 'Não foi possível remover o votante, tente novamente.',
    });
    if (isDone) {
      void this.mine.getResidences();
    }
  }

  private removalOf(person: User, { identification }: Residence): Question {
    return {
      title: `Remover ${this.resident}`,
      subTitle: 'Cuidado',
      message: `Você realmente deseja remover o ${this.resident} ${person.fullName} da(o) ${this.residence} ${identification}?`,
      destructive: true,
    };
  }

  /**
   * Only text and icon depend on whether the person is the signed-in one; the handler is the
   * caller's in both cases.
   */
  private removal({ _id }: User, handler: () => void): SheetButton {
    return _id === this.mine.userId
      ? { text: 'Sair', icon: 'exit-outline', role: 'destructive', handler }
      : { text: 'Remover', icon: 'trash-outline', role: 'destructive', handler };
  }

  /**
   * Publishes only once the unit has been read: when the reading fails, `map` is skipped and the
   * error goes on to the change.
   */
  private read(residence: Residence): Observable<void> {
    return this.membership.read(this.condo._id, residence, RESIDENCE_QUERY).pipe(map(() => this.mine.publish()));
  }

  /**
   * The default of `readingFailure` uses `failure`, so `failure` has to stand before it in this
   * pattern. What is left in the rest goes on untouched.
   */
  private change({ failureTitle = 'Falha de comunicação', failure, readingFailure = failure, ...change }: Change): Promise<boolean> {
    return this.membership.change({
      ...change,
      // `hasChanged` tells a change that was made but couldn't be read again from one that failed
      // itself; the first gets `readingFailure`, the second `failure`.
      failure: (hasChanged) => {
        // Perhaps somebody has taken the right to it away meanwhile.
        this.mine.refresh();
        return { title: failureTitle, message: hasChanged ? readingFailure : failure, button: 'OK' };
      },
    });
  }
}
