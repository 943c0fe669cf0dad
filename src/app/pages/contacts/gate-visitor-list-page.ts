/*
 * Shows the condo's contacts at the gate as a searchable list, from which a row can be edited or
 * deleted. The search text goes through the contact list to the service, and the title and the
 * text for an empty list are computed from what that list reports. After a saved form or a
 * completed deletion the list is loaded again rather than patched by hand.
 */
import { Component, computed, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { AddButton } from '@app/components/add-button/add-button';
import { Group } from '@app/components/group/group';
import { SearchHeader } from '@app/components/header/search-header';
import { IonIcon } from '@app/components/ion-icon';
import { ListFrame } from '@app/components/list/list-frame';
import { Actions } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { Dialogs } from '@app/core/dialogs';
import { follow } from '@app/core/events';
import { Navigation } from '@app/core/navigation';
import { CondoContact } from '@app/models/contact';
import { CondoContactService } from '@app/services/condo-contact.service';
import { ContactList } from './contact-list';
import { ContactRow } from './contact-row';

/** The gate's register of everybody whom the condo knows from outside. */
@Component({
  selector: 'gate-visitor-list-page',
  imports: [AddButton, ContactRow, Group, IonContent, IonIcon, IonSpinner, ListFrame, SearchHeader],
  templateUrl: './gate-visitor-list-page.html',
  styleUrl: './gate-visitor-list-page.scss',
})
export class GateVisitorListPage {
  private readonly actions = inject(Actions);
  private readonly condoContactService = inject(CondoContactService);
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(Navigation);
  private readonly condo = injectCondo();

  /**
   * It must stand above the fields that read it, because fields are set from top to bottom. The
   * condo's id is read when a query runs, not when the page is built.
   */
  protected readonly register = new ContactList((query) => this.condoContactService.getContacts(this.condo._id, query));
  protected readonly visitors = this.register.contacts;
  /**
   * A total of 12 gives "Visitantes (12)"; with zero or no total the bare word stands.
   */
  protected readonly title = computed(() => {
    const total = this.register.total();
    return total ? `Visitantes (${total})` : 'Visitantes';
  });
  /**
   * The text tells a search without a match from a register that holds nobody.
   */
  protected readonly emptyText = computed(() => {
    const text = this.register.searched();
    return text ? `Nenhum visitante encontrado para a busca por ${text}` : 'Não há registro de visitantes.';
  });

  constructor() {
    follow(this.visitors, 'CONTACTS-CHANGED');
  }

  /**
   * Ionic calls this on every entry, also on the way back from the form. The check keeps a loaded
   * list, or one still on its way, from being requested again, while one that has failed gets
   * another try.
   */
  ionViewWillEnter(): void {
    const { status } = this.visitors;
    if (!status.isSuccess() && !status.isDownloading()) {
      void this.visitors.load();
    }
  }

  protected showActionSheet(contact: CondoContact): void {
    void this.dialogs.sheet({
      buttons: [
        { text: 'Editar visitante', icon: 'create-outline', handler: () => void this.editVisitor(contact) },
        { text: 'Excluir visitante', icon: 'trash-outline', role: 'destructive', handler: () => void this.removeVisitor(contact) },
      ],
      cancel: 'Cancelar',
    });
  }

  /** Opens the form of a contact. Without one, it creates one. */
  protected async editVisitor(contact?: CondoContact): Promise<void> {
    // The name is passed only for a new contact. A falsy answer leaves the list as it is; a new
    // contact is put first only after the awaited reload, so that it lands in the fresh list.
    const saved = await this.navigation.ask('NewCondoContactPage', { contact, name: contact ? undefined : this.register.newcomer() });
    if (saved) {
      await this.visitors.load();
      // The search may leave out a new one.
      if (!contact) this.visitors.addFirst(saved);
    }
  }

  private async removeVisitor({ _id, fullName }: CondoContact): Promise<void> {
    const { done } = await this.actions.run({
      confirm: { title: 'Remover visitante', message: `Deseja remover o visitante ${fullName}?`, destructive: true },
      loading: 'Excluindo...',
      request: () => this.condoContactService.deleteCondoContact(this.condo._id, _id),
      success: 'Visitante excluído com sucesso',
      successDuration: 2500,
      failure: ({ message }) => ({ subTitle: 'Não foi possível excluir o visitante, tente novamente', message }),
    });
    // A deletion that was not carried out keeps the rows as they are.
    if (done) {
      void this.visitors.load();
    }
  }
}
