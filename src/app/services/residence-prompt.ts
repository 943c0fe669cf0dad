import { inject, Injectable } from '@angular/core';
import { Dialogs } from '@app/core/dialogs';
import { Navigation, Page } from '@app/core/navigation';

/** Tells people without a unit that a feature needs one, and leads them to where they choose it. */
@Injectable({ providedIn: 'root' })
export class ResidencePrompt {
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(Navigation);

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
