import { Component, computed, input, ViewEncapsulation } from '@angular/core';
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
  protected readonly type = computed(() => (this.file()?.isAudio() ? 'AUDIO' : this.file()?.isVideo() ? 'VIDEO' : undefined));

  dismiss(): void {
    void this.page.close();
  }
}
