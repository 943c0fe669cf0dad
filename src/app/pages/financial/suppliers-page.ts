/*
 * Lists the condo's suppliers by first name, narrows them by a typed term and leads to creating,
 * editing and removing them. One loaded list feeds both the title and, through the filter, the
 * growing rows. After a supplier was saved or removed the list is refreshed, so the rows follow
 * from what the service returns and aren't patched by hand.
 */
import { Component, computed, inject } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { IonContent } from '@ionic/angular/ion-content';
import { map } from 'rxjs';
import { AddButton } from '@app/components/add-button/add-button';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { ListFrame } from '@app/components/list/list-frame';
import { RecordRow } from '@app/components/record-row/record-row';
import { Search } from '@app/components/search/search';
import { TypedFilter } from '@app/components/search/typed-filter';
import { Actions } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { Dialogs } from '@app/core/dialogs';
import { follow } from '@app/core/events';
import { GrowingList } from '@app/core/growing-list';
import { Loaded } from '@app/core/loaded';
import { Navigation } from '@app/core/navigation';
import { LongPressDirective } from '@app/directives/long-press.directive';
import { CondoContact } from '@app/models/contact';
import { CondoContactService } from '@app/services/condo-contact.service';

/** Pause in typing before the filter runs (ms). */
const PAUSE = 700;

/** Whom the condo buys from. A supplier that is held can be removed. */
@Component({
  selector: 'suppliers-page',
  imports: [AddButton, Group, Header, IonContent, ListFrame, LongPressDirective, ReactiveFormsModule, RecordRow, Search],
  templateUrl: './suppliers-page.html',
})
export class SuppliersPage {
  private readonly actions = inject(Actions);
  private readonly contactService = inject(CondoContactService);
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(Navigation);
  protected readonly condo = injectCondo();

  /**
   * Asks for suppliers that aren't marked as deleted, each with its picture's thumbnail and
   * address. Sorting happens here with localeCompare, which puts accented names where a reader
   * expects them rather than after Z.
   */
  protected readonly suppliers = new Loaded(() => {
    const query = { $populate: [{ path: 'picture', select: 'thumbnail url' }], $and: [{ type: 'SUPPLIER' }, { deleted: false }] };
    return this.contactService
      .getCondoContacts(this.condo._id, query)
      .pipe(map((suppliers) => suppliers.sort((a, b) => a.firstName.localeCompare(b.firstName))));
  });
  /**
   * Counts all suppliers, not those the filter has found, so the number stays the same while
   * somebody types.
   */
  protected readonly title = computed(() => {
    const count = this.suppliers.items().length;
    return count ? `Fornecedores (${count})` : 'Fornecedores';
  });

  protected readonly filter = new TypedFilter(PAUSE);
  /**
   * Worked out again when the list or the filter changes. Before the first load there's no value,
   * which counts as an empty list.
   */
  private readonly found = computed(() =>
    (this.suppliers.value() ?? []).filter(({ firstName, lastName, company }) => this.filter.finds(firstName, lastName, company)),
  );
  /**
   * The step of 30 applies only without a term; a search puts no limit on the rows.
   */
  protected readonly rows = new GrowingList(this.found, () => (this.filter.term() ? Infinity : 30));

  constructor() {
    follow(this.suppliers, 'CONTACTS-CHANGED');
  }

  /**
   * Loads on the first entry and again after a failure, but neither repeats a finished load nor
   * starts a second beside a running one.
   */
  ionViewWillEnter(): void {
    const { status } = this.suppliers;
    if (!status.isSuccess() && !status.isDownloading()) {
      void this.suppliers.load();
    }
  }

  /** Opens the form of a supplier. Without one, it creates one. */
  protected async goToDetails(supplier?: CondoContact): Promise<void> {
    // Nothing is read again when the form is left without a result.
    if (await this.navigation.ask('CreateSupplierPage', { supplier })) {
      // A term such as "luz" could hide the supplier just created, so it's cleared. After an edit
      // the search stays.
      if (!supplier) this.filter.lookFor('');
      await this.suppliers.refresh();
    }
  }

  /**
   * An arrow function in a field keeps its "this" when it's handed on as a value, which a method
   * wouldn't.
   */
  protected readonly offerRemoval = (supplier: CondoContact): void => {
    void this.dialogs.sheet({
      title: `Fornecedor ${supplier.fullName}`,
      buttons: [{ text: 'Excluir fornecedor', icon: 'trash-outline', role: 'destructive', handler: () => void this.remove(supplier) }],
      cancel: 'Cancelar',
    });
  };

  private async remove({ _id, fullName }: CondoContact): Promise<void> {
    const { done } = await this.actions.run({
      confirm: { title: 'Confirmação', message: `Você realmente deseja excluir o fornecedor ${fullName}?`, destructive: true },
      loading: 'Processando...',
      request: () => this.contactService.deleteCondoContact(this.condo._id, _id),
      success: 'Fornecedor removido com sucesso',
      successDuration: 2500,
      failure: { message: 'Não foi possível excluir o fornecedor, tente novamente.' },
    });
    // If the removal didn't go through, the supplier stays in the list.
    if (done) {
      await this.suppliers.refresh();
    }
  }
}
