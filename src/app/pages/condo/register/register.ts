import { computed, inject } from '@angular/core';
import { Observable } from 'rxjs';
import { TypedFilter } from '@app/components/search/typed-filter';
import { Actions } from '@app/core/actions';
import { Dialogs, SheetButton } from '@app/core/dialogs';
import { Change, follow } from '@app/core/events';
import { GrowingList } from '@app/core/growing-list';
import { SessionService } from '@app/core/session.service';
import { WholeList } from '@app/core/whole-list';
import { isManager } from '@app/models/user';
import { capitalizeText, holds } from '@app/util/texts';

export interface RegisterOptions<T> {
  /** The noun for one record, in the singular. */
  thing: string;
  load: () => Observable<readonly T[]>;
  /** What the register follows while it stands open. */
  change: Change;
  /** Milliseconds that a load may take. */
  timeout: number;
  /** Pause in typing before the search runs (ms). */
  pause: number;
  /** Whether the register may hold thousands. Then a load starts over with the first rows and no search, and only "*" shows all. */
  isLarge?: boolean;
  /** The texts that a search goes through. */
  textsOf: (record: T) => (string | undefined)[];
  openForm: (record?: T) => Promise<T | undefined>;
  removal: (record: T) => Observable<unknown>;
  /** The noun for one record, where it depends on the record. */
  nounOf?: (record: T) => string;
  /** The first button in the menu of a row, before editing and removing. */
  firstAction?: (record: T) => SheetButton;
}

/** One register of the whole condo, with the menu of its rows. To be created among a page's fields, and shown by `condo-register`. */
export class Register<T extends { _id: string }> {
  private readonly actions = inject(Actions);
  private readonly dialogs = inject(Dialogs);
  private readonly session = inject(SessionService);

  readonly records: WholeList<T>;
  readonly filter: TypedFilter;
  readonly rows: GrowingList<T>;
  readonly canWrite = computed(() => isManager(this.session.user));

  constructor(readonly options: RegisterOptions<T>) {
    const { change, isLarge, load, pause, timeout } = options;
    this.records = new WholeList(load, timeout);
    // What a household has registered goes with it.
    follow(this.records, change, 'UNIT-CHANGED');
    this.filter = new TypedFilter(pause, () => this.records.search((record) => this.finds(record)));
    this.rows = new GrowingList(this.records.shown, () => (isLarge && !this.filter.text().trim() ? 30 : Infinity));
  }

  /** Loads the register. For `ionViewWillEnter`. */
  load(): Promise<void> {
    if (this.options.isLarge) {
      this.filter.lookFor('');
    }
    return this.records.refresh();
  }

  async add(): Promise<void> {
    const record = await this.options.openForm();
    if (record) {
      this.records.addFirst(record);
    }
  }

  async showActionSheet(record: T): Promise<void> {
    const { firstAction, nounOf, thing } = this.options;
    const noun = nounOf?.(record) ?? thing;
    await this.dialogs.sheet({
      buttons: [
        ...(firstAction ? [firstAction(record)] : []),
        { text: `Editar ${noun}`, icon: 'create-outline', handler: () => void this.edit(record) },
        { text: `Remover ${noun}`, icon: 'trash-outline', role: 'destructive', handler: () => void this.delete(record, noun) },
      ],
    });
  }

  private async edit(record: T): Promise<void> {
    const updated = await this.options.openForm(record);
    if (updated) {
      this.records.replace(updated);
    }
  }

  private async delete(record: T, noun: string): Promise<void> {
    const { removal, thing } = this.options;
    const { done } = await this.actions.run({
      confirm: { title: `Remover ${noun}`, message: `Deseja remover este ${noun}?`, destructive: true },
      loading: '',
      request: () => removal(record),
      success: `${capitalizeText(thing)} removido com sucesso`,
      successDuration: 2500,
      failure: () => ({ title: '', message: `Não foi possível remover este ${thing}` }),
    });
    if (done) {
      this.records.remove(record);
    }
  }

  private finds(record: T): boolean {
    const { isLarge, textsOf } = this.options;
    const text = this.filter.text();
    return (isLarge && text.includes('*')) || textsOf(record).some((one) => holds(one, text));
  }
}
