/*
 * Lists found objects and lets them be registered, edited, handed over and removed. The feed holds
 * the list and its filter, while the methods here open a dialog or form, run the request and then
 * add, replace or remove the one entry concerned, without loading the list again. When an
 * operation gives no result, the list stays as it is. A name typed for a handover that failed is
 * kept for the next attempt at the same object.
 */
import { Component, inject } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { AddButton } from '@app/components/add-button/add-button';
import { FeedFrame } from '@app/components/feed/feed-frame';
import { SelectField } from '@app/components/form/select-field';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { Search } from '@app/components/search/search';
import { Actions } from '@app/core/actions';
import { Dialogs } from '@app/core/dialogs';
import { Navigation } from '@app/core/navigation';
import { LongPressDirective } from '@app/directives/long-press.directive';
import { LostAndFound } from '@app/models/lost-and-found';
import { readWhileOpen } from '@app/services/notification-badges';
import { PushNotificationService } from '@app/services/push-notification.service';
import { LostAndFoundService } from '@app/services/lost-and-found.service';
import { FoundObjectCard } from './found-object-card';
import { LostAndFoundFeed, PERIODS, STATUSES } from './lost-and-found-feed';

/** What was found in the condo. The gate registers it and hands it over; everybody sees what still waits there. */
@Component({
  selector: 'lost-and-founds-page',
  imports: [
    AddButton,
    FeedFrame,
    FoundObjectCard,
    Header,
    IonButton,
    IonContent,
    IonIcon,
    LongPressDirective,
    ReactiveFormsModule,
    Search,
    SelectField,
  ],
  templateUrl: './lost-and-founds-page.html',
  styleUrl: './lost-and-founds-page.scss',
})
export class LostAndFoundsPage {
  private readonly actions = inject(Actions);
  private readonly dialogs = inject(Dialogs);
  private readonly lostAndFoundService = inject(LostAndFoundService);
  private readonly navigation = inject(Navigation);
  private readonly push = inject(PushNotificationService);

  protected readonly statuses = STATUSES;
  protected readonly periods = PERIODS;
  /**
   * Has to be created where inject works, as in this initialiser, because the feed injects its
   * session and service itself.
   */
  protected readonly feed = new LostAndFoundFeed();
  /** Who collected an object, where that couldn't be recorded: nobody has to type it again. */
  private unsent = { object: '', name: '' };

  constructor() {
    void this.feed.list.load();
    // While a filter is set, what the notifications announce may be missing from the list, so none
    // are given then.
    readWhileOpen(() => (this.feed.isFiltered() ? [] : this.push.lostAndFoundNotifications));
  }

  protected readonly onPress = (object: LostAndFound): void => {
    const { isWorker, isAdmin } = this.feed;
    // Editing needs a worker and removing a manager, and both need a pending object. A condition
    // that fails puts false in place of its button, so a closed object offers only "Cancelar".
    const isPending = object.status === 'PENDING';
    void this.dialogs.sheet({
      buttons: [
        isWorker &&
          isPending && { text: 'Editar objeto perdido', icon: 'create-outline', handler: () => void this.updateLostAndFound(object) },
        isAdmin &&
          isPending && {
            text: 'Remover objeto perdido',
            icon: 'trash-outline',
            role: 'destructive',
            handler: () => void this.deleteLostAndFound(object),
          },
      ],
      cancel: 'Cancelar',
    });
  };

  /** What is new stands on top, whatever the filter. */
  protected async createLostAndFound(): Promise<void> {
    const created = await this.openForm();
    // Without a result there is nothing to add.
    if (created) {
      this.feed.list.addFirst(created.lostAndFound);
    }
  }

  protected async withdrawLostAndFound(object: LostAndFound): Promise<void> {
    const withdrawBy = await this.dialogs.prompt({
      title: 'Encerrar objeto perdido',
      message: `Deseja encerrar ${object.title}?`,
      placeholder: 'Nome da pessoa que retirou...',
      value: this.unsent.object === object._id ? this.unsent.name : '',
      submit: 'Confirmar',
      // Asks for at least three characters: "Ana" is accepted, "Jo" is not.
      accepts: (name) => name.length > 2,
    });
    // Leaves before unsent is touched, so a name kept from an earlier failure outlasts a cancelled
    // prompt.
    if (!withdrawBy) {
      return;
    }
    const outcome = await this.actions.run({
      loading: 'Encerrando objeto perdido...',
      request: () => this.lostAndFoundService.withDrawLostAndFound(this.feed.condo._id, object._id, { withdrawBy }),
      timeout: 0,
      failure: () => ({ title: 'Erro', message: 'Não foi possível retirar o objeto, tente novamente', button: 'OK' }),
    });
    // Has to run before the return below, since it is the failure that needs the name. The id ties
    // it to this object, so the prompt for another one starts empty. After success the id is
    // cleared and the name isn't offered again. Only one name is kept: a failure on a second
    // object replaces that of the first.
    this.unsent = { object: outcome.done ? '' : object._id, name: withdrawBy };
    if (!outcome.done) {
      return;
    }
    // A closed object no longer fits a list of pending ones and leaves it. Under another status it
    // stays and shows its new state.
    if (this.feed.filter.value.searchStatus === 'PENDING') {
      this.feed.list.remove(object._id);
    } else {
      const { status, withdrawAt } = outcome.value;
      // Only the three fields of the handover come from the answer. The others, with the picture
      // that the feed had populated, are kept from the listed object.
      this.feed.list.replace({ ...object, status, withdrawAt, withdrawBy: outcome.value.withdrawBy });
    }
  }

  private async updateLostAndFound(lostAndFound: LostAndFound): Promise<void> {
    const edited = await this.openForm(lostAndFound);
    if (edited) {
      this.feed.list.replace(edited.lostAndFound);
    }
  }

  private openForm(lostAndFound?: LostAndFound) {
    // Closes the filter panel first, so that it isn't still open when the form is left.
    this.feed.showFilter.set(false);
    // For a new object lostAndFound is undefined, which the form takes as a request to create one.
    return this.navigation.openModal('CreateLostAndFound', { lostAndFound });
  }

  private async deleteLostAndFound({ _id }: LostAndFound): Promise<void> {
    // The question, the request and the messages all go through run. The entry leaves the list
    // only when done is reported, so a failed request doesn't hide an object that still exists.
    const { done } = await this.actions.run({
      confirm: { title: 'Remover objeto perdido', message: 'Deseja remover este objeto?', destructive: true },
      loading: 'Removendo...',
      request: () => this.lostAndFoundService.deleteLostAndFound(this.feed.condo._id, _id),
      success: 'Objeto perdido removido com sucesso!',
      failure: () => ({
        message: 'Não foi possível remover o objeto perdido, verifique sua conexão e tente novamente.',
        button: 'OK',
      }),
    });
    if (done) {
      this.feed.list.remove(_id);
    }
  }
}
