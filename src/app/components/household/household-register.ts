import { Directive, OutputEmitterRef } from '@angular/core';
import type { Observable } from 'rxjs';
import { HouseholdBlock } from './household-block';

/** A list whose entries are added and changed in a form. `Saved` is what the form closes with, and the events tell. */
@Directive()
export abstract class HouseholdRegister<T, Saved = T> extends HouseholdBlock {
  protected abstract readonly events: Record<'created' | 'updated' | 'deleted', OutputEmitterRef<Saved>>;

  /** Opens the form for a new entry, or on this one. */
  protected abstract openForm(entry?: T): Promise<Saved | undefined>;
  /** What the entry is called in its menu. */
  protected abstract nounOf(entry: T): string;
  /** Removes the entry, and yields what the event tells. */
  protected abstract removal(entry: T): Observable<Saved>;

  protected canEdit(): boolean {
    return this.hasWriteAccess();
  }

  protected async showOptions(entry: T): Promise<void> {
    if (!this.hasWriteAccess()) {
      return;
    }
    const noun = this.nounOf(entry);
    await this.dialogs.sheet({
      buttons: [
        ...(this.canEdit() ? [{ text: `Editar ${noun}`, icon: 'create-outline', handler: () => void this.edit(entry) }] : []),
        { text: `Remover ${noun}`, icon: 'trash-outline', role: 'destructive', handler: () => void this.delete(entry) },
      ],
    });
  }

  protected async create(): Promise<void> {
    const created = await this.openForm();
    if (created) {
      this.events.created.emit(created);
    }
  }

  protected async edit(entry: T): Promise<void> {
    const updated = await this.openForm(entry);
    if (updated) {
      this.events.updated.emit(updated);
    }
  }

  protected async delete(entry: T): Promise<void> {
    const { failure, ...question } = this.removalTexts(entry);
    const outcome = await this.remove({ ...question, subTitle: 'Cuidado' }, failure, () => this.removal(entry));
    if (outcome.done) {
      this.events.deleted.emit(outcome.value);
    }
  }

  protected removalTexts(entry: T): Record<'title' | 'message' | 'failure', string> {
    const noun = this.nounOf(entry);
    return {
      title: `Remover ${noun}`,
      message: `Você realmente deseja excluir este ${noun} da(o) ${this.residenceWord()}?`,
      failure: `Não foi possível remover o ${noun}, tente novamente`,
    };
  }
}
