/*
 * Lets the user pick a contact from the condo's register, or edit and delete one through an action
 * sheet. The contact list is loaded once and then kept in step by hand: an edit replaces the entry
 * and a deletion removes it, without asking the server for the list again. The selection is a
 * signal of its own beside the list, so both changes have to be carried over to it. Closing
 * returns whatever is selected then.
 */
import { Component, inject, input, signal } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { ListFrame } from '@app/components/list/list-frame';
import { Search } from '@app/components/search/search';
import { Actions } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { Dialogs } from '@app/core/dialogs';
import { injectPage, Navigation } from '@app/core/navigation';
import { vibrate } from '@app/device/vibration';
import { LongPressDirective } from '@app/directives/long-press.directive';
import { CondoContact } from '@app/models/contact';
import { CondoContactService } from '@app/services/condo-contact.service';
import { ContactList } from './contact-list';
import { ContactRow } from './contact-row';

/** Chooses one contact of the condo's register; holding one offers to correct or remove it. */
@Component({
  selector: 'condo-contacts-picker-page',
  imports: [ContactRow, Group, Header, IonButton, IonContent, ListFrame, LongPressDirective, ReactiveFormsModule, Search],
  templateUrl: './condo-contacts-picker-page.html',
})
export class CondoContactsPickerPage {
  /** Hears of the name that was looked for in vain, '' after any other search. */
  readonly missed = input<(name: string) => void>();

  private readonly actions = inject(Actions);
  private readonly condoContactService = inject(CondoContactService);
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(Navigation);
  readonly page = injectPage<CondoContact>();
  private readonly condo = injectCondo();

  protected readonly register = new ContactList((query) => this.condoContactService.getContacts(this.condo._id, query));
  /**
   * The same object as in the register, not a copy: what is edited or removed here changes the
   * register's list as well.
   */
  protected readonly condoContacts = this.register.contacts;
  protected readonly selectedContact = signal<CondoContact | undefined>(undefined);

  ionViewWillEnter(): void {
    // Coming back to a loaded list keeps it with its local changes; after a failed load, entering
    // again is a new try.
    if (!this.condoContacts.status.isSuccess()) {
      void this.condoContacts.load();
    }
  }

  ionViewWillLeave(): void {
    // Runs at every leaving, also after a choice. Where no listener was handed in, newcomer()
    // isn't even called.
    this.missed()?.(this.register.newcomer());
  }

  protected selectContact(contact: CondoContact): void {
    // A second tap on the same contact clears the selection, and a tap on another one replaces it.
    // Ids are compared because an edit puts a new object in the list.
    this.selectedContact.update((selected) => (selected?._id === contact._id ? undefined : contact));
  }

  /**
   * An arrow function keeps `this` when the function is handed on as a callback.
   */
  protected readonly showActionSheet = (contact: CondoContact): void => {
    vibrate(100);
    void this.dialogs.sheet({
      buttons: [
        { text: 'Editar', icon: 'create-outline', handler: () => void this.editContact(contact) },
        { text: 'Excluir', icon: 'trash-outline', role: 'destructive', handler: () => void this.deleteContact(contact) },
      ],
    });
  };

  protected async dismissWithData(): Promise<void> {
    await this.page.close(this.selectedContact());
  }

  private async editContact({ _id }: CondoContact): Promise<void> {
    // Takes the list's present entry by id, since the object that the sheet was opened with may
    // have been replaced by then.
    const userContact = this.condoContacts.items().find((contact) => contact._id === _id);
    const edited = await this.navigation.openModal('UserContactCreatorPage', { userContact });
    if (edited) {
      // Leaves contacts with another id as they are, so it can be applied to the whole list and to
      // the selection alike.
      const renew = (contact: CondoContact) => (contact._id === _id ? edited : contact);
      this.condoContacts.items.update((contacts) => contacts.map(renew));
      // The selection holds the object itself; left alone, closing would return the contact as it
      // was before the edit. With nothing selected it stays undefined.
      this.selectedContact.update((contact) => contact && renew(contact));
    }
  }

  private async deleteContact({ _id, firstName, lastName }: CondoContact): Promise<void> {
    const { done } = await this.actions.run({
      confirm: { message: `Excluir o visitante ${firstName} ${lastName}? Esta ação não poderá ser desfeita.`, destructive: true },
      loading: 'Excluindo...',
      request: () => this.condoContactService.deleteCondoContact(this.condo._id, _id),
      failure: () => ({ title: '', message: 'Não foi possível excluir o visitante selecionado.', button: 'OK' }),
    });
    // Unless the deletion is done, the list and the selection stay as they were.
    if (done) {
      this.condoContacts.remove(_id);
      // Clears the selection whichever contact it held, so that closing can't return the deleted
      // one.
      this.selectedContact.set(undefined);
    }
  }
}
