import { inject, Injectable } from '@angular/core';
import { share, Shared } from '@app/device/share';
import { Dialogs } from './dialogs';

const MESSAGE = { copied: 'Mensagem copiada', failure: 'Não foi possível enviar a mensagem. Tente novamente.' };

/** Hands a text to another app. */
@Injectable({ providedIn: 'root' })
export class Sharing {
  private readonly dialogs = inject(Dialogs);

  /** @param texts what is said where the phone has no share sheet, and where nothing works */
  async send(shared: Shared, texts = MESSAGE): Promise<void> {
    try {
      if ((await share(shared)) === 'copied') {
        await this.dialogs.success(texts.copied, 4000);
      }
    } catch {
      await this.dialogs.alert({ title: 'Compartilhamento indisponível', message: texts.failure, buttons: ['OK'] });
    }
  }
}
