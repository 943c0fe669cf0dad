/*
 * Adds a menu and deletion to a loaded list, with the page supplying the requests and texts.
 * Holding a row opens the menu, which calls the page's `edit` or starts the deletion here. The
 * deletion asks first, sends the request, and takes the row out of the list once that has
 * succeeded.
 */
import { inject } from '@angular/core';
import { Observable } from 'rxjs';
import { Actions } from '@app/core/actions';
import { Dialogs } from '@app/core/dialogs';
import { follow } from '@app/core/events';
import { SessionService } from '@app/core/session.service';
import { WholeList } from '@app/core/whole-list';
import { isManager } from '@app/models/user';

interface Options<T> {
  load: () => Observable<readonly T[]>;
  /** Opens the form of an entry. Those who don't run the condo have none. */
  edit?: (entry: T) => void;
  removal: {
    title: string;
    question: (entry: T) => string;
    request: (entry: T) => Observable<unknown>;
    done: string;
    failure: string;
  };
}

/** A list of the maintenance, with the menu of a row that is held. To be created among a page's fields. */
export class MaintenanceList<T extends { _id: string }> extends WholeList<T> {
  private readonly actions = inject(Actions);
  private readonly dialogs = inject(Dialogs);
  private readonly session = inject(SessionService);

  constructor(private readonly options: Options<T>) {
    super(options.load);
    follow(this, 'MAINTENANCE-CHANGED');
  }

  /**
   * An arrow function in a field, because templates pass it on as a bare callback and a method
   * would lose its `this`.
   */
  readonly openMenu = (entry: T): void => {
    const { edit } = this.options;
    void this.dialogs.sheet({
      buttons: [
        !!edit && isManager(this.session.user) && { text: 'Editar', icon: 'create-outline', handler: () => edit(entry) },
        { text: 'Deletar', icon: 'trash-outline', role: 'destructive', handler: () => void this.delete(entry) },
      ],
      cancel: 'Cancelar',
    });
  };

  private async delete(entry: T): Promise<void> {
    // Renamed to `success`, since `done` is the name of the outcome just below.
    const { title, question, request, done: success, failure } = this.options.removal;
    const { done } = await this.actions.run({
      confirm: { title, message: question(entry), no: 'Cancelar', yes: 'Apagar', destructive: true },
      loading: '',
      request: () => request(entry),
      timeout: 0,
      success,
      successDuration: 2500,
      failure: () => ({ message: failure }),
    });
    // After a refusal or a failure the entry stays in the list.
    if (done) {
      this.remove(entry);
    }
  }
}
