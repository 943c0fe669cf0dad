/*
 * Shows the keys of a condo, filtered as one types, and opens modals to lend, return, create and
 * edit them or to see their history. A tap goes by status: an AVAILABLE key is lent, an
 * UNAVAILABLE one is taken back, and with another status nothing happens. What a modal closes with
 * is written into keys, so the panel changes without loading again; one closed without a result
 * changes nothing. The whole list is loaded whenever the page is entered, and it is tied to
 * 'KEYS-CHANGED' as well.
 */
import { Component, inject } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { ListFrame } from '@app/components/list/list-frame';
import { RowIcon } from '@app/components/record-row/row-icon';
import { Search } from '@app/components/search/search';
import { TypedFilter } from '@app/components/search/typed-filter';
import { StatusChip } from '@app/components/status-chip/status-chip';
import { Actions } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { Dialogs } from '@app/core/dialogs';
import { follow } from '@app/core/events';
import { Navigation } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';
import { WholeList } from '@app/core/whole-list';
import { LongPressDirective } from '@app/directives/long-press.directive';
import { CondoKey, holderOf, keyTitle } from '@app/models/condo-key';
import { isManager } from '@app/models/user';
import { MomentPipe } from '@app/pipes/moment.pipe';
import { KeyService } from '@app/services/key.service';
import { UNIT } from '@app/util/selections';

/** Pause in typing before the panel is filtered (ms). */
const PAUSE = 400;

/** The panel of keys at the gate: a tap lends a key or takes it back, a key that is held can be changed. */
@Component({
  selector: 'page-condo-keys',
  imports: [
    Header,
    IonButton,
    IonContent,
    IonIcon,
    IonSpinner,
    ListFrame,
    LongPressDirective,
    MomentPipe,
    ReactiveFormsModule,
    RowIcon,
    Search,
    StatusChip,
  ],
  templateUrl: './condo-keys-page.html',
  styleUrl: './condo-keys-page.scss',
})
export class CondoKeysPage {
  private readonly actions = inject(Actions);
  private readonly dialogs = inject(Dialogs);
  private readonly keyService = inject(KeyService);
  private readonly navigation = inject(Navigation);
  protected readonly condo = injectCondo();
  protected readonly isManager = isManager(inject(SessionService).user);

  protected readonly keyTitle = keyTitle;
  protected readonly keys = new WholeList(() => this.keyService.getKeys(this.condo._id, { $populate: [UNIT], $sort: 'code name' }));
  /**
   * The callback reads filter itself, so it can run only after this field has been assigned.
   */
  protected readonly filter = new TypedFilter(PAUSE, () => this.keys.search(({ name, code }) => this.filter.finds(name, code)));

  constructor() {
    follow(this.keys, 'KEYS-CHANGED');
  }

  ionViewWillEnter(): void {
    void this.keys.load();
  }

  protected onKeyClick(key: CondoKey): void {
    if (key.status === 'AVAILABLE') {
      void this.borrowKey(key);
    } else if (key.status === 'UNAVAILABLE') {
      void this.returnKey(key);
    }
  }

  private async borrowKey(key: CondoKey): Promise<void> {
    const loan = await this.navigation.openModal('BorrowKeyPage', { key });
    if (loan) {
      // The loan brings person, residence and borrowDate; the status is added here, so that the
      // next tap returns the key.
      this.change(key, { ...loan, status: 'UNAVAILABLE' });
    }
  }

  private async returnKey(key: CondoKey): Promise<void> {
    const returned = await this.navigation.openModal('ReturnKeyPage', { key });
    if (returned) {
      // The modal answers with a complete key, so the row is replaced as a whole.
      this.keys.replace(returned.key);
    }
  }

  /**
   * An arrow function in a field keeps this even when it is passed on as a value. For whoever
   * isn't a manager the first two entries are false, which leaves the history.
   */
  protected readonly onPress = (key: CondoKey): void => {
    void this.dialogs.sheet({
      buttons: [
        this.isManager && { text: 'Editar chave', icon: 'create-outline', handler: () => void this.edit(key) },
        this.isManager && { text: 'Remover chave', icon: 'trash-outline', role: 'destructive', handler: () => void this.delete(key) },
        {
          text: 'Visualizar histórico',
          icon: 'list-outline',
          handler: () => void this.navigation.openModal('KeyHistoryPage', { key }),
        },
      ],
      cancel: 'Cancelar',
    });
  };

  protected async create(): Promise<void> {
    const created = await this.navigation.openModal('CreateKeyPage');
    if (created) {
      // Goes on top whatever its code, until the next load brings the sorted list.
      this.keys.addFirst(created.key);
    }
  }

  private async edit(key: CondoKey): Promise<void> {
    const edited = await this.navigation.openModal('CreateKeyPage', { key });
    if (edited) {
      // The form built its key from the one it was opened with, so status and holder in it may be
      // out of date. If the key was lent meanwhile, copying just these three fields keeps it
      // UNAVAILABLE on the panel.
      const { name, code, gate } = edited.key;
      this.change(key, { name, code, gate });
    }
  }

  /** Changes some fields of a key. The others may have changed while the form stood open. */
  private change({ _id }: CondoKey, changes: Partial<CondoKey>): void {
    // The list may not be loaded yet, or the key may be gone from it; then there is nothing to
    // change.
    const key = this.keys.value()?.find((one) => one._id === _id);
    if (key) {
      this.keys.replace({ ...key, ...changes });
    }
  }

  private async delete(key: CondoKey): Promise<void> {
    // The question names the holder while the key is out, so that a lent key isn't removed
    // unawares.
    const { done } = await this.actions.run({
      confirm: {
        title: 'Remover chave',
        subTitle: key.status === 'UNAVAILABLE' ? holderOf(key) : undefined,
        message: 'Deseja remover esta chave?',
        destructive: true,
      },
      loading: 'Removendo...',
      request: () => this.keyService.deleteKey(this.condo._id, key._id),
      success: 'Chave removida com sucesso!',
      failure: () => ({ message: 'Não foi possível remover esta chave, verifique sua conexão e tente novamente.', button: 'OK' }),
    });
    // Unless the removal is done, the key stays on the panel.
    if (done) {
      this.keys.remove(key);
    }
  }
}
