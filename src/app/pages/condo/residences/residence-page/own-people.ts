/*
 * Supplies the words and the steps for changes that people make to their own units, on top of what
 * `UnitPeople` does for any page. A change sends its request and then brings the list in
 * `MyResidences` up to date; a failure goes through `tell`, which refreshes that list too. Whether
 * the condo wants requests decides if a new resident is entered at once or first proposed to the
 * administration.
 */
import { inject, Injectable } from '@angular/core';
import { map, of } from 'rxjs';
import type { Failure } from '@app/core/actions';
import { Residence } from '@app/models/residence';
import { PeopleWords, UnitPeople } from '@app/pages/condo/residences/unit-people';
import { MyResidences, RESIDENCE_QUERY } from './my-residences';

/** What people do about their own units: join and leave them, let others in and put them out, pass on the ownership. */
@Injectable()
export class OwnPeople extends UnitPeople {
  private readonly mine = inject(MyResidences);
  readonly condoNeedsRequest = this.condo.params['newUsers'] === 'NEED_REQUEST';
  /**
   * Has to stand above `words`: field initializers run from top to bottom, and `words` copies this
   * text while it is being built.
   */
  private readonly unread = `Não foi possível atualizar os dados da(o) ${this.residence}.`;
  protected readonly words: PeopleWords = {
    accept: {
      title: 'Confirmação',
      question: (person, unit) => `Você realmente deseja adicionar o ${this.resident} ${person} na(o) ${this.residence} ${unit}?`,
      loading: 'Adicionando...',
      failure: `Não foi possível aprovar o ${this.resident}, tente novamente.`,
      unread: this.unread,
    },
    remove: {
      title: `Remover ${this.resident}`,
      question: (person, unit) => `Você realmente deseja remover o ${this.resident} ${person} da(o) ${this.residence} ${unit}?`,
      loading: 'Removendo...',
      failure: `Não foi possível remover este ${this.resident}, tente novamente.`,
      unread: this.unread,
    },
    leave: {
      title: 'Deixar unidade',
      question: (_, unit) => `Você realmente deseja deixar de ser ${this.resident} da(o) ${this.residence} ${unit}?`,
      loading: 'Saindo...',
    },
    changeOwner: {
      loading: 'Adicionando...',
      failure: 'Não foi possível alterar o proprietário, tente novamente.',
      unread: this.unread,
    },
    giveOwner: { failure: 'Não foi possível adicionar um proprietário, tente novamente.' },
    removeOwner: {
      title: 'Remover proprietário',
      question: (_, unit) => `Você realmente deseja deixar de ser o proprietário da(o) ${this.residence} ${unit}?`,
      loading: 'Removendo...',
      failure: 'Não foi possível remover o votante, tente novamente.',
      unread: this.unread,
    },
    buttons: { changeOwner: 'Alterar', removeOwner: 'Remover', remove: 'Remover', leave: 'Sair' },
  };

  /**
   * `renew` hands back an observable that fails when the reading does, so the failure can be told.
   * `refresh` returns nothing to wait for.
   */
  protected readonly read = () => this.mine.renew();

  /**
   * The spread comes last, so a failure's own title or button wins over the defaults. A plain
   * string becomes the message under 'Falha de comunicação', whereas the failure object in
   * `addResident` keeps its title and gains only the button.
   */
  protected override tell(failure: string | Failure): Failure {
    // Perhaps somebody has taken the right to it away meanwhile.
    this.mine.refresh();
    return { title: 'Falha de comunicação', button: 'OK', ...(typeof failure === 'string' ? { message: failure } : failure) };
  }

  /** Where the administration decides who comes in, it is asked to. */
  async addResident(unit: Residence): Promise<void> {
    // People who live here or have already asked to are not offered again.
    const usersToHide = [...unit.users, ...unit.requesters].map(({ _id }) => _id);
    const person = await this.navigation.openModal('ModalResidentPicker', { usersToHide, invite: this.condoNeedsRequest });
    if (person && this.condoNeedsRequest) {
      const words = { loading: 'Carregando...', failure: `Não foi possível adicionar o ${this.resident}, tente novamente.` };
      if (await this.change(words, { request: () => this.service.addUserToResidence(this.condo._id, unit._id, person._id) })) {
        await this.dialogs.toast('Solicitação foi enviada para a administração do seu condominio', 5000, 'OK', 'success');
      }
    } else if (person) {
      const failure = { title: 'Falha na comunicação', message: `Nâo foi possível adicionar o ${this.resident}, tente novamente` };
      // RESIDENT_ONLY takes the ownership from nobody and no `check` is given, so `enter` sends
      // the request without reading the unit first. Only a lost answer is looked up, and then it
      // counts as made if the person is among the users. Nobody is named as leaving.
      const entry = this.membership.enter(this.condo._id, unit, person, 'RESIDENT_ONLY', { approves: true });
      await this.change({ loading: 'Adicionando', failure }, entry);
    }
  }

  async showResidencePickerModal(): Promise<void> {
    // A picker closed without a choice yields nothing; the empty array then leaves `picked`
    // undefined instead of failing in the destructuring.
    const [picked] =
      (await this.navigation.openModal('ResidencePickerModal', {
        residencesToHide: this.mine.userResidences().map(({ _id }) => _id),
        canCreateResidence: true,
      })) ?? [];
    if (!picked) {
      return;
    }
    const { userId } = this.mine;
    const words = {
      loading: 'Adicionando...',
      failure: `Não foi possível adicionar este ${this.resident}, tente novamente.`,
      unread: `Não foi possível atualizar esta(e) ${this.residence}, tente novamente.`,
    };
    // `of(undefined)` still emits once, which `change` needs to go on to `reading`. An observable
    // that completed without a value would skip it, and the new unit would not enter the list.
    await this.change(words, {
      // Whoever has just created a unit in the picker owns it already.
      request: () => (picked.voter?._id === userId ? of(undefined) : this.service.addUserToResidence(this.condo._id, picked._id, userId)),
      // The picked unit is not in the list yet, so it is read alone. `add` appends it, replaces an
      // entry of the same id and selects it.
      reading: () =>
        this.service.getResidenceById(this.condo._id, picked._id, RESIDENCE_QUERY).pipe(map((residence) => this.mine.add(residence))),
    });
  }
}
