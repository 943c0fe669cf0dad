/*
 * Supplies the wording and one extra action for the people of a unit when the management works on
 * them. The texts sit in a table that is filled while the object is built, and each question is a
 * function that gets its names only when it is asked. Adding a resident starts with a picker, and
 * the person picked there goes through the inherited `membership` and `change`.
 */
import { Observable } from 'rxjs';
import { Residence } from '@app/models/residence';
import { PeopleWords, UnitPeople } from '@app/pages/condo/residences/unit-people';
import { capitalizeText } from '@app/util/texts';

/** The people of any unit, for the management. To be created among a page's fields. */
export class ManagedPeople extends UnitPeople {
  /**
   * Built once, after the base constructor has finished: code that runs in that constructor can't
   * read these texts yet.
   */
  protected readonly words: PeopleWords = {
    accept: {
      title: 'Confirmação',
      question: (person, unit) => `Você realmente deseja adicionar o ${this.resident} ${person} na(o) unidade ${unit}?`,
      loading: 'Adicionando...',
      success: `${capitalizeText(this.resident)} adicionado com sucesso.`,
      failure: 'Não foi possível confirmar a solicitação. Tente novamente!',
      unread: `Não foi possível atualizar os dados da(o) ${this.residence}.`,
    },
    // Ends with a space so that another sentence can follow it directly.
    firstOwner: (person) => `${person} será o proprietário. `,
    remove: {
      title: `Remover ${this.resident}`,
      question: (person, unit) => `Você realmente deseja excluir o ${this.resident} ${person} da(o) unidade ${unit}?`,
      loading: 'Excluindo...',
      failure: `Não foi possível remover o ${this.resident}. Tente novamente!`,
    },
    changeOwner: { loading: 'Adicionando...', failure: 'Não foi possível alterar o proprietário. Tente novamente!' },
    giveOwner: { failure: 'Não foi possível adicionar um proprietário. Tente novamente!' },
    removeOwner: {
      title: 'Remover proprietário',
      question: (owner, unit) => `Você realmente deseja remover o proprietário ${owner} da(o) ${this.residence} ${unit}?`,
      loading: 'Removendo proprietário...',
      failure: 'Não foi possível remover o proprietário. Tente novamente!',
    },
    buttons: {
      makeOwner: 'Definir como proprietário',
      changeOwner: 'Alterar proprietário',
      removeOwner: 'Excluir proprietário',
      remove: `Excluir ${this.resident}`,
    },
  };

  /**
   * Each user of this class passes in its own way of reading.
   */
  constructor(protected readonly read: () => Observable<unknown>) {
    super();
  }

  async addResident(unit: Residence): Promise<void> {
    // Whoever lives here or has already asked to join is passed as hidden: residents a and b with
    // requester c give [a, b, c].
    const usersToHide = [...unit.residenceUsers, ...unit.requesters].map(({ _id }) => _id);
    const person = await this.navigation.openModal('ModalResidentPicker', { usersToHide });
    // A picker that closes without a person changes nothing.
    if (person) {
      const words = { loading: 'Adicionando...', failure: `Não foi possível adicionar o ${this.resident}. Tente novamente!` };
      // The role is fixed: `lossBy` doesn't count RESIDENT_ONLY among the roles that cost the
      // present owner the unit.
      await this.change(words, this.membership.enter(this.condo._id, unit, person, 'RESIDENT_ONLY'));
    }
  }
}
