import { inject, Injectable } from '@angular/core';
import { Actions } from '@app/core/actions';
import { Dialogs } from '@app/core/dialogs';
import { Page } from '@app/core/navigation';
import { Condo } from '@app/models/condo';
import { CondoService } from '@app/services/condo.service';

const TOAST = 3000;

/** What the pages of a condo's settings have in common. */
@Injectable({ providedIn: 'root' })
export class CondoSettings {
  private readonly actions = inject(Actions);
  private readonly condoService = inject(CondoService);
  private readonly dialogs = inject(Dialogs);

  /** Sends the settings and closes their page. After a failure it stays open as it is. */
  async save(page: Page<void>, { _id }: Condo, settings: Partial<Condo>, saved?: () => void): Promise<void> {
    const { done } = await this.actions.run({
      loading: 'Atualizando dados...',
      request: () => this.condoService.updateCondo(_id, settings),
      failure: () => void this.dialogs.failure('Falha ao atualizar os dados', TOAST),
    });
    if (done) {
      saved?.();
      await page.close();
      await this.dialogs.success('Configurações atualizadas com sucesso!', TOAST);
    }
  }
}
