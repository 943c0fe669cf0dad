/*
 * Sends changed settings behind a loading message, and only when that is done closes the page and
 * reports success. Both public methods go through one private call, which reduces the outcome to a
 * boolean. They differ in what follows: one runs a callback of the page, the other also brings the
 * condo in the session up to date.
 */
import { inject, Injectable } from '@angular/core';
import { Action, Actions } from '@app/core/actions';
import { Draft } from '@app/core/draft';
import { Dialogs } from '@app/core/dialogs';
import { Page } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';
import { Condo } from '@app/models/condo';
import { CondoService } from './condo.service';

const TOAST = 3000;

/** Sends the settings of a condo and closes their page. After a failure it stays open as it is. */
@Injectable({ providedIn: 'root' })
export class CondoSettings {
  private readonly actions = inject(Actions);
  private readonly condoService = inject(CondoService);
  private readonly dialogs = inject(Dialogs);
  private readonly session = inject(SessionService);

  /** What concerns the whole condo. */
  async save(page: Page<void>, condo: Condo, settings: Draft | Partial<Condo>, saved?: () => void): Promise<void> {
    if (await this.send(condo, settings, 'Atualizando dados...', 'Falha ao atualizar os dados')) {
      // Runs after a success only, while the page is still open, and is not awaited.
      saved?.();
      await page.close();
      await this.dialogs.success('Configurações atualizadas com sucesso!', TOAST);
    }
  }

  /** The rules of one feature: they hold on this phone at once. */
  async saveRules(page: Page<void>, condo: Condo, rules: Draft, loading: string): Promise<void> {
    // The difference is taken before the request starts, against the newest condo that the session
    // has, and the same value goes into the session afterwards.
    const changed = rules.changes(this.session.latest(condo));
    if (await this.send(condo, rules, loading, { message: 'Não foi possível atualizar os parâmetros, tente novamente' })) {
      // Comes before the page closes, so that whatever shows next already finds the new rules.
      this.session.changeCondo(condo, changed);
      await page.close();
      await this.dialogs.success('Dados atualizados com sucesso', 2500);
    }
  }

  private async send(
    { _id }: Condo,
    changes: Draft | Partial<Condo>,
    loading: string,
    failure: Action<unknown>['failure'],
  ): Promise<boolean> {
    const { done } = await this.actions.run({
      loading,
      request: () => this.condoService.updateCondo(_id, changes),
      failure,
      failureDuration: TOAST,
    });
    return done;
  }
}
