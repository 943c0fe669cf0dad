import { Component, computed, input, signal, ViewEncapsulation } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { File } from '@app/models/file';
import { injectPage } from '@app/core/navigation';

/** Plays a video or a sound file over the page that it was opened from. */
@Component({
  selector: 'page-media-player',
  imports: [IonButton, IonContent, IonFooter, IonToolbar],
  encapsulation: ViewEncapsulation.None,
  templateUrl: './media-player-page.html',
  styleUrl: './media-player-page.scss',
})
export class MediaPlayerPage {
  readonly file = input<File>();

  readonly page = injectPage();
  /** The file is gone, or of a kind that this phone can't play. */
  protected readonly failed = signal(false);
  protected readonly type = computed(() => {
    const file = this.failed() ? undefined : this.file();
    return file?.isAudio() ? 'AUDIO' : file?.isVideo() ? 'VIDEO' : undefined;
  });

  dismiss(): void {
    void this.page.close();
  }
}
