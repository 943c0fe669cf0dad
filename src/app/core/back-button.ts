import { inject, Injectable } from '@angular/core';
import { exitApp, listenToBackButton } from '@app/device/back-button';
import { Dialogs } from './dialogs';
import { Navigation } from './navigation';

/** The kinds of overlay in the order in which the back button closes them. */
const OVERLAYS = ['ion-loading', 'ion-modal', 'ion-toast', 'ion-alert, ion-action-sheet, ion-popover, ion-picker-legacy'];
const EXIT_PAUSE = 2000;

/** One handler for the whole app: closes what lies on top, else goes back a page, else leaves on a second press. */
@Injectable({ providedIn: 'root' })
export class BackButton {
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(Navigation);
  private wantToLeaveApp = false;

  listen(): void {
    listenToBackButton(() => void this.press());
  }

  async press(): Promise<void> {
    if (this.wantToLeaveApp) {
      exitApp();
      return;
    }
    const overlay = topOverlay();
    if (overlay) {
      await overlay.dismiss();
    } else if (await this.navigation.canGoBack()) {
      await this.navigation.pop();
    } else {
      this.wantToLeaveApp = true;
      setTimeout(() => (this.wantToLeaveApp = false), EXIT_PAUSE);
      await this.dialogs.toast('Pressione novamente para sair', EXIT_PAUSE);
    }
  }
}

function topOverlay(): HTMLIonModalElement | undefined {
  for (const kind of OVERLAYS) {
    const open = [...document.querySelectorAll<HTMLIonModalElement>(kind)].filter(
      (overlay) => !overlay.classList.contains('overlay-hidden'),
    );
    if (open.length) {
      return open.at(-1);
    }
  }
  return undefined;
}
