import { inject, Injectable } from '@angular/core';
import { Dialogs } from '@app/core/dialogs';
import { Navigation, Page } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';
import type { PageName } from '@app/core/page-table';

/** Without a unit, people could look at these pages but do nothing there. */
const NEEDS_RESIDENCE: PageName[] = ['AccessLiberationPage', 'MyReservationsPage', 'NewRequestDevicesPage'];

/** Tells people without a unit that a feature needs one, and leads them to where they choose it. */
@Injectable({ providedIn: 'root' })
export class ResidencePrompt {
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(Navigation);
  private readonly session = inject(SessionService);

  /** Tells so, and yields true, where the page needs a unit and the person has none. */
  async showBefore(page: PageName): Promise<boolean> {
    const user = this.session.user!;
    if (!NEEDS_RESIDENCE.includes(page) || user.hasResidence()) {
      return false;
    }
    await this.show(
      'Residência não encontrada',
      `Somente ${user.defaultCondo?.words.resident.plural || 'condôminos'} com residência podem executar esta ação.\nClique em selecionar para escolher sua residência`,
    );
    return true;
  }

  /** @param opener a page that gives way, so that the way back leads past it */
  async show(title: string, message: string, opener?: Page<void>): Promise<void> {
    const choose = { text: 'Selecionar', handler: () => void this.choose(opener) };
    await this.dialogs.alert({ title, message, buttons: [choose, 'Ok'] });
  }

  private async choose(opener?: Page<void>): Promise<void> {
    await this.navigation.push('ResidencePage');
    if (opener && (await this.navigation.isActive('ResidencePage'))) {
      await opener.close();
    }
  }
}
