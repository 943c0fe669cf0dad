import { inject } from '@angular/core';
import { Observable } from 'rxjs';
import type { Failure } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { Dialogs, SheetButton } from '@app/core/dialogs';
import { Navigation } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';
import { Residence } from '@app/models/residence';
import { roleAskedIn } from '@app/models/residence-role';
import { User } from '@app/models/user';
import { ResidenceService } from '@app/services/residence.service';
import { lossBy, takeover } from './owner-change';
import { MembershipChange, needsOwner, needsRequest, ResidenceMembership, UnitSteps } from './residence-membership';

interface Words {
  loading: string;
  success?: string;
  failure: string | Failure;
  /** When the change was made, and only the people couldn't be read again; `failure` without it. */
  unread?: string | Failure;
}

interface AskingWords extends Words {
  title: string;
  /** Of a person's name and the unit's. */
  question: (person: string, unit: string) => string;
}

/** What a page says of each change. */
export interface PeopleWords {
  accept: AskingWords;
  /** Before that question, where whoever comes first and doesn't say what they want to be becomes the owner. */
  firstOwner?: (person: string) => string;
  /** Also of those who only ask to come in. */
  remove: AskingWords;
  /** To those who take themselves out, where they are told something else than others. */
  leave?: Pick<AskingWords, 'title' | 'question' | 'loading'>;
  changeOwner: Words;
  /** What is said instead where there is no owner yet. */
  giveOwner: Pick<Words, 'failure'>;
  removeOwner: AskingWords;
  buttons: Record<'remove' | 'changeOwner' | 'removeOwner', string> & { leave?: string; makeOwner?: string };
}

/** What is done with the people of a unit. Each page that shows them has its own words for it. */
export abstract class UnitPeople {
  protected readonly condo = injectCondo();
  protected readonly dialogs = inject(Dialogs);
  protected readonly membership = inject(ResidenceMembership);
  protected readonly navigation = inject(Navigation);
  protected readonly service = inject(ResidenceService);
  protected readonly resident = this.condo.words.resident.singular;
  protected readonly residence = this.condo.words.residence.singular;
  private readonly userId = inject(SessionService).user?._id;

  protected abstract readonly words: PeopleWords;
  /** Shows the people anew after a change. */
  protected abstract readonly read: () => Observable<unknown>;
  /** Offers the people who may come in. */
  abstract addResident(unit: Residence): Promise<void>;

  async confirmAddResident(unit: Residence, person: User): Promise<void> {
    const { accept, firstOwner } = this.words;
    const asked = roleAskedIn(unit._id, person);
    // Nobody becomes the owner without a word.
    const gain = (!asked && !unit.voter && firstOwner?.(person.fullName)) || '';
    const question = accept.question(person.fullName, unit.identification);
    await this.change(accept, {
      ...this.membership.enter(this.condo._id, unit, person, asked ?? (gain ? 'OWNER_ONLY' : 'RESIDENT_ONLY'), {
        approves: true,
        check: (now) => needsRequest(now, person),
      }),
      confirm: { title: accept.title, message: `${lossBy(asked, person, unit.voter)}${gain}${question}` },
    });
  }

  async confirmReject(unit: Residence, person: User): Promise<void> {
    await this.takeOut(unit, person, this.words.remove, {
      check: (now) => needsRequest(now, person),
      request: () => this.service.rejectUserOnResidence(this.condo._id, unit._id, person._id),
      isMade: (now) => !now.isRequester(person._id),
    });
  }

  /** Who owns the unit as well goes on doing so. */
  private async confirmRemoveResident(unit: Residence, person: User): Promise<void> {
    const { remove, leave } = this.words;
    await this.takeOut(unit, person, person._id === this.userId ? { ...remove, ...leave } : remove, {
      request: () => this.service.removeUserFromResidence(this.condo._id, unit._id, person._id),
      isMade: (now) => !now.isUser(person._id),
      leaving: person,
    });
  }

  private async confirmRemoveVoter(unit: Residence, owner: User): Promise<void> {
    await this.takeOut(unit, owner, this.words.removeOwner, {
      check: (now) => needsOwner(now, owner),
      request: () => this.service.removeVoterFromResidence(this.condo._id, unit._id),
      isMade: (now) => !now.voter,
      leaving: owner,
    });
  }

  private async takeOut(unit: Residence, person: User, words: AskingWords, steps: UnitSteps): Promise<void> {
    const message = words.question(person.fullName, unit.identification);
    await this.change(words, {
      ...this.membership.changeOf(this.condo._id, unit, steps),
      confirm: { title: words.title, subTitle: 'Cuidado', message, destructive: true },
    });
  }

  async addVoter(unit: Residence): Promise<void> {
    const person = await this.navigation.openModal('ModalResidentPicker', { usersToHide: unit.voter ? [unit.voter._id] : [] });
    if (person) {
      await this.setVoterCallback(unit, person);
    }
  }

  private async setVoterCallback(unit: Residence, person: Pick<User, '_id' | 'firstName' | 'lastName'>): Promise<void> {
    const { changeOwner, giveOwner } = this.words;
    await this.change(unit.voter ? changeOwner : { ...changeOwner, ...giveOwner }, {
      ...this.membership.enter(this.condo._id, unit, person, 'OWNER_ONLY'),
      confirm: takeover(unit, person, this.condo.words),
    });
  }

  async showResidentOptions(unit: Residence, person: User): Promise<void> {
    const { makeOwner } = this.words.buttons;
    await this.dialogs.sheet({
      buttons: [
        !!makeOwner && { text: makeOwner, icon: 'key-outline', handler: () => void this.setVoterCallback(unit, person) },
        this.removal('remove', person, () => this.confirmRemoveResident(unit, person)),
      ],
    });
  }

  async showVoterOptions(unit: Residence, owner: User): Promise<void> {
    await this.dialogs.sheet({
      buttons: [
        { text: this.words.buttons.changeOwner, icon: 'swap-horizontal', handler: () => void this.addVoter(unit) },
        this.removal('removeOwner', owner, () => this.confirmRemoveVoter(unit, owner)),
      ],
    });
  }

  private removal(what: 'remove' | 'removeOwner', person: User, remove: () => Promise<void>): SheetButton {
    const { leave, [what]: text } = this.words.buttons;
    const look = leave && person._id === this.userId ? { text: leave, icon: 'exit-outline' } : { text, icon: 'trash-outline' };
    return { ...look, role: 'destructive', handler: () => void remove() };
  }

  /** Says whether all of it went well. */
  protected change({ loading, success, failure, unread = failure }: Words, change: Omit<MembershipChange, keyof Words>): Promise<boolean> {
    return this.membership.change({
      reading: () => this.read(),
      ...change,
      loading,
      success,
      successDuration: 3000,
      failure: (hasChanged) => this.tell(hasChanged ? unread : failure),
    });
  }

  protected tell(failure: string | Failure): string | Failure {
    return failure;
  }
}
