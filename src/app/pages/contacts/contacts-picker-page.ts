/*
 * Lets a resident gather people into one selection and hands it back when the page closes. They
 * come from the visitors of recent gate occurrences, from a search of the condo's register, from
 * the creation form or from the phone's contacts. A person who is created or imported ends up in
 * the register's list and in the selection, keyed by id. The recent visitors and the register's
 * list share one loading state, so a late answer for the visitors must not overwrite that of a
 * search. Where the condo demands a visitor's document, people without one are sent through the
 * form first.
 */
import { Component, computed, effect, inject, input, signal, viewChild } from '@angular/core';
import { NgTemplateOutlet } from '@angular/common';
import { ReactiveFormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { of } from 'rxjs';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { ListFrame } from '@app/components/list/list-frame';
import { PageState } from '@app/components/list/page-state';
import { Placeholders } from '@app/components/list/placeholders';
import { Search } from '@app/components/search/search';
import { Actions, answerOf } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { Dialogs } from '@app/core/dialogs';
import { injectPage, Navigation } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';
import { ContactsError, PhoneContact, pickContacts } from '@app/device/contacts';
import { CondoContact, Contact } from '@app/models/contact';
import { GateOccurrence } from '@app/models/gate-occurrence';
import { CondoContactService } from '@app/services/condo-contact.service';
import { OccurrenceService } from '@app/services/occurrence.service';
import { PICTURE } from '@app/util/selections';
import { removeAccents } from '@app/util/texts';
import { ContactList } from './contact-list';
import { ContactRow } from './contact-row';
import { contactFromPhone, importFailure } from './phone-import';

/**
 * The first word of the first name without accents, so that "José Carlos" and "Jose" compare as
 * equal.
 */
const callName = ({ firstName }: Contact) => removeAccents(firstName.split(' ')[0]);
/**
 * Counts people, while the query for recent visitors limits occurrences, each of which may bring
 * several.
 */
const MOST_RECENT = 30;
/** So many of the chosen ones are called by their names. */
const NAMED = 3;

/** Chooses the people of an access liberation: those let in lately, others of the register, new ones and the phone's. */
@Component({
  selector: 'contacts-picker-page',
  imports: [
    ContactRow,
    Group,
    Header,
    IonButton,
    IonContent,
    IonFooter,
    IonIcon,
    ListFrame,
    NgTemplateOutlet,
    PageState,
    Placeholders,
    ReactiveFormsModule,
    Search,
  ],
  templateUrl: './contacts-picker-page.html',
  styleUrl: './contacts-picker-page.scss',
})
export class ContactsPickerPage {
  /** The people chosen before. They start selected where the list shows them. */
  readonly contactsToHide = input<readonly Contact[]>([]);

  private readonly actions = inject(Actions);
  private readonly condoContactService = inject(CondoContactService);
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(Navigation);
  private readonly occurrenceService = inject(OccurrenceService);
  readonly page = injectPage<Contact[]>();
  private readonly user = inject(SessionService).user!;
  private readonly condo = injectCondo();
  private readonly content = viewChild.required(IonContent);
  private readonly searchbar = viewChild.required(Search);

  /**
   * Has to be created in a field or the constructor: the list ends its subscription with the page,
   * which needs an injection context. Its rows need only the picture, so the fuller default
   * details are not asked for.
   */
  protected readonly register = new ContactList((query) => this.condoContactService.search(this.condo._id, query), [PICTURE]);
  protected readonly condoContacts = this.register.contacts;
  protected readonly lastAuthorizedVisitors = signal<readonly Contact[]>([]);
  /** By their ids, in the order in which they were selected. */
  protected readonly selectedContacts = signal<ReadonlyMap<string, Contact>>(new Map());
  /** Whoever makes up a long list searches for one after the other: the list shows only the last, and so does this line. */
  protected readonly selectedNames = computed(() => {
    const names = [...this.selectedContacts().values()].map(({ fullName }) => fullName);
    // With A, B, C, D and E selected this gives "C, D, E", and the next line adds "e mais 2".
    const last = names.slice(-NAMED).join(', ');
    return names.length > NAMED ? `${last} e mais ${names.length - NAMED}` : last;
  });
  protected readonly residentMustRegisterVisitorDocument = this.condo.residentMustRegisterVisitorDocument();

  constructor() {
    void this.getLastAuthorizedVisitors();
    // Runs again when the list or the input changes, as the people chosen before may only turn up
    // on a later page or in a search. Marking updates the selection without reading it as a
    // dependency, so a tap on a row doesn't set this off.
    effect(() => {
      const listed = new Set(this.condoContacts.items().map(({ _id }) => _id));
      this.contactsToHide()
        .filter(({ _id }) => listed.has(_id))
        .forEach((contact) => this.mark(contact));
    });
  }

  protected selectContact(contact: Contact): void {
    if (this.selectedContacts().has(contact._id)) {
      this.selectedContacts.update((selected) => new Map([...selected].filter(([id]) => id !== contact._id)));
    } else {
      this.mark(contact);
    }
  }

  protected async dismissWithData(): Promise<void> {
    const contacts = [...this.selectedContacts().values()];
    // Finds the first one only. Once the form returns that contact with a document, it takes the
    // old one's place in the selection, and the next attempt to finish stops at the next
    // incomplete one, if there is one.
    const incomplete = this.residentMustRegisterVisitorDocument && contacts.find(({ ids }) => !ids.length);
    if (!contacts.length) {
      await this.dialogs.toast('Selecione ao menos uma pessoa', 2500);
    } else if (incomplete) {
      // Not awaited, so that the form opens without waiting for the toast.
      void this.dialogs.toast('Você selecionou um visitante sem documento cadastrado', 2500);
      await this.openForm(incomplete);
    } else {
      await this.page.close(contacts);
    }
  }

  protected createContact(): void {
    void this.dialogs.alert({
      title: 'Atenção',
      message:
        'Antes de criar um novo visitante, tenha certeza de que o mesmo já não está cadastrado no sistema. Utilize o campo de busca para tentar encontrá-lo.',
      buttons: [
        'Cancelar',
        { text: 'Pesquisar', handler: () => void this.goToSearch() },
        { text: 'Cadastrar', handler: () => void this.openForm(this.lookedFor()) },
      ],
    });
  }

  protected async pickFromAgenda(): Promise<void> {
    let picked: PhoneContact[];
    try {
      picked = await pickContacts();
    } catch (error) {
      const message = importFailure(error instanceof ContactsError ? error.code : undefined);
      // An empty message means that there is nothing to tell, and the page stays as it was.
      if (message) {
        await this.dialogs.alert({ title: 'Ops...', message, buttons: ['OK'] });
      }
      return;
    }
    // A single contact is imported without asking, and an empty choice does nothing.
    if (picked.length < 2) {
      picked.forEach((contact) => void this.importContact(contact));
      return;
    }
    // Somebody without a name is offered by the first phone, or else by the first e-mail.
    const buttons = picked
      .map((contact) => ({
        text: `${contact.givenName} ${contact.familyName}`.trim() || contact.phones[0] || contact.emails[0],
        handler: () => void this.importContact(contact),
      }))
      .sort((one, other) => one.text.localeCompare(other.text));
    await this.dialogs.sheet({ title: 'Escolher contato', buttons, cancel: 'Cancelar' });
  }

  private async importContact(picked: PhoneContact): Promise<void> {
    const isSame = ({ firstName, lastName }: Contact) => firstName === picked.givenName && lastName === picked.familyName;
    // Compared only when both names are there, since a first name alone is too little to call two
    // people the same.
    if (picked.givenName && picked.familyName && [...this.selectedContacts().values()].some(isSame)) {
      await this.dialogs.alert({ message: 'Este contato já foi importado.', buttons: ['OK'] });
      return;
    }
    const contact = contactFromPhone(picked);
    const lookup = await this.actions.run({
      loading: 'Adicionando...',
      // Without a phone there is nothing to look up: the empty answer leads to the form, filled in
      // with what the phone had.
      request: () =>
        contact.phones.length ? this.condoContactService.search(this.condo._id, { phones: { $in: contact.phones } }) : of(undefined),
      timeout: 0,
      failure: () => ({
        title: '',
        message: 'Não foi possível importar este contato. Verifique sua conexão e tente novamente.',
        button: 'OK',
      }),
    });
    // Nothing is selected after a failed lookup, and no form is opened: the person may well be
    // registered already.
    if (!lookup.done) {
      return;
    }
    // People who live together share a number.
    const found = lookup.value?.items ?? [];
    // If Rui and Ana share the number and "Ana Maria" was picked, Ana is taken. Where no name
    // fits, it is the first one found.
    const known = found.find((one) => callName(one) === callName(contact)) ?? found[0];
    // Somebody already registered is selected at once, unless a document is required and none of
    // theirs has a number. The form then opens with the registered contact rather than the
    // phone's, so that it is completed and not created twice.
    if (known && !(this.residentMustRegisterVisitorDocument && !known.ids.some(({ number }) => number))) {
      this.handleOnCondoContactCreated(known);
    } else {
      await this.openForm(known ?? contact);
    }
  }

  protected retry(): void {
    // The text in the field tells which of the two loads the shared error state belongs to.
    void (this.register.text() ? this.condoContacts.load() : this.getLastAuthorizedVisitors());
  }

  private lookedFor(): Contact | undefined {
    // "Ana Maria Silva" becomes "Ana" and "Maria Silva". With no name looked for in vain, the
    // first part is empty and the form opens blank.
    const [firstName, ...lastNames] = this.register.newcomer().split(' ');
    return firstName ? new CondoContact({ firstName, lastName: lastNames.join(' '), type: 'VISITOR' }) : undefined;
  }

  private async openForm(userContact?: Contact): Promise<void> {
    const created = await this.navigation.openModal('UserContactCreatorPage', userContact && { userContact });
    // A form closed without a result leaves list and selection untouched.
    if (created) {
      this.handleOnCondoContactCreated(created);
    }
  }

  /** In front of all others and selected, whatever is being searched for. */
  private handleOnCondoContactCreated(contact: CondoContact): void {
    // The filter takes out the former entry of a contact that was completed in the form, which
    // would otherwise be listed twice.
    this.condoContacts.items.update((contacts) => [contact, ...contacts.filter(({ _id }) => _id !== contact._id)]);
    this.mark(contact);
    setTimeout(() => void this.content().scrollToTop(200), 100);
  }

  private async goToSearch(): Promise<void> {
    await this.content().scrollToTop(200);
    this.searchbar().focus();
  }

  private mark(contact: Contact): void {
    // A new map each time, because a signal doesn't notice changes inside the same one. An id that
    // is already there keeps its place in the order and gets the new contact.
    this.selectedContacts.update((selected) => new Map([...selected, [contact._id, contact]]));
  }

  private async getLastAuthorizedVisitors(): Promise<void> {
    // Borrowed from the register's list, although the visitors come from another request: the page
    // has one state to show.
    const { status } = this.condoContacts;
    status.setAsDownloading();
    // A search that has begun meanwhile has a state of its own.
    const isAlone = () => !this.register.searched();
    const query = {
      $select: 'condoContacts type',
      $populate: [
        {
          path: 'condoContacts',
          select: 'firstName lastName ids picture type phones emails',
          populate: { path: 'picture', select: 'url thumbnail' },
        },
      ],
      $sort: '-createdAt',
      $limit: 20,
      type: 'GATE',
      subType: 'ACCESS',
      createdBy: this.user._id,
    };
    try {
      const { items } = await answerOf(this.occurrenceService.getOccurrences<GateOccurrence>(this.condo._id, query));
      const visitors = new Map<string, Contact>();
      for (const contact of items.flatMap(({ condoContacts }) => condoContacts)) {
        // Occurrences come newest first, so whoever was let in last leads. From [A, B] and then
        // [B, C] the result is A, B, C.
        if (!visitors.has(contact._id)) {
          visitors.set(contact._id, new CondoContact(contact));
        }
      }
      this.lastAuthorizedVisitors.set([...visitors.values()].slice(0, MOST_RECENT));
      // The visitors are stored even when a search has begun; only the state is left to that
      // search.
      if (isAlone()) status.setAsSuccess();
    } catch {
      if (isAlone()) status.setAsError();
    }
  }
}
