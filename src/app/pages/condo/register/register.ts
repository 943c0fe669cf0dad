import { computed, inject, signal } from '@angular/core';
import { Observable } from 'rxjs';
import { Actions, refreshAfterLateActions } from '@app/core/actions';
import { Dialogs, SheetButton } from '@app/core/dialogs';
import { Loaded } from '@app/core/loaded';
import { SessionService } from '@app/core/session.service';
import { isManager } from '@app/models/user';
import { withRemoved, withReplaced } from '@app/util/lists';
import { capitalizeText, holds } from '@app/util/texts';

const FIRST_ROWS = 30;
const MORE_ROWS = 20;
/** As many as a frame has the time to draw: all at once would hold up the finger that scrolls. */
const ROWS_A_FRAME = 4;

export interface RegisterOptions<T> {
  /** What it holds, in the singular. */
  thing: string;
  load: () => Observable<readonly T[]>;
  /** Milliseconds that a load may take. */
  timeout: number;
  /** Milliseconds without a further letter before the search begins. */
  pause: number;
  /** It may hold thousands: a load starts over with the first rows and no search, and only "*" asks for all. */
  isLarge?: boolean;
  /** The texts that a search goes through. */
  textsOf: (record: T) => (string | undefined)[];
  openForm: (record?: T) => Promise<T | undefined>;
  removal: (record: T) => Observable<unknown>;
  /** What one record is called where that depends on it. */
  nounOf?: (record: T) => string;
  /** Stands before editing and removing in the menu of a row. */
  firstAction?: (record: T) => SheetButton;
}

/**
 * One register of the whole condo, loaded at once, searched on the phone and drawn slice by slice. To be built where
 * the page's fields are, and shown by `condo-register`.
 */
export class Register<T extends { _id: string }> {
  private readonly actions = inject(Actions);
  private readonly dialogs = inject(Dialogs);
  private readonly session = inject(SessionService);

  readonly loaded: Loaded<readonly T[]>;
  /** What the last load that went well has brought, changes included. */
  readonly all = signal<readonly T[]>([]);
  readonly shown = signal<readonly T[]>([]);
  readonly search = signal('');
  /** Somebody is typing. */
  readonly searching = signal(false);
  readonly hasMore = computed(
    () => !this.searching() && this.loaded.status.isSuccess() && !this.search().trim() && this.shown().length < this.all().length,
  );
  readonly canWrite = computed(() => isManager(this.session.user));

  private searched = '';
  private isGrowing = false;
  private timer?: ReturnType<typeof setTimeout>;

  constructor(readonly options: RegisterOptions<T>) {
    this.loaded = new Loaded(() => this.options.load(), options.timeout);
    refreshAfterLateActions(() => void this.load());
  }

  /** For each time the page is about to be shown. */
  async load(): Promise<void> {
    const { isLarge } = this.options;
    await this.loaded.load();
    const records = this.loaded.value();
    if (!records) {
      return;
    }
    this.all.set(records);
    if (isLarge) {
      this.search.set('');
      this.searchNow();
    }
    this.shown.set(isLarge ? records.slice(0, FIRST_ROWS) : records);
  }

  searchFor(text: string): void {
    this.search.set(text);
    this.searching.set(true);
    clearTimeout(this.timer);
    this.timer = setTimeout(() => this.searchNow(), this.options.pause);
  }

  searchNow(): void {
    clearTimeout(this.timer);
    this.searching.set(false);
    const text = this.search().trim();
    if (text !== this.searched) {
      this.searched = text;
      if (this.loaded.status.isSuccess()) {
        this.shown.set(this.find(text));
      }
    }
  }

  more(): void {
    if (!this.isGrowing) {
      this.isGrowing = true;
      this.grow(this.shown().length + MORE_ROWS);
    }
  }

  private grow(end: number): void {
    const next = this.shown().length + ROWS_A_FRAME;
    this.isGrowing = this.hasMore() && next < end;
    if (this.hasMore()) {
      this.shown.set(this.all().slice(0, next));
    }
    if (this.isGrowing) {
      requestAnimationFrame(() => this.grow(end));
    }
  }

  async add(): Promise<void> {
    const record = await this.options.openForm();
    if (record) {
      this.change((records) => [record, ...records]);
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
      this.change((records) => withReplaced(records, updated));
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
      this.change((records) => withRemoved(records, record));
    }
  }

  private change(step: (records: readonly T[]) => readonly T[]): void {
    this.all.update(step);
    this.shown.update(step);
  }

  private find(term: string): readonly T[] {
    const { isLarge, textsOf } = this.options;
    if (!term) {
      return isLarge ? this.all().slice(0, FIRST_ROWS) : this.all();
    }
    return isLarge && term.includes('*') ? this.all() : this.all().filter((record) => textsOf(record).some((text) => holds(text, term)));
  }
}
