import { inject, Injectable } from '@angular/core';
import { exitApp, listenToBackButton } from '@app/device/back-button';
import { Dialogs } from './dialogs';
import { Navigation } from './navigation';
import { openOverlays } from './overlays';

const EXIT_PAUSE = 2000;

/**
 * The app's one handler of the back button. It closes what lies on top, else goes back a page, else calls off a page
 * that is still loading, else leaves the app on a second press.
 */
@Injectable({ providedIn: 'root' })
export class BackButton {
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(Navigation);
  /** Parts of a page that are shown in full size. They become small again before the page closes. */
  private readonly enlarged = new Set<() => void>();
  private wantToLeaveApp = false;
  private last = Promise.resolve();

  listen(): void {
    listenToBackButton(() => void this.press());
  }

  /** @returns what ends it, when it became small in another way */
  shrinkFirst(shrink: () => void): () => void {
    this.enlarged.add(shrink);
    return () => void this.enlarged.delete(shrink);
  }

  /** Handles one press after the other: two at once would close the same thing twice. */
  press(): Promise<void> {
    return (this.last = this.last.then(() => this.goBack()).catch(() => undefined));
  }

  private async goBack(): Promise<void> {
    if (this.wantToLeaveApp) {
      exitApp();
      return;
    }
    const overlay = openOverlays().at(-1) ?? openOverlays('ion-toast').at(-1);
    if (overlay) {
      await overlay.dismiss();
    } else if (this.enlarged.size) {
      this.enlarged.forEach((shrink) => shrink());
      this.enlarged.clear();
    } else if (await this.navigation.canGoBack()) {
      await this.navigation.pop();
    } else if (!this.navigation.callOff()) {
      this.wantToLeaveApp = true;
      setTimeout(() => (this.wantToLeaveApp = false), EXIT_PAUSE);
      await this.dialogs.toast('Pressione novamente para sair', EXIT_PAUSE);
    }
  }
}
